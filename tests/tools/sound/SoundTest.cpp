/*
 * Runs the built sound tool on small recipes in a folder of its own and looks at its error text
 * and at the times of the files it writes. Run replaces the recipe but leaves the output folder
 * alone, so a second run in the same test finds the sounds of the first.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include <unistd.h>

#include "BuildPaths.h"

class Sound : public testing::Test {
 protected:
  Sound() { std::filesystem::create_directories(folder_); }
  ~Sound() override { std::filesystem::remove_all(folder_); }

  // What the tool complains about; empty when all is well.
  std::string Run(const std::string& recipe) {
    std::ofstream(folder_ + "/a.sound") << recipe;
    const std::string errors = folder_ + "/errors";
    const int result =
        std::system(("'" BF_BUILD_DIR "/sound' " + folder_ + "/out " + folder_ + "/a.sound 2>" + errors).c_str());
    std::ostringstream text;
    text << std::ifstream(errors).rdbuf();
    // Exit status and error text must agree: a failure has to say something, and a success has to
    // be silent.
    EXPECT_EQ(result != 0, !text.str().empty());
    return text.str();
  }
  auto Written(const std::string& name) { return std::filesystem::last_write_time(folder_ + "/out/" + name + ".ogg"); }

  const std::string folder_ = testing::TempDir() + "sound-test-" + std::to_string(getpid());
};

TEST_F(Sound, PlaysOnlyWhatChanged) {
  ASSERT_EQ(Run("sound A end=0.1\n  0 wood c4 0.1\nsound B end=0.1\n  0 tap 100 0.1\n"), "");
  // Only the pitch of B changes next, from 100 to 200, so the file of A must keep its time.
  const auto a = Written("A"), b = Written("B");
  ASSERT_EQ(Run("sound A end=0.1\n  0 wood c4 0.1\nsound B end=0.1\n  0 tap 200 0.1\n"), "");
  EXPECT_EQ(Written("A"), a);
  EXPECT_NE(Written("B"), b);
}

TEST_F(Sound, NamesTheLineOfAMistake) {
  const std::string errors =
      Run("sound A\n  0 kazoo c4 0.1\n  0 wood h4 0.1\n  section a C\n    line x harp tune \"c4:7\"\n  play a x y\n  "
          "play b x\n");
  for (const char* part : {"a.sound:2: no voice 'kazoo'", "a.sound:3: 'h4' is no pitch",
                           "a.sound:6: the tune 'x' lasts 7", "a.sound:6: no line 'y'", "a.sound:7: no section 'b'"}) {
    EXPECT_NE(errors.find(part), std::string::npos) << part << " in " << errors;
  }
}
