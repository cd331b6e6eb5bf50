// How a game starts the backend with records of its own, and what a player can do there with his account.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/Scene.h"
#include "game/backend/services/data/IDataConfigurator.h"
#include "game/backend/services/data/ServerBaseData.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/devtools/samples/NakamaLeaderboardManager.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/devtools/tools/ToolPage.h"
#include "game/startup/StartScene.h"

namespace Brightmast::NakamaExample {

using GameModule::DebugPage;
using UIModule::ToolPage;
using Zandor::Nakama::Account::AccountMergeOption;
using Zandor::Nakama::Data::ServerBaseData;
using Zandor::Nakama::Managers::ELoginType;
using Zandor::Nakama::Managers::NakamaManager;

struct LevelSaveData : ServerBaseData {
  RECORD(LevelSaveData);
  static constexpr std::string_view kSavedAs = "LevelSaveData";
  STORED(level, int) = 0;
};
struct CurrenciesSaveData : ServerBaseData {
  RECORD(CurrenciesSaveData);
  static constexpr std::string_view kSavedAs = "CurrenciesSaveData";
  STORED(soft, int) = 0;
};
RECORD_TABLES(LevelSaveData, CurrenciesSaveData);

namespace {

// --- The records

template <class T>
std::shared_ptr<T> GetFromServer() {
  // Null until the manager exists and its data is loaded. Get then shows 0 and Add does nothing,
  // so the page can be open before that.
  const NakamaManager* manager = NakamaManager::Instance();
  if (!manager || !manager->DatasLoaded()) return nullptr;
  return manager->GetData<T>();
}

// The field passed in also picks the record: &LevelSaveData::level makes T LevelSaveData. A
// missing record and a stored 0 look the same.
template <class T>
int Get(int T::*field) {
  const auto record = GetFromServer<T>();
  return record ? (*record).*field : 0;
}

// Not below 0; saved at once.
template <class T>
void Add(int T::*field, int change) {
  const auto record = GetFromServer<T>();
  if (!record) return;
  (*record).*field = std::max((*record).*field + change, 0);
  // Saved even if the limit left the value as it was, as with 0 and a change of -1.
  record->Save();
}

// The other account's records come as their base type, so the first that proves to be a T is
// taken. Without one the result is 0.
template <class T>
int Among(const std::vector<std::shared_ptr<ServerBaseData>>& records, int T::*field) {
  for (const auto& record : records) {
    if (const auto* found = dynamic_cast<const T*>(record.get())) return found->*field;
  }
  return 0;
}

// --- Screens

void ShowNotConnected();
// Declared ahead because the screens below lead back to it, while it opens them itself.
void ShowConnected();

bool IsLoggedIn() {
  const NakamaManager* manager = NakamaManager::Instance();
  return manager && manager->IsLoggedIn();
}

// The page is built from references to the arguments, which holds as long as Open runs the builder
// before it returns. The button is pressed later and therefore keeps its own copy of the action.
void Ask(const std::string& question, const std::string& yes, std::function<void()> action) {
  ToolPage::Open(yes, [&](DebugPage& page) {
    page.Label(question);
    page.Button(yes, [action] {
      // The question gives way first, so that a page opened by the action is not replaced by this
      // one.
      ShowConnected();
      action();
    });
    page.Button("Cancel", ShowConnected);
  });
}

// Does nothing when already logged in or without a manager. After a success the page is opened
// again, because its buttons were chosen while logged out; after a failure it stays.
engine::Task<> LogIn(ELoginType type) {
  if (IsLoggedIn() || !NakamaManager::Instance()) co_return;
  if (co_await NakamaManager::Instance()->LogIn(type)) ShowConnected();
}

// The login is tested again, since it may have ended while the question was open. Both kinds of
// failure, a status with a message and an exception, are only logged.
void DeleteAccount() {
  if (!IsLoggedIn()) return;
  NakamaManager::Instance()->DeleteAccountAndRestart(
      {},
      [](int status, const std::string& message) {
        engine::Log::Error(engine::Format("Failed account deletion with code \"{0}\" (\"{1}\")", status, message));
      },
      [](const std::exception& error) {
        engine::Log::Error(engine::Format("Failed account deletion (\"{0}\")", error.what()));
      });
}

void ShowLeaderboard() {
  ToolPage::Open("Leaderboard", [](DebugPage& page) {
    // Static, like the text below, so that the callbacks can use it after this builder has
    // returned.
    static NakamaLeaderboardManager& board = NakamaLeaderboardManager::Instance();
    // Until one is chosen, each reading gives another.
    static std::string shown;
    // Read once per opening and again after a new name is set; the input field shows this copy
    // instead of asking the board each time.
    shown = board.DisplayName();
    page.Input(
        "Name", "player",
        [](const std::string& name) {
          board.SetDisplayName(name);
          shown = board.DisplayName();
        },
        [] { return shown; });
    page.Label("Score", [] { return std::to_string(board.Score()); });
    page.Button("Score +", [] { board.SetScore(board.Score() + 1); });
    page.Button("Score -", [] { board.SetScore(board.Score() - 1); });
    page.Button("Push", [] {
      board.UpdatePlayerProfile({});
      board.SendLeaderboardScore();
    });
    // The page itself is the callback: the list below is built once per opening, so loaded players
    // appear when it is opened anew.
    page.Button("Load", [] { board.GatherLeaderboardTop(ShowLeaderboard); });
    page.Button("Back", ShowConnected);
    // Places are counted from 0 in the order in which the board gives the players.
    int place = 0;
    for (const auto& player : board.GetLeaderboardListWithPlayerInIt()) {
      page.Label(engine::Format("{0} {1} {2}", place++, player.Points, player.DisplayName));
    }
  });
}

void ShowConnected() {
  constexpr double kShown = 2;
  ToolPage::Open("Connected", [](DebugPage& page) {
    // Fixed when the page is built, as is the choice of buttons further down. The labels with a
    // function can follow later changes.
    const std::string id = NakamaManager::Instance() ? NakamaManager::Instance()->UserId() : "";
    page.Label("State", [] { return std::string(IsLoggedIn() ? "Logged in" : "Not logged in"); });
    // Starts two seconds below zero so that "Copied" does not show at time 0. After copying at 10
    // it shows until 12.
    static double copied = -kShown;
    page.Label("User ID : " + id,
               [] { return std::string(engine::Clock::RealTime() < copied + kShown ? "Copied" : ""); });
    page.Button("Copy", [id] {
      engine::Desktop::Shared().setClipboard(id);
      copied = engine::Clock::RealTime();
    });
    page.Label("Level", [] { return std::to_string(Get(&LevelSaveData::level)); });
    page.Button("Level +", [] { Add(&LevelSaveData::level, 1); });
    page.Button("Level -", [] { Add(&LevelSaveData::level, -1); });
    page.Label("Soft", [] { return std::to_string(Get(&CurrenciesSaveData::soft)); });
    page.Button("Soft +", [] { Add(&CurrenciesSaveData::soft, 1); });
    page.Button("Soft -", [] { Add(&CurrenciesSaveData::soft, -1); });
    page.Button("Leaderboard", ShowLeaderboard);
    if (IsLoggedIn()) {
      page.Button("Log out", [] {
        Ask("Log out?", "Log out", [] {
          // Asked again at the moment of confirming, as the session may have ended meanwhile.
          if (IsLoggedIn()) NakamaManager::Instance()->LogOut();
        });
      });
      page.Button("Delete Account", [] {
        Ask("Are you sure you want to delete your account? All data will be lost.", "Delete Account", DeleteAccount);
      });
    } else if (const NakamaManager* manager = NakamaManager::Instance()) {
      // Without a manager there are no login buttons at all.
      for (const ELoginType type : manager->AndroidSupportedProviders) {
        page.Button("Log in: " + std::string(engine::EnumName(type)), [type] { LogIn(type).Forget(); });
      }
    }
  });
}

// --- What the backend asks of the sample

class ExampleCloudDataConfig final : public Zandor::Nakama::Data::IDataConfigurator {
 public:
  // Creates the two records that Get and Add work on; a further record type needs its line here as
  // well as in RECORD_TABLES.
  void InstallData(NakamaManager& manager) override {
    manager.CreateData<LevelSaveData>();
    manager.CreateData<CurrenciesSaveData>();
  }
  // Sets both accounts' values side by side, this one's through Get and the other's through Among.
  // The numbers are those at the time of opening. Each button keeps its own copy of the callback,
  // and the page offers no cancel, so the choice stays open until one is pressed.
  void OpenCloudSaveSelectAccountPopUp(const Records& other, std::function<void(AccountMergeOption)> choose) override {
    engine::Log::Error("cloud save choice");
    ToolPage::Open("Which save?", [&](DebugPage& page) {
      const auto offer = [&](int level, int soft, AccountMergeOption option) {
        page.Button(engine::Format("Level {0}, Soft {1}", level, soft), [choose, option] {
          // The page changes before the choice is passed on, so whatever the backend opens in
          // answer comes after it.
          ShowConnected();
          choose(option);
        });
      };
      page.Label("This account");
      offer(Get(&LevelSaveData::level), Get(&CurrenciesSaveData::soft), AccountMergeOption::KeepCurrent);
      page.Label("The other account");
      offer(Among(other, &LevelSaveData::level), Among(other, &CurrenciesSaveData::soft),
            AccountMergeOption::KeepOther);
    });
  }
  // Loads the scene again with the builder set in the entry below, which leads back to the page
  // "Not connected".
  void ReloadGame() override { engine::Scene::Load(); }
  void OnDataLoaded(bool isReloading) override {
    engine::Log::Info(std::string("On Data Loaded, isReloading: ") + (isReloading ? "True" : "False"));
  }
};

void ShowNotConnected() {
  ToolPage::Open("Not connected", [](DebugPage& page) {
    page.Button("Load", [] {
      // The loading page stands before the start, so that ShowConnected, called by the manager,
      // replaces it and not the other way round.
      ToolPage::Open("Loading…", [](DebugPage&) {});
      NakamaManager::Instance()->StartServer(std::make_shared<ExampleCloudDataConfig>(), ShowConnected);
    });
  });
}

// Being constructed at namespace scope, the entry needs no call from elsewhere in this code. If
// the servers do not start, their failure is returned and the present scene stays.
const GameModule::DeveloperScenes::Entry sample("Backend", [] {
  if (auto servers = CoreModule::StartServers(); !servers) return servers;
  // The builder has to be set before Load, which is to build the new scene with it.
  engine::Scene::SetBuilder([] {
    CoreModule::BuildConnection();
    ShowNotConnected();
  });
  engine::Scene::Load();
  return engine::Result<>();
});

}  // namespace
}  // namespace Brightmast::NakamaExample
