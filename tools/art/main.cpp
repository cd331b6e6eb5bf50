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
#include "tools/Files.h"
#include "tools/art/Atlas.h"
#include "tools/art/Keys.h"
#include "tools/art/Sheet.h"

using namespace tools;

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
  return WriteIfChanged(arguments[0], pack) ? 0 : 1;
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
        if (drawn.pixels.width > 0) WriteIfChanged(file, Pack(drawn.pixels));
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

// One run over all recipes and keys: OUT gets the atlases and the catalogue, CACHE what saves the next run work.
class Drawing {
 public:
  Drawing(std::string out, std::string cache, Recipes& recipes)
      : out_(std::move(out)), cache_(std::move(cache)), recipes_(recipes) {}

  int Run(std::map<std::string, std::string> keys) {
    for (const std::string& name : recipes_.Named()) Add(name, "content/art");
    for (std::string& key : recipes_.Known()) keys.emplace(std::move(key), "content/art");
    if (!WriteCatalogue(keys) || !WriteAtlases()) {
      std::cerr << out_ << " could not be written.\n";
      return 1;
    }
    RemoveTheRest();
    problems_.insert(problems_.begin(), recipes_.Problems().begin(), recipes_.Problems().end());
    for (const Problem& problem : problems_) std::cerr << problem.place << ": " << problem.text << "\n";
    return problems_.empty() ? 0 : 1;
  }

 private:
  void Add(const std::string& name, const std::string& place) {
    if (!seen_.insert(name).second) return;
    if (std::optional<Picture> picture = recipes_.Draw(name)) {
      const std::uint64_t hash = Hash(picture->svg, Hash(kDrawingVersion));
      const std::string atlas = picture->atlas;
      atlases_[atlas].push_back({std::move(*picture), hash, {}});
    } else {
      problems_.push_back({place, "no recipe draws '" + name + "'"});
    }
  }

  // What would be drawn as a question mark.
  bool IsUnknownWord(const std::string& picture) const {
    return (picture.starts_with("icon/") || picture.starts_with("flat/")) && !seen_.contains(picture) &&
           recipes_.FindIcon(std::string_view(picture).substr(5)).empty();
  }

  // Every key that somebody names must mean something, and the pictures of sprites must be there. What is amiss is left
  // for the content check; the pictures are drawn all the same.
  bool WriteCatalogue(const std::map<std::string, std::string>& keys) {
    std::string text = recipes_.ForCatalogue(), amiss;
    engine::Catalogue catalogue;
    std::istringstream complaints(catalogue.AddRules("content/art", text));
    for (std::string line; std::getline(complaints, line);) problems_.push_back({"key rules", line});
    for (const auto& [key, file] : keys) {
      if (key.starts_with("icon/") || key.starts_with("flat/")) {
        if (IsUnknownWord(key)) {
          amiss += file + ": no icon speaks of '" + key + "'; give the word its icon in words.art\n";
        }
        Add(key, file);
      } else if (key.find('{') != std::string::npos) {
        if (!ComesTrue(key, keys)) {
          amiss += file + ": no known key comes of '" + key + "'; add a \"known\" line for it\n";
        }
      } else {
        text += "known \"" + key + "\"\n";
        const engine::Asset* asset = catalogue.Find(key);
        if (!asset) {
          amiss += file + ": no rule for the asset key '" + key + "'\n";
          continue;
        }
        const std::string picture =
            asset->kind == engine::AssetKind::Sprite ? asset->source : std::string(asset->Get("picture"));
        const std::string place = file + " (" + key + ")";
        if (IsUnknownWord(picture)) amiss += place + ": no list in content/art has it, and no icon speaks of it\n";
        if (!picture.empty()) Add(picture, place);
      }
    }
    return WriteIfChanged(out_ + "/catalogue", text) && WriteIfChanged(out_ + "/amiss", amiss);
  }

  // Of a text that code fills in, at least one key must come.
  static bool ComesTrue(std::string_view key, const std::map<std::string, std::string>& keys) {
    const std::string_view head = key.substr(0, key.find('{')), tail = key.substr(key.rfind('}') + 1);
    return std::any_of(keys.begin(), keys.end(), [&](const auto& other) {
      return other.first.find('{') == std::string::npos && other.first.starts_with(head) && other.first.ends_with(tail);
    });
  }

  // An atlas whose stamp lists the same pictures is left alone.
  bool WriteAtlases() {
    for (auto& [name, pictures] : atlases_) {
      std::ostringstream stamp;
      stamp << kDrawingVersion << " " << kPackingVersion << "\n";
      for (const Drawn& each : pictures) {
        const Picture& p = each.picture;
        stamp << p.name << " " << HexOf(each.hash) << " " << p.width << " " << p.height;
        for (const int border : p.border) stamp << " " << border;
        stamp << " " << p.pivot[0] << " " << p.pivot[1] << "\n";
      }
      const std::string stampFile = cache_ + "/" + name + ".stamp";
      if (ReadFile(stampFile) == stamp.str() && std::filesystem::exists(out_ + "/" + name + ".atlas")) continue;
      Paint(pictures, cache_, problems_);
      std::vector<Drawn*> all;
      for (Drawn& each : pictures) {
        if (each.pixels.width > 0) all.push_back(&each);
      }
      if (!WriteAtlas(out_, name, all) || !WriteIfChanged(stampFile, stamp.str())) return false;
    }
    return true;
  }

  // Nothing stays of atlases and pictures that are no more.
  void RemoveTheRest() const {
    std::set<std::string> wanted{"keys"};
    for (const auto& [name, pictures] : atlases_) {
      wanted.insert(name + ".stamp");
      for (const Drawn& each : pictures) wanted.insert(HexOf(each.hash));
    }
    Sweep(cache_, [&](const std::string& file) { return wanted.contains(file); });
    Sweep(out_, [&](const std::string& file) {
      const bool index = file.ends_with(".atlas"), page = file.ends_with(".png");
      return (!index && !page) || atlases_.contains(file.substr(0, index ? file.rfind('.') : file.rfind('-')));
    });
  }

  const std::string out_, cache_;
  Recipes& recipes_;
  std::map<std::string, std::vector<Drawn>> atlases_;
  std::set<std::string> seen_;
  std::vector<Problem> problems_;
};

int Draw(const std::vector<std::string>& arguments) {
  const std::string &out = arguments[0], &cache = arguments[1];
  std::filesystem::create_directories(out);
  std::filesystem::create_directories(cache);
  const Icons icons(arguments[2]);
  Recipes recipes(icons);
  for (std::size_t i = 4; i < arguments.size(); ++i) recipes.Read(arguments[i], ReadFile(arguments[i]));
  return Drawing(out, cache, recipes).Run(FromText(ReadFile(arguments[3])));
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
    return tools::WriteIfChanged(arguments[0], art::ToText(art::FindKeys({arguments.begin() + 1, arguments.end()})))
               ? 0
               : 1;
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
