// The packed form, a line for each thing, its kind in the first letter:
//   E DEPTH LINE ACTIVE NAME   an element
//   F FILE                     where this and the following elements are written
//   R and ten numbers          its rectangle: anchors, pivot, position, size
//   T SCALE DEGREES            only when it is scaled or turned
//   C PART, P KEY=VALUE        its parts with their properties
#include <algorithm>
#include <array>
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

// What a line says of an element's place.
std::string Place(const Element& element, const char* key) {
  const auto found = element.look.place.find(key);
  return found == element.look.place.end() ? std::string() : found->second;
}

double ToNumber(const Element& element, const std::string& text, const char* what) {
  char* end;
  const double value = std::strtod(text.c_str(), &end);
  if (text.empty() || *end) throw Fault(element.file, element.line, std::string(what) + " is no number: " + text);
  return value;
}

// Where it hangs: 0 for left and bottom, 1 for right and top.
std::array<double, 2> Anchor(const Element& element) {
  std::array<double, 2> at{0.5, 0.5};
  for (std::string rest = Place(element, "at"); !rest.empty();) {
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
  return at;
}

// From the left, the bottom, the right and the top.
std::array<double, 4> Inset(const Element& element) {
  const std::string text = Place(element, "inset");
  if (text.empty()) return {};
  std::vector<double> values;
  for (std::size_t from = 0; from <= text.size();) {
    const std::size_t comma = std::min(text.find(',', from), text.size());
    values.push_back(ToNumber(element, text.substr(from, comma - from), "inset"));
    from = comma + 1;
  }
  // One for all sides, two for the sides and for top and bottom, four from the left one on against the clock.
  if (values.size() != 1 && values.size() != 2 && values.size() != 4) {
    throw Fault(element.file, element.line, "inset= takes 1, 2 or 4 numbers");
  }
  std::array<double, 4> inset;
  for (std::size_t i = 0; i < 4; ++i) inset[i] = values[i % values.size()];
  return inset;
}

// One axis of an element's place.
struct Axis {
  double anchorMin = 0.5, anchorMax = 0.5, position = 0, size = 100;
  std::string mode = "fixed";
  double pivot = 0.5;
};

class Packer {
 public:
  explicit Packer(const Parts& parts) : parts_(parts) {}

  void Add(const Element& element, int depth, bool inGroup) {
    if (element.file != file_) out_ += "F " + (file_ = element.file) + "\n";
    out_ += "E " + std::to_string(depth) + " " + std::to_string(element.line) +
            (Place(element, "hidden").empty() ? " 1 " : " 0 ") + element.name + "\n";
    const bool managed = inGroup && Place(element, "free").empty();
    bool sized = false, group = false;
    for (const Look::PartLook& part : element.look.parts) {
      if (const Part* known = parts_.Find(part.part)) {
        sized |= known->sized;
        group |= known->group;
      }
    }
    const std::array<Axis, 2> axes{AxisOf(element, 0, depth == 0, managed, sized),
                                   AxisOf(element, 1, depth == 0, managed, sized)};
    AddRectangle(element, axes);
    AddSizing(element, axes, inGroup && !managed);
    AddParts(element.look);
    for (const Element& child : element.children) Add(child, depth + 1, group);
  }

  std::string out_;

 private:
  // 0 is the one across, 1 the one upwards.
  static Axis AxisOf(const Element& element, std::size_t i, bool root, bool managed, bool sized) {
    const double at = Anchor(element)[i];
    const std::array<double, 4> inset = Inset(element);
    Axis axis;
    const std::string given = Place(element, i ? "h" : "w");
    const std::string size = !given.empty() ? given : managed ? "automatic" : sized ? "fit" : "fill";
    if (size == "automatic" || size == "fit" || (size == "fill" && managed)) {
      axis.mode = size;
    } else if (size == "fill") {
      axis = {0, 1, (inset[i] - inset[i + 2]) / 2, -(inset[i] + inset[i + 2])};
      // A root may come to stand in a stack or a list after all.
      if (root && !given.empty()) axis.mode = size;
    } else if (size.back() == '%') {
      const double part = ToNumber(element, size.substr(0, size.size() - 1), "a size") / 100;
      axis = {at * (1 - part), at * (1 - part) + part, 0, 0};
      if (managed) throw Fault(element.file, element.line, "a share of the size needs 'free' here");
    } else {
      axis.size = ToNumber(element, size, "a size");
    }
    const bool point = axis.anchorMin == axis.anchorMax;
    if (!managed && point) {
      axis.anchorMin = axis.anchorMax = at;
      if (at == 0) axis.position = inset[i] + axis.size / 2;
      if (at == 1) axis.position = -inset[i + 2] - axis.size / 2;
    }
    if (const std::string move = Place(element, i ? "y" : "x"); !move.empty()) {
      axis.position += ToNumber(element, move, "a place");
    }
    // The middle, or the point that is to hang where at= says.
    if (const std::string text = Place(element, "pivot"); !text.empty()) {
      const std::size_t comma = std::min(text.find(','), text.size() - 1);
      axis.pivot = ToNumber(element, i ? text.substr(comma + 1) : text.substr(0, comma), "pivot");
      if (axis.pivot != 0.5 && point) axis.position += at == 0 ? -axis.size / 2 : at == 1 ? axis.size / 2 : 0;
    }
    return axis;
  }

  void AddRectangle(const Element& element, const std::array<Axis, 2>& axes) {
    const auto& [x, y] = axes;
    out_ += "R";
    for (const double value : {x.anchorMin, y.anchorMin, x.anchorMax, y.anchorMax, x.pivot, y.pivot, x.position,
                               y.position, x.size, y.size}) {
      out_ += " " + Number(value);
    }
    out_ += "\n";
    const std::string scale = Place(element, "scale"), turn = Place(element, "turn");
    if (scale.empty() && turn.empty()) return;
    out_ += "T " + Number(scale.empty() ? 1 : ToNumber(element, scale, "scale")) + " " +
            Number(turn.empty() ? 0 : ToNumber(element, turn, "turn")) + "\n";
  }

  void AddSizing(const Element& element, const std::array<Axis, 2>& axes, bool free) {
    std::string sizing;
    const auto add = [&](const std::string& key, const std::string& value) {
      sizing += "P " + key + "=" + value + "\n";
    };
    if (axes[0].mode != "fixed") add("width", axes[0].mode);
    if (axes[1].mode != "fixed") add("height", axes[1].mode);
    for (const char* key : {"minw", "minh", "maxw", "grow", "beside"}) {
      if (const std::string value = Place(element, key); !value.empty()) add(key, value);
    }
    if (free) add("free", "1");
    if (!sizing.empty()) out_ += "C Sizing\n" + sizing;
  }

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
