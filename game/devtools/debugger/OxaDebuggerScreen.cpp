// The network of adverts.
#include "engine/platform/Desktop.h"
#include "game/devtools/debugger/DebugPage.h"
#include "game/publisher/oxa/OxaSdk.h"

namespace GameModule {
namespace {

using Zandor::OXA::OxaPreferences;
using Zandor::OXA::OxaSdk;

const DebugPages::Entry page("OXA Debugger",
                             {1, [](DebugPage& page) {
                                page.Label("Status");
                                // Asked once, while the page is built, and kept in the lambda as a
                                // plain value. The switches below are given the functions
                                // themselves instead, so they can ask again.
                                page.Label("OXA Initialized", [value = OxaSdk::IsSdkInitialized()] {
                                  return std::string(value ? "Yes" : "No");
                                });
                                page.Label("Debug Settings");
                                // Two writes for one press. The preference is what the switch
                                // reads back, and the second call passes the choice to the SDK;
                                // with the first alone the SDK would not be told here.
                                page.Toggle("Enable Test Ads", OxaPreferences::IsTestAdsEnabled, [](bool on) {
                                  OxaPreferences::SetIsTestAdsEnabled(on);
                                  OxaSdk::SetTestAdsEnabled(on);
                                });
                                page.Toggle("Enable Debug Mode", OxaPreferences::IsDebugModeEnabled, [](bool on) {
                                  OxaPreferences::SetIsDebugModeEnabled(on);
                                  OxaSdk::SetDebugModeEnabled(on);
                                });
                                page.Button("Copy Debug Info", [] {
                                  const std::string text = OxaSdk::LogSdkDebugInfo();
                                  // An empty text leaves the clipboard as it was, so an earlier
                                  // copy is not lost.
                                  if (!text.empty()) engine::Desktop::Shared().setClipboard(text);
                                });
                              }});

}  // namespace
}  // namespace GameModule
