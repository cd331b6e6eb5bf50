#include "tools/art/Atlas.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <filesystem>
#include <map>

#include "tools/Files.h"

using namespace tools;

namespace art {

namespace {

constexpr int kLargest = 4096;
// Pages are loaded whole. Of pictures that fill much of the screen few are seen in one evening: a few to a page.
constexpr double kSeldomTogether = 250000;
// Pictures keep this distance, filled with their own edges, so that neighbours never shine through.
constexpr int kGap = 2;

// A page filled from the top along its skyline: each picture goes where its lower edge ends highest.
class Page {
 public:
  explicit Page(int width, int height) : width_(width), height_(height), line_(width, 0) {}

  bool Place(int width, int height, int& x, int& y) {
    int best = height_ + 1;
    for (int at = 0; at + width <= width_;) {
      const auto top = std::max_element(line_.begin() + at, line_.begin() + at + width);
      if (*top + height < best && *top + height <= height_) {
        best = *top + height;
        x = at;
        y = *top;
      }
      // Nothing better starts before the skyline changes.
      const int level = line_[at];
      while (at < width_ && line_[at] == level) ++at;
    }
    if (best > height_) return false;
    std::fill(line_.begin() + x, line_.begin() + x + width, best);
    usedWidth_ = std::max(usedWidth_, x + width);
    usedHeight_ = std::max(usedHeight_, best);
    return true;
  }
  // In steps of four, as graphics drivers like it.
  int UsedWidth() const { return (usedWidth_ + 3) / 4 * 4; }
  int UsedHeight() const { return (usedHeight_ + 3) / 4 * 4; }

 private:
  int width_, height_, usedWidth_ = 0, usedHeight_ = 0;
  std::vector<int> line_;
};

struct Spot {
  int page = 0, x = 0, y = 0;
};

void Copy(const Pixels& from, Pixels& to, int x, int y) {
  for (int dy = -kGap; dy < from.height + kGap; ++dy) {
    for (int dx = -kGap; dx < from.width + kGap; ++dx) {
      to.At(x + dx, y + dy) = from.At(std::clamp(dx, 0, from.width - 1), std::clamp(dy, 0, from.height - 1));
    }
  }
}

}  // namespace

bool WriteAtlas(const std::string& folder, const std::string& name, std::vector<Drawn*> pictures) {
  std::sort(pictures.begin(), pictures.end(), [](const Drawn* a, const Drawn* b) {
    return a->pixels.height != b->pixels.height ? a->pixels.height > b->pixels.height
                                                : a->picture.name < b->picture.name;
  });
  // Pictures that look the same share one place.
  std::map<std::uint64_t, std::size_t> seen;
  std::vector<std::size_t> first(pictures.size());
  for (std::size_t i = 0; i < pictures.size(); ++i) first[i] = seen.emplace(pictures[i]->hash, i).first->second;
  double area = 0;
  int tallest = 0;
  for (const Drawn* drawn : pictures) {
    area += static_cast<double>(drawn->pixels.width) * drawn->pixels.height / static_cast<double>(pictures.size());
    tallest = std::max(tallest, std::max(drawn->pixels.width, drawn->pixels.height));
  }
  // Holds the largest of them in any case.
  const int largest = std::max(area < kSeldomTogether ? kLargest : 1024,
                               static_cast<int>(std::bit_ceil(static_cast<unsigned>(tallest + 2 * kGap))));
  // The smallest square that holds all on one page, else pages of the largest size.
  std::vector<Spot> spots(pictures.size());
  std::vector<Page> pages;
  int size = 256;
  for (;; size *= 2) {
    pages.assign(1, Page(size, size));
    bool fits = true;
    for (std::size_t i = 0; i < pictures.size() && fits; ++i) {
      if (first[i] != i) {
        spots[i] = spots[first[i]];
        continue;
      }
      const int width = pictures[i]->pixels.width + 2 * kGap, height = pictures[i]->pixels.height + 2 * kGap;
      Spot& spot = spots[i];
      for (spot.page = 0; !pages[spot.page].Place(width, height, spot.x, spot.y); ++spot.page) {
        if (size < largest) {
          fits = false;
          break;
        }
        if (spot.page + 1 == static_cast<int>(pages.size())) pages.emplace_back(size, size);
      }
    }
    if (fits) break;
  }
  const auto fileOf = [&](std::size_t page) { return folder + "/" + name + "-" + std::to_string(page) + ".png"; };
  for (std::size_t page = 0; page < pages.size(); ++page) {
    const int width = pages[page].UsedWidth(), height = pages[page].UsedHeight();
    Pixels pixels{width, height, std::vector<std::uint32_t>(static_cast<std::size_t>(width) * height)};
    for (std::size_t i = 0; i < pictures.size(); ++i) {
      if (first[i] == i && spots[i].page == static_cast<int>(page)) {
        Copy(pictures[i]->pixels, pixels, spots[i].x + kGap, spots[i].y + kGap);
      }
    }
    if (!WriteIfChanged(fileOf(page), ToPng(pixels))) return false;
  }
  // There may have been more of them.
  for (std::size_t page = pages.size(); std::filesystem::remove(fileOf(page));) ++page;
  std::string index;
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    const Picture& p = pictures[i]->picture;
    char line[160];
    std::snprintf(line, sizeof line, " %d %d %d %d %d %d %d %d %d %g %g\n", spots[i].page, spots[i].x + kGap,
                  spots[i].y + kGap, p.width, p.height, p.border[0], p.border[1], p.border[2], p.border[3], p.pivot[0],
                  p.pivot[1]);
    index += p.name + line;
  }
  return WriteIfChanged(folder + "/" + name + ".atlas", index);
}

}  // namespace art
