/*
 * Collects triangles and lines into one batch for as long as the drawing state stays equal, and
 * hands each batch to OpenGL ES in a single call. Callers set State; Add, and AddShape through it,
 * copies that into the batch, after flushing what was gathered under another state. Flush sends
 * the batch's state, fills the next stream buffer and draws. Draw and DrawEverywhere flush too, so
 * the order of drawing is kept. All of it hangs on one Core, made by Open and dropped by Close;
 * Ready throws while there is none.
 */
#include "platform/engine/Renderer.h"

#include <GLES3/gl3.h>

#include <string>

#include "platform/engine/Display.h"
#include "platform/engine/Error.h"

namespace platform {
namespace {

constexpr char VertexSource[] = R"(
layout(location = 0) in highp vec3 position;
layout(location = 1) in highp vec2 texcoord;
layout(location = 2) in mediump vec4 color;
#ifdef MODEL
uniform highp mat4 model;
#endif
uniform highp vec3 center;
uniform highp vec3 scale;
out highp vec2 uv;
out mediump vec4 tint;
void main() {
#ifdef MODEL
    highp vec3 place = (model * vec4(position, 1.0)).xyz;
#else
    highp vec3 place = position;
#endif
    gl_Position = vec4((place - center) * scale, 1.0);
    uv = texcoord;
    tint = color;
})";

// main stays open here: Link appends the stages, the alpha test and the closing brace. pick turns
// a premultiplied colour back into a plain one, so a stored 0.25 at alpha 0.5 becomes 0.5; the
// lower bound of 1/255 keeps alpha 0 from dividing by zero.
constexpr char FragmentHead[] = R"(
precision mediump float;
in highp vec2 uv;
in vec4 tint;
uniform sampler2D picture;
uniform vec4 blendColor;
uniform float blendAlpha;
uniform highp vec2 alphaRange;
uniform highp vec2 taps[4];
out vec4 result;
vec4 pick(highp vec2 place) {
    vec4 c = texture(picture, place);
#ifdef PREMULTIPLIED
    c.rgb /= max(c.a, 1.0 / 255.0);
#endif
    return c;
}
void main() {
)";

const char* StagesSource(TextureStages stages) {
    switch (stages) {
    case TextureStages::None:
        return "vec4 c = tint;\n";
    case TextureStages::Texture:
        return "vec4 c = pick(uv);\n";
    case TextureStages::Modulate:
        return "vec4 c = pick(uv) * tint;\n";
    case TextureStages::BlendColor:
        return "vec4 t = pick(uv);\n"
               "vec4 c = vec4(mix(t.rgb, blendColor.rgb * t.a, blendAlpha), t.a) * tint;\n";
    case TextureStages::Grayscale:
        return "vec4 t = pick(uv);\n"
               "vec4 c = vec4(vec3((t.r + t.g + t.b) / 3.0), t.a) * tint;\n";
    case TextureStages::AverageTaps:
        return "vec4 c = 0.25 * (texture(picture, uv + taps[0]) + texture(picture, uv + taps[1]) +\n"
               "    texture(picture, uv + taps[2]) + texture(picture, uv + taps[3]));\n";
    }
    return "";
}

// Sizes the table of programs, which is indexed by the value of the stages, so AverageTaps has to
// stay the last one.
constexpr int StagesCount = int(TextureStages::AverageTaps) + 1;

// A linked program with the uniform values it was last sent. OpenGL keeps uniforms per program, so
// these copies stay right while other programs are in use. A location of -1 marks a uniform the
// program doesn't have.
struct Program {
    GLuint id = 0;
    GLint model = -1, center = -1, scale = -1, blendColor = -1, blendAlpha = -1, alphaRange = -1, taps = -1;
    // What the uniforms hold now: 0 at first, which no draw asks for.
    Projection projection{{0, 0, 0}, {0, 0, 0}};
    Matrix4 matrix{{}};
    Color color{0, 0, 0, 0};
    float alpha = 0;
    std::array<float, 2> range{0, 0};
};

GLuint Compile(GLenum kind, const std::string& source) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char log[1024] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        throw Error(std::string("The graphics driver refuses a shader: ") + log);
    }
    return shader;
}

Program Link(TextureStages stages, bool alphaTest, bool premultiplied, bool hasModel) {
    std::string vertex =
        std::string("#version 300 es\n") + (hasModel ? "#define MODEL\n" : "") + VertexSource;
    std::string fragment = std::string("#version 300 es\n") +
                           (premultiplied ? "#define PREMULTIPLIED\n" : "") + FragmentHead +
                           StagesSource(stages);
    if (alphaTest) {
        fragment += "if (c.a < alphaRange.x || c.a > alphaRange.y) discard;\n";
    }
    fragment += "result = c;\n}";
    Program program;
    GLuint vertexShader = Compile(GL_VERTEX_SHADER, vertex),
           fragmentShader = Compile(GL_FRAGMENT_SHADER, fragment);
    program.id = glCreateProgram();
    glAttachShader(program.id, vertexShader);
    glAttachShader(program.id, fragmentShader);
    glLinkProgram(program.id);
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    program.model = glGetUniformLocation(program.id, "model");
    program.center = glGetUniformLocation(program.id, "center");
    program.scale = glGetUniformLocation(program.id, "scale");
    program.blendColor = glGetUniformLocation(program.id, "blendColor");
    program.blendAlpha = glGetUniformLocation(program.id, "blendAlpha");
    program.alphaRange = glGetUniformLocation(program.id, "alphaRange");
    program.taps = glGetUniformLocation(program.id, "taps");
    return program;
}

// The alphas that pass the test, from the lowest to the highest.
std::array<float, 2> AlphaRange(Compare test, float reference) {
    constexpr float lowest = -1, highest = 1e9f;
    switch (test) {
    case Compare::Greater:
        // The shader's range takes in both ends, so a strict comparison moves to the neighbouring
        // float: Greater with 0.5 starts just above 0.5, and 0.5 itself is discarded.
        return {std::nextafter(reference, highest), highest};
    case Compare::GreaterEqual:
        return {reference, highest};
    case Compare::Less:
        return {lowest, std::nextafter(reference, lowest)};
    case Compare::LessEqual:
        return {lowest, reference};
    case Compare::Equal:
        return {reference, reference};
    case Compare::Never:
        // An empty range: an alpha lies below the first bound, and the fragment is discarded.
        return {highest, lowest};
    case Compare::Always:
    case Compare::NotEqual:
        break;
    }
    return {lowest, highest};
}

// These three tables are indexed by the value of their enum, so their order has to follow it.
constexpr GLenum Comparisons[] = {GL_NEVER,   GL_LESS,     GL_EQUAL,  GL_LEQUAL,
                                  GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
constexpr GLenum Factors[] = {GL_ZERO, GL_ONE, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
constexpr GLenum Equations[] = {GL_FUNC_ADD, GL_FUNC_REVERSE_SUBTRACT};

void Switch(GLenum capability, bool on) {
    on ? glEnable(capability) : glDisable(capability);
}

// Buffers for what is gathered. They are used in turn and keep their storage, so that neither the card nor
// the memory holds up the frame.
struct Stream {
    VertexArray data = Renderer::MakeVertexArray();
    size_t vertexRoom = 0, indexRoom = 0;

    // The array is bound first because the index buffer's binding belongs to it; the vertex
    // buffer's doesn't, and is bound by itself.
    void Fill(const std::vector<Vertex>& vertices, const std::vector<uint32_t>& indices) {
        glBindVertexArray(data.array);
        glBindBuffer(GL_ARRAY_BUFFER, data.vertices);
        Put(GL_ARRAY_BUFFER, vertexRoom, vertices.data(), vertices.size() * sizeof(Vertex));
        Put(GL_ELEMENT_ARRAY_BUFFER, indexRoom, indices.data(), indices.size() * sizeof(uint32_t));
    }

private:
    // The storage gets half more than is needed and never shrinks: 3000 bytes make room for 4500,
    // and later batches up to that size only overwrite it from the start.
    static void Put(GLenum target, size_t& room, const void* data, size_t size) {
        if (size > room) {
            room = size + size / 2;
            glBufferData(target, GLsizeiptr(room), nullptr, GL_STREAM_DRAW);
        }
        glBufferSubData(target, 0, GLsizeiptr(size), data);
    }
};

// What outlives the renderer has nothing left to release.
std::atomic<bool> open = false;

struct Core {
    Core() { open = true; }
    ~Core() { open = false; }

    DrawState state; // of what is drawn next
    DrawState batch; // of what is gathered
    DrawState sent;  // what the card was told last
    bool known = false;
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::array<Stream, 4> streams;
    size_t stream = 0;
    // By texture stages, alpha test, premultiplied texture, and whether a matrix comes before the projection.
    std::array<std::array<std::array<std::array<Program, 2>, 2>, 2>, StagesCount> programs;
    GLuint white = 0;
    uint64_t calls = 0;
};

std::unique_ptr<Core> core;
std::mutex releaseLock;
std::vector<std::function<void()>> releases;

Core& Ready() {
    if (!core) {
        throw Error("Nothing can be drawn: no display is open.");
    }
    return *core;
}

// Links a variant at its first use, which an id of 0 marks; later calls find it in the table.
Program& ProgramOf(Core& c, const PassSettings& pass, bool premultiplied, bool hasModel) {
    bool test = pass.alphaTest != Compare::Always;
    premultiplied = premultiplied && pass.blend; // copied as it is
    Program& program = c.programs[size_t(pass.stages)][test][premultiplied][hasModel];
    if (program.id == 0) {
        program = Link(pass.stages, test, premultiplied, hasModel);
    }
    return program;
}

void SendPass(const PassSettings& pass, bool scissor) {
    glDepthMask(pass.depthWrite);
    // A pass that always passes but writes depth still needs the test switched on.
    Switch(GL_DEPTH_TEST, pass.depthWrite || pass.depthTest != Compare::Always);
    glDepthFunc(Comparisons[int(pass.depthTest)]);
    Switch(GL_BLEND, pass.blend);
    if (pass.blend) {
        glBlendFuncSeparate(Factors[int(pass.source)], Factors[int(pass.destination)],
                            Factors[int(pass.sourceAlpha)], Factors[int(pass.destinationAlpha)]);
        // Only colour can be subtracted, as destination minus source; alpha is added in either
        // case.
        glBlendEquationSeparate(Equations[int(pass.equation)], GL_FUNC_ADD);
    }
    Switch(GL_STENCIL_TEST, pass.stencilWrite || pass.stencilTest != Compare::Always);
    glStencilFunc(Comparisons[int(pass.stencilTest)], pass.stencilReference, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, pass.stencilWrite ? GL_REPLACE : GL_KEEP);
    glColorMask(pass.colorWrite, pass.colorWrite, pass.colorWrite, pass.colorWrite);
    Switch(GL_SCISSOR_TEST, scissor);
}

// Brings the card to the given state, skipping much of what sent or the program's own copies show
// it already has. A model picks the variant with a matrix; null means the vertices are in place
// already.
void SendState(Core& c, const DrawState& state, const Matrix4* model) {
    static const PassSettings plain;
    const PassSettings& pass = state.shader ? state.shader->Pass() : plain;
    if (!c.known || state.framebuffer != c.sent.framebuffer) {
        glBindFramebuffer(GL_FRAMEBUFFER, state.framebuffer);
    }
    if (!c.known || state.viewport != c.sent.viewport) {
        glViewport(state.viewport.x, state.viewport.y, state.viewport.width, state.viewport.height);
    }
    // Only whether there is a scissor box matters here, as SendPass switches the test; the box
    // itself is sent below each time.
    if (!c.known || state.shader != c.sent.shader || state.scissor != c.sent.scissor) {
        SendPass(pass, state.scissor);
    }
    if (state.scissor) {
        const Box& box = state.scissorBox;
        glScissor(box.x, box.y, box.width, box.height);
    }
    Program& program = ProgramOf(c, pass, state.premultiplied, model != nullptr);
    glUseProgram(program.id);
    if (!(program.projection == state.projection)) {
        const auto& [center, scale] = state.projection;
        glUniform3f(program.center, center.x, center.y, center.z);
        glUniform3f(program.scale, scale.x, scale.y, scale.z);
        program.projection = state.projection;
    }
    if (model && !(program.matrix == *model)) {
        glUniformMatrix4fv(program.model, 1, GL_FALSE, model->m.data());
        program.matrix = *model;
    }
    if (pass.stages == TextureStages::BlendColor &&
        !(program.color == state.blendColor && program.alpha == state.blendAlpha)) {
        const Color& color = state.blendColor;
        glUniform4f(program.blendColor, color.r, color.g, color.b, color.a);
        glUniform1f(program.blendAlpha, state.blendAlpha);
        program.color = color;
        program.alpha = state.blendAlpha;
    }
    if (std::array range = AlphaRange(pass.alphaTest, pass.alphaReference);
        program.alphaRange >= 0 && range != program.range) {
        glUniform2f(program.alphaRange, range[0], range[1]);
        program.range = range;
    }
    // Bound each time, since MakeTexture changes the binding without telling sent.
    glBindTexture(GL_TEXTURE_2D, state.texture ? state.texture : c.white);
    c.sent = state;
    c.known = true;
}

// What goes to the display's own framebuffer is left out while IsPainting is false; other targets
// are drawn anyway. The call counts in both cases. The null pointer means offset 0 in the bound
// index buffer.
void DrawElements(Core& c, const DrawState& state, GLenum mode, size_t indices) {
    if (Display::IsPainting() || state.framebuffer != Display::Framebuffer()) {
        glDrawElements(mode, GLsizei(indices), GL_UNSIGNED_INT, nullptr);
    }
    c.calls++;
}

// The list is swapped out under the lock and run without it, so a release that itself calls
// Release doesn't deadlock; what it adds waits for the next round.
void RunReleases() {
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(releaseLock);
        now.swap(releases);
    }
    for (const auto& release : now) {
        release();
    }
}

} // namespace

// Needs a current OpenGL context, as the Core already makes its buffers. MakeTexture leaves its
// texture bound, so the pixel goes into that one.
void Renderer::Open() {
    core = std::make_unique<Core>();
    Core& c = *core;
    c.white = MakeTexture(1, 1, GL_RGBA8);
    const Color32 pixel;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DITHER);
    // Rows of pixels follow each other without padding: at the default of 4, rows of 3 bytes would
    // be taken to lie 4 bytes apart.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

void Renderer::Close() {
    RunReleases();
    core.reset();
}

bool Renderer::IsOpen() {
    return core != nullptr;
}

DrawState& Renderer::State() {
    return Ready().state;
}

// The pointers hold only until the next Add, since the vectors may move. The first vertex is
// counted within the batch: after one quad the next starts at 4, and AddShape gives it the indices
// 4, 5, 6, 4, 6, 7.
Renderer::Room Renderer::Add(size_t vertices, size_t indices) {
    Core& c = Ready();
    if (!(c.state == c.batch)) {
        Flush();
        c.batch = c.state;
    }
    size_t first = c.vertices.size(), firstIndex = c.indices.size();
    c.vertices.resize(first + vertices);
    c.indices.resize(firstIndex + indices);
    return {c.vertices.data() + first, c.indices.data() + firstIndex, uint32_t(first)};
}

// Takes 2 to 4 corners. The first two or three entries of Order serve for a line or a triangle,
// all six for a quad, cut along the diagonal from 0 to 2. For a line, the state's lines has to be
// set beforehand.
Vertex* Renderer::AddShape(size_t corners) {
    static constexpr uint32_t Order[] = {0, 1, 2, 0, 2, 3};
    size_t indices = corners == 4 ? 6 : corners;
    Room room = Add(corners, indices);
    std::transform(Order, Order + indices, room.indices, [&](uint32_t i) { return room.first + i; });
    return room.vertices;
}

// The batch's own state is sent, since State may have changed in the meantime. Releases run last,
// when nothing gathered needs them any more, and also when the batch is empty.
void Renderer::Flush() {
    Core& c = Ready();
    if (!c.indices.empty()) {
        SendState(c, c.batch, nullptr);
        c.streams[c.stream].Fill(c.vertices, c.indices);
        // The next batch gets another buffer, as the card may still be reading this one.
        c.stream = (c.stream + 1) % c.streams.size();
        DrawElements(c, c.batch, c.batch.lines ? GL_LINES : GL_TRIANGLES, c.indices.size());
        c.vertices.clear();
        c.indices.clear();
    }
    RunReleases();
}

// The batch goes first, so that what was added earlier is also drawn earlier. The array's indices
// have to be 32 bits wide, as DrawElements reads them so.
void Renderer::Draw(uint32_t vertexArray, int indices, const Matrix4& model) {
    Core& c = Ready();
    Flush();
    SendState(c, c.state, &model);
    glBindVertexArray(vertexArray);
    DrawElements(c, c.state, GL_TRIANGLES, size_t(indices));
}

// Adds one quad from 0 to 1; centre 0.5 and scale 2 take 0 to -1 and 1 to 1, the edges of the
// target. The caller's state is put back at the end.
void Renderer::DrawEverywhere(const Shader& shader, uint32_t texture, uint32_t framebuffer, int width,
                              int height, std::span<const Vector3> offsets) {
    Core& c = Ready();
    DrawState before = c.state;
    c.state = DrawState{.shader = &shader,
                        .texture = texture,
                        .projection = {{0.5f, 0.5f, 0}, {2, 2, 1}},
                        .viewport = {0, 0, width, height},
                        .framebuffer = framebuffer};
    Vertex* corners = AddShape(4);
    for (int i = 0; i < 4; i++) {
        float x = i == 1 || i == 2, y = i >= 2;
        corners[i] = {x, y, 0, x, y, {}};
    }
    // AddShape has flushed what was gathered under another state, so the new taps don't reach it.
    // Program keeps no copy of them, and they are sent each time. The variant has to be the one
    // Flush will pick: no premultiplied texture, no model.
    if (offsets.size() == 4) {
        Program& program = ProgramOf(c, shader.Pass(), false, false);
        glUseProgram(program.id);
        float taps[8];
        for (size_t i = 0; i < 4; i++) {
            taps[i * 2] = offsets[i].x;
            taps[i * 2 + 1] = offsets[i].y;
        }
        glUniform2fv(program.taps, 4, taps);
    }
    Flush();
    c.state = before;
}

void Renderer::Forget() {
    Ready().known = false;
}

uint64_t Renderer::Calls() {
    return core ? core->calls : 0;
}

uint32_t Renderer::WhiteTexture() {
    return Ready().white;
}

// The array records the attribute layouts and the index buffer, and each attribute keeps the
// vertex buffer bound at that moment, so the binds come first. Colour bytes are normalized: 255
// arrives as 1.0.
VertexArray Renderer::MakeVertexArray() {
    VertexArray made;
    glGenVertexArrays(1, &made.array);
    glGenBuffers(1, &made.vertices);
    glGenBuffers(1, &made.indices);
    glBindVertexArray(made.array);
    glBindBuffer(GL_ARRAY_BUFFER, made.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, made.indices);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, color)));
    return made;
}

// The storage is fixed here, one level whose size and format can't change later, so internalFormat
// has to be a sized one such as GL_RGBA8. The texture stays bound.
uint32_t Renderer::MakeTexture(int width, int height, uint32_t internalFormat) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, internalFormat, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

// Without a Core the function is dropped, not run. Otherwise it waits for the next Flush or Close,
// on the thread that calls those.
void Renderer::Release(std::function<void()> release) {
    if (!open) {
        return;
    }
    std::lock_guard lock(releaseLock);
    releases.push_back(std::move(release));
}

} // namespace platform
