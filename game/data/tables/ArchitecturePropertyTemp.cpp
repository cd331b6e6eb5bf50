/*
 * Works out a building's battle figures from its table row, card level and rarity.
 */
#include "game/data/tables/ArchitecturePropertyTemp.h"

#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalArchitectureInfo.h"

namespace DataModule {

namespace StringTool = ToolModule::StringTool;

ArchitecturePropertyTemp::ArchitecturePropertyTemp(const GlobalArchitectureInfo& info, int cardLevel,
                                                   RareLevel rareLevel)
    : type(info.type), roleID(info.roleID), cardID(info.cardID) {
  // Formulas count rarity from 1, so R is passed as 1 and SSSR as 4.
  const int rarity = static_cast<int>(rareLevel) + 1;
  const bool works = type == "resources" || type == "defense";
  id = info.id;
  hp = maxHp = Evaluate(info.hp, cardLevel, rarity);
  // A barracks row holds a plain number that keeps its decimals; other types hold a formula whose
  // result is cut to an int.
  if (type == "barracks")
    spawnTime = StringTool::ToFloat(info.spawnTime);
  else
    spawnTime =
        static_cast<float>(works ? Evaluate(info.spawnTime, cardLevel) : Evaluate(info.spawnTime, cardLevel, rarity));
  // Attack grows with the card level for resources and defense only.
  attack = works ? Evaluate(info.attack, cardLevel) : StringTool::ToInt(info.attack);
  range = static_cast<float>(info.range);
  defenceRatio = info.defenceRatio;
}

}  // namespace DataModule
