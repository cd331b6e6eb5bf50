// Calls her court.
#include "engine/base/Dice.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/Summons.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/GoldTalentSummonPoolService.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"

namespace GameModule {
namespace {

using StrConstants::Cards;

// Summons units around the queen. Init draws one kind of skeleton and keeps it as the pattern
// court_, and StrikeSkill copies that pattern, cuts the number to the free room and passes the
// orders to Summons. With the pool form, Choose turns copies into picked units, which count
// against a limit channel of their own.
class QueenRoleBehaviour final : public SkillInHit<UndeadBehaviour> {
 public:
  void Init(const SpawnOrder& order) override {
    // The base goes first, because the pattern below reads side and level from this unit.
    UndeadBehaviour::Init(order);
    // Skeletons, or skeletons with bows: the same ones all her life.
    court_ = SpawnOrder::OfCard(engine::Dice::Shared().Range(0, 100) < 50 ? Cards::Skeleton : Cards::SkeletonArcher,
                                isEnemy);
    court_.rareLevel = DataModule::RareLevel::R;
    court_.cardLevel = cardLevel;
    court_.isClone = court_.isSummonKuLou = true;
    court_.limits.CountInMainPopulation = true;
  }

 private:
  void EmitSkill() override { SwingForSkill(0.1f).Forget(); }

  void StrikeSkill() override {
    // A copy, so that the side and limits set for this cast do not stay in the pattern.
    SpawnOrder one = court_;
    // Also when she was charmed.
    one.isEnemy = isEnemy;
    const bool fromPool = HasSkillForm("Queen_SummonPoolNoMainPopulation");
    // This replaces the whole set of limits, including the main population flag from Init.
    if (fromPool) one.limits = {.ExtraLimitChannelId = Channel(), .ExtraLimitCost = 1};
    const int room = SpawnLimits::Instance().RoomFor(isEnemy, one.limits);
    // A SkillNumber of 4 with room for 2 calls two.
    const int count = std::min(static_cast<int>(SkillNumber), room);
    // Also keeps a negative number from becoming a huge size below.
    if (count < 1) return;
    Summons court{
        .from = Place(), .units = {static_cast<std::size_t>(count), one}, .spark = "Green", .circle = "Green"};
    if (fromPool) Choose(court.units);
    court.PlaceAround(count);
    Summons::Call(std::move(court)).Forget();
  }

  std::string Channel() const { return Skills::FormText(*this, "extraLimitChannelId", "QueenSummon"); }

  // Who draws nothing stays a skeleton.
  void Choose(std::vector<SpawnOrder>& units) const {
    const auto picks = GoldTalentSummonPoolService::TryPickMultiple(
        Skills::FormText(*this, "summonPoolId", "UndeadBluePurple"), CurrentGoldSkillVariant->TalentLevel,
        static_cast<int>(units.size()));
    // There may be fewer picks than units: with four units and two picks, the last two keep the
    // pattern. Level, side, clone mark and limits are left alone in the picked ones too.
    for (std::size_t i = 0; i < picks.size(); ++i) {
      SpawnOrder& unit = units[i];
      unit.row = DataModule::DataManager::GlobalInfo->roleInfos.Find(picks[i].RoleInfoId);
      unit.cardId = picks[i].CardId;
      unit.rareLevel = picks[i].RareLevel;
      unit.fetterType = picks[i].FetterType;
      unit.atkWayType = picks[i].AtkWayType;
    }
  }

  SpawnOrder court_;
};

const RoleTypes::Entry queen("1019", AddRole<QueenRoleBehaviour>);

}  // namespace
}  // namespace GameModule
