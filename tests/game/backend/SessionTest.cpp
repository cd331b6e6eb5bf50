// Signing in when the server is unwilling, and identities that others already have.
#include <BuildPaths.h>
#include <httplib.h>
#include <sys/wait.h>

#include <csignal>
#include <fstream>
#include <thread>

#include "engine/base/Packing.h"
#include "engine/platform/Program.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/ProfileMessages.h"
#include "game/backend/api/StorageMessages.h"
#include "game/backend/services/game/GameCenterManager.h"
#include "game/backend/services/session/AppleAuthProvider.h"
#include "game/backend/services/session/DeepLinkHelper.h"
#include "tests/game/backend/Backend.h"

namespace backendtest {
namespace {

// Refuses everything in one way, and counts.
class Refusing {
 public:
  // With AF_UNIX the path of the socket file takes the place of a host name. Binding is done
  // before the thread starts, so the file is there as soon as the object is.
  Refusing(int status, const std::string& socketFile) {
    const auto handler = [this, status](const httplib::Request& request, httplib::Response& response) {
      // Only sign-ins are counted, so that other refused calls do not disturb the measured waits.
      if (request.path.find("authenticate") != std::string::npos) ++signIns;
      response.status = status;
      response.set_content("{}", "application/json");
    };
    server_.set_keep_alive_max_count(1);
    server_.Get(".*", handler);
    server_.Post(".*", handler);
    server_.Put(".*", handler);
    server_.set_address_family(AF_UNIX);
    server_.bind_to_port(socketFile, 80);
    thread_ = std::thread([this] { server_.listen_after_bind(); });
  }
  // stop does nothing to a server that is not running yet, and join would then wait forever. So
  // the end first waits until the thread has begun to listen.
  ~Refusing() {
    while (!server_.is_running()) std::this_thread::yield();
    server_.stop();
    thread_.join();
  }
  // Raised on the server's threads and read by the test's own, hence atomic.
  std::atomic<int> signIns = 0;

 private:
  httplib::Server server_;
  std::thread thread_;
};

class Session : public Backend {
 protected:
  // Seconds between the attempts to sign in.
  std::vector<int> Waits(const Refusing& server, int count) {
    std::vector<int> waits;
    // The first wait is counted from this call, not from an earlier attempt, so it has to be
    // called right after the start.
    double last = engine::Clock::RealTime();
    for (int seen = server.signIns; static_cast<int>(waits.size()) < count; Step(0.25)) {
      if (server.signIns == seen) continue;
      seen = server.signIns;
      // The cast cuts off the fraction, and 0.1 makes up for an attempt seen slightly early: 3.95
      // becomes 4.05 and then 4.
      waits.push_back(static_cast<int>(engine::Clock::RealTime() - last + 0.1));
      last = engine::Clock::RealTime();
    }
    return waits;
  }
};

TEST_F(Session, RefusedSignInsAreTriedEverMoreSeldomWhileTheGamePlays) {
  // The status of a session that has ended must not hasten the sign-in itself.
  for (const int status : {500, 401}) {
    const std::string socketFile = folder_ / (std::to_string(status) + ".socket");
    const Refusing refusing(status, socketFile);
    Connect(socketFile, "key");
    UseDevice("refused " + std::to_string(status));
    const auto log = engine::Log::SetHandler([](auto...) {});
    Start();
    EXPECT_EQ(configurator_->loads, 1) << "the records of this device are in use";
    // The wait doubles from 4 to 64. Next would be 128, but 120 is the limit, and the repeated 120
    // shows that it stays there.
    EXPECT_THAT(Waits(refusing, 7), testing::ElementsAre(4, 8, 16, 32, 64, 120, 120));
    engine::Log::SetHandler(log);
    Stop();
  }
}

TEST_F(Session, ManyRefusedCallsStartOneSignIn) {
  Start();
  const std::string user = manager_->UserId();
  int sessions = 0;
  NakamaManager::NakamaServer().OnUserAuthenticated.Add(manager_, [&] { ++sessions; });
  const auto client = NakamaManager::NakamaServer().Client();
  auto stale = *client->Session();
  // The changed token makes the server refuse all the calls below, although the game still takes
  // its session for a good one.
  stale.AuthToken += "x";
  client->AssignSession(std::make_shared<const NakamaHttp::NakamaSession>(stale));
  int answered = 0;
  // All are sent before a single step runs, so they are refused together and each could ask for a
  // sign-in of its own.
  for (int i = 0; i < 13; ++i) {
    client->GetPlayerProfile(
        {}, [&](const NakamaHttp::GetPlayerProfileResp&) { ++answered; },
        [&](const NakamaHttp::ApiResponseException&) { ++answered; }, [](const std::exception&) {});
  }
  RunUntil([&] { return answered == 13 && sessions > 0; });
  // Further sign-ins would come late, so they get 20 steps to show themselves before the count is
  // checked.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_EQ(sessions, 1);
  EXPECT_EQ(manager_->UserId(), user);

  // The next one comes when this one ends.
  for (int hour = 0; hour < 24 * 4 + 1; ++hour) Step(900);
  // 97 steps of 900 seconds are 24 hours and 15 minutes, in which exactly one more sign-in is
  // expected.
  EXPECT_EQ(sessions, 2);
}

TEST_F(Session, AnIdentityOfAnotherAccountIsMergedAsDecided) {
  Start();
  manager_->SetEmailCredentials("a@b.c", "secret");
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Email)));
  const std::string first = manager_->UserId();

  UseDevice("b");
  Start();
  const std::string second = manager_->UserId();
  // The choice would allow a merge here, but a wrong password must fail before it can matter.
  manager_->SetEmailCredentials("a@b.c", "wrong");
  configurator_->choice = AccountMergeOption::KeepOther;
  EXPECT_FALSE(Finish(manager_->LogIn(ELoginType::Email)));
  manager_->SetEmailCredentials("a@b.c", "secret");
  configurator_->choice = AccountMergeOption::Cancel;
  EXPECT_FALSE(Finish(manager_->LogIn(ELoginType::Email)));
  EXPECT_FALSE(manager_->IsLoggedIn());
  // After a cancelled merge the player goes on with the account in use, not signed in and with the
  // same id.
  EXPECT_EQ(manager_->UserId(), second);

  configurator_->choice = AccountMergeOption::KeepCurrent;
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Email)));
  EXPECT_TRUE(manager_->IsLoggedIn());
  EXPECT_EQ(manager_->UserId(), second);
  // The records in use are the ones that stay, so there is nothing to load again.
  EXPECT_EQ(configurator_->reloads, 0);

  // The first device's account is part of the second's now.
  UseDevice("a");
  Start();
  // Device a still holds the session of an account that has been merged away. It needs calls to
  // the server to find out and move to the other one.
  Settle();
  EXPECT_EQ(manager_->UserId(), second);
  EXPECT_NE(second, first);

  // Deleting leaves nothing, and the next start begins anew.
  bool deleted = false;
  manager_->DeleteAccountAndRestart([&] { deleted = true; }, nullptr, nullptr);
  RunUntil([&] { return deleted; });
  EXPECT_EQ(NakamaManager::Instance(), nullptr);
  Stop();
  Start();
  // Another id shows that the start did not take up the deleted account again from something left
  // on the device.
  EXPECT_NE(manager_->UserId(), second);
}

// A platform's sign-in as its user answers it.
struct Platform : engine::SignInProvider {
  bool SignedIn() const override { return false; }
  engine::Task<Credential> CredentialState(std::string) override { co_return Credential::Authorised; }
  engine::Task<engine::SignInResult> SignIn(bool quick) override {
    // Keeps the order of the questions as text, q for a quick one and i for one that is not, so
    // that tests can compare it as a whole.
    asked += quick ? 'q' : 'i';
    co_return engine::SignInResult{outcome, "apple id", "name", token, ""};
  }
  engine::Task<bool> ReportScore(std::int64_t) override { co_return true; }
  // A new platform answers as a user who declines, until a test sets another outcome.
  engine::SignInResult::Outcome outcome = engine::SignInResult::Outcome::Cancelled;
  std::string token, asked;
};

TEST_F(Session, AnAppleTokenServesAsLongAsItIsGood) {
  using Zandor::Nakama::AuthProviders::LinkResult;
  Start();
  const auto log = engine::Log::SetHandler([](auto...) {});
  Zandor::Nakama::AuthProviders::AppleAuthProvider provider(NakamaManager::NakamaServer());
  EXPECT_EQ(Finish(provider.Link()), LinkResult::Fail) << "there is no such service";
  EXPECT_FALSE(Finish(provider.Authenticate()));

  const auto apple = std::make_shared<Platform>();
  engine::SignInProvider::Offer("Apple", apple);
  provider.Init();
  EXPECT_EQ(Finish(provider.Link()), LinkResult::Cancel);
  // The quick way is tried first and the full one only after it brought nothing.
  EXPECT_EQ(apple->asked, "qi");
  apple->outcome = engine::SignInResult::Outcome::Success;
  // Shaped like a JSON Web Token: three parts joined by dots, with the expiry in the middle one.
  // The outer parts are mere filler.
  apple->token = "x." + engine::Base64Url(R"({"exp":1800003600})") + ".y";
  // The game server knows no such identities, so the link itself fails.
  for (const char* asked : {"qiq", "qiq"}) {
    EXPECT_EQ(Finish(provider.Link()), LinkResult::Fail);
    // The first pass asks once more, quickly, and gets the token. The second adds nothing, since
    // the token is kept although the link failed.
    EXPECT_EQ(apple->asked, asked);
  }
  Zandor::Utils::TrustedTime::DEBUG_addHours(2);
  Finish(provider.Link());
  EXPECT_EQ(apple->asked, "qiqq") << "it has expired";
  // Called as the platform would report it. The kept token has to be gone at once, without a step.
  apple->revoked("by the user");
  EXPECT_FALSE(engine::Settings::Shared().Has("AppleTokenKey"));
  engine::Log::SetHandler(log);
  engine::SignInProvider::Offer("Apple", nullptr);
}

TEST_F(Session, GameCenterSignsInASecondAfterItIsAllowed) {
  const auto center = std::make_shared<Platform>();
  center->outcome = engine::SignInResult::Outcome::Success;
  engine::SignInProvider::Offer("GameCenter", center);
  auto& manager = SDKModule::GameCenterManager::Instance();
  manager.Init().Forget();
  manager.AllowGameCenter();
  // Checked at 0, 0.33 and 0.66 seconds. The loop ends at 0.99, still short of the second, and the
  // step of 0.1 after it goes past.
  for (int third = 0; third < 3; ++third) {
    EXPECT_FALSE(manager.IsAuthenticated());
    Step(0.33);
  }
  Step(0.1);
  EXPECT_TRUE(manager.IsAuthenticated());
  engine::SignInProvider::Offer("GameCenter", nullptr);
}

TEST(DeepLink, NamesKeyEnvironmentAndVariant) {
  using Zandor::Nakama::Utils::DeepLinkHelper;
  // The key is cut at the first equals sign, so "a=b" stays whole, and the environment is found
  // whatever its case.
  const auto link = DeepLinkHelper::TryParseUrl("game://open?key=a=b&environment=STAGING&variant=2");
  ASSERT_TRUE(link);
  EXPECT_EQ(link->key + "|" + link->variant, "a=b|2");
  EXPECT_EQ(link->environment, Zandor::Nakama::Server::NakamaEnvironmentType::Staging);
  // In turn: an empty text, no query at all, an unknown environment and a missing key.
  for (const char* bad : {"", "game://open", "?key=a&environment=Moon", "?environment=Dev"}) {
    EXPECT_FALSE(DeepLinkHelper::TryParseUrl(bad)) << bad;
  }
}

TEST_F(Session, ThePlayersOwnServerStandsInForAllThatIsNotNamed) {
  const std::string program = BF_BUILD_DIR "/brackenfall-server";
  // Dies when it is first started.
  const std::string dying = folder_ / "server.sh";
  // The script looks for a marker file beside it. On the first run there is none, so it creates
  // one and kills itself. On the second it hands over to the real server with the same arguments,
  // so Start only succeeds if it tries again.
  std::ofstream(dying) << "#!/bin/sh\ntest -e " << dying << ".tried && exec " << program << " \"$@\"\n"
                       << "touch " << dying << ".tried; kill -9 $$\n";
  std::filesystem::permissions(dying, std::filesystem::perms::owner_all);
  ASSERT_TRUE(BackendHosts::Start(dying));
  using Zandor::Nakama::Server::NakamaEnvironmentType;
  for (const bool isDevelopment : {true, false}) {
    engine::Program::SetDevelopment(isDevelopment);
    const auto* environment = NakamaManager::NakamaServer().GetCurrentEnvironment({});
    ASSERT_TRUE(environment);
    EXPECT_EQ(environment->type, isDevelopment ? NakamaEnvironmentType::Dev : NakamaEnvironmentType::Prod);
  }
  Start();
  EXPECT_TRUE(NakamaManager::NakamaServer().IsUserAuthenticated());

  // Should it die and leave a damaged file, a new one comes back with another key, and what is played meanwhile reaches
  // it.
  const std::string self = std::to_string(getpid());
  pid_t server = 0;
  // Linux lists the children of a thread in this file. The first number in it is taken as the
  // server's process id.
  std::ifstream("/proc/" + self + "/task/" + self + "/children") >> server;
  ASSERT_GT(server, 0);
  kill(server, SIGKILL);
  siginfo_t end;
  // Waits until the killed server has really ended. WNOWAIT leaves it to be collected, so the code
  // that started it can still learn of its end.
  waitid(P_PID, static_cast<id_t>(server), &end, WEXITED | WNOWAIT);
  const std::string key = BackendHosts::Shared().Authorization("http://game.localhost/");
  std::ofstream(engine::Files::Path("server/server.db")) << "garbled";
  // The log beside a SQLite database can hold changes of its own, so it goes too and nothing of
  // the old data can return.
  std::filesystem::remove(engine::Files::Path("server/server.db-wal"));
  const auto log = engine::Log::SetHandler([](auto...) {});
  Core()->gold = 77;
  Core()->gameTime = 5000;
  Save(*Core());
  std::string arrived;
  // The new server is a real process and needs real time, which Settle alone does not give. Hence
  // up to 200 pauses of 20 ms.
  for (int tries = 0; tries < 200 && arrived.find("\"gold\":77") == std::string::npos; ++tries) {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    Settle();
    auto read = NakamaManager::NakamaServer().Client()->ReadStorageObjectsAsync(
        {{{"PlayerData", "PlayerCoreData", manager_->UserId()}}});
    RunUntil([&] { return read.Done() || read.Failed(); });
    // Reads may fail while no server is there, and then the next try follows.
    if (read.Failed()) continue;
    for (const auto& object : read.Take().Objects) arrived = object.Value;
  }
  engine::Log::SetHandler(log);
  // find gives npos when the text is missing, which is never below the size, so this holds only if
  // gold 77 arrived.
  EXPECT_LT(arrived.find("\"gold\":77"), arrived.size());
  EXPECT_NE(BackendHosts::Shared().Authorization("http://game.localhost/"), key);

  // Developers reach an environment of their own, also where only the players' one is named.
  const struct {
    const char* named;
    bool isDevelopment, needsOwn;
  } cases[] = {{"Prod", true, true}, {"Dev", true, false}, {"Prod", false, false}};
  // In the first case a developer finds only "Prod" and gets a server of their own at
  // game.localhost. In the other two the named environment fits, and "far" is used.
  for (const auto& each : cases) {
    engine::Program::SetDevelopment(each.isDevelopment);
    ASSERT_TRUE(engine::Files::Write(
        "servers.json", R"({"environments":[{"type":")" + std::string(each.named) +
                            R"(","scheme":"https","host":"far","port":7350,"serverKey":"k"}],)"
                            R"("serverTime":"t","timeHosts":["h"],"dataService":"d","feedbackService":"f"})"));
    // Where no server of one's own is needed, the program is a text that names none, so a needless
    // attempt to start it could not succeed.
    ASSERT_TRUE(BackendHosts::Start(each.needsOwn ? program : "no program is needed"));
    const auto* environment = NakamaManager::NakamaServer().GetCurrentEnvironment({});
    ASSERT_TRUE(environment);
    EXPECT_EQ(environment->host, each.needsOwn ? "game.localhost" : "far");
    // The list read from the file stays as it is, also when a server of one's own is used.
    EXPECT_EQ(BackendHosts::Shared().environments[0].host, "far");
  }
  ASSERT_TRUE(engine::Files::Write("servers.json", "{"));
  // A file that is there but cannot be read is an error, and the player's own server must not
  // quietly stand in for it.
  EXPECT_FALSE(BackendHosts::Start(program));
}

}  // namespace
}  // namespace backendtest
