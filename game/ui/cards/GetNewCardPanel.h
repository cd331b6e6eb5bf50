#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/GetNewCardPanelComponents.h"

namespace DataModule {
struct GlobalHeroCardInfo;
struct UserHeroCardData;
}  // namespace DataModule

namespace UIModule {

// A card that the player has for the first time comes up in its light. Once it stands there, a tap anywhere goes on.
class GetNewCardPanel : public GetNewCardPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendBGClicked() override;

 private:
  void Fill(const DataModule::UserHeroCardData& card, const DataModule::GlobalHeroCardInfo& row);
  void ShowKinds(const DataModule::GlobalHeroCardInfo& row);
  void RiseUp();

  engine::Tween rising_;
  bool _canHide = false;
};

}  // namespace UIModule
