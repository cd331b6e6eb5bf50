// What the local game server can take in, each write on disk before it is answered.
#include <BuildPaths.h>
#include <httplib.h>
#include <sched.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "benches/Bench.h"
#include "engine/base/Packing.h"
#include "engine/base/SocketFile.h"
#include "engine/json/JsonValue.h"
#include "engine/platform/ChildProcess.h"

#include <fcntl.h>
#include <unistd.h>

namespace {

// How long the writers go on sending; the count is divided by it.
constexpr double kSeconds = 3;

// Writes that one after the other reach the disk: what the disk itself allows.
double PlainWrites(const std::filesystem::path& folder) {
  const int file = open((folder / "plain").c_str(), O_WRONLY | O_CREAT, 0600);
  const std::string block(4096, 'x');
  const auto start = std::chrono::steady_clock::now();
  int writes = 0;
  while (std::chrono::steady_clock::now() - start < std::chrono::duration<double>(1)) {
    // A write counts only once fdatasync has returned, as with the server's durable writes. The
    // loop lasts one second, so the count is already a rate; a failing write or sync ends it
    // early.
    if (write(file, block.data(), block.size()) < 0 || fdatasync(file)) break;
    ++writes;
  }
  close(file);
  return writes;
}

// Starts the server as a child process, lets 32 clients store records over its socket for a few
// seconds and counts the accepted writes.
BENCH(Server) {
  const std::filesystem::path folder = std::filesystem::path(BF_BUILD_DIR) / "bench-server";
  std::filesystem::remove_all(folder);
  // The server inherits the one core that this thread runs on for the moment.
  cpu_set_t all, one;
  sched_getaffinity(0, sizeof all, &all);
  CPU_ZERO(&one);
  // Takes the first core that this thread may use; the count of chosen cores ends the loop.
  for (int core = 0; core < CPU_SETSIZE && !CPU_COUNT(&one); ++core) {
    if (CPU_ISSET(core, &all)) CPU_SET(core, &one);
  }
  sched_setaffinity(0, sizeof one, &one);
  const auto server = engine::ChildProcess::Start(BF_BUILD_DIR "/brackenfall-server", {"--data", folder});
  // A child takes over the affinity of the thread that starts it, so the mask is restored only
  // after the start. The writers come later and may use all cores.
  sched_setaffinity(0, sizeof all, &all);
  const auto line = (*server)->ReadLine(20);
  char key[100] = "";
  // The server's first line is "ready" and its key. The width 99 leaves room for the closing zero
  // in 100 bytes.
  std::sscanf(line->c_str(), "ready %99s", key);

  // Linux allows a socket path only about 108 bytes, which a deep build folder can exceed.
  const std::string socketFile = engine::ShortWayTo(folder / "server.socket");
  httplib::Client first(socketFile);
  first.set_address_family(AF_UNIX);
  const auto session = first.Post("/v2/account/authenticate/device",
                                  {{"Authorization", "Basic " + engine::Base64(std::string(key) + ":")}},
                                  R"({"id":"bench"})", "application/json");
  const std::string token = (*engine::JsonValue::Parse(session->body))["token"].ToText();

  std::atomic<int> writes = 0;
  std::vector<std::thread> writers;
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < 32; ++i) {
    writers.emplace_back([&, i] {
      httplib::Client client(socketFile);
      client.set_address_family(AF_UNIX);
      client.set_keep_alive(true);
      for (int n = 0; std::chrono::steady_clock::now() - start < std::chrono::duration<double>(kSeconds); ++n) {
        // Each writer has a record of its own, so they do not overwrite one another. The value
        // differs each time: n = 27 gives 2000 times "b" and then 27.
        const std::string body = R"({"objects":[{"collection":"PlayerData","key":"record)" + std::to_string(i) +
                                 R"(","value":")" + std::string(2000, 'a' + n % 26) + std::to_string(n) + "\"}]}";
        const auto reply = client.Put("/v2/storage", {{"Authorization", "Bearer " + token}}, body, "application/json");
        // Failed or refused requests are not counted.
        if (reply && reply->status == 200) ++writes;
      }
    });
  }
  for (std::thread& writer : writers) writer.join();
  // The plain writes run after all writers have ended, so the two do not compete for the disk.
  // 7500 writes in 3 seconds make 2500 per second.
  const double perSecond = writes / kSeconds, plain = PlainWrites(folder);
  (*server)->CloseInput();
  (*server)->Wait();
  // Only after the server has ended, as its data is in there.
  std::filesystem::remove_all(folder);
  return {{"Durable storage writes", perSecond, "/s", 2000, plain, true}};
}

}  // namespace
