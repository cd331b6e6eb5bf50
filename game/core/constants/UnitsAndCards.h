// The units and cards that rules ask for, by plain names. A unit and its card have different ids, and the same digits
// mean one unit and another one's card: so units and cards are types of their own, and who mixes them up doesn't
// compile.
#pragma once

#include "game/core/constants/ConfigIds.h"

namespace StrConstants {

// Equals neither a text nor a name of the other kind. Who has an id from elsewhere says whose it is: UnitName(row.id).
template <class Kind>
struct Name {
  constexpr explicit Name(std::string_view id) : id(id) {}
  bool operator==(const Name&) const = default;

  std::string_view id;
};
using UnitName = Name<RoleInfoIds>;
using CardName = Name<HeroCardIds>;

struct Units {
  using Ids = RoleInfoIds;
  static constexpr UnitName Skeleton{Ids::KuLouBing}, Archer{Ids::GongJianShou}, Swordsman{Ids::JianShi},
      Cavalry{Ids::QiBing}, Mage{Ids::FaShi}, Catapult{Ids::TouShiChe}, FlyDragon{Ids::FeiLong},
      EliteCavalry{Ids::JingRuiQiBing}, DragonKnight{Ids::LongQiShi}, SkeletonArcher{Ids::KuLouGongShou},
      SkeletonWarrior{Ids::KuLouQiShi}, Necromancer{Ids::SiLingFaShi}, Sniper{Ids::JuJiShou},
      SkeletonGiant{Ids::KuLouJuRen}, Druid{Ids::DeLuYi}, Queen{Ids::SiLingNvWang}, Bear{Ids::Xiong},
      SpearThrower{Ids::ChangMaoShou}, WolfRider{Ids::LangQiBing}, IceDragon{Ids::BingShuangJuLong},
      Helicopter{Ids::ZhiShengJi}, Priest{Ids::JiSi}, DemonLord{Ids::EMoLingZhu}, Panda{Ids::XiongMaoRen},
      Alchemist{Ids::LianJinShuShi}, ElfPriest{Ids::JingLingMuShi}, SeerShaman{Ids::XianZhiSaMan};
};

struct Cards {
  using Ids = HeroCardIds;
  static constexpr CardName Skeleton{Ids::KuLouBing}, Archer{Ids::GongJianShow}, Mage{Ids::FaShi},
      DragonKnight{Ids::LongQiShi}, SkeletonArcher{Ids::KuLouGongShow}, SkeletonWarrior{Ids::KuLouQiShi},
      SkeletonGiant{Ids::KuLouJuRen}, Queen{Ids::SiLingNvWang}, DeathKnight{Ids::SiWangQiShi}, Panda{Ids::XiongMaoRen},
      DwarfMiner{Ids::AiRenKuangGong};
};

}  // namespace StrConstants
