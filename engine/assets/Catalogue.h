#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/NameRules.h"
#include "engine/base/Result.h"

namespace engine {

enum class AssetKind { Template, Sprite, Material, Font, Clip, Text, Settings, Skeleton, Table };

std::string_view NameOf(AssetKind kind);

// What an asset key stands for.
struct Asset {
  AssetKind kind = AssetKind::Sprite;
  // The picture, sound, file or layout behind it; empty when the properties say all.
  std::string source;
  NameValues properties;

  // The property, or an empty text.
  std::string_view Get(std::string_view property) const;
};

// Tells what each asset key means, by the rules of content/art/keys.art. Keys are names: nothing here opens a file by
// one. A key may come with or without its file suffix, and the last folders or the bare file name will do where only
// one of the keys that the game names ends so.
class Catalogue {
 public:
  // Reads rules ("list" and "key" lines). Complains as "file:line: text", one to a line, and goes on.
  std::string AddRules(const std::string& file, std::string_view text);
  // Keys that the game names in full, for bare file names.
  void AddKnown(std::string_view key);
  // The finished catalogue that the build has written: rules and known keys.
  static Result<std::unique_ptr<Catalogue>> Load(const std::string& path);

  // The one way to write a key, whichever form it comes in: with all folders and its suffix. Ask for it before keeping
  // anything by key. A form that fits several keys fails, and so does one that fits none.
  const Result<std::string>& Whole(std::string_view key) const;
  // None when no rule covers the key. The asset lives as long as the catalogue.
  const Asset* Find(std::string_view key) const;

  const std::vector<std::string>& Known() const { return known_; }
  const NameLists& Lists() const { return lists_; }

 private:
  struct Rule {
    NamePattern pattern;
    AssetKind kind;
    std::string source;
    std::vector<std::string> properties;
  };
  struct Entry {
    Result<std::string> whole;
    std::optional<Asset> asset;
  };
  struct Hash {
    using is_transparent = void;
    std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
  };
  std::optional<Asset> Resolve(std::string_view key) const;
  Entry Look(std::string_view key) const;
  const Entry& EntryOf(std::string_view key) const;

  NameLists lists_;
  std::vector<Rule> rules_;
  std::vector<std::string> known_;
  // Known keys by their bare file names without suffix.
  std::unordered_map<std::string, std::vector<std::string>, Hash, std::equal_to<>> bare_;
  // Under every form that was asked for.
  mutable std::unordered_map<std::string, Entry, Hash, std::equal_to<>> found_;
};

}  // namespace engine
