// How a card's own page looks in play, and what opens from it.
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/devtools/Examples.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/cardupgrade/CardPanel_NewUI_TalentItem.h"
#include "game/ui/cardupgrade/ImgTalentItem.h"
#include "game/ui/cardupgrade/PropertyItem.h"

namespace GameModule {

using UIFramework::PanelArgs;
using Card = std::shared_ptr<DataModule::UserHeroCardData>;
using Entry = TalentV3CardUnlockEntryConfig;

namespace {

// One id for the card, its entries and its old talents, so that the panels which take two of these
// get a matching pair.
constexpr char kSwordsman[] = "1005";

// Short of some copies for its next level.
Card OwnCard() {
  Card card = HeroCardManager::Instance().GetCardInfo(kSwordsman);
  // Multiplied before it is divided: a need of 10 gives 30 / 4 = 7 in whole numbers, where 3 / 4
  // first would give 0. The count is written into the record that the manager returned.
  card->count = std::to_string(HeroCardManager::GetCardUpgradeConsumption(*card) * 3 / 4);
  return card;
}
PanelArgs Page() {
  return {OwnCard(), true};
}
PanelArgs Exchange() {
  return {OwnCard()};
}

bool HasTalents() {
  return SDKModule::ABTestManager::Instance().BattleOverhaulV1IsBTest();
}
// The place counts from 0, so the 1 used below is the second entry. Too short a list gives null.
const Entry* Learns(std::size_t place) {
  const auto& entries = CardTalentV3Manager::Instance().GetCardUnlockEntries(kSwordsman);
  return place < entries.size() ? entries[place] : nullptr;
}
PanelArgs Learn() {
  return {Learns(1), OwnCard(), false, true};
}

// The first that can be raised, with one step behind it.
std::shared_ptr<DataModule::Talent2Data> OldTalent() {
  const auto& all = DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent2Data;
  const auto* own = all.Find(kSwordsman);
  // Index 1 is used below, so the card needs at least two talents; otherwise the callers get null.
  if (!own || own->size() < 2) return nullptr;
  (*own)[1]->level = 1;
  // This is the pointer from the player's data, so the level set above stays changed there after
  // the example.
  return (*own)[1];
}
PanelArgs RaiseTalent() {
  return {OldTalent(), OwnCard()};
}

void ShowHealth(UIModule::PropertyItem& line) {
  line.InitInfo(DataModule::PropertyIconType::RoleHP, *OwnCard(), true);
}
void ShowTalent(UIModule::CardPanel_NewUI_TalentItem& cell) {
  cell.Init(Learns(1), false, true, false);
}

// Names that share a function are given the same arguments. Where a pair stands in place of a
// function, its second part is the condition. The table names the functions without calling them,
// so setting it up looks up no card.
const Examples::Entry examples[] = {{"UpgradeCardPanel", Page},
                                    {"UpgradeCardPanel_NewTalent", Page},
                                    {"UpgradeCardPanel_NewUI_NewTalent", Page},
                                    {"UpgradeCardPanel_NewUI_OldTalent", Page},
                                    {"GeneralCardExchangePanel", Exchange},
                                    {"GeneralCardExchangePanel2", Exchange},
                                    {"UnLockV3TalentPanel", {Learn, HasTalents}},
                                    {"UnLockV3TalentPanel_OldUI", {Learn, HasTalents}},
                                    {"UpgradeTalentPanel", RaiseTalent},
                                    {"UpgradeTalentPanel_NewUI", RaiseTalent},
                                    {"PropertyItem", ShowHealth},
                                    {"CardPanel_NewTalent_PropetryItem", ShowHealth},
                                    {"CardPanel_NewUI_PropetryItem", ShowHealth},
                                    {"CardPanel_NewTalent_TalentItem", {ShowTalent, HasTalents}},
                                    {"CardPanel_NewUI_TalentItem", {ShowTalent, HasTalents}}};

}  // namespace

static const Examples::Entry kOldTalent("ImgTalentItem", [](UIModule::ImgTalentItem& cell) {
  // Without an old talent the cell stays as its layout has it.
  if (auto talent = OldTalent()) cell.Init(talent, OwnCard());
});

}  // namespace GameModule
