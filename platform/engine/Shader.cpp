/*
 * Keeps shaders in one registry by name and hands a material's values to the renderer. Create
 * fills the registry and Find reads it, while Material::SetPass writes into the shared
 * Renderer::State, where they stay until something else is set.
 */
#include "platform/engine/Shader.h"

#include "platform/engine/Renderer.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

using Registry = std::map<std::string, std::shared_ptr<const Shader>, std::less<>>;

Registry& Shaders() {
    static Registry shaders;
    return shaders;
}

} // namespace

Shader::Shader(std::string name, const PassSettings& pass) : name_(std::move(name)), pass_(pass) {}

std::shared_ptr<const Shader> Shader::Create(std::string name, const PassSettings& pass) {
    // The name is copied here because it is moved into the registry's key afterwards. A shader
    // that is replaced lives on with whoever still holds it.
    std::shared_ptr<const Shader> shader(new Shader(name, pass));
    Shaders()[std::move(name)] = shader;
    return shader;
}

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    // The one shader that comes with the platform: the pass of the blur effect.
    if (name == "Hidden/BlurEffectConeTap" && !Shaders().contains(name)) {
        return Create(
            std::string(name),
            {.depthWrite = false, .depthTest = Compare::Always, .stages = TextureStages::AverageTaps});
    }
    auto found = Shaders().find(name);
    return found == Shaders().end() ? nullptr : found->second;
}

Material::Material(std::shared_ptr<const Shader> shader) : shader_(std::move(shader)) {}

void Material::SetBlendColor(const Color& color, float alpha) {
    blendColor_ = color;
    blendAlpha_ = alpha;
}

void Material::SetPass(const Shader& shader) const {
    DrawState& state = Renderer::State();
    // The state gets a bare pointer, which doesn't keep the shader alive.
    state.shader = &shader;
    // White leaves the vertex colour as it is when the two are multiplied.
    state.texture = texture_ ? texture_->Handle() : Renderer::WhiteTexture();
    state.premultiplied = texture_ && texture_->IsPremultiplied();
    state.blendColor = blendColor_;
    state.blendAlpha = blendAlpha_;
}

} // namespace platform
