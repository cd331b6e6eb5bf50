// The components that a layout's elements can carry. Lists of them lie beside the code, in files named *.parts:
//
//   Image engine::Image engine/ui/Image.h
//     sprite SetSprite
//     fill SetFill
//
// a name for layouts, the class, its header, and what it is besides (sized: it knows how large it wants to be; group:
// it places its children; click: it is a button; bool, number, place or text: it tells a changed value of that kind);
// below, each property with the member that takes it, a function with one argument or a field.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/layouts/Source.h"

namespace layouts {

struct Part {
  struct Property {
    std::string name, member;
    int line = 0;
  };
  std::string name, type, header, wired;
  bool group = false, sized = false;
  int line = 0;
  std::vector<Property> properties;

  bool Has(const std::string& property) const;
};

class Parts {
 public:
  // Adds a file's parts and returns them.
  const std::vector<Part>& Read(const std::string& file);
  const Part* Find(const std::string& name) const;

 private:
  std::map<std::string, std::vector<Part>> files_;
};

// The C++ file that makes a list's components known to the program.
std::string WriteParts(const std::string& file, const std::vector<Part>& parts);

}  // namespace layouts
