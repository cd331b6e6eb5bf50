// Gives units and buildings the older talents of their cards.
#include <algorithm>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/talents/LegacyTalent.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"

namespace GameModule {

using DataModule::GameEventType;
using ToolModule::StringTool::ToFloat;

namespace {

const DataModule::GlobalCardTalentInfo* RowOf(std::string_view talentId) {
  return DataModule::DataManager::GlobalInfo->cardTalent2InfoDic.Find(talentId);
}

// The class is found by the id without its last character, so 300031 and 300032 share the class
// 30003 and differ by their rows. Null for an id without a class or a row; the owner then goes
// without that talent.
std::unique_ptr<LegacyTalent> CreateTalent(const std::string& id) {
  const auto* make = id.empty() ? nullptr : LegacyTalents::Find(std::string_view(id).substr(0, id.size() - 1));
  const auto* row = RowOf(id);
  if (!make || !row) {
    engine::Log::Error("无效天赋ID: " + id);
    return nullptr;
  }
  auto talent = (*make)();
  talent->EventType = row->GetTriggerType();
  talent->Value = ToFloat(row->value);
  return talent;
}

// --- A card's gold talent is no talent among others: a unit uses it as its skill, a tower grows by it.

void SetSkill(RoleBehaviour& unit, const LegacyBattleTalentEntry& entry) {
  // Numbers left from a former entry must not mix with the new ones. A resolved variant takes
  // precedence; without one the table row supplies them.
  unit.SkillNumbers.clear();
  const auto variant = entry.skillVariantKey.empty()
                           ? std::nullopt
                           : GoldTalentVariantResolver::TryResolve({.CardId = unit.cardId,
                                                                    .SkillVariantKey = entry.skillVariantKey,
                                                                    .LegacyTalentId = entry.talentId,
                                                                    .LegacyBaseTalentId = entry.baseTalentId,
                                                                    .LegacyTalentLevel = entry.level});
  if (variant) {
    unit.CurrentGoldSkillVariant = std::make_shared<ResolvedGoldSkillVariant>(*variant);
    unit.SkillNumbers = {variant->Value1, variant->Value2, variant->Value3};
    unit.SkillType = GameEventType::OnTime;
  } else if (const auto* row = RowOf(entry.talentId)) {
    // Blank parts are dropped, so 3;;5 gives the numbers 3 and 5, with 5 in second place.
    for (const std::string_view value : engine::Split(engine::IsBlank(row->value) ? row->value2 : row->value, ';')) {
      if (!engine::IsBlank(value)) unit.SkillNumbers.push_back(ToFloat(value));
    }
    if (row->GetTriggerType() == GameEventType::OnTime) unit.SkillType = GameEventType::OnTime;
  }
  unit.SkillNumber = unit.SkillNumbers.empty() ? 0 : unit.SkillNumbers.front();
  // The row may still have supplied numbers; the warning tells that the variant did not.
  if (!variant && !entry.skillVariantKey.empty()) {
    engine::Log::Warning("[RoleBehaviour] Legacy gold active skill resolve failed. cardId=" + unit.cardId +
                         ", talentId=" + entry.talentId + ", baseTalentId=" + entry.baseTalentId +
                         ", unitId=" + std::string(unit.UnitId()));
  }
}

void Strengthen(ArchitectureBehaviour& tower, const LegacyBattleTalentEntry& entry) {
  const auto* row = RowOf(entry.talentId);
  if (!row || !tower.PropertyTemp) return;
  const float value = ToFloat(row->value);
  if (tower.cardId == BattleDeck::ArrowTowerId) {
    constexpr float kLeast = 1000, kMost = 10000;
    float& interval = tower.PropertyTemp->spawnTime;
    // With a value of 0.5 an interval of 3000 becomes 2500, and one of 1200 stops at 1000 instead
    // of 700.
    interval = std::clamp(interval - value * 1000, kLeast, kMost);
  } else if (const auto radius = tower.GetStat(Stat::ExplosionRadius)) {
    tower.SetStat(Stat::ExplosionRadius, *radius + value);
  }
}

// --- All of an owner's

GameEventType OlderNameOf(CombatEventType type) {
  switch (type) {
    case CombatEventType::BeforeAttack:
      return GameEventType::OnAttack;
    case CombatEventType::BeforeHurt:
      return GameEventType::OnHurt;
    case CombatEventType::OnKill:
      return GameEventType::OnKill;
    case CombatEventType::OnHealthChanged:
      return GameEventType::OnHealthChange;
    // Kinds without an older name, such as AfterAttack or OnDeath, reach the talents whose trigger
    // is OnUpdate.
    default:
      return GameEventType::OnUpdate;
  }
}

class LegacyEntityTalents final : public EntityTalents {
 public:
  // Gold entries are worked in at once, while the others become talents; OnInit comes last, so
  // that it can reach each of them. Attach stores the finished object only afterwards, so a talent
  // handling OnInit cannot yet find itself through owner.talents.
  explicit LegacyEntityTalents(EntityBase& owner) : owner_(owner) {
    const auto* enemy = owner.isEnemy ? &AIBehaviourManager::Instance().enemy : nullptr;
    for (const auto& entry : CardTalent_2Manager::GetBattleCardTalentEntries(owner.cardId, enemy)) {
      if (!entry.isGoldActiveSkill) {
        if (auto talent = CreateTalent(entry.talentId)) talents_.push_back(std::move(talent));
      } else if (RoleBehaviour* unit = owner.AsRole()) {
        // For a unit each gold entry replaces the skill numbers of the one before, while a tower's
        // gains add up.
        SetSkill(*unit, entry);
      } else if (ArchitectureBehaviour* tower = owner.AsArchitecture()) {
        Strengthen(*tower, entry);
      }
    }
    LegacyEvent event{owner_};
    Raise(GameEventType::OnInit, event);
  }

  void Publish(CombatEvent& event) override {
    // Ticks go to each talent whatever its trigger, since a talent may need time to pass between
    // its events.
    if (event.type == CombatEventType::OnTick) {
      for (const auto& talent : talents_) talent->OnTick(owner_, event.deltaTime);
      return;
    }
    // Whatever a tower shoots at counts as a unit.
    const bool isRole = event.type == CombatEventType::OnHealthChanged ||
                        (event.type == CombatEventType::BeforeAttack && (!event.isBuildDamage || !owner_.AsRole()));
    LegacyEvent older{owner_, event.target, static_cast<float>(event.damage), 0, isRole};
    Raise(OlderNameOf(event.type), older);
    // Talents work on a float, and the fraction is cut off here: 10 raised by a quarter is 12.5
    // and becomes 12.
    event.damage = static_cast<int>(older.ValueNumber);
    event.extraMissChance += older.ValueNumber2;
  }
  bool HearsTicks() const override { return !talents_.empty(); }

 private:
  void Raise(GameEventType type, LegacyEvent& event) {
    // The talents share one event in the order of the entries, so each works on the damage that
    // those before it left.
    for (const auto& talent : talents_) {
      if (talent->EventType == type) talent->HandleEvent(event);
    }
  }

  // Not owned; the entity must outlive this object.
  EntityBase& owner_;
  std::vector<std::unique_ptr<LegacyTalent>> talents_;
};

// Attach finds this system by its name, so the text must match the enum's name for the older
// version.
const TalentSystems::Entry system("LegacyV2", [](EntityBase& owner) -> std::unique_ptr<EntityTalents> {
  return std::make_unique<LegacyEntityTalents>(owner);
});

}  // namespace
}  // namespace GameModule
