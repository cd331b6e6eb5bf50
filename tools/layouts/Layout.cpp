/*
 * Reads layouts from their files on demand and keeps each one once it is read. Get looks in the
 * store and otherwise has Load parse the file, take the words for the whole layout off the root's
 * line and hand the rest to Read. Read and ReadInside build the tree by calling each other, and
 * they come back to Get wherever a line uses another layout. A used layout is copied into the
 * tree, so changes made there leave the stored one as it was.
 */
#include "tools/layouts/Layout.h"

#include <algorithm>
#include <filesystem>

namespace layouts {
namespace {

std::string PlainName(const std::string& type) {
  const std::size_t colon = type.rfind(':');
  return colon == std::string::npos ? type : type.substr(colon + 1);
}

}  // namespace

// Only references to the theme and the classes are kept, so both must outlive the library.
Library::Library(const Theme& theme, const std::vector<std::string>& files, const std::set<std::string>& classes)
    : theme_(theme), classes_(classes) {
  for (const std::string& file : files) {
    const std::string name = std::filesystem::path(file).stem().string();
    if (!files_.emplace(name, file).second)
      throw Fault(file, 1, "there is another layout " + name + ": " + files_[name]);
    names_.push_back(name);
  }
  // Makes the order of the names independent of the order in which the files were given.
  std::sort(names_.begin(), names_.end());
}

const Layout& Library::Get(const std::string& name, const std::string& from, int line) {
  // An entry without a layout is one still being read further up the call chain. If A uses B and B
  // uses A, the second request for A ends here. The layouts are held by pointer, so references
  // given out stay valid while the map grows.
  if (const auto found = layouts_.find(name); found != layouts_.end()) {
    if (!found->second) throw Fault(from, line, name + " holds itself");
    return *found->second;
  }
  const auto path = files_.find(name);
  if (path == files_.end()) throw Fault(from, line, "there is no layout " + name);
  // Has to be set before Load, which may come back here for the same name.
  layouts_[name] = nullptr;
  try {
    return *(layouts_[name] = Load(name, path->second));
  } catch (const Fault&) {
    // Whoever uses it, too, hears the same.
    layouts_.erase(name);
    throw;
  }
}

std::unique_ptr<Layout> Library::Load(const std::string& name, const std::string& file) {
  std::vector<Line> lines = ParseLines(ReadSource(file), file);
  if (lines.size() != 1) throw Fault(file, lines.size() > 1 ? lines[1].number : 1, "a layout has one root");
  auto layout = std::make_unique<Layout>();
  layout->name = layout->binding = layout->events = name;
  layout->file = file;
  layout->type = "UIModule::" + name;
  // The words handled here are removed, because Read would pass them to the theme as settings of
  // the root element.
  std::erase_if(lines[0].words, [&](const Word& word) {
    if (word.key == "class") {
      layout->type = word.value == "none" ? "" : word.value;
    } else if (word.key == "binding") {
      layout->binding = word.value;
      // Loads the other layout at once to share its class, so two layouts that bind to each other
      // are refused as holding themselves.
      layout->type = Get(word.value, file, lines[0].number).type;
    } else if (word.key == "events") {
      layout->events = word.value == "none" ? "" : word.value;
    } else if (word.Plain() && word.value == "short") {
      layout->shortNames = true;
      layout->events.clear();
    } else {
      return false;
    }
    return true;
  });
  // Needs the final type and binding, so it comes after all words. A layout with class=none, with
  // another's binding or with a handwritten class is not plain.
  layout->plain = layout->binding == name && layout->type == "UIModule::" + name && !classes_.count(name);
  layout->root = Read(lines[0], file);
  if (layout->root.name != name) throw Fault(file, lines[0].number, "the root is called as the file: " + name);
  if (Element& root = layout->root; !root.nested.empty()) {
    // Another layout with changes: its elements are this one's own.
    const std::string other = PlainName(Get(root.nested).type);
    // The copied root still carries the class of the other layout, which must go before this
    // layout's own is added below.
    std::erase_if(root.look.parts, [&](const Look::PartLook& part) { return part.part == other; });
    // Without this, Walk in the bindings would stop at the root and leave its elements unbound.
    root.nested.clear();
  }
  if (!layout->type.empty()) {
    Look::PartLook& part = layout->root.look.At(PlainName(layout->type));
    if (layout->binding != name) part.settings = {{"twin", name}};
  }
  return layout;
}

Element Library::Read(const Line& line, const std::string& file) {
  std::size_t next = 1;
  // Takes the next word as a name and moves past it, or gives an empty string and stays where it
  // is. For "use Item Reward w=180" the first call gives Item, the second Reward, and the settings
  // start at w=180.
  const auto name = [&]() -> std::string {
    if (next >= line.words.size() || !line.words[next].Plain()) return {};
    const std::string& word = line.words[next].value;
    if (IsPlaceWord(word)) throw Fault(file, line.number, "a name belongs before '" + word + "'");
    ++next;
    return word;
  };

  Element element;
  const std::string& style = line.words[0].value;
  if (style == "use") {
    const std::string other = name();
    if (other.empty()) throw Fault(file, line.number, "use which layout?");
    const Layout& layout = Get(other, file, line.number);
    element = layout.root;
    element.nested = other;
  } else {
    element.look = theme_.Style(style, file, line.number);
    // The style button.confirm gives the name Button, unless the line has a name of its own.
    element.name = style.substr(0, style.find('.'));
    element.name[0] = static_cast<char>(std::toupper(element.name[0]));
  }
  if (const std::string own = name(); !own.empty()) element.name = own;
  // The element now belongs to the line that uses it, while copied children keep the file and line
  // where they were written.
  element.file = file;
  element.line = line.number;
  for (; next < line.words.size(); ++next) {
    const Word& word = line.words[next];
    if (word.Plain() && word.value == "bind" && !element.nested.empty()) {
      element.bindInside = true;
    } else if (word.Plain() && word.value == "unbound") {
      element.unbound = true;
    } else {
      theme_.Apply(element.look, word, file, line.number);
    }
  }
  ReadInside(element, line, file);
  return element;
}

void Library::ReadInside(Element& element, const Line& line, const std::string& file) {
  for (const Line& inside : line.below) {
    const std::string& first = inside.words[0].value;
    if (first == "+") {
      // A copy, since the parsed line is const and the plus sign must go before the theme reads
      // the part.
      Line part = inside;
      part.words.erase(part.words.begin());
      if (part.words.empty()) throw Fault(file, inside.number, "which part?");
      theme_.ApplyPart(element.look, part, file);
    } else if (first[0] == '/') {
      Element* target = &element;
      // Goes down one name at a time: /A/B looks for A among the children, then for B among those
      // of A. The first child with the name is taken, and it must be there already, copied from a
      // used layout or written further up.
      for (std::size_t at = 1; at <= first.size();) {
        const std::size_t end = std::min(first.find('/', at), first.size());
        const std::string name = first.substr(at, end - at);
        const auto found = std::find_if(target->children.begin(), target->children.end(),
                                        [&](const Element& child) { return child.name == name; });
        if (found == target->children.end()) throw Fault(file, inside.number, "there is no element " + first + " here");
        target = &*found;
        at = end + 1;
      }
      for (std::size_t i = 1; i < inside.words.size(); ++i) {
        theme_.Apply(target->look, inside.words[i], file, inside.number);
      }
      // Lines below a path count as inside the element found, so they can add parts and children
      // to it or go deeper.
      ReadInside(*target, inside, file);
    } else {
      // New children go behind the copied ones, which keep their order and so their numbers in
      // paths.
      element.children.push_back(Read(inside, file));
    }
  }
}

}  // namespace layouts
