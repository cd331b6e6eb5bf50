// The text that layouts, themes and part lists are written in: one thing a line, what belongs to it indented below.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace layouts {

// What is wrong with a source, with its place: "FILE:LINE: what".
struct Fault : std::runtime_error {
  Fault(const std::string& file, int line, const std::string& what)
      : std::runtime_error(file + ":" + std::to_string(line) + ": " + what) {}
};

// word, key=value, "text" or 'a name with blanks'.
struct Word {
  std::string key, value;
  bool text = false;

  bool Plain() const { return key.empty() && !text; }
};

struct Line {
  int number = 0;
  std::vector<Word> words;
  std::vector<Line> below;
};

// Lines that are empty or begin with # are passed over; every step in is two blanks.
std::vector<Line> ParseLines(std::string_view text, const std::string& file);

// Both throw where they fail.
std::string ReadSource(const std::string& path);
void Write(const std::string& path, const std::string& text);

}  // namespace layouts
