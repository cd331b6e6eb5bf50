/*
 * Writes records with declared members to JSON, reads them back and compares texts, values and
 * error messages. The RECORD and STORED macros tell WriteJson and ReadJson which members to handle
 * and under what names, and a JsonStyle changes what is left out and how some values look.
 * JsonValue covers documents without a declared type. Reading is lenient about the form of a
 * value, but an error must leave the target as it was.
 */
#include "engine/json/Json.h"

#include "engine/base/BigInt.h"
#include "engine/base/DateTime.h"
#include "engine/json/JsonValue.h"

namespace engine {

namespace {

// R is 0, SR is 1 and SSSR is 6; the numbers in the texts below rely on this.
NAMED_ENUM(Rarity, R, SR, SSR = 5, SSSR);

struct Asset {
  RECORD(Asset);
  virtual ~Asset() = default;
  STORED_TEXTS(infoId, note);
  STORED(count, int) = 7;
};

// Members of the base are written first, then its own in the order of declaration. A plain member
// such as cached takes no part. Double appears in the text but is ignored on reading, while
// oldLevels is read through TakeOld and not written.
class Card : public Asset {
 public:
  RECORD(Card, Asset);
  STORED_AS(level, "lv", int) = 0;
  int cached = 3;
  int Double() const { return level * 2; }
  ONLY_WRITTEN(Double);
  ONLY_READ("oldLevels", TakeOld, std::vector<int>);
  void TakeOld(std::vector<int> levels) { old_ = std::move(levels); }
  int OldCount() const { return static_cast<int>(old_.size()); }
  float Secret() const { return secret_; }

 private:
  STORED_AS(secret_, "secret", float) = 0.1f;
  std::vector<int> old_;
};

struct Save {
  RECORD(Save);
  // Keeps null entries as places of the list, so that the positions of the others do not shift.
  // Shelf uses plain STORED, which drops them.
  STORED_PLACES_AS(cards, "cards", std::vector<std::unique_ptr<Card>>);
  STORED(best, std::optional<Card>);
  // The starting entry shows whether reading has touched the map: it must go when the text holds
  // counts, and stay when reading fails.
  STORED(counts, OrderedMap<std::string, int>) = {{"start", 1}};
  STORED(byRarity, std::map<Rarity, float>);
  STORED(byId, OrderedMap<std::int64_t, std::vector<std::string>>);
  STORED(extra, OrderedMap<std::string, JsonValue>);
  STORED(rarity, Rarity) = Rarity::SSR;
  STORED(on, bool) = true;
  STORED(big, std::uint64_t) = 0;
  STORED(small, std::int8_t) = 0;
};

struct Shelf {
  RECORD(Shelf);
  STORED(cards, std::map<std::string, std::vector<std::shared_ptr<Card>>>);
};

struct Times {
  RECORD(Times);
  STORED(saved, DateTime);
  STORED(left, TimeSpan);
  STORED(balance, BigInt);
};

RECORD_TABLES(Asset, Card, Save, Shelf, Times);

std::string ErrorOf(const Result<>& result) {
  return result ? "none" : result.Error();
}

}  // namespace

TEST(Record, KeepsEverythingOverWritingAndReading) {
  Save save;
  save.cards.push_back(std::make_unique<Card>());
  save.cards.push_back(nullptr);
  save.cards[0]->infoId = "a\"b\\\n\x01é";
  save.cards[0]->level = 4;
  save.counts = {{"z", 1}, {"a", 2}};
  save.byRarity = {{Rarity::SSSR, 0.25f}};
  save.byId[-5] = {"x", ""};
  save.extra["when"] = "today";
  save.extra["n"] = 1.0;
  save.big = ~0ull;
  const std::string text = WriteJson(save);
  // Enumerations are written as numbers here, but as names where they are keys. The control
  // character is escaped, while é stays as it is, and the double 1.0 keeps its fraction.
  EXPECT_EQ(text,
            "{\"cards\":[{\"infoId\":\"a\\\"b\\\\\\n\\u0001é\",\"note\":\"\",\"count\":7,\"lv\":4,\"Double\":8,"
            "\"secret\":0.1},null],\"best\":null,\"counts\":{\"z\":1,\"a\":2},\"byRarity\":{\"SSSR\":0.25},"
            "\"byId\":{\"-5\":[\"x\",\"\"]},\"extra\":{\"when\":\"today\",\"n\":1.0},\"rarity\":5,\"on\":true,"
            "\"big\":18446744073709551615,\"small\":0}");
  Save copy;
  ASSERT_EQ(ErrorOf(ReadJson(text, copy)), "none");
  EXPECT_EQ(WriteJson(copy), text);
  EXPECT_EQ(WriteJson(copy, {.indented = true}).substr(0, 41), "{\n  \"cards\": [\n    {\n      \"infoId\": \"a\\\"");
}

TEST(Record, FillsWhatTheTextHoldsAndKeepsTheRest) {
  Card card;
  card.note = "kept";
  // Values may come in another form: 3.0 for a whole number, "0.5" for a float, 1003 for a text.
  // The null leaves count at 7, and unknown names are skipped with all they contain.
  ASSERT_EQ(ErrorOf(ReadJson(R"({"oldLevels":[1,2],"unknown":{"a":[1]},"lv":3.0,"Double":99,"secret":"0.5","count":null,
                                 "infoId":1003})",
                             card)),
            "none");
  EXPECT_EQ(card.note, "kept");
  EXPECT_EQ(card.level, 3);
  EXPECT_EQ(card.OldCount(), 2);
  EXPECT_EQ(card.Secret(), 0.5f);
  EXPECT_EQ(card.count, 7);
  EXPECT_EQ(card.infoId, "1003");

  Save save;
  ASSERT_EQ(ErrorOf(ReadJson(R"({"counts":{"b":2},"rarity":"SR","byRarity":{"6":1}})", save)), "none");
  // A map in the text replaces the old one and is not merged into it, so "start" is gone.
  EXPECT_EQ(save.counts, (OrderedMap<std::string, int>{{"b", 2}}));
  EXPECT_EQ(save.rarity, Rarity::SR);
  EXPECT_EQ(save.byRarity.count(Rarity::SSSR), 1u);
  ASSERT_EQ(ErrorOf(ReadJson(R"({"cards":[null,{}]})", save)), "none");
  EXPECT_EQ(save.cards.size(), 2u) << "an empty place";
  Shelf shelf;
  ASSERT_EQ(ErrorOf(ReadJson(R"({"cards":{"a":[null,{}],"b":null}})", shelf)), "none");
  EXPECT_EQ(shelf.cards["a"].size(), 1u);
}

TEST(Record, KeepsDatesSpansAndBigIntegers) {
  const std::string text =
      R"({"saved":"2025-10-27T08:05:09.12Z","left":"1.02:00:00","balance":123456789012345678901234567890})";
  Times times;
  ASSERT_EQ(ErrorOf(ReadJson(text, times)), "none");
  EXPECT_EQ(WriteJson(times), text);
  ASSERT_EQ(ErrorOf(ReadJson(R"({"saved":null,"balance":"-12"})", times)), "none");
  // The null has reset the date, so it counts as a default and is left out. The span was not named
  // in the second text and survives.
  EXPECT_EQ(WriteJson(times, {.leaveOut = JsonStyle::LeaveOut::Defaults, .bigIntegersAsText = true}),
            R"({"left":"1.02:00:00","balance":"-12"})");
  EXPECT_EQ(ErrorOf(ReadJson(R"({"saved":"yesterday"})", times)), "saved: expected another value, found \"yesterday\"");
}

TEST(Record, AFailureSaysWhereAndChangesNothing) {
  // The first member in most cases is valid, so a reader that stored as it went would have
  // replaced counts before the error. Paths count list places from 0: cards.1.lv is in the second
  // card. 128 is one too many for a signed byte.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"counts":{"a":1},"cards":[{},{"lv":"x"}]})", "cards.1.lv: expected a whole number of its size, found \"x\""},
      {R"({"counts":{"a":1},"small":128})", "small: expected a whole number of its size, found 128"},
      {R"({"counts":{"a":1},"rarity":"UR"})", "rarity: expected a name of the enumeration, found \"UR\""},
      {R"({"counts":{"a":1},"byId":{"one":[]}})", "byId: \"one\" is no key of this map"},
      {R"({"counts":{"a":1},"on":[]})", "on: expected true or false, found a list"},
      {"{\"counts\":{\"a\":1},\n\"on\" true}", "line 2, column 6: Missing a colon after a name of object member."},
      {"", "line 1, column 1: The document is empty."},
      {"[]", "expected an object, found a list"},
  };
  for (const auto& [text, error] : cases) {
    Save save;
    EXPECT_EQ(ErrorOf(ReadJson(text, save)), error);
    EXPECT_TRUE(save.counts.Contains("start")) << text;
  }
  // Deep nesting must end in an error, not in an exhausted stack.
  EXPECT_FALSE(JsonValue::Parse(std::string(100000, '[')));
}

TEST(Record, MessagesLeaveOutWhatIsAbsent) {
  Save save;
  save.counts.clear();
  save.byId[1] = {"x"};
  save.rarity = Rarity::SR;
  save.best = Card();
  // In this style a missing optional is left out instead of being written as null, and
  // enumerations are written by name. The map byId comes out as {} although it holds an entry.
  const JsonStyle style = JsonStyle::Messages();
  const std::string text = WriteJson(save, style);
  // What is empty is not absent.
  EXPECT_EQ(
      text,
      "{\"cards\":[],\"best\":{\"infoId\":\"\",\"note\":\"\",\"count\":7,\"lv\":0,\"Double\":0,\"secret\":0.1},"
      "\"counts\":{},\"byRarity\":{},\"byId\":{},\"extra\":{},\"rarity\":\"SR\",\"on\":true,\"big\":0,\"small\":0}");
  save.best.reset();
  EXPECT_THAT(WriteJson(save, style), testing::StartsWith("{\"cards\":[],\"counts\":{}"));
  save.best.emplace();
  // An unknown name is no error in this style and gives the value 0, which is R. The entry of byId
  // is not taken from the text either, and the old one is gone.
  ASSERT_EQ(ErrorOf(ReadJson(R"({"rarity":"Unknown","byId":{"1":["x"]}})", save, style)), "none");
  EXPECT_EQ(save.rarity, Rarity::R);
  EXPECT_TRUE(save.byId.empty());

  save.on = false;
  // What is zero or empty is left out only if the member also starts that way. Since on starts as
  // true, a missing false would come back as true. In the same way counts and rarity are written,
  // and count appears though 7 is its starting value.
  EXPECT_EQ(WriteJson(save, {.leaveOut = JsonStyle::LeaveOut::Defaults}),
            "{\"best\":{\"count\":7,\"Double\":0,\"secret\":0.1},\"counts\":{},\"rarity\":0,\"on\":false}");
}

TEST(JsonValue, KeepsOrderAndExactNumbers) {
  // The long numbers exceed what a double can hold and must return digit for digit, whereas 1e300
  // is written anew as 1e+300.
  const std::string text =
      R"({"z":1,"a":[true,null,-2.5,1e300],"big":123456789012345678901234567890,"fine":0.1234567890123456789})";
  const Result<JsonValue> value = JsonValue::Parse(text);
  ASSERT_TRUE(value) << value.Error();
  EXPECT_EQ(value->Write(), R"({"z":1,"a":[true,null,-2.5,1e+300],"big":123456789012345678901234567890,)"
                            R"("fine":0.1234567890123456789})");
  const JsonValue& v = *value;
  EXPECT_EQ(v["z"].ToDouble(), 1.0);
  EXPECT_EQ(v["a"][2].ToText(), "-2.5");
  // The argument is the fallback: -2.5 is not whole, the missing path leads to nothing, and the
  // big number does not fit 64 bits.
  EXPECT_EQ(v["a"][2].ToInt(9), 9);
  EXPECT_EQ(v["missing"][3]["x"].ToInt(4), 4);
  EXPECT_EQ(v["big"].ToInt64(1), 1);
  EXPECT_EQ(JsonValue("12").ToInt(), 12);
  // Of equal names the last value wins, but it keeps the place of the first.
  EXPECT_EQ((*JsonValue::Parse(R"({"a":1,"b":2,"a":3})")).Write(), R"({"a":3,"b":2})");
}

}  // namespace engine
