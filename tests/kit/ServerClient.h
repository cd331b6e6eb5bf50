// The game server as a client without the game sees it.
#pragma once

#include <httplib.h>

#include <string>

#include "engine/base/SocketFile.h"

namespace kit {

struct ServerClient : httplib::Client {
  explicit ServerClient(const std::string& socketFile) : httplib::Client(engine::ShortWayTo(socketFile)) {
    set_address_family(AF_UNIX);
    // A busy machine takes its time with the largest bodies.
    set_read_timeout(60);
  }
};

}  // namespace kit
