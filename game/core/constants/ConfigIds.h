// Ids of configuration rows and other things the game names by id.
#pragma once

#include "game/core/constants/Constants.h"

namespace StrConstants {

// Ids are text and carry no hint of their table: "1001" is also JinKuang in HeroCardIds and
// YinDaoStep1 in TutorialIds, so an id means something only together with the table it came from.
struct ArenaID {
  // One list yields both the constants and the rows of All(), so a new id is added once. A
  // repeated name would not compile, but a repeated value would pass unnoticed.
  CONSTANTS(Arena1001 = "1001", Arena1002 = "1002", Arena1003 = "1003", Arena1004 = "1004", Arena1005 = "1005",
            Arena1006 = "1006", Arena1007 = "1007", Arena1008 = "1008", Arena1009 = "1009", Arena1010 = "1010",
            Arena1011 = "1011", Arena1012 = "1012");
};

// The value is 1000 plus the number in the name, so JingJiChang12 is "1012". The set differs from
// ArenaID: 1007, 1009 and 1011 have no constant here, while 1000 and 1013 to 1015 have none there.
// Rows keep the written order, which starts at 1012 and is not numeric.
struct ArenaIds {
  CONSTANTS(JingJiChang12 = "1012", JingJiChang13 = "1013", JingJiChang14 = "1014", JingJiChang15 = "1015",
            JingJiChang2 = "1002", JingJiChang1 = "1001", JingJiChang6 = "1006", JingJiChang5 = "1005",
            JingJiChang4 = "1004", JingJiChang8 = "1008", JingJiChang10 = "1010", JingJiChang3 = "1003",
            TrainingGround = "1000");
};

// Runs from 1001 to 1047 without a gap. A card id can't serve as a role id: JianShi is "1005" here
// and "1004" in RoleInfoIds.
struct HeroCardIds {
  CONSTANTS(JinKuang = "1001", ChiFuZhanShi = "1002", KuLouBing = "1003", GongJianShow = "1004", JianShi = "1005",
            QiBing = "1006", FaShi = "1007", NuBing = "1008", TouShiChe = "1009", YouXia = "1010", FeiLong = "1011",
            JingRuiQiBing = "1012", LongQiShi = "1013", JianTa = "1014", TouShiTa = "1015", KuLouGongShow = "1016",
            KuLouQiShi = "1017", SiLingFaShi = "1018", JuJiShou = "1019", KuLouJuRen = "1020", DeLuYi = "1021",
            SiLingNvWang = "1022", ChangMaoShou = "1023", LangQiBing = "1024", JianSheng = "1025",
            BingShuangJuLong = "1026", JiQiRen = "1027", ZhiShengJi = "1028", CunMin = "1029", TieJiang = "1030",
            GeBuLin = "1031", JiSi = "1032", ShiXiangGui = "1033", SiWangQiShi = "1034", QiuZhang = "1035",
            EMoLingZhu = "1036", XiongMaoRen = "1037", TanCeXianFeng = "1038", GongChengChe = "1039", NuWuShen = "1040",
            ZhiHuiGuan = "1041", ZhongJiaDunWei = "1042", LianJinShuShi = "1043", JingLingMuShi = "1044",
            AiRenKuangGong = "1045", XianZhiSaMan = "1046", ZhongZhuangShouRen = "1047");
};

// No single subtraction converts HeroCardIds to these. The distance is 1 up to LongQiShi (1013
// there, 1012 here), 3 from KuLouQiShi to SiLingNvWang (1022 and 1019) and 2 from ChangMaoShou on
// (1023 and 1021). JinKuang, JianTa and TouShiTa have no entry here, and the extra Xiong at 1020
// brings the distance back from 3 to 2.
struct RoleInfoIds {
  // Matching the two tables by name has exceptions too: GongJianShou and KuLouGongShou end in Show
  // in HeroCardIds, and Find needs the exact spelling.
  CONSTANTS(ChiFuZhanShi = "1001", KuLouBing = "1002", GongJianShou = "1003", JianShi = "1004", QiBing = "1005",
            FaShi = "1006", NuChe = "1007", TouShiChe = "1008", YouXia = "1009", FeiLong = "1010",
            JingRuiQiBing = "1011", LongQiShi = "1012", KuLouGongShou = "1013", KuLouQiShi = "1014",
            SiLingFaShi = "1015", JuJiShou = "1016", KuLouJuRen = "1017", DeLuYi = "1018", SiLingNvWang = "1019",
            Xiong = "1020", ChangMaoShou = "1021", LangQiBing = "1022", JianSheng = "1023", BingShuangJuLong = "1024",
            JiQiRen = "1025", ZhiShengJi = "1026", CunMin = "1027", TieJiang = "1028", GeBuLin = "1029", JiSi = "1030",
            ShiXiangGui = "1031", SiWangQiShi = "1032", QiuZhang = "1033", EMoLingZhu = "1034", XiongMaoRen = "1035",
            TanCeXianFeng = "1036", GongChengChe = "1037", NuWuShen = "1038", ZhiHuiGuan = "1039",
            ZhongJiaDunWei = "1040", LianJinShuShi = "1041", JingLingMuShi = "1042", AiRenKuangGong = "1043",
            XianZhiSaMan = "1044", ZhongZhuangShouRen = "1045");
};

// Each name has the same number as in HeroCardIds, so ids of these two tables can be compared
// directly. The set is smaller: 1027 and 1028 are left out and the list ends at 1037.
struct ArchitectureIds {
  CONSTANTS(JinKuang = "1001", ChiFuZhanShi = "1002", KuLouBing = "1003", GongJianShow = "1004", JianShi = "1005",
            QiBing = "1006", FaShi = "1007", NuBing = "1008", TouShiChe = "1009", YouXia = "1010", FeiLong = "1011",
            JingRuiQiBing = "1012", LongQiShi = "1013", JianTa = "1014", TouShiTa = "1015", KuLouGongShow = "1016",
            KuLouQiShi = "1017", SiLingFaShi = "1018", JuJiShou = "1019", KuLouJuRen = "1020", DeLuYi = "1021",
            SiLingNvWang = "1022", ChangMaoShou = "1023", LangQiBing = "1024", JianSheng = "1025",
            BingShuangJuLong = "1026", CunMin = "1029", TieJiang = "1030", GeBuLin = "1031", JiSi = "1032",
            ShiXiangGui = "1033", SiWangQiShi = "1034", QiuZhang = "1035", EMoLingZhu = "1036", XiongMaoRen = "1037");
};

// "1004" is also GongJianShow in ArchitectureIds, so the number alone can't tell the two tables
// apart.
struct OutSideArchitectureIds {
  CONSTANTS(ZhuZhai = "1004");
};

// Find takes the constant's name, not its id: Find("ZhuChengHp") points to "1002", while
// Find("1002") gives null.
struct MainCityPropertyIds {
  CONSTANTS(ZhuChengAtk = "1001", ZhuChengHp = "1002", ZhuChengCD = "1003");
};

// In the ids that start with 1 or 2, the last digit follows the Roman numeral and the digits
// before it mark the family: QiangGongI to QiangGongIII are 20001 to 20003, and ShanBiI opens the
// next family at 20011. In five-digit ids that start with 3, the last digit separates different
// names instead, as in 30001 ShenShengBiHu and 30002 JingJiFanJia.
struct CardTalentIds {
  // A name ending in 2_n appends n to the id of its base name: ShenShengBiHu is "30001", so
  // ShenShengBiHu2_3 is "300013". The short id is a prefix of the long ones, so a starts-with test
  // would mix them up; compare whole strings. Nothing derives the long ids, so each is written
  // out.
  CONSTANTS(PoHuaiZheI = "10001", PoHuaiZheII = "10002", LieShouI = "10011", LieShouII = "10012", JianGuI = "10021",
            JianGuII = "10022", KongZhongYouShiI = "10031", KongZhongYouShiII = "10032", WangLingLieShouI = "10041",
            WangLingLieShouII = "10042", KongJuZhiYuanI = "10051", KongJuZhiYuanII = "10052", JiXieKeXingI = "10061",
            JiXieKeXingII = "10062", YeShouShaShouI = "10071", YeShouShaShouII = "10072", QiangGongI = "20001",
            QiangGongII = "20002", QiangGongIII = "20003", ShanBiI = "20011", ShanBiII = "20012", ShanBiIII = "20013",
            BaoJiI = "20021", BaoJiII = "20022", BaoJiIII = "20023", XiXueI = "20031", XiXueII = "20032",
            XiXueIII = "20033", JianJiaI = "20041", JianJiaII = "20042", JianJiaIII = "20043", XuePoI = "20051",
            XuePoII = "20052", XuePoIII = "20053", JiXingI = "20061", JiXingII = "20062", JiXingIII = "20063",
            ChengFangI = "20071", ChengFangII = "20072", ChengFangIII = "20073", TiaoWangI = "20081",
            TiaoWangII = "20082", TiaoWangIII = "20083", ShenShengBiHu = "30001", JingJiFanJia = "30002",
            XiShengQiYue = "30003", BuQuBaoLei = "30004", LianZhuJianJi = "30011", YingYanSuoDing = "30012",
            YuanChengSheJi = "30013", SiWangJuJiao = "30014", ShengMingWaJie = "30021", LieShaChongCi = "30022",
            RuoDianDongXi = "30023", AnYingFuJi = "30024", HanRenCiGu = "30031", YingWuZheHaoZhao = "30032",
            FuSuJieJie = "30041", ShengLiao = "30042", ZhenDangBoRen = "30051", ShenJingChongJi = "30052",
            YuXueFenZhan = "30053", ZhanDouKuangRe = "30054", HouPaiShuChu = "30064", HouQinZhiYuan = "30061",
            ShenShengBiHu2_1 = "300011", ShenShengBiHu2_2 = "300012", ShenShengBiHu2_3 = "300013",
            JingJiFanJia2_1 = "300021", JingJiFanJia2_2 = "300022", JingJiFanJia2_3 = "300023",
            XiShengQiYue2_1 = "300031", XiShengQiYue2_2 = "300032", XiShengQiYue2_3 = "300033",
            BuQuBaoLei2_1 = "300041", BuQuBaoLei2_2 = "300042", BuQuBaoLei2_3 = "300043", LianZhuJianJi2_1 = "300111",
            LianZhuJianJi2_2 = "300112", LianZhuJianJi2_3 = "300113", YingYanSuoDing2_1 = "300121",
            YingYanSuoDing2_2 = "300122", YingYanSuoDing2_3 = "300123", YuanChengSheJi2_1 = "300131",
            YuanChengSheJi2_2 = "300132", YuanChengSheJi2_3 = "300133", SiWangJuJiao2_1 = "300141",
            SiWangJuJiao2_2 = "300142", SiWangJuJiao2_3 = "300143", ShengMingWaJie2_1 = "300211",
            ShengMingWaJie2_2 = "300212", ShengMingWaJie2_3 = "300213", LieShaChongCi2_1 = "300221",
            LieShaChongCi2_2 = "300222", LieShaChongCi2_3 = "300223", RuoDianDongXi2_1 = "300231",
            RuoDianDongXi2_2 = "300232", RuoDianDongXi2_3 = "300233", AnYingFuJi2_1 = "300241",
            AnYingFuJi2_2 = "300242", AnYingFuJi2_3 = "300243", HanRenCiGu2_1 = "300311", HanRenCiGu2_2 = "300312",
            HanRenCiGu2_3 = "300313", YingWuZheHaoZhao2_1 = "300321", YingWuZheHaoZhao2_2 = "300322",
            YingWuZheHaoZhao2_3 = "300323", FuSuJieJie2_1 = "300411", FuSuJieJie2_2 = "300412",
            FuSuJieJie2_3 = "300413", ShengLiao2_1 = "300421", ShengLiao2_2 = "300422", ShengLiao2_3 = "300423",
            ZhenDangBoRen2_1 = "300511", ZhenDangBoRen2_2 = "300512", ZhenDangBoRen2_3 = "300513",
            ShenJingChongJi2_1 = "300521", ShenJingChongJi2_2 = "300522", ShenJingChongJi2_3 = "300523",
            YuXueFenZhan2_1 = "300531", YuXueFenZhan2_2 = "300532", YuXueFenZhan2_3 = "300533",
            ZhanDouKuangRe2_1 = "300541", ZhanDouKuangRe2_2 = "300542", ZhanDouKuangRe2_3 = "300543",
            HouPaiShuChu2_1 = "300641", HouPaiShuChu2_2 = "300642", HouPaiShuChu2_3 = "300643",
            HouQinZhiYuan2_1 = "300611", HouQinZhiYuan2_2 = "300612", HouQinZhiYuan2_3 = "300613");
};

// Numbers run against the numerals: ShangHaiJianMianIV is 1001 and ShangHaiJianMianI is 1004, so a
// larger id is not a higher numeral. ChaoXingYun and XingYun have none and shift the blocks of
// four after them, so CaiJiTiXiaoIV starts at 1011, not 1009.
struct DailyBlessIds {
  CONSTANTS(ShangHaiJianMianIV = "1001", ShangHaiJianMianIII = "1002", ShangHaiJianMianII = "1003",
            ShangHaiJianMianI = "1004", QiangGongJinNvIV = "1005", QiangGongJinNvIII = "1006",
            QiangGongJinNvII = "1007", QiangGongJinNvI = "1008", ChaoXingYun = "1009", XingYun = "1010",
            CaiJiTiXiaoIV = "1011", CaiJiTiXiaoIII = "1012", CaiJiTiXiaoII = "1013", CaiJiTiXiaoI = "1014",
            WangZheZhuFuIV = "1015", WangZheZhuFuIII = "1016", WangZheZhuFuII = "1017", WangZheZhuFuI = "1018",
            WuQiQiangHuaIV = "1019", WuQiQiangHuaIII = "1020", WuQiQiangHuaII = "1021", WuQiQiangHuaI = "1022",
            JiXieTuiJinIV = "1023", JiXieTuiJinIII = "1024", JiXieTuiJinII = "1025", JiXieTuiJinI = "1026",
            YeShouZhiLiIV = "1027", YeShouZhiLiIII = "1028", YeShouZhiLiII = "1029", YeShouZhiLiI = "1030",
            LueDuoIV = "1031", LueDuoIII = "1032", LueDuoII = "1033", LueDuoI = "1034", ChaoJiZhaoHuan = "1035");
};

// Runs from 3001 to 3018 without a gap. TutorialIds also uses "3001" and "3005".
struct PropInfoIds {
  CONSTANTS(ChongFengHaoJiao = "3001", ZhanZhengHaoJiao = "3002", ZhuFuHaoJiao = "3003", SiLingShu = "3004",
            ChongJiFaZhang = "3005", ZhiLiaoTuTeng = "3006", BingFengBaoFaZhang = "3007", WanlingSangZhong = "3008",
            XianJiBiShou = "3009", ShanDianMoZhang = "3010", MeiHuoBaoShi = "3011", ShiJieShuZhiZhong = "3012",
            ShiShenZheZhiMao = "3013", WangYuanJing = "3014", HuanXiangBaoShi = "3015", GongChengZhongChui = "3016",
            JingJiBaoShi = "3017", ChuanSongFaZhang = "3018");
};

// The name holds the id, so a changed value calls for a renamed constant.
struct BoxId {
  CONSTANTS(Box4001 = "4001", Box4002 = "4002", Box4003 = "4003", Box4004 = "4004", Box4005 = "4005", Box4006 = "4006",
            Box4007 = "4007", Box4008 = "4008");
};

// Default banner n is 6001 plus n and arena banner n is 6005 plus n, so BattleBannerArena15 is
// 6020. The runs touch: a fifth default banner at the next number, 6006, would clash with
// BattleBannerArena1.
struct BattleBannerId {
  CONSTANTS(BattleBannerEnemy = "6000", BattleBannerPlayer = "6001", BattleBannerDefault1 = "6002",
            BattleBannerDefault2 = "6003", BattleBannerDefault3 = "6004", BattleBannerDefault4 = "6005",
            BattleBannerArena1 = "6006", BattleBannerArena2 = "6007", BattleBannerArena3 = "6008",
            BattleBannerArena4 = "6009", BattleBannerArena5 = "6010", BattleBannerArena6 = "6011",
            BattleBannerArena7 = "6012", BattleBannerArena8 = "6013", BattleBannerArena9 = "6014",
            BattleBannerArena10 = "6015", BattleBannerArena11 = "6016", BattleBannerArena12 = "6017",
            BattleBannerArena13 = "6018", BattleBannerArena14 = "6019", BattleBannerArena15 = "6020");
};

struct HexPriceTypeIds {
  CONSTANTS(YiXing = "1001", ErXing = "1002", SanXing = "1003", WeiZhi = "1004");
};

// 10011, 10019 and 10020 have no constant, so go through the rows rather than counting from 10010
// to 10025. Find is case-sensitive: "boostCdId" is found, "BoostCdId" is not.
struct FormulasInfoIds {
  CONSTANTS(BattleReward_Wood_Normal = "10017", BattleReward_Wood_MainTower = "10018", UpgradeCardRequireCoin = "10010",
            PopulationAddtimeId = "10012", PopulationGoldProductId = "10013", MaxPopulationId = "10014",
            boostAddMinsId = "10015", boostCdId = "10016", UniversalCardRToDiamond = "10021",
            UniversalCardSRToDiamond = "10022", UniversalCardSSRToDiamond = "10023",
            UniversalCardSSSRToDiamond = "10024", UniversalCardGoldMineRToDiamond = "10025");
};

// The same three values recur in TileType and MetaIds.
struct ProgressId {
  CONSTANTS(IncomeId = "10001", PopulationId = "10002", AgeId = "10003");
};

// AdId and IAPId stand apart at 10001 and 10002; the rest run from 20001 to 20024 without a gap.
// CardTalentIds overlaps them: "20001" is Coin here and QiangGongI there.
struct ResourcesId {
  CONSTANTS(AdId = "10001", IAPId = "10002", Coin = "20001", Population = "20002", AtkPower = "20003", Trophy = "20004",
            OutSideCoin = "20005", Diamond = "20006", Exp = "20007", Wood = "20008", Crystal = "20009",
            SummonExp = "20010", UniversalCardR = "20011", UniversalCardSR = "20012", UniversalCardSSR = "20013",
            UniversalCardSSSR = "20014", WeeklyClashTicket = "20015", SeasonScore = "20016", SeasonPassScore = "20017",
            AbilityStone = "20018", GoldActivityExp = "20019", RandomGreenCard = "20020", RandomBlueCard = "20021",
            RandomVioletCard = "20022", RandomGoldCard = "20023", RandomCard = "20024");
};

// The leading digit follows the group in the name: 1 for TileNature, 2 for TileCreature, 3 for
// TileResources. Each group can thus grow without renumbering another.
struct TileType {
  CONSTANTS(TileNatureGrass = "10001", TileNatureDesert = "10002", TileNatureMountains = "10003",
            TileNatureLake = "10004", TileCreatureEnemy = "20001", TileResourcesCitizen = "30001",
            TileResourcesForest = "30002");
};

struct MetaIds {
  CONSTANTS(Shop = "10001", Card = "10002", Battle = "10003", MainTower = "10004", Ranks = "10005");
};

// Agrees with MetaIds on Card and Battle only. 10001 is Shop there and UnKnow here, 10004 is
// MainTower there and MainCity here, and 10005 is Ranks there and Alliance here. Both tables hold
// plain Constants, so the compiler won't notice a mix-up.
struct MetaModuleInfoIds {
  CONSTANTS(UnKnow = "10001", Card = "10002", Battle = "10003", MainCity = "10004", Alliance = "10005");
};

// Not every id is a number: "1015a", "17003b" and "old21000" would lose their letters or fail as
// integers, and "1015a" is a different step from "1015". Text order misleads too, since "9001"
// sorts after "10001".
struct TutorialIds {
  // YinDaoStep values are 1000 plus the step number. TutorialNewPlayerComplete already holds
  // "1019", so a YinDaoStep19 made by that pattern would collide with it.
  CONSTANTS(YinDaoStep1 = "1001", YinDaoStep2 = "1002", YinDaoStep3 = "1003", YinDaoStep4 = "1004",
            YinDaoStep5 = "1005", YinDaoStep6 = "1006", YinDaoStep7 = "1007", YinDaoStep8 = "1008",
            TutorialNewGame = "16001", TutorialNewGameDefense = "17001", TutorialNewGamePathStep2 = "17002",
            TutorialNewGamePathStep3 = "17003", TutorialNewGamePathStep3B = "17003b",
            TutorialNewGamePathStep4 = "18001", TutorialNewGameStepStrategy1 = "19001",
            TutorialNewGameStepStrategy2 = "19003", TutorialNewGameStepStrategy3 = "19008", YinDaoStep9 = "1009",
            YinDaoStep15 = "1015", YinDaoStep15A = "1015a", YinDaoStep16 = "1016", YinDaoStep21 = "1021",
            TutorArtifactNew1 = "20000", TutorArtifactNew2 = "20002", TutorialArtifact = "2001",
            TutorialArtifactsSummon = "3001", TutorialEquipArtifacts = "3005", TutorialMainTower = "4001",
            TutorialMorale = "5001", TutorialMainTowerB = "6001", TutorialSeasonPass = "7001",
            TutorialWeeklyClash = "8001", TutorialWeeklyClash2 = "8002", TutorialUniversalCard = "9001",
            TutorialClaimUniversalCard = "9003", TutorialClaimUniversalCardNext = "9004",
            TutorialUseRuneStone = "10001", TutorialNewPlayerComplete = "1019", TutorialGoToOpenChest_AA = "12001",
            TutorialGoToOpenChest_BA = "13001", TutorialGoToOpenChest_AB = "14001", TutorialGoToOpenChest_BB = "15001",
            TutorialArtifact_B1 = "20003", GoldMineRevampV1 = "21000", OldPlayerGuidEentrance = "22000",
            OldPlayerGuideGoldMineRevamp = "22001", OldPlayerGuideLegendaryTile = "22002",
            OldPlayerGuideGoldMineRevampAndLegendaryTile = "22003", NAMED(old21000),
            TutorialClaimUniversalCardNext2 = "23004");

  // Either of the two steps that teach the artifacts' skill.
  static bool IsSkillTutorialComplete();
};

// Renaming a NAMED constant changes its id, since Season1 is "Season1". CONSTANTS goes through a
// second macro so that NAMED is expanded before the list becomes text; otherwise the table parser
// would meet no equals sign or quotes.
struct SeasonId {
  CONSTANTS(NAMED(Season1), NAMED(Season2), NAMED(Season3), NAMED(Season4));
};

// As in SeasonId, the name is the id, case included.
struct WeeklyClashId {
  CONSTANTS(NAMED(WeeklyClash1), NAMED(WeeklyClash2), NAMED(WeeklyClash3), NAMED(WeeklyClash4));
};

// Free is the exception among the NAMED entries: its value is the text "-1", which must be
// converted before it can equal an integer.
struct GiftChainIds {
  CONSTANTS(NAMED(GiftChain1), NAMED(TimerKey), NAMED(MainReadyPanel_GiftChainButton),
            NAMED(GiftChainPanel_Chain1Title), NAMED(GiftChainPanel_Chain1Des), Free = "-1");
};

// The value is Feature_ plus the name, except that Feature_CheatSlot2 has the prefix in its name
// already. Find goes by name, so "Store" is found and "Feature_Store" gives null, yet
// "Feature_CheatSlot2" is found.
struct FeatureId {
  CONSTANTS(Store = "Feature_Store", Sales = "Feature_Sales", Primary = "Feature_Primary",
            ArtifactsSummon = "Feature_ArtifactsSummon", Card = "Feature_Card", Units = "Feature_Units",
            ArtifactsCard = "Feature_ArtifactsCard", Artifacts = "Feature_Artifacts", Battle = "Feature_Battle",
            Fund = "Feature_Fund", AbilityFund = "Feature_AbilityFund", SummonFund = "Feature_SummonFund",
            CardFund = "Feature_CardFund", GiftChain = "Feature_GiftChain", GiftChain2 = "Feature_GiftChain2",
            SelectableCardPack = "Feature_SelectableCardPack", ArtifactCustomPack = "Feature_ArtifactCustomPack",
            ResourcesLuxuryPack = "Feature_ResourcesLuxuryPack", CycleGiftSystem = "Feature_CycleGiftSystem",
            NewBiePack = "Feature_NewBiePack", Fief = "Feature_Fief", MainCityPass = "Feature_MainCityPass",
            Ranks = "Feature_Ranks", Morale = "Feature_Morale", Interstitial = "Feature_Interstitial",
            Season = "Feature_Season", LegendCardWeekly = "Feature_LegendCardWeekly", NAMED(Feature_CheatSlot2),
            Backpack = "Feature_Backpack", Expression = "Feature_Expression", ArenaGiftBag = "Feature_ArenaGiftBag");
};

// Values have an underscore that the names lack, as in CardGreen and "Card_Green". SkillStone has
// none, so code that splits a value there must accept a single part.
struct MysteriousStoreType {
  CONSTANTS(CardGreen = "Card_Green", CardBlue = "Card_Blue", CardPurple = "Card_Purple", CardGolden = "Card_Golden",
            NAMED(SkillStone), ArtifactGreen = "Artifact_Green", ArtifactBlue = "Artifact_Blue",
            ArtifactPurple = "Artifact_Purple", ArtifactGolden = "Artifact_Golden");
};

// The names double as values, so renaming Enemy would change the text too.
struct TileCamp {
  CONSTANTS(NAMED(Player), NAMED(Enemy), NAMED(Neutral));
};

}  // namespace StrConstants
