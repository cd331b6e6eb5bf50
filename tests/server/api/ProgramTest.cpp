// The server as the game runs it: a program at the other end of two pipes.
#include <BuildPaths.h>

#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"
#include "engine/platform/ChildProcess.h"
#include "tests/kit/ServerClient.h"

namespace {

using engine::JsonValue;

class Program {
 public:
  explicit Program(const std::string& folder)
      : process(*engine::ChildProcess::Start(BF_BUILD_DIR "/brackenfall-server", {"--data", folder})) {}
  // Whoever takes the folder away afterwards meets nobody who still tidies up there.
  ~Program() {
    process->CloseInput();
    process->Wait();
  }

  // Blocks until the server has said that it is ready, or has ended.
  bool Ready() {
    const auto line = process->ReadLine(20);
    char key[100], file[1000];
    if (!line || std::sscanf(line->c_str(), "ready %99s %999s", key, file) != 2) return false;
    socketFile = file;
    const httplib::Headers headers{{"Authorization", "Basic " + engine::Base64(std::string(key) + ":")}};
    const auto session =
        kit::ServerClient(socketFile)
            .Post("/v2/account/authenticate/device", headers, R"({"id":"device"})", "application/json");
    token_ = (*JsonValue::Parse(session->body))["token"].ToText();
    return true;
  }

  // The answer's body, empty without one.
  std::string Send(httplib::Client& client, const std::string& method, const std::string& body) {
    httplib::Request request;
    request.method = method;
    request.path = "/v2/storage";
    request.headers = {{"Authorization", "Bearer " + token_}};
    request.body = body;
    const auto result = client.send(request);
    return result && result->status == 200 ? result->body : "";
  }

  std::unique_ptr<engine::ChildProcess> process;
  std::string socketFile;

 private:
  std::string token_;
};

struct Folder {
  Folder() : path(std::filesystem::temp_directory_path() / ("server-program-" + std::to_string(getpid()))) {
    std::filesystem::remove_all(path);
  }
  ~Folder() { std::filesystem::remove_all(path); }
  std::filesystem::path path;
};

TEST(ServerProgram, EndsWithItsGameAndHandsTheFolderOn) {
  const Folder folder;
  // Longer than the path of a socket may be.
  const std::string deep = folder.path / std::string(120, 'x');
  Program first(deep);
  ASSERT_TRUE(first.Ready());
  struct stat rights {};
  ASSERT_EQ(stat(first.socketFile.c_str(), &rights), 0);
  EXPECT_EQ(rights.st_mode & 0777, 0600u);
  Program second(deep);
  // Where the file can't be made, another one serves, closed to others too.
  std::filesystem::create_directories(folder.path / "other" / "server.socket");
  Program third(folder.path / "other");
  ASSERT_TRUE(third.Ready());
  const std::string standIn = std::filesystem::path(third.socketFile).parent_path();
  ASSERT_EQ(stat(standIn.c_str(), &rights), 0);
  EXPECT_EQ(rights.st_mode & 0777, 0700u);
  third.process->CloseInput();
  third.process->Wait();
  EXPECT_FALSE(std::filesystem::exists(standIn));
  std::thread game([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    first.process->CloseInput();
  });
  EXPECT_TRUE(second.Ready());
  game.join();
  EXPECT_EQ(first.process->Wait(), 0);
}

// Others may write beside the folder, and lead it elsewhere.
TEST(ServerProgram, WritesNothingWhereALinkOfOthersLeads) {
  const Folder folder;
  std::filesystem::create_directories(folder.path / "foreign");
  std::filesystem::create_directories(folder.path / "file");
  std::ofstream(folder.path / "foreign/server.db");
  std::filesystem::create_symlink(folder.path / "foreign/server.db", folder.path / "file/server.db");
  EXPECT_FALSE(Program(folder.path / "file").Ready());
  std::filesystem::create_directory_symlink(folder.path / "foreign", folder.path / "link");
  // Only root can make somebody else's link.
  constexpr uid_t kNobody = 65534;
  if (lchown((folder.path / "link").c_str(), kNobody, kNobody) == 0) {
    EXPECT_FALSE(Program(folder.path / "link").Ready());
  }
  EXPECT_EQ(std::filesystem::file_size(folder.path / "foreign/server.db"), 0u);
}

// What was acknowledged is there after any kill. BF_KILLS sets how often it is tried.
TEST(ServerProgram, KillsLoseNothingThatWasAcknowledged) {
  const Folder folder;
  const char* asked = std::getenv("BF_KILLS");
  constexpr int writers = 4;
  std::array<int, writers> acknowledged{};
  for (int kills = asked ? std::atoi(asked) : 20; kills > 0; --kills) {
    Program server(folder.path);
    ASSERT_TRUE(server.Ready());
    {
      kit::ServerClient client(server.socketFile);
      for (int i = 0; i < writers && acknowledged[i]; ++i) {
        const auto found = JsonValue::Parse(
            server.Send(client, "POST", R"({"object_ids":[{"collection":"c","key":")" + std::to_string(i) + "\"}]}"));
        ASSERT_TRUE(found);
        // A write whose answer was lost may have been kept as well.
        EXPECT_GE((*found)["objects"][0]["value"].ToInt(), acknowledged[i]);
      }
    }
    std::vector<std::thread> threads;
    for (int i = 0; i < writers; ++i) {
      threads.emplace_back([&, i] {
        kit::ServerClient client(server.socketFile);
        client.set_keep_alive(true);
        for (int value = acknowledged[i] + 1;; ++value) {
          const std::string body = R"({"objects":[{"collection":"c","key":")" + std::to_string(i) + R"(","value":")" +
                                   std::to_string(value) + "\"}]}";
          if (server.Send(client, "PUT", body).empty()) return;
          acknowledged[i] = value;
        }
      });
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(10 + kills * 7 % 40));
    server.process->Kill();
    for (std::thread& thread : threads) thread.join();
  }
  EXPECT_GT(acknowledged[0], 0);
}

}  // namespace
