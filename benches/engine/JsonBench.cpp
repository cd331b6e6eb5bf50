/*
 * Measures reading JSON text into row objects. A hundred made-up rows are written to text once,
 * and that text is read again and again until about 2 MB have passed.
 */
#include <cstring>

#include "benches/Bench.h"
#include "engine/json/Json.h"

namespace engine {

namespace {

struct Row {
  RECORD(Row);
  STORED_TEXTS(id, name, nameKey, descriptionKey, iconPath, formula, values, rarity, unlock, price);
  STORED(level, int) = 0;
  STORED(weight, float) = 0;
  STORED(open, bool) = false;
};

RECORD_TABLES(Row);

}  // namespace

// More than start-up asks for, whose tables are 0.8 MB of text: from text into row objects.
BENCH(Json) {
  std::vector<Row> rows;
  for (int i = 0; i < 100; ++i) {
    Row& row = rows.emplace_back();
    row.id = std::to_string(1000 + i);
    row.name = "Guard of the northern wall";
    row.nameKey = "card_name_" + row.id;
    row.descriptionKey = "card_description_" + row.id;
    row.iconPath = "Sprites/Cards/Icons/" + row.id + ".png";
    row.formula = "100*(1+0.1*(x1-1))*x2";
    row.values = "1003;1004;1005";
    row.level = i;
    row.weight = 0.25f * static_cast<float>(i);
  }
  const std::string text = WriteJson(rows);
  // Rounds down: a text of 30,000 bytes would be read 66 times.
  const std::size_t tables = 2'000'000 / text.size();
  const double micros = bench::MedianMicros([&] {
    for (std::size_t i = 0; i < tables; ++i) {
      std::vector<Row> read;
      // A failed read stops the program, so it cannot pass for a fast one.
      if (!ReadJson(text, read)) std::abort();
      bench::Keep(read.size());
    }
  });
  std::string copy(text.size(), ' ');
  // The baseline copies the same bytes and goes through them once to count quotes, about the least
  // that a reader must do.
  const double plain = bench::MedianMicros([&] {
    for (std::size_t i = 0; i < tables; ++i) {
      std::memcpy(copy.data(), text.data(), text.size());
      bench::Keep(std::count(copy.begin(), copy.end(), '"'));
    }
  });
  return {{"2 MB of tables into rows", micros / 1000, "ms", 10, plain / 1000}};
}

}  // namespace engine
