#include "engine/text/Text.h"

#include <filesystem>

#include "engine/render/Graphics.h"

namespace engine {
namespace {

std::shared_ptr<Font> Plain() {
  static const auto font = Font::Load("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf");
  static const auto cjk = Font::Load("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2);
  static const auto thai = Font::Load("/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf");
  font->AddFallback(cjk);
  font->AddFallback(thai);
  return font;
}

TEST(Text, First) {
  auto lilita = Font::Load("/tmp/font/node_modules/@fontsource/lilita-one/files/lilita-one-latin-400-normal.woff2");
  ASSERT_TRUE(lilita);
  lilita->AddFallback(Plain());
  for (auto [w, name] : {std::pair{540, "/tmp/text540.png"}, {1080, "/tmp/text1080.png"}}) {
    auto graphics = Graphics::Offscreen(w, w * 2220 / 1080);
    DrawList list;
    const float s = float(w) / 1080;
    list.SetSteadyScale(s);
    list.SetTransform(Transform2::Scale({s, s}));
    float y = 2000;
    const auto line = [&](const char* text, float size, float outline, Vec2 box = {1000, 120}) {
      TextStyle style;
      style.font = lilita;
      style.size = size;
      style.outline = outline;
      style.outlineColour = Colour::Rgb(0x3a2b52);
      style.shadow = {0, -outline * 0.7f};
      style.shadowColour = outline > 0 ? style.outlineColour : style.shadowColour;
      Text t(text, style, box);
      t.Draw(list, {40, y});
      y -= box.y;
    };
    line("BATTLE", 96, 8);
    line("Mossy Crossing  12K 1,236 / 1,500", 48, 5);
    line("Small <color=#ffc53d>words</color> are short: fjord, AVATAR, quick", 32, 3);
    line("plain without outline, Shop Cards City", 36, 0);
    line("Ещё раз  你好，世界  こんにちは  안녕하세요", 40, 4);
    line("สวัสดีครับผมชื่อสมชาย  Türkçe ğış  Tiếng Việt", 40, 4);
    line("The quick brown fox jumps over the lazy dog and then wraps its long tail around the box, "
         "ภาษาไทยไม่มีช่องว่างระหว่างคำดังนั้นจึงต้องใช้พจนานุกรม 中文也没有空格，所以可以在任何地方换行。", 40, 4, {1000, 420});
    graphics->Begin(Colour::Rgb(0x4c8fd0));
    graphics->Draw(list);
    graphics->End();
    graphics->Read().Save(name);
    printf("%d draw calls\n", graphics->Frame().drawCalls);
  }
}

}  // namespace
}  // namespace engine
