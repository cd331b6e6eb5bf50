/*
 * Runs the file storage and the settings on real temporary folders and brings about failures with
 * means of the system: a size limit, directories that stand where files should go, a held lock and
 * planted links. The storage and the notices are shared by the whole process, so the fixture gives
 * each of its tests a fresh folder, clears old notices and finishes waiting writes before it
 * deletes the folder. What Files::Read answers may be newer than the disk, so some tests look at
 * the disk directly. The last test starts a second process to see what outlives a program.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace engine {

namespace {

// Shared ground of the storage tests. Log lines are swallowed because failures are provoked on
// purpose, and the handler is taken away again at the end.
class StorageTest : public testing::Test {
 protected:
  StorageTest() {
    char folder[] = "/tmp/brackenfall-storage-XXXXXX";
    root_ = mkdtemp(folder);
    // Two levels of the path don't exist yet, and one has a blank in its name, so SetFolder has to
    // create the whole path.
    EXPECT_TRUE(Files::SetFolder(root_ + "/a missing/folder"));
    Log::SetHandler([](LogLevel, std::string_view, std::string_view) {});
    Notices::Take();
  }
  ~StorageTest() override {
    // Queued writes must be over before the folder goes; a later one would find its folder gone or
    // leave files behind.
    Files::Finish();
    std::filesystem::remove_all(root_);
    Log::SetHandler({});
  }
  std::string root_;
};

}  // namespace

TEST_F(StorageTest, KeepsFilesWhole) {
  EXPECT_FALSE(Files::Read("records/core.json"));
  // Opening a pipe for reading normally blocks until somebody opens it for writing. If Read did
  // that, the test would hang here instead of failing.
  ASSERT_EQ(mkfifo(Files::Path("pipe").c_str(), 0600), 0);
  EXPECT_FALSE(Files::Read("pipe")) << "nobody writes into it";
  ASSERT_TRUE(Files::Write("records/core.json", "old"));
  struct stat facts {};
  ASSERT_EQ(stat(Files::Path("records/core.json").c_str(), &facts), 0);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);

  // A file that may not grow stands for a full disk.
  std::signal(SIGXFSZ, SIG_IGN);
  // Only the soft limit falls to 1000 bytes; the hard one stays, so that the process may raise the
  // soft one again below. Exceeding it raises SIGXFSZ, which would kill the program if it were not
  // ignored; ignored, the write fails with "File too large".
  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  const rlimit small{1000, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  const Result<> failed = Files::Write("records/core.json", std::string(5000, 'x'));
  for (const char* file : {"records/core.json", "records/shop.json"}) Files::WriteSoon(file, std::string(5000, 'y'));
  // The queued writes have to be tried while the limit still holds, hence before it is lifted.
  Files::Finish();
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_THAT(failed.Error(), testing::HasSubstr("records/core.json: File too large"));
  EXPECT_THAT(Notices::Take(), testing::ElementsAre(testing::HasSubstr("json: File too large"))) << "once for all";
  // Neither the direct nor the queued failure touched the old content, and a lone queued write
  // that failed is given up: Read answers "old" again. The listing shows that no half-written file
  // stays either.
  EXPECT_EQ(*Files::Read("records/core.json"), "old");
  EXPECT_THAT(Files::List("records"), testing::ElementsAre("core.json"));
}

TEST_F(StorageTest, WhatBelongsTogetherIsWrittenAsAWhole) {
  // What is queued while a Together lives forms one group; it closes as the lambda returns.
  const auto write = [](const std::string& card, const std::string& coins) {
    const Files::Together together;
    Files::WriteSoon("card", card);
    Files::WriteSoon("coins", coins);
  };
  write("none", "100");
  Files::Finish();
  // Reads past Files, since Files::Read also answers with content that still waits to be written.
  // A file that doesn't exist yields nothing.
  const auto onDisk = [](const std::string& name) {
    std::ifstream file(Files::Path(name));
    return std::string(std::istreambuf_iterator<char>(file), {});
  };
  // One of them can't be written.
  const std::string obstacle = Files::Path("coins.new");
  // New content is first written under the name with ".new" and then takes its place. A directory
  // under that name makes this fail for "coins", and therefore for the whole group.
  std::filesystem::create_directory(obstacle);
  write("bought", "0");
  Files::WriteAfter("copy", std::make_shared<const std::string>("of the card"));
  EXPECT_FALSE(Files::Finish());
  // Unlike a lone write, a failed group is kept: Read answers with the new pair while the disk
  // still has the old one.
  EXPECT_EQ(*Files::Read("card") + *Files::Read("coins"), "bought0");
  // A later content for the other still belongs to it; whatever else is saved doesn't.
  Files::WriteSoon("card", "sold");
  Files::WriteSoon("volume", "7");
  EXPECT_FALSE(Files::Finish());
  // A direct write to a member of a waiting group is refused and its content dropped; further down
  // "sold" reaches the disk, not "given away".
  EXPECT_FALSE(Files::Write("card", "given away"));
  // Card "none", coins "100", no copy yet because it waits for the group, and volume "7", which
  // was queued outside of it.
  EXPECT_EQ(onDisk("card") + onDisk("coins") + onDisk("copy") + onDisk("volume"), "none1007");
  EXPECT_THAT(Notices::Take(), testing::ElementsAre(testing::HasSubstr("coins"))) << "once";
  std::filesystem::remove(obstacle);
  EXPECT_TRUE(Files::Finish());
  EXPECT_EQ(onDisk("card") + onDisk("coins") + onDisk("copy"), "sold0of the card");

  // Who deletes a file is owed nothing.
  std::filesystem::create_directory(obstacle);
  write("bought", "0");
  EXPECT_FALSE(Files::Finish());
  // Deleting a member takes it out of the group, so the later Finish writes the coins without
  // bringing the card back.
  EXPECT_TRUE(Files::Delete("card"));
  std::filesystem::remove(obstacle);
  EXPECT_TRUE(Files::Finish());
  EXPECT_FALSE(Files::Exists("card"));
  write("none", "100");
  EXPECT_TRUE(Files::Finish());

  // Killed when the first had taken its place and the second had not.
  ASSERT_TRUE(Files::Write("card", "bought"));
  ASSERT_TRUE(Files::Write("coins.new", "0"));
  ASSERT_TRUE(Files::Write("together.list", "card\ncoins\n"));
  // Another program that is still at it is left alone.
  const int other = ::open(Files::Path("lock").c_str(), O_RDWR | O_CREAT, 0600);
  ASSERT_EQ(::flock(other, LOCK_EX), 0);
  EXPECT_FALSE(Files::Claim());
  EXPECT_EQ(*Files::Read("coins"), "100");
  ::close(other);
  EXPECT_TRUE(Files::Claim());
  EXPECT_EQ(*Files::Read("card") + *Files::Read("coins"), "bought0");
  EXPECT_FALSE(Files::Exists("together.list"));

  // One of them still can't take its place. What is saved meanwhile outlives that the game starts anew.
  ASSERT_TRUE(Files::Delete("card"));
  ASSERT_TRUE(Files::Write("card.new", "sold"));
  ASSERT_TRUE(Files::Write("together.list", "card\n"));
  // A directory that isn't empty can't be replaced by a file, so moving "card.new" fails until it
  // is removed below. Claim succeeds nevertheless and Read answers with the waiting content.
  std::filesystem::create_directories(Files::Path("card/in the way"));
  EXPECT_TRUE(Files::Claim());
  EXPECT_EQ(*Files::Read("card"), "sold");
  write("bought again", "7");
  EXPECT_FALSE(Files::Finish());
  EXPECT_TRUE(Files::Claim());
  EXPECT_EQ(*Files::Read("card"), "bought again");
  std::filesystem::remove_all(Files::Path("card"));
  EXPECT_TRUE(Files::Finish());
  EXPECT_EQ(onDisk("card") + onDisk("coins"), "bought again7");

  // A list that can't be read is in nobody's way.
  std::filesystem::create_directory(Files::Path("together.list"));
  EXPECT_TRUE(Files::Claim());
  write("none", "100");
  EXPECT_TRUE(Files::Finish());
}

TEST_F(StorageTest, TheFolderIsClosedToOthers) {
  const auto mode = [] {
    struct stat facts {};
    return stat(Files::Folder().c_str(), &facts) == 0 ? facts.st_mode & 0777 : 0;
  };
  EXPECT_EQ(mode(), 0700u);
  // The mode is opened to 0755 before each call. A folder that is not the game's own keeps it; its
  // own is closed to 0700.
  for (const auto& [isOwn, expected] : {std::pair(false, 0755u), {true, 0700u}}) {
    ::chmod(Files::Folder().c_str(), 0755);
    ASSERT_TRUE(Files::SetFolder(Files::Folder(), isOwn));
    EXPECT_EQ(mode(), expected);
  }
}

// As in /tmp, where somebody else may have left a link under a name that the game uses.
TEST_F(StorageTest, LinksOfOthersAreNotFollowed) {
  const std::string precious = root_ + "/precious", folder = Files::Folder();
  std::ofstream(precious) << "whole";
  // Makes a link and gives the link itself, not its target, to another user. Only root may do so,
  // hence the result decides whether the test can run.
  const auto plant = [&](const std::string& name, const std::string& target) {
    std::filesystem::create_symlink(target, folder + "/" + name);
    return ::lchown((folder + "/" + name).c_str(), 12345, 12345) == 0;
  };
  if (!plant("log", precious)) GTEST_SKIP() << "only root can play somebody else";
  // Three ways to be led astray: the file itself, the name under which new content is prepared,
  // and a folder on the way. The first two are replaced and the write succeeds; the third makes it
  // fail, as it would end in root_.
  plant("card", precious);
  plant("coins.new", precious);
  plant("records", root_);
  EXPECT_TRUE(engine::Log::OpenFile(folder + "/log"));
  EXPECT_TRUE(Files::Write("card", "bought"));
  EXPECT_TRUE(Files::Write("coins", "5"));
  EXPECT_FALSE(Files::Write("records/precious", "gone"));
  EXPECT_EQ(*Files::Read(precious), "whole");
  EXPECT_EQ(*Files::Read("card") + *Files::Read("coins"), "bought5");
  // The player's own links are.
  std::filesystem::create_symlink(precious, folder + "/mine");
  EXPECT_TRUE(Files::Write("mine", "newer"));
  EXPECT_EQ(*Files::Read(precious), "newer");
}

TEST_F(StorageTest, WritesLaterWhatIsReadNow) {
  for (int i = 0; i < 50; ++i) {
    Files::WriteSoon("a", std::to_string(i));
    // Whether the write has happened yet or not, Read has to give the newest content.
    ASSERT_EQ(*Files::Read("a"), std::to_string(i));
  }
  Files::WriteSoon("b", "gone");
  EXPECT_TRUE(Files::Delete("b"));
  // Deleting what is already gone counts as success.
  EXPECT_TRUE(Files::Delete("b"));
  EXPECT_THAT(Files::List(""), testing::ElementsAre("a"));
  EXPECT_EQ(*Files::Read("a"), "49");
}

TEST_F(StorageTest, RemembersSettings) {
  {
    Settings settings;
    settings.Open("settings.json");
    settings.SetInt("volume", 7);
    settings.SetText("name", "Ä\n");
    settings.SetText("gone", "x");
    settings.Delete("gone");
  }
  Settings settings;
  settings.Open("settings.json");
  EXPECT_EQ(settings.GetInt("volume", 1), 7);
  EXPECT_EQ(settings.GetText("name"), "Ä\n");
  EXPECT_FALSE(settings.Has("gone"));
  // A value of another kind counts as missing, so the default 3 comes back.
  EXPECT_EQ(settings.GetInt("name", 3), 3);

  // One text breaks off, the other is valid JSON but no object. Both make the settings start
  // empty, even in an object that held values before, and the damaged file is kept under a name
  // not yet taken, the second with a 2 at its end.
  for (const char* damaged : {"{\"volume\":", "[1]"}) {
    ASSERT_TRUE(Files::Write("settings.json", damaged));
    settings.Open("settings.json");
    EXPECT_EQ(settings.GetInt("volume", 1), 1);
    EXPECT_THAT(Notices::Take(),
                testing::ElementsAre(testing::HasSubstr("settings.json, kept as settings.json.damaged")));
  }
  EXPECT_EQ(*Files::Read("settings.json.damaged2"), "[1]");
}

// The test is run once more in a program of its own, in the same folder.
TEST(Settings, AreSavedAtTheProgramsEnd) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  constexpr const char* kFolder = "SETTINGS_FOLDER";
  char made[] = "/tmp/brackenfall-settings-XXXXXX";
  // The child process runs this test from its beginning. It inherits the variable and so takes the
  // parent's folder instead of making another.
  if (!std::getenv(kFolder)) setenv(kFolder, mkdtemp(made), 1);
  ASSERT_TRUE(Files::SetFolder(std::getenv(kFolder)));
  EXPECT_EXIT(
      {
        Settings::Shared().Open("settings.json");
        Settings::Shared().SetInt("level", 7);
        // As after a session: much has been written.
        (void)JsonValue("a save").Write();
        std::exit(0);
      },
      testing::ExitedWithCode(0), "");
  // The child's memory is gone, so the 7 can only come from the file written as it exited.
  Settings settings;
  settings.Open("settings.json");
  EXPECT_EQ(settings.GetInt("level"), 7);
  std::filesystem::remove_all(std::getenv(kFolder));
}

}  // namespace engine
