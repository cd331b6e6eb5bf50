// Names that tell what they stand for: "Role_Archer_Red" is an archer of the red side. Patterns take such names apart
// with the help of lists. The picture recipes and the asset catalogue both work with them.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using NameValues = std::map<std::string, std::string, std::less<>>;

// Lists of names with further fields. A row has one name and any number of other ways to write it.
class NameLists {
 public:
  struct List {
    std::vector<std::string> fields;
    std::vector<std::vector<std::string>> rows;
    // Every way to write a row's name with its row, the longest first.
    std::vector<std::pair<std::string, int>> names;
  };

  // The first field is always "name". A second definition of a list adds rows to it.
  void Define(std::string_view list, std::vector<std::string> fields);
  // The first cell holds the names, parted by commas. False when there are more cells than fields.
  bool AddRow(std::string_view list, std::vector<std::string> cells);

  const List* Find(std::string_view list) const;
  const std::map<std::string, List, std::less<>>& All() const { return lists_; }

  // The row that the words in a text speak of ("ImgShopBtn_02" speaks of "shop"): the more of the text its name covers,
  // the better. -1 when there is none.
  static int Speaks(const List& list, std::string_view text);
  // "ImgShopBtn_02" gives img, shop, btn, 02.
  static std::vector<std::string> Parts(std::string_view text);

 private:
  std::map<std::string, List, std::less<>> lists_;
};

// Text with places for names: {unit} a row of the list "unit", {it:unit} the same under the name "it", {it~unit} any
// text within a folder, with the row that it speaks of (or the row "other"), {it} any text within a folder, {it*} any
// text. Case does not matter for names from a list, and for everything else it does.
class NamePattern {
 public:
  // None when the braces do not pair.
  static std::optional<NamePattern> Parse(std::string_view text);

  // Sets a value for each place, and "place.field" for the further fields of its row.
  bool Match(std::string_view text, const NameLists& lists, NameValues& values) const;
  // Every name that the pattern and its lists spell out; none when it has a place for any text.
  std::vector<std::string> Ways(const NameLists& lists) const;

 private:
  struct Piece {
    std::string text, list;
    bool place = false, deep = false, speaks = false;
  };
  bool MatchFrom(std::size_t piece, std::string_view text, const NameLists& lists, NameValues& values) const;

  std::vector<Piece> pieces_;
};

// Splits at blanks; a piece in double quotes stays whole and loses them.
std::vector<std::string> SplitWords(std::string_view text);

}  // namespace engine
