/*
 * Checks the program from the outside: its command line, its pictures, its panels by name, and how
 * it starts with whatever lies in the player's folder. Tests of that folder pass GameRun a
 * function that changes the options and writes files before the game reads them. A Folder must be
 * declared ahead of its GameRun, so that it is deleted only after the game has ended. WithNulls
 * builds the contents of such files from the description of a type, and the sleep test puts back
 * the shared hook that it replaces.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Packing.h"
#include "engine/platform/AppEvents.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Settings.h"
#include "engine/ui/BoundComponent.h"
#include "engine/ui/Layouts.h"
#include "game/Options.h"
#include "game/data/PlayerRecords.h"
#include "game/devtools/SampleScenes.h"
#include "tests/kit/GameRun.h"

TEST(Options, SayWhatIsWrong) {
  const auto good = Options::Parse({"--headless", "--seconds", "2.5", "--seed", "7", "--developer"});
  ASSERT_TRUE(good);
  EXPECT_TRUE(good->headless && good->developer);
  EXPECT_EQ(good->seconds, 2.5);
  // The messages are compared word for word. Some cases look like valid input: "nan" can be read
  // as a number, a size may not have a side of 0, and a switch that follows --data is not taken
  // for its folder.
  const std::pair<std::vector<std::string>, const char*> cases[] = {
      {{"--fast"}, "There is no switch \"--fast\". --help lists them all."},
      {{"--seconds"}, "--seconds needs N after it."},
      {{"--seconds", "long"}, "\"long\" does not fit --seconds N."},
      {{"--seconds", "nan"}, "\"nan\" does not fit --seconds N."},
      {{"--size", "1280x0"}, "\"1280x0\" does not fit --size WIDTHxHEIGHT."},
      {{"--data", "--headless"}, "--data needs DIR after it."},
      {{"--mode", "Stakes"}, "--mode is for developers: it needs --developer beside it."},
      {{"--view", "X"}, "--view needs --picture FILE.png to draw to."},
  };
  for (const auto& [words, error] : cases) EXPECT_EQ(Options::Parse(words).Error(), error);
}

TEST(GameRun, DrawsTheSamePictureTwice) {
  GameRun run;
  run.Frames(3);
  // No frame runs between the two pictures, so any difference would come from the drawing itself.
  engine::Layouts::Make("NewConfirmPanel")->Get<engine::BoundComponent>()->Unfold();
  const engine::Picture picture = run.TakePicture();
  EXPECT_EQ(picture.width, 1080);
  EXPECT_EQ(picture, run.TakePicture());
}

// A player's folder with something in it; gone when the game has ended.
struct Folder {
  // The process number in the name keeps test runs at the same time out of each other's folders.
  explicit Folder(const std::string& name)
      : path((std::filesystem::temp_directory_path() / (name + std::to_string(getpid()))).string()) {
    std::filesystem::create_directories(path);
  }
  ~Folder() {
    std::error_code error;
    // The form with an error code doesn't throw; an exception that leaves a destructor would end
    // the whole program.
    std::filesystem::remove_all(path, error);
  }
  const std::string path;
};

TEST(GameRun, TellsThePlayerOfDamagedFiles) {
  const Folder folder("brackenfall-damaged-");
  GameRun run([&](Options& options) {
    options.data = folder.path;
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before the game opens it.
    std::ofstream(options.data + "/settings.json") << "{broken";
  });
  run.Play();
  EXPECT_NE(run.Text("NoticePanel/Card/Text").find("settings.json.damaged"), std::string::npos);
  run.Tap("NoticePanel/Card");
  EXPECT_FALSE(run.Shows("NoticePanel/Card"));
  // The next start finds a sound file.
  run.Restart();
  EXPECT_FALSE(run.Shows("NoticePanel/Card"));
}

// Whatever follows from the player's absence follows from the computer's sleep; above all the time is asked for anew.
TEST(GameRun, IsToldWhenTheComputerHasSlept) {
  GameRun run;
  std::vector<double> heard;
  auto& back = engine::AppEvents::Shared().back;
  const auto token = back.Add([&](double seconds) { heard.push_back(seconds); });
  // The real function is kept to be put back at the end, because the desktop object is shared with
  // the tests that follow.
  const auto slept = std::exchange(engine::Desktop::Shared().slept, [] { return 100.; });
  run.Frames(2);
  // Going from the computer's real figure to 100 may itself look like a sleep. What was heard of
  // that is dropped, so only the step from 100 to 3700 counts, which makes 3600.
  heard.clear();
  engine::Desktop::Shared().slept = [] { return 3700.; };
  run.Frames(2);
  EXPECT_THAT(heard, testing::ElementsAre(3600));
  engine::Desktop::Shared().slept = slept;
  // The listener refers to a local vector and must not outlive the test.
  back.Remove(token);
}

// A text for a value of this type that has a null wherever one can stand.
std::string WithNulls(const engine::JsonType& type) {
  switch (type.kind) {
    case engine::JsonType::Record: {
      const auto& record = *static_cast<const engine::JsonRecord*>(type.details);
      std::string text = "{\"ver\":\"1.0\"";
      for (std::size_t i = 0; i < record.count; ++i) {
        const engine::JsonField& field = record.fields[i];
        if (field.key != "ver") {
          text += ",\"" + std::string(field.key) + "\":" + (field.type ? WithNulls(*field.type) : "null");
        }
      }
      return text + "}";
    }
    case engine::JsonType::List:
      // The null stands beside a filled element, so both the gap and the nulls inside an element
      // get read: a list of numbers gives [null,null].
      return "[null," + WithNulls(*static_cast<const engine::JsonList*>(type.details)->element) + "]";
    case engine::JsonType::Map:
      return "{\"1\":null,\"2\":" + WithNulls(*static_cast<const engine::JsonMap*>(type.details)->value) + "}";
    case engine::JsonType::Maybe:
      // A plain null here would hide what is inside, so the inner value is written out with its
      // own nulls.
      return WithNulls(*static_cast<const engine::JsonMaybe*>(type.details)->value);
    default:
      return "null";
  }
}

TEST(GameRun, StartsWithRecordsFullOfNulls) {
  const Folder folder("brackenfall-nulls-");
  GameRun run([&](Options& options) {
    options.data = folder.path;
    std::filesystem::create_directories(options.data + "/SaveInfo");
    std::filesystem::create_directories(options.data + "/NakamaLocal_device");
#define WRITE(Type, field)                                                                                  \
  std::ofstream(options.data + "/SaveInfo/DataModule." #Type ".txt") << WithNulls(DataModule::Type::kJson); \
  std::ofstream(options.data + "/NakamaLocal_device/" #Type ".data")                                        \
      << engine::Base64(WithNulls(DataModule::Type::kJson));
    PLAYER_RECORDS(WRITE)
#undef WRITE
  });
  run.Play();
  EXPECT_FALSE(run.Shows("NoticePanel/Card")) << "all of them can be read";
  EXPECT_TRUE(run.Shows("NewMainReadyPanel/PvP/StartBtn"));
}

TEST(GameRun, LeavesTheFilesOfARunningGameAlone) {
  const std::string folder =
      std::filesystem::temp_directory_path() / ("brackenfall-second-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  std::ofstream(folder + "/settings.json") << "{\"volume\":7}";
  std::ofstream(folder + "/brackenfall.log") << "the first one's";
  // A flock belongs to the opened file and not to the process, so this second opening holds off
  // the game just as another running program would.
  const int other = open((folder + "/lock").c_str(), O_RDWR | O_CREAT, 0600);
  ASSERT_EQ(flock(other, LOCK_EX), 0);
  {
    // The inner block ends the game before the files are read back, so anything it saves on its
    // way out would be noticed too.
    GameRun run([&](Options& options) { options.data = folder; });
    EXPECT_EQ(engine::Settings::Shared().GetInt("volume"), 7);
    // The changed value may live in memory only, as the file belongs to the game that holds the
    // lock.
    engine::Settings::Shared().SetInt("volume", 8);
  }
  close(other);
  const auto read = [&](const char* name) {
    std::string line;
    std::getline(std::ifstream(folder + name), line);
    return line;
  };
  EXPECT_EQ(read("/settings.json"), "{\"volume\":7}");
  EXPECT_EQ(read("/brackenfall.log"), "the first one's");
  std::filesystem::remove_all(folder);
}

TEST(GameRun, ShowsAnyPanelWithItsArguments) {
  GameRun run;
  const std::string view = R"(ConfirmPanel["Really?", "There is no way back.", "Yes", false])";
  ASSERT_TRUE(GameModule::SampleScenes::Has(view));
  // A view needs a known panel and a list of arguments after it; the name alone is refused, and so
  // is an unknown name with arguments.
  EXPECT_FALSE(GameModule::SampleScenes::Has("ConfirmPanel") || GameModule::SampleScenes::Has("Nothing[1]"));
  ASSERT_TRUE(GameModule::SampleScenes::Show(view, {}));
  EXPECT_EQ(run.Text("ConfirmPanel/PopUp/TxtTitle"), "Really?");
}
