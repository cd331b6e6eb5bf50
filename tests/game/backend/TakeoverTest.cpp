// An account that is found from a second device, while that device fails at any moment.
#include <dlfcn.h>
#include <fcntl.h>

#include <cerrno>
#include <cstdarg>
#include <cstdlib>

#include "engine/base/Notices.h"
#include "engine/base/Packing.h"
#include "engine/platform/ChildProcess.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/StorageMessages.h"
#include "server/Database.h"
#include "tests/game/backend/Backend.h"

namespace {

// Changes of files in the second device's folder until it fails; negative while it doesn't.
std::atomic<int> changesLeft = -1;
// When this is set, the failing change ends the process on the spot with _exit: no destructor
// runs, no buffer is flushed and no later write gets its turn.
bool isKilled = false;

// Otherwise the disk is full from then on.
bool Fails(const char* path) {
  if (changesLeft < 0 || std::string_view(path).find("/b/") == std::string_view::npos) return false;
  // Starting from 3, two changes pass, and the third brings the count to 0 and fails. The count
  // then stays at 0, so each later change fails as well.
  if (changesLeft > 0 && --changesLeft > 0) return false;
  if (isKilled) _exit(9);
  errno = ENOSPC;
  return true;
}
template <class F>
F* Real(F*, const char* name) {
  // RTLD_NEXT looks behind this program's own definitions and finds the library's. Calling it by
  // name would lead back into the replacement and never end. The unnamed first parameter only
  // gives F its type.
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

// In place of the system's.
extern "C" {
int open(const char* path, int flags, ...) {
  va_list more;
  va_start(more, flags);
  // A caller passes the mode only along with O_CREAT; reading it without that flag would be
  // undefined.
  const mode_t mode = flags & O_CREAT ? va_arg(more, mode_t) : 0;
  va_end(more);
  static const auto real = Real(&open, "open");
  // Only an open that may create its file counts as a change. Plain reads go through even when the
  // disk counts as full.
  return flags & O_CREAT && Fails(path) ? -1 : real(path, flags, mode);
}
int rename(const char* from, const char* to) noexcept {
  static const auto real = Real(&rename, "rename");
  return Fails(to) ? -1 : real(from, to);
}
int unlink(const char* path) noexcept {
  static const auto real = Real(&unlink, "unlink");
  // A full disk still lets files be deleted, so a deletion counts only where the process is to be
  // killed. The result can be dropped: with isKilled set, Fails returns false or doesn't return at
  // all.
  if (isKilled) Fails(path);
  return real(path);
}
}

namespace backendtest {
namespace {

class Takeover : public Backend {
 protected:
  // The sign-in offered here belongs to the whole process, so the destructor withdraws it again
  // for the tests that follow.
  Takeover() { engine::SignInProvider::Offer("Google", std::make_shared<Account>("profile")); }
  ~Takeover() override { engine::SignInProvider::Offer("Google", nullptr); }

  // As the game counts and saves it.
  void Play(double seconds) {
    const auto core = Core();
    const auto rank = manager_->GetData<PlayerRankData>();
    core->gameTime += seconds;
    rank->gameTime += seconds;
    Save(*core);
    Save(*rank);
    Settle();
  }
  // The figures are set first, because Play is what saves both records.
  void Become(int gold, int rank, double seconds) {
    Core()->gold = gold;
    manager_->GetData<PlayerRankData>()->rank = rank;
    Play(seconds);
  }
  std::string Seen() {
    return std::to_string(Core()->gold) + "/" + std::to_string(manager_->GetData<PlayerRankData>()->rank);
  }
  void FindAccount() {
    // The choice has to be in place before LogIn, which asks for it on its way.
    configurator_->choice = AccountMergeOption::KeepOther;
    EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  }
};

TEST_F(Takeover, BringsNothingOfTheAccountThatEnds) {
  const auto other = [this] {
    Start();
    return NakamaManager::NakamaServer().NewClient();
  }();
  Finish(other->AuthenticateGoogleWithCodeAsync({"profile", true}));
  // Only the core record is written, so the account that is found has no rank. The expected
  // "900/0" therefore shows that the rank 1 of the account that ends wasn't carried over.
  Finish(
      other->WriteStorageObjectsAsync({{{"PlayerData", "PlayerCoreData", R"({"ver":"1","gati":9000,"gold":900})"}}}));
  Become(5, 1, 50);
  FindAccount();
  Stop();
  Start();
  EXPECT_EQ(Seen(), "900/0");
}

// Whatever takes its place on the server, one that can't be read stays here; also when the game merely starts.
TEST_F(Takeover, KeepsADamagedRecordOfTheServer) {
  // The closing brace is missing, so this is no valid JSON, and the "8" appended later doesn't
  // make it so.
  std::string damaged = R"({"ver":"1","gati":9000,"rank":77)";
  const auto put = [this](const auto& client, const char* key, const std::string& text) {
    Finish(client->WriteStorageObjectsAsync({{{"PlayerData", key, text, std::nullopt}}}));
  };
  const auto log = engine::Log::SetHandler([](auto...) {});
  const auto expectKept = [&](const char* name) {
    Settle();
    const auto kept = engine::Files::Read("NakamaLocal_" + NakamaManager::NakamaServer().DeviceId() + "/" + name);
    ASSERT_TRUE(kept);
    EXPECT_EQ(*engine::FromBase64(*kept), damaged);
    EXPECT_THAT(engine::Notices::Take(), testing::ElementsAre(testing::HasSubstr(name)));
  };
  Start();
  const auto other = NakamaManager::NakamaServer().NewClient();
  Finish(other->AuthenticateGoogleWithCodeAsync({"profile", true}));
  put(other, "PlayerCoreData", R"({"ver":"1","gati":9000,"gold":900})");
  put(other, "PlayerRankData", damaged);
  Become(5, 1, 50);
  // Takes away what was noted so far, since expectKept wants exactly one notice.
  engine::Notices::Take();
  FindAccount();
  Stop();
  Start();
  Play(1);
  EXPECT_EQ(Seen(), "900/0");
  expectKept("PlayerRankData.data.damaged");

  // Another device has played on meanwhile.
  damaged += "8";
  put(NakamaManager::NakamaServer().Client(), "PlayerRankData", damaged);
  Stop();
  Start();
  Play(1);
  // The second damaged text gets a name of its own, so the first copy isn't overwritten. The start
  // after it finds nothing new and must give no notice.
  expectKept("PlayerRankData.data.damaged2");
  Stop();
  Start();
  Settle();
  EXPECT_TRUE(engine::Notices::Take().empty());
  engine::Log::SetHandler(log);
}

// The account that was found was played less than what this device holds.
TEST_F(Takeover, AnAccountReachesTheServerAsAWholeOrNotAtAll) {
  Start();
  Become(900, 7, 50'000);
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  UseDevice("b");
  Start();
  Become(10, 3, 90'000);
  const auto other = NakamaManager::NakamaServer().NewClient();
  Finish(other->AuthenticateGoogleWithCodeAsync({"profile", false}));
  // Joins b's account to the profile by a client of its own, so that the game on b has no part in
  // it.
  Finish(other->MergeAccountAsync({NakamaManager::NakamaServer().Client()->Session()->AuthToken}));

  const auto restart = [this](const char* change) {
    Stop();
    // The old server has to let go of the database before the script changes it, and OpenWorld
    // then brings up a new one on the same folder.
    server_.reset();
    server::Database((folder_ / "server.db").string()).Script(change);
    OpenWorld(folder_);
  };
  // Core records still get in while rank records abort. Were they written one by one, device a
  // would see 10/7 instead of its whole 900/7.
  restart(
      "CREATE TRIGGER broken BEFORE INSERT ON objects WHEN NEW.key = 'PlayerRankData' "
      "BEGIN SELECT RAISE(ABORT, 'broken'); END");
  UseDevice("b");
  engine::Settings::Shared().Delete("nakama.token");
  const auto log = engine::Log::SetHandler([](auto...) {});
  Start();
  Play(1);
  EXPECT_EQ(Seen(), "10/3");
  UseDevice("a");
  Start();
  EXPECT_EQ(Seen(), "900/7");
  restart("DROP TRIGGER broken");
  engine::Log::SetHandler(log);
  // Device b goes first, as it holds the 10/3 that has to reach the server before a can show it.
  for (const char* device : {"b", "a"}) {
    UseDevice(device);
    Start();
    Settle();
    EXPECT_EQ(Seen(), "10/3") << device;
  }
}

// Runs as a program of its own.
TEST_F(Takeover, DISABLED_Fails) {
  OpenWorld(std::getenv("BF_WORLD"));
  UseDevice("b");
  Start();
  // The count starts in the middle of the login, so nothing that b's start writes is counted.
  // BF_KILLED only has to exist: even an empty value gives a pointer that isn't null.
  configurator_->whileChoosing = [] {
    isKilled = std::getenv("BF_KILLED");
    changesLeft = std::atoi(std::getenv("BF_CHANGES"));
  };
  FindAccount();
  engine::Files::Finish();
  // A count that is still positive means the login got by with fewer changes than allowed. The
  // parent ends its loop on this word.
  if (changesLeft > 0) std::puts("well");
  // The game starts anew by itself, still without room.
  isKilled = false;
  Stop();
  Start();
  Play(30);
  // _exit flushes nothing, so without this the "well" could be lost in the pipe.
  std::fflush(stdout);
  _exit(0);
}

// Tries every point of failure in turn: the child fails at change 1, then 2 and so on, until it
// reports that it came through. Each round starts from a fresh copy of the same prepared world.
TEST_F(Takeover, LeavesTheAccountWholeWheneverItFails) {
  Start();
  Become(900, 7, 50'000);
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  UseDevice("b");
  Start();
  Become(5, 1, 50);
  Stop();
  server_.reset();

  // Beside home_ and not in it, as the copy is recursive.
  const std::filesystem::path world = home_.string() + "-world";
  setenv("BF_WORLD", world.c_str(), 1);
  const auto log = engine::Log::SetHandler([](auto...) {});
  for (const bool killed : {true, false}) {
    killed ? setenv("BF_KILLED", "", 1) : unsetenv("BF_KILLED");
    bool failed = true;
    for (int changes = 1; failed; ++changes) {
      SCOPED_TRACE((killed ? "killed at change " : "full at change ") + std::to_string(changes));
      std::filesystem::remove_all(world);
      std::filesystem::copy(home_, world, std::filesystem::copy_options::recursive);
      setenv("BF_CHANGES", std::to_string(changes).c_str(), 1);
      auto game = engine::ChildProcess::Start(
          "/proc/self/exe", {"--gtest_also_run_disabled_tests", "--gtest_filter=Takeover.DISABLED_Fails"});
      ASSERT_TRUE(game);
      while (const auto line = (*game)->ReadLine(20)) failed &= *line != "well";
      OpenWorld(world);
      UseDevice("b");
      Start();
      // Either account may show after the failure, but no mixture such as 900/1. After some more
      // play it has to be the one that was found.
      EXPECT_THAT(Seen(), testing::AnyOf("900/7", "5/1"));
      Play(30);
      EXPECT_EQ(Seen(), "900/7");
      const std::string copies = "NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
      Stop();
      // Without the local copies, the next start can show only what the server holds.
      ASSERT_TRUE(engine::Files::DeleteTree(copies));
      Start();
      EXPECT_EQ(Seen(), "900/7") << "on the server";
      Stop();
      server_.reset();
    }
  }
  engine::Log::SetHandler(log);
  unsetenv("BF_WORLD");
  std::filesystem::remove_all(world);
}

}  // namespace
}  // namespace backendtest
