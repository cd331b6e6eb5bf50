/*
 * Fills the lines that list a card's figures. FillWith reads from the card's row which figures to
 * show and gives each line to InitInfo, or to InitResources for a mine's output. These evaluate
 * the table's formulas at the present level and the one above, and ShowNumber or ShowSeconds turns
 * the pair into text. Write finally sets label, value and icon, and ShownValue reads the value
 * back from the label.
 */
#include "game/ui/cardupgrade/PropertyItem.h"

#include "engine/base/Number.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, PropertyItem);

namespace UIModule {

using DataModule::DataManager;
using DataModule::PropertyIconType;
using DataModule::UserHeroCardData;
using ToolModule::FormulaTool;

namespace {

constexpr std::string_view kUpLevelColor = "#56FF1B";

// The formulas take rarity counted from 1, so rarity 0 is passed as 1.
int RarityArgument(const UserHeroCardData& card) {
  return static_cast<int>(card.GetRareLevel()) + 1;
}

// Alone where the next level changes nothing.
std::string Raised(const std::string& now, std::string_view gap, const std::string& change) {
  // Compares text, so a change must arrive as exactly "0" to be left out. The gap goes inside the
  // colour tag, which lets ShownValue cut right behind the number.
  if (change == "0") return now;
  return now + "<color=" + std::string(kUpLevelColor) + ">" + std::string(gap) + change + "</color>";
}

}  // namespace

void PropertyItem::FillWith(engine::SceneObject* parent, const Card& card, bool showUplevelText, bool withOutput) {
  const auto* row = card.GetInfo();
  std::vector<int> lines;
  // Stands in the same list as the property numbers and marks the output line, which has no number
  // of its own.
  constexpr int kOutput = -1;
  if (row) {
    for (const std::string& number : ToolModule::StringTool::ToList(row->cardPropertyCofig)) {
      if (ToInt(number) != static_cast<int>(PropertyIconType::SpawnLimit)) lines.push_back(ToInt(number));
    }
    // Added after the loop, so the output is the last line.
    if (withOutput && row->type == "resources") lines.push_back(kOutput);
  }
  UIFramework::FillCells<PropertyItem>(parent, lines, [&](PropertyItem& line, int number) {
    if (number == kOutput) return line.InitResources(card, showUplevelText);
    line.InitInfo(static_cast<PropertyIconType>(number), card, showUplevelText);
  });
}

void PropertyItem::InitInfo(PropertyIconType propertyIconType, const Card& data, bool showUplevelText) {
  const auto& tables = *DataManager::GlobalInfo;
  const auto& building = tables.architectureInfoDic.Get(data.id);
  const int level = data.level, rarity = RarityArgument(data);
  // The result is cut to a whole number at each level before the two are compared, so the shown
  // gain matches the shown values.
  const auto value = [&](const std::string& formula, int atLevel) {
    return FormulaTool::EvaluateFormula(formula, atLevel, rarity).ToInt();
  };
  const auto number = [&](std::string_view term, std::string_view icon, const std::string& formula) {
    ShowNumber(term, icon, value(formula, level), value(formula, level + 1), showUplevelText);
  };
  // A function rather than a value, so that the unit's row is looked up just in the cases that
  // need it and not for a building's own figures.
  const auto unit = [&]() -> const DataModule::GlobalRoleInfo& { return tables.roleInfoDic.Get(building.roleID); };
  switch (propertyIconType) {
    case PropertyIconType::ArchitectureHP:
      return number("UpGradeCardPanelPropertyItem_ArchitectureHP", "jainzhunaijiu", building.hp);
    case PropertyIconType::ArchitectureAttack:
      return number("UpGradeCardPanelPropertyItem_ArchitectureAttack", "gongjili", building.attack);
    case PropertyIconType::SpawnTime: {
      constexpr std::string_view kTerm = "UpGradeCardPanelPropertyItem_SpawnTime", kIcon = "shengchanshijian";
      // How often a barracks trains doesn't change with its level.
      if (building.type == "barracks") {
        // Here the table holds a plain number of milliseconds, not a formula. The same time is
        // passed twice and the gain switched off.
        const int time = engine::TruncateToInt(ToFloat(building.spawnTime));
        return ShowSeconds(kTerm, kIcon, time, time, false);
      }
      return ShowSeconds(kTerm, kIcon, value(building.spawnTime, level), value(building.spawnTime, level + 1),
                         showUplevelText);
    }
    case PropertyIconType::RoleAttack: {
      // StrikesWith is applied at each level, so the gain is the difference between two blows, not
      // between two raw attack values.
      const auto blow = [&](int atLevel) { return unit().StrikesWith(value(unit().attack, atLevel)); };
      return ShowNumber("UpGradeCardPanelPropertyItem_RoleAttack", "gongjili", blow(level), blow(level + 1),
                        showUplevelText);
    }
    case PropertyIconType::RoleHP:
      return number("UpGradeCardPanelPropertyItem_RoleHP", "shengmingzhi", unit().hp);
    case PropertyIconType::RoleMoveSpeed:
      // Speed, range and the unit limit don't depend on the level, so they are written without a
      // gain.
      return Write("UpGradeCardPanelPropertyItem_RoleMoveSpeed", "yidongsudu", engine::NumberText(unit().moveSpeed));
    case PropertyIconType::RoleAttackRange:
      return Write("UpGradeCardPanelPropertyItem_RoleAttackRange", "gongjifanwei", engine::NumberText(unit().atkRange));
    case PropertyIconType::SpawnLimit:
      return Write("UpGradeCardPanelPropertyItem_SpawnLimit", {}, std::to_string(unit().unitsCountLimit));
  }
  // A number outside the enum empties the line, so a reused cell doesn't keep its earlier text.
  Write({}, {}, {});
}

void PropertyItem::InitResources(const Card& data, bool showUplevelText) {
  // A mine's output is kept in the building's attack formula, which is evaluated here without the
  // rarity.
  const std::string& output = DataManager::GlobalInfo->architectureInfoDic.Get(data.id).attack;
  ShowNumber("GoldMine_Output", "jibichanchu", FormulaTool::EvaluateFormula(output, data.level).ToInt(),
             FormulaTool::EvaluateFormula(output, data.level + 1).ToInt(), showUplevelText);
}

std::string PropertyItem::ShownValue() const {
  const std::string& text = LabelTxtNumber()->GetText();
  // Cuts at the colour tag: "120<color=...>  +15</color>" gives "120". Without a tag, find returns
  // npos and the whole text stays.
  return text.substr(0, text.find('<'));
}

void PropertyItem::ShowNumber(std::string_view term, std::string_view icon, int now, int next, bool showUplevelText) {
  const std::string value = std::to_string(now);
  // From 120 to 135 the line reads 120 with a green +15; with equal values just 120.
  Write(term, icon, showUplevelText ? Raised(value, "          +", std::to_string(next - now)) : value);
}

void PropertyItem::ShowSeconds(std::string_view term, std::string_view icon, int now, int next, bool showUplevelText) {
  const auto seconds = [](int milliseconds) { return static_cast<float>(milliseconds) / 1000; };
  // The whole milliseconds of what two floats differ by: one less than expected now and then.
  const int saved = engine::TruncateToInt((seconds(now) - seconds(next)) * 1000);
  const std::string value = engine::NumberText(seconds(now));
  Write(term, icon, showUplevelText ? Raised(value, "    -", engine::NumberText(seconds(saved))) : value);
}

void PropertyItem::Write(std::string_view term, std::string_view icon, const std::string& value) {
  // An empty term or icon clears that part instead of looking up an empty key or building a path
  // without a name.
  LabelTxtDes()->SetText(term.empty() ? std::string() : GetLocalization(term));
  LabelTxtNumber()->SetText(value);
  ShowPicture(ImageImgIcon(),
              icon.empty() ? std::string() : "SpritesBundleNew/Dynamic/PropertyIcon/" + std::string(icon) + ".png")
      .Forget();
}

}  // namespace UIModule
