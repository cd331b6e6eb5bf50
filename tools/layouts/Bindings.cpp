#include "tools/layouts/Bindings.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

namespace layouts {
namespace {

struct Bound {
  const Element* element;
  std::string path, name;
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

std::string WriteBinding(const Layout& layout, const Parts& parts, Library& library, std::set<std::string>& events) {
  if (!layout.events.empty()) events.insert("On" + layout.events + "ChangeActive");
  std::vector<Bound> bound;
  Walk(layout.root, "", bound);
  std::map<std::string, int> names;
  for (Bound& b : bound) {
    const std::string name = Identifier(b.element->name);
    const int number = names[name]++;
    b.name = name + (number ? std::to_string(number) : "");
  }

  const std::string name = layout.name + "Components";
  std::set<std::string> types, members;
  std::string accessors, handlers, wires;
  for (std::size_t i = 0; i < bound.size(); ++i) {
    const auto& [element, path, numbered] = bound[i];
    const std::string at = "#line " + std::to_string(element->line) + " \"" + element->file + "\"\n";
    const std::string where = std::to_string(i) + ", \"" + path + "\"";
    const auto member = [&](const std::string& member) {
      if (!members.insert(member).second) {
        throw Fault(element->file, element->line, "two elements give " + member + "; rename this one");
      }
      return member;
    };
    const auto accessor = [&](const std::string& part, const std::string& shortWord) {
      return member(layout.shortNames ? numbered + shortWord : part + numbered);
    };
    accessors +=
        at + "  engine::SceneObject* " + accessor("Object", "Object") + "() const { return Element(" + where + "); }";

    for (const Look::PartLook& look : element->look.parts) {
      if (i == 0 && look.part == PlainName(layout.type)) continue;
      const Part* part = parts.Find(look.part);
      std::string type = part ? part->type : "";
      if (!part) {
        // The class of a nested layout; the root's own is the one that derives from this.
        if (element->nested.empty()) continue;
        type = library.Get(element->nested).type;
      }
      types.insert(type);
      accessors += " " + type + "* " +
                   accessor(look.part, look.part == "Label"             ? "Text"
                                       : look.part == "Image"           ? "Img"
                                       : part && part->wired == "click" ? "Btn"
                                                                        : look.part) +
                   "() const { return Part<" + type + ">(" + where + "); }";
      if (!part || part->wired.empty() || layout.shortNames) continue;

      const bool click = part->wired == "click";
      const std::size_t underscore = numbered.find('_');
      const std::string handler =
          member("On" + (underscore == std::string::npos ? look.part + numbered : numbered.substr(underscore + 1)) +
                 (click ? "Clicked" : "ValueChanged"));
      const std::string argument = click                    ? ""
                                   : part->wired == "bool"  ? "bool on"
                                   : part->wired == "place" ? "engine::Vec2 place"
                                                            : "const std::string& text";
      std::string event;
      if (!layout.events.empty()) {
        const std::string raised = "On" + layout.events + element->name + (click ? "Clicked" : "ValueChanged");
        events.insert(raised);
        event = " Raise(\"" + raised + "\"" + (click ? "" : ", " + argument.substr(argument.rfind(' ') + 1)) + "); ";
      }
      handlers += at + "  virtual void " + handler + "(" + argument + ") {" + event + "}\n";
      wires += "    Wire(Element(" + where + "), static_cast<" +
               (click                    ? "Click"
                : part->wired == "bool"  ? "Toggled"
                : part->wired == "place" ? "Scrolled"
                                         : "Typed") +
               ">(&" + name + "::" + handler + "));\n";
    }
    accessors += "\n";
  }
  std::string finders;
  for (const std::string& type : types) {
    finders += type + "* PartOf(const SceneObject&, int nth, " + type + "*);\n";
  }
  return "// Generated from " + layout.file + ".\n#pragma once\n\n#include \"game/ui/framework/BoundPanel.h\"\n\n" +
         Declarations(types) + "\nnamespace engine {\n" + finders +
         "}  // namespace engine\n\nnamespace UIModule {\n\nclass " + name +
         " : public UIFramework::BoundPanel {\n public:\n" + accessors + "\n" + handlers + "\n protected:\n" +
         (layout.events.empty() ? ""
                                : "  const char* EventName() const override { return \"" + layout.events + "\"; }\n") +
         "  void AddEvent() override {\n" + wires + "  }\n};\n\n}  // namespace UIModule\n";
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
