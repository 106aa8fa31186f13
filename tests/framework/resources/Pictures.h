#pragma once

#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/resources/Image.h"
#include "platform/engine/Display.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Colors.h"

namespace pelta {

// A display without a screen, and pictures that can be told from each other and from a shifted or cut one.
class PictureTest : public testing::Test {
protected:
    using Pixels = std::vector<platform::Color32>;

    void SetUp() override { platform::Display::Open("test", 320, 240, false); }
    void TearDown() override { platform::Display::Close(); }

    static Pixels Pattern(int32_t seed, int32_t width, int32_t height) {
        Pixels pixels;
        for (int32_t i = 0; i < width * height; i++) {
            pixels.push_back(
                {uint8_t(seed), uint8_t(i % width), uint8_t(i / width), uint8_t(i % 2 ? 255 : 128)});
        }
        return pixels;
    }
    static Bytes Png(int32_t seed, int32_t width, int32_t height) {
        auto texture = platform::Texture2D::Create(width, height, platform::TextureFormat::ARGB32);
        Pixels pixels = Pattern(seed, width, height);
        for (int32_t row = 0; row < height; row++) {
            texture->SetPixels(0, height - 1 - row, width, 1, std::span(pixels).subspan(size_t(row * width)));
        }
        return texture->EncodePng();
    }
    // What a frame does for pictures: those drawn are marked, and the others grow older.
    static void DrawFrame(std::initializer_list<std::shared_ptr<Image>> drawn) {
        Config::checkCount++;
        for (const auto& image : drawn) {
            image->CheckUse();
            image->MarkUsed();
        }
        Image::UnuseExpirationImages();
    }
    static bool Shows(const Image& image, int32_t seed) {
        return image.GetPixels(0, 0, image.GetWidth(), image.GetHeight()) ==
               Pattern(seed, image.GetWidth(), image.GetHeight());
    }
};

} // namespace pelta
