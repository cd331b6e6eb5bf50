/*
 * Turns indented text into a tree of lines split into words, and reads and writes whole files.
 * ParseLines cuts the text at line ends and takes the depth from the indent, ParseWords splits the
 * rest, and Quoted takes over at a quotation mark. File and line number travel along so that a
 * Fault can name the place.
 */
#include "tools/layouts/Source.h"

#include "tools/Files.h"

namespace layouts {
namespace {

// A quoted text from its opening mark on; `at` ends behind the closing one.
std::string Quoted(std::string_view line, std::size_t& at, const std::string& file, int number) {
  const char mark = line[at++];
  std::string text;
  for (; at < line.size() && line[at] != mark; ++at) {
    // Escapes work between double marks only: \n gives a line break, and a backslash before
    // another character gives that character. Between single marks a backslash is plain text.
    if (line[at] == '\\' && mark == '"' && at + 1 < line.size()) {
      ++at;
      text += line[at] == 'n' ? '\n' : line[at];
    } else {
      text += line[at];
    }
  }
  if (at >= line.size()) throw Fault(file, number, std::string("the closing ") + mark + " is missing");
  ++at;
  return text;
}

std::vector<Word> ParseWords(std::string_view line, const std::string& file, int number) {
  std::vector<Word> words;
  for (std::size_t at = 0;;) {
    while (at < line.size() && line[at] == ' ') ++at;
    // A # starts a remark only with a blank or the line's end behind it, so the colour #4a2f1c
    // stays a word.
    if (at >= line.size() || (line[at] == '#' && (at + 1 == line.size() || line[at + 1] == ' '))) return words;
    Word word;
    if (line[at] == '"' || line[at] == '\'') {
      word.text = line[at] == '"';
      word.value = Quoted(line, at, file, number);
    } else {
      while (at < line.size() && line[at] != ' ') {
        // The first = ends the key and later ones belong to the value: a=b=c has key a and value
        // b=c.
        if (line[at] == '=' && word.key.empty()) {
          word.key = std::move(word.value);
          word.value.clear();
          ++at;
          if (at < line.size() && (line[at] == '"' || line[at] == '\'')) {
            word.value = Quoted(line, at, file, number);
            break;
          }
        } else {
          word.value += line[at++];
        }
      }
    }
    words.push_back(std::move(word));
  }
}

}  // namespace

std::vector<Line> ParseLines(std::string_view text, const std::string& file) {
  std::vector<Line> lines;
  // The lists that a line of each depth goes into.
  std::vector<std::vector<Line>*> open{&lines};
  int number = 0;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    ++number;
    const std::size_t indent = line.find_first_not_of(' ');
    // A line that gets past here has at least one word, and callers rely on that when they take
    // words[0].
    if (indent == std::string_view::npos || line[indent] == '#') continue;
    if (line.find('\t') != std::string_view::npos) throw Fault(file, number, "indent with blanks, not with tabs");
    const std::size_t depth = indent / 2;
    if (indent % 2 || depth >= open.size()) throw Fault(file, number, "indent by two blanks for every step");
    // Drops the lists of deeper lines before anything is added at this depth: push_back may move
    // the lines, and pointers to their below would dangle.
    open.resize(depth + 1);
    open[depth]->push_back({number, ParseWords(line.substr(indent), file, number), {}});
    open.push_back(&open[depth]->back().below);
  }
  return lines;
}

std::string ReadSource(const std::string& path) {
  std::string text;
  if (!tools::ReadFile(path, text)) throw std::runtime_error(path + ": can't be read");
  return text;
}

void Write(const std::string& path, const std::string& text) {
  if (!tools::WriteIfChanged(path, text)) throw std::runtime_error(path + ": can't be written");
}

}  // namespace layouts
