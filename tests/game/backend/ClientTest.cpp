// What the client sends for each endpoint, and what it makes of the replies.
#include <httplib.h>

#include <mutex>
#include <random>
#include <thread>

#include "engine/base/Packing.h"
#include "engine/scene/MainLoop.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/FriendMessages.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/backend/api/NakamaHttpClient.h"
#include "game/backend/api/ServiceMessages.h"
#include "game/backend/api/StorageMessages.h"

namespace NakamaHttp {
namespace {

using engine::Task;

// Runs frames until the task ends, at most 2000 of 0.01 seconds. Take then hands over the result
// or throws the task's failure, which the last test relies on.
template <class T>
T Finish(Task<T> task) {
  for (int i = 0; i < 2000 && !task.Done() && !task.Failed(); ++i) engine::MainLoop::SteppedFrame(0.01);
  return task.Take();
}

// Builds a token of three parts of which only the middle has content: for "player" it is the
// encoded {"uid":"player","exp":4000000000}. That expiry lies in the year 2096, so sessions don't
// run out during a test.
std::string Token(const std::string& user) {
  return "x." + engine::Base64Url(R"({"uid":")" + user + R"(","exp":4000000000})") + ".y";
}

// Counts how often the client asks for a new sign-in.
struct Callbacks : INakamaCallbacks {
  void ReAuthenticate() override { ++calls; }
  int calls = 0;
};

// Notes each request and answers all alike.
class ClientTest : public testing::Test {
 protected:
  ClientTest() {
    // Runs on the server's thread, while the test sets the reply from its own, hence the lock.
    const auto handler = [this](const httplib::Request& request, httplib::Response& response) {
      const std::lock_guard lock(mutex_);
      // The note has three parts split by line breaks: method and target, the Authorization
      // header, the body. " typed" is added to the first if a content type was sent.
      sent_ = request.method + " " + request.target + (request.has_header("Content-Type") ? " typed" : "") + "\n" +
              request.get_header_value("Authorization") + "\n" + request.body;
      response.status = status_;
      response.set_content(reply_, "application/json");
    };
    server_.Get(".*", handler);
    server_.Post(".*", handler);
    server_.Put(".*", handler);
    server_.Delete(".*", handler);
    // Each connection ends after one request, so no idle one is left open when the server stops.
    server_.set_keep_alive_max_count(1);
    // Binding happens before the thread starts, because the client needs the port.
    const int port = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    client_ = std::make_unique<NakamaHttpClient>("http", "127.0.0.1", port, "key", &callbacks_, true, 15);
    SignIn("player");
  }
  ~ClientTest() override {
    while (!server_.is_running()) std::this_thread::yield();
    // Only reached once the server is running; stopping it earlier could have no effect, and the
    // join would then wait forever.
    server_.stop();
    thread_.join();
  }
  void SignIn(const std::string& user) {
    client_->AssignSession(std::make_shared<const NakamaSession>(*NakamaSession::Read(Token(user))));
  }
  // The answer stays in force for all following requests until the next call.
  void Answer(int status, std::string reply) {
    const std::lock_guard lock(mutex_);
    status_ = status;
    reply_ = std::move(reply);
  }

  std::mutex mutex_;
  std::string sent_, reply_ = "{}";
  int status_ = 200;
  httplib::Server server_;
  std::thread thread_;
  // Declared before `client_`, which holds a pointer to it and so is destroyed first.
  Callbacks callbacks_;
  std::unique_ptr<NakamaHttpClient> client_;
};

TEST_F(ClientTest, SendsWhatEachEndpointAsksFor) {
  // Calls made without a user, such as signing in or asking for the version, carry the server key;
  // the others carry the session's token.
  const std::string basic = "Basic a2V5Og==", bearer = "Bearer " + Token("player");
  NakamaHttpClient& c = *client_;
  AuthenticateDeviceRequest device;
  device.ZandorId = "abc";
  device.UtcOffset = -3;
  AuthenticateDeviceRequest named = device;
  // A quote, a line break and a control character, which must arrive escaped in the JSON body.
  named.Account.emplace().Id = "id\"\n\x01";
  // Create has three states: left unset it is missing from the query, as for `device`, while false
  // is written out.
  named.Create = false;
  LinkFacebookRequest facebook;
  facebook.Account.emplace().Token = "t";
  facebook.Sync = true;
  ListLeaderboardRecordsRequest list;
  // The space and the slash must be escaped in the path, or the slash would start a new segment.
  // The & in "u&2" below would likewise split the query.
  list.LeaderboardId = "a b/c";
  list.Limit = 10;
  list.OwnerIds = {"u1", "u&2"};
  ListLeaderboardRecordsAroundOwnerRequest around;
  around.LeaderboardId = "Season3B";
  around.OwnerId = "u1";
  WriteStorageObject object;
  object.Collection = "PlayerData";
  object.Key = "k";
  object.Value = "{\"a\":1}";
  // An empty text is still sent as "version":"" and not dropped like a field that was never set.
  // The empty Google token below works the same way.
  object.Version = "";
  UpdatePlayerProfileReq profile;
  profile.DisplayName = "Ann_1003";
  SleepReq sleep;
  AccountGoogle google;
  google.Token = "";
  ZandorId publisher;
  publisher.Id = "a/b c";

  // Finishes the call and compares all three parts of the note; what the client makes of the reply
  // isn't looked at here.
  const auto check = [&](auto task, const std::string& line, const std::string& key, const std::string& body) {
    Finish(std::move(task));
    EXPECT_EQ(sent_, line + "\n" + key + "\n" + body);
  };
  // A successful sign-in replaces the client's session. Answering with the same player's token
  // keeps `bearer` right for the calls after it.
  Answer(200, R"({"token":")" + Token("player") + "\"}");
  // Without an account the body is the word null, not an empty one.
  check(c.AuthenticateDeviceAsync(device), "POST /v2/account/authenticate/device?zandor_id=abc&utc_offset=-3&", basic,
        "null");
  check(c.AuthenticateDeviceAsync(named),
        "POST /v2/account/authenticate/device?create=false&zandor_id=abc&utc_offset=-3&", basic,
        R"({"id":"id\"\n\u0001"})");
  check(c.AuthenticateEmailVerifyCodeAsync({}), "POST /v2/login/email/verify_code", basic, R"({"create":false})");
  check(c.LinkFacebookAsync(facebook), "POST /v2/account/link/facebook?sync=true&", bearer, R"({"token":"t"})");
  // The id travels in the path, so the body stays empty.
  check(c.AssociateZandorIdAsync(publisher), "PUT /v2/account/associate_zandor_id/a%2Fb%20c", bearer, "");
  check(c.UnlinkGoogleAsync(google), "POST /v2/account/unlink/google", bearer, R"({"token":""})");
  check(c.DeleteAccountAsync({}), "POST /v2/account/delete", bearer, "{}");
  check(c.GetAccountAsync(), "GET /v2/account", bearer, "");
  check(c.WriteStorageObjectsAsync({{object}}), "PUT /v2/storage", bearer,
        R"({"objects":[{"collection":"PlayerData","key":"k","value":"{\"a\":1}","version":""}]})");
  // A list becomes one owner_ids entry per element, and the offset is sent even though it was
  // never set.
  check(c.ListLeaderboardPlayerDataRecordsAsync(list),
        "GET /v2/leaderboard/player_data/a%20b%2Fc?limit=10&offset=0&owner_ids=u1&owner_ids=u%262&", bearer, "");
  // With no limit set there is no query at all, not even the question mark.
  check(c.ListLeaderboardRecordsAroundOwnerAsync(around), "GET /v2/leaderboard/Season3B/owner/u1", bearer, "");
  check(c.UpdatePlayerProfileAsync(profile), "POST /v2/player_profile/update", bearer,
        R"({"badge_ids":[],"display_name":"Ann_1003"})");
  check(c.RejectFriendRequestAsync({}), "POST /v2/friend/reject", bearer, "{}");
  check(c.SleepAsync(sleep), "GET /v2/debug/sleep?duration=0&", bearer, "");
  check(c.VersionAsync(), "GET /v2/version", basic, "");
  // A body that is longer than one package, without a type of its own.
  object.Value = std::string(100000, 'x');
  // The short bodies above are covered too, since none of the expected first lines contains "
  // typed".
  Finish(c.WriteStorageObjectsAsync({{object}}));
  EXPECT_EQ(sent_.find("typed"), std::string::npos);
}

TEST_F(ClientTest, EveryKindOfFieldSurvivesTheWay) {
  // Mixes enum names and numbers, a value beyond 32 bits, an enum name that doesn't exist and a
  // field the message doesn't know.
  Answer(200, R"({"string_enum_map":{"a":"ENUM_VAL_2","b":1,"c":"enum_val_2"},"bool_list_multi_item":[true,false],)"
              R"("int32_int32_map":{"1":2},"string_message_map":{"m":{"int64_field":9000000000}},"filled_double":0.5,)"
              R"("filled_enum":"ENUM_VAL_9","unknown":{"x":[]}})");
  CodegenEchoMessage message;
  message.EmptyString = "";
  // This entry is not sent, the map goes out as {}. In the reply the same map is ignored as well,
  // although it has an entry.
  message.Int32Int32Map[1] = 2;
  const CodegenEchoMessage answer = Finish(client_->CodeGenEchoAsync(message));
  EXPECT_THAT(sent_, testing::HasSubstr(R"("int32_int32_map":{},)"));
  EXPECT_THAT(sent_, testing::HasSubstr(R"("bool_list_empty":[],)"));
  // Fields that were never set go out with their default values, so the server sees false and 0.0
  // instead of a gap.
  EXPECT_THAT(sent_, testing::HasSubstr(R"("null_bool":false,"null_double":0.0,"empty_string":"","filled_int32":0)"));
  EXPECT_THAT(sent_, testing::EndsWith(R"("filled_enum":"ENUM_VAL_1"})"));
  EXPECT_EQ(answer.StringEnumMap.Get("a"), EnumValue::ENUM_VAL_2);
  // The number 1 means ENUM_VAL_2, as counting starts at 0.
  EXPECT_EQ(answer.StringEnumMap.Get("b"), EnumValue::ENUM_VAL_2);
  // "enum_val_2" is in the wrong case and is read as the first value. The entry does exist, so the
  // fallback given here is not used.
  EXPECT_EQ(answer.StringEnumMap.Get("c", EnumValue::ENUM_VAL_2), EnumValue::ENUM_VAL_1);
  EXPECT_THAT(answer.BoolListMultiItem, testing::ElementsAre(true, false));
  EXPECT_TRUE(answer.Int32Int32Map.empty());
  EXPECT_EQ(answer.StringMessageMap.Find("m")->Int64Field, 9000000000);
  EXPECT_EQ(answer.FilledEnum, EnumValue::ENUM_VAL_1);
  EXPECT_FALSE(answer.NullMessage);
}

// Damages valid replies at random and requires that each call ends with exactly one callback,
// whichever it is.
TEST_F(ClientTest, GarbledRepliesEndTheCallOneWayOrTheOther) {
  const std::string profile =
      R"({"user_id":"u","display_name":"A_1003","points":7,"badge_ids":["b"],"badge":{"tier":1}})";
  const std::string replies[] = {
      R"({"objects":[{"collection":"c","key":"k","value":"{\"a\":1}","version":"v","update_time":"2023-11-14T22:13:20Z"}]})",
      R"({"records":[{"player_data":)" + profile + R"(,"leaderboard_id":"l"}],"owner_records":[],"total":1})",
      R"({"created":true,"token":")" + Token("other") + R"(","refresh_token":"","user_id":"other"})",
      R"({"code":3,"message":"old","error":{"a":"b"}})"};
  // A fixed seed gives the same damage in every run, so a failure can be repeated.
  std::minstd_rand random(5);
  int ended = 0, calls = 0;
  const auto end = [&](const auto&) { ++ended; };
  for (; calls < 400; ++calls) {
    std::string reply = replies[random() % std::size(replies)];
    // Up to three changes per reply, each overwriting one byte or cutting out one to nine. The
    // check for an empty reply keeps the remainder below from dividing by zero.
    for (unsigned n = random() % 4; n > 0 && !reply.empty(); --n) {
      const std::size_t at = random() % reply.size();
      random() % 2 ? reply.replace(at, 1, 1, static_cast<char>(random())) : reply.erase(at, 1 + random() % 9);
    }
    // About a quarter of the replies come as refusals, so the error path gets garbled bodies too.
    Answer(random() % 4 ? 200 : 400, reply);
    switch (random() % 3) {
      case 0:
        client_->ReadStorageObjects({}, end, end, end);
        break;
      case 1:
        client_->ListLeaderboardPlayerDataRecordsAroundOwner({"l", 5, "u"}, end, end, end);
        break;
      default:
        client_->AuthenticateDevice({}, end, end, end);
    }
    // `calls` doesn't include the current call yet: in the first round it is 0, and the loop runs
    // until `ended` is 1. No callback or two of them both fail the check below.
    for (int i = 0; i < 1000 && ended <= calls; ++i) engine::MainLoop::SteppedFrame(0.01);
    ASSERT_EQ(ended, calls + 1) << reply;
  }
}

TEST_F(ClientTest, FailuresKeepTheSessionAndReachTheRightCallback) {
  const auto before = client_->Session();
  // Each case names the reply, the callback it must reach and the number of requested sign-ins. An
  // error status with a JSON object becomes an ApiResponseException, with missing fields read as
  // '' and 0. A body that isn't JSON, or a success whose token can't be read, goes to the generic
  // callback. A new sign-in is asked for on status 401 and on code 16, which here comes with 403.
  const struct {
    int status;
    std::string reply, outcome;
    int signIns;
  } cases[] = {
      {400, R"({"code":3,"message":"old version","error":"e"})",
       "ApiResponseException(HttpStatusCode=400, Message='old version', GrpcStatusCode=3)", 0},
      {400, R"({"message":"no code"})", "ApiResponseException(HttpStatusCode=400, Message='no code', GrpcStatusCode=0)",
       0},
      {401, "{}", "ApiResponseException(HttpStatusCode=401, Message='', GrpcStatusCode=0)", 1},
      {403, R"({"code":16})", "ApiResponseException(HttpStatusCode=403, Message='', GrpcStatusCode=16)", 1},
      {502, "", "generic", 0},
      {502, "<html>", "generic", 0},
      {200, "no json", "generic", 0},
      {200, R"({"token":"no token"})", "generic", 0},
  };
  for (const auto& c : cases) {
    Answer(c.status, c.reply);
    callbacks_.calls = 0;
    // Callbacks append to the text, so a second one would show up in the comparison.
    std::string outcome;
    client_->AuthenticateDevice(
        {}, [&](const Session&) { outcome += "success"; },
        [&](const ApiResponseException& refusal) { outcome += refusal.ToString(); },
        [&](const std::exception&) { outcome += "generic"; });
    // No callback may run inside the call itself; they come with a later frame.
    EXPECT_EQ(outcome, "");
    for (int i = 0; i < 100 && outcome.empty(); ++i) engine::MainLoop::SteppedFrame(0.01);
    EXPECT_EQ(outcome, c.outcome);
    EXPECT_EQ(callbacks_.calls, c.signIns) << c.reply;
    // Neither a refusal nor an unreadable reply may replace the session.
    EXPECT_EQ(client_->Session(), before);
  }

  // A failure inside a callback belongs to nobody else.
  Answer(200, R"({"created":true,"token":")" + Token("other") + "\"}");
  std::string logged;
  // Setting a handler returns the previous one. It is put back below, because this one refers to
  // the local `logged`.
  const auto handler = engine::SetFailureHandler([&](const std::string& text) { logged = text; });
  // The exception thrown by the success callback must go to the failure handler; being passed to
  // one of the other two callbacks fails the test.
  client_->AuthenticateDevice(
      {}, [](const Session&) { throw std::runtime_error("mine"); }, [](const ApiResponseException&) { ADD_FAILURE(); },
      [](const std::exception&) { ADD_FAILURE(); });
  for (int i = 0; i < 100 && logged.empty(); ++i) engine::MainLoop::SteppedFrame(0.01);
  engine::SetFailureHandler(handler);
  EXPECT_THAT(logged, testing::HasSubstr("mine"));
  // The new session is kept although the callback threw.
  EXPECT_EQ(client_->Session()->UserId, "other");
  EXPECT_TRUE(client_->Session()->Created);

  client_->AssignSession(nullptr);
  // Emptied so that any request that still reached the server would show in the last check.
  sent_.clear();
  EXPECT_ANY_THROW(Finish(client_->GetFriendsAsync({})));
  EXPECT_ANY_THROW(Finish(client_->UnlinkZandorIdAsync({})));
  EXPECT_EQ(sent_, "") << "sent without a session or an id";
}

}  // namespace
}  // namespace NakamaHttp
