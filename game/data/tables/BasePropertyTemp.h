#pragma once

#include <string>

namespace DataModule {

// What a building or unit brings into battle: the figures of its row at a card level. The battle changes them in place.
struct BasePropertyTemp {
  std::string id;
  int hp = 0, maxHp = 0;
  // Chances and shares from 0 to 1 that talents raise: to be missed, to hit twice as hard, to heal by hitting, to take
  // less.
  float missObb = 0, critObb = 0, vampireObb = 0, damageReduceObb = 0;

 protected:
  // A formula of the tables, cut to what an int can hold.
  static int Evaluate(const std::string& formula, int cardLevel);
  static int Evaluate(const std::string& formula, int cardLevel, int rarity);
};

}  // namespace DataModule
