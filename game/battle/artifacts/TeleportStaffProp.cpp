// Puts the side's heroes, and then others, next to the opponent's main tower.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

using engine::Dice;
using engine::Vec3;

namespace {

constexpr double AtkSpeedBuffDuration = 5;
// How far past the main tower the units arrive, seen from the caster's own.
constexpr float kBehind = 4;

// Looks through all tiles for the nearest centre, leaving out the hidden ones, and puts the result
// at height 0. Without a tile to choose, the destination stays as it was.
Vec3 ClampTeleportDestinationToHex(Vec3 destination) {
  const HexBehaviour* nearest = nullptr;
  for (const auto& hex : BattleGameSceneManager::Instance().allHexObjBehaviour) {
    if (!hex || hex->IsHiddenOccupancyHex) continue;
    if (!nearest || Distance(hex->Center(), destination) < Distance(nearest->Center(), destination)) {
      nearest = hex.Get();
    }
  }
  return nearest ? Vec3{nearest->Center().x, 0, nearest->Center().z} : destination;
}

class TeleportStaffProp final : public PropBase {
  engine::Task<> Act() override {
    const Vec3 goal = GetBornPosition(!isEnemy).place, way = goal - Born();
    // From z = -20 to a tower at z = 20 the way is 40 long, so the units arrive round z = 24. If
    // both places are the same there is no direction, and the check avoids a division by zero.
    const Vec3 beside = goal + (way.Length() > 0.00001f ? way * (kBehind / way.Length()) : Vec3());
    const std::vector<RoleBehaviour*> units = Chosen();
    if (units.empty()) co_return;
    ShowCircle("Purple");
    std::vector<engine::Task<>> moves;
    for (RoleBehaviour* unit : units) moves.push_back(Move(unit, beside));
    co_await engine::WhenAll(std::move(moves));
  }

  // The unit may vanish during either wait, so it is held by a handle that is looked at again
  // after each of them.
  engine::Task<> Move(engine::Life<RoleBehaviour> unit, Vec3 beside) {
    // A leap or a flight would take it back: it goes once that is over.
    while (unit && unit->Skilling) co_await engine::NextFrame();
    if (!unit || unit->isDead) co_return;
    // Each unit draws its own offset before the clamping, so that a group can spread over several
    // tiles.
    const float x = Dice::Shared().Range(-1.5f, 1.5f), z = Dice::Shared().Range(-1.f, 1.f);
    const Vec3 place = ClampTeleportDestinationToHex({beside.x + x, 0, beside.z + z});
    unit->Object().SetPosition(place);
    unit->SyncAfterExternalTeleport();
    ShowCircle("Purple", place, 1);
    unit->AddTempAtkOffset(num1);
    // Counted from this unit's own arrival, so one that had to finish a skill first still gets the
    // full time. Act waits for all of these.
    co_await engine::Seconds(AtkSpeedBuffDuration);
    // Also who lies there: some rise again.
    if (unit) unit->AddTempAtkOffset(-1);
  }

  // Heroes come first, the nearest to the aim before the others.
  std::vector<RoleBehaviour*> Chosen() const {
    // Needed before the count below, which would otherwise turn 0 into one unit.
    if (num2 <= 0) return {};
    std::vector<RoleBehaviour*> units = Targets();
    std::erase_if(units, [this](const RoleBehaviour* unit) { return unit->isEnemy != isEnemy; });
    // If the aim hit none of the side's units, all of them can be chosen.
    if (units.empty()) units = Units(isEnemy);
    const Vec3 centre = aim_.value_or(Born());
    // The boundary stays valid below, because the sort and the swaps move units only within their
    // own part.
    const auto others = std::stable_partition(units.begin(), units.end(), [](const RoleBehaviour* unit) {
      return unit->rareLevel == DataModule::RareLevel::SSSR;
    });
    std::stable_sort(units.begin(), others, [&](const RoleBehaviour* a, const RoleBehaviour* b) {
      return Distance(a->Place(), centre) < Distance(b->Place(), centre);
    });
    const auto count = static_cast<std::size_t>(std::max(1, engine::RoundToInt(num2)));
    // With a count of 3 and two heroes, both go and one other is drawn. With three heroes and a
    // count of 2, the nearest two go and no dice are thrown.
    if (others - units.begin() < static_cast<std::ptrdiff_t>(count)) {
      // A shuffle from the back: the last open place swaps with a random one up to and including
      // itself, then is settled.
      for (auto left = units.end() - others; left > 1; --left) {
        std::swap(others[left - 1], others[Dice::Shared().Range(0, static_cast<int>(left))]);
      }
    }
    if (units.size() > count) units.resize(count);
    return units;
  }
};

const PropTypes::Entry teleportStaff("3018", MakeProp<TeleportStaffProp>);

}  // namespace
}  // namespace GameModule
