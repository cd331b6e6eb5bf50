// Builds and checks what the game looks up:
//   tables build CONTENT CODE ASSETS [STAMP]      row classes, arguments of effects, packed tables, texts
//   tables check CONTENT [ASSETS [CODE]]          every cell, text key and asset path, also those that layouts and code
//                                                 name; a second. ASSETS are what the build has made of CONTENT
//   tables show CONTENT TABLE [EDITION]           the rows as the game gets them, laws unfolded

#include <algorithm>
#include <cstdio>
#include <memory>
#include <set>

#include "engine/assets/Catalogue.h"
#include "engine/base/Packing.h"
#include "tools/tables/Check.h"
#include "tools/tables/Classes.h"
#include "tools/tables/Strings.h"
#include "tools/tables/TextUse.h"

namespace {

using namespace tables;

// Gives the exit status of the program: 0 without problems, else 1.
int Report(const Problems& problems) {
  for (const auto& problem : problems.List()) std::fprintf(stderr, "%s\n", problem.c_str());
  if (!problems.Empty()) std::fprintf(stderr, "%zu faults in the content.\n", problems.List().size());
  return problems.Empty() ? 0 : 1;
}

// The library must be read first, since its shared kinds are needed to read the effects.
Effects EffectsOf(const std::string& content, const Library& library, Problems& problems) {
  return Effects(content + "/tables/Effects.txt", library.Shared().kinds, problems);
}

// Stops before the first file is written if the content has any problem, so a faulty table never
// replaces good output.
int Build(const std::string& content, const std::string& generated, const std::string& assets,
          const std::string& stamp) {
  Problems problems;
  Library library(content + "/tables", problems);
  const Texts texts(content + "/text", problems);
  // The pictures that tables name are drawn; laws are unfolded by then.
  std::map<std::string, std::set<std::string>> keys;
  // Stands where Check passes its test for assets: it accepts every path and only collects it,
  // once for each table.
  const auto note = [&](const Source& source, const std::string& path) {
    keys[source.name].insert(path);
    return true;
  };
  const Effects effects = EffectsOf(content, library, problems);
  CheckRows(library, effects, nullptr, nullptr, note, problems);
  if (!problems.Empty()) return Report(problems);
  bool written = WriteClasses(library, generated + "/data/tables");
  // The call stands before "&& written", here and below, so that one failed file doesn't keep the
  // others from being written.
  written = effects.WriteArguments(library, generated + "/battle/talents") && written;
  for (const Source& source : library.Sources()) {
    // A table that names no pictures still gets its file, with nothing in it.
    std::string list;
    for (const auto& key : keys[source.name]) list += key + "\n";
    written = WriteIfChanged(assets + "/keys/" + source.name + ".txt", list) && written;
  }
  for (const Source& source : library.Sources())
    for (const Load& load : source.loads) {
      // Each load is packed into a file of its own with the rows of its edition: JSON, then gzip,
      // then Base64.
      const auto& rows = library.Rows(source, load.edition);
      const std::string json = library.Json(source, rows, 0, rows.size());
      written = WriteIfChanged(assets + "/01FirstBundle/JsonData/" + load.file, engine::Base64(engine::Gzip(json))) &&
                written;
    }
  for (const char* language : Texts::kLanguages)
    written = WriteIfChanged(assets + "/text/" + language + ".json", texts.Json(language)) && written;
  if (!stamp.empty()) written = WriteIfChanged(stamp, "") && written;
  if (!written)
    std::fprintf(stderr, "The tables could not be written below %s and %s.\n", generated.c_str(), assets.c_str());
  return written ? 0 : 1;
}

// Checks the more the more folders are given: CONTENT alone covers cells and text keys, ASSETS
// adds the paths of assets and CODE the names used there.
int Check(const std::string& content, const std::string& assets, const std::string& code) {
  Problems problems;
  Library library(content + "/tables", problems);
  const Texts texts(content + "/text", problems);
  // Stays null without ASSETS, and also if loading fails. That failure is then told once, instead
  // of as a missing asset for every path.
  std::unique_ptr<engine::Catalogue> catalogue;
  if (!assets.empty()) {
    auto loaded = engine::Catalogue::Load(assets + "/art/catalogue");
    if (loaded)
      catalogue = *std::move(loaded);
    else
      problems.Add(assets + "/art/catalogue", 0, loaded.Error());
    // What the drawing of the pictures found: keys that nothing covers, in code, layouts and tables.
    std::string amiss;
    if (!ReadFile(assets + "/art/amiss", amiss)) problems.Add(assets + "/art/amiss", 0, "cannot be read");
    for (const auto& line : Split(amiss, '\n'))
      if (!line.empty()) problems.Add(line);
  }
  // The layouts that assets in the catalogue ask for; Program takes them as its screens.
  std::set<std::string> screens;
  for (const auto& key : catalogue ? catalogue->Known() : std::vector<std::string>())
    if (const auto* asset = catalogue->Find(key); asset && !asset->Get("layout").empty())
      screens.emplace(asset->Get("layout"));
  const Program program(assets, code, std::move(screens));
  // Without a catalogue every path passes.
  const auto hasAsset = [&](const Source&, const std::string& path) { return !catalogue || catalogue->Find(path); };
  CheckRows(library, EffectsOf(content, library, problems), &texts, &program, hasAsset, problems);
  CheckTextUse(content + "/ui", texts, program, problems);
  // A second run with its own memory of what was told, so a key missing in both layouts and code
  // is told for each.
  if (!code.empty()) CheckTextUse(code, texts, program, problems);
  if (problems.Empty()) {
    // Counted by load: an edition that two loads share counts twice. The line goes to the standard
    // output, the faults to the error output.
    size_t rows = 0, files = 0;
    for (const Source& source : library.Sources())
      for (const Load& load : source.loads) rows += library.Rows(source, load.edition).size(), ++files;
    std::printf("%zu tables in %zu files, %zu rows: no faults.\n", library.Sources().size(), files, rows);
  }
  return Report(problems);
}

int Show(const std::string& content, const std::string& name, const std::string& edition) {
  Problems problems;
  Library library(content + "/tables", problems);
  const Source* source = library.Find(name);
  if (!source) {
    std::fprintf(stderr, "There is no table %s.\n", name.c_str());
    return 1;
  }
  // Rows are printed before the problems, so a table with faults can still be looked at. Cells
  // stand in the order of the columns, which is why one index serves for both; empty ones are left
  // out.
  for (const Row& row : library.Rows(*source, edition)) {
    std::printf("[%s]", row.cells[0].c_str());
    for (size_t c = 1; c < row.cells.size(); ++c)
      if (!row.cells[c].empty()) std::printf("  %s=%s", source->columns[c].name.c_str(), row.cells[c].c_str());
    std::printf("\n");
  }
  return Report(problems);
}

}  // namespace

int main(int count, char** arguments) {
  // Every command needs CONTENT as its second word; with less the command stays empty and the
  // usage is printed.
  const std::string command = count > 2 ? arguments[1] : "";
  try {
    if (command == "build" && count > 4)
      return Build(arguments[2], arguments[3], arguments[4], count > 5 ? arguments[5] : "");
    if (command == "check") return Check(arguments[2], count > 3 ? arguments[3] : "", count > 4 ? arguments[4] : "");
    if (command == "show" && count > 3) return Show(arguments[2], arguments[3], count > 4 ? arguments[4] : "");
  } catch (const tables::Fault& fault) {
    // A Fault that nothing caught on the way ends the run with 1, like faults in the content; 2 is
    // kept for a wrong call.
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
  }
  std::fprintf(stderr,
               "tables build CONTENT CODE ASSETS [STAMP] | check CONTENT [ASSETS [CODE]] | show CONTENT TABLE "
               "[EDITION]\n");
  return 2;
}
