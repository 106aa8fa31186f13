#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/Values.h"

namespace platform {

class Texture;

enum class Compare { Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always };
enum class Blend { Zero, One, SrcAlpha, OneMinusSrcAlpha };
enum class BlendEquation { Add, ReverseSubtract };

// What gives a pixel its colour before it is blended.
enum class TextureStages {
    None,        // the vertex colour
    Texture,     // the texture unchanged
    Modulate,    // the texture times the vertex colour
    BlendColor,  // the texture moved towards _BlendColor's silhouette by _BlendAlpha, times the vertex colour
    Grayscale,   // the texture's mean of red, green and blue, times the vertex colour
    AverageTaps, // the mean of four samples of the texture, for image effects (see Gl::Blit)
};

// One pass of drawing, as it is set up before its triangles.
struct PassSettings {
    int queue = 2000;
    bool depthWrite = true;
    Compare depthTest = Compare::LessEqual;
    // Pixels whose alpha fails the test are dropped.
    Compare alphaTest = Compare::Always;
    float alphaReference = 0;
    bool blend = false;
    Blend source = Blend::One, destination = Blend::Zero;
    Blend sourceAlpha = Blend::One, destinationAlpha = Blend::Zero;
    BlendEquation equation = BlendEquation::Add; // of the colours; alphas are always added
    Compare stencilTest = Compare::Always;
    uint8_t stencilReference = 0;
    // Where the pixel passes, the reference replaces the stencil.
    bool stencilWrite = false;
    bool colorWrite = true;
    TextureStages stages = TextureStages::Modulate;
};

class Shader {
public:
    // Registers the shader under its name, so that Find answers it; a name that exists is replaced.
    static std::shared_ptr<const Shader> Create(std::string name, const PassSettings& pass);
    static std::shared_ptr<const Shader> Find(std::string_view name);

    const std::string& Name() const { return name_; }
    const PassSettings& Pass() const { return pass_; }
    int RenderQueue() const { return pass_.queue; }

private:
    Shader(std::string name, const PassSettings& pass);

    std::string name_;
    PassSettings pass_;
};

// A shader with the texture and the values that it draws with.
class Material {
public:
    explicit Material(std::shared_ptr<const Shader> shader);

    const std::shared_ptr<const Shader>& GetShader() const { return shader_; }
    // A texture that goes away while the material holds it draws as white.
    void SetMainTexture(std::shared_ptr<const Texture> texture) { texture_ = std::move(texture); }
    const std::shared_ptr<const Texture>& MainTexture() const { return texture_; }
    void SetBlendColor(const Color& color, float alpha);

    // What is drawn from now on is drawn with this material.
    void SetPass() const { SetPass(*shader_); }
    // What is drawn from now on is drawn with another shader, which has to live for as long as something is
    // drawn with it.
    void SetPass(const Shader& shader) const;

private:
    friend class Renderer;
    std::shared_ptr<const Shader> shader_;
    std::shared_ptr<const Texture> texture_;
    Color blendColor_;
    float blendAlpha_ = 1;
};

} // namespace platform
