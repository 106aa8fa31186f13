/*
 * Gives drawing tests a small picture off the screen: SetUp opens a display and makes a render
 * target current, Quad draws a coloured rectangle into it, and At reads a pixel back, to be
 * compared exactly or through Near.
 */
#pragma once

#include <gtest/gtest.h>

#include <fstream>

#include "platform/engine/Display.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Shader.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Colors.h"

namespace platform {

// A display without a screen, and a target of 64 x 64 pixels to draw into and read.
class DrawingTest : public testing::Test {
protected:
    static constexpr int Size = 64;

    void SetUp() override {
        Display::Open("test", 320, 240, false);
        target = RenderTexture::Create(Size, Size, 24, TextureFormat::ARGB32);
        Gl::SetTarget(target);
        Gl::LoadPixelMatrix();
    }
    void TearDown() override {
        // The target is unset before it is released, and both happen while the display is still
        // open.
        Gl::SetTarget(nullptr);
        target.reset();
        Display::Close();
    }

    Color32 At(int x, int y) const {
        Color32 pixel;
        target->GetPixels(x, y, 1, 1, {&pixel, 1});
        return pixel;
    }
    static void Quad(float x, float y, float width, float height, const Color& color, float z = 0) {
        // The texture coordinates run from 0 to 1 across the rectangle, so a texture would be
        // shown exactly once.
        Gl::Begin(Primitive::Quads);
        Gl::SetColor(color);
        Gl::TexCoord(0, 0);
        Gl::Vertex(x, y, z);
        Gl::TexCoord(1, 0);
        Gl::Vertex(x + width, y, z);
        Gl::TexCoord(1, 1);
        Gl::Vertex(x + width, y + height, z);
        Gl::TexCoord(0, 1);
        Gl::Vertex(x, y + height, z);
        Gl::End();
    }

    std::shared_ptr<RenderTexture> target;
};

// Within one step of rounding.
inline testing::AssertionResult Near(Color32 a, Color32 b) {
    // Alpha has to fit like the colours: 127 passes for 128, 126 doesn't.
    auto close = [](int x, int y) { return std::abs(x - y) <= 1; };
    if (close(a.r, b.r) && close(a.g, b.g) && close(a.b, b.b) && close(a.a, b.a)) {
        return testing::AssertionSuccess();
    }
    return testing::AssertionFailure()
           << testing::PrintToString(a) << " is not " << testing::PrintToString(b);
}

} // namespace platform
