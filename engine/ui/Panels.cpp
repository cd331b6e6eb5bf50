/*
 * Keeps the open canvases and the screen's scale in one shared state, and lays out, draws and
 * hit-tests the canvases from it. These three walk the root canvases through VisitRoots in tree
 * order; drawing and hit tests also share the View that maps scene space to pixels. A change
 * counter in SceneObject ties the phases together: Layout repeats until it stands still, and
 * NeedsDrawing compares it with its value at the last Draw.
 */
#include "engine/ui/Panels.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Arrival.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sizing.h"

namespace engine {
namespace {

// laidOut and drawn hold the change counter as it stood at the last layout and the last drawing;
// ~0u stands for neither yet.
struct State {
  Vec2 pixels = Panels::kReferenceSize, size = Panels::kReferenceSize;
  float scale = 1;
  std::vector<Ref<Canvas>> canvases;
  std::vector<Canvas*> roots;
  const Camera* camera = nullptr;
  std::uint32_t laidOut = ~0u, drawn = ~0u;
};

// Made at the first call and never destroyed, so that code which runs while other statics are torn
// down can still use it.
State& Shared() {
  static auto* state = new State;
  return *state;
}

// The affine way from the scene's space to pixels.
struct View {
  // How many pixels a step of one unit along each axis covers, and the pixel of the space's
  // origin. Way leaves the origin out, as directions need.
  Vec2 x, y, z, origin;

  Vec2 Way(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
  Transform2 Of(const SceneObject& element) const {
    const Affine& world = element.World();
    return {Way(world.x), Way(world.y), Way(world.t) + origin};
  }
};

// On a screen of 540 x 1110 pixels the scale is 0.5, so the unit point (100, 0) of a screen canvas
// lands on pixel (320, 555). A canvas in the world without a camera gets an empty view, which
// DrawElement skips and Back refuses, so it is neither drawn nor hit.
View ViewOf(const Canvas& root) {
  const State& state = Shared();
  if (!root.InWorld()) return {{state.scale, 0}, {0, state.scale}, {}, state.pixels / 2};
  if (!state.camera) return {};
  const Projection projection(*state.camera, root.Object().Position());
  return {projection.x, projection.y, projection.z, projection.origin};
}

// The point of a transform's own space that comes to lie on the pixel; false when all lies on one line.
bool Back(const Transform2& t, Vec2 pixel, Vec2& point) {
  // The determinant of the two axes. With axes (2, 0) and (0, 2) and origin (10, 10), pixel (14,
  // 16) gives area 4 and the point (2, 3).
  const float area = t.x.x * t.y.y - t.x.y * t.y.x;
  if (area == 0) return false;
  const Vec2 from = pixel - t.t;
  point = {(from.x * t.y.y - from.y * t.y.x) / area, (from.y * t.x.x - from.x * t.x.y) / area};
  return true;
}

int DepthOf(const SceneObject* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

// In the order of the scene's tree.
bool IsBefore(const Canvas* one, const Canvas* other) {
  const SceneObject *a = &one->Object(), *b = &other->Object();
  // Lifts the deeper one until both stand at the same depth. If they meet there, one lies above
  // the other, and the upper one comes first.
  const int difference = DepthOf(a) - DepthOf(b);
  for (int i = 0; i < difference; ++i) a = a->Parent();
  for (int i = 0; i > difference; --i) b = b->Parent();
  if (a == b) return difference < 0;
  // Climbs on both sides to the ancestors that share a parent, whose sibling order decides. Roots
  // share the null parent, so the loop ends there at the latest.
  for (; a->Parent() != b->Parent(); b = b->Parent()) a = a->Parent();
  return a->SiblingIndex() < b->SiblingIndex();
}

// The open root canvases in the order of the scene's tree.
template <class Visit>
void VisitRoots(Visit visit) {
  State& state = Shared();
  // The list is kept so that no frame allocates, but not shared: a visit may lead back here.
  std::vector<Canvas*> roots = std::exchange(state.roots, {});
  roots.clear();
  for (const Ref<Canvas>& canvas : state.canvases) {
    // What was destroyed in this frame is still among them.
    if (canvas && canvas->IsRoot()) roots.push_back(canvas.Get());
  }
  std::sort(roots.begin(), roots.end(), IsBefore);
  for (Canvas* canvas : roots) visit(*canvas);
  state.roots = std::move(roots);
}

// Declared ahead because DrawArriving and DrawElement call each other.
void DrawElement(SceneObject& element, Painter& painter, const View& view, int order);

// A cell that is still on its way: below its place, and clear.
void DrawArriving(SceneObject& element, Painter& painter, const View& view, int order, float come) {
  if (come <= 0) return;
  constexpr float kRise = 40;
  const Painter outer = painter;
  const Colour tint = painter.list.Tint();
  // Without this DrawElement would come straight back here. It also lets everything below the cell
  // move and fade with it as one.
  painter.arrival = nullptr;
  // At a come of 0.25 the cell stands 30 units below its place with a quarter of its alpha.
  painter.shift.y -= kRise * (1 - come) * painter.scale;
  painter.list.SetTint(tint * Colour{1, 1, 1, come});
  DrawElement(element, painter, view, order);
  painter.list.SetTint(tint);
  painter.arrival = outer.arrival;
  painter.shift = outer.shift;
}

void DrawElement(SceneObject& element, Painter& painter, const View& view, int order) {
  DrawList& list = painter.list;
  if (painter.arrival) {
    if (const float come = painter.arrival->Of(element); come < 1) {
      return DrawArriving(element, painter, view, order, Evaluate(Ease::OutQuad, come));
    }
  }
  Transform2 transform = view.Of(element);
  transform.t += painter.shift;
  // An element scaled to nothing is left out together with all below it.
  if (transform.x.SquaredLength() == 0 || transform.y.SquaredLength() == 0) return;
  list.SetTransform(transform);

  // Those of all elements above follow each other here, so that no drawing allocates.
  static std::vector<UiPart*> parts;
  // This call owns the parts from here to end. Children append behind them and shrink the vector
  // again before they return, but may make it reallocate, so parts are reached by index.
  const std::size_t first = parts.size();
  Mask* mask = nullptr;
  int own = order;
  for (Component* component : element.Components()) {
    auto* part = component->Alive() && component->Enabled() ? dynamic_cast<UiPart*>(component) : nullptr;
    if (!part) continue;
    if (const auto* canvas = dynamic_cast<Canvas*>(part); canvas && canvas->Overrides()) own = canvas->Order();
    if (auto* found = dynamic_cast<Mask*>(part)) mask = found;
    parts.push_back(part);
  }
  const std::size_t end = parts.size();
  if (own != order) list.SetOrder(own);
  // A group's alpha counts for the element's own graphics too.
  for (std::size_t i = first; i < end; ++i) {
    if (dynamic_cast<CanvasGroup*>(parts[i])) parts[i]->OnPaint(painter);
  }
  for (std::size_t i = first; i < end; ++i) {
    if (dynamic_cast<CanvasGroup*>(parts[i])) continue;
    if (!mask || mask->ShowsShape() || !dynamic_cast<Image*>(parts[i])) parts[i]->OnPaint(painter);
  }
  // Begun after the element's own graphics and before the children, so that it bears on the
  // children.
  if (mask) mask->Begin(painter);
  for (SceneObject* child : element.Children()) {
    if (child->Alive() && child->ActiveSelf()) DrawElement(*child, painter, view, own);
  }
  // The children have set transforms of their own in the meantime.
  list.SetTransform(transform);
  for (std::size_t i = end; i-- > first;) parts[i]->OnPaintEnd(painter);
  parts.resize(first);
  if (own != order) list.SetOrder(order);
}

struct OrderedHit {
  int order;
  Panels::Hit hit;
};

// Adds an element before its children, so later entries lie further on top within one order. A
// part that refuses the point drops the element, even if an earlier part was hit, and everything
// below it.
void CollectHits(SceneObject& element, Canvas* canvas, const View& view, Vec2 pixel, int order,
                 std::vector<OrderedHit>& hits) {
  Vec2 point;
  if (!Back(view.Of(element), pixel, point)) return;
  bool hit = false;
  for (Component* component : element.Components()) {
    auto* part = component->Alive() && component->Enabled() ? dynamic_cast<UiPart*>(component) : nullptr;
    if (!part) continue;
    if (auto* own = dynamic_cast<Canvas*>(part)) {
      if (!own->Hits()) return;
      canvas = own;
      if (own->Overrides()) order = own->Order();
    }
    if (!part->LetsHit(point)) return;
    hit |= part->HitAt(point);
  }
  if (hit) hits.push_back({order, {&element, canvas}});
  for (SceneObject* child : element.Children()) {
    if (child->Alive() && child->ActiveSelf()) CollectHits(*child, canvas, view, pixel, order, hits);
  }
}

}  // namespace

// The smaller ratio wins, so the reference size fits whole: 720 x 1600 pixels give a scale of 2/3
// and a size of 1080 x 2400 units. At least one pixel each way keeps the scale above zero, by
// which sizes are divided.
void Panels::SetScreen(int width, int height) {
  State& state = Shared();
  state.pixels = {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
  state.scale = std::min(state.pixels.x / kReferenceSize.x, state.pixels.y / kReferenceSize.y);
  state.size = state.pixels / state.scale;
  SceneObject::MarkPanelChanged();
}

Vec2 Panels::ScreenPixels() {
  return Shared().pixels;
}
Vec2 Panels::ScreenSize() {
  return Shared().size;
}
float Panels::PixelsPerUnit() {
  return Shared().scale;
}
Vec3 Panels::PixelToWorld(Vec2 pixel) {
  const Vec2 at = (pixel - Shared().pixels / 2) / Shared().scale;
  return {at.x, at.y, 0};
}
Vec2 Panels::WorldToPixel(Vec3 world) {
  return Vec2{world.x, world.y} * Shared().scale + Shared().pixels / 2;
}
void Panels::SetWorldCamera(const Camera* camera) {
  Shared().camera = camera;
}

void Panels::Add(Canvas& canvas) {
  Shared().canvases.emplace_back(&canvas);
}
void Panels::Remove(Canvas& canvas) {
  // Entries whose canvas is already gone are swept out too.
  std::erase_if(Shared().canvases, [&](const Ref<Canvas>& open) { return open == &canvas || !open; });
}

void Panels::Layout() {
  State& state = Shared();
  // A size that follows from another may need a second look; more is a circle.
  for (int pass = 0; pass < 4 && state.laidOut != SceneObject::PanelChanges(); ++pass) {
    // Noted before the work, so that a change made during the layout asks for another pass.
    state.laidOut = SceneObject::PanelChanges();
    VisitRoots([&](Canvas& canvas) {
      if (!canvas.Alive()) return;
      SceneObject& root = canvas.Object();
      if (!canvas.InWorld() && root.Rect()) {
        UiRect rect;
        rect.size = state.size;
        root.SetRect(rect);
      }
      LayOut(root);
    });
  }
  // Changes of a fourth pass count as laid out; otherwise a circle would start again at each call.
  state.laidOut = SceneObject::PanelChanges();
}

bool Panels::NeedsDrawing() {
  return Shared().drawn != SceneObject::PanelChanges();
}

void Panels::Draw(DrawList& list) {
  State& state = Shared();
  // Taken before drawing, so a change made while painting still asks for the next picture.
  state.drawn = SceneObject::PanelChanges();
  Painter painter{list, state.scale};
  list.SetSteadyScale(state.scale);
  VisitRoots([&](Canvas& canvas) {
    list.SetOrder(canvas.Order());
    DrawElement(canvas.Object(), painter, ViewOf(canvas), canvas.Order());
  });
  list.SetTransform({});
}

std::vector<Panels::Hit> Panels::HitsAt(Vec2 pixel) {
  std::vector<OrderedHit> found;
  VisitRoots(
      [&](Canvas& canvas) { CollectHits(canvas.Object(), &canvas, ViewOf(canvas), pixel, canvas.Order(), found); });
  // Stable, so tree order holds within one order. A, B, C with orders 0, 1, 0 become A, C, B, and
  // the reversal below returns B, C, A.
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.order < b.order; });
  std::vector<Hit> hits;
  for (std::size_t i = found.size(); i-- > 0;) hits.push_back(found[i].hit);
  return hits;
}

Transform2 Panels::ToPixels(const SceneObject& element) {
  const Canvas* root = Canvas::RootOf(element);
  return root ? ViewOf(*root).Of(element) : Transform2{};
}

std::optional<Vec2> Panels::PixelToLocal(const SceneObject& element, Vec2 pixel) {
  Vec2 point;
  return Back(ToPixels(element), pixel, point) ? std::optional(point) : std::nullopt;
}

// Asks the rectangle alone; whether something covers the element plays no part.
bool Panels::Contains(const SceneObject& element, Vec2 pixel) {
  const std::optional<Vec2> point = PixelToLocal(element, pixel);
  return point && element.LocalRect().Contains(*point);
}

// Takes all four corners, since under a rotation any of them can be the outermost.
Rect PixelBounds(const Transform2& transform, Rect area) {
  Vec2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};
  for (const Vec2 corner : {area.Min(), area.Max(), Vec2{area.x, area.Max().y}, Vec2{area.Max().x, area.y}}) {
    const Vec2 at = transform.Point(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
