// A screen, a popup or a cell: one file NAME.ui with the tree of its elements.
//
//   popup PopUp                        a style and the element's name, nested as they are drawn
//     title TxtTitle "Surrender?"      a text, settings, flags
//     use NewRewardItemUI Reward w=180 another layout; a name and settings are optional
//       /Count colour=$ink             sets something of an element inside it
//     button.confirm DoneBtn
//       + BadgeButton badge=Shop       one more part
//     holder 'Black (1)' unbound       no accessors for this one, only for what is in it
//
// A root "use OTHER NAME" makes another layout with changes.
// On the root's line: class=NAMESPACE::NAME of the hand-written class if it isn't called like the layout (none: no
// class), binding=OTHER to share the classes of another layout, its twin, events=NAME for the name in its events (none:
// no events), short for the older kind with short names, whose class wires its elements itself, in BindButtonEvent, and
// which raises no events.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "tools/layouts/Theme.h"

namespace layouts {

struct Element {
  std::string name, file;
  int line = 0;
  // The root of another layout, with that layout's class.
  std::string nested;
  // Whether elements inside a nested layout are bound too.
  bool bindInside = false, unbound = false;
  Look look;
  std::vector<Element> children;
};

struct Layout {
  std::string name, file;
  // With its namespace; empty when there is none.
  std::string type, binding, events;
  bool shortNames = false;
  // Nobody has written its class: the build makes one that adds nothing.
  bool plain = false;
  Element root;
};

class Library {
 public:
  // The classes are those that are written by hand.
  Library(const Theme& theme, const std::vector<std::string>& files, const std::set<std::string>& classes);

  const std::vector<std::string>& Names() const { return names_; }
  const Layout& Get(const std::string& name, const std::string& file = {}, int line = 0);

 private:
  std::unique_ptr<Layout> Load(const std::string& name, const std::string& file);
  Element Read(const Line& line, const std::string& file);
  void ReadInside(Element& element, const Line& line, const std::string& file);

  const Theme& theme_;
  const std::set<std::string>& classes_;
  std::vector<std::string> names_;
  std::map<std::string, std::string> files_;
  // Empty while a layout is being read, so that one that holds itself is found out.
  std::map<std::string, std::unique_ptr<Layout>> layouts_;
};

// What the running program reads: elements with their places, parts and properties, all styles resolved.
std::string Pack(const Layout& layout, const Parts& parts);
std::string PackStyles(const Theme& theme, const Parts& parts);

}  // namespace layouts
