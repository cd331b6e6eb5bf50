/*
 * Turns layout files into trees of plain data and builds elements from them. Find reads a file at
 * its first use and keeps the tree by variant and name; Build then makes an element with all below
 * it from any node. The topmost element made remembers its tree and node, which lets MakeAnother
 * find the written form of something inside it. Styles are nodes of one more such tree.
 */
#include "engine/ui/Layouts.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PartType.h"

namespace engine {
namespace {

// The type is null for a part whose class is not known; its settings are then skipped and Apply
// passes over it.
struct PartUse {
  const PartType* type;
  std::vector<ApplyProperty> settings;
};

// Nodes lie in one row, parents before children. Those that follow with a greater depth are below
// a node, up to the first that is not deeper.
struct Node {
  std::string name;
  int depth = 0;
  bool active = true;
  UiRect rect;
  float scale = 1, turn = 0;
  std::vector<PartUse> parts;
};

using Tree = std::vector<Node>;

// Trees are never removed, and a map does not move its entries, so the pointers in LayoutOrigin
// stay valid.
struct State {
  std::string folder, variant = "new";
  // By variant and name.
  std::map<std::string, Tree, std::less<>> trees;
  std::set<std::string, std::less<>> missing;
};

State& Shared() {
  // Never deleted, so it can still be used while other static objects are destroyed at exit.
  static auto* state = new State;
  return *state;
}

// Tells from which layout an element and those below it come.
class LayoutOrigin : public Component {
 public:
  const Tree* tree = nullptr;
  std::size_t node = 0;
};

// A backslash with n becomes a line break; before another character it just falls away. One at the
// very end is kept.
std::string Unescaped(std::string_view text) {
  std::string out;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && i + 1 < text.size()) {
      out += text[++i] == 'n' ? '\n' : text[i];
    } else {
      out += text[i];
    }
  }
  return out;
}

// The next word and the blank behind it.
std::string_view Word(std::string_view& line) {
  // Without a blank the rest of the line is the word. "1 0 Title" gives "1", then "0", and leaves
  // "Title".
  const std::size_t end = std::min(line.find(' '), line.size());
  const std::string_view word = line.substr(0, end);
  line.remove_prefix(std::min(end + 1, line.size()));
  return word;
}

// The first word of a line tells its kind. R, T and C lines belong to the last E line and P lines
// to the last C line, so that order is needed in the file.
Tree Read(std::string_view text) {
  Tree tree;
  std::string file;
  std::string_view place;
  const auto wrong = [&](const std::string& what) { Log::Error(what, file + ":" + std::string(place)); };
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::string_view kind = Word(line);
    // A number that is absent or cannot be read counts as 0.
    const auto number = [&] { return ParseFloat(Word(line)).value_or(0); };
    if (kind == "F") {
      file = line;
    } else if (kind == "E") {
      Node& node = tree.emplace_back();
      node.depth = ParseInt(Word(line)).value_or(0);
      place = Word(line);
      node.active = Word(line) == "1";
      // The name is all that is left of the line, so it may contain blanks.
      node.name = line;
    } else if (kind == "R") {
      UiRect& rect = tree.back().rect;
      for (Vec2* value : {&rect.anchorMin, &rect.anchorMax, &rect.pivot, &rect.position, &rect.size}) {
        value->x = number();
        value->y = number();
      }
    } else if (kind == "T") {
      tree.back().scale = number();
      tree.back().turn = number();
    } else if (kind == "C") {
      const PartType* type = PartTypes::Find(line);
      if (!type && Shared().missing.emplace(line).second)
        Log::Warning(std::string(line) + " has no class yet; it is shown without one", place);
      // Added even without a type, so that the P lines that follow meet this part and are skipped,
      // and do not end up on the part before.
      tree.back().parts.push_back({type, {}});
    } else if (kind == "P") {
      const std::size_t equals = std::min(line.find('='), line.size() - 1);
      const std::string_view name = line.substr(0, equals);
      PartUse& part = tree.back().parts.back();
      if (!part.type) continue;
      const auto property = std::find_if(part.type->properties.begin(), part.type->properties.end(),
                                         [&](const PartType::Property& p) { return p.name == name; });
      ApplyProperty apply;
      // Unknown properties and values that cannot be read both leave this empty and are logged
      // alike.
      if (property != part.type->properties.end()) apply = property->read(Unescaped(line.substr(equals + 1)));
      if (apply) {
        part.settings.push_back(std::move(apply));
      } else {
        wrong("Not understood: " + std::string(line));
      }
    }
  }
  return tree;
}

// "popups/Shop.asset" becomes "Shop". Without a slash, rfind + 1 wraps round to 0 and keeps the
// whole.
std::string_view PlainName(std::string_view path) {
  path = path.substr(path.rfind('/') + 1);
  return path.substr(0, path.rfind('.'));
}

std::string PathOf(std::string_view name) {
  const State& state = Shared();
  return state.folder + "/" + state.variant + "/" + std::string(name);
}

const Tree* Find(std::string_view name, const char* suffix) {
  State& state = Shared();
  const std::string key = state.variant + "/" + std::string(name);
  if (const auto found = state.trees.find(key); found != state.trees.end()) return &found->second;
  std::ifstream in(PathOf(name) + suffix, std::ios::binary);
  // A file that cannot be opened leaves no entry, so the next call tries again.
  if (!in) return nullptr;
  const std::string text{std::istreambuf_iterator<char>(in), {}};
  return &(state.trees[key] = Read(text));
}

// With reuse, settings go to a part the element already has; one is added where it is lacking.
void Apply(SceneObject& object, const PartUse& use, bool reuse) {
  if (!use.type) return;
  Component* part = reuse ? use.type->find(object) : nullptr;
  if (!part) part = use.type->add(object);
  for (const ApplyProperty& set : use.settings) set(*part);
}

// The element at a place of the tree with all below it.
SceneObject* Build(const Tree& tree, std::size_t from, SceneObject* parent, bool active) {
  // Must live until the whole tree is built, as it holds back the hooks of the components.
  const Scene::Assembly assembly;
  std::vector<SceneObject*> above{parent};
  for (std::size_t i = from; i < tree.size() && (i == from || tree[i].depth > tree[from].depth); ++i) {
    const Node& node = tree[i];
    // Cuts the row back to the ancestors of this node, so the last is its parent. For depths 0, 1,
    // 2, 1 the fourth node finds the given parent and the first node, and goes under the latter.
    above.resize(node.depth - tree[from].depth + 1);
    SceneObject* object = SceneObject::Create(node.name, above.back(), i == from ? active : node.active);
    object->SetLayer(5);
    object->SetRect(node.rect);
    if (node.scale != 1) object->SetLocalScale(node.scale);
    if (node.turn != 0) object->SetLocalEuler({0, 0, node.turn});
    if (i == from) {
      auto* origin = object->Add<LayoutOrigin>();
      origin->tree = &tree;
      origin->node = i;
    }
    for (const PartUse& part : node.parts) Apply(*object, part, false);
    above.push_back(object);
  }
  // Place 0 is the given parent and place 1 the first element made; deeper nodes never cut that
  // off.
  return above[1];
}

const Node* FindStyle(std::string_view style) {
  if (const Tree* styles = Find("styles", "")) {
    for (const Node& node : *styles) {
      if (node.name == style) return &node;
    }
  }
  Log::Error("There is no style " + std::string(style));
  return nullptr;
}

}  // namespace

// Call this before the first layout is made, as trees are kept by variant and name, not by folder.
void Layouts::SetFolder(std::string folder) {
  Shared().folder = std::move(folder);
}
void Layouts::SetVariant(std::string variant) {
  Shared().variant = std::move(variant);
}
const std::string& Layouts::Variant() {
  return Shared().variant;
}

SceneObject* Layouts::Make(std::string_view name, SceneObject* parent, bool active) {
  const Tree* tree = Find(PlainName(name), ".layout");
  if (!tree || tree->empty()) {
    Log::Error("There is no layout " + std::string(name));
    return nullptr;
  }
  return Build(*tree, 0, parent, active);
}

// Looks for the file without reading it, so an empty one counts here although Make returns null
// for it.
bool Layouts::Has(std::string_view name) {
  return std::filesystem::exists(PathOf(PlainName(name)) + ".layout");
}

std::vector<std::string> Layouts::Names() {
  std::vector<std::string> names;
  // With this, a folder that cannot be opened gives an empty list and no exception.
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(PathOf(""), error)) {
    if (entry.path().extension() == ".layout") names.push_back(entry.path().stem().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

// Climbs to the element that knows its tree, then goes the same way down through the nodes by
// name. Among siblings of one name the first is taken.
SceneObject* Layouts::MakeAnother(const SceneObject& element, SceneObject* parent) {
  // From the element up to where its layout began.
  std::vector<const SceneObject*> way;
  const SceneObject* root = &element;
  while (root && !root->Get<LayoutOrigin>()) {
    way.push_back(root);
    root = root->Parent();
  }
  if (!root) {
    Log::Error("Not made from a layout", element.Path());
    return nullptr;
  }
  const LayoutOrigin& origin = *root->Get<LayoutOrigin>();
  const Tree& tree = *origin.tree;
  std::size_t node = origin.node;
  for (auto step = way.rbegin(); step != way.rend(); ++step) {
    const int depth = tree[node].depth + 1;
    do {
      // Passes over deeper nodes and over siblings with other names. Reaching a lesser depth means
      // the parent's children are through without a match.
      ++node;
    } while (node < tree.size() && tree[node].depth >= depth &&
             !(tree[node].depth == depth && tree[node].name == (*step)->Name()));
    if (node == tree.size() || tree[node].depth < depth) {
      Log::Error("Not made from a layout", element.Path());
      return nullptr;
    }
  }
  return Build(tree, node, parent ? parent : element.Parent(), true);
}

SceneObject* Layouts::MakeElement(std::string_view style, std::string name, SceneObject* parent) {
  const Node* node = FindStyle(style);
  if (!node) return nullptr;
  // Both calls of Find give the same kept tree, so the difference of the pointers is the node's
  // index.
  SceneObject* element = Build(*Find("styles", ""), node - Find("styles", "")->data(), parent, true);
  element->SetName(std::move(name));
  return element;
}

void Layouts::ApplyStyle(SceneObject& element, std::string_view style) {
  const Node* node = FindStyle(style);
  if (!node) return;
  // Takes the parts of the style's own node, not those of nodes below it. Sizing is left out,
  // since it would change the element's place.
  for (const PartUse& part : node->parts) {
    if (part.type != PartTypes::Find("Sizing")) Apply(element, part, true);
  }
}

std::vector<std::string> Layouts::Styles() {
  std::vector<std::string> names;
  if (const Tree* styles = Find("styles", "")) {
    for (const Node& node : *styles) names.push_back(node.name);
  }
  return names;
}

}  // namespace engine
