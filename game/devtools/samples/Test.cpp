// Tries by hand whether packed texts can be read, and the looks of the numbers and bars over the board.
#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/tools/GZipTool.h"
#include "game/devtools/debugger/DebugPage.h"
#include "game/presentation/AssetsManager.h"

namespace {

// Logs the three damage text configurations as one text. Each load is awaited before the next
// begins, so they follow each other in the order of the list.
engine::Task<> SS() {
  std::string all;
  using StrConstants::ConfigPaths;
  for (const std::string style :
       {ConfigPaths::DamageTextFontConfig, ConfigPaths::DamageTextConfig, ConfigPaths::DamageTextBgConfig}) {
    all += co_await AssetsModule::AssetsManager::Instance().LoadText(style);
  }
  engine::Log::Info(all);
}

// Constructing this constant enters the page when the program starts; nothing else has to call it.
const GameModule::DebugPages::Entry page("Test", {6, [](GameModule::DebugPage& page) {
                                                    // Being static, the text can be used by both lambdas
                                                    // without a capture, and it outlasts the call that
                                                    // builds the page.
                                                    static std::string packed;
                                                    page.Input(
                                                        "Decode", "Base64",
                                                        [](const std::string& typed) {
                                                          packed = typed;
                                                          // The result goes only to the log; the field goes on
                                                          // showing the packed text as typed.
                                                          engine::Log::Error(
                                                              ToolModule::GZipTool::DecompressFromBase64(packed));
                                                        },
                                                        [] { return packed; });
                                                    page.Button("SS", [] { SS().Forget(); });
                                                  }});

}  // namespace
