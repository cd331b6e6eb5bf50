/*
 * Lays out texts with real fonts and asks for counts, caret places, lines and shown letters,
 * mostly in tables of cases. Where the order on the screen matters, a letter hook collects what
 * Draw hands out. The expected widths and breaks hold for the Noto fonts that Noto() loads, so
 * these must be installed. The last test draws into an offscreen picture and counts its bright
 * pixels.
 */
#include "engine/text/Text.h"

#include "tests/engine/render/Drawn.h"

namespace engine {
namespace {

// Loaded once and shared by the tests. The results are taken without a check, so a font that isn't
// installed breaks the run here.
std::shared_ptr<Font> Noto() {
  static const auto font = [] {
    const std::string folder = "/usr/share/fonts/";
    const auto latin = *Font::Load(folder + "truetype/noto/NotoSans-Bold.ttf");
    latin->AddFallback(*Font::Load(folder + "truetype/noto/NotoSansThai-Bold.ttf"));
    latin->AddFallback(*Font::Load(folder + "opentype/noto/NotoSansCJK-Bold.ttc", 2));
    return latin;
  }();
  return font;
}

TextStyle Style(float size = 40) {
  TextStyle style;
  style.font = Noto();
  style.size = size;
  style.across = TextStyle::Across::Left;
  return style;
}

TEST(Text, ReadsMarkup) {
  struct Case {
    const char* content;
    int characters;
  };
  // Known tags vanish and a sprite counts as one character: "red", a blank, the sprite and "5"
  // make 6. An unknown tag stays as text, 10 characters before it and 9 of its own making 19. A
  // byte that is no valid UTF-8 counts as one.
  for (const auto& c :
       {Case{"<color=#ff0000>red</color> <sprite name=\"20005\">5", 6}, Case{"a < b > c <unknown>", 19},
        Case{"你好，世界", 5}, Case{"<link=\"https://x.y/?a=b\">here</link>", 4}, Case{"\xff!", 2}, Case{"", 0}}) {
    EXPECT_EQ(Text(c.content, Style()).CharacterCount(), c.characters) << c.content;
  }
  auto plain = Style();
  plain.markup = false;
  EXPECT_EQ(Text("<color=#ff0000>", plain).CharacterCount(), 15);

  const Text linked("see <link=\"terms\">terms</link>.", Style(), {400, 50});
  // "see " takes the characters 0 to 3, so the link runs from the caret before 4 to the one before
  // 9.
  const float start = linked.CaretAt(4).x, end = linked.CaretAt(9).x;
  EXPECT_EQ(linked.LinkAt({start - 5, 25}), "");
  EXPECT_EQ(linked.LinkAt({(start + end) / 2, 25}), "terms");
  EXPECT_EQ(linked.LinkAt({(start + end) / 2, 90}), "");
  EXPECT_EQ(linked.CharacterAt({start + 2, 25}), 4);
}

TEST(Text, BreaksAndShrinks) {
  struct Case {
    const char* content;
    float width;
    int lines;
  };
  // An empty line counts as a line, a word wider than the box is broken inside, and Chinese and
  // Thai break without blanks.
  for (const auto& c :
       {Case{"one two three four", 260, 2}, Case{"one\ntwo\n\nthree", 900, 4}, Case{"Unbreakableword", 150, 3},
        Case{"没有空格的中文也会换行", 230, 3}, Case{"ภาษาไทยไม่มีช่องว่าง", 230, 2}}) {
    const Text text(c.content, Style(), {c.width, 300});
    EXPECT_EQ(text.LineCount(), c.lines) << c.content;
    EXPECT_LE(text.Preferred(c.width).x, c.width) << c.content;
  }
  // No letter stands alone on the last line.
  const Text even("没有空格的中文也会换行", Style(), {405, 300});
  EXPECT_EQ(even.LineCount(), 2);
  // At size 40, ten of the eleven letters would fit into 405, leaving one alone. Instead the 7th
  // caret is already on the lower line; y grows upwards, so lower means less.
  EXPECT_LT(even.CaretAt(7).y, even.CaretAt(2).y);
  // Lines end with their phrases, Chinese ones at least with their words.
  struct End {
    const char* content;
    int last;
  };
  for (const auto& c : {End{"这是你的主塔。无论如何，都要守住它。", 6}, End{"没有空格的中文会自己换行", 6},
                        End{"Take this one. It costs thirty.", 13}}) {
    const Text text(c.content, Style(), {445, 300});
    EXPECT_EQ(text.LineCount(), 2) << c.content;
    // The character at last still stands on the upper line and the one two further on the lower;
    // two, because a blank may lie between them. In "Take this one. It" the 13 is the full stop
    // and the 15 the "I".
    EXPECT_GT(text.CaretAt(c.last).y, text.CaretAt(c.last + 2).y) << c.content;
  }
  auto shrinking = Style();
  shrinking.smallest = 10;
  // The width would allow a larger size only with a second line, for which 25 is too low, so the
  // text shrinks to one line.
  const Text small("one two three four", shrinking, {190, 25});
  EXPECT_EQ(small.LineCount(), 1);
  EXPECT_LT(small.ShownSize(), 24);
  EXPECT_GT(small.ShownSize(), 18);
  EXPECT_FLOAT_EQ(Text("one", shrinking, {190, 45}).ShownSize(), 40);
}

TEST(Text, CutsWhatIsTooLong) {
  auto style = Style();
  style.smallest = 20;
  style.cut = true;
  // Without wrapping, a text that doesn't fit shrinks to the smallest size first and is cut only
  // then, as the check for size 20 shows.
  style.wrap = false;
  struct Case {
    const char* content;
    // How many characters are left, and whether "…" stands at the left.
    int left;
    bool leftwards = false;
  };
  // An accent stays with its letter, and no blank stands before the dots.
  for (const auto& c :
       {Case{"MMMMMMMMMM", 4}, Case{"MMM    MMMMM", 3}, Case{"风雨中的勇敢骑士", 4}, Case{"MMMM\nM", 4},
        Case{"M\u0301M\u0301M\u0301M\u0301M\u0301M\u0301M\u0301", 8}, Case{"אבגדהוזחטיכלמנ", 6, true}}) {
    // Pairs of left edge and character number, so the smallest and largest pair are the outermost
    // letters. The dots carry the number of the first character they replace, which equals how
    // many are left.
    std::vector<std::pair<float, int>> seen;
    Text text(c.content, style, {100, 24});
    const Vec2 whole = text.Preferred();
    text.SetLetterHook([&](std::span<Text::Letter> letters) {
      for (const auto& letter : letters) seen.emplace_back(letter.corners[0].x, letter.character);
    });
    DrawList list;
    text.Draw(list, {});
    const auto [first, last] = std::ranges::minmax(seen);
    // In a text from right to left the dots stand at the left end, so the first pair counts there.
    EXPECT_EQ((c.leftwards ? first : last).second, c.left) << c.content;
    EXPECT_GE(first.first, -1) << c.content;
    EXPECT_LE(last.first, 100) << c.content;
    EXPECT_EQ(text.ShownSize(), 20) << c.content;
    // With more room it is whole again.
    EXPECT_EQ(text.Preferred(), whole) << c.content;
    text.SetBox({1000, 100});
    EXPECT_TRUE(text.Fits()) << c.content;
  }
}

// Names may be written in any script, also several at once.
TEST(Text, RunsBothWays) {
  struct Case {
    const char* content;
    // The letters from left to right.
    std::vector<int> seen;
  };
  // The first strong letter sets the direction of the line. "אב 12 c" begins in Hebrew and so runs
  // from the right: c stands leftmost, then the number with its digits still in reading order,
  // then the Hebrew letters reversed. Blanks are not handed to the hook.
  for (const auto& c : {Case{"ab אבג c", {0, 1, 5, 4, 3, 7}}, Case{"אב 12 c", {6, 3, 4, 1, 0}},
                        Case{"(אב)", {3, 2, 1, 0}}, Case{"<color=#ff0000>א</color>ב", {1, 0}}}) {
    std::vector<std::pair<float, int>> seen;
    Text text(c.content, Style(), {500, 100});
    text.SetLetterHook([&](std::span<Text::Letter> letters) {
      for (const auto& letter : letters) seen.emplace_back(letter.corners[0].x, letter.character);
    });
    DrawList list;
    text.Draw(list, {});
    std::sort(seen.begin(), seen.end());
    std::vector<int> characters;
    for (const auto& [x, character] : seen) characters.push_back(character);
    EXPECT_EQ(characters, c.seen) << c.content;
  }
  const Text text("שלום", Style(), {500, 50});
  // The caret before the first letter stands at the right, the one after the fourth at the left
  // edge of the box.
  EXPECT_GT(text.CaretAt(0).x, text.CaretAt(3).x);
  EXPECT_EQ(text.CharacterAt({text.CaretAt(1).x, 25}), 1);
  EXPECT_EQ(text.CaretAt(4).x, 0);
}

TEST(Text, IsLaidOutOnlyWhenItChanges) {
  auto style = Style();
  Text text("Hello", style, {200, 50});
  DrawList list;
  text.Draw(list, {});
  const int before = Text::LayoutCount();
  style.colour = Colour::Rgb(0xff0000);
  text.Set("Hello", style, {200, 50});
  text.SetVisibleCharacters(2);
  text.Draw(list, {50, 50});
  // Colour, place and the number of visible characters don't move letters against each other, so
  // the earlier layout is used again.
  EXPECT_EQ(Text::LayoutCount(), before);
  text.SetContent("Hullo");
  text.Draw(list, {});
  EXPECT_GT(Text::LayoutCount(), before);
}

TEST(Text, DrawsLettersWhereTheyAreMoved) {
  const auto graphics = *Graphics::Offscreen(128, 64);
  const auto show = [&](const Text& text) {
    DrawList list;
    text.Draw(list, {});
    return Drawn(*graphics, list);
  };
  // Counts the pixels of a rectangle whose lowest byte is above 128.
  const auto lit = [](const Picture& picture, int fromX, int toX, int fromY, int toY) {
    int count = 0;
    for (int y = fromY; y < toY; ++y) {
      for (int x = fromX; x < toX; ++x) count += (picture.At(x, y) & 255) > 128;
    }
    return count;
  };
  Text text("II", Style(30), {128, 30});
  const float second = text.CaretAt(1).x;
  const int split = int(second);
  auto picture = show(text);
  // The box is 30 high and stands at the bottom of a picture 64 high, whose rows count downwards,
  // so the text lies in the rows 34 to 64. Raising the second letter by 30 brings it above row 34.
  EXPECT_GT(lit(picture, 0, split, 34, 64), 20);
  EXPECT_GT(lit(picture, split, 128, 34, 64), 20);
  text.SetVisibleCharacters(1);
  EXPECT_EQ(lit(show(text), split, 128, 0, 64), 0);
  // -1 shows all letters again; the hook below then gets both.
  text.SetVisibleCharacters(-1);
  text.SetLetterHook([](std::span<Text::Letter> letters) {
    ASSERT_EQ(letters.size(), 2u);
    for (auto& corner : letters[1].corners) corner.y += 30;
  });
  picture = show(text);
  EXPECT_EQ(lit(picture, split, 128, 34, 64), 0);
  EXPECT_GT(lit(picture, split, 128, 0, 34), 20);
}

}  // namespace
}  // namespace engine
