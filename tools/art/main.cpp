// Draws the pictures of content/art. See docs/content.md.
//   art import PACK set=icons.json...            packs the installed icon sets
//   art draw OUT CACHE PACK KEYS RECIPES...      writes the atlases and the catalogue of keys
//   art sheet PNG OUT [word...]                  shows all pictures whose names hold a word, by name

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <sstream>
#include <thread>

#include "tools/art/Atlas.h"
#include "tools/art/Files.h"
#include "tools/art/Sheet.h"

namespace art {
namespace {

// Change it whenever the same SVG text gives other pixels.
constexpr std::string_view kDrawingVersion = "1";

int Import(const std::vector<std::string>& arguments) {
  std::string pack;
  for (std::size_t i = 1; i < arguments.size(); ++i) {
    const std::size_t equals = arguments[i].find('=');
    const std::string problem = Icons::Import(arguments[i].substr(equals + 1), arguments[i].substr(0, equals), pack);
    if (!problem.empty()) {
      std::cerr << problem << "\n";
      return 1;
    }
  }
  return WriteFile(arguments[0], pack) ? 0 : 1;
}

// Draws what the cache does not hold yet, on several cores.
void Paint(std::vector<Drawn>& pictures, const std::string& cache, std::vector<Problem>& problems) {
  std::atomic<std::size_t> next = 0;
  std::vector<std::string> failures(pictures.size());
  const auto work = [&] {
    for (std::size_t i = next++; i < pictures.size(); i = next++) {
      Drawn& drawn = pictures[i];
      const std::string file = cache + "/" + HexOf(drawn.hash);
      drawn.pixels = Unpack(ReadFile(file));
      if (drawn.pixels.width == 0) {
        drawn.pixels = DrawSvg(drawn.picture.svg, drawn.picture.width, drawn.picture.height, failures[i]);
        if (drawn.pixels.width > 0) {
          WriteFile(file, Pack(drawn.pixels));
        }
      }
    }
  };
  std::vector<std::thread> threads;
  const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
  for (unsigned i = 0; i < count; ++i) {
    threads.emplace_back(work);
  }
  for (std::thread& thread : threads) {
    thread.join();
  }
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    if (!failures[i].empty()) {
      problems.push_back({pictures[i].picture.name, failures[i]});
    }
  }
}

int Draw(const std::vector<std::string>& arguments) {
  const std::string &out = arguments[0], &cache = arguments[1];
  std::filesystem::create_directories(out);
  std::filesystem::create_directories(cache);
  const Icons icons(arguments[2]);
  Recipes recipes(icons);
  for (std::size_t i = 4; i < arguments.size(); ++i) {
    recipes.Read(arguments[i], ReadFile(arguments[i]));
  }

  std::map<std::string, std::vector<Drawn>> atlases;
  std::set<std::string> seen;
  std::vector<Problem> problems;
  const auto add = [&](const std::string& name, const std::string& place) {
    if (!seen.insert(name).second) {
      return;
    }
    if (std::optional<Picture> picture = recipes.Draw(name)) {
      const std::uint64_t hash = Hash(picture->svg, Hash(kDrawingVersion));
      const std::string atlas = picture->atlas;
      atlases[atlas].push_back({std::move(*picture), hash, {}});
    } else {
      problems.push_back({place, "no recipe draws '" + name + "'"});
    }
  };
  for (const std::string& name : recipes.Named()) {
    add(name, "content/art");
  }

  // An atlas whose stamp lists the same pictures is left alone.
  for (auto& [name, pictures] : atlases) {
    std::ostringstream stamp;
    stamp << kDrawingVersion << "\n";
    for (const Drawn& each : pictures) {
      const Picture& p = each.picture;
      stamp << p.name << " " << HexOf(each.hash) << " " << p.width << " " << p.height;
      for (const int border : p.border) {
        stamp << " " << border;
      }
      stamp << " " << p.pivot[0] << " " << p.pivot[1] << "\n";
    }
    const std::string stampFile = cache + "/" + name + ".stamp";
    if (ReadFile(stampFile) == stamp.str() && std::filesystem::exists(out + "/" + name + ".atlas")) {
      continue;
    }
    Paint(pictures, cache, problems);
    std::vector<Drawn*> all;
    for (Drawn& each : pictures) {
      if (each.pixels.width > 0) {
        all.push_back(&each);
      }
    }
    if (WriteAtlas(out, name, all).empty() || !WriteFile(stampFile, stamp.str())) {
      std::cerr << "The atlas " << name << " could not be written.\n";
      return 1;
    }
  }
  problems.insert(problems.begin(), recipes.Problems().begin(), recipes.Problems().end());
  for (const Problem& problem : problems) {
    std::cerr << problem.place << ": " << problem.text << "\n";
  }
  return problems.empty() ? 0 : 1;
}

}  // namespace
}  // namespace art

int main(int count, char** words) {
  const std::string command = count > 1 ? words[1] : "";
  const std::vector<std::string> arguments(words + std::min(count, 2), words + count);
  if (command == "import" && arguments.size() >= 2) {
    return art::Import(arguments);
  }
  if (command == "draw" && arguments.size() >= 5) {
    return art::Draw(arguments);
  }
  if (command == "sheet" && arguments.size() >= 2) {
    return art::Sheet(arguments[0], arguments[1], {arguments.begin() + 2, arguments.end()});
  }
  std::cerr << "art import | draw | sheet; see the head of tools/art/main.cpp\n";
  return 2;
}
