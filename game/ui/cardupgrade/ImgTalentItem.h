#pragma once

#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/ui/bindings/ImgTalentItemComponents.h"

namespace UIModule {

// A talent of the older system on its card's page. A tap shows what it does and its next level.
class ImgTalentItem : public ImgTalentItemComponents {
 public:
  using Talent = std::shared_ptr<DataModule::Talent2Data>;
  using Card = std::shared_ptr<DataModule::UserHeroCardData>;

  void Init(Talent data, Card cardData);
  // An opponent's, which only shows itself.
  void EnemyInit(bool isUnlock, const std::string& talentId, const std::string& cardId);

  void OnCreated() override;
  void OnButtonExtendImgTalentItemClicked() override;

 private:
  void UpgradeUpdateUI();
  void UpdateUI(bool isUnlock, const std::string& talentId, const std::string& cardId);

  // None for an opponent's.
  Talent data;
  Card cardData;
};

}  // namespace UIModule
