#include "game/data/tables/GlobalRoleInfo.h"

#include "game/core/constants/UnitsAndCards.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

std::string GlobalRoleInfo::GetPrefabPath(int enemy) const {
  if (enemy != 0 && enemy != 1) return prefabPath + "_Gray.prefab";
  return prefabPath + (enemy == 1 ? "_Red" : "_Blue") + (IsOn(TableFlag::BattleOverhaulV1IsBTest) ? "_B" : "") +
         ".prefab";
}

// Wolf riders strike half as hard as their row says.
int GlobalRoleInfo::StrikesWith(int attack) const {
  return StrConstants::UnitName(id) == StrConstants::Units::WolfRider ? attack / 2 : attack;
}

}  // namespace DataModule
