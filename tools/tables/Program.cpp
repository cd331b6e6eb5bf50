/*
 * Gathers the names that texts in the tables may use and says what is wrong with one. The
 * constructor fills the collections: ReadCode scans the sources as plain text for classes, lists
 * of constants and service members, and the layout files give the elements of the screens.
 * AboutEvent, AboutMember and AboutPoint then answer from them, with an empty string for a name
 * that fits. Where nothing was gathered to compare with, a name of the right form passes.
 */
#include "tools/tables/Program.h"

#include <algorithm>
#include <filesystem>

#include "tools/tables/Strings.h"

namespace tables {

namespace {

std::string Quoted(std::string_view text) {
  return "'" + std::string(text) + "'";
}

// Cuts "[text]" off the end. False if brackets stand anywhere else.
bool CutParameter(std::string_view& text) {
  const auto open = text.find('[');
  if (open == text.npos) return text.find(']') == text.npos;
  // The first ']' must be the last character, and no second '[' may follow: "Open[x]" is cut to
  // "Open", while "a[b]c" and "a[b][c]" fail.
  const bool fits = text.find(']') == text.size() - 1 && text.find('[', open + 1) == text.npos;
  text = text.substr(0, open);
  return fits;
}

}  // namespace

Program::Program(const std::string& assets, const std::string& code, std::set<std::string> screens)
    : screens_(std::move(screens)) {
  if (!code.empty()) ReadCode(code);
  std::error_code error;
  // Both variants of the art have the same elements.
  for (const auto& entry : std::filesystem::directory_iterator(assets + "/ui/new", error)) {
    std::string packed;
    if (entry.path().extension() != ".layout" || !ReadFile(entry.path().string(), packed)) continue;
    const std::string screen = entry.path().stem().string();
    Layout& layout = layouts_[screen];
    // A root with a canvas that doesn't know its place: the table of panels tells it.
    bool canvas = false, placed = false;
    // "E DEPTH LINE ACTIVE NAME"; names may hold blanks.
    for (const auto& line : Split(packed, '\n')) {
      // While the layout holds one element, the lines belong to the root, so a canvas further down
      // does not count.
      if (layout.size() == 1) canvas |= line == "C Canvas", placed |= line.starts_with("P order=");
      if (!line.starts_with("E ")) continue;
      size_t name = 0;
      // Four blanks stand before the name: in "E 2 17 1 Big Button" the search stops at "Big", and
      // the rest of the line is kept whole.
      for (int blank = 0; blank < 4; ++blank) name = line.find(' ', name) + 1;
      layout.push_back({std::atoi(line.c_str() + 2), line.substr(name)});
    }
    if (canvas && !placed) constants_["Screens"].push_back(screen);
    screens_.insert(screen);
  }
}

void Program::ReadCode(const std::string& folder) {
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
    const std::string path = entry.path().generic_string();
    std::string text;
    if ((!path.ends_with(".h") && !path.ends_with(".cpp")) || !ReadFile(path, text)) continue;
    if (path.ends_with(".h")) ForWordsAfter(text, "class ", [&](const std::string& name) { classes_.insert(name); });
    if (text.find("CONSTANTS(") != text.npos)
      ForWordsAfter(text, "struct ", [&](const std::string& list) {
        // A list runs from its "struct" to the next ");". A mention without the opening brace,
        // such as a forward declaration, is passed over.
        const auto from = text.find("struct " + list + " {");
        if (from == text.npos) return;
        const std::string body = text.substr(from, text.find(");", from) - from);
        auto& values = constants_[list];
        ForWordsAfter(body, "NAMED(", [&](const std::string& value) { values.push_back(value); });
        // The marker is four characters long, so the value starts right behind it and ends at the
        // next quote: Open = "open" gives open.
        for (size_t at = body.find(" = \""); at != body.npos; at = body.find(" = \"", at + 1))
          values.push_back(body.substr(at + 4, body.find('"', at + 4) - at - 4));
      });
    ForWordsAfter(text, "ServiceMembers<", [&](const std::string& name) {
      if (!path.ends_with(".cpp")) return;
      // The entry is made even if no member is found below; from then on AboutMember refuses
      // members of this class that are not in it.
      auto& members = services_[name];
      const auto from = text.find("ServiceMembers<" + name);
      const std::string list = text.substr(from, text.find("};", from) - from);
      ForWordsAfter(list, "{\"", [&](const std::string& member) { members.insert(member); });
      // Or the lists of a header, "FLAG(Member)".
      std::string header;
      if (list.find("(FLAG)") != list.npos && ReadFile(path.substr(0, path.size() - 3) + "h", header))
        ForWordsAfter(header, "FLAG(", [&](const std::string& member) { members.insert(member); });
    });
  }
}

std::vector<std::string> Program::Constants(std::string_view list) const {
  const auto found = constants_.find(list);
  return found == constants_.end() ? std::vector<std::string>() : found->second;
}

std::string Program::AboutEvent(std::string_view text) const {
  std::string_view name = text;
  if (!CutParameter(name)) return Quoted(text) + " has brackets in the wrong places";
  const auto events = constants_.find("Events");
  if (events == constants_.end()) return {};
  const auto& names = events->second;
  return std::find(names.begin(), names.end(), name) != names.end() ? "" : "there is no event " + Quoted(name);
}

std::string Program::AboutMember(std::string_view text) const {
  std::string_view name = text;
  if (!CutParameter(name)) return Quoted(text) + " has brackets in the wrong places";
  auto parts = Split(name, '.');
  // Of several members the first; the others belong to what it answers with.
  const auto instance = std::find(parts.begin(), parts.end(), "Instance");
  // In "Space.Class.Instance.Member.Other" first Other is erased, then Instance, which leaves
  // "Space.Class.Member". The back goes first because erasing Instance would make its iterator
  // invalid.
  if (instance - parts.begin() >= 2 && parts.end() - instance >= 2) {
    parts.erase(instance + 2, parts.end());
    parts.erase(instance);
  }
  if (parts.size() < 3) return Quoted(text) + " names no member as 'Space.Class.Member'";
  const std::string &type = parts[parts.size() - 2], &member = parts.back();
  if (!classes_.empty() && !classes_.count(type)) return "there is no class " + Quoted(type);
  const auto service = services_.find(type);
  // A class without a gathered list of members passes.
  return service == services_.end() || service->second.count(member)
             ? ""
             : type + " offers no " + Quoted(member) + " to texts";
}

std::string Program::ScreenCalled(std::string_view name) const {
  std::string longest;
  for (const auto& screen : screens_) {
    // The cells of both art variants may share a name.
    const bool fits = name.starts_with(screen) || (screen.starts_with("New") && name.starts_with(screen.substr(3)));
    // The longest match wins: "ShopCell2" belongs to "ShopCell" rather than to "Shop".
    if (fits && screen.size() > longest.size()) longest = screen;
  }
  return longest;
}

std::string Program::AboutPoint(std::string_view path) const {
  if (path.find('/') == path.npos) return AboutMember(path);
  const auto names = Split(path, '/');
  if (screens_.empty()) return {};
  if (!screens_.count(names[0])) return "there is no screen " + Quoted(names[0]);
  auto layout = layouts_.find(names[0]);
  size_t at = 0;
  for (size_t i = 1; i < names.size() && layout != layouts_.end(); ++i) {
    const Layout& elements = layout->second;
    const int depth = elements[at].depth;
    size_t child = at + 1;
    // Elements are stored depth first, so what lies below one follows it with a greater depth.
    // With Root 0, Panel 1, Title 2, Button 1, the search for Button from Root passes over Panel
    // by name and Title by depth. A depth no greater than the parent's ends it.
    while (child < elements.size() && elements[child].depth > depth &&
           (elements[child].depth > depth + 1 || elements[child].name != names[i]))
      ++child;
    if (child < elements.size() && elements[child].depth > depth) {
      at = child;
      continue;
    }
    // No child has the name, so it is tried as the root of another screen's layout, and the walk
    // goes on from there. A screen known by name alone has no layout, which ends the loop and lets
    // the rest of the path pass.
    const std::string cell = ScreenCalled(names[i]);
    if (cell.empty()) return Quoted(path) + ": " + names[i - 1] + " has no element " + Quoted(names[i]);
    layout = layouts_.find(cell);
    at = 0;
  }
  return {};
}

}  // namespace tables
