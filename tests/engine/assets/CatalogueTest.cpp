/*
 * Checks how a catalogue turns asset keys into assets by its rules. Two tests feed it the small
 * rule text below and compare kinds, sources and values with results worked out by hand; another
 * gives it faulty rules and compares the complaints. The last loads the catalogue of the build and
 * looks up each key it knows, so the art must have been built before.
 */
#include "engine/assets/Catalogue.h"

#include <fstream>

#include "BuildPaths.h"

namespace engine {

// A row's first cell lists its names, separated by commas, and the first of them is what $unit or
// $camp yields. The cells after it fill the fields named behind the list's own name.
constexpr std::string_view kRules = R"(
# A remark.
list unit icon
  archer,Archer,GongJianShow bowman
  arch arch-bridge
list camp
  player,Blue
  enemy,Red
list effect speck count
  other glow 10
  fire,huo flame 14
key Characters/Role_{unit}_{camp} template figure picture=unit/$unit/$camp icon=$unit.icon
key {path*}/Effects/{name~effect} template effect speck=$name.speck of=$name.name
key Materials/{name} material
key {path*}/{name} sprite icon/$name
)";

TEST(Catalogue, TellsWhatKeysMean) {
  Catalogue catalogue;
  ASSERT_EQ(catalogue.AddRules("rules", kRules), "");

  // "GongJianShow" is a name of the row archer and "Red" one of enemy, so unit/$unit/$camp becomes
  // "unit/archer/enemy".
  const Asset* archer = catalogue.Find("Characters/Role_GongJianShow_Red.prefab");
  ASSERT_TRUE(archer);
  EXPECT_EQ(archer->kind, AssetKind::Template);
  EXPECT_EQ(archer->source, "figure");
  EXPECT_EQ(archer->Get("picture"), "unit/archer/enemy");
  EXPECT_EQ(archer->Get("icon"), "bowman");
  EXPECT_EQ(archer->Get("colour"), "");
  EXPECT_EQ(catalogue.Find("Characters/Role_GongJianShow_Red.prefab"), archer);
  // The key says "Arch" and the row "arch"; the value takes the row's spelling.
  EXPECT_EQ(catalogue.Find("Characters/Role_Arch_Blue")->Get("picture"), "unit/arch/player");

  // Words in a name choose a row; a name that speaks of none takes the row "other".
  EXPECT_EQ(catalogue.Find("A/B/Effects/DaHuoQiu_2.prefab")->Get("speck"), "flame");
  EXPECT_EQ(catalogue.Find("A/Effects/Firework")->Get("of"), "fire");
  EXPECT_EQ(catalogue.Find("A/Effects/Thing.prefab")->Get("speck"), "glow");

  // The suffix promises a kind, so another rule may hold for the same name.
  EXPECT_EQ(catalogue.Find("Materials/Snow.mat")->kind, AssetKind::Material);
  // Here the sprite rule holds, with "Materials" as its path. Folder names are matched by case, so
  // the small "m" below finds no material.
  EXPECT_EQ(catalogue.Find("Materials/Snow.png")->source, "icon/Snow");
  EXPECT_FALSE(catalogue.Find("materials/Snow.mat"));
}

TEST(Catalogue, FindsBareNamesWhereTheyAreUnambiguous) {
  Catalogue catalogue;
  catalogue.AddRules("rules", kRules);
  // Shop.png lies in one folder, Coin.png in two, so the bare name of the second finds nothing.
  for (const char* key : {"A/Shop.png", "A/Coin.png", "B/Coin.png"}) catalogue.AddKnown(key);
  ASSERT_TRUE(catalogue.Find("Shop.png"));
  EXPECT_EQ(catalogue.Find("Shop")->source, "icon/Shop");
  EXPECT_FALSE(catalogue.Find("Coin.png"));
  EXPECT_FALSE(catalogue.Find("shop.png"));
}

TEST(Catalogue, NamesTheLineOfABadRule) {
  Catalogue catalogue;
  EXPECT_EQ(catalogue.AddRules("r", "key A/{b picture x\nkey A/b image\nlist l a\n  x 1 2\n"),
            "r:1: a { without its }\nr:2: 'image' is no kind of asset\nr:4: more cells than fields\n");
}

// Every key that code, tables and layouts name has a rule and its picture.
TEST(Content, EveryNamedKeyResolves) {
  const auto loaded = Catalogue::Load(BF_BUILD_DIR "/assets/art/catalogue");
  ASSERT_TRUE(loaded) << loaded.Error();
  const auto& catalogue = *loaded;
  // Without this, an empty catalogue would pass the loop below.
  EXPECT_GT(catalogue->Known().size(), 100u);
  for (const std::string& key : catalogue->Known()) EXPECT_TRUE(catalogue->Find(key)) << key;
  std::ifstream amiss(BF_BUILD_DIR "/assets/art/amiss");
  ASSERT_TRUE(amiss);
  for (std::string line; std::getline(amiss, line);) ADD_FAILURE() << line;
}

}  // namespace engine
