/*
 * Chooses which texts and pictures stand for a talent. The constructor looks up the override for
 * the card and talent once, and the getters then prefer its values, fall back to the talent's
 * localized keys, and end with the plain strings of its row. Both descriptions pass through Fill,
 * which puts in the numbers with the same override. An entry without a talent is allowed and
 * leaves the override at its defaults.
 */
#include "game/ui/cardupgrade/TalentV3View.h"

#include <algorithm>
#include <initializer_list>

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/ui/cardupgrade/TalentV3DescriptionTextBuilder.h"

namespace UIModule {

using engine::IsBlank;

namespace {

// The text of the first key that has one.
std::string FirstText(std::initializer_list<const std::string*> keys) {
  // A key whose translation is blank is skipped just like a blank key, so the search goes on to
  // the next one.
  for (const std::string* key : keys) {
    std::string text = IsBlank(*key) ? std::string() : ToolModule::StringTool::GetLocalization(*key);
    if (!IsBlank(text)) return text;
  }
  return {};
}

}  // namespace

TalentV3View::TalentV3View(const Entry& entry) : talent_(entry.talentInfo) {
  if (!talent_) return;
  shown_ = GameModule::GoldTalentVariantResolver::ResolveV3UiOverride(entry.cardId, talent_->talentId,
                                                                      talent_->talentSeriesId, talent_->talentLevel);
}

std::string TalentV3View::IconPath() const {
  if (!IsBlank(shown_.IconPath)) return shown_.IconPath;
  return talent_ ? talent_->iconPath : std::string();
}

std::string TalentV3View::LevelPath() const {
  if (!talent_ || IsBlank(talent_->talentSeriesId)) return {};
  constexpr int kFirst = 38, kLevels = 3;
  int level = talent_->talentLevel;
  // A level outside 1 to 3 is replaced by the talent's place in its series, counted from 1. A
  // talent that isn't found there lands one past the end, and the clamp below keeps the picture
  // number between 38 and 40. Level 2 gives 39.
  if (level < 1 || level > kLevels) {
    const auto& series = GameModule::CardTalentV3Manager::Config().GetTalentSeriesConfigs(talent_->talentSeriesId);
    level = static_cast<int>(std::ranges::find(series, talent_) - series.begin()) + 1;
  }
  return "SpritesBundleNew/Dynamic/UpgradeCardPanel/bmp_BF_kpsc_" +
         std::to_string(kFirst + std::clamp(level, 1, kLevels) - 1) + ".png";
}

std::string TalentV3View::Name() const {
  if (!IsBlank(shown_.NameKey)) return ToolModule::StringTool::GetLocalization(shown_.NameKey);
  if (!talent_) return {};
  return IsBlank(talent_->iLocNameKey) ? talent_->name : ToolModule::StringTool::GetLocalization(talent_->iLocNameKey);
}

std::string TalentV3View::Description() const {
  if (!talent_) return {};
  const std::string text = FirstText({&shown_.DescKey, &talent_->iLocDesKey});
  return Fill(text.empty() ? talent_->des : text);
}

std::string TalentV3View::ShortDescription() const {
  if (!talent_) return {};
  std::string text =
      FirstText({&shown_.SimpleDescKey, &talent_->iLocSimpleDesKey, &shown_.DescKey, &talent_->iLocDesKey});
  if (text.empty()) text = talent_->des;
  // The long description has already been tried here, so the name is the last resort: first as a
  // key, then as the row's plain string.
  if (IsBlank(text)) text = FirstText({&shown_.NameKey, &talent_->iLocNameKey});
  return Fill(text.empty() ? talent_->name : text);
}

std::string TalentV3View::Fill(const std::string& text) const {
  return TalentV3DescriptionTextBuilder::BuildText(talent_, shown_, text, "#56FF1B");
}

}  // namespace UIModule
