#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"
#include "engine/render/Clip.h"
#include "engine/render/Sprite.h"

namespace engine {

class Stage;

// Hundreds of figures and buildings on a board. An instance is told by its place, its clip, and when and how fast that
// began; the rest is computed while drawing. The stage draws them, in at most three calls.
class Crowd {
 public:
  struct Prototype {
    std::string name;
    Sprite sprite;
    // Pixels of the sprite for one unit of the board.
    float density = 128;
    // Higher orders lie on top: shadows and rings below 0, what stands at 0.
    int order = 0;
    // Of all its instances, besides their own.
    Colour tint;
  };

  // Prototypes are known by their names. Registering one again gives the same number and takes the new picture.
  int Register(const Prototype& prototype);
  // -1 when there is none.
  int Find(std::string_view name) const;
  const Prototype& Known(int prototype) const { return prototypes_[std::size_t(prototype)]; }
  // Its instances go with it.
  void RemovePrototype(int prototype);

  // Ids begin at 1; that of a removed instance may be given again.
  int Add(int prototype, Vec3 position = {});
  void Remove(int id);
  void Clear();
  int Count() const { return count_; }

  void Place(int id, Vec3 position) { instances_[Index(id)].position = position; }
  Vec3 Position(int id) const { return instances_[Index(id)].position; }
  // Along the board; the length does not matter.
  void Face(int id, Vec2 direction);
  // In addition to what its clip does.
  void Stand(int id, const Pose& stance) { instances_[Index(id)].stance = stance; }
  // In place of its prototype's sprite; none is that one again. It must outlive its use.
  void Wear(int id, const Sprite* sprite) { instances_[Index(id)].worn = sprite; }
  void Show(int id, bool shown) { instances_[Index(id)].shown = shown; }
  void Scale(int id, float scale) { instances_[Index(id)].scale = scale; }
  void Tint(int id, Colour tint) { instances_[Index(id)].tint = tint; }

  // The clip must outlive its use. It begins `offset` seconds in, at `now` on the clock that Enter is given, and takes
  // over within `transition` seconds.
  void Start(int id, const Clip& clip, double now, float speed = 1, float transition = 0.1f, float offset = 0);
  // At 0 it stands as it is, until it gets another speed.
  void SetSpeed(int id, float speed, double now);
  float Speed(int id) const { return instances_[Index(id)].playing.speed; }
  const Clip* Playing(int id) const { return instances_[Index(id)].playing.clip; }

  // Puts all that are shown onto the stage.
  void Enter(Stage& stage, double now) const;

 private:
  struct Animation {
    const Clip* clip = nullptr;
    // Since this moment, from this second of the clip on, it has been playing at this speed.
    double start = 0;
    float speed = 1;
    double played = 0;

    float At(double now) const { return float(played + (now - start) * speed); }
  };
  struct Instance {
    Vec3 position;
    Vec2 facing{1, 0};
    Pose stance;
    const Sprite* worn = nullptr;
    Colour tint;
    float scale = 1;
    int prototype = -1;
    bool shown = true;
    // The clip before takes part for so long after the change.
    Animation playing, before;
    double changed = 0;
    float transition = 0;
  };
  static std::size_t Index(int id) { return std::size_t(id) - 1; }

  std::vector<Prototype> prototypes_;
  std::vector<Instance> instances_;
  std::vector<int> free_;
  int count_ = 0;
};

}  // namespace engine
