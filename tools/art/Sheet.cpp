/*
 * Draws the pictures of finished atlases onto one PNG with cairo. It gathers the wanted entries
 * from the .atlas files, sorts them by name, lays them out in rows and then draws each with its
 * name below. entries and places share their index, so neither may change order after the layout.
 * The result is 0 when the PNG was written, else 1.
 */
#include "tools/art/Sheet.h"

#include <cairo.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

namespace art {

namespace {

struct Entry {
  std::string name, page;
  double x = 0, y = 0, width = 0, height = 0;
};

constexpr double kWidth = 1600, kGap = 14, kLabel = 14, kLargest = 400;

}  // namespace

int Sheet(const std::string& png, const std::string& folder, const std::vector<std::string>& words) {
  std::vector<Entry> entries;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (file.path().extension() != ".atlas") continue;
    std::ifstream in(file.path());
    for (std::string line; std::getline(in, line);) {
      Entry entry;
      std::string page;
      std::istringstream(line) >> entry.name >> page >> entry.x >> entry.y >> entry.width >> entry.height;
      // Page 0 of ui.atlas is ui-0.png in the same folder.
      entry.page = (file.path().parent_path() / file.path().stem()).string() + "-" + page + ".png";
      if (words.empty() || std::any_of(words.begin(), words.end(), [&](const std::string& word) {
            return entry.name.find(word) != std::string::npos;
          })) {
        entries.push_back(entry);
      }
    }
  }
  std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });

  struct Place {
    double x, y, scale;
  };
  std::vector<Place> places;
  double x = kGap, y = kGap, row = 0;
  for (const Entry& entry : entries) {
    // Large pictures shrink and small ones keep their size: 800 by 200 gets 0.5.
    const double scale = std::min(1.0, kLargest / std::max(entry.width, entry.height));
    // Allows six pixels a letter, so that a long name does not run into the next one.
    const double width = std::max(entry.width * scale, entry.name.size() * 6.0);
    if (x + width + kGap > kWidth) {
      x = kGap;
      y += row + kGap + kLabel;
      row = 0;
    }
    places.push_back({x, y, scale});
    x += width + kGap;
    row = std::max(row, entry.height * scale);
  }
  // Made only now, as the height follows from the layout; the 40 leaves room for the last names.
  cairo_surface_t* sheet =
      cairo_image_surface_create(CAIRO_FORMAT_RGB24, static_cast<int>(kWidth), static_cast<int>(y + row + 40));
  cairo_t* c = cairo_create(sheet);
  cairo_set_source_rgb(c, 0.42, 0.62, 0.68);
  cairo_paint(c);
  cairo_set_font_size(c, 11);
  std::map<std::string, cairo_surface_t*> pages;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    const Entry& entry = entries[i];
    // A reference, so that a page loaded here is kept for later entries.
    cairo_surface_t*& page = pages[entry.page];
    if (!page) page = cairo_image_surface_create_from_png(entry.page.c_str());
    cairo_save(c);
    cairo_translate(c, places[i].x, places[i].y);
    cairo_scale(c, places[i].scale, places[i].scale);
    // The clip hides the page's other pictures, and the restore lifts it and the scale before the
    // name is written.
    cairo_rectangle(c, 0, 0, entry.width, entry.height);
    cairo_clip(c);
    cairo_set_source_surface(c, page, -entry.x, -entry.y);
    cairo_paint(c);
    cairo_restore(c);
    cairo_set_source_rgb(c, 0, 0, 0);
    cairo_move_to(c, places[i].x, places[i].y + entry.height * places[i].scale + 11);
    cairo_show_text(c, entry.name.c_str());
  }
  const bool good = cairo_surface_write_to_png(sheet, png.c_str()) == CAIRO_STATUS_SUCCESS;
  for (const auto& [name, page] : pages) cairo_surface_destroy(page);
  cairo_destroy(c);
  cairo_surface_destroy(sheet);
  return good ? 0 : 1;
}

}  // namespace art
