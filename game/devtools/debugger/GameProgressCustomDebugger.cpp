// The player's progress: what holds, and all that can be changed about it.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "engine/ui/EventSystem.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/devtools/cheats/DeveloperTools.h"
#include "game/devtools/debugger/DebugPage.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {
namespace {

using StrConstants::ResourcesId;
using TimeModule::TimeManager;

std::string Flag(bool on) {
  return on ? "True" : "False";
}

// Null as long as there is no player data, so the callers check before they read.
const DataModule::PlayerShopData* Shop() {
  const auto& player = DataModule::DataManager::newUserData;
  return player ? player->playerShopData.get() : nullptr;
}

// Money spent, in dollars.
std::string GetIAPTotal() {
  if (!Shop()) return "N/A";
  double total = 0;
  const auto& products = DataModule::DataManager::GlobalInfo->iapInfoList;
  // A record may name a product by its own id or by its Google id, so both are tried in turn. One
  // that matches neither adds nothing. A price of 4.99 bought 3 times adds 14.97.
  for (const auto& bought : Shop()->allIAPRecords) {
    const auto* product = products.Find(bought.productId);
    if (!product) {
      const auto named = std::ranges::find(products, bought.productId, &DataModule::GlobalIAPInfo::googleProductId);
      if (named != products.end()) product = &*named;
    }
    if (product) total += product->price * bought.PurchaseCount;
  }
  return engine::FormatNumber(total, "F2");
}

// Adds up the counts of all placements, so 3 in one and 4 in another give 7. Without shop data it
// is 0, not N/A.
std::string GetWatchAdCount() {
  int count = 0;
  if (const auto* shop = Shop()) {
    for (const auto& [placement, watched] : shop->allUserWatchAdRecords) count += watched;
  }
  return std::to_string(count);
}

// The timer exists only once something has set it under this key; until then the label reads N/A.
std::string GetTimeToZeroTarget() {
  const auto timer = TimeManager::Instance().GetTimer("TimeToZeroKey");
  return timer ? timer->TargetEndTime.ToString("M/d/yy") : "N/A";
}

// Anything that is not a plain integer leaves the balance as it was and only logs a warning with
// the given name.
void SetBalance(std::string_view id, const char* name, const std::string& typed) {
  const auto number = engine::ParsePlainInt(typed);
  if (!number) return engine::Log::Warning(engine::Format("The new {0} should be an integer", name));
  DeveloperActions::SetBalance(id, *number);
  // Only trophies bear on the rank. The steps below come after the new balance is stored, so that
  // ranking, its order and the tier checks start from it, and the event then tells the listeners.
  if (id != ResourcesId::Trophy) return;
  RankManager::Instance().UpdatePlayerRankInfo();
  RankManager::Instance().RankInfoSort();
  DataModule::DataManager::Instance().CheckDanChange(true);
  DataModule::DataManager::Instance().CheckDanCount();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::UpdateMainTowerItemLevelDes);
}

// The speed is held between 1 and 10: 0.5 becomes 1 and 25 becomes 10, so the game can't be slowed
// or stopped from here. At the next refresh the field shows the speed that was really set.
void SetNewGameSpeed(const std::string& typed) {
  const auto speed = engine::ParseFloat(typed);
  if (!speed) return engine::Log::Warning("The new Game Speed should be a number");
  engine::Clock::SetTimeScale(std::clamp(*speed, 1.f, 10.f));
}

// Each name is both the button's text and the key the action is run by, so its spelling must match
// the one DeveloperActions knows, odd as some look. The buttons keep only the pointer, which is
// fine for literals but not for text built on the fly.
void AddActions(DebugPage& page, std::initializer_list<const char*> names) {
  for (const char* name : names) {
    page.Button(name, [name] { DeveloperActions::Run(name); });
  }
}

// Runs each time the page is opened. Rows belong to the section begun last, so the order of the
// calls decides both the layout and what folds together. The values are given as functions, since
// they are read again at each refresh.
void Build(DebugPage& page) {
  page.Section("Info");
  page.Label("Game Speed", [] { return engine::NumberText(engine::Clock::TimeScale()); });
  page.Label("goldCardTest", [] { return Flag(CoreGameManager::goldCardTest); });
  page.Label("TestOffsetHours", [] { return std::to_string(TimeManager::Instance().offsetHours()); });
  page.Label("Current Time",
             [] { return TimeManager::Instance().GetLocalNetworkTime().ToString("M/d/yyyy h:mm:ss tt"); });
  page.Label("PropNoCd", [] { return Flag(CheatManager::propNoCd); });
  page.Label("High-Pressure-Scene", [] { return Flag(CheatManager::HighPressureSceneEnabled()); });
  page.Label("Configured-Cards-Test-Scene", [] { return Flag(CheatManager::ConfiguredCardsTestSceneEnabled()); });
  page.Label("time to zero target", GetTimeToZeroTarget);
  page.Label("ZandorID", [] { return SDKModule::CloudSaveManager::Instance().GetUserZandorId(); });
  page.Label("userid", [] {
    const auto& saves = SDKModule::CloudSaveManager::Instance();
    // Logged out, the value is empty, so no id is shown that doesn't belong to a running login.
    return saves.IsLoggedIn() ? saves.GetUserId() : std::string();
  });
  page.Label("PoloMap", [] { return std::string(CheatManager::PolygonMapName()); });
  page.Label("IAP Total", GetIAPTotal);
  page.Label("Watch Ad Count", GetWatchAdCount);

  page.Section("Set Resource Amount");
  // The text goes on the button, the placeholder into the field, the name into the warning, and
  // the id picks the balance. A further resource needs only one more line here.
  const struct {
    const char *text, *placeholder, *name;
    std::string_view id;
  } balances[] = {{"Set Coins Num", "New Coins", "Coins", ResourcesId::OutSideCoin},
                  {"Set Wood Num", "New Wood", "Woods", ResourcesId::Wood},
                  {"Set Crystal Num", "New Crystal", "Crystal", ResourcesId::Crystal},
                  {"Set AbilityStone Num", "New AbilityStone", "AbilityStone", ResourcesId::AbilityStone},
                  {"Set Diamond Num", "New Diamonds", "Diamonds", ResourcesId::Diamond},
                  {"Set Trophy Num", "New Trophy", "Trophy", ResourcesId::Trophy},
                  {"Set Exp Num", "New Exp", "Exp", ResourcesId::Exp}};
  for (const auto& each : balances) {
    // The closures copy what they need from the entry, as the table is gone when Build returns
    // while the rows live on.
    page.Input(
        each.text, each.placeholder, [each](const std::string& typed) { SetBalance(each.id, each.name, typed); },
        [id = each.id] { return std::to_string(UserResourcesManager::Instance().GetResourceCount(id)); });
  }

  page.Section("Time");
  AddActions(page, {"AddOffsetHours", "AddOffsetDay", "ReduceOffsetHours", "ReduceOffsetDay", "ClearOffsetHours",
                    "ResetZeroTime"});

  page.Section("Game Settings");
  page.Input("Set Game Speed", "New Game Speed", SetNewGameSpeed,
             [] { return engine::FormatNumber(engine::Clock::TimeScale(), "F2"); });
  AddActions(page, {"GoldCardTest", "NoWatchAd"});
  // Only a stored 1 counts as on; any other number is off.
  page.Toggle(
      "ShowCheatBtn", [] { return engine::Settings::Shared().GetInt("ShowCheatsButton") == 1; },
      [](bool on) {
        // Stored and flushed before the event goes out, so a listener that reads the setting finds
        // the new value.
        engine::Settings::Shared().SetInt("ShowCheatsButton", on ? 1 : 0);
        engine::Settings::Shared().Flush();
        EventModule::EventManager::Instance().TriggerEvent("OnCouncilCheatPanelTogShowCheatValueChanged", on);
      });
  // Opens the log unfolded. The state is asked from DeveloperTools at each refresh, so the switch
  // also follows when the log is opened or closed elsewhere.
  page.Toggle("Log", DeveloperTools::ShowDebuging,
              [](bool on) { on ? DeveloperTools::OpenDebug() : DeveloperTools::CloseDebug(); });
  page.Toggle("High-Pressure-Scene", CheatManager::HighPressureSceneEnabled,
              [](bool on) { CheatManager::Instance().SetHighPressureScene(on); });
  // ConfiguredCardsTest reads this state at a StartGame event and again once the battle runs.
  // Turned on in the middle of a battle, it spawns nothing there until that event comes again.
  page.Toggle("Configured-Cards-Test-Scene", CheatManager::ConfiguredCardsTestSceneEnabled,
              [](bool on) { CheatManager::Instance().SetConfiguredCardsTestScene(on); });
  page.Toggle(
      "HideDamageText", [] { return CheatManager::hideDamageText; },
      [](bool on) { CheatManager::hideDamageText = on; });

  // The order here is the order on the page. The strings in the lists are keys for
  // DeveloperActions as well as button texts, so they can't be reworded here alone.
  const struct {
    const char* title;
    std::initializer_list<const char*> actions;
  } sections[] = {
      {"Battle", {"Add Coin +5000", "BattleWin", "BattleFail"}},
      {"Card", {"GetCard", "UnlcokAllCardAndAddCount", "Talent2.0Cheat"}},
      {"Prop", {"GetBox", "UnLockAllProp", "AllPropAdd500Count", "PropNoCd"}},
      {"Game Progress", {"AddPlayerWonCount +5", "AddWinMatchCount", "AddTaskActivity", "AddDailySeasonPassScore +50"}},
      {"Arena & Weekly", {"WeeClashPVPNum +50", "WeeClashPrePVPNum +50", "WeeklyCScore +30", "LineArenaUnLockNext"}},
      {"Shop", {"RefreshDailyShop"}},
      {"Main City", {"NewMainCity level +20"}}};
  for (const auto& section : sections) {
    page.Section(section.title);
    AddActions(page, section.actions);
  }
  page.Section("Summon");
  // Added by hand because the text differs from the action's name, which AddActions can't express.
  page.Button("AddSummonExp +100", [] { DeveloperActions::Run("AddSummonExp"); });
  page.Section("Test & Debug");
  AddActions(page, {"Show All AB", "ShowAllCutDownInfo", "ShowUserLableDebug", "GetHalfExpression", "PolyMap_ChangeMap",
                    "Show Interstitial Debug Info"});
  page.Section("Account");
  AddActions(page, {"Clean Server Data", "Logout"});
}
// The lowest number of the pages here puts it before the others. The window opens with the first
// page when no title is given and none was shown before.
const DebugPages::Entry progress("Game Progress", {0, Build});

// The game server's clock.
const DebugPages::Entry trustedTime("TrustedTime",
                                    {2, [](DebugPage& page) {
                                       using Zandor::Utils::TrustedTime;
                                       // These buttons move TrustedTime directly, whereas the ones
                                       // under Time on the progress page go through
                                       // DeveloperActions.
                                       page.Button("ResetToNow", [] { TrustedTime::DEBUG_resetTime(); });
                                       // A day is a step of 24 hours, so it equals 24 taps on
                                       // AddOneHour.
                                       page.Button("AddOneDay", [] { TrustedTime::DEBUG_addHours(24); });
                                       page.Button("AddOneHour",
                                                   [] { TrustedTime::DEBUG_addTime(engine::TimeSpan::Hours(1)); });
                                       page.Button("MinusOneHour", [] { TrustedTime::DEBUG_addHours(-1); });
                                     }});

// The newest line first.
const DebugPages::Entry log("Log", {3, [](DebugPage& page) {
                                      // The whole text is put together again at each refresh, so
                                      // its size is bounded: 60 lines of 300 characters and a line
                                      // break each make 18060 characters at most.
                                      page.Label("", [] {
                                        constexpr std::size_t kShown = 60, kLength = 300;
                                        std::string text;
                                        // A copy, so the indices below hold even while other
                                        // threads go on logging.
                                        const auto lines = DeveloperTools::LogLines();
                                        // Counts back from the end, where the newest line is. Of
                                        // 200 lines it shows number 199 down to 140; with fewer
                                        // than 60 it shows them all, and with none the text stays
                                        // empty.
                                        for (std::size_t i = 0; i < std::min(lines.size(), kShown); ++i) {
                                          text +=
                                              DeveloperTools::Beginning(lines[lines.size() - 1 - i], kLength) + "\n";
                                        }
                                        return text;
                                      });
                                    }});

}  // namespace
}  // namespace GameModule
