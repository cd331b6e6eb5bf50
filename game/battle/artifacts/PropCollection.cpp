// The player's artifacts: levels, stars and traits.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/TipManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalArtifactsForgeInfo;
using DataModule::GlobalPropInfo;
using DataModule::UserPropData;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::LocTermKeys;
using StrConstants::ResourcesId;
using ToolModule::StringTool::GetLocalization;

namespace {

constexpr float kSecondsBetweenRedDots = 0.2f;

// Dereferences the user data and its artifact record without a check, so both must be loaded
// before anything here runs.
DataModule::PlayerArtifactData& Record() {
  return *DataManager::newUserData->playerArtifactData;
}

// Takes a localization key, not finished text.
void Tell(std::string_view key) {
  UIModule::TipManager::ShowTip(GetLocalization(key));
}

// What a slot of a level needs: the first one opens with level 10.
std::size_t SlotOf(int level) {
  // Whole division gives a slot counted from one: 10 gives 1, 20 gives 2, 30 gives 3. Whoever
  // indexes traitList takes one off.
  return static_cast<std::size_t>(level / PropManager::TraitUnlockLevels[0]);
}

// The list grows up to the slot and keeps what it has. A level 30 trait put into an empty list
// leaves two empty ids before it, so readers must take an empty id as a slot without a trait. The
// level must be at least 10, as slot 0 has no place in the list.
void PutIntoSlot(UserPropData& artifact, int level, std::string_view traitId) {
  const std::size_t slot = SlotOf(level);
  if (artifact.traitList.size() < slot) artifact.traitList.resize(slot);
  artifact.traitList[slot - 1] = traitId;
}

}  // namespace

void PropManager::InitCollection() {
  // Without the newer rules levels end at 10, so a saved level of 14 comes back as 10.
  if (!PropBase::HasNewRules()) {
    constexpr int kHighest = 10;
    bool changed = false;
    for (const Artifact& artifact : Record().userPropDataList) {
      // Compared before the clamp below; afterwards no level could be above the limit and nothing
      // would be saved.
      changed |= artifact->level > kHighest;
      artifact->level = std::min(artifact->level, kHighest);
    }
    if (changed) Save();
  }
  // The throttle is built in this callback and not at once, because its check asks other managers.
  // Until it has run, AskForRedDot and OnTick return without doing anything, which also covers the
  // Save above.
  GameManager::Instance().RegisterOnGameManagerInitComplete([this] {
    redDotThrottleTrigger =
        std::make_unique<Pipwork::ThrottleTrigger>(kSecondsBetweenRedDots, [this] { CheckRedDot(); });
    AskForRedDot();
  });
  EventManager::Instance().StartListening(Events::TutorialArtifactSummon, this, &PropManager::OfferFreeSummon);
  // Looks the manager up on each call and captures no pointer, so it answers false when there is
  // none.
  ShopManager::Instance().hasFreeSummon = [] {
    const PropManager* artifacts = PropManager::Existing();
    return artifacts && artifacts->freeSummon;
  };
}

// Requests are gathered by the throttle, which runs CheckRedDot. Callers may ask as often as they
// like, even before the throttle is there.
void PropManager::AskForRedDot() {
  if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
}

void PropManager::CheckRedDot() {
  // Copies alone count: two crystals would raise every new artifact, and the dot would never go.
  const bool ready = ArenaProgressManager::Instance().ArtifactsIsUnLock() &&
                     std::ranges::any_of(Record().userPropDataList, [](const Artifact& artifact) {
                       // A locked artifact doesn't count, even though LegacyPrice would give it
                       // the price of level 1.
                       if (!artifact->IsUnlock()) return false;
                       if (PropBase::HasNewRules()) return artifact->IsUpgradeStar();
                       return !artifact->IsMaxLevel() && artifact->Count() >= LegacyPrice(*artifact).copies;
                     });
  // One flag for the whole collection: the number doesn't grow with the artifacts that are ready.
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::HeroCard_ArtifactUpgrade, ready);
}

// --- Artifacts

PropManager::Artifact PropManager::GetPropData(std::string_view id) const {
  // Gives out the shared pointer from the record itself, so a change made through it changes the
  // player's data and still needs Save.
  const auto& all = Record().userPropDataList;
  const auto found = std::ranges::find(all, id, &UserPropData::infoId);
  return found == all.end() ? nullptr : *found;
}

// An id without a row answers false.
bool PropManager::IsPropSSSR(std::string_view propId) const {
  const GlobalPropInfo* row = DataManager::GlobalInfo->propInfoList.Find(propId);
  return row && row->RareLevel() == static_cast<int>(DataModule::RareLevel::SSSR);
}

// Changes to levels, stars, copies, traits and the equipped artifact end here. As each of them can
// make an upgrade possible or use one up, the red dot is asked for as well.
void PropManager::Save() {
  SDKModule::CloudSaveManager& saves = SDKModule::CloudSaveManager::Instance();
  saves.SaveData<DataModule::PlayerArtifactData>();
  saves.SaveAtOnce();
  AskForRedDot();
}

void PropManager::SaveChanged() {
  Save();
  TellChanged();
}

void PropManager::TellChanged() {
  EventManager::Instance().TriggerEvent(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI);
  EventManager::Instance().TriggerEvent(Events::UpdateCrystalNum);
}

void PropManager::EquipArtifact(UserPropData& artifact) {
  // All flags are cleared first, since the chosen artifact may itself be in this list; the other
  // way round its flag would be lost.
  for (const Artifact& each : Record().userPropDataList) each->isEquip = false;
  artifact.isEquip = true;
  // The id is kept beside the flag: the battle and the trait bonuses go by this id.
  Record().userEquipPropID = artifact.infoId;
  Save();
  EventManager::Instance().TriggerEvent(Events::PropChangeEquip, artifact.infoId);
  if (!PropBase::HasNewRules()) EventManager::Instance().TriggerEvent(Events::UpdateAllPropItemUI);
  TellChanged();
}

bool PropManager::ArtifactUpgrade(UserPropData& artifact) {
  // Comes before the payment, so that nothing is taken for an artifact at its highest level.
  if (artifact.IsMaxLevel()) return false;
  if (!UserResourcesManager::Instance().Pay(ResourcesId::Crystal, artifact.GetUpgradeCrystalCost(),
                                            CurrencyTransactionSceneType::upgrade_Prop)) {
    return false;
  }
  artifact.AddPropLevel();
  // Must follow the rise in level, because it compares the new level with the unlock levels.
  TryAutoAssignTraitOnLevelUp(artifact);
  SaveChanged();
  return true;
}

bool PropManager::ArtifactUpgradeStar(UserPropData& artifact) {
  if (artifact.IsMaxStar()) return false;
  // The comma shows the tip and then returns false. An artifact with all its stars is turned away
  // above without a tip.
  if (!artifact.IsUpgradeStar()) return Tell(LocTermKeys::TipPanel_NotEnoughNumber), false;
  artifact.AddStarLevel();
  SaveChanged();
  return true;
}

// Evaluates the row's two formulas at the present level, which gives the price of the next one.
// Level 0, a locked artifact, is priced as level 1.
PropManager::LevelPrice PropManager::LegacyPrice(const UserPropData& artifact) {
  const GlobalPropInfo& row = artifact.GetInfo();
  const auto at = [level = std::max(artifact.level, 1)](const std::string& formula) {
    return ToolModule::FormulaTool::EvaluateFormula(formula, level).ToInt();
  };
  return {at(row.upgradeRequireCount), at(row.upgradePrice)};
}

// Tests what LegacyUpgrade needs, but takes nothing and shows no tip.
bool PropManager::CanLegacyUpgrade(const UserPropData& artifact) {
  const auto [copies, crystals] = LegacyPrice(artifact);
  return !artifact.IsMaxLevel() && artifact.Count() >= copies && UserResourcesManager::Instance().Crystal() >= crystals;
}

bool PropManager::LegacyUpgrade(UserPropData& artifact) {
  if (artifact.IsMaxLevel()) return false;
  UserResourcesManager& balances = UserResourcesManager::Instance();
  const auto [copies, crystals] = LegacyPrice(artifact);
  // Copies are checked before Pay, or crystals would be gone for an upgrade that can't happen. The
  // tip about copies comes only when the crystals suffice; when both are short, Pay below deals
  // with the crystals and fails.
  if (balances.CanPay(ResourcesId::Crystal, crystals) && artifact.Count() < copies) {
    return Tell(LocTermKeys::TipPanel_NotEnoughNumber), false;
  }
  if (!balances.Pay(ResourcesId::Crystal, crystals, CurrencyTransactionSceneType::upgrade_Prop)) return false;
  // Level 0 counts as 1, as in the price, so both 0 and 1 lead to 2.
  artifact.level = std::max(artifact.level, 1) + 1;
  artifact.ChangePropCount(-copies);
  // The old panel can be used under the newer rules too, and there levels 10, 20 and 30 have to
  // bring their trait.
  if (PropBase::HasNewRules()) TryAutoAssignTraitOnLevelUp(artifact);
  Save();
  EventManager::Instance().TriggerEvent(Events::UpdateSomeThingPropItemUI, artifact.infoId);
  EventManager::Instance().TriggerEvent(Events::UpdateAllPropItemUI);
  TellChanged();
  return true;
}

void PropManager::GetPropReward(std::string_view id, int count) {
  const Artifact artifact = GetPropData(id);
  if (!artifact) {
    return engine::Log::Error("ImgIAPCardItem.ShowCardName() => 在userPropDataList中，不存在id为" + std::string(id) +
                              "的卡牌");
  }
  // The first one is the artifact itself.
  const bool isNew = !artifact->IsUnlock();
  // Level 1 is what unlocks it, so isNew had to be read before this.
  if (isNew) artifact->level = 1;
  // isNew counts as 1 in the subtraction: five copies of a new artifact add four, five of one
  // already owned add five.
  artifact->ChangePropCount(count - isNew);
  Save();
}

namespace {

// Building this object ties the reward's name to its function. It has to stay at namespace scope,
// as nothing here refers to it.
const RewardAppliers::Entry applyProp("ApplyRewardProp", [](const RewardConfigSingle& reward, const RewardConfig&,
                                                            std::vector<RewardConfig::Entry>&) {
  PropManager::Instance().GetPropReward(reward.Info->Id(), engine::ParseInt(reward.Num).value_or(0));
});

}  // namespace

// --- Traits

void PropManager::TryAutoAssignTraitOnLevelUp(UserPropData& artifact) {
  // Only the exact levels pass: 10 goes on, 11 does not. That also keeps the slot below at 1 or
  // more.
  if (std::ranges::find(TraitUnlockLevels, artifact.level) == std::end(TraitUnlockLevels)) return;
  const std::size_t slot = SlotOf(artifact.level);
  // A slot that is already filled stays as it is, so a trait that was saved there isn't replaced.
  if (artifact.traitList.size() >= slot && !artifact.traitList[slot - 1].empty()) return;
  // Without rows for this level the result is null and the slot stays empty.
  if (const auto* trait = GetRandomArtifactTrait(artifact.level, {})) PutIntoSlot(artifact, artifact.level, trait->id);
}

// Gathers the level's rows, rolls a quality, narrows the rows to it and then to those other than
// the excluded trait, and picks one of the rest. Null, with a logged error, when the level has no
// rows.
const GlobalArtifactsForgeInfo* PropManager::GetRandomArtifactTrait(int level, std::string_view excludeTraitId) const {
  std::vector<const GlobalArtifactsForgeInfo*> rows;
  for (const auto& row : DataManager::GlobalInfo->artifactsForgeInfoList) {
    if (row.Level == level) rows.push_back(&row);
  }
  if (rows.empty()) {
    engine::Log::Error(engine::Format("GetRandomArtifactTrait => 未找到 Level = {0} 的锻造词条配置", level));
    return nullptr;
  }
  // Of a hundred: those up to here are of the first three qualities.
  constexpr float kQualities[] = {70, 97, 99.7f};
  const float roll = engine::Dice::Seen().Range(0.f, 100.f);
  // One more than the bounds reached: a roll of 50 gives quality 1, 80 gives 2, 98 gives 3 and
  // 99.8 gives 4. A roll of exactly 70 already gives 2.
  const auto quality = 1 + std::ranges::count_if(kQualities, [roll](float most) { return roll >= most; });
  // Nothing is left out that would leave none.
  const auto keep = [&](auto test) {
    // Works on a copy, so that rows stay whole when the test would remove all of them.
    auto kept = rows;
    std::erase_if(kept, [&](const auto* row) { return !test(*row); });
    if (!kept.empty()) rows = std::move(kept);
  };
  // When the level has no row of the rolled quality, rows of every quality stay in play.
  keep([quality](const auto& row) { return row.Quality == quality; });
  // Comes after the quality, which therefore wins: if the excluded trait is the only one left, it
  // is returned again. Callers can't count on a different one.
  keep([&](const auto& row) { return row.id != excludeTraitId; });
  return rows[static_cast<std::size_t>(engine::Dice::Seen().Range(0, static_cast<int>(rows.size())))];
}

// The trait is drawn before the payment, so a level without traits costs nothing. The artifact
// isn't touched; SaveArtifactTrait stores the trait if it is to be kept.
std::string PropManager::ForgeArtifactTrait(int forgingLevel, std::string_view excludeTraitId) {
  const auto* trait = GetRandomArtifactTrait(forgingLevel, excludeTraitId);
  const bool paid = trait && UserResourcesManager::Instance().Pay(ResourcesId::Diamond, kForgePrice,
                                                                  CurrencyTransactionSceneType::artifacts_forge);
  return paid ? trait->id : "";
}

bool PropManager::SaveArtifactTrait(UserPropData& artifact, std::string_view newTraitId) {
  const auto* trait = GetArtifactTraitConfig(newTraitId);
  if (!trait) return false;
  // The slot follows the trait's own level, not the artifact's: a level 20 trait replaces the
  // second one.
  PutIntoSlot(artifact, trait->Level, newTraitId);
  Save();
  return true;
}

// Null for an unknown id, with an error in the log; callers have to test for it.
const GlobalArtifactsForgeInfo* PropManager::GetArtifactTraitConfig(std::string_view traitId) const {
  const auto* trait = DataManager::GlobalInfo->artifactsForgeInfoList.Find(traitId);
  if (!trait) {
    engine::Log::Error("GetArtifactTraitConfig => 未找到 traitId = " + std::string(traitId) + " 的锻造词条配置");
  }
  return trait;
}

std::string PropManager::GetArtifactTraitDes(std::string_view traitId) const {
  const auto* trait = GetArtifactTraitConfig(traitId);
  if (!trait) return "";
  constexpr int kRatio = 2;
  // Ratios are stored as fractions: 0.05 reads as 5%. Other values are shown as they are.
  return GetLocalization(trait->I2LocKey, trait->ValueType == kRatio
                                              ? engine::FormatNumber(100 * trait->attrValue, "0.#") + "%"
                                              : engine::NumberText(trait->attrValue));
}

// --- Descriptions

namespace {

// Each opens a colour, so whoever uses one must add the closing tag.
constexpr const char *kGold = "<color=#FEB801>", *kGreen = "<color=#77EE43>";

// How the values of one kind read.
struct Values {
  const std::string& column;
  bool isRatio;
  // Where the value itself is a percentage.
  const char* unit = "";

  std::string Text(float value, const char* pattern) const {
    // Ratios are rounded to whole percents, 0.25 to 25%, and use neither the pattern nor the unit.
    if (isRatio) return engine::FormatNumber(static_cast<float>(engine::RoundToInt(100 * value)), "0") + "%";
    return engine::FormatNumber(value, pattern) + unit;
  }
  // In colour, with what the next one adds.
  std::string Show(int index, bool hint, const char* colour) const {
    // The gain is the difference to the next entry: 10 followed by 12 shows 10(+2) when the hint
    // is asked for. With no rise the bracket is left out.
    const float now = PropBase::ValueAt(column, index), gain = PropBase::ValueAt(column, index + 1) - now;
    std::string shown = colour + Text(now, "0.###") + "</color>";
    if (hint && gain > 0) shown += kGreen + ("(+" + Text(gain, "0.##")) + ")</color>";
    return shown;
  }
};

bool Has(PropDesHint hint, PropDesHint wanted) {
  // The hints are bits: Both is 3 and so contains Level, 1, and Star, 2, while None matches
  // neither.
  return (static_cast<int>(hint) & static_cast<int>(wanted)) != 0;
}

}  // namespace

// Fills the row's localized text with two values. By the newer rules the first follows the stars
// and the second the level; by the older ones both follow the level and starLevel isn't used.
std::string PropManager::GetPropDes(const GlobalPropInfo& info, int level, int starLevel, PropDesHint hint) const {
  const bool ofLevel = Has(hint, PropDesHint::Level), ofStar = Has(hint, PropDesHint::Star);
  if (PropBase::HasNewRules()) {
    const bool fixedThorns = info.id == "3017" && PropBase::HasSecondNewRules();
    const Values byLevel{info.value1, info.value1Type == "2"};
    // With the second new rules, 3017 takes its star value from another column, and there it is a
    // plain number whatever value2Type says.
    const Values byStar{fixedThorns ? info.value3 : info.value2, !fixedThorns && info.value2Type == "2"};
    // Levels begin at 1 and the column at 0, hence level - 1; stars are used as the index
    // directly.
    return GetLocalization(info.Des(), byStar.Show(starLevel, ofStar, kGold), byLevel.Show(level - 1, ofLevel, kGold));
  }
  // By the older rules the id decides what is a ratio, not the type columns.
  constexpr std::string_view kRatios[] = {"3001", "3002", "3003", "3012"};
  const Values first{info.value1, std::ranges::find(kRatios, info.id) != std::end(kRatios),
                     info.id == "3008" ? "%" : ""};
  std::string reach = Values{info.value2, false}.Show(level - 1, ofStar, kGreen);
  if (info.id == "3004") {
    // For 3004 the second value is a code for a rarity, not an amount. The name replaces the whole
    // text made above, with any gain in it.
    const char* kind = PropBase::ValueAt(info.value2, level - 1) == 1 ? "Hex_RareLevel_Common" : "Hex_RareLevel_Rare";
    reach = kGreen + GetLocalization(kind) + "</color>";
  }
  return GetLocalization(info.Des(), first.Show(level - 1, ofLevel, kGreen), reach);
}

}  // namespace GameModule
