/*
 * Matches names against patterns of plain text and places in braces, and collects the values that
 * the places stand for. Parse cuts a pattern into pieces, and MatchFrom goes through them by
 * recursion, trying each filling of a place until the rest fits as well. A place with a list takes
 * one of its names or, if marked with ~, free text in which Speaks looks for one. The lists keep
 * their names longest first, and both ways of searching rely on that.
 */
#include "engine/assets/NameRules.h"

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

char Lower(char c) {
  return static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
}

bool SameLetter(char a, char b) {
  return Lower(a) == Lower(b);
}

void Bind(const NameLists::List& list, int row, const std::string& place, NameValues& values) {
  // Starts at 1, because field 0 is the name, which the callers set themselves. Place "who" and
  // field "rarity" give "who.rarity".
  for (std::size_t i = 1; i < list.fields.size(); ++i) values[place + "." + list.fields[i]] = list.rows[row][i];
}

}  // namespace

void NameLists::Define(std::string_view name, std::vector<std::string> fields) {
  List& list = lists_[std::string(name)];
  // The first definition settles the fields; a later one of the same name changes nothing, and its
  // rows join the earlier ones.
  if (list.fields.empty()) {
    list.fields = std::move(fields);
    list.fields.insert(list.fields.begin(), "name");
  }
}

bool NameLists::AddRow(std::string_view name, std::vector<std::string> cells) {
  // The list must have been defined, as the result of find is used unchecked.
  List& list = lists_.find(name)->second;
  // Asked before the resize, which cuts off surplus cells and fills up missing ones with empty
  // text. The row is added in either case.
  const bool fits = cells.size() <= list.fields.size();
  cells.resize(list.fields.size());
  const int row = static_cast<int>(list.rows.size());
  std::string_view names = cells[0];
  while (!names.empty()) {
    const std::size_t comma = std::min(names.find(','), names.size());
    const auto longer = [](const auto& a, const auto& b) { return a.first.size() > b.first.size(); };
    const std::pair<std::string, int> way(names.substr(0, comma), row);
    // Longest first, and among equal lengths the earlier one first, since upper_bound inserts
    // behind its equals.
    list.names.insert(std::upper_bound(list.names.begin(), list.names.end(), way, longer), way);
    names.remove_prefix(std::min(comma + 1, names.size()));
  }
  // The first of several names becomes the name of the row. This has to wait until here, because
  // names is a view into this cell.
  cells[0] = cells[0].substr(0, cells[0].find(','));
  list.rows.push_back(std::move(cells));
  return fits;
}

const NameLists::List* NameLists::Find(std::string_view name) const {
  const auto found = lists_.find(name);
  return found == lists_.end() ? nullptr : &found->second;
}

// Cuts at signs, before a capital that follows no capital, and between letters and digits, all in
// small letters: "HeroCard02_big" gives hero, card, 02 and big. Capitals in a row do not part, so
// "UIPanel" stays one word.
std::vector<std::string> NameLists::Parts(std::string_view text) {
  std::vector<std::string> parts;
  char before = '\0';
  for (const char c : text) {
    const auto u = static_cast<unsigned char>(c), b = static_cast<unsigned char>(before);
    if (!std::isalnum(u)) {
      before = '\0';
      continue;
    }
    if (before == '\0' || (std::isupper(u) && !std::isupper(b)) || (std::isdigit(u) != 0) != (std::isdigit(b) != 0)) {
      parts.emplace_back();
    }
    parts.back() += Lower(c);
    before = c;
  }
  return parts;
}

// Gives the row of the longest name that occurs in the text, or -1. As the names come longest
// first, the first hit stands and all after it are skipped.
int NameLists::Speaks(const List& list, std::string_view text) {
  const std::vector<std::string> parts = Parts(text);
  int best = -1;
  std::size_t covered = 0;
  for (const auto& [name, row] : list.names) {
    const std::vector<std::string> wanted = Parts(name);
    if (name.size() <= covered || wanted.empty()) continue;
    // Its words stand there one after the other, or one long word stands inside another ("mutouxiang").
    const bool whole = std::search(parts.begin(), parts.end(), wanted.begin(), wanted.end()) != parts.end();
    // Only a single word of four letters or more may stand inside another: "wood" is found in
    // "woodbox", but "cat" not in "location".
    const bool inside = !whole && wanted.size() == 1 && name.size() >= 4 &&
                        std::any_of(parts.begin(), parts.end(),
                                    [&](const std::string& part) { return part.find(wanted[0]) != std::string::npos; });
    if (whole || inside) {
      best = row;
      covered = name.size();
    }
  }
  return best;
}

std::optional<NamePattern> NamePattern::Parse(std::string_view text) {
  NamePattern pattern;
  while (!text.empty()) {
    Piece piece;
    piece.place = text.front() == '{';
    const std::size_t end = piece.place ? text.find('}') : std::min(text.find('{'), text.size());
    if (end == std::string_view::npos) return std::nullopt;
    // The flag counts as 0 or 1 and so skips the opening brace.
    piece.text = text.substr(piece.place, end - piece.place);
    if (piece.place) {
      piece.deep = piece.text.ends_with('*');
      const std::size_t mark = piece.text.find_first_of(":~");
      piece.speaks = mark != std::string::npos && piece.text[mark] == '~';
      // Without a mark the place's name is the list's name too: {heroes} asks for the list heroes,
      // {who:heroes} binds the same list to who.
      piece.list = mark == std::string::npos ? piece.text : piece.text.substr(mark + 1);
      piece.text = piece.text.substr(0, piece.deep ? piece.text.size() - 1 : mark);
    }
    pattern.pieces_.push_back(std::move(piece));
    // Also steps over the closing brace. The flag is read from the stored piece, as the local one
    // has been moved from.
    text.remove_prefix(end + pattern.pieces_.back().place);
  }
  return pattern;
}

bool NamePattern::Match(std::string_view text, const NameLists& lists, NameValues& values) const {
  return MatchFrom(0, text, lists, values);
}

bool NamePattern::MatchFrom(std::size_t index, std::string_view text, const NameLists& lists,
                            NameValues& values) const {
  // The pattern must use up the whole text, not just its beginning.
  if (index == pieces_.size()) return text.empty();
  const Piece& piece = pieces_[index];
  if (!piece.place) {
    return text.starts_with(piece.text) && MatchFrom(index + 1, text.substr(piece.text.size()), lists, values);
  }
  const NameLists::List* list = lists.Find(piece.list);
  if (list && !piece.speaks) {
    // A shorter name still gets its turn when the rest does not fit: for "{who}fish" and the text
    // "catfish", the name catfish leaves nothing for "fish", and then cat matches.
    for (const auto& [name, row] : list->names) {
      if (name.size() <= text.size() && std::equal(name.begin(), name.end(), text.begin(), SameLetter) &&
          MatchFrom(index + 1, text.substr(name.size()), lists, values)) {
        // The value is the row's first name in the list's own spelling, whatever spelling the text
        // used.
        values[piece.text] = list->rows[row][0];
        Bind(*list, row, piece.text, values);
        return true;
      }
    }
    return false;
  }
  // Tries the shortest text first, even an empty one. Without lists of those names, "{a}_{b}"
  // splits "x_y_z" into x and y_z.
  for (std::size_t length = 0; length <= text.size(); ++length) {
    if (MatchFrom(index + 1, text.substr(length), lists, values)) {
      values[piece.text] = text.substr(0, length);
      if (list) {
        int row = NameLists::Speaks(*list, text.substr(0, length));
        // Text that names no row falls to the row "other"; where the list has none, the match
        // fails here and no longer text is tried.
        if (row < 0) {
          const auto& rows = list->rows;
          const auto other = std::find_if(rows.begin(), rows.end(), [](const auto& r) { return r[0] == "other"; });
          if (other == rows.end()) return false;
          row = static_cast<int>(other - rows.begin());
        }
        values[piece.text + ".name"] = list->rows[row][0];
        Bind(*list, row, piece.text, values);
      }
      return true;
    }
    // Free text ends before a slash unless the place was written with a star.
    if (length < text.size() && text[length] == '/' && !piece.deep) return false;
  }
  return false;
}

// Spells out each text that the pattern can stand for, with the first name of each row: two lists
// of 3 and 4 rows give 12. A place with free text adds nothing to longer, so the result is empty
// from there on.
std::vector<std::string> NamePattern::Ways(const NameLists& lists) const {
  std::vector<std::string> ways{""};
  for (const Piece& piece : pieces_) {
    const NameLists::List* list = piece.place && !piece.speaks ? lists.Find(piece.list) : nullptr;
    std::vector<std::string> longer;
    for (const std::string& way : ways) {
      if (!piece.place) {
        longer.push_back(way + piece.text);
      } else if (list) {
        for (const auto& row : list->rows) longer.push_back(way + row[0]);
      }
    }
    ways = std::move(longer);
  }
  return ways;
}

std::vector<std::string> SplitWords(std::string_view text) {
  std::vector<std::string> words;
  std::string word;
  // Inside quotes spaces belong to the word, and the quotes themselves are dropped. The second
  // flag tells an empty word, written as two quotes, from no word at all.
  bool quoted = false, any = false;
  for (const char c : text) {
    if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (!quoted && std::isspace(static_cast<unsigned char>(c))) {
      if (any) words.push_back(std::move(word));
      // A string that was moved from has no sure content, so it is cleared before the next word.
      word.clear();
      any = false;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) words.push_back(std::move(word));
  return words;
}

}  // namespace engine
