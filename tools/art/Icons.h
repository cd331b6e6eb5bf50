#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace art {

// The installed icon sets, packed into one file that is mapped, not read: a line for each icon with set, name, size of
// its square and SVG body.
class Icons {
 public:
  struct Icon {
    std::string_view body;
    int size = 0;
    // One colour, to be filled by whoever draws it.
    bool plain = false;
  };

  // Packs the set's JSON file (as its package ships it) and appends it to the pack. Says what is wrong, or nothing.
  static std::string Import(const std::string& json, const std::string& set, std::string& pack);

  explicit Icons(const std::string& packPath);
  ~Icons();
  Icons(const Icons&) = delete;
  Icons& operator=(const Icons&) = delete;

  // "set:name", or a name alone, which looks in the sets in their order in the pack.
  const Icon* Find(std::string_view name) const;

 private:
  std::unordered_map<std::string_view, Icon> icons_;
  std::vector<std::string_view> sets_;
  char* data_ = nullptr;
  std::size_t size_ = 0;
};

}  // namespace art
