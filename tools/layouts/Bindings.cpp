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
  const Element* element;
  std::string path, name;
  std::vector<std::string> paths, eventNames;
  // All parts that it has in any of them, with the class of a nested layout.
  std::vector<std::pair<std::string, std::string>> parts;
};

std::string PlainName(const std::string& type) {
  const std::size_t colon = type.rfind(':');
  return colon == std::string::npos ? type : type.substr(colon + 1);
}

std::string Identifier(const std::string& name) {
  std::string out;
  for (const char c : name) {
    if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') out += c;
  }
  return out;
}

void Walk(const Element& element, const std::string& path, std::vector<Bound>& out) {
  if (!element.unbound) out.push_back({&element, path, {}});
  if (!element.nested.empty() && !element.bindInside) return;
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
  std::map<std::string, std::string> spaces;
  for (const std::string& type : types) {
    const std::size_t colon = type.rfind("::");
    spaces[colon == std::string::npos ? "" : type.substr(0, colon)] += " class " + PlainName(type) + ";";
  }
  std::string out;
  for (const auto& [space, classes] : spaces) {
    out += space.empty() ? classes.substr(1) + "\n" : "namespace " + space + " {" + classes + " }\n";
  }
  return out;
}

}  // namespace

std::string WriteBinding(const std::vector<const Layout*>& twins, const Parts& parts, Library& library,
                         std::set<std::string>& events) {
  const Layout& layout = *twins[0];
  const bool raises = !layout.events.empty();
  std::vector<Bound> bound;
  for (std::size_t twin = 0; twin < twins.size(); ++twin) {
    if (raises) events.insert("On" + twins[twin]->events + "ChangeActive");
    std::vector<Bound> own;
    Walk(twins[twin]->root, "", own);
    std::map<std::string, int> names;
    for (std::size_t i = 0; i < own.size(); ++i) {
      // The roots are one element, whatever they are called.
      const std::string name = Identifier(i == 0 ? layout.name : own[i].element->name);
      const int number = names[name]++;
      own[i].name = name + (number ? std::to_string(number) : "");
      auto known = std::find_if(bound.begin(), bound.end(), [&](const Bound& b) { return b.name == own[i].name; });
      if (known == bound.end()) known = bound.insert(bound.end(), own[i]);
      known->paths.resize(twins.size(), kMissing);
      if (known->paths[twin] != kMissing) Refuse(*own[i].element, own[i].name);
      known->eventNames.resize(twins.size(), own[i].element->name);
      known->paths[twin] = own[i].path;
      known->eventNames[twin] = own[i].element->name;
      for (const Look::PartLook& look : own[i].element->look.parts) {
        if (i == 0 && look.part == PlainName(layout.type)) continue;
        const Part* part = parts.Find(look.part);
        // The class of a nested layout; the root's own is the one that derives from this.
        if (!part && own[i].element->nested.empty()) continue;
        const std::pair found{look.part, part ? part->type : library.Get(own[i].element->nested).type};
        if (std::find(known->parts.begin(), known->parts.end(), found) == known->parts.end()) {
          known->parts.push_back(found);
        }
      }
    }
  }
  // A literal, or the choice among those of the twins.
  const auto here = [](const std::vector<std::string>& values) {
    std::string all;
    for (const std::string& value : values) {
      all += (all.empty() ? "" : ", ") + (value == kMissing ? "nullptr" : "\"" + value + "\"");
    }
    const bool same = std::count(values.begin(), values.end(), values[0]) == static_cast<long>(values.size());
    return same ? "\"" + values[0] + "\"" : "Here(" + all + ")";
  };

  const std::string name = layout.name + "Components";
  std::set<std::string> types, members;
  std::string accessors, handlers, wires;
  for (std::size_t i = 0; i < bound.size(); ++i) {
    const Element* element = bound[i].element;
    const std::string& numbered = bound[i].name;
    const std::string at = "#line " + std::to_string(element->line) + " \"" + element->file + "\"\n";
    const std::string where = std::to_string(i) + ", " + here(bound[i].paths);
    const auto member = [&](const std::string& member) {
      if (!members.insert(member).second) Refuse(*element, member);
      return member;
    };
    const auto accessor = [&](const std::string& part, const std::string& shortWord) {
      return member(layout.shortNames ? numbered + shortWord : part + numbered);
    };
    accessors +=
        at + "  engine::SceneObject* " + accessor("Object", "Object") + "() const { return Element(" + where + "); }";

    for (const auto& [partName, type] : bound[i].parts) {
      const Part* part = parts.Find(partName);
      types.insert(type);
      accessors += " " + type + "* " +
                   accessor(partName, partName == "Label"              ? "Text"
                                      : partName == "Image"            ? "Img"
                                      : part && part->wired == "click" ? "Btn"
                                                                       : partName) +
                   "() const { return Part<" + type + ">(" + where + "); }";
      if (!part || part->wired.empty() || layout.shortNames) continue;

      const bool click = part->wired == "click";
      const std::size_t underscore = numbered.find('_');
      const std::string handler =
          member("On" + (underscore == std::string::npos ? partName + numbered : numbered.substr(underscore + 1)) +
                 (click ? "Clicked" : "ValueChanged"));
      const std::string argument = click                     ? ""
                                   : part->wired == "bool"   ? "bool on"
                                   : part->wired == "number" ? "int value"
                                   : part->wired == "place"  ? "engine::Vec2 place"
                                                             : "const std::string& text";
      std::string event;
      if (raises) {
        std::vector<std::string> raised;
        for (std::size_t twin = 0; twin < twins.size(); ++twin) {
          raised.push_back("On" + twins[twin]->events + bound[i].eventNames[twin] +
                           (click ? "Clicked" : "ValueChanged"));
          if (bound[i].paths[twin] != kMissing) events.insert(raised.back());
        }
        event = " Raise(" + here(raised) + (click ? "" : ", " + argument.substr(argument.rfind(' ') + 1)) + "); ";
      }
      handlers += at + "  virtual void " + handler + "(" + argument + ") {" + event + "}\n";
      wires += "    Wire(Element(" + where + "), static_cast<" +
               (click                     ? "Click"
                : part->wired == "bool"   ? "Toggled"
                : part->wired == "number" ? "Chosen"
                : part->wired == "place"  ? "Scrolled"
                                          : "Typed") +
               ">(&" + name + "::" + handler + "));\n";
    }
    accessors += "\n";
  }
  if (layout.shortNames) wires = "    BindButtonEvent();\n";
  std::string finders;
  for (const std::string& type : types) {
    finders += type + "* PartOf(const SceneObject&, int nth, " + type + "*);\n";
  }
  std::string number;
  std::vector<std::string> eventNames;
  for (std::size_t twin = 0; twin < twins.size(); ++twin) {
    eventNames.push_back(twins[twin]->events);
    if (twin) number += "layout == \"" + twins[twin]->name + "\" ? " + std::to_string(twin) + " : ";
  }
  return "// Generated from " + layout.file + ".\n#pragma once\n\n#include \"game/ui/framework/BoundPanel.h\"\n\n" +
         Declarations(types) + "\nnamespace engine {\n" + finders +
         "}  // namespace engine\n\nnamespace UIModule {\n\nclass " + name +
         " : public UIFramework::BoundPanel {\n public:\n" + accessors + "\n" + handlers + "\n protected:\n" +
         (raises ? "  const char* EventName() const override { return " + here(eventNames) + "; }\n" : "") +
         (number.empty() ? ""
                         : "  int TwinNumber(std::string_view layout) const override { return " + number + "0; }\n") +
         "  void AddEvent() override {\n" + wires + "  }\n};\n" +
         (layout.plain ? "\nclass " + layout.name + " : public " + name + " {};\n" : "") +
         "\n}  // namespace UIModule\n";
}

std::string WritePlainClasses(const std::vector<const Layout*>& layouts) {
  std::string includes, classes;
  for (const Layout* layout : layouts) {
    if (!layout->plain) continue;
    includes += "#include \"game/ui/bindings/" + layout->name + "Components.h\"\n";
    classes += "PANEL_CLASS(UIModule, " + layout->name + ");\n";
  }
  return "// Generated from content/ui/.\n#include \"engine/ui/PartType.h\"\n" + includes + "\n" + classes;
}

std::string WriteEvents(const std::set<std::string>& events) {
  std::map<std::string, std::string> constants;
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
