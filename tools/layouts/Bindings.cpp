/*
 * Turns loaded layouts into C++ text: a Components class for the layouts that share one, the lines
 * for the classes of plain layouts, and the constants for events. Binding does its work in the
 * constructor, where Gather merges the elements of all twins into one list and AddElement then
 * writes accessors and handlers from it; Text only joins the pieces. The list has to be complete
 * before that writing starts, since a path comes out as one literal or as a choice among all
 * twins. Event names go into the caller's set along the way, in the form that WriteEvents takes.
 */
#include "tools/layouts/Bindings.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

namespace layouts {
namespace {

// The path of an element that a twin does not have; no path is like it.
const std::string kMissing = "-/-";

// An element with its numbered name, and what of it differs between twins: its path and its name in events.
struct Bound {
  // Points into the tree of a Layout, so that tree must stay in place and unchanged as long as a
  // Binding works.
  const Element* element;
  std::string path, name;
  // One entry for each twin, in the order of the twins. A twin without the element has kMissing as
  // its path, and the event name of the first twin that has it.
  std::vector<std::string> paths, eventNames;
  // All parts that it has in any of them, with the class of a nested layout.
  std::vector<std::pair<std::string, std::string>> parts;
};

// UIModule::Shop gives Shop, and a name without a colon stays whole. Load cuts the class name for
// the root's part in the same way, so the two copies have to agree.
std::string PlainName(const std::string& type) {
  const std::size_t colon = type.rfind(':');
  return colon == std::string::npos ? type : type.substr(colon + 1);
}

// Keeps what a C++ name may hold: 'Black (1)' becomes Black1. Different names can become equal
// here, which Gather has to sort out.
std::string Identifier(const std::string& name) {
  std::string out;
  for (const char c : name) {
    // The cast is needed because isalnum takes no negative values other than EOF, and a plain char
    // beyond ASCII may be negative.
    if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') out += c;
  }
  return out;
}

void Walk(const Element& element, const std::string& path, std::vector<Bound>& out) {
  // An unbound element is only left out itself; the walk still goes on to its children.
  if (!element.unbound) out.push_back({&element, path, {}});
  // The elements inside a nested layout belong to that layout's own class, unless the line that
  // uses it says bind.
  if (!element.nested.empty() && !element.bindInside) return;
  // Counts siblings by their written names, unbound ones too: two Icons in Body get the paths
  // Body/Icon and Body/Icon[1]. The numbers in accessor names are others, which Gather counts over
  // the whole twin.
  std::map<std::string, int> seen;
  for (const Element& child : element.children) {
    // Of children that share a name, the second is NAME[1].
    const int number = seen[child.name]++;
    const std::string name = child.name + (number ? "[" + std::to_string(number) + "]" : "");
    Walk(child, path.empty() ? name : path + "/" + name, out);
  }
}

[[noreturn]] void Refuse(const Element& element, const std::string& name) {
  throw Fault(element.file, element.line, "two elements give " + name + "; rename this one");
}

// "namespace a::b { class C; }" for each.
std::string Declarations(const std::set<std::string>& types) {
  // Gathers the classes by namespace, so a::C and a::D share one line: namespace a { class C;
  // class D; }.
  std::map<std::string, std::string> spaces;
  for (const std::string& type : types) {
    const std::size_t colon = type.rfind("::");
    spaces[colon == std::string::npos ? "" : type.substr(0, colon)] += " class " + PlainName(type) + ";";
  }
  std::string out;
  for (const auto& [space, classes] : spaces) {
    // Each class was added with a blank before it; without a namespace the first blank is cut off.
    out += space.empty() ? classes.substr(1) + "\n" : "namespace " + space + " {" + classes + " }\n";
  }
  return out;
}

// A literal, or the choice among those of the twins.
std::string Here(const std::vector<std::string>& values) {
  std::string all;
  for (const std::string& value : values) {
    all += (all.empty() ? "" : ", ") + (value == kMissing ? "nullptr" : "\"" + value + "\"");
  }
  // The values must not be empty, and they stand in the order of the twins. Two equal paths give
  // one literal, while Body/Ok and kMissing give Here("Body/Ok", nullptr).
  const bool same = std::count(values.begin(), values.end(), values[0]) == static_cast<long>(values.size());
  return same ? "\"" + values[0] + "\"" : "Here(" + all + ")";
}

// What a wired part tells its panel, by the word for it in the lists of parts.
struct Wiring {
  const char *word, *parameter, *argument, *type;
};
// AddHandler looks up the row by the part's wired word, so a new word for wired parts needs its
// row here.
constexpr Wiring kWirings[]{{"click", "", "", "Click"},
                            {"bool", "bool on", "on", "Toggled"},
                            {"number", "int value", "value", "Chosen"},
                            {"place", "engine::Vec2 place", "place", "Scrolled"},
                            {"text", "const std::string& text", "text", "Typed"}};

// One binding class while it is written.
class Binding {
 public:
  // There must be at least one layout. The first gives the class its name and decides for all
  // twins whether names are short and whether events are raised.
  Binding(const std::vector<const Layout*>& twins, const Parts& parts, Library& library, std::set<std::string>& events)
      : twins_(twins), layout_(*twins[0]), parts_(parts), library_(library), events_(events) {
    for (std::size_t twin = 0; twin < twins.size(); ++twin) Gather(twin);
    for (std::size_t i = 0; i < bound_.size(); ++i) AddElement(i);
  }

  std::string Text() const {
    std::string finders, number;
    for (const std::string& type : types_) {
      finders += type + "* PartOf(const SceneObject&, int nth, " + type + "*);\n";
    }
    std::vector<std::string> eventNames;
    for (std::size_t twin = 0; twin < twins_.size(); ++twin) {
      eventNames.push_back(twins_[twin]->events);
      // Twins A, B and C give: layout == "B" ? 1 : layout == "C" ? 2 : 0. The numbers follow the
      // same order as the values in each Here. A single layout leaves this empty and gets no
      // TwinNumber.
      if (twin) number += "layout == \"" + twins_[twin]->name + "\" ? " + std::to_string(twin) + " : ";
    }
    return "// Generated from " + layout_.file + ".\n#pragma once\n\n#include \"game/ui/framework/BoundPanel.h\"\n\n" +
           Declarations(types_) + "\nnamespace engine {\n" + finders +
           "}  // namespace engine\n\nnamespace UIModule {\n\nclass " + name_ +
           " : public UIFramework::BoundPanel {\n public:\n" + accessors_ + "\n" + handlers_ + "\n protected:\n" +
           (Raises() ? "  const char* EventName() const override { return " + Here(eventNames) + "; }\n" : "") +
           (number.empty() ? ""
                           : "  int TwinNumber(std::string_view layout) const override { return " + number + "0; }\n") +
           "  void AddEvent() override {\n" + (layout_.shortNames ? "    BindButtonEvent();\n" : wires_) + "  }\n};\n" +
           (layout_.plain ? "\n// Until there is a " + layout_.name + ".cpp.\nclass " + layout_.name + " : public " +
                                name_ + " {};\n"
                          : "") +
           "\n}  // namespace UIModule\n";
  }

 private:
  bool Raises() const { return !layout_.events.empty(); }

  // The elements of a twin: those that others have too, and new ones.
  void Gather(std::size_t twin) {
    if (Raises()) events_.insert("On" + twins_[twin]->events + "ChangeActive");
    std::vector<Bound> own;
    Walk(twins_[twin]->root, "", own);
    std::map<std::string, int> names;
    for (std::size_t i = 0; i < own.size(); ++i) {
      const Element& element = *own[i].element;
      // The roots are one element, whatever they are called.
      const std::string name = Identifier(i == 0 ? layout_.name : element.name);
      // The first Icon of a twin stays Icon, the next are Icon1 and Icon2, wherever they hang in
      // the tree.
      const int number = names[name]++;
      own[i].name = name + (number ? std::to_string(number) : "");
      // Twins are matched by numbered name and not by path, so one element may hang in different
      // places in each.
      auto known = std::find_if(bound_.begin(), bound_.end(), [&](const Bound& b) { return b.name == own[i].name; });
      if (known == bound_.end()) known = bound_.insert(bound_.end(), own[i]);
      known->paths.resize(twins_.size(), kMissing);
      // This twin has already filled the entry. It happens when a second Black is numbered Black1
      // and 'Black (1)' turns into Black1 too.
      if (known->paths[twin] != kMissing) Refuse(element, own[i].name);
      // Like the paths, this grows only when the element is new; for a later twin the size is
      // already right and nothing is overwritten.
      known->eventNames.resize(twins_.size(), element.name);
      known->paths[twin] = own[i].path;
      known->eventNames[twin] = element.name;
      for (const Look::PartLook& look : element.look.parts) {
        // The root's own class is the one that derives from this.
        if (i == 0 && look.part == PlainName(layout_.type)) continue;
        const Part* part = parts_.Find(look.part);
        // A part that the list does not know can only be the class of a nested layout, whose full
        // type comes from the library. On other elements it gets no accessor.
        if (!part && element.nested.empty()) continue;
        const std::pair found{look.part, part ? part->type : library_.Get(element.nested).type};
        if (std::find(known->parts.begin(), known->parts.end(), found) == known->parts.end()) {
          known->parts.push_back(found);
        }
      }
    }
  }

  std::string Member(const Bound& bound, std::string member) {
    // All accessors and handlers share one set of names, so a clash is reported at the layout's
    // line instead of by the compiler of the generated header.
    if (!members_.insert(member).second) Refuse(*bound.element, member);
    return member;
  }
  std::string Accessor(const Bound& bound, const std::string& part, const std::string& shortWord) {
    // An element Done with a Label gives DoneText with short names and LabelDone otherwise.
    return Member(bound, layout_.shortNames ? bound.name + shortWord : part + bound.name);
  }

  void AddElement(std::size_t index) {
    const Bound& bound = bound_[index];
    // Whoever asks the compiler for an element is led to its line in the layout.
    const std::string line = "#line " + std::to_string(bound.element->line) + " \"" + bound.element->file + "\"\n";
    const std::string where = std::to_string(index) + ", " + Here(bound.paths);
    accessors_ += line + "  engine::SceneObject* " + Accessor(bound, "Object", "Object") +
                  "() const { return Element(" + where + "); }";
    for (const auto& [partName, type] : bound.parts) {
      const Part* part = parts_.Find(partName);
      const std::string shortWord = partName == "Label"              ? "Text"
                                    : partName == "Image"            ? "Img"
                                    : part && part->wired == "click" ? "Btn"
                                                                     : partName;
      types_.insert(type);
      accessors_ += " " + type + "* " + Accessor(bound, partName, shortWord) + "() const { return Part<" + type + ">(" +
                    where + "); }";
      if (part && !part->wired.empty() && !layout_.shortNames) AddHandler(bound, *part, line, where);
    }
    accessors_ += "\n";
  }

  void AddHandler(const Bound& bound, const Part& part, const std::string& line, const std::string& where) {
    const Wiring& wiring =
        *std::find_if(std::begin(kWirings), std::end(kWirings), [&](const Wiring& w) { return part.wired == w.word; });
    const std::string happened = part.wired == "click" ? "Clicked" : "ValueChanged", argument = wiring.argument;
    const std::size_t underscore = bound.name.find('_');
    // What follows the first underscore is the whole name: Btn_Close gives OnCloseClicked. Without
    // one the part's name goes before the element's, which keeps two wired parts of an element
    // apart.
    const std::string handler = Member(
        bound, "On" + (underscore == std::string::npos ? part.name + bound.name : bound.name.substr(underscore + 1)) +
                   happened);
    std::string event;
    if (Raises()) {
      std::vector<std::string> raised;
      for (std::size_t twin = 0; twin < twins_.size(); ++twin) {
        raised.push_back("On" + twins_[twin]->events + bound.eventNames[twin] + happened);
        // A twin without the element still needs its entry in the list to keep the order, but its
        // event is not made known, as nothing there can raise it.
        if (bound.paths[twin] != kMissing) events_.insert(raised.back());
      }
      event = " Raise(" + Here(raised) + (argument.empty() ? "" : ", " + argument) + "); ";
    }
    handlers_ += line + "  virtual void " + handler + "(" + wiring.parameter + ") {" + event + "}\n";
    // The handler is virtual, so a call through this member pointer reaches the override in the
    // derived class.
    wires_ += "    Wire(Element(" + where + "), static_cast<" + wiring.type + ">(&" + name_ + "::" + handler + "));\n";
  }

  const std::vector<const Layout*>& twins_;
  const Layout& layout_;
  const Parts& parts_;
  Library& library_;
  std::set<std::string>& events_;
  // Made from layout_, which therefore has to stay declared above it.
  const std::string name_ = layout_.name + "Components";
  std::vector<Bound> bound_;
  std::set<std::string> types_, members_;
  std::string accessors_, handlers_, wires_;
};

}  // namespace

std::string WriteBinding(const std::vector<const Layout*>& twins, const Parts& parts, Library& library,
                         std::set<std::string>& events) {
  return Binding(twins, parts, library, events).Text();
}

std::string WritePlainClasses(const std::vector<const Layout*>& layouts) {
  std::string includes, classes;
  for (const Layout* layout : layouts) {
    // Text writes the class of a plain layout behind its Components class; here follow only the
    // include and the line that names it.
    if (!layout->plain) continue;
    includes += "#include \"game/ui/bindings/" + layout->name + "Components.h\"\n";
    classes += "PANEL_CLASS(UIModule, " + layout->name + ");\n";
  }
  return "// Generated from content/ui/.\n#include \"engine/ui/PartType.h\"\n" + includes + "\n" + classes;
}

std::string WriteEvents(const std::set<std::string>& events) {
  std::map<std::string, std::string> constants;
  // Only the constant's name is cleaned; its value keeps the spelling that the handlers raise. The
  // map also sorts the constants by name, so equal sets give equal text.
  for (const std::string& event : events) constants.emplace(Identifier(event), event);
  std::string out =
      "// Generated from content/ui/.\n#pragma once\n\n#include \"game/core/constants/Events.h\"\n\n"
      "namespace StrConstants {\n\n"
      "// What the panels' elements raise: clicks, new values, and panels that are shown or hidden.\n"
      "struct UIEvents : OtherUIEvents {\n  CONSTANTS(";
  const char* comma = "";
  for (const auto& [name, event] : constants) {
    out += comma + ("\n      " + name) + " = \"" + event + "\"";
    comma = ",";
  }
  return out + ");\n};\n\n}  // namespace StrConstants\n";
}

}  // namespace layouts
