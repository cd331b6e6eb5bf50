#include "game/backend/services/session/BackendHosts.h"

#include <cstdio>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/platform/ChildProcess.h"
#include "engine/storage/Files.h"
#include "game/backend/services/session/NakamaManager.h"

namespace Zandor::Nakama::Server {

RECORD_TABLES(BackendHosts);

using engine::ChildProcess;
using engine::Failure;
using engine::Files;
using engine::Result;

namespace {

constexpr const char* kConfiguration = "servers.json";
// A restarted game waits for the server of the one before.
constexpr double kPatience = 20;

struct LocalServer {
  std::string program;
  int port = 0;
  // Ends with this program, whatever ends it.
  std::unique_ptr<ChildProcess> process;
};

LocalServer& TheLocalServer() {
  static LocalServer server;
  return server;
}

Result<std::unique_ptr<ChildProcess>> StartProgram(const std::string& program, int port) {
  return ChildProcess::Start(program, {"--data", Files::Path("server"), "--port", std::to_string(port)});
}

}  // namespace

BackendHosts BackendHosts::shared_;

Result<> BackendHosts::Start(const std::string& serverProgram) {
  constexpr const char* kRunning = "The game is already running.";
  if (!Files::Claim()) return Failure{kRunning};
  BackendHosts hosts;
  if (Files::Exists(kConfiguration)) {
    const Result<std::string> text = Files::Read(kConfiguration);
    const Result<> read = text ? engine::ReadJson(*text, hosts, {.enumNames = true}) : Result<>(Failure{text.Error()});
    // A server that was named must not be replaced by another without a word.
    if (!read) return Failure{Files::Path(kConfiguration) + ": " + read.Error()};
  }
  const bool complete = !hosts.environments.empty() && !hosts.serverTime.empty() && !hosts.timeHosts.empty() &&
                        !hosts.dataService.empty() && !hosts.feedbackService.empty();
  if (!complete) {
    auto server = StartProgram(serverProgram, 0);
    if (!server) return Failure{server.Error()};
    const Result<std::string> line = (*server)->ReadLine(kPatience);
    if (!line) return Failure{"The game server does not start. " + line.Error()};
    if (*line == "busy") return Failure{kRunning};
    int port = 0;
    char key[100] = "";
    if (std::sscanf(line->c_str(), "ready %d %99s", &port, key) != 2) {
      return Failure{"The game server cannot work: " + *line + "."};
    }
    TheLocalServer() = {serverProgram, port, std::move(*server)};
    hosts.FillIn(port, key);
  }
  hosts.TakeEffect();
  return {};
}

void BackendHosts::Watch() {
  LocalServer& server = TheLocalServer();
  if (!server.process || !server.process->HasEnded()) return;
  engine::Log::Error("The game server has ended and is started anew");
  // At the same port and with the same keys, so that nobody else has to notice.
  if (auto process = StartProgram(server.program, server.port)) {
    server.process = std::move(*process);
  } else {
    engine::Log::Error(process.Error());
  }
}

void BackendHosts::Use(int port, const std::string& serverKey) {
  BackendHosts hosts;
  hosts.FillIn(port, serverKey);
  hosts.TakeEffect();
}

void BackendHosts::FillIn(int port, const std::string& serverKey) {
  const std::string local = "http://127.0.0.1:" + std::to_string(port);
  if (environments.empty()) {
    for (const auto type : {NakamaEnvironmentType::Prod, NakamaEnvironmentType::Dev}) {
      NakamaEnvironmentDefinition& environment = environments.emplace_back();
      environment.type = type;
      environment.scheme = "http";
      environment.host = "127.0.0.1";
      environment.port = port;
      environment.serverKey = serverKey;
    }
  }
  if (serverTime.empty()) serverTime = local + "/v2/server_time";
  if (timeHosts.empty()) timeHosts = {local};
  if (dataService.empty()) dataService = local;
  if (feedbackService.empty()) feedbackService = local;
}

void BackendHosts::TakeEffect() const {
  shared_ = *this;
  Managers::NakamaManager::NakamaServer().environments = environments;
}

}  // namespace Zandor::Nakama::Server
