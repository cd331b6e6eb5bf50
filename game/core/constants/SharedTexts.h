// Texts and format pieces that many places share.
#pragma once

#include "game/core/constants/Constants.h"

namespace StrConstants {

// Supplies literals for asset paths, scene node paths, animator names, format templates and
// symbols, which other code can join, fill in or compare. Some asset paths are templates whose {0}
// must be filled first, as in "jinzhan_{0}.png", and some are mere beginnings:
// BuildMainTowerRedPath ends in an underscore and needs more text, then an ending such as Prefab.
// Used as they stand, these name no finished file. The three structs share some identifiers with
// different texts: Red is "_Red" in Common but "#FF0000" in CommonSymbols, so the qualifier
// decides the meaning.
struct Common {
  CONSTANTS(
      NAMED(Level), Empty = "", ArchitectureResourcesType = "resources", ArchitectureBarracksType = "barracks",
      ArchitectureDefenseType = "defense", BuildAtkType = "Attack", BuildHpType = "Hp", BuildCoinType = "CoinOutPut",
      RoleLandType = "land", RoleSkyType = "sky", NAMED(Ground), RedPrefab = "_Red.prefab", BluePrefab = "_Blue.prefab",
      GrayPrefab = "_Gray.prefab", BattleOverhaulPrefabSuffix = "_B", Blue = "_Blue", Red = "_Red", NAMED(Custom),
      NAMED(Push), ID_10016_BuYaoYong = "10016", Buid_New = "_New", NAMED(Mask), NAMED(TextRenderer), NAMED(Obstacles),
      NAMED(Hex), DragonKnight_RolePath = "RigPelvis/knight_D_blue",
      Cavalry_RolePath = "Bip001/Bip001 Pelvis/knight_B_blue", LangQiBing_RolePath = "langqibing/wolf",
      ChangMaoShou_ChangMao =
          "mixamorig:Hips/mixamorig:Spine/mixamorig:Spine1/mixamorig:Spine2/mixamorig:RightShoulder/mixamorig:RightArm/"
          "mixamorig:RightForeArm/mixamorig:RightHand/chaomao",
      Common_Txt = "Common", Rare_Txt = "Rare", Epic_Txt = "Epic", Legend_Txt = "Legend", Animator_IsDead = "IsDead",
      Animator_Revival = "Revival", Animator_Atk = "Atk", Animator_IsMove = "IsMove",
      Animator_DragonKnightCancelAtk = "DragonKnightCancelAtk", Animator_QiBingProCancelAtk = "QiBingProCancelAtk",
      Animator_SiLingNvWangCancelAtk = "SiLingNvWangCancelAtk", Animator_DeLuYiCancelAtk = "DeLuYiCancelAtk",
      Animator_MageCancelAtk = "MageCancelAtk", Animator_JuggernautCancelAtk = "JuggernautCancelAtk",
      Animator_IceDragonCancelAtk = "IceDragonCancelAtk", Fetter_JinZhan = "04MetaGameBundle/Sprites/jinzhan_{0}.png",
      Fetter_JiXie = "04MetaGameBundle/Sprites/jixie_{0}.png", Fetter_RenZu = "04MetaGameBundle/Sprites/renzu_{0}.png",
      Fetter_ShouZu = "04MetaGameBundle/Sprites/shouzu_{0}.png",
      Fetter_WangLing = "04MetaGameBundle/Sprites/wangling_{0}.png",
      Fetter_YuanCheng = "04MetaGameBundle/Sprites/yuancheng_{0}.png",
      NewFetter_JinZhan = "SpritesBundleNew/Common/Quality/Card/jinzhan_{0}.png",
      NewFetter_JiXie = "SpritesBundleNew/Common/Quality/Card/jixie_{0}.png",
      NewFetter_RenZu = "SpritesBundleNew/Common/Quality/Card/renzu_{0}.png",
      NewFetter_ShouZu = "SpritesBundleNew/Common/Quality/Card/shouzu_{0}.png",
      NewFetter_WangLing = "SpritesBundleNew/Common/Quality/Card/wangling_{0}.png",
      NewFetter_YuanCheng = "SpritesBundleNew/Common/Quality/Card/yuancheng_{0}.png", NAMED(ArrowPro), NAMED(Role),
      NAMED(Build), NAMED(Wall), NAMED(Fire), NAMED(Talent_Atk), NAMED(Talent_HP), NAMED(Talent_CD),
      AnimatorName_Attack = "Attack", NAMED(PlayerArchitectureRoot), NAMED(EnemyArchitectureRoot),
      NAMED(PlayerRoleRoot), NAMED(EnemyRoleRoot), NAMED(DestroyObjRoot), NAMED(GenerateHex), NAMED(SpecialHexRoot),
      BuildMainTowerRedPath = "02CoreGameBundle/Prefabs/CoreGame/Build/Build_MainTower_Red_",
      BuildMainTowerBluePath = "02CoreGameBundle/Prefabs/CoreGame/Build/Build_MainTower_Blue_",
      BuildMainTowerNewCityPlayerPath =
          "04MetaGameBundle/Prefabs/NewMainCity_Building/NewMainCity_Building_MainCity_Lv{0}_Player.prefab",
      BuildMainTowerNewCityEnemyPath =
          "04MetaGameBundle/Prefabs/NewMainCity_Building/NewMainCity_Building_MainCity_Lv{0}_Enemy.prefab",
      BuildMainTowerNewCityKuLouPath =
          "04MetaGameBundle/Prefabs/NewMainCity_Building/NewMainCity_Building_MainCity_Lv{0}_KuLou.prefab",
      Prefab = ".prefab", Shop_Pack = "Pack", Shop_DailyOffers = "DailyOffers", Shop_Chests = "Chests",
      Shop_Gems = "Gems", Shop_Coins = "Coins", Shop_Woods = "Woods", Shop_Card = "Card", NAMED(AbilityStone),
      NAMED(RuneStone));

  // The path of the reworked battle's variant for a red or blue template; any other path as it is.
  static std::string GetBattleOverhaulVariantPrefabPath(std::string_view prefabPath);
};

// The comparison signs overlap, so a parser has to try the longer ones first: searching "a>=3" for
// GreaterThanSign finds a match and leaves "=3" as the operand, and EqualSign1 also occurs inside
// "==", "!=", ">=" and "<=". The digits are texts, so joining OneValue and TwoValue gives "12",
// not 3. F2Format and F1Format follow the .NET convention of fixed decimals, where 3.14159 becomes
// "3.14" and "3.1"; std::format doesn't know these codes. Green and Red include the leading #,
// which must not be added again.
struct CommonSymbols {
  CONSTANTS(MoneySymbol = "$", SalarySuffix = "/s", Comma = ",", Separator = ":", SemicolonSplit = ";", Dot = ".",
            Green = "#00FF00", Red = "#FF0000", NewLine = "\n", ZeroValue = "0", OneValue = "1", TwoValue = "2",
            ThreeValue = "3", F2Format = "F2", F1Format = "F1", EqualSign1 = "=",
            EqualSign2 = "==", NotEqualSign = "!=", GreaterThanSign = ">", LessThanSign = "<",
            GreaterThanOrEqualSign = ">=", LessThanOrEqualSign = "<=", SquareBracketLeft = "[", PercentageSuffix = "%",
            MinusSign = "-", PlusSign = "+", Slashes = "/", Space = " ", Hashtag = "#", Tilde = "~", RareLevel_R = "R",
            RareLevel_SR = "SR", RareLevel_SSR = "SSR", RareLevel_SSSR = "SSSR", NAMED(MAX), Lv = "Lv.", NAMED(Level),
            Minutes = "m", Hour = "h", Clone = "(Clone)", NAMED(Percent), NAMED(Number), OutLine = "_", NAMED(Free),
            NAMED(Video), Multiply = "x");
};

// The ids are texts from separate number ranges and mean something only within their own group:
// "1003" is both EnemyIconId and BuildingType_Gold, and "2" is both HumanId and
// MainCity_EventType_Enemy. The templates differ in how many values they take. AddNum takes one,
// so 5 gives "+5"; ProgressNum takes two, so 3 and 10 give "3/10". GreenIdleTime also takes two,
// but only the first stands between the colour tags, so the slash and the second value keep the
// colour of the surrounding text.
struct Other {
  CONSTANTS(RootEnemyTf = "rootEnemyTf", RootBuildTf = "rootBuildTf", NAMED(EventIcon), MainCityModelId = "1021",
            RootFamilyTf = "rootFamilyTf", Hex_Blue = "hex_blue", NAMED(TweenTran), NAMED(Camera),
            NAMED(MainCityCameraController), NAMED(Orc), NAMED(Human), OrcId = "0", HumanId = "2", NAMED(Boost),
            MainCity_EventType_Grass = "1", MainCity_EventType_Enemy = "2", MainCity_EventType_Family = "3",
            MainCity_BuildHp1 = "1016", MainCity_BuildHp2 = "1017", MainCity_BuildAtk1 = "1018",
            MainCity_BuildAtk2 = "1019", NAMED(Atk), RewardCoinFormulasId = "10019", RewardDiamondsId = "10020",
            NAMED(UI), NAMED(Aim), EnemyName = "Undead Army", EnemyIconId = "1003", BuildingType_Hp = "1002",
            BuildingType_Atk = "1001", BuildingType_Gold = "1003", NAMED(NewMainCityTimer), AddNum = "+{0}",
            GreenIdleTime = "<color=#57E823>{0}</color>/{1}", ProgressNum = "{0}/{1}", NAMED(Max), NAMED(HomeLandRoot),
            MainCityLordImgPath = "04MetaGameBundle/Sprites/NewMainCity/lord/{0}.png",
            MainCityLordIconPath = "04MetaGameBundle/Sprites/NewMainCity/icon/{0}.png",
            NewMainCityAvatar = "SpritesBundleNew/Dynamic/MainCity/Avatar/{0}.png");
};

}  // namespace StrConstants
