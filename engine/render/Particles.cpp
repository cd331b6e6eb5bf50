/*
 * Simulates one source of particles and paints them on the board or a panel. Play starts a round;
 * each Update then ages and moves what is in the air, removes what has died and lets Emit add new
 * ones. Update also stores the source's place, which attached particles need when they are drawn.
 * Drawing changes nothing: Enter gives lying particles to the stage, and the two Draw calls share
 * DrawWith.
 */
#include "engine/render/Particles.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Quality.h"
#include "engine/render/Stage.h"

namespace engine {

namespace {

// As many of them as the device can afford. A few are left alone: each of those matters.
float Affordable(float count) {
  // With a detail limit of 150, 100 becomes 50, 6 becomes 4 rather than 3, and 3 stays 3.
  return count > 4 ? std::max(4.f, count * std::min(1.f, Quality::Shared().detailLimit / 300.f)) : count;
}

}  // namespace

void Particles::Play() {
  if (playing_) return;
  playing_ = true;
  // Makes the next Update let go the first burst and ignore how far the source moved since the
  // last round.
  begun_ = false;
  time_ = 0;
  // A mere stream is seen at once, too.
  owed_ = settings_.rate > 0 && settings_.burst == 0 ? 1 : 0;
  // Now, not in some quiet frame, and as many as a round may keep in the air.
  const auto& s = settings_;
  // A burst of 10, a rate of 20 and lives of up to 2 seconds reserve 52, unless `most` is lower.
  particles_.reserve(std::min<std::size_t>(s.most, s.burst + std::size_t(s.rate * s.life.to) + 2));
}

void Particles::Emit(Vec3 source, Quat rotation) {
  const auto& s = settings_;
  if (int(particles_.size()) >= s.most) return;
  // Evenly over the cap of a sphere, or over the part of a circle.
  const float cap = std::clamp(s.spread, 0.f, 180.f) * kDegrees;
  Vec3 way, place;
  if (s.flat) {
    // The root keeps the disc evenly filled, since area grows with the square of the radius: a
    // roll of 0.25 lands at half the radius.
    const float angle = (Roll() * 2 - 1) * cap, round = Roll() * 2 * kPi, away = std::sqrt(Roll()) * s.radius;
    way = {std::sin(angle), std::cos(angle), 0};
    place = {std::cos(round) * away, std::sin(round) * away, 0};
  } else {
    // Equal steps in height cut equal areas from a sphere, so the height is rolled and not the
    // angle. A spread of 60 degrees gives heights from 0.5 to 1.
    const float up = 1 - Roll() * (1 - std::cos(cap)), across = std::sqrt(std::max(0.f, 1 - up * up));
    const float round = Roll() * 2 * kPi, away = std::sqrt(Roll()) * s.radius, where = Roll() * 2 * kPi;
    way = {std::cos(round) * across, up, std::sin(round) * across};
    place = {std::cos(where) * away, 0, std::sin(where) * away};
  }
  // Attached particles are kept relative to the source, and its place is added when they are
  // drawn. The rotation is applied here once, so later turns of the source don't reach them.
  const Vec3 from = s.attached ? Vec3{} : source;
  // The lower bound on life keeps age / life from dividing by zero.
  const float speed = Roll(s.speed), life = std::max(0.01f, Roll(s.life)), size = Roll(s.size);
  particles_.push_back({from + rotation * place, rotation * way * speed, 0, life, size, Roll(s.turn), Roll(s.spin)});
}

void Particles::Update(float seconds, Vec3 source, Quat rotation) {
  const auto& s = settings_;
  // Held at 0, because a long step would otherwise turn the speed round: a drag of 3 over half a
  // second gives -0.5.
  const float keep = std::max(0.f, 1 - s.drag * seconds);
  for (Particle& p : particles_) {
    p.age += seconds;
    p.speed = (p.speed + s.pull * seconds) * keep;
    p.at += p.speed * seconds;
    p.turn += p.spin * seconds;
  }
  // Done before anything is emitted, so the dead make room below `most` and whatever is drawn is
  // younger than its life.
  std::erase_if(particles_, [](const Particle& p) { return p.age >= p.life; });

  const float moved = begun_ ? Distance(source, source_) : 0;
  source_ = source;
  if (!playing_) return;
  const int burst = int(std::lround(Affordable(float(s.burst))));
  if (!begun_) {
    for (int i = 0; i < burst; ++i) Emit(source, rotation);
  }
  begun_ = true;
  time_ += seconds;
  // A long step may finish several rounds: 1.2 seconds at a duration of 0.5 give two bursts and
  // leave 0.2. A duration of 0 would never end the loop, hence the test.
  while (s.loop && s.duration > 0 && time_ >= s.duration) {
    time_ -= s.duration;
    for (int i = 0; i < burst; ++i) Emit(source, rotation);
  }
  // Fractions carry over to the next step: a rate of 30 at 60 steps a second owes half a particle
  // each time and lets one go every second step. The cap bounds the loop below after a long pause.
  owed_ = std::min(owed_ + Affordable(s.rate) * seconds + s.ratePerUnit * moved, float(s.most));
  for (; owed_ >= 1; --owed_) Emit(source, rotation);
  if (!s.loop && time_ >= s.duration) playing_ = false;
}

Colour Particles::ColourOf(const Particle& p) const {
  const auto& s = settings_;
  const float t = p.age / p.life;
  Colour colour = Lerp(s.start, s.end, t);
  // With a fade of 0 neither test holds, as t stays from 0 to 1, so neither division meets a zero.
  if (t < s.fadeIn) colour.a *= t / s.fadeIn;
  if (t > 1 - s.fadeOut) colour.a *= (1 - t) / s.fadeOut;
  return colour;
}

// The caller's `place` turns a particle's position into the list's units, and one scale serves all
// sizes. Unturned particles are gathered apart from turned ones and handed over first, so the
// order of birth is not kept between the two groups.
template <class Place>
void Particles::DrawWith(DrawList& list, float pixelsPerUnit, Place place) const {
  const auto& s = settings_;
  if (!s.sprite || particles_.empty()) return;
  static std::vector<DrawList::Patch> turned;
  static std::vector<DrawList::Quad> upright;
  turned.clear();
  upright.clear();
  const Sprite& sprite = s.sprite;
  const float aspect = sprite.height > 0 ? sprite.width / sprite.height : 1;
  // Texture rows run from the top while the list's y runs upwards, so the lower edge takes the
  // larger y.
  const Vec2 low{sprite.x, sprite.y + sprite.height}, high{sprite.x + sprite.width, sprite.y};
  for (const Particle& p : particles_) {
    const std::uint32_t packed = list.Tinted({ColourOf(p), 0, s.additive}, sprite.white);
    if (!packed) continue;
    // Half the height: a size of 0.3 at 100 pixels a unit gives 15, before any change over life.
    const float up = p.size * Lerp(1, s.sizeAtEnd, p.age / p.life) * pixelsPerUnit / 2, across = up * aspect;
    const Vec2 at = place(s.attached ? p.at + source_ : p.at);
    if (p.turn == 0) {
      upright.push_back(
          {{at.x - across, at.y - up, 2 * across, 2 * up}, low, {sprite.width, 0}, {0, -sprite.height}, packed});
    } else {
      const Transform2 turn = Transform2::Move(at) * Transform2::Turn(p.turn);
      turned.push_back(
          {{turn.Point({-across, -up}), turn.Point({across, -up}), turn.Point({across, up}), turn.Point({-across, up})},
           low,
           high,
           packed});
    }
  }
  list.Quads(sprite.texture, upright);
  list.Patches(sprite.texture, turned);
}

void Particles::Enter(Stage& stage, int order) const {
  const auto& s = settings_;
  if (!s.lying || !s.sprite || particles_.empty()) return;
  Sprite sprite = s.sprite;
  sprite.pivot = {0.5f, 0.5f};
  for (const Particle& p : particles_) {
    stage.Add(sprite, {.position = s.attached ? p.at + source_ : p.at,
                       .order = order,
                       .density = sprite.height,
                       .scale = p.size * Lerp(1, s.sizeAtEnd, p.age / p.life),
                       .tint = ColourOf(p),
                       .flat = true});
  }
}

void Particles::Draw(DrawList& list, const Camera& camera) const {
  if (settings_.lying) return;
  // Enter takes the lying ones and this call skips them, so a caller may use both without painting
  // any twice.
  const Projection project(camera, source_);
  DrawWith(list, project.x.Length(), project);
}

void Particles::Draw(DrawList& list) const {
  const Transform2& transform = list.CurrentTransform();
  // The length of the transform's y axis is the scale, and it holds on turned panels too. Depth is
  // dropped.
  DrawWith(list, transform.y.Length(), [&](Vec3 p) { return transform.Point({p.x, p.y}); });
}

}  // namespace engine
