// The dead rise on the nearest closed tiles.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;
using StrConstants::Cards;
using StrConstants::Units;

namespace {

// Raises undead of one kind on tiles near the side's tower. Act chooses the kind and its level,
// finds the places, loads what it needs, throws a spark to each place and spawns a unit there
// after the leap. By the old rules the units stay and num2 picks the kind. By the newer ones the
// kind is rolled in Chosen, num2 is the time they have, and whoever is left falls at the end.
struct Summon {
  StrConstants::UnitName unit;
  StrConstants::CardName card;
  const char* colour;
  DataModule::RareLevel rareLevel;
};
constexpr Summon kSkeleton{Units::Skeleton, Cards::Skeleton, "Green", DataModule::RareLevel::R},
    kRider{Units::SkeletonWarrior, Cards::SkeletonWarrior, "Blue", DataModule::RareLevel::SR},
    kGiant{Units::SkeletonGiant, Cards::SkeletonGiant, "Purple", DataModule::RareLevel::SSR};

constexpr float kLeap = 0.5f;

class NecroBookProp final : public PropBase {
 public:
  // Act asks for this many places; a fraction is cut off.
  int Count() const override { return static_cast<int>(num1); }

 private:
  engine::Task<> Act() override {
    const Summon summon = Chosen();
    // LevelOf and MeanLevel give 0 where there is no card, which becomes level 1 here.
    const int cardLevel = std::max(1, HasNewRules() ? MeanLevel() : LevelOf(summon.card.id));
    Vec3 start = Born();
    if (!HasNewRules() && !isEnemy && GetBornPosition(false).isMainTower) start.z -= 0.5f;
    --start.y;
    // Found once, so that each unit rises where its spark came down.
    const std::vector<Vec3> places = BattleSearch::GetHexTargetPosNoThisFoot(start, Count());
    const AssetsModule::Template spark =
        co_await Load(std::string("EffectsBundle/Effects/MagicMissileSoft") + summon.colour);
    if (!co_await UnitSpawner::Load(std::string(summon.unit.id), isEnemy)) co_return;
    ShowCircle("Purple", start, 3);
    PlaySound("Meihuo");
    for (const Vec3 place : places) {
      engine::SceneObject* thrown =
          spark ? AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(spark, 0.9f) : nullptr;
      // The sparks are only for show: without one the unit still rises.
      if (!thrown) continue;
      thrown->SetPosition(start + Vec3{0, 1, 0});
      engine::JumpTo(thrown, place + Vec3{0, 0.1f, 0}, 1, 1, kLeap);
    }
    co_await engine::Seconds(kLeap);
    std::vector<engine::Life<RoleBehaviour>> risen;
    for (const Vec3 place : places) {
      risen.emplace_back(UnitSpawner::Spawn(Undead(summon.unit, summon.rareLevel, cardLevel, place)));
      ShowCircle(HasNewRules() ? "Green" : summon.colour, place, 1);
    }
    if (!HasNewRules()) co_return;
    // Captured by value, since this runs after Act has returned and its own list is gone. Life
    // lets it pass over units that have vanished.
    AtEnd([risen] {
      for (const auto& unit : risen) {
        if (unit && !unit->isDead) unit->ImmediateDead();
      }
    });
    // The leap counts towards num2: of 10 seconds, 9.5 are left to wait.
    co_await engine::Seconds(std::max(0.f, num2 - kLeap));
  }

  Summon Chosen() const {
    if (!HasNewRules()) return num2 == 1 ? kSkeleton : kRider;
    const float roll = engine::Dice::Shared().Value();
    // Out of 100 rolls about 70 give a skeleton, 25 a rider and 5 a giant.
    return roll < 0.7f ? kSkeleton : roll < 0.95f ? kRider : kGiant;
  }

  // 0 for a card that the side doesn't own.
  int LevelOf(std::string_view cardId) const {
    if (isEnemy) return AIBehaviourManager::Instance().CardLevel(cardId);
    const auto* card = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic.Find(cardId);
    return card ? (*card)->level : 0;
  }

  // Of the side's cards.
  int MeanLevel() const {
    int sum = 0, cards = 0;
    const auto add = [&](int level) {
      sum += std::max(level, 0);
      // Cards without a level count neither in the sum nor in the number: 3, 5 and 0 give 8 / 2 =
      // 4.
      cards += level > 0;
    };
    if (isEnemy) {
      for (const auto& [id, level] : AIBehaviourManager::Instance().enemy.cardLevelDic) add(level);
    } else {
      for (const auto* card : EquipCardInfoManager::Instance().Deck().Cards()) add(LevelOf(card->id));
    }
    return cards > 0 ? engine::RoundToInt(static_cast<float>(sum) / static_cast<float>(cards)) : 0;
  }
};

const PropTypes::Entry necroBook("3004", MakeProp<NecroBookProp>);

}  // namespace
}  // namespace GameModule
