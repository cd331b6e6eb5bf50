/*
 * Reads a shipped JSON file as plain text, without parsing it, and reports the outcome in the log.
 */
#include "game/core/tools/JsonLoadTool.h"

#include "engine/base/Log.h"
#include "engine/storage/Shipped.h"
#include "game/core/tools/DebugExtend.h"

namespace ToolModule {

// Takes the path by value, so that the coroutine owns it even if the caller's string is gone
// before it runs.
engine::Task<std::optional<std::string>> JsonLoadTool::LoadFromStreaming(std::string jsonPath) {
  engine::Result<std::string> text = engine::Shipped::Read(jsonPath);
  if (!text) {
    engine::Log::Error("Error loading JSON file: " + text.Error() + "|" + jsonPath);
    co_return std::nullopt;
  }
  DebugExtend::Log("<color=green>Load Json " + jsonPath + " Complete!</color>");
  co_return *std::move(text);
}

}  // namespace ToolModule
