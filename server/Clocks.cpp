// What every client may ask before it has signed in.
#include "server/Endpoint.h"

namespace server {
namespace {

// Asked for the Date header that every answer carries.
JsonObject Nothing(Call&) {
  return {};
}
JsonObject Time(Call& call) {
  return {{"epoch_seconds", call.now}};
}

const Family family{
    {"GET", "/", Access::Anyone, Nothing},
    {"GET", "/readiness", Access::Anyone, Nothing},
    {"GET", "/v2/server_time", Access::Anyone, Time},
};

}  // namespace
}  // namespace server
