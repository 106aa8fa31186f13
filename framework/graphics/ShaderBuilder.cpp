/*
 * Translates a set of bits into the settings of a shader pass: blending, depth, stencil, alpha
 * test and queue. GetShader looks in its own map, then asks Shader::Find for the name that GetName
 * spells, and only then creates the shader from Settings. Where several bits touch the same
 * setting, the order of the tests decides between them.
 */
#include "framework/graphics/ShaderBuilder.h"

#include "platform/engine/Shader.h"

namespace pelta {
namespace {

using platform::Blend;
using platform::BlendEquation;
using platform::Compare;
using platform::PassSettings;
using platform::TextureStages;
using enum ShaderBuilder::NameBits;

constexpr int GeometryQueue = 2000, AlphaTestQueue = 2450, TransparentQueue = 3000;

// The visible pixels of what is drawn mark the stencil and change nothing else.
PassSettings ClipSettings(uint32_t bits) {
    // A mask writes 0 and a clip 1; pixels with an alpha under 0.01 fail the test and mark
    // nothing.
    return {.queue = TransparentQueue,
            .depthWrite = false,
            .alphaTest = Compare::GreaterEqual,
            .alphaReference = 0.01f,
            .stencilReference = uint8_t(bits & NAMEBIT_MASKMODE ? 0 : 1),
            .stencilWrite = true,
            .colorWrite = false,
            .stages = bits & NAMEBIT_TEXTURE ? TextureStages::Texture : TextureStages::None};
}

// Starts from the ordinary mix, source times alpha plus target times 1 - alpha, which one branch
// may change. NAMEBIT_ADD and NAMEBIT_INDEX0 change nothing here and only enter the name.
void SetBlending(PassSettings& pass, uint32_t bits) {
    pass.blend = !(bits & NAMEBIT_OPAQUE);
    pass.source = Blend::SrcAlpha;
    pass.destination = Blend::OneMinusSrcAlpha;
    pass.sourceAlpha = Blend::One;
    pass.destinationAlpha = Blend::OneMinusSrcAlpha;
    // Tested before the subtraction, because the target is darkened alike for both: at alpha 0.5,
    // 200 becomes 100.
    if (bits & NAMEBIT_INDEX2) {
        pass.source = Blend::Zero;
    } else if (bits & NAMEBIT_SUB) {
        // The subtraction takes light away, and leaves no hole in a picture.
        pass.equation = BlendEquation::ReverseSubtract;
        pass.destination = pass.destinationAlpha = Blend::One;
        pass.sourceAlpha = Blend::Zero;
    } else if (bits & NAMEBIT_INDEX1) {
        // The target stays whole: 100 at alpha 0.5 onto 200 gives 250.
        pass.destination = pass.destinationAlpha = Blend::One;
        pass.sourceAlpha = Blend::SrcAlpha;
    }
}

void SetAlphaTest(PassSettings& pass, uint32_t bits) {
    // FullPixels sets NAMEBIT_ALPHATEST too, so its stricter test has to come first. Both variants
    // compare with 0.99 in opposite ways, so that a pixel belongs to exactly one: 253/255 is full,
    // 252/255 is soft.
    if (bits & NAMEBIT_OPATRANS1) {
        pass.alphaTest = Compare::Greater;
        pass.alphaReference = 0.99f;
    } else if (bits & NAMEBIT_OPATRANS2) {
        pass.alphaTest = Compare::LessEqual;
        pass.alphaReference = 0.99f;
    } else if (bits & NAMEBIT_ALPHATEST) {
        pass.alphaTest = Compare::GreaterEqual;
        pass.alphaReference = 0.01f;
    }
}

TextureStages Stages(uint32_t bits) {
    if (!(bits & NAMEBIT_TEXTURE)) {
        return TextureStages::None;
    }
    return bits & NAMEBIT_BLEND       ? TextureStages::BlendColor
           : bits & NAMEBIT_GRAYSCALE ? TextureStages::Grayscale
                                      : TextureStages::Modulate;
}

PassSettings Settings(uint32_t bits) {
    if (bits & NAMEBIT_SETCLIP) {
        return ClipSettings(bits);
    }
    PassSettings pass{.queue = GeometryQueue, .stages = Stages(bits)};
    SetBlending(pass, bits);
    if (bits & NAMEBIT_USECLIP) {
        pass.stencilTest = Compare::NotEqual;
    }
    // Returns before the alpha test and the queues, so those bits have no effect together with
    // this one.
    if (bits & NAMEBIT_GUI) {
        pass.depthWrite = false;
        pass.depthTest = Compare::Always;
        return pass;
    }
    SetAlphaTest(pass, bits);
    // SoftPixels keeps this bit and so writes no depth; FullPixels has traded it for
    // NAMEBIT_ALPHATEST and goes to queue 2450.
    if (bits & NAMEBIT_TRANSPARENT) {
        pass.queue = TransparentQueue;
        pass.depthWrite = false;
    } else if (bits & NAMEBIT_ALPHATEST) {
        pass.queue = AlphaTestQueue;
    }
    return pass;
}

} // namespace

String ShaderBuilder::GetName(uint32_t nameBits) {
    static constexpr std::pair<uint32_t, StringView> Parts[] = {
        {NAMEBIT_GUI, u"GUI/"},        {NAMEBIT_MASKMODE, u"Mask/"},     {NAMEBIT_SETCLIP, u"Clip/"},
        {NAMEBIT_USECLIP, u"Clipped"}, {NAMEBIT_TEXTURE, u"Texture"},    {NAMEBIT_BLEND, u"Blend"},
        {NAMEBIT_GRAYSCALE, u"Gray"},  {NAMEBIT_ADD, u"-Add"},           {NAMEBIT_SUB, u"-Sub"},
        {NAMEBIT_INDEX0, u"0"},        {NAMEBIT_INDEX1, u"1"},           {NAMEBIT_INDEX2, u"2"},
        {NAMEBIT_OPAQUE, u"-Opaque"},  {NAMEBIT_TRANSPARENT, u"-Trans"}, {NAMEBIT_ALPHATEST, u"-Alpha"},
        {NAMEBIT_OPATRANS1, u"OT1"},   {NAMEBIT_OPATRANS2, u"OT2"}};
    if (nameBits & NAMEBIT_MASKMODE) {
        nameBits &= ~NAMEBIT_SETCLIP; // a mask says so alone
    }
    String name = u"Pelta/";
    // The order of Parts is the order in the name: GUI, TEXTURE, ADD and INDEX0 give
    // Pelta/GUI/Texture-Add0. Without TEXTURE, Shape takes its place.
    for (const auto& [bit, part] : Parts) {
        if (nameBits & bit) {
            name += part;
        } else if (bit == NAMEBIT_TEXTURE) {
            name += u"Shape";
        }
    }
    return name;
}

const std::shared_ptr<const platform::Shader>& ShaderBuilder::GetShader(uint32_t nameBits) {
    using Entry = std::pair<const uint32_t, std::shared_ptr<const platform::Shader>>;
    static std::unordered_map<uint32_t, std::shared_ptr<const platform::Shader>> shaders;
    static Entry* last = nullptr; // most often the next one too
    if (!last || last->first != nameBits) {
        // Entries of an unordered_map stay in place when others are added, and none is erased
        // here, so last and the returned reference stay good.
        last = &*shaders.try_emplace(nameBits).first;
        if (!last->second) {
            const std::string name = ToUtf8(GetName(nameBits));
            last->second = platform::Shader::Find(name);
            if (!last->second) {
                last->second = platform::Shader::Create(name, Settings(nameBits));
            }
        }
    }
    return last->second;
}

} // namespace pelta
