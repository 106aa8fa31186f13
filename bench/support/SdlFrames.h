#pragma once

#include <SDL2/SDL.h>

#include "bench/support/Frames.h"

// The same pictures through SDL's own renderer, to compare with.
class SdlFrames {
public:
    SdlFrames() {
        SDL_Init(SDL_INIT_VIDEO);
        window_ = SDL_CreateWindow("bench", 0, 0, 720, 840, SDL_WINDOW_HIDDEN);
        renderer_ = SDL_CreateRenderer(window_, -1, 0);
    }
    ~SdlFrames() {
        SDL_DestroyRenderer(renderer_);
        SDL_DestroyWindow(window_);
    }
    SdlFrames(const SdlFrames&) = delete;
    SdlFrames& operator=(const SdlFrames&) = delete;

    SDL_Texture* MakePicture() {
        SDL_Texture* picture =
            SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 64, 64);
        SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
        return picture;
    }

    // The picture's upper left corner of 8 x 8.
    void Draw(SDL_Texture* picture, int x, int y) {
        SDL_Rect from{0, 0, 8, 8}, to{x, y, 8, 8};
        SDL_RenderCopy(renderer_, picture, &from, &to);
    }

    template <class F> void Measure(benchmark::State& state, F draw) {
        SDL_RendererInfo info;
        SDL_GetRendererInfo(renderer_, &info);
        state.SetLabel(info.name);
        MeasureFrames(state, [&] {
            SDL_RenderClear(renderer_);
            draw();
            SDL_RenderPresent(renderer_);
            // A frame is done when it can be read; the driver puts off what it can.
            uint32_t pixel;
            SDL_Rect corner{0, 0, 1, 1};
            SDL_RenderReadPixels(renderer_, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
        });
    }

private:
    SDL_Window* window_;
    SDL_Renderer* renderer_;
};
