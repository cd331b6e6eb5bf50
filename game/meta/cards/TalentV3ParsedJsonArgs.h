#pragma once

#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"
#include "game/core/tools/StringTool.h"

namespace GameModule {

// The further parameters of a talent, from the JSON object in its row.
struct TalentV3ParsedJsonArgs {
  // Empty for a blank text. Raises an ArgumentError for what is no JSON object.
  static TalentV3ParsedJsonArgs Parse(std::string_view paramJson);

  // In the order of the object; lists and objects as JSON.
  engine::OrderedMap<std::string, std::string> rawValues;

  // Names compare exactly (StrConstants::TalentV3ConfigJsonKeys); 0, false or empty for what is not there.
  std::string_view Text(std::string_view name) const {
    const std::string* value = rawValues.Find(name);
    return value ? *value : std::string_view();
  }
  int Int(std::string_view name) const { return ToolModule::StringTool::ToInt(Text(name)); }
  float Float(std::string_view name) const {
    const std::string_view text = Text(name);
    return text.empty() ? 0 : ToolModule::StringTool::ToFloat(text);
  }
  bool Flag(std::string_view name) const { return ToolModule::StringTool::ToBool(Text(name)); }
};

}  // namespace GameModule
