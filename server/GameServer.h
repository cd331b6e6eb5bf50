#pragma once

#include <memory>
#include <string>

#include "server/Endpoint.h"
#include "server/HttpFront.h"
#include "server/Store.h"

namespace server {

// The whole server: keeps accounts, records and leaderboards in one file and answers at a socket file beside it until
// it is destroyed.
class GameServer {
 public:
  GameServer(const std::string& file, Settings settings);

  const std::string& SocketFile() const { return front_->SocketFile(); }
  // Signs the requests of clients without a session. Random, one for each installation.
  const std::string& ServerKey() const { return serverKey_; }

 private:
  HttpReply Answer(const HttpRequest& request);
  // The account whose session it is; empty where none is asked for. Refuses whoever may not call the endpoint.
  std::string Authorise(const Endpoint& endpoint, const HttpRequest& request, std::int64_t now) const;

  Settings settings_;
  Store store_;
  std::string serverKey_;
  std::unique_ptr<Secrets> secrets_;
  std::unique_ptr<HttpFront> front_;
};

}  // namespace server
