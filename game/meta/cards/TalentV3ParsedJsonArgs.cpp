/*
 * Turns the JSON text of a talent's parameters into a map of names to texts, which the typed
 * getters convert when they are asked.
 */
#include "game/meta/cards/TalentV3ParsedJsonArgs.h"

#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/json/JsonValue.h"

namespace GameModule {

TalentV3ParsedJsonArgs TalentV3ParsedJsonArgs::Parse(std::string_view paramJson) {
  TalentV3ParsedJsonArgs args;
  if (engine::IsBlank(paramJson)) return args;
  const engine::Result<engine::JsonValue> json = engine::JsonValue::Parse(paramJson);
  if (!json) throw engine::ArgumentError(json.Error());
  const engine::JsonValue::Object* object = json->AsObject();
  // Valid JSON such as a list or a bare number is refused here too.
  if (!object) throw engine::ArgumentError("no JSON object");
  for (const auto& [name, value] : *object) {
    if (!engine::IsBlank(name)) args.rawValues.Set(name, value.ToText());
  }
  return args;
}

}  // namespace GameModule
