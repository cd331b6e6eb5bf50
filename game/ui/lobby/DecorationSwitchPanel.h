#pragma once

#include <vector>

#include "game/ui/bindings/DecorationSwitchPanelComponents.h"

namespace UIModule {

enum class DecorationSwitchPanelType { Avatar, BattleFlag };

// Portraits or banners to choose from; opened with the number of the type. A choice holds at once. The old art has a
// panel of its own for banners, which also shows the player's rank and artifact; its profile holds the portraits.
class DecorationSwitchPanel : public DecorationSwitchPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;

 private:
  bool IsBanner() const { return _panelType == DecorationSwitchPanelType::BattleFlag; }
  // The id that the player shows now, in the record itself.
  const std::string& Selected() const;
  std::string PictureOf(const std::string& id) const;
  void OnItemClicked(const std::string& id);
  void ShowPreview();
  void ShowPlayer();

  DecorationSwitchPanelType _panelType = DecorationSwitchPanelType::Avatar;
  std::vector<std::string> ids_;
};

}  // namespace UIModule
