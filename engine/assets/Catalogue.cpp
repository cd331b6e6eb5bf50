/*
 * Turns asset keys into a kind, a source and properties, and brings short forms of a key to its
 * whole form. AddRules fills the lists, rules and known keys from text; Whole and Find both go
 * through EntryOf, which has Look work out each form once and remembers the answer. Look asks the
 * known keys first and the rules after them, and the first rule that matches wins. Rules and known
 * keys must be in before the first question, because remembered answers are not worked out again.
 */
#include "engine/assets/Catalogue.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <fstream>
#include <sstream>

namespace engine {

namespace {

// In the order of the enum, as NameOf uses the kind as an index: Clip is 4 and stands fifth.
constexpr std::array<std::pair<std::string_view, AssetKind>, 9> kKinds{{{"template", AssetKind::Template},
                                                                        {"sprite", AssetKind::Sprite},
                                                                        {"material", AssetKind::Material},
                                                                        {"font", AssetKind::Font},
                                                                        {"clip", AssetKind::Clip},
                                                                        {"text", AssetKind::Text},
                                                                        {"settings", AssetKind::Settings},
                                                                        {"skeleton", AssetKind::Skeleton},
                                                                        {"table", AssetKind::Table}}};

// File suffixes and the kind that they promise; ".asset" may be several.
constexpr std::array<std::pair<std::string_view, std::optional<AssetKind>>, 10> kSuffixes{
    {{".png", AssetKind::Sprite},
     {".jpg", AssetKind::Sprite},
     {".JPG", AssetKind::Sprite},
     {".prefab", AssetKind::Template},
     {".mat", AssetKind::Material},
     {".mp3", AssetKind::Clip},
     {".wav", AssetKind::Clip},
     {".json", AssetKind::Table},
     {".txt", AssetKind::Text},
     {".asset", std::nullopt}}};

// "icons/a.png" becomes "icons/a" and promises a sprite. After ".asset", or without a listed
// suffix, nothing is promised; an unlisted suffix stays part of the name. Capitals count.
std::string_view WithoutSuffix(std::string_view key, std::optional<AssetKind>& promised) {
  for (const auto& [suffix, kind] : kSuffixes) {
    if (key.ends_with(suffix)) {
      promised = kind;
      return key.substr(0, key.size() - suffix.size());
    }
  }
  return key;
}

std::string_view FileName(std::string_view name) {
  // Without a slash rfind gives npos, and adding 1 wraps round to 0: the whole name is returned.
  return name.substr(name.rfind('/') + 1);
}

// Puts the values in for $name and $name.field; what has no value stays empty.
std::string Fill(std::string_view text, const NameValues& values) {
  // The cast is needed because isalnum is undefined for negative values, which a plain char may
  // have.
  const auto isWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  std::string out;
  for (std::size_t i = 0; i < text.size();) {
    if (text[i] != '$') {
      out += text[i++];
      continue;
    }
    std::size_t end = i + 1;
    while (end < text.size() && isWord(text[end])) ++end;
    // The longer name with its dot is tried first. If it has no value, the dot and what follows
    // are plain text: "$hero.png" with only hero = "knight" gives "knight.png".
    std::size_t dotted = end;
    if (end + 1 < text.size() && text[end] == '.' && isWord(text[end + 1])) {
      for (++dotted; dotted < text.size() && isWord(text[dotted]);) ++dotted;
    }
    auto value = values.find(text.substr(i + 1, dotted - i - 1));
    if (value == values.end()) {
      dotted = end;
      value = values.find(text.substr(i + 1, end - i - 1));
    }
    if (value != values.end()) out += value->second;
    i = dotted;
  }
  return out;
}

}  // namespace

std::string_view NameOf(AssetKind kind) {
  return kKinds[static_cast<std::size_t>(kind)].first;
}

// The view points into the asset and must not outlive it.
std::string_view Asset::Get(std::string_view property) const {
  const auto found = properties.find(property);
  return found == properties.end() ? std::string_view{} : std::string_view(found->second);
}

// Lines at the margin open a list, add a rule or name a known key; indented ones are rows of the
// list above them. A bad line is reported and reading goes on, so one run shows all complaints.
std::string Catalogue::AddRules(const std::string& file, std::string_view text) {
  std::string problems, list;
  int number = 0;
  const auto complain = [&](const std::string& what) {
    problems += file + ":" + std::to_string(number) + ": " + what + "\n";
  };
  while (!text.empty()) {
    ++number;
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    std::vector<std::string> words = SplitWords(line);
    // Only a # that stands as a word of its own makes a comment. Empty lines and comments are
    // skipped before the list is closed, so they may stand between its rows.
    if (words.empty() || words[0] == "#") continue;
    if (std::isspace(static_cast<unsigned char>(line.front()))) {
      if (!list.empty() && !lists_.AddRow(list, std::move(words))) complain("more cells than fields");
      continue;
    }
    // Any other line at the margin ends the list; indented lines after a key are passed over.
    list.clear();
    if (words[0] == "list" && words.size() >= 2) {
      list = words[1];
      lists_.Define(list, {words.begin() + 2, words.end()});
    } else if (words[0] == "key" && words.size() >= 3) {
      const auto kind = std::find_if(kKinds.begin(), kKinds.end(), [&](const auto& k) { return k.first == words[2]; });
      std::optional<NamePattern> pattern = NamePattern::Parse(words[1]);
      if (kind == kKinds.end() || !pattern) {
        complain(pattern ? "'" + words[2] + "' is no kind of asset" : "a { without its }");
        continue;
      }
      // The fourth word is the source unless it holds an equals sign; then the rule has no source
      // and its properties start right there.
      const bool source = words.size() > 3 && words[3].find('=') == std::string::npos;
      rules_.push_back(
          {std::move(*pattern), kind->second, source ? words[3] : "", {words.begin() + (source ? 4 : 3), words.end()}});
    } else if (words[0] == "known" && words.size() == 2) {
      AddKnown(words[1]);
    } else {
      complain("'" + words[0] + "' is no list or key, or lacks words");
    }
  }
  return problems;
}

// "ui/icons/a.png" is filed under "a". A key added twice stands twice in known_ but once here, or
// it would seem to fit two keys.
void Catalogue::AddKnown(std::string_view key) {
  known_.emplace_back(key);
  std::optional<AssetKind> kind;
  std::vector<std::string>& same = bare_[std::string(FileName(WithoutSuffix(key, kind)))];
  if (std::find(same.begin(), same.end(), key) == same.end()) same.emplace_back(key);
}

Result<std::unique_ptr<Catalogue>> Catalogue::Load(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  std::ostringstream text;
  text << in.rdbuf();
  // Asks the file and not the text: an empty file puts the text stream into a failed state, yet it
  // is a valid catalogue without rules.
  if (!in) return Failure{path + ": cannot be read"};
  auto catalogue = std::make_unique<Catalogue>();
  if (std::string problems = catalogue->AddRules(path, text.view()); !problems.empty()) {
    return Failure{std::move(problems)};
  }
  return catalogue;
}

std::optional<Asset> Catalogue::Resolve(std::string_view key) const {
  std::optional<AssetKind> promised;
  const std::string_view name = WithoutSuffix(key, promised);
  for (const Rule& rule : rules_) {
    // New for each rule, since a match that fails may leave values behind.
    NameValues values;
    if ((promised && *promised != rule.kind) || !rule.pattern.Match(name, lists_, values)) continue;
    Asset asset{rule.kind, Fill(rule.source, values), {}};
    for (const std::string& property : rule.properties) {
      // "size=40" sets size to 40; a property without an equals sign gets an empty value.
      const std::size_t equals = std::min(property.find('='), property.size());
      asset.properties[property.substr(0, equals)] =
          Fill(std::string_view(property).substr(std::min(equals + 1, property.size())), values);
    }
    return asset;
  }
  return std::nullopt;
}

Catalogue::Entry Catalogue::Look(std::string_view key) const {
  std::optional<AssetKind> promised;
  const std::string_view name = WithoutSuffix(key, promised);
  std::vector<const std::string*> fitting;
  if (const auto same = bare_.find(FileName(name)); same != bare_.end()) {
    for (const std::string& known : same->second) {
      std::optional<AssetKind> kind;
      const std::string_view whole = WithoutSuffix(known, kind);
      // With a suffix given, known keys of another kind, or that promise none, do not count.
      if (promised && kind != promised) continue;
      // The full name wins at once, even if longer keys end in the same way.
      if (whole == name) return {known, Resolve(known)};
      // The slash keeps folders whole: "icons/a" fits "ui/icons/a.png" but not
      // "ui/bigicons/a.png". The index is in range, because a name of equal length has returned
      // above.
      if (whole.ends_with(name) && whole[whole.size() - name.size() - 1] == '/') fitting.push_back(&known);
    }
  }
  // A known key that no rule covers still has its whole form, but no asset.
  if (fitting.size() == 1) return {*fitting[0], Resolve(*fitting[0])};
  if (fitting.size() > 1) {
    return {Failure{"\"" + std::string(key) + "\" may be " + *fitting[0] + " or " + *fitting[1]}, std::nullopt};
  }
  std::optional<Asset> asset = Resolve(key);
  if (!asset) return {Failure{"no rule of the asset catalogue covers \"" + std::string(key) + "\""}, std::nullopt};
  std::string whole(key);
  // No suffix was taken off, so the first one that suits the kind is added: ".png" for a sprite.
  // ".asset" suits every kind and stands last, so the search always finds one; fonts, settings and
  // skeletons end there.
  if (name == key) {
    const auto suffix = std::find_if(kSuffixes.begin(), kSuffixes.end(),
                                     [&](const auto& s) { return !s.second || *s.second == asset->kind; });
    whole += suffix->first;
  }
  return {std::move(whole), std::move(asset)};
}

// Failures are remembered as well. References stay valid while the map grows, as unordered_map
// does not move its elements. The call writes to found_ although it is const.
const Catalogue::Entry& Catalogue::EntryOf(std::string_view key) const {
  const auto found = found_.find(key);
  return found != found_.end() ? found->second : found_.emplace(std::string(key), Look(key)).first->second;
}

const Result<std::string>& Catalogue::Whole(std::string_view key) const {
  return EntryOf(key).whole;
}

const Asset* Catalogue::Find(std::string_view key) const {
  const std::optional<Asset>& asset = EntryOf(key).asset;
  return asset ? &*asset : nullptr;
}

}  // namespace engine
