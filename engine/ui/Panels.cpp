#include "engine/ui/Panels.h"

#include "engine/render/DrawList.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sizing.h"

namespace engine {
namespace {

struct State {
  Vec2 pixels = Panels::kReferenceSize, size = Panels::kReferenceSize;
  float scale = 1;
  std::vector<Ref<Canvas>> canvases;
  std::function<Transform2(const SceneObject&)> worldView;
  std::uint32_t laidOut = ~0u, drawn = ~0u;
};

State& Shared() {
  static auto* state = new State;
  return *state;
}

Transform2 Flat(const Affine& a) {
  return {{a.x.x, a.x.y}, {a.y.x, a.y.y}, {a.t.x, a.t.y}};
}

// From the space that a root canvas stands in to pixels.
Transform2 ViewOf(const Canvas& root) {
  const State& state = Shared();
  if (!root.InWorld()) return {{state.scale, 0}, {0, state.scale}, state.pixels / 2};
  if (!state.worldView) return Transform2::Scale({0, 0});
  const Transform2 canvas = state.worldView(root.Object()), own = Flat(root.Object().World());
  // Everything below is given in the world's space, so the canvas's own place is taken back.
  const float area = own.x.x * own.y.y - own.x.y * own.y.x;
  if (area == 0) return Transform2::Scale({0, 0});
  const Vec2 x{own.y.y / area, -own.x.y / area}, y{-own.y.x / area, own.x.x / area};
  return canvas * Transform2{x, y, -(x * own.t.x + y * own.t.y)};
}

const Canvas* RootOf(const SceneObject& element) {
  const Canvas* root = nullptr;
  for (const SceneObject* object = &element; object; object = object->Parent()) {
    if (const Canvas* canvas = object->Get<Canvas>()) root = canvas;
  }
  return root;
}

// The open root canvases in the order of the scene's tree.
std::vector<Canvas*> OpenRoots() {
  std::vector<std::pair<std::vector<int>, Canvas*>> places;
  // Those of a cleared scene have said no goodbye.
  std::erase_if(Shared().canvases, [](const Ref<Canvas>& canvas) { return !canvas; });
  for (const Ref<Canvas>& open : Shared().canvases) {
    Canvas* canvas = open.Get();
    if (!canvas->IsRoot()) continue;
    std::vector<int> place;
    for (const SceneObject* object = &canvas->Object(); object; object = object->Parent()) {
      place.insert(place.begin(), object->SiblingIndex());
    }
    places.emplace_back(std::move(place), canvas);
  }
  std::sort(places.begin(), places.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Canvas*> roots;
  for (const auto& [place, canvas] : places) roots.push_back(canvas);
  return roots;
}

void DrawElement(SceneObject& element, Painter& painter, const Transform2& view, int order) {
  DrawList& list = painter.list;
  const Transform2 transform = view * Flat(element.World());
  if (transform.x.SquaredLength() == 0 || transform.y.SquaredLength() == 0) return;
  list.SetTransform(transform);

  // Few elements carry more than a handful.
  std::array<UiPart*, 12> parts;
  std::size_t count = 0;
  Mask* mask = nullptr;
  int own = order;
  for (Component* component : element.Components()) {
    if (!component->Alive() || !component->Enabled() || count == parts.size()) continue;
    auto* part = dynamic_cast<UiPart*>(component);
    if (!part) continue;
    if (const auto* canvas = dynamic_cast<Canvas*>(part); canvas && canvas->Overrides()) own = canvas->Order();
    if (auto* found = dynamic_cast<Mask*>(part)) mask = found;
    parts[count++] = part;
  }
  if (own != order) list.SetOrder(own);
  // A group's alpha counts for the element's own graphics too.
  for (std::size_t i = 0; i < count; ++i) {
    if (dynamic_cast<CanvasGroup*>(parts[i])) parts[i]->OnPaint(painter);
  }
  for (std::size_t i = 0; i < count; ++i) {
    if (dynamic_cast<CanvasGroup*>(parts[i])) continue;
    if (!mask || mask->ShowsShape() || !dynamic_cast<Image*>(parts[i])) parts[i]->OnPaint(painter);
  }
  if (mask) mask->Begin(painter);
  for (SceneObject* child : element.Children()) {
    if (child->Alive() && child->ActiveSelf()) DrawElement(*child, painter, view, own);
  }
  list.SetTransform(transform);
  for (std::size_t i = count; i-- > 0;) parts[i]->OnPaintEnd(painter);
  if (own != order) list.SetOrder(order);
}

struct OrderedHit {
  int order;
  Panels::Hit hit;
};

void CollectHits(SceneObject& element, Canvas* canvas, Vec2 world, int order, std::vector<OrderedHit>& hits) {
  const Affine& place = element.World();
  const float area = place.x.x * place.y.y - place.x.y * place.y.x;
  if (area == 0) return;
  const Vec2 from = world - Vec2{place.t.x, place.t.y};
  const Vec2 point{(from.x * place.y.y - from.y * place.y.x) / area, (from.y * place.x.x - from.x * place.x.y) / area};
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
    if (child->Alive() && child->ActiveSelf()) CollectHits(*child, canvas, world, order, hits);
  }
}

}  // namespace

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
void Panels::SetWorldView(std::function<Transform2(const SceneObject&)> view) {
  Shared().worldView = std::move(view);
}

void Panels::Add(Canvas& canvas) {
  Shared().canvases.emplace_back(&canvas);
}
void Panels::Remove(Canvas& canvas) {
  std::erase_if(Shared().canvases, [&](const Ref<Canvas>& open) { return open == &canvas || !open; });
}

void Panels::Layout() {
  State& state = Shared();
  // A size that follows from another may need a second look; more is a circle.
  for (int pass = 0; pass < 4 && state.laidOut != SceneObject::PanelChanges(); ++pass) {
    state.laidOut = SceneObject::PanelChanges();
    for (Canvas* canvas : OpenRoots()) {
      if (!canvas->Alive()) continue;
      SceneObject& root = canvas->Object();
      if (!canvas->InWorld() && root.Rect()) {
        UiRect rect;
        rect.size = state.size;
        const UiRect& now = *root.Rect();
        if (!(now.anchorMin == rect.anchorMin) || !(now.anchorMax == rect.anchorMax) ||
            !(now.position == rect.position) || !(now.size == rect.size)) {
          root.SetRect(rect);
        }
      }
      LayOut(root);
    }
  }
  state.laidOut = SceneObject::PanelChanges();
}

bool Panels::NeedsDrawing() {
  return Shared().drawn != SceneObject::PanelChanges();
}
void Panels::DrawAgain() {
  SceneObject::MarkPanelChanged();
}

void Panels::Draw(DrawList& list) {
  State& state = Shared();
  state.drawn = SceneObject::PanelChanges();
  Painter painter{list, state.scale};
  list.SetSteadyScale(state.scale);
  for (Canvas* canvas : OpenRoots()) {
    list.SetOrder(canvas->Order());
    DrawElement(canvas->Object(), painter, ViewOf(*canvas), canvas->Order());
  }
  list.SetTransform({});
}

std::vector<Panels::Hit> Panels::HitsAt(Vec2 pixel) {
  std::vector<OrderedHit> found;
  for (Canvas* canvas : OpenRoots()) {
    const Transform2 view = ViewOf(*canvas);
    const float area = view.x.x * view.y.y - view.x.y * view.y.x;
    if (area == 0) continue;
    const Vec2 from = pixel - view.t;
    const Vec2 world{(from.x * view.y.y - from.y * view.y.x) / area, (from.y * view.x.x - from.x * view.x.y) / area};
    CollectHits(canvas->Object(), canvas, world, canvas->Order(), found);
  }
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.order < b.order; });
  std::vector<Hit> hits;
  for (std::size_t i = found.size(); i-- > 0;) hits.push_back(found[i].hit);
  return hits;
}

Transform2 Panels::ToPixels(const SceneObject& element) {
  const Canvas* root = RootOf(element);
  return root ? ViewOf(*root) * Flat(element.World()) : Transform2{};
}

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
