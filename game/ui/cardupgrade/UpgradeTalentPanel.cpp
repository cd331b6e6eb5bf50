/*
 * Shows one talent of a card, with its present and next level side by side, and sells the next
 * level for ability stones. Show keeps the two shared records, and UpdateInfo redraws the whole
 * panel from them, both on opening and after a sale. Names, icons and texts come through ViewOf,
 * which joins a level's table row with the overrides of a variant. UpdateStep decides whether a
 * step is on offer and stores its price in upgradeRequireNum; the button charges that same number,
 * so the price shown is the price paid.
 */
#include "game/ui/cardupgrade/UpgradeTalentPanel.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/PanelSparks.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, UpgradeTalentPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::RareLevel;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

namespace {

std::string FormatValue(const std::string& value, std::string_view valueType, std::string_view colour) {
  // Leaves before any colour is added, so an empty value does not turn into bare colour tags.
  if (value.empty()) return {};
  // Percent values are stored as fractions: "0.15" becomes "15%". Other types keep the text of the
  // table unchanged.
  const std::string text = valueType == "Percent" ? engine::FormatNumber(ToFloat(value) * 100, "0.#####") + "%" : value;
  return colour.empty() ? text : ToolModule::StringExtend::AddColor(text, colour);
}

}  // namespace

// One level of the talent: its row, and the second form that its skill may have in a test.
struct UpgradeTalentPanel::View {
  // Held by reference, so a View must not outlive the table's record. The methods here build one
  // where they need it and do not store it.
  const DataModule::GlobalCardTalentInfo& row;
  GameModule::GoldTalentVariantUiOverrideInfo shown;

  // Each override stands alone: an empty key falls back to the row, even when other fields of the
  // variant are set.
  std::string Name() const { return GetLocalization(shown.NameKey.empty() ? row.iLocNameKey : shown.NameKey); }
  std::string Description(std::string_view colour = {}) const {
    std::vector<std::string> values;
    // The first source that is filled wins: the variant's number, then the row's single value,
    // then its list.
    if (shown.Value1) {
      values.push_back(engine::FormatNumber(*shown.Value1, "0.##"));
    } else if (!row.value.empty()) {
      values.push_back(row.value);
    } else {
      // Empty parts are dropped, so "10;;20" fills the first two placeholders of the text and not
      // the first and third.
      for (const std::string_view value : engine::Split(row.value2, ';')) {
        if (!value.empty()) values.emplace_back(value);
      }
    }
    std::vector<engine::FormatArgument> arguments;
    // The list is complete before this loop, so its strings stay in place while the arguments are
    // built and the text is formatted.
    for (std::string& value : values) {
      value = FormatValue(value, row.valueType, colour);
      arguments.emplace_back(value);
    }
    const std::string text = GetLocalization(shown.DescKey.empty() ? row.iLocDesKey : shown.DescKey);
    return engine::FormatList(text, arguments.data(), arguments.size());
  }
};

// Reads both records without asking, so callers must have made sure that they are set; UpdateInfo
// does so before the first call.
UpgradeTalentPanel::View UpgradeTalentPanel::ViewOf(const std::string& talentId, int level) const {
  return {DataManager::GlobalInfo->cardTalent2InfoDic.Get(talentId),
          GameModule::GoldTalentVariantResolver::ResolveLegacyUiOverride(cardData->id, talentId, talentData->baseId,
                                                                         level)};
}

engine::Task<> UpgradeTalentPanel::Show(PanelArgs args) {
  // The arguments are passed on without a move because the records are still taken from them after
  // the wait.
  co_await UpgradeTalentPanelComponents::Show(args);
  talentData = args.Get<std::shared_ptr<DataModule::Talent2Data>>(0);
  cardData = args.Get<std::shared_ptr<DataModule::UserHeroCardData>>(1);
  UpdateInfo({});
}

void UpgradeTalentPanel::UpdateInfo(const PanelArgs& args) {
  UpgradeTalentPanelComponents::UpdateInfo(args);
  // Whatever fails below, nothing is sold by the last talent's price.
  upgradeRequireNum.reset();
  // Both parts start hidden and UpdateStep turns on at most one of them, so an early return leaves
  // neither from an earlier state.
  ObjectBtnUpgradeTalent()->SetActive(false);
  ObjectTxtUnLockTip()->SetActive(false);
  if (!talentData || !cardData) return;
  const View view = ViewOf(talentData->id, talentData->level);
  LabelTxtTalentUpgradeName()->SetText(view.Name());
  ShowPicture(ImageImgTalentUpgradeIcon(), view.shown.IconPath.empty() ? view.row.talentIconPath : view.shown.IconPath)
      .Forget();
  UpdateDescription();
  UpdateStep();
}

void UpgradeTalentPanel::UpdateDescription() {
  // Levels 1 and 2 are compared with the one after them. Level 0, level 3 and a talent with index
  // 0 get a single description.
  const bool hasNext = talentData->talentIndex != 0 && (talentData->level == 1 || talentData->level == 2);
  for (engine::SceneObject* part : {ObjectTxtTalentDes1(), ObjectImgArrowHead(), ObjectTxtTalentDes2()})
    part->SetActive(hasNext);
  ObjectTxtTalentDes()->SetActive(!hasNext);
  const View now = ViewOf(talentData->id, talentData->level);
  if (!hasNext) return LabelTxtTalentDes()->SetText(now.Description());
  // The ids of a talent's levels follow each other, so a talent at level 1 with id 501 takes its
  // next row from 502.
  const View next = ViewOf(std::to_string(ToInt(talentData->id) + 1), talentData->level + 1);
  const auto named = [](const View& view, std::string_view colour) {
    return "<color=#FFFFFF>" + view.Name() + "</color>: " + view.Description(colour);
  };
  LabelTxtTalentDes1()->SetText(named(now, {}));
  // Colouring the values of the next level alone makes what the upgrade changes stand out.
  LabelTxtTalentDes2()->SetText(named(next, "#77EE43"));
}

void UpgradeTalentPanel::UpdateStep() {
  const int level = talentData->level;
  const auto* slot = talentData->talentIndex == 0
                         ? nullptr
                         : DataManager::GlobalInfo->upgradeTalentPriceDic.Find(talentData->talentIndex);
  // Without a price row, or with a card that is not unlocked, the panel offers neither a button
  // nor a tip.
  if (!slot || !cardData->IsUnlock()) return;
  const auto tell = [this](const std::string& text) {
    ObjectTxtUnLockTip()->SetActive(true);
    LabelTxtUnLockTip()->SetText(text);
  };
  // The card's level holds back just the first step here. With an unlock level of 5, a card at
  // level 4 gets the tip for a talent at level 0, but a talent at level 1 goes on to its price.
  if (level < 1 && cardData->level < slot->unlockLevel)
    return tell(GetLocalization("AbilitySystem2_UpgradeToUnLock", slot->unlockLevel));
  if (level > 2) return tell(GetLocalization("AbilitySystem2_MaxLevel"));
  // The price belongs to the level being bought: level 0 pays levelOnePrice, 1 pays levelTwoPrice
  // and 2 pays levelTherePrice. Level 3 has already left above.
  upgradeRequireNum = level < 1 ? slot->levelOnePrice : level == 1 ? slot->levelTwoPrice : slot->levelTherePrice;
  ObjectBtnUpgradeTalent()->SetActive(true);
  LabelTxtUnLock()->SetText(GetLocalization(level < 1 ? "OpenBoxPanel_UnLock" : "UpGradeCardPanel_Upgrade"));
  LabelTxtUpgradeRequireTalentDotNum()->SetText(std::to_string(*upgradeRequireNum));
  // Too few stones turn the price red but leave the button active; the payment itself is decided
  // at the click.
  LabelTxtUpgradeRequireTalentDotNum()->SetColour(
      UserResourcesManager::Instance().CanPay(ResourcesId::AbilityStone, *upgradeRequireNum)
          ? engine::Colour{1, 1, 1, 1}
          : engine::Colour{1, 0, 0, 1});
}

void UpgradeTalentPanel::OnButtonExtendBtnUpgradeTalentClicked() {
  UpgradeTalentPanelComponents::OnButtonExtendBtnUpgradeTalentClicked();
  if (!upgradeRequireNum) return;
  // A hero begins with his skill, but raises it only from the slot's own card level on.
  constexpr int kSkillSlot = 3;
  // Get can rely on the row being there, because a price is set only after UpdateStep has found
  // the row for this index.
  const auto& slot = DataManager::GlobalInfo->upgradeTalentPriceDic.Get(talentData->talentIndex);
  // Has to come before the payment. An SSSR card at level 4 whose slot asks for 5 gets a tip and
  // keeps its stones, although UpdateStep offered the step.
  if (talentData->talentIndex == kSkillSlot && cardData->GetRareLevel() == RareLevel::SSSR &&
      cardData->level < slot.unlockLevel) {
    return TipManager::ShowTip(GetLocalization("AbilitySystem2_UpgradeLevelToUpgrade", slot.unlockLevel));
  }
  // The upgrade below depends on this succeeding; a refused payment closes the panel and leaves
  // the talent as it was.
  if (!UserResourcesManager::Instance().Pay(ResourcesId::AbilityStone, *upgradeRequireNum,
                                            GameModule::CurrencyTransactionSceneType::talent_upgrade))
    return UIFramework::CloseAtOnce(*this);
  GameModule::CardTalent_2Manager::Instance().UpgradeCardTalent(cardData->id, talentData->id);
  // Must follow the upgrade, since it reads the level and id again and sets the price of the next
  // step.
  UpdateInfo({});
  const auto rarity = ToolModule::StringTool::ToEnum<RareLevel>(
      DataManager::GlobalInfo->cardTalent2InfoDic.Get(talentData->id).rareLevel);
  if (rarity == RareLevel::SSR || rarity == RareLevel::SSSR) {
    AssetsModule::ShowEffectOver(GameModule::RareLevelManager::GetBuffPath(rarity), ObjectImgTalentUpgradeIcon());
  }
  // Sent last, after the upgrade is done. It carries a plain pointer to the card while this panel
  // keeps its shared ownership, and UpgradeCardPanel::OnAbility2Upgrade tells the older system by
  // that type.
  EventManager::Instance().TriggerEvent(Events::Ability2Upgrade, cardData.get());
}

}  // namespace UIModule
