/*
 * Turns the texts of an effect's parameters into typed values. Each reader looks its text up by
 * name and writes to the value only if it can use the text, so callers set their defaults
 * beforehand. Lists arrive as JSON inside a single text and become one parameter set per object,
 * which the same readers can then take apart.
 */
#include "game/battle/talents/EffectParameters.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/json/JsonValue.h"

namespace GameModule {

namespace {

// The view points into the map, so it must not outlive a change of the parameters.
std::string_view Given(const EffectParameters& parameters, std::string_view name) {
  const std::string* text = parameters.Find(name);
  return text ? *text : std::string_view();
}

}  // namespace

void ReadParameter(const EffectParameters& parameters, std::string_view name, float& value) {
  if (const auto number = engine::ParseFloat(Given(parameters, name))) value = *number;
}

void ReadParameter(const EffectParameters& parameters, std::string_view name, int& value) {
  if (const auto number = engine::ParsePlainInt(Given(parameters, name))) value = *number;
}

void ReadParameter(const EffectParameters& parameters, std::string_view name, bool& value) {
  const std::string word = engine::Lower(engine::Trim(Given(parameters, name)));
  // Case and outer blanks do not matter, but a text such as 1 leaves the value alone.
  if (word == "true" || word == "false") value = word == "true";
}

void ReadParameter(const EffectParameters& parameters, std::string_view name, std::string& value) {
  if (const std::string_view text = Given(parameters, name); !text.empty()) value = text;
}

void ReadParameter(const EffectParameters& parameters, std::string_view name, Stat& value) {
  if (const std::string_view text = Given(parameters, name); !text.empty()) value = StatOf(text);
}

std::vector<EffectParameters> ReadList(const EffectParameters& parameters, std::string_view name) {
  std::vector<EffectParameters> all;
  const auto json = engine::JsonValue::Parse(Given(parameters, name));
  if (!json || !json->AsList()) return all;
  for (const engine::JsonValue& element : *json->AsList()) {
    // The list [1, {"a": 2}] gives one set, since the 1 is passed over.
    if (!element.AsObject()) continue;
    EffectParameters& members = all.emplace_back();
    for (const auto& [member, value] : *element.AsObject()) members.Set(member, value.ToText());
  }
  return all;
}

}  // namespace GameModule
