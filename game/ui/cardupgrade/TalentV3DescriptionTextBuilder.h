#pragma once

#include <string>
#include <string_view>

namespace GameModule {
struct GoldTalentVariantUiOverrideInfo;
struct TalentV3TalentConfigEntry;
}  // namespace GameModule

namespace UIModule {

// Puts a talent's numbers into its text. The first placeholders get what changes from level to level of the talent, the
// others what stays the same.
struct TalentV3DescriptionTextBuilder {
  // Empty without a talent; a text that can't be filled comes back as it is.
  static std::string BuildText(const GameModule::TalentV3TalentConfigEntry* talentInfo,
                               const GameModule::GoldTalentVariantUiOverrideInfo& uiOverride,
                               const std::string& textTemplate, std::string_view highlightColor);
};

}  // namespace UIModule
