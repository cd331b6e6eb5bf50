/*
 * Talks to the data and feedback services with JSON posts. The public methods return without
 * waiting for the answer; coroutines do the work and hand the result to a callback. Init sets the
 * uid that request bodies carry, and a successful Login stores the token that Save and Get send,
 * so the order is Init, Login, then the others. Feedback needs neither, since its payload arrives
 * complete.
 */
#include "game/backend/services/game/HttpServerManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/config/GameConfigManager.h"
#include "game/ui/framework/TipManager.h"

namespace SDKModule {

RECORD_TABLES(HttpLoginData, HttpLoginResponse, HttpGetData, HttpGetDataResponse);

using engine::Format;
using engine::HttpReply;
using engine::JsonValue;
using engine::Task;
using ToolModule::DebugExtend;
using Zandor::Nakama::Server::BackendHosts;

static const engine::FreshStart first(HttpServerManager::Uid, HttpServerManager::IsSDKInitialized,
                                      HttpServerManager::LoginSuccess, HttpServerManager::Token,
                                      HttpServerManager::expiresAt);

namespace {

constexpr int kNoAnswer = 4;
constexpr const char* kRequestFailed = "请求失败";

// A report that nobody answers is given up by its sender, with words of its own, and not by the network before.
constexpr double kPatience = 30, kFeedbackPatience = 90;

// The texts are taken by value because the coroutine outlives the call: they must still exist
// after the caller's own strings are gone.
Task<HttpReply> Post(std::string address, std::string body, std::string token, double patience = kPatience) {
  static engine::HttpClient client;
  engine::HttpRequest request;
  request.method = "POST";
  request.url = std::move(address);
  request.headers = {{"Content-Type", "application/json;charset=utf-8"}};
  // Login and feedback pass an empty token, and the header is then left out altogether.
  if (!token.empty()) request.headers.emplace_back("x-token", std::move(token));
  // Chosen by the full address, so the url must be set on the request before this.
  std::string authorization = BackendHosts::Shared().Authorization(request.url);
  if (!authorization.empty()) request.headers.emplace_back("Authorization", std::move(authorization));
  request.timeout = patience;
  request.body = std::move(body);
  const double start = engine::Clock::RealTime();
  HttpReply reply = co_await client.Send(std::move(request));
  DebugExtend::Log(Format("请求完成响应时间{0}", engine::Clock::RealTime() - start));
  co_return reply;
}

// Tells the player's screen how far an upload is, where the build has uploads at all.
void Progress(const char* tip, const char* event) {
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  if (!config || !config->OpenUploadDataLogic) return;
  UIModule::TipManager::ShowTip(tip);
  EventModule::EventManager::Instance().TriggerEvent(event);
}

// Read anew for each request, so a later Init with another uid takes effect from the next request
// on.
JsonValue::Object Body() {
  return {{"uid", HttpServerManager::Uid}, {"gameId", HttpServerManager::GameId}};
}

// The service's own code for how it went; not 0 also when the answer can't be read.
int CodeOf(const HttpReply& reply) {
  // The body {"code":0} gives 0, while plain text or a JSON list gives 4.
  const auto json = JsonValue::Parse(reply.body);
  return json && json->AsObject() ? (*json)["code"].ToInt() : kNoAnswer;
}

Task<> LogIn(std::function<void(const HttpLoginResponse&)> callback) {
  const HttpReply reply =
      co_await Post(BackendHosts::Shared().dataService + "/public/user/login", JsonValue(Body()).Write(), "");
  HttpLoginResponse response;
  if (!reply.Ok() || !engine::ReadJson(reply.body, response)) {
    // Clears whatever a failed reading may have left behind. The code must then be set, because a
    // fresh response has code 0, which would pass for success.
    response = {};
    response.code = kNoAnswer;
    response.msg = kRequestFailed;
  }
  if (response.code == 0) {
    DebugExtend::Log("Login Success => Token =");
    // Stored before the callback, so that it can save or load at once with the new token. A failed
    // login changes none of these and leaves an earlier token in place.
    HttpServerManager::IsSDKInitialized = HttpServerManager::LoginSuccess = true;
    HttpServerManager::Token = response.data.token;
    HttpServerManager::expiresAt = response.data.expiresAt;
  }
  if (callback) callback(response);
  if (response.code == 0) {
    Progress("Login Success", "LoginSuccess");
  } else {
    Progress("Login Defeat. Re-requesting", "LoginDefeat");
  }
}

Task<> SaveText(std::string key, std::string value, std::function<void(const HttpReply&)> callback) {
  // Only the size of the value is logged, and it must be read here, before the value is moved into
  // the body.
  DebugExtend::Log(Format("Yarrowby Save{0},value = {1} bytes", key, value.size()));
  JsonValue::Object body = Body();
  body["key"] = key;
  body["Token"] = HttpServerManager::Token;
  body["json"] = std::move(value);
  DebugExtend::Log("发送保存数据请求" + key);
  Progress("Request uploading", "RequestUploadData");
  const HttpReply reply = co_await Post(BackendHosts::Shared().dataService + "/server/v1/game/saveData",
                                        JsonValue(std::move(body)).Write(), HttpServerManager::Token);
  Progress("Request completed", "RequestComplete");
  // Saving counts as done only if the request went through and the service's own code is 0.
  const int code = reply.Ok() ? CodeOf(reply) : kNoAnswer;
  if (code == 0) {
    DebugExtend::Log("Yarrowby Request Success: " + key);
  } else {
    DebugExtend::LogError("Yarrowby Request Failed: " + (reply.Ok() ? std::to_string(code) : reply.error));
  }
  // The callback gets the raw reply. Its Ok() tells only of the transport, so a caller who must
  // know that the text was stored has to read the code in the body too.
  if (callback) callback(reply);
  if (code == 0) {
    Progress("Data upload success", "UploadSuccess");
  } else {
    Progress("Data upload fail", "UploadDefeat");
  }
}

Task<> GetText(std::string key, std::function<void(const HttpGetDataResponse&)> callback) {
  JsonValue::Object body = Body();
  body["key"] = key;
  body["Token"] = HttpServerManager::Token;
  DebugExtend::Log("发送获取数据请求" + key);
  const HttpReply reply = co_await Post(BackendHosts::Shared().dataService + "/server/v1/game/getData",
                                        JsonValue(std::move(body)).Write(), HttpServerManager::Token);
  HttpGetDataResponse response;
  if (!reply.Ok() || !engine::ReadJson(reply.body, response)) {
    DebugExtend::LogError("Request Failed: " + reply.error);
    response = {};
    response.code = kNoAnswer;
    // The key is put back, so that the callback can tell which text failed. An answer with another
    // code than 0 that could be read is passed on as the service wrote it.
    response.data.key = key;
    response.msg = kRequestFailed;
  } else if (response.code != 0) {
    DebugExtend::Log(Format("Yarrowby Request Failed: {0}  UID = {1}", response.code, HttpServerManager::Uid));
  }
  if (callback) callback(response);
}

// Each way out calls one of the two callbacks, once. Failures get two wordings: a longer one for
// the log and a shorter one for the caller.
Task<> UploadFeedback(std::string payload, HttpServerManager::Text onSuccess, HttpServerManager::Text onError) {
  const auto fail = [&](const std::string& log, const std::string& text) {
    DebugExtend::LogError(log);
    if (onError) onError(text);
  };
  // The report holds the player's address and all records.
  DebugExtend::Log(Format("发送玩家反馈请求: {0} bytes", payload.size()));
  const HttpReply reply = co_await Post(BackendHosts::Shared().feedbackService + "/api/server/feedback/playerFeedback",
                                        std::move(payload), "", kFeedbackPatience);
  if (!reply.Ok()) {
    fail("玩家反馈请求失败: " + reply.error, "网络请求失败: " + reply.error);
    co_return;
  }
  const auto json = JsonValue::Parse(reply.body);
  if (!json || !json->AsObject()) {
    const std::string why = json ? "no object" : json.Error();
    fail("解析玩家反馈响应失败: " + why, "解析响应失败: " + why);
    co_return;
  }
  const int code = (*json)["code"].ToInt();
  const std::string msg = (*json)["msg"].ToText();
  // The service's own message wins; the fixed text only fills in for an empty one. Code 7 without
  // a message gives "未知错误（错误码: 7）".
  const auto or_ = [&](const std::string& otherwise) { return msg.empty() ? otherwise : msg; };
  switch (code) {
    case 0:
      DebugExtend::Log("玩家反馈上传成功: " + msg);
      if (onSuccess) onSuccess(or_("成功"));
      break;
    case 1:
      fail("玩家反馈上传失败（参数错误）: " + msg, or_("参数错误"));
      break;
    case 2:
      fail("玩家反馈上传失败（服务器错误）: " + msg, or_("服务器错误"));
      break;
    default:
      fail(Format("玩家反馈上传失败（未知错误码 {0}）: {1}", code, msg), or_(Format("未知错误（错误码: {0}）", code)));
  }
}

}  // namespace

Task<> HttpServerManager::Init() {
  // The device's id serves as uid, and GameId is handed back to itself, so a value set earlier
  // stays.
  Init(engine::Device::Facts().id, GameId);
  co_return;
}

void HttpServerManager::Init(const std::string& uid, const std::string& gameId) {
  Uid = uid;
  GameId = gameId;
}

void HttpServerManager::Login(std::function<void(const HttpLoginResponse&)> callback) {
  LogIn(std::move(callback)).Forget();
}
void HttpServerManager::Save(const std::string& key, const std::string& value,
                             std::function<void(const HttpReply&)> callback) {
  SaveText(key, value, std::move(callback)).Forget();
}
void HttpServerManager::Get(const std::string& key, std::function<void(const HttpGetDataResponse&)> callback) {
  GetText(key, std::move(callback)).Forget();
}
// The payload is copied into the coroutine, so the caller needn't keep it until the answer comes.
void HttpServerManager::UploadPlayerFeedback(const std::string& payload, Text onSuccess, Text onError) {
  UploadFeedback(payload, std::move(onSuccess), std::move(onError)).Forget();
}

void HttpServerManager::AddTestLog(std::string_view log) {
  engine::Log::Info(log);
}

}  // namespace SDKModule
