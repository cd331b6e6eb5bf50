/*
 * Searches the source tree for lambdas that capture something, return a Task and wait inside. It
 * works on plain text: from each "Task<" it goes back over the arrow, a mutable and the parameters
 * to the closing bracket of the captures, with Partner jumping over nested brackets. The test
 * first tries the search on a small sample with known hits and then runs it over the sources.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "BuildPaths.h"

namespace {

// The place of the bracket that belongs to the one at `at`, forwards or backwards.
std::size_t Partner(const std::string& text, std::size_t at) {
  constexpr std::string_view kOpen = "([{", kClose = ")]}";
  const bool forwards = kOpen.find(text[at]) != kOpen.npos;
  const char own = text[at], other = forwards ? kClose[kOpen.find(own)] : kOpen[kClose.find(own)];
  int depth = 0;
  // Going back past the start wraps the index round to the largest value, so the one comparison
  // with the size ends the loop in both directions.
  for (; at < text.size(); forwards ? ++at : --at) {
    if (text[at] == own) ++depth;
    if (text[at] == other && --depth == 0) break;
  }
  return at;
}

// Lines with a lambda that waits and has captures: they are gone before the first wait is over.
std::vector<int> CapturingCoroutines(const std::string& text) {
  std::vector<int> lines;
  constexpr std::string_view kReturns = "Task<";
  for (std::size_t at = 0; (at = text.find(kReturns, at)) != text.npos; at += kReturns.size()) {
    const std::size_t arrow = text.rfind("->", at);
    // The second argument is a set of characters, not a word. Anything else between the arrow and
    // Task means that the arrow belongs to something further up.
    if (arrow == text.npos || text.find_first_not_of(" \n->engine::", arrow) < at) continue;
    std::size_t before = text.find_last_not_of(" \n", arrow - 1);
    const std::size_t body = text.find('{', at);
    // Without a co_await the lambda merely hands on a task made elsewhere and is no coroutine
    // itself.
    if (body == text.npos || text.substr(body, Partner(text, body) - body).find("co_await") == text.npos) continue;
    // Here before stands on the last letter, so the seven letters of mutable begin six further
    // back.
    if (text.compare(before - 6, 7, "mutable") == 0) before = text.find_last_not_of(" \n", before - 7);
    // The parameters may be left out, as in [&] -> Task<>.
    if (text[before] == ')') before = text.find_last_not_of(" \n", Partner(text, before) - 1);
    // A bracket that closes right after it opens captures nothing.
    if (text[before] != ']' || text[before - 1] == '[') continue;
    lines.push_back(1 + static_cast<int>(std::count(text.begin(), text.begin() + static_cast<long>(before), '\n')));
  }
  return lines;
}

TEST(Coroutines, AreNoLambdasWithCaptures) {
  EXPECT_EQ(CapturingCoroutines("f([] (Ref<A> a) -> Task<> { co_await a; });\n"
                                "f([a](int b) { return g(a); }, [a]() -> engine::Task<> { return g(a); });\n"
                                "f([a](int (*b)())\n mutable -> engine::Task<int> { if (b) { co_await b(); } });\n"
                                "f([&] -> Task<> { co_await a; });\nengine::Task<> f() { co_await g[a](); }\n"),
            std::vector({3, 5}));
  for (const std::string root : {"engine", "game", "server", "tests", "benches"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(BF_SOURCE_DIR "/" + root)) {
      const auto ending = entry.path().extension();
      // The sample above would be found as a fault in this very source, hence the exception by
      // name.
      if ((ending != ".h" && ending != ".cpp") || entry.path().filename() == "CoroutinesTest.cpp") continue;
      std::ifstream file(entry.path());
      const std::string text(std::istreambuf_iterator<char>(file), {});
      for (const int line : CapturingCoroutines(text)) {
        ADD_FAILURE() << entry.path().string() << ":" << line
                      << ": the captures of this lambda are gone before its first wait is over; give it parameters";
      }
    }
  }
}

}  // namespace
