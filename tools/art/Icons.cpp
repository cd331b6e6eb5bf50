/*
 * Turns icon sets from JSON into lines of text and looks icons up in a file of such lines. Import
 * appends the lines to a string that the caller keeps; the constructor maps the file and indexes
 * it, and Find only reads that index. Names and bodies are views into the mapping, so nothing that
 * Find returns may be used after the Icons object is gone.
 */
#include "tools/art/Icons.h"

#include <fcntl.h>
#include <rapidjson/document.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cstring>

#include "tools/Files.h"

using namespace tools;

namespace art {

std::string Icons::Import(const std::string& json, const std::string& set, std::string& pack) {
  std::string text = ReadFile(json);
  rapidjson::Document document;
  // Strings are decoded in place and the document points into the text, so the text must outlive
  // it.
  document.ParseInsitu(text.data());
  if (document.HasParseError() || !document.HasMember("icons")) return json + ": no icon set";
  const auto& icons = document["icons"];
  const int size = document.HasMember("width") ? document["width"].GetInt() : 16;
  // People come in five further skin tones, which make up most of a set.
  static constexpr std::array<std::string_view, 5> kTones{"-medium-light", "-medium-dark", "-light", "-medium",
                                                          "-dark"};
  // An ending alone is not enough: "moon-dark" stays unless "moon-medium-dark" exists too. The
  // longer endings must come first in kTones, else "wave-medium-light" would be cut to
  // "wave-medium" and its sibling not found.
  const auto isTone = [&](std::string_view name) {
    for (const std::string_view tone : kTones) {
      if (name.ends_with(tone)) {
        const std::string other = std::string(name.substr(0, name.size() - tone.size())) + "-medium-dark";
        return icons.HasMember(other.c_str());
      }
    }
    return false;
  };
  const auto add = [&](std::string_view name, const rapidjson::Value& icon) {
    const std::string_view body(icon["body"].GetString(), icon["body"].GetStringLength());
    const int own = icon.HasMember("width") ? icon["width"].GetInt() : size;
    pack.append(set).append(":").append(name).append("\t").append(std::to_string(own)).append("\t");
    pack.append(body).append("\n");
  };
  for (const auto& [name, icon] : icons.GetObject()) {
    const std::string_view text(name.GetString(), name.GetStringLength());
    if (!isTone(text)) add(text, icon);
  }
  if (document.HasMember("aliases")) {
    for (const auto& [name, alias] : document["aliases"].GetObject()) {
      const auto parent = icons.FindMember(alias["parent"].GetString());
      // An alias with members besides its parent asks for a changed drawing, which a copied body
      // would not show, so it is left out. So is one whose parent is not itself an icon.
      if (parent != icons.MemberEnd() && alias.MemberCount() == 1) {
        add({name.GetString(), name.GetStringLength()}, parent->value);
      }
    }
  }
  return {};
}

Icons::Icons(const std::string& packPath) {
  const int file = open(packPath.c_str(), O_RDONLY);
  struct stat info {};
  // An empty file cannot be mapped. As after any failure here, the index stays empty and Find
  // gives nullptr.
  if (file < 0 || fstat(file, &info) != 0 || info.st_size == 0) {
    if (file >= 0) close(file);
    return;
  }
  size_ = static_cast<std::size_t>(info.st_size);
  void* mapped = mmap(nullptr, size_, PROT_READ, MAP_PRIVATE, file, 0);
  // The mapping stays valid without the descriptor.
  close(file);
  if (mapped == MAP_FAILED) {
    size_ = 0;
    return;
  }
  data_ = static_cast<char*>(mapped);
  std::string_view rest(data_, size_);
  while (!rest.empty()) {
    const char* end = static_cast<const char*>(std::memchr(rest.data(), '\n', rest.size()));
    const std::string_view line = rest.substr(0, end ? static_cast<std::size_t>(end - rest.data()) : rest.size());
    // Takes the line break along; the last line may lack one.
    rest.remove_prefix(std::min(rest.size(), line.size() + 1));
    // Without a first tab, first + 1 wraps to 0 and the second search fails as well, so one check
    // covers both.
    const std::size_t first = line.find('\t'), second = line.find('\t', first + 1);
    if (second == std::string_view::npos) continue;
    const std::string_view name = line.substr(0, first), set = name.substr(0, name.find(':'));
    // Compares with the last set only, so the lines of a set must stand together or it is listed
    // twice.
    if (sets_.empty() || sets_.back() != set) sets_.push_back(set);
    const std::string_view body = line.substr(second + 1);
    // The number ends at the second tab, where atoi stops, so it needs no closing zero. A name
    // that comes again replaces the earlier icon.
    icons_[name] = {body, std::atoi(line.data() + first + 1), body.find("currentColor") != std::string_view::npos};
  }
}

Icons::~Icons() {
  if (data_) munmap(data_, size_);
}

const Icons::Icon* Icons::Find(std::string_view name) const {
  if (name.find(':') != std::string_view::npos) {
    const auto found = icons_.find(name);
    return found == icons_.end() ? nullptr : &found->second;
  }
  for (const std::string_view set : sets_) {
    if (const auto found = icons_.find(std::string(set) + ":" + std::string(name)); found != icons_.end()) {
      return &found->second;
    }
  }
  return nullptr;
}

}  // namespace art
