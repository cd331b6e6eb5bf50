// Draws the pictures of content/art. See docs/content.md.
//   art import PACK set=icons.json...            packs the installed icon sets
//   art keys FILE folder...                      lists the asset keys that code, tables and layouts name
//   art draw OUT CACHE PACK KEYS RECIPES...      writes the atlases, the catalogue and what is wrong with keys
//   art tell OUT word...                         what the known keys that hold a word mean, or any whole key
//   art sheet PNG OUT [word...]                  shows all pictures whose names hold a word, by name

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <sstream>
#include <thread>

#include "engine/assets/Catalogue.h"
#include "tools/art/Atlas.h"
#include "tools/art/Files.h"
#include "tools/art/Keys.h"
#include "tools/art/Sheet.h"

namespace art {
namespace {

// Change it whenever the same SVG text gives other pixels.
constexpr std::string_view kDrawingVersion = "3";
// Raised when the same pictures come to lie on other pages.
constexpr std::string_view kPackingVersion = "2";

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
        if (drawn.pixels.width > 0) WriteFile(file, Pack(drawn.pixels));
      }
    }
  };
  std::vector<std::thread> threads;
  const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
  for (unsigned i = 0; i < count; ++i) threads.emplace_back(work);
  for (std::thread& thread : threads) thread.join();
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    if (!failures[i].empty()) problems.push_back({pictures[i].picture.name, failures[i]});
  }
}

template <class Keep>
void Sweep(const std::string& folder, const Keep& keep) {
  std::vector<std::filesystem::path> gone;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (!keep(file.path().filename().string())) gone.push_back(file.path());
  }
  for (const std::filesystem::path& file : gone) std::filesystem::remove(file);
}

int Draw(const std::vector<std::string>& arguments) {
  const std::string &out = arguments[0], &cache = arguments[1];
  std::filesystem::create_directories(out);
  std::filesystem::create_directories(cache);
  const Icons icons(arguments[2]);
  Recipes recipes(icons);
  for (std::size_t i = 4; i < arguments.size(); ++i) recipes.Read(arguments[i], ReadFile(arguments[i]));

  std::map<std::string, std::vector<Drawn>> atlases;
  std::set<std::string> seen;
  std::vector<Problem> problems;
  const auto add = [&](const std::string& name, const std::string& place) {
    if (!seen.insert(name).second) return;
    if (std::optional<Picture> picture = recipes.Draw(name)) {
      const std::uint64_t hash = Hash(picture->svg, Hash(kDrawingVersion));
      const std::string atlas = picture->atlas;
      atlases[atlas].push_back({std::move(*picture), hash, {}});
    } else {
      problems.push_back({place, "no recipe draws '" + name + "'"});
    }
  };
  for (const std::string& name : recipes.Named()) add(name, "content/art");

  // Every key that somebody names must mean something, and the pictures of sprites must be there. What is amiss is left
  // for the content check; the pictures are drawn all the same.
  std::string catalogueText = recipes.ForCatalogue();
  std::map<std::string, std::string> keys = FromText(ReadFile(arguments[3]));
  for (std::string& key : recipes.Known()) keys.emplace(std::move(key), "content/art");
  engine::Catalogue catalogue;
  std::istringstream complaints(catalogue.AddRules("content/art", catalogueText));
  for (std::string line; std::getline(complaints, line);) problems.push_back({"key rules", line});
  std::string amiss;
  for (const auto& [key, file] : keys) {
    if (key.starts_with("icon/") || key.starts_with("flat/")) {
      if (!seen.contains(key) && recipes.FindIcon(std::string_view(key).substr(5)).empty()) {
        amiss += file + ": no icon speaks of '" + key + "'; give the word its icon in words.art\n";
      }
      add(key, file);
      continue;
    }
    if (key.find('{') != std::string::npos) {
      // A text that code fills in: at least one key must come of it.
      const std::size_t open = key.find('{'), close = key.rfind('}');
      const std::string_view head = std::string_view(key).substr(0, open),
                             tail = std::string_view(key).substr(close + 1);
      if (std::none_of(keys.begin(), keys.end(), [&](const auto& other) {
            return other.first.find('{') == std::string::npos && other.first.starts_with(head) &&
                   other.first.ends_with(tail);
          })) {
        amiss += file + ": no known key comes of '" + key + "'; add a \"known\" line for it\n";
      }
      continue;
    }
    catalogueText += "known \"" + key + "\"\n";
    const engine::Asset* asset = catalogue.Find(key);
    if (!asset) {
      amiss += file + ": no rule for the asset key '" + key + "'\n";
      continue;
    }
    const std::string picture =
        asset->kind == engine::AssetKind::Sprite ? asset->source : std::string(asset->Get("picture"));
    if (!picture.empty()) add(picture, file + " (" + key + ")");
  }
  if (!WriteFile(out + "/catalogue", catalogueText) || !WriteFile(out + "/amiss", amiss)) {
    std::cerr << "The catalogue could not be written.\n";
    return 1;
  }

  // An atlas whose stamp lists the same pictures is left alone.
  for (auto& [name, pictures] : atlases) {
    std::ostringstream stamp;
    stamp << kDrawingVersion << " " << kPackingVersion << "\n";
    for (const Drawn& each : pictures) {
      const Picture& p = each.picture;
      stamp << p.name << " " << HexOf(each.hash) << " " << p.width << " " << p.height;
      for (const int border : p.border) stamp << " " << border;
      stamp << " " << p.pivot[0] << " " << p.pivot[1] << "\n";
    }
    const std::string stampFile = cache + "/" + name + ".stamp";
    if (ReadFile(stampFile) == stamp.str() && std::filesystem::exists(out + "/" + name + ".atlas")) continue;
    Paint(pictures, cache, problems);
    std::vector<Drawn*> all;
    for (Drawn& each : pictures) {
      if (each.pixels.width > 0) all.push_back(&each);
    }
    if (WriteAtlas(out, name, all).empty() || !WriteFile(stampFile, stamp.str())) {
      std::cerr << "The atlas " << name << " could not be written.\n";
      return 1;
    }
  }
  // Nothing stays of atlases and pictures that are no more.
  std::set<std::string> wanted{"keys"};
  for (const auto& [name, pictures] : atlases) {
    wanted.insert(name + ".stamp");
    for (const Drawn& each : pictures) wanted.insert(HexOf(each.hash));
  }
  Sweep(cache, [&](const std::string& file) { return wanted.contains(file); });
  Sweep(out, [&](const std::string& file) {
    const bool index = file.ends_with(".atlas"), page = file.ends_with(".png");
    return (!index && !page) || atlases.contains(file.substr(0, index ? file.rfind('.') : file.rfind('-')));
  });
  problems.insert(problems.begin(), recipes.Problems().begin(), recipes.Problems().end());
  for (const Problem& problem : problems) std::cerr << problem.place << ": " << problem.text << "\n";
  return problems.empty() ? 0 : 1;
}

int Tell(const std::string& out, const std::vector<std::string>& words) {
  const auto catalogue = engine::Catalogue::Load(out + "/catalogue");
  if (!catalogue) {
    std::cerr << catalogue.Error() << "\n";
    return 1;
  }
  std::vector<std::string> keys = (*catalogue)->Known();
  keys.insert(keys.end(), words.begin(), words.end());
  for (const std::string& key : keys) {
    const engine::Asset* asset = (*catalogue)->Find(key);
    if (!asset || std::none_of(words.begin(), words.end(),
                               [&](const std::string& word) { return key.find(word) != std::string::npos; })) {
      continue;
    }
    std::cout << key << "  " << engine::NameOf(asset->kind) << " " << asset->source;
    for (const auto& [name, value] : asset->properties) std::cout << " " << name << "=" << value;
    std::cout << "\n";
  }
  return 0;
}

}  // namespace
}  // namespace art

int main(int count, char** words) {
  const std::string command = count > 1 ? words[1] : "";
  const std::vector<std::string> arguments(words + std::min(count, 2), words + count);
  if (command == "import" && arguments.size() >= 2) return art::Import(arguments);
  if (command == "keys" && arguments.size() >= 2) {
    return art::WriteFile(arguments[0], art::ToText(art::FindKeys({arguments.begin() + 1, arguments.end()}))) ? 0 : 1;
  }
  if (command == "draw" && arguments.size() >= 5) return art::Draw(arguments);
  if (command == "tell" && arguments.size() >= 2) {
    return art::Tell(arguments[0], {arguments.begin() + 1, arguments.end()});
  }
  if (command == "sheet" && arguments.size() >= 2) {
    return art::Sheet(arguments[0], arguments[1], {arguments.begin() + 2, arguments.end()});
  }
  std::cerr << "art import | keys | draw | tell | sheet; see the head of tools/art/main.cpp\n";
  return 2;
}
