#pragma once

#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "game/backend/services/session/NakamaEnvironment.h"

namespace Zandor::Nakama::Server {

// The addresses of everything behind the game. A player needs none: what "servers.json" in the player's folder does not
// name is the game's own server, a program that runs on this computer for as long as the game does.
class BackendHosts {
 public:
  RECORD(BackendHosts);
  STORED(environments, std::vector<NakamaEnvironmentDefinition>);
  // The whole address of the game server's clock.
  STORED(serverTime, std::string);
  // Any web hosts: the game's clock follows the date of their answers.
  STORED(timeHosts, std::vector<std::string>);
  // The developer's services: scheme, host and port.
  STORED_TEXTS(dataService, feedbackService);

  // Everything may be asked from the first frame on, so this comes before it and waits until the server is ready. Fails
  // when another game uses the player's folder.
  static engine::Result<> Start(const std::string& serverProgram);
  // To be called now and then: the game's own server is started anew when it has ended before the game.
  static void Watch();
  // Everything is found at the server that listens at this file.
  static void Use(const std::string& socketFile, const std::string& serverKey);
  static const BackendHosts& Shared() { return shared_; }
  // What a request without a session carries as its header "Authorization"; empty for servers of others.
  std::string Authorization(std::string_view address) const;

 private:
  bool Names(NakamaEnvironmentType environment) const;
  void FillIn(const std::string& serverKey);
  void TakeEffect() const;

  // Of the game's own server.
  std::string ownKey_;

  static BackendHosts shared_;
};

}  // namespace Zandor::Nakama::Server
