/*
 * Looks at the path before it asks for the picture, and turns a blank path or an ArgumentError
 * into a log line; an error of another type still reaches whoever awaits the task.
 */
#include "game/ui/framework/ReportedPicture.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/ui/framework/AssetLoads.h"

namespace UIFramework {

engine::Task<> ShowReportedPicture(engine::Image* image, std::string path, std::string failure) {
  if (engine::IsBlank(path)) co_return engine::Log::Error(failure + ": it has no path");
  try {
    co_await ShowPicture(image, std::move(path));
  } catch (const engine::ArgumentError& error) {
    engine::Log::Error(failure + ": " + error.what());
  }
}

}  // namespace UIFramework
