#include "engine/draw/Program.h"

#include <GLES2/gl2.h>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/draw/Graphics.h"

namespace engine {
namespace {

constexpr std::string_view standardVertex = R"(
uniform mat4 u_projection;
attribute vec4 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
varying vec2 v_texCoord;
varying vec4 v_color;
void main() {
    gl_Position = u_projection * a_position;
    v_texCoord = a_texCoord;
    v_color = a_color;
}
)";

constexpr std::string_view standardFragment = R"(
uniform sampler2D u_texture;
varying vec2 v_texCoord;
varying vec4 v_color;
void main() {
    gl_FragColor = v_color * texture2D(u_texture, v_texCoord);
}
)";

constexpr std::string_view greyFragment = R"(
uniform sampler2D u_texture;
varying vec2 v_texCoord;
varying vec4 v_color;
void main() {
    vec4 color = v_color * texture2D(u_texture, v_texCoord);
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
}
)";

// In front of every fragment shader. Many phones compute mediump in 16 bits: too few for a place in a large
// picture.
constexpr std::string_view fragmentPrecision = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
)";

// 0 when it does not compile.
GLuint compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char problem[512] = "";
    glGetShaderInfoLog(shader, sizeof problem, nullptr, problem);
    log(std::string("A shader does not compile: ") + problem);
    glDeleteShader(shader);
    return 0;
}

GLuint link(GLuint vertex, GLuint fragment) {
    const GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glBindAttribLocation(program, Program::kPosition, "a_position");
    glBindAttribLocation(program, Program::kTexCoord, "a_texCoord");
    glBindAttribLocation(program, Program::kColor, "a_color");
    glLinkProgram(program);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (good) return program;
    char problem[512] = "";
    glGetProgramInfoLog(program, sizeof problem, nullptr, problem);
    log(std::string("A shader program does not link: ") + problem);
    glDeleteProgram(program);
    return 0;
}

void setMatrix(int location, const Transform& t) {
    if (location < 0) return;
    const GLfloat matrix[] = {t.a, t.b, 0, 0, t.c, t.d, 0, 0, 0, 0, 1, 0, t.tx, t.ty, 0, 1};
    glUniformMatrix4fv(location, 1, GL_FALSE, matrix);
}

struct SetUniform {
    int location;
    void operator()(int value) const { glUniform1i(location, value); }
    void operator()(float value) const { glUniform1f(location, value); }
    void operator()(Vec2 value) const { glUniform2f(location, value.x, value.y); }
    void operator()(Vec3 value) const { glUniform3f(location, value.x, value.y, value.z); }
    void operator()(const std::array<float, 4>& value) const { glUniform4fv(location, 1, value.data()); }
};

// Kept until the process ends: nodes may draw with them to the last.
Program* makeOwn(std::string_view fragmentSource) {
    Program* program = new Program;
    program->init(standardVertex, fragmentSource);
    return program;
}

}  // namespace

Program* Program::standard() {
    static Program* const program = makeOwn(standardFragment);
    return program;
}

Program* Program::grey() {
    static Program* const program = makeOwn(greyFragment);
    return program;
}

Program* Program::create(std::string_view vertexSource, std::string_view fragmentSource) {
    return engine::create<Program>(vertexSource, fragmentSource);
}

Program::~Program() {
    if (const GLuint name = getHandle()) glDeleteProgram(name);
}

bool Program::init(std::string_view vertexSource, std::string_view fragmentSource) {
    vertexSource_ = vertexSource;
    fragmentSource_ = std::string(fragmentPrecision).append(fragmentSource);
    localVertices_ = vertexSource.find("u_modelViewProjection") != std::string_view::npos;
    return !Graphics::hasContext() || rebuild();
}

bool Program::rebuild() {
    if (const GLuint old = getHandle()) glDeleteProgram(old);
    handle_ = 0;
    context_ = Graphics::context();
    if (!context_) return false;

    const GLuint vertex = compile(GL_VERTEX_SHADER, vertexSource_);
    const GLuint fragment = compile(GL_FRAGMENT_SHADER, fragmentSource_);
    if (vertex && fragment) handle_ = link(vertex, fragment);
    if (vertex) glDeleteShader(vertex);
    if (fragment) glDeleteShader(fragment);
    if (!handle_) return false;
    projection_ = glGetUniformLocation(handle_, "u_projection");
    modelViewProjection_ = glGetUniformLocation(handle_, "u_modelViewProjection");
    return true;
}

uint32_t Program::getHandle() const { return context_ == Graphics::context() ? handle_ : 0; }

void Program::use() {
    // A program that failed in this context is not tried again.
    if (context_ != Graphics::context()) rebuild();
    glUseProgram(handle_);
}

int Program::getUniformLocation(std::string_view name) {
    if (context_ != Graphics::context()) rebuild();
    return handle_ ? glGetUniformLocation(handle_, std::string(name).c_str()) : -1;
}

void Program::setMatrices(const Transform& projection, const Transform& modelViewProjection) {
    setMatrix(projection_, projection);
    setMatrix(modelViewProjection_, modelViewProjection);
}

ProgramState* ProgramState::create(Program* program) { return engine::create<ProgramState>(program); }

bool ProgramState::init(Program* program) {
    program_ = program;
    return program != nullptr;
}

void ProgramState::setUniform(std::string_view name, Value value) {
    for (Uniform& uniform : uniforms_) {
        if (uniform.name != name) continue;
        uniform.value = value;
        return;
    }
    uniforms_.push_back({std::string(name), program_->getUniformLocation(name), value});
}

void ProgramState::setUniform(int location, Value value) {
    if (location < 0) return;
    for (Uniform& uniform : uniforms_) {
        if (uniform.location != location) continue;
        uniform.value = value;
        return;
    }
    uniforms_.push_back({"", location, value});
}

void ProgramState::apply() {
    if (programHandle_ != program_->getHandle()) locate();
    for (const Uniform& uniform : uniforms_)
        if (uniform.location >= 0) std::visit(SetUniform{uniform.location}, uniform.value);
}

// Locations given by the caller stay: one source always gets the same ones from a driver.
void ProgramState::locate() {
    programHandle_ = program_->getHandle();
    for (Uniform& uniform : uniforms_)
        if (!uniform.name.empty()) uniform.location = program_->getUniformLocation(uniform.name);
}

}  // namespace engine
