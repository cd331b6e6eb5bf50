/*
 * Checks facts about the device, the refusal of addresses that are neither web nor mail, the
 * clipboard, and how the program ends or restarts. The last two need child processes, since they
 * end the process they run in.
 */
#include <csignal>

#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "engine/platform/Program.h"

namespace engine {

TEST(Device, KnowsItself) {
  const Device& device = Device::Facts();
  EXPECT_THAT(device.id, testing::MatchesRegex("[0-9a-f]{32}"));
  EXPECT_EQ(device.platform, "Linux");
  EXPECT_THAT(device.system, testing::HasSubstr("Linux "));
  EXPECT_NE(device.model.find(' '), std::string::npos);
  EXPECT_GE(device.cores, 1);
  EXPECT_GT(device.memoryMb, 100);
}

TEST(Desktop, OpensOnlyWebAndMail) {
  // The scheme is compared as a whole, so "httpsx" does not pass for "https".
  for (const char* url : {"file:///etc/passwd", "/bin/sh", "javascript:alert(1)", "", "httpsx://a"}) {
    EXPECT_FALSE(Desktop::Shared().openUrl(url)) << url;
  }
  Desktop::Shared().setClipboard("ä");
  EXPECT_EQ(Desktop::Shared().clipboard(), "ä");
}

TEST(Program, ASignalAsksForTheEndOnceAndEndsTheSecondTime) {
  // The first signal merely sets the request to end; the second must kill the child, and without
  // EndAsked it is not raised.
  EXPECT_EXIT(
      {
        Program::EndOnSignals();
        std::raise(SIGHUP);
        if (Program::EndAsked()) std::raise(SIGHUP);
      },
      testing::KilledBySignal(SIGHUP), "");
}

// This very test is started anew, and then tells so by its exit code.
TEST(Program, StartsAnewWithItsArguments) {
  // In the restarted process the variable is set, and leaving here stops an endless chain of
  // restarts.
  if (std::getenv("STARTED_ANEW")) std::_Exit(7);
  EXPECT_EXIT(
      {
        setenv("STARTED_ANEW", "1", 1);
        Program::StartAnew();
      },
      testing::ExitedWithCode(7), "");
}

}  // namespace engine
