#pragma once

#include <optional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"
#include "engine/task/Task.h"

namespace ToolModule {

struct JsonLoadTool {
  // A text that is shipped with the game; none, with a line in the log, when it cannot be read.
  static engine::Task<std::optional<std::string>> LoadFromStreaming(std::string jsonPath);
};

// Lists as an object with the one member "Items", for readers that take no bare list.
struct JsonArrays {
  template <class T>
  static std::vector<T> FromJson(std::string_view json) {
    engine::OrderedMap<std::string, std::vector<T>> wrapper;
    return engine::ReadJson(json, wrapper) ? wrapper["Items"] : std::vector<T>();
  }
  template <class T>
  static std::string ToJson(const std::vector<T>& array, bool prettyPrint = false) {
    return engine::WriteJson(engine::OrderedMap<std::string, std::vector<T>>{{"Items", array}},
                             {.indented = prettyPrint});
  }
};

}  // namespace ToolModule
