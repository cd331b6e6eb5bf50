#include "game/backend/services/session/BackendHosts.h"

#include <algorithm>
#include <chrono>

#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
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
// Leads to the socket file of the game's own server. Names like this one never leave the computer.
constexpr const char* kOwnHost = "game.localhost";
const std::string kOwnAddress = std::string("http://") + kOwnHost;
// A restarted game waits for the server of the one before.
constexpr double kPatience = 20;
constexpr int kTries = 3;

struct LocalServer {
  std::string program;
  // What the player has named; the rest is the local server's.
  BackendHosts named;
  // Ends with this program, whatever ends it. Without one there is no local server.
  std::unique_ptr<ChildProcess> process;
  // It has said that it is ready.
  bool ready = false;
};

LocalServer& TheLocalServer() {
  static LocalServer server;
  return server;
}

Result<std::unique_ptr<ChildProcess>> StartProgram(const std::string& program) {
  return ChildProcess::Start(program, {"--data", Files::Path("server")});
}

// Finds the way to the server by its first line. Gives its key, or nothing when the line tells why it does not work.
std::string Connect(const std::string& line) {
  const std::vector<std::string_view> parts = engine::Split(line, ' ');
  if (parts.size() < 3 || parts[0] != "ready") return "";
  engine::HttpClient::LeadTo(kOwnHost, std::string(parts[2].data(), line.data() + line.size()));
  return std::string(parts[1]);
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
  const bool complete = hosts.Names(NakamaServer::ChosenEnvironment()) && !hosts.serverTime.empty() &&
                        !hosts.timeHosts.empty() && !hosts.dataService.empty() && !hosts.feedbackService.empty();
  if (!complete) {
    LocalServer& server = TheLocalServer();
    server = {serverProgram, hosts};
    Result<std::string> line = Failure{""};
    const auto begin = std::chrono::steady_clock::now();
    // One that dies before it is ready is tried again, one that never answers is not.
    for (int tries = 0; !line && tries < kTries; ++tries) {
      const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begin;
      if (passed.count() >= kPatience) break;
      auto process = StartProgram(serverProgram);
      if (!process) return Failure{process.Error()};
      server.process = std::move(*process);
      line = server.process->ReadLine(kPatience - passed.count());
      if (line) break;
      server.process->Kill();
      server.process->Wait();
    }
    const std::string key = line ? Connect(*line) : "";
    if (key.empty()) {
      server = {};
      if (!line) return Failure{"The game server does not start. " + line.Error()};
      return Failure{*line == "busy" ? kRunning : "The game server cannot work: " + *line + "."};
    }
    server.ready = true;
    hosts.FillIn(key);
  }
  hosts.TakeEffect();
  return {};
}

void BackendHosts::Watch() {
  LocalServer& server = TheLocalServer();
  if (!server.process) return;
  if (!server.ready) {
    if (const auto line = server.process->ReadLine(0)) {
      const std::string key = Connect(*line);
      server.ready = !key.empty();
      if (!server.ready) engine::Log::Error("The game server cannot work: " + *line);
      // It has another key when it had to begin a new file.
      if (server.ready && key != shared_.ownKey_) {
        BackendHosts hosts = server.named;
        hosts.FillIn(key);
        hosts.TakeEffect();
      }
    }
  }
  if (!server.process->HasEnded()) return;
  engine::Log::Error("The game server has ended and is started anew");
  server.ready = false;
  if (auto process = StartProgram(server.program)) {
    server.process = std::move(*process);
  } else {
    engine::Log::Error(process.Error());
  }
}

void BackendHosts::Use(const std::string& socketFile, const std::string& serverKey) {
  engine::HttpClient::LeadTo(kOwnHost, socketFile);
  BackendHosts hosts;
  hosts.FillIn(serverKey);
  hosts.TakeEffect();
}

std::string BackendHosts::Authorization(std::string_view address) const {
  const bool own = address.starts_with(kOwnAddress + "/");
  return own ? "Basic " + engine::Base64(ownKey_ + ":") : "";
}

bool BackendHosts::Names(NakamaEnvironmentType environment) const {
  return std::ranges::find(environments, environment, &NakamaEnvironmentDefinition::type) != environments.end();
}

void BackendHosts::FillIn(const std::string& serverKey) {
  ownKey_ = serverKey;
  for (const auto type : {NakamaEnvironmentType::Prod, NakamaEnvironmentType::Dev}) {
    if (Names(type)) continue;
    NakamaEnvironmentDefinition& environment = environments.emplace_back();
    environment.type = type;
    environment.scheme = "http";
    environment.host = kOwnHost;
    environment.port = 80;
    environment.serverKey = serverKey;
  }
  if (serverTime.empty()) serverTime = kOwnAddress + "/v2/server_time";
  if (timeHosts.empty()) timeHosts = {kOwnAddress};
  if (dataService.empty()) dataService = kOwnAddress;
  if (feedbackService.empty()) feedbackService = kOwnAddress;
}

void BackendHosts::TakeEffect() const {
  shared_ = *this;
  Managers::NakamaManager::NakamaServer().SetEnvironments(environments);
}

}  // namespace Zandor::Nakama::Server
