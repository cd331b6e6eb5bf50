/*
 * Writes coloured lines with a tag and the time to the log while a static switch is on. The public
 * methods differ only in tag and colour and all go through Write, so even warnings and errors
 * reach the engine's log as Info.
 */
#include "game/core/tools/DebugExtend.h"

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/tools/StringExtend.h"

namespace ToolModule {

namespace {

void Write(std::string_view head, engine::Colour colour, std::string_view message) {
  // Tested before formatting, so a switched-off line costs no more than the building of its
  // message.
  if (!DebugExtend::IsEnableDebugOnOther) return;
  engine::Log::Info(engine::Format("<color=#{0}>{1}-{2}: </color>{3}", ColorExtend::ColorToHex(colour), head,
                                   engine::DateTime::Now(), message));
}

}  // namespace

// Off until something sets it; lines logged before that are dropped.
bool DebugExtend::IsEnableDebugOnOther = false;

void DebugExtend::Log(std::string_view message) {
  Log(message, {0, 1, 0, 1});
}
void DebugExtend::Log(std::string_view message, engine::Colour color) {
  Write("A", color, message);
}
void DebugExtend::LogWarning(std::string_view message) {
  Write("A-Warning", engine::Colour::Rgb(0xFFEB04), message);
}
void DebugExtend::LogError(std::string_view message) {
  Write("A-Error", {1, 0, 0, 1}, message);
}

}  // namespace ToolModule
