// The packed form, a line for each thing, its kind in the first letter:
//   E DEPTH LINE ACTIVE NAME   an element
//   F FILE                     where this and the following elements are written
//   R and ten numbers          its rectangle: anchors, pivot, position, size
//   T SCALE DEGREES            only when it is scaled or turned
//   C PART, P KEY=VALUE        its parts with their properties
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "tools/layouts/Layout.h"

namespace layouts {
namespace {

std::string Number(double value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.6g", value + 0.0);
  return text;
}

std::string Escaped(const std::string& text) {
  std::string out;
  for (const char c : text) {
    if (c == '\n') {
      out += "\\n";
    } else if (c == '\\') {
      out += "\\\\";
    } else {
      out += c;
    }
  }
  return out;
}

// One axis of an element's place.
struct Axis {
  double anchorMin = 0.5, anchorMax = 0.5, position = 0, size = 100;
  std::string mode = "fixed";
};

class Packer {
 public:
  explicit Packer(const Parts& parts) : parts_(parts) {}

  void Add(const Element& element, int depth, bool inGroup) {
    if (element.file != file_) out_ += "F " + (file_ = element.file) + "\n";
    const auto place = [&](const char* key) {
      const auto found = element.look.place.find(key);
      return found == element.look.place.end() ? std::string() : found->second;
    };
    const auto number = [&](const std::string& text, const char* key) {
      char* end;
      const double value = std::strtod(text.c_str(), &end);
      if (text.empty() || *end) throw Fault(element.file, element.line, std::string(key) + " is no number: " + text);
      return value;
    };
    out_ += "E " + std::to_string(depth) + " " + std::to_string(element.line) +
            (place("hidden").empty() ? " 1 " : " 0 ") + element.name + "\n";

    const bool managed = inGroup && place("free").empty();
    bool sized = false, group = false;
    for (const Look::PartLook& part : element.look.parts) {
      if (const Part* known = parts_.Find(part.part)) {
        sized |= known->sized;
        group |= known->group;
      }
    }

    double at[2] = {0.5, 0.5}, inset[4] = {};  // left, bottom, right, top
    for (std::string rest = place("at"); !rest.empty();) {
      const std::size_t dash = std::min(rest.find('-'), rest.size());
      const std::string word = rest.substr(0, dash);
      rest.erase(0, dash + 1);
      if (word == "left" || word == "right") {
        at[0] = word == "right";
      } else if (word == "top" || word == "bottom") {
        at[1] = word == "top";
      } else if (word != "centre") {
        throw Fault(element.file, element.line, "at= takes left, right, top, bottom, centre, joined with -");
      }
    }
    if (const std::string text = place("inset"); !text.empty()) {
      std::vector<double> values;
      for (std::size_t from = 0; from <= text.size();) {
        const std::size_t comma = std::min(text.find(',', from), text.size());
        values.push_back(number(text.substr(from, comma - from), "inset"));
        from = comma + 1;
      }
      // One for all sides, two for the sides and for top and bottom, four from the left one on against the clock.
      if (values.size() != 1 && values.size() != 2 && values.size() != 4) {
        throw Fault(element.file, element.line, "inset= takes 1, 2 or 4 numbers");
      }
      for (std::size_t i = 0; i < 4; ++i) inset[i] = values[i % values.size()];
    }

    Axis axes[2];
    for (int i = 0; i < 2; ++i) {
      Axis& axis = axes[i];
      std::string size = place(i ? "h" : "w");
      if (size.empty()) size = managed ? "automatic" : sized ? "fit" : "fill";
      if (size == "automatic" || size == "fit" || (size == "fill" && managed)) {
        axis.mode = size;
      } else if (size == "fill") {
        axis = {0, 1, (inset[i] - inset[i + 2]) / 2, -(inset[i] + inset[i + 2])};
        // A root may come to stand in a stack or a list after all.
        if (depth == 0 && !place(i ? "h" : "w").empty()) axis.mode = size;
      } else if (size.back() == '%') {
        const double part = number(size.substr(0, size.size() - 1), "a size") / 100;
        axis = {at[i] * (1 - part), at[i] * (1 - part) + part, 0, 0};
        if (managed) throw Fault(element.file, element.line, "a share of the size needs 'free' here");
      } else {
        axis.size = number(size, "a size");
      }
      if (!managed && axis.anchorMin == axis.anchorMax) {
        axis.anchorMin = axis.anchorMax = at[i];
        if (at[i] == 0) axis.position = inset[i] + axis.size / 2;
        if (at[i] == 1) axis.position = -inset[i + 2] - axis.size / 2;
      }
      if (const std::string move = place(i ? "y" : "x"); !move.empty()) axis.position += number(move, "a place");
    }
    // The middle, or the point that is to hang where at= says.
    double pivot[2] = {0.5, 0.5};
    if (const std::string text = place("pivot"); !text.empty()) {
      const std::size_t comma = std::min(text.find(','), text.size() - 1);
      for (int i = 0; i < 2; ++i) {
        pivot[i] = number(i ? text.substr(comma + 1) : text.substr(0, comma), "pivot");
        if (pivot[i] == 0.5 || axes[i].anchorMin != axes[i].anchorMax) continue;
        axes[i].position += at[i] == 0 ? -axes[i].size / 2 : at[i] == 1 ? axes[i].size / 2 : 0;
      }
    }
    out_ += "R";
    for (const double value : {axes[0].anchorMin, axes[1].anchorMin, axes[0].anchorMax, axes[1].anchorMax, pivot[0],
                               pivot[1], axes[0].position, axes[1].position, axes[0].size, axes[1].size}) {
      out_ += " " + Number(value);
    }
    out_ += "\n";
    if (!place("scale").empty() || !place("turn").empty()) {
      out_ += "T " + Number(place("scale").empty() ? 1 : number(place("scale"), "scale")) + " " +
              Number(place("turn").empty() ? 0 : number(place("turn"), "turn")) + "\n";
    }

    std::string sizing;
    const auto size = [&](const std::string& key, const std::string& value) {
      sizing += "P " + key + "=" + value + "\n";
    };
    if (axes[0].mode != "fixed") size("width", axes[0].mode);
    if (axes[1].mode != "fixed") size("height", axes[1].mode);
    for (const char* key : {"minw", "minh", "maxw", "grow", "beside"}) {
      if (!place(key).empty()) size(key, place(key));
    }
    if (inGroup && !managed) size("free", "1");
    if (!sizing.empty()) out_ += "C Sizing\n" + sizing;
    AddParts(element.look);
    for (const Element& child : element.children) Add(child, depth + 1, group);
  }

  std::string out_;

 private:
  void AddParts(const Look& look) {
    for (const Look::PartLook& part : look.parts) {
      out_ += "C " + part.part + "\n";
      for (const auto& [key, value] : part.settings) out_ += "P " + key + "=" + Escaped(value) + "\n";
    }
  }

  const Parts& parts_;
  std::string file_;
};

}  // namespace

std::string Pack(const Layout& layout, const Parts& parts) {
  Packer packer(parts);
  packer.Add(layout.root, 0, false);
  return std::move(packer.out_);
}

std::string PackStyles(const Theme& theme, const Parts& parts) {
  Packer packer(parts);
  for (const auto& [name, look] : theme.All()) {
    Element element;
    element.name = name;
    element.look = look;
    packer.Add(element, 0, true);
  }
  return std::move(packer.out_);
}

}  // namespace layouts
