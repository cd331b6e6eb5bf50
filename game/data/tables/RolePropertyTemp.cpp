/*
 * Turns a unit's table row into the values for one card level and rarity. Most columns are copied;
 * Evaluate works out health and attack.
 */
#include "game/data/tables/RolePropertyTemp.h"

#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalRoleInfo.h"

namespace DataModule {

namespace StringTool = ToolModule::StringTool;

RolePropertyTemp::RolePropertyTemp(const GlobalRoleInfo& info, int cardLevel, RareLevel rareLevel)
    : atkRange(info.atkRange),
      moveSpeed(info.moveSpeed),
      atkOffset(info.atkOffset),
      atkType(static_cast<AtkType>(StringTool::ToInt(info.atkType))),
      roleType(info.roleType),
      rareLevel(rareLevel),
      attackAudioClipPath(info.attackAudioClipPath),
      hitAudioClipPath(info.hitAudioClipPath) {
  // Evaluate gets the rarity counted from 1, so value 0 goes in as 1.
  const int rarity = static_cast<int>(rareLevel) + 1;
  id = info.id;
  // Health starts full.
  hp = maxHp = Evaluate(info.hp, cardLevel, rarity);
  attack = Evaluate(info.attack, cardLevel, rarity);
}

}  // namespace DataModule
