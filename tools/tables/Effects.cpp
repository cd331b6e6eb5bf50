/*
 * Reads which cells and parameters each effect uses, and holds the rows that name an effect
 * against that. The file is read from top to bottom: a family line opens a group, indented lines
 * before its first effect are shared, and those after an effect line belong to the effects named
 * there. Check then looks at the row's cells first and at its JSON parameters second. Both go by
 * the same list of reads, where a leading point tells parameters from cells.
 */
#include "tools/tables/Effects.h"

#include <algorithm>
#include <filesystem>

#include "engine/json/JsonValue.h"
#include "tools/tables/Strings.h"

namespace tables {

namespace {

constexpr const char* kParameters = "paramJson";

// ".radius" of an object, ".buffs.percent" of each object in its list.
void Flatten(const engine::JsonValue& value, const std::string& path, std::multimap<std::string, std::string>& into) {
  if (const auto* object = value.AsObject()) {
    for (const auto& [name, member] : *object) Flatten(member, path + "." + name, into);
  } else if (const auto* list = value.AsList()) {
    for (const auto& element : *list) Flatten(element, path, into);
  } else {
    into.emplace(path, value.ToText());
  }
}

}  // namespace

// The pointer goes into reads and is good only until the next Add.
const Column* Effects::Effect::Find(std::string_view cell) const {
  const auto found = std::find_if(reads.begin(), reads.end(), [&](const Column& each) { return each.name == cell; });
  return found == reads.end() ? nullptr : &*found;
}

// What an effect says of a cell goes before what its family says, but for whether it gets a member.
void Effects::Effect::Add(const Column& column) {
  const Column* known = Find(column.name);
  Column added = column;
  if (known) {
    // Taken over before the erase, which moves other columns to where known points.
    added.onlyWritten = known->onlyWritten;
    reads.erase(reads.begin() + (known - reads.data()));
  }
  reads.push_back(added);
}

Effects::Effects(const std::string& path, const KindNames& kinds, Problems& problems) {
  if (!std::filesystem::exists(path)) return;
  std::string family;
  Effect shared;
  std::vector<std::string> names;
  for (const Line& line : ReadLines(path, problems)) {
    const auto words = Words(line.text);
    if (!line.indented && words[0] == "family" && (words.size() == 2 || words.size() == 3)) {
      family = words[1];
      if (words.size() == 3) rows_[family] = words[2];
      shared = {family, {}};
      names.clear();
    } else if (!line.indented && words[0] == "effect" && words.size() > 1) {
      names.assign(words.begin() + 1, words.end());
      // Each effect gets a copy of what is shared at this point, so later lines can change it
      // without touching the rest of the family.
      for (const auto& name : names)
        if (!effects_.emplace(name, shared).second)
          problems.Add(path, line.number, "effect " + name + " stands already above");
    } else if (line.indented) {
      try {
        const Column column = ReadColumn(line, kinds);
        read_[family].insert(column.name);
        if (names.empty()) shared.Add(column);
        for (const auto& name : names) effects_[name].Add(column);
      } catch (const Fault& fault) {
        problems.Add(path, line.number, fault.what());
      }
    } else {
      problems.Add(path, line.number, "'" + line.text + "' can't be read");
    }
  }
}

void Effects::Check(const std::string& name, const Source& source, const Row& row, const Outside& outside,
                    const Complain& complain) const {
  const auto effect = effects_.find(name);
  if (effect == effects_.end()) return;
  // Goes through what the whole family reads, not just this effect. If another effect reads
  // "count" and this one doesn't, a count in the row is told. Names without a column in this
  // source, such as parameters, are passed over.
  for (const auto& read : read_.at(effect->second.family)) {
    const Column* column = source.Find(read);
    if (!column) continue;
    const std::string& text = row.cells[size_t(column - source.columns.data())];
    if (const Column* known = effect->second.Find(read); !known) {
      if (!text.empty()) complain(*column, name + " does not read it");
    } else if (const std::string complaint = Complaint(known->kind, text, outside); !complaint.empty()) {
      complain(*column, complaint + " for " + name);
    }
  }
  const Column* column = source.Find(kParameters);
  if (!column) return;
  std::multimap<std::string, std::string> given;
  const std::string& text = row.cells[size_t(column - source.columns.data())];
  // Text that does not parse leaves nothing given, so that each required parameter is told as
  // missing below.
  if (const auto json = engine::JsonValue::Parse(text)) Flatten(*json, "", given);
  for (const auto& [parameter, value] : given) {
    const Column* known = effect->second.Find(parameter);
    const std::string complaint = known ? Complaint(known->kind, value, outside) : name + " has no such parameter";
    if (!complaint.empty()) complain(*column, "'" + parameter.substr(1) + "': " + complaint);
  }
  for (const Column& read : effect->second.reads)
    if (read.name.starts_with('.') && !read.kind.optional && !given.count(read.name))
      complain(*column, "'" + read.name.substr(1) + "' is missing for " + name);
}

}  // namespace tables
