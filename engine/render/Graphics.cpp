/*
 * Turns draw lists into OpenGL ES 3 calls, into a picture in memory or into the window of a
 * context that is already current. Start builds the shader kinds and buffers, Resize makes the
 * target, and a frame then runs through Begin, Draw and End. Draw paints the list's canvases
 * before the list itself; for both, DrawTo uploads vertices, Sort gathers commands into batches
 * for one part of the target, and DrawBatches issues them. Ready makes textures on demand and
 * stamps them with the object's id and the frame, on which Forget and DropPages rely. Begin,
 * DrawTo and FillWindow each leave the scissor test off.
 */
#include "engine/render/Graphics.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

// After the header that it extends.
#include <GLES2/gl2ext.h>

#include <malloc.h>

#include <numeric>

#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/render/PaintBox.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

// Set by Start and cleared by the destructor. A texture keeps only the id of its Graphics, so
// Forget needs this to reach the object itself.
Graphics* current = nullptr;
// Raised at the top of Start, so ids begin at 1 and a start that fails uses one up as well.
unsigned lastId = 0;

// The software driver draws upright rectangles several times faster when the shader only samples and multiplies and
// everything is highp; and again twice as fast when it does not even multiply. Pixels are scaled by exact powers of two
// on their way to the driver (see Draw), so that corners stay where they were set.
constexpr char kVertexShader[] = R"(#version 300 es
uniform highp vec2 size;
uniform highp vec4 place;
layout(location = 0) in highp vec2 at;
layout(location = 1) in highp vec2 uv;
layout(location = 2) in highp vec2 mask;
layout(location = 3) in highp vec4 colour;
out highp vec4 tint;
out highp vec2 where;
#ifdef MASKED
out highp vec2 whereMask;
#endif
#ifdef HOLES
out highp vec2 pixelAt;
#endif
void main() {
#ifdef HOLES
  pixelAt = at;
#endif
  gl_Position = vec4(at * place.xy + place.zw, 0.0, 1.0);
  where = uv * size;
  tint = colour;
#ifdef MASKED
  whereMask = mask;
#endif
}
)";

// For holes, `outside` is the distance to a rounded box given as centre and half size. With half
// size (20, 10), radius 4 and softness 1, the centre gives away = (-16, -6), outside = -6 - 4 =
// -10 and left = 0; 25 pixels to the right of it, away.x = 9, outside = 5 and left = 1. The
// factors multiply, so overlapping holes stay open. Softness has to be above zero, since
// smoothstep is undefined for equal edges, and count may not exceed 10.
constexpr char kFragmentShader[] = R"(#version 300 es
precision highp float;
precision highp sampler2D;
uniform sampler2D picture;
in vec4 tint;
in vec2 where;
#ifdef MASKED
uniform sampler2D shape;
in vec2 whereMask;
#endif
#ifdef GREY
uniform float grey;
#endif
#ifdef HOLES
uniform int count;
uniform vec4 boxes[10];
uniform float radii[10];
uniform float softness;
in vec2 pixelAt;
#endif
out vec4 pixel;
void main() {
#if defined(COPY)
  pixel = texture(picture, where);
#elif defined(FLAT)
  pixel = tint;
#elif defined(HOLES)
  float left = 1.0;
  for (int i = 0; i < count; ++i) {
    vec2 away = abs(pixelAt - boxes[i].xy) - boxes[i].zw + radii[i];
    float outside = length(max(away, 0.0)) + min(max(away.x, away.y), 0.0) - radii[i];
    left *= smoothstep(-softness, 0.0, outside);
  }
  pixel = tint * left;
#else
  vec4 c = texture(picture, where) * tint;
#ifdef GREY
  c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), grey);
#endif
#ifdef MASKED
  c *= texture(shape, whereMask);
#endif
  pixel = c;
#endif
}
)";

// The software driver cuts draws into pieces of about a thousand indices and looks for rectangles in each piece alone.
// Pieces of whole quads keep them together.
constexpr std::size_t kSegment = 1020;

// Looked up again by each Start. While it is null, DrawBatches draws a long batch with one
// ordinary call.
PFNGLMULTIDRAWELEMENTSEXTPROC multiDrawElements = nullptr;

// Into the texture's new name, with the filtering that everything uses.
GLuint Upload(int width, int height, const std::uint32_t* pixels) {
  // The new texture stays bound to unit 0 on return, which Resize makes use of.
  GLuint name = 0;
  glGenTextures(1, &name);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, name);
  // The default filter for shrinking wants mipmaps, without which the texture would be incomplete.
  // Smaller levels are textures of their own here, made by Ready.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Bytes lie in the order blue, green, red, alpha, and the extension wants the same format named
  // twice. Null pixels only reserve the storage; Make clears it and Ready fills it with a blit.
  glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, pixels);
  return name;
}

// A shader that does not compile is returned all the same: linking then fails in Start, which
// reports the text left in `error`. The string is written only on failure, so one string serves
// both shaders of a program, and the second message replaces the first.
GLuint Compile(GLenum kind, const std::string& source, std::string* error) {
  const GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good && error) {
    char why[1024] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    *error = why;
  }
  return shader;
}

}  // namespace

// What Offscreen opens for itself; an object on a window's context has none. As a member it is
// destroyed after the body of ~Graphics has run, so the GL names are deleted while the context is
// still current.
struct Graphics::Platform {
  EGLDisplay display = EGL_NO_DISPLAY;
  EGLContext context = EGL_NO_CONTEXT;
  ~Platform() {
    if (display == EGL_NO_DISPLAY) return;
    // A context that is current would only be marked for deletion, so the thread lets go of it
    // first.
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context != EGL_NO_CONTEXT) eglDestroyContext(display, context);
    // The display stays for the next one: closing it unloads the driver, which takes time and leaves memory behind.
    eglReleaseThread();
  }
};

// Commands of one state that are drawn by one call, as a chain through next_.
struct Graphics::Batch {
  // Points into the command that opened the batch, so batches are valid only as long as the list
  // stays as it is.
  const DrawList::State* state;
  // Positions in the list's commands. For commands 4, 9 and 12, first is 4, last is 12, next_[4]
  // is 9, next_[9] is 12 and next_[12] is ~0u, the end.
  std::uint32_t first, last;
  // A range of indices_, counted in indices and not in bytes; filled in at the end of Sort, when
  // the chains are complete.
  std::uint32_t firstIndex = 0, indexCount = 0;
  // Nothing in it is tinted; it has only tints; it covers so much that it matters which of them holds.
  bool plain, flat, heavy, turned;
  // Which of 32 x 32 parts of the target it touches, to rule out most overlaps quickly.
  std::array<std::uint32_t, 32> touched{};
};

Result<std::unique_ptr<Graphics>> Graphics::Offscreen(int width, int height) {
  std::unique_ptr<Graphics> graphics(new Graphics);
  // Handed over before anything can fail, so that an early return destroys whatever has been
  // opened up to then.
  graphics->platform_ = std::make_unique<Platform>();
  auto& p = *graphics->platform_;
  const auto fail = [](const char* why) { return Failure{std::string("no off-screen graphics: ") + why}; };
  p.display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
  if (p.display == EGL_NO_DISPLAY) p.display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
  if (p.display == EGL_NO_DISPLAY || !eglInitialize(p.display, nullptr, nullptr)) {
    // Tells ~Platform that there is nothing to take down.
    p.display = EGL_NO_DISPLAY;
    return fail("no EGL display");
  }
  // Left out, the surface type would default to windows, which a display without a screen may not
  // offer. No pbuffer is made; the context is used without any surface.
  const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint count = 0;
  if (!eglChooseConfig(p.display, wanted, &config, 1, &count) || !count)
    return fail("no configuration for OpenGL ES 3");
  eglBindAPI(EGL_OPENGL_ES_API);
  const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
  p.context = eglCreateContext(p.display, config, EGL_NO_CONTEXT, version);
  if (p.context == EGL_NO_CONTEXT) return fail("no context");
  if (!eglMakeCurrent(p.display, EGL_NO_SURFACE, EGL_NO_SURFACE, p.context)) return fail("the context cannot be used");
  // Made before Resize, which gives a target only to an object that has a framebuffer. That it is
  // not 0 also tells the other methods that rows run from the top down.
  glGenFramebuffers(1, &graphics->framebuffer_);
  if (const auto started = graphics->Start(); !started) return Failure{started.Error()};
  graphics->Resize(width, height);
  return graphics;
}

Result<std::unique_ptr<Graphics>> Graphics::ForCurrentContext(int width, int height) {
  std::unique_ptr<Graphics> graphics(new Graphics);
  if (const auto started = graphics->Start(); !started) return Failure{started.Error()};
  // framebuffer_ stays 0, the window's own, until Resize is given a smaller scale or several
  // samples.
  graphics->window_ = true;
  graphics->Resize(width, height);
  return graphics;
}

Result<> Graphics::Start() {
  id_ = ++lastId;
  current = this;
  // The software driver's pictures are the program's own memory. On pages of their own they go back to the system when
  // they are done with, and leave no holes between small things.
  constexpr int kPicture = 4 << 20;
  // This holds for the whole process. Blocks from 4 MiB, as much as 1024 x 1024 pixels of four
  // bytes, are mapped singly; setting the threshold also stops the allocator from raising it by
  // itself.
  mallopt(M_MMAP_THRESHOLD, kPicture);
  const std::string driver = Renderer();
  software_ = driver.find("llvmpipe") != std::string::npos || driver.find("softpipe") != std::string::npos;
  multiDrawElements = reinterpret_cast<PFNGLMULTIDRAWELEMENTSEXTPROC>(eglGetProcAddress("glMultiDrawElementsEXT"));

  // The position is the kind that DrawBatches computes, so the order has to follow the enum:
  // kMasked + kGrey = 1 + 2 = 3 is the entry with both switches, and 4 to 6 are copy, flat and
  // holes.
  const char* const kinds[kKinds] = {"",
                                     "#define MASKED\n",
                                     "#define GREY\n",
                                     "#define MASKED\n#define GREY\n",
                                     "#define COPY\n",
                                     "#define FLAT\n",
                                     "#define HOLES\n"};
  for (int i = 0; i < kKinds; ++i) {
    const std::string switches = kinds[i];
    // The #version line has to stay first in a shader, so the switches go in right behind its line
    // break.
    const auto with = [&](std::string source) { return source.insert(source.find('\n') + 1, switches); };
    std::string why;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, with(kVertexShader), &why);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, with(kFragmentShader), &why);
    auto& program = programs_[std::size_t(i)];
    program.name = glCreateProgram();
    glAttachShader(program.name, vertex);
    glAttachShader(program.name, fragment);
    glLinkProgram(program.name);
    // An attached shader lives on until its program is deleted, so the programs are all that has
    // to be kept.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint good = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &good);
    if (!good) return Failure{"shader: " + why};
    // A uniform that this kind does not use gets -1, and GL ignores values set there. DrawBatches
    // can therefore set size and place without asking for the kind.
    program.size = glGetUniformLocation(program.name, "size");
    program.place = glGetUniformLocation(program.name, "place");
    program.grey = glGetUniformLocation(program.name, "grey");
    // Uniforms are set on the program in use. The units stay fixed from here on: 0 for the picture
    // and 1 for the mask, as DrawBatches binds them.
    glUseProgram(program.name);
    glUniform1i(glGetUniformLocation(program.name, "picture"), 0);
    glUniform1i(glGetUniformLocation(program.name, "shape"), 1);
  }

  glGenFramebuffers(1, &canvasBuffer_);
  glGenFramebuffers(1, &sourceBuffer_);
  glGenFramebuffers(1, &freshBuffer_);
  glGenVertexArrays(1, &vertexArray_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  // This binding belongs to the vertex array, so index uploads need only that array bound. The
  // binding of the vertex buffer does not, which is why it is bound again before each upload.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  using Vertex = DrawList::Vertex;
  const auto attribute = [](GLuint index, int parts, GLenum type, bool normal, std::size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, parts, type, normal, sizeof(Vertex), reinterpret_cast<const void*>(offset));
  };
  // The numbers match the layout locations in the vertex shader.
  attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, at));
  attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
  attribute(2, 2, GL_FLOAT, false, offsetof(Vertex, mask));
  // Four bytes scaled to 0..1, so 255 arrives in the shader as 1.0.
  attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, colour));

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_DITHER);
  glEnable(GL_BLEND);
  // Colours come multiplied by their alpha: half-covering white is 0.5 in all four channels, and
  // over 0.2 it gives 0.5 + 0.2 * 0.5 = 0.6.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  return {};
}

Graphics::~Graphics() {
  // Textures are not told of the end. The next object has another id, by which Ready sees that
  // their names are void.
  if (current == this) current = nullptr;
  for (auto& program : programs_) glDeleteProgram(program.name);
  glDeleteVertexArrays(1, &vertexArray_);
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
  glDeleteTextures(1, &target_);
  glDeleteFramebuffers(1, &framebuffer_);
  glDeleteFramebuffers(1, &canvasBuffer_);
  glDeleteFramebuffers(1, &sourceBuffer_);
  glDeleteFramebuffers(1, &freshBuffer_);
  glDeleteFramebuffers(1, &sampleBuffer_);
  glDeleteRenderbuffers(1, &samples_);
}

unsigned Graphics::Generation() {
  return lastId;
}

std::string Graphics::Renderer() const {
  // GL answers null when it cannot tell, for instance without a current context.
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name ? name : "";
}

std::string Graphics::Version() const {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  return name ? name : "";
}

void Graphics::Resize(int width, int height, float scale, int samples) {
  // At least one pixel each way, because Sort and FillWindow divide by these sizes.
  windowWidth_ = std::max(1, width);
  windowHeight_ = std::max(1, height);
  scale = window_ ? std::clamp(scale, 0.1f, 1.f) : 1;
  // Halves round away from zero: 1001 pixels at a scale of 0.5 become 501.
  width_ = std::max(1, int(std::lround(float(windowWidth_) * scale)));
  height_ = std::max(1, int(std::lround(float(windowHeight_) * scale)));
  int most = 1;
  // The driver is asked only when several samples are wanted; with a limit of 4, a wish for 8
  // becomes 4.
  if (samples > 1) glGetIntegerv(GL_MAX_SAMPLES, &most);
  samples = std::min(samples, most);
  if (window_) {
    // A window is drawn into directly unless it needs a smaller picture or several samples, and
    // its framebuffer comes and goes with that need. Off screen the framebuffer always stays.
    const bool isOwn = scale < 1 || samples > 1;
    if (isOwn && !framebuffer_) glGenFramebuffers(1, &framebuffer_);
    if (!isOwn && framebuffer_) {
      glDeleteFramebuffers(1, &framebuffer_);
      framebuffer_ = 0;
    }
  }
  glDeleteTextures(1, &target_);
  glDeleteFramebuffers(1, &sampleBuffer_);
  glDeleteRenderbuffers(1, &samples_);
  // Begin and Resolve take a sampleBuffer_ other than 0 as a sign of samples, so the old name must
  // not remain.
  target_ = sampleBuffer_ = samples_ = 0;
  if (!framebuffer_) return;
  // Upload leaves target_ bound, so the glTexImage2D below replaces the storage of this very
  // texture.
  target_ = Upload(width_, height_, nullptr);
  if (samples > 1) {
    // Samples are only copied between pictures of one format.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenRenderbuffers(1, &samples_);
    glBindRenderbuffer(GL_RENDERBUFFER, samples_);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width_, height_);
    glGenFramebuffers(1, &sampleBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, sampleBuffer_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, samples_);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target_, 0);
}

void Graphics::Forget(Texture& texture) {
  // The names of a texture from an earlier object mean nothing to this driver, or may by now
  // belong to other textures, so they are not deleted.
  if (current && texture.graphics_ == current->id_) current->Release(texture);
}

// Gives up all levels; with the names at 0, Ready makes the texture again when it is next drawn.
// It also has to leave pages_, which holds bare pointers.
void Graphics::Release(Texture& t) {
  glDeleteTextures(GLsizei(t.names_.size()), t.names_.data());
  t.names_ = {};
  std::erase(pages_, &t);
}

bool Graphics::Make(Texture& t) {
  if (t.canvas_) {
    // Ready may be called while a canvas or the frame is bound for drawing, so the binding is put
    // back after the clear.
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    t.names_[0] = Upload(t.width_, t.height_, nullptr);
    glBindFramebuffer(GL_FRAMEBUFFER, freshBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, t.names_[0], 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(bound));
    return true;
  }
  if (!t.Load()) return false;
  t.names_[0] = Upload(t.width_, t.height_, t.pixels_.data());
  // Pixels that came from a file can be loaded again, so the copy in memory goes and the texture
  // counts as a page that DropPages may release. Others keep their pixels, from which the next
  // driver can be served.
  if (!t.path_.empty()) {
    pages_.push_back(&t);
    // Clearing the vector would keep its memory; swapping with an empty one frees it.
    std::vector<std::uint32_t>().swap(t.pixels_);
    // The allocator would keep tens of megabytes for each page.
    malloc_trim(0);
  }
  return true;
}

// Brings a texture up to date in steps: make level 0 if it is absent, copy in what was written
// since, then build the levels up to the one asked for. A texture without levels answers with
// level 0 whatever is asked.
unsigned Graphics::Ready(Texture& t, int level) {
  // A new driver knows nothing of the texture.
  if (t.graphics_ != id_) t.names_ = {};
  t.graphics_ = id_;
  // DropPages compares this stamp to find what has been out of sight the longest.
  t.drawn_ = frame_;
  if (!t.names_[0] && !Make(t)) return 0;
  if (!t.written_.empty()) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, t.names_[0]);
    // The pixels of all parts lie one after another in writtenPixels_, each part's from firstPixel
    // on. Parts are copied in order, so the later one stays where two overlap.
    for (const auto& part : t.written_) {
      glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                      t.writtenPixels_.data() + part.firstPixel);
    }
    t.written_.clear();
    t.writtenPixels_.clear();
  }
  if (!t.levels_) return t.names_[0];
  // Each level is made from the one before it, so any that are absent on the way are filled first.
  for (std::size_t i = 1; i <= std::size_t(level); ++i) {
    if (t.names_[i]) continue;
    // Halves are rounded down, but not below one: 100 x 5 gives 50 x 2, 25 x 1 and 12 x 1.
    const auto size = [&](std::size_t at) {
      return std::pair{std::max(1, t.width_ >> at), std::max(1, t.height_ >> at)};
    };
    const auto [fromWidth, fromHeight] = size(i - 1);
    const auto [width, height] = size(i);
    t.names_[i] = Upload(width, height, nullptr);
    // Each pixel is the mean of four.
    const auto attach = [](GLenum target, GLuint buffer, GLuint texture) {
      glBindFramebuffer(target, buffer);
      glFramebufferTexture2D(target, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    };
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    attach(GL_READ_FRAMEBUFFER, sourceBuffer_, t.names_[i - 1]);
    attach(GL_DRAW_FRAMEBUFFER, freshBuffer_, t.names_[i]);
    glBlitFramebuffer(0, 0, fromWidth, fromHeight, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    // It would keep the page's memory when the page goes.
    attach(GL_READ_FRAMEBUFFER, sourceBuffer_, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(bound));
  }
  return t.names_[std::size_t(level)];
}

void Graphics::Begin(Colour background, const std::vector<Rect>* changed) {
  counts_ = {};
  ++frame_;
  glBindFramebuffer(GL_FRAMEBUFFER, sampleBuffer_ ? sampleBuffer_ : framebuffer_);
  if (!warm_) {
    // The software driver takes its quick way only in frames that begin after the first draw of all. Without this the
    // first frame would be slow, and not quite the same picture.
    warm_ = true;
    // All three corners are one point, so the triangle covers no pixels.
    const DrawList::Vertex nothing[3]{};
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, sizeof nothing, nothing, GL_STREAM_DRAW);
    glUseProgram(programs_[kFlat].name);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFinish();
  }
  parts_.clear();
  // Parts are of use only where the last frame is still there: in a framebuffer of our own, or in
  // a window that keeps it. An empty list of changes gives no parts, and then nothing is cleared
  // or drawn on the target.
  if (changed && (framebuffer_ || keepsFrames_)) {
    for (const Rect& area : *changed) {
      // Rounded outwards, so that pixels touched in part are included: from 10.4 to 20.2 becomes
      // 10 to 21. The clamp keeps parts inside the target.
      const auto pixel = [](float at, int most) { return std::clamp(int(at), 0, most); };
      parts_.push_back({pixel(std::floor(area.x), width_), pixel(std::floor(area.y), height_),
                        pixel(std::ceil(area.Max().x), width_), pixel(std::ceil(area.Max().y), height_)});
    }
  } else {
    parts_.push_back({0, 0, width_, height_});
  }
  glClearColor(background.r, background.g, background.b, 1);
  for (const Part& part : parts_) {
    // Clearing obeys the scissor, so what lies outside the parts keeps the last frame.
    Clip(part, width_, height_, framebuffer_ != 0);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glDisable(GL_SCISSOR_TEST);
}

// Into the framebuffer that is bound; what is whole needs no clipping.
void Graphics::Clip(const Part& part, int width, int height, bool topDown) {
  // Parts lie within the target, so one of full size must be all of it. With 600 rows from the top
  // down, a part from 100 to 150 starts at row 600 - 150 = 450.
  const int across = part.right - part.left, up = part.top - part.bottom;
  (across == width && up == height ? glDisable : glEnable)(GL_SCISSOR_TEST);
  glScissor(part.left, topDown ? height - part.top : part.bottom, across, up);
}

// Gathers the list's commands into few batches. A command joins the oldest batch of its state that it can reach without
// passing anything it touches.
void Graphics::Sort(const DrawList& list, int width, int height, const Part& part) {
  const auto& commands = list.commands_;
  order_.resize(commands.size());
  std::iota(order_.begin(), order_.end(), 0u);
  // Commands of equal order and depth keep the sequence in which they were added.
  if (!list.sorted_) {
    std::stable_sort(order_.begin(), order_.end(), [&](std::uint32_t a, std::uint32_t b) {
      const auto &x = commands[a], &y = commands[b];
      return x.order != y.order ? x.order < y.order : x.depth < y.depth;
    });
  }
  next_.assign(commands.size(), ~0u);
  batches_.clear();
  // Cells per pixel. At a width of 640 a cell is 20 pixels wide, so a box from 30 to 70 covers
  // cells 1 to 3, and columns is (~0u >> 29) << 1 = 14, which is bits 1, 2 and 3.
  const float across = 32.f / float(width), up = 32.f / float(height);
  const auto [left, bottom, right, top] = part;
  for (const auto index : order_) {
    const auto& command = commands[index];
    const float* box = command.bounds;
    // Leaves out what does not reach into the part; edges that merely meet do not count as
    // overlap.
    if (box[0] >= float(right) || box[1] >= float(top) || box[2] <= float(left) || box[3] <= float(bottom)) continue;
    const int x0 = std::max(0, int(box[0] * across)), x1 = std::min(31, int(box[2] * across));
    const int y0 = std::max(0, int(box[1] * up)), y1 = std::min(31, int(box[3] * up));
    const std::uint32_t columns = (~0u >> (31 - x1 + x0)) << x0;

    const auto touches = [&](const Batch& batch) {
      std::uint32_t shared = 0;
      for (int y = y0; y <= y1; ++y) shared |= batch.touched[std::size_t(y)] & columns;
      // Without a shared cell there can be no overlap. With one, the exact boxes along the batch's
      // chain decide.
      if (!shared) return false;
      for (auto other = batch.first; other != ~0u; other = next_[other]) {
        const float* b = commands[other].bounds;
        if (b[0] < box[2] && box[0] < b[2] && b[1] < box[3] && box[1] < b[3]) return true;
      }
      return false;
    };
    // Untinted things are drawn twice as fast by the software driver, as long as they keep to themselves.
    const bool heavy = software_ && (command.indexCount > 300 || (box[2] - box[0]) * (box[3] - box[1]) > 200000);
    // Plain and tinted commands may share a batch while neither side is heavy; the mixture is then
    // drawn with the tint. On other drivers heavy is always false, so neither plain nor turned
    // keeps commands apart.
    const auto matches = [&](const Batch& batch) {
      return *batch.state == command.state && (batch.turned == command.turned || !software_) &&
             (batch.plain == command.plain || !(heavy || batch.heavy));
    };
    // `join` at the end of the list means a new batch. Nothing before `oldest` matches, so the
    // walk back need not go further.
    std::size_t join = batches_.size(), oldest = 0;
    while (oldest < batches_.size() && !matches(batches_[oldest])) ++oldest;
    // From the newest batch back, each match is taken before the overlap test, since joining a
    // batch that it touches keeps the order within the chain. If A matches and the later B does
    // not, a command clear of B joins A; one that touches B stops there and opens a new batch.
    for (std::size_t i = batches_.size(); i-- > oldest;) {
      if (matches(batches_[i])) join = i;
      if (i > oldest && touches(batches_[i])) break;
    }
    if (join == batches_.size()) {
      batches_.push_back({&command.state, index, index, 0, 0, command.plain, command.flat, heavy, command.turned});
    } else {
      next_[batches_[join].last] = index;
      batches_[join].last = index;
    }
    // Plain and flat last only while every command in the batch has them; a single heavy one makes
    // the whole batch heavy.
    batches_[join].plain &= command.plain;
    batches_[join].flat &= command.flat;
    batches_[join].heavy |= heavy;
    for (int y = y0; y <= y1; ++y) batches_[join].touched[std::size_t(y)] |= columns;
  }

  indices_.clear();
  for (auto& batch : batches_) {
    // Each chain becomes one unbroken run, in drawing order. The values are copied as they are and
    // still count from the list's first vertex, so one upload of vertices serves all parts.
    batch.firstIndex = std::uint32_t(indices_.size());
    for (auto index = batch.first; index != ~0u; index = next_[index]) {
      const auto from = list.indices_.begin() + commands[index].firstIndex;
      indices_.insert(indices_.end(), from, from + commands[index].indexCount);
    }
    batch.indexCount = std::uint32_t(indices_.size()) - batch.firstIndex;
  }
}

void Graphics::Draw(const DrawList& list) {
  // Canvases come first because the list may show them as textures.
  for (const auto& canvas : list.canvases_) {
    const unsigned name = Ready(*canvas.texture, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, canvasBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    // Without a wipe, the new commands are painted over what the canvas already holds.
    if (canvas.list->wipe_) {
      glClearColor(0, 0, 0, 0);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    const int width = canvas.texture->width_, height = canvas.texture->height_;
    const Part whole{0, 0, width, height};
    DrawTo(*canvas.list, width, height, {&whole, 1}, true);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, sampleBuffer_ ? sampleBuffer_ : framebuffer_);
  // In memory the first row is the top one; a window counts from the bottom.
  DrawTo(list, width_, height_, parts_, framebuffer_ != 0);
}

void Graphics::DrawTo(const DrawList& list, int width, int height, std::span<const Part> parts, bool topDown) {
  if (list.commands_.empty()) return;

  // A viewport of a power of two maps pixels to the driver's space and back without rounding. It reaches far beyond the
  // picture on all sides: what crosses its edge would be cut into triangles, and all of its draw call with it.
  int side = 1024;
  while (side < std::max(width, height)) side *= 2;
  // With side = 1024, x = 100 goes to 100 / 1024 + 512 / 1024 - 1 = -0.40234375, and the viewport
  // takes that back to 0.59765625 * 1024 - 512 = 100. For 600 rows from the top down, base is
  // 0.0859375, so y = 600 lands on row 0 and y = 0 on row 600.
  const float scale = 1.f / float(side), shift = float(side / 2);
  const float down = topDown ? -scale : scale, base = topDown ? (float(height) + shift) * scale - 1 : shift * scale - 1;
  glViewport(-side / 2, -side / 2, side * 2, side * 2);

  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.vertices_.size() * sizeof(DrawList::Vertex)), list.vertices_.data(),
               GL_STREAM_DRAW);
  for (const Part& part : parts) {
    // Overwrites batches_ and indices_, so each part has to be drawn before the next is sorted.
    Sort(list, width, height, part);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices_.size() * 4), indices_.data(), GL_STREAM_DRAW);
    // Making a texture must not be clipped, nor by the part before.
    glDisable(GL_SCISSOR_TEST);
    for (const auto& batch : batches_) {
      Ready(*batch.state->texture, batch.state->level);
      if (batch.state->mask) Ready(*batch.state->mask, 0);
    }
    Clip(part, width, height, topDown);
    DrawBatches(list, {scale, down, shift * scale - 1, base});
  }
  glDisable(GL_SCISSOR_TEST);
  // Counts the whole list once, including commands that Sort left out.
  counts_.commands += int(list.commands_.size());
}

void Graphics::DrawBatches(const DrawList& list, const std::array<float, 4>& place) {
  // Where anything turned touches 64 x 64 pixels, the software driver draws all that it was told since the last flush
  // the slow way there.
  bool turned = false;
  for (const auto& batch : batches_) {
    // Flushes at each change between upright and turned, in both directions: upright, turned,
    // turned, upright makes two flushes.
    if (software_ && std::exchange(turned, batch.turned) != batch.turned) glFlush();
    const auto& state = *batch.state;
    const unsigned texture = Ready(*state.texture, state.level);
    const unsigned mask = state.mask ? Ready(*state.mask, 0) : 0;
    if (!texture) continue;
    // The first that fits wins. Flat needs a solid state as well as tints alone, and copy allows
    // neither mask nor grey; what remains adds up its switches, so a mask with grey gives 1 + 2 =
    // 3.
    const int kind = state.holes                           ? kHoles
                     : state.solid && batch.flat           ? kFlat
                     : batch.plain && !mask && !state.grey ? kCopy
                                                           : (mask ? kMasked : 0) + (state.grey ? kGrey : 0);
    const auto& program = programs_[std::size_t(kind)];
    (state.solid ? glDisable : glEnable)(GL_BLEND);
    // Keeps what is already there in proportion to the alpha drawn: 1 leaves it, 0.25 leaves a
    // quarter and 0 clears it. The usual blending returns after the draw, as the other batches
    // count on it.
    if (state.cut) glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
    glUseProgram(program.name);
    // Texture positions are in pixels of level 0, whichever level is bound: 64 in a picture 256
    // wide becomes 0.25.
    glUniform2f(program.size, 1.f / float(state.texture->width_), 1.f / float(state.texture->height_));
    glUniform4fv(program.place, 1, place.data());
    if (state.holes) {
      // Counted from one, because 0 stands for a state without holes.
      const auto& holes = list.holes_[state.holes - 1u];
      const auto at = [&](const char* name) { return glGetUniformLocation(program.name, name); };
      glUniform1i(at("count"), GLint(holes.count));
      // The whole array goes over as packed groups of four floats; the shader reads only the first
      // `count` of them.
      glUniform4fv(at("boxes"), GLsizei(holes.boxes.size()), &holes.boxes[0].x);
      glUniform1fv(at("radii"), GLsizei(holes.radii.size()), holes.radii.data());
      glUniform1f(at("softness"), holes.softness);
    }
    if (state.grey) glUniform1f(program.grey, float(state.grey) / 255);
    if (mask) {
      glActiveTexture(GL_TEXTURE1);
      glBindTexture(GL_TEXTURE_2D, mask);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);

    // A segment holds 170 quads of six indices. A batch of 2502 indices is cut into 1020, 1020 and
    // 462.
    if (software_ && multiDrawElements && batch.indexCount > kSegment) {
      segmentCounts_.clear();
      segmentStarts_.clear();
      for (std::size_t i = 0; i < batch.indexCount; i += kSegment) {
        segmentCounts_.push_back(int(std::min(kSegment, batch.indexCount - i)));
        // The driver wants offsets in bytes, at four bytes an index.
        segmentStarts_.push_back(reinterpret_cast<const void*>((batch.firstIndex + i) * 4));
      }
      multiDrawElements(GL_TRIANGLES, segmentCounts_.data(), GL_UNSIGNED_INT, segmentStarts_.data(),
                        GLsizei(segmentCounts_.size()));
    } else {
      glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(std::size_t(batch.firstIndex) * 4));
    }
    if (state.cut) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    ++counts_.drawCalls;
    counts_.quads += int(batch.indexCount / 6);
  }
}

// Pixels cannot be read or sampled from the multisampled buffer itself. Different framebuffers
// stay bound for reading and drawing afterwards, so callers bind the one they need.
void Graphics::Resolve() const {
  if (!sampleBuffer_) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sampleBuffer_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_);
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Graphics::End() {
  // Has to come before FillWindow, which samples target_.
  Resolve();
  if (window_ && framebuffer_) FillWindow();
  glFlush();
  PaintBox::Shared().Tidy();
  DropPages();
}

// With one plain quad: the software driver takes several times as long to blit.
void Graphics::FillWindow() {
  const float width = float(windowWidth_), height = float(windowHeight_);
  // The picture's first row is its top one.
  const DrawList::Vertex corners[] = {
      {{0, 0}, {0, 1}, {}}, {{width, 0}, {1, 1}, {}}, {{width, height}, {1, 0}, {}}, {{0, height}, {0, 0}, {}}};
  const std::uint32_t quad[] = {0, 1, 2, 0, 2, 3};
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, windowWidth_, windowHeight_);
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, sizeof quad, quad, GL_STREAM_DRAW);
  const Program& program = programs_[kCopy];
  glUseProgram(program.name);
  glUniform2f(program.size, 1, 1);
  // Maps window pixels to -1..1: x = 0 gives -1 and x = width gives 2 - 1 = 1.
  glUniform4f(program.place, 2 / width, 2 / height, -1, -1);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, target_);
  // Needs no undoing, since DrawBatches sets blending for each batch.
  glDisable(GL_BLEND);
  const auto draw = [] { glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr); };
  // A window that does not keep its frames has to be filled whole, whatever has changed.
  if (!keepsFrames_) return draw();
  // Window pixels for one of the picture. At a ratio of 2, a part from 10 to 20 is clipped from 20
  // - 2 = 18 up to 40 + 3 = 43.
  const float across = width / float(width_), up = height / float(height_);
  glEnable(GL_SCISSOR_TEST);
  for (const Part& part : parts_) {
    // With what its neighbours lend to the edge.
    const int left = int(float(part.left) * across) - 2, bottom = int(float(part.bottom) * up) - 2;
    glScissor(left, bottom, int(float(part.right) * across) + 3 - left, int(float(part.top) * up) + 3 - bottom);
    draw();
  }
  glDisable(GL_SCISSOR_TEST);
}

void Graphics::DropPages() {
  // What is seen takes as much as it needs; beyond this, what has been out of sight for the longest time goes.
  constexpr std::size_t kRoom = 80'000'000;
  constexpr unsigned kInSight = 60;
  std::size_t taken = 0;
  // Four bytes a pixel for level 0; smaller levels are not counted. Four pages of 2048 x 2048 take
  // about 67 million bytes and fit, a fifth brings 84 million and does not.
  for (const Texture* page : pages_) taken += 4 * std::size_t(page->width_) * std::size_t(page->height_);
  while (taken > kRoom) {
    // There is a page to find here, because `taken` is the sum over the pages still listed.
    Texture& oldest = **std::min_element(pages_.begin(), pages_.end(),
                                         [](const Texture* a, const Texture* b) { return a->drawn_ < b->drawn_; });
    // If even the oldest was drawn within the last 60 frames, so were the others, and the limit is
    // exceeded rather than losing something in use.
    if (frame_ - oldest.drawn_ < kInSight) return;
    taken -= 4 * std::size_t(oldest.width_) * std::size_t(oldest.height_);
    Release(oldest);
  }
}

Picture Graphics::Read() const {
  Picture picture(width_, height_);
  Resolve();
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  // The window's rows come from the bottom up, so they are swapped end for end; with an odd height
  // the middle row stays. A framebuffer of our own already has the top row first.
  if (!framebuffer_) {
    for (int y = 0; y < height_ / 2; ++y) {
      std::swap_ranges(&picture.At(0, y), &picture.At(0, y) + width_, &picture.At(0, height_ - 1 - y));
    }
  }
  // The bytes are read as red, green, blue, alpha, which puts alpha highest on a little-endian
  // machine; the result is opaque whatever blending left there.
  for (auto& pixel : picture.pixels) pixel |= 0xff000000u;
  return picture;
}

std::uint32_t Graphics::ReadCorner() const {
  std::uint32_t pixel = 0;
  Resolve();
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
  glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
  // Made opaque as in Read, so that corners differ by colour alone.
  return pixel | 0xff000000u;
}

}  // namespace engine
