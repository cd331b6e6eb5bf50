// Tries by hand whether packed texts can be read, and the settings of the floating texts.
#include "engine/base/Log.h"
#include "game/core/tools/GZipTool.h"
#include "game/devtools/debugger/DebugPage.h"
#include "game/presentation/AssetsManager.h"

namespace {

engine::Task<> SS() {
  std::string all;
  for (const char* settings : {"DamageTextFontConfig", "DamageTextConfig", "DamageTextBgConfig"}) {
    all += co_await AssetsModule::AssetsManager::Instance().LoadText("01FirstBundle/Config/DamageText/" +
                                                                     std::string(settings) + ".asset") +
           "\n";
  }
  engine::Log::Info(all);
}

const GameModule::DebugPages::Entry page("Test", {6, [](GameModule::DebugPage& page) {
                                                    static std::string packed;
                                                    page.Input(
                                                        "Decode", "Base64",
                                                        [](const std::string& typed) {
                                                          packed = typed;
                                                          engine::Log::Error(
                                                              ToolModule::GZipTool::DecompressFromBase64(packed));
                                                        },
                                                        [] { return packed; });
                                                    page.Button("SS", [] { SS().Forget(); });
                                                  }});

}  // namespace
