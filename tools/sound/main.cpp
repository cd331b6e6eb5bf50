// Plays the recipes of content/sound into files: sound OUT RECIPES...
// A sound whose recipe did not change is left alone. See docs/content.md.

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <iostream>
#include <thread>

#include "tools/Files.h"
#include "tools/sound/Ogg.h"
#include "tools/sound/Score.h"

int main(int count, char** words) {
  // Change it whenever the same recipe gives another sound.
  constexpr std::string_view kVersion = "2";
  if (count < 3) {
    std::cerr << "sound OUT RECIPES...\n";
    return 2;
  }
  const std::string out = words[1];
  std::filesystem::create_directories(out);
  std::vector<std::string> problems;
  std::vector<sound::Score> scores;
  for (int i = 2; i < count; ++i) {
    for (sound::Score& score : sound::ReadScores(words[i], tools::ReadFile(words[i]), problems)) {
      scores.push_back(std::move(score));
    }
  }
  for (const std::string& problem : problems) std::cerr << problem << "\n";
  if (!problems.empty()) return 1;
  // The longest first, so that nobody waits for them at the end.
  std::sort(scores.begin(), scores.end(), [](const auto& a, const auto& b) { return a.loop > b.loop; });
  std::atomic<std::size_t> next = 0;
  std::atomic<bool> good = true;
  const auto work = [&] {
    for (std::size_t i = next++; i < scores.size(); i = next++) {
      const std::string file = out + "/" + scores[i].name + ".ogg", stamp = out + "/." + scores[i].name;
      const std::string hash = tools::HexOf(tools::Hash(scores[i].text, tools::Hash(kVersion)));
      if (tools::ReadFile(stamp) == hash && std::filesystem::exists(file)) continue;
      const std::string ogg = sound::ToOgg(sound::Perform(scores[i]), scores[i].loop > 0 ? 0.3 : 0.2);
      if (ogg.empty() || !tools::WriteIfChanged(file, ogg) || !tools::WriteIfChanged(stamp, hash)) {
        std::cerr << file << ": could not be written\n";
        good = false;
      }
    }
  };
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 8u); ++i) threads.emplace_back(work);
  for (std::thread& thread : threads) thread.join();
  return good ? 0 : 1;
}
