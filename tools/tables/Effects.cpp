#include "tools/tables/Effects.h"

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

Effects::Effects(const std::string& path, const KindNames& kinds, Problems& problems) {
  if (!std::filesystem::exists(path)) return;
  std::string family;
  std::map<std::string, Kind> shared;
  std::vector<std::string> names;
  for (const Line& line : ReadLines(path, problems)) {
    const auto words = Words(line.text);
    if (!line.indented && words[0] == "family" && words.size() == 2) {
      family = words[1];
      shared.clear();
      names.clear();
    } else if (!line.indented && words[0] == "effect" && words.size() > 1) {
      names.assign(words.begin() + 1, words.end());
      for (const auto& name : names)
        if (!effects_.emplace(name, Effect{family, shared}).second)
          problems.Add(path, line.number, "effect " + name + " stands already above");
    } else if (line.indented) {
      try {
        const Column column = ReadColumn(line, kinds);
        read_[family].insert(column.name);
        if (names.empty()) shared[column.name] = column.kind;
        for (const auto& name : names) effects_[name].reads[column.name] = column.kind;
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
  const auto& reads = effect->second.reads;
  for (const auto& read : read_.at(effect->second.family)) {
    const Column* column = source.Find(read);
    if (!column) continue;
    const std::string& text = row.cells[size_t(column - source.columns.data())];
    if (const auto kind = reads.find(read); kind == reads.end()) {
      if (!text.empty()) complain(*column, name + " does not read it");
    } else if (const std::string complaint = Complaint(kind->second, text, outside); !complaint.empty()) {
      complain(*column, complaint + " for " + name);
    }
  }
  const Column* column = source.Find(kParameters);
  if (!column) return;
  std::multimap<std::string, std::string> given;
  const std::string& text = row.cells[size_t(column - source.columns.data())];
  if (const auto json = engine::JsonValue::Parse(text)) Flatten(*json, "", given);
  for (const auto& [parameter, value] : given) {
    const auto kind = reads.find(parameter);
    const std::string complaint =
        kind == reads.end() ? name + " has no such parameter" : Complaint(kind->second, value, outside);
    if (!complaint.empty()) complain(*column, "'" + parameter.substr(1) + "': " + complaint);
  }
  for (const auto& [read, kind] : reads)
    if (read.starts_with('.') && !kind.optional && !given.count(read))
      complain(*column, "'" + read.substr(1) + "' is missing for " + name);
}

}  // namespace tables
