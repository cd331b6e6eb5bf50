#pragma once

#include <optional>

#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/ui/bindings/UpgradeTalentPanelComponents.h"

namespace DataModule {
struct GlobalCardTalentInfo;
}

namespace UIModule {

// A talent of the older system, and its next level for ability stones. Opened with the player's own records of the
// talent and of its card.
class UpgradeTalentPanel : public UpgradeTalentPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(Objectroot()); }
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void OnButtonExtendBtnUpgradeTalentClicked() override;

 private:
  struct View;

  void UpdateDescription();
  void UpdateStep();
  View ViewOf(const std::string& talentId, int level) const;

  std::shared_ptr<DataModule::Talent2Data> talentData;
  std::shared_ptr<DataModule::UserHeroCardData> cardData;
  // Stones for the step that is offered; none while there is no step.
  std::optional<int> upgradeRequireNum;
};

}  // namespace UIModule
