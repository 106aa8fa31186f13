#pragma once

#include "game/office/Layout.h"
#include "game/view/Paint.h"
#include "game/view/Square.h"

namespace game {

// The office with all that stands, walks and flies in it. Its origin lies 22 pixels below that of the square,
// under the top bar.
struct OfficeView : Layout {
    static constexpr int32_t Top = 22;

    // How large the office and its people are drawn, in percent. The game leaves it at 100. What is asked for
    // is held to the range, which begins higher in a wide view.
    struct ScaleRange {
        int32_t min, max;
    };
    static int32_t GetScaleMin();
    static constexpr int32_t GetScaleMax() { return 200; }
    static ScaleRange GetScaleRange() { return {GetScaleMin(), GetScaleMax()}; }
    static int32_t GetScale();
    static void SetScale(int32_t scale) { scale_ = scale; }
    // For as long as the result lives, everything is drawn and touched at the office's scale, and the square
    // lies in the middle of the view as always.
    static auto PushScale(pelta::Graphics& g) {
        const float before = g.GetScale();
        g.PushOrigin();
        g.Scale(before * (float(GetScale()) / 100));
        Square::Get().OriginMiddle(g); // of what the view shows now
        return pelta::Finally([&g, before] {
            g.Scale(before);
            g.PopOrigin();
        });
    }

    // The balloons come in a second pass, so that nothing covers what people say.
    static void Draw(pelta::Graphics& g);
    static void DrawBalloons(pelta::Graphics& g);
    // Somebody's word, with the balloon's tip at (x, y), or at the edge a little further in, so that it can
    // be read whole. The margin is what is seen of the world on either side of the square.
    static void DrawBalloon(pelta::Graphics& g, int32_t x, int32_t y, int32_t word, int32_t margin = 0);

private:
    static void SortThings();
    static bool IsSeen(int32_t thing, int32_t margin);
    static int32_t LeftOf(int32_t thing) { return ObjecX[thing] + ObjecZX[thing]; }
    static int32_t TopOf(int32_t thing) { return ObjecY[thing] + ObjecZY[thing]; }
    static void DrawThing(pelta::Graphics& g, int32_t thing);
    static void DrawPart(pelta::Graphics& g, int32_t thing, const Pictures::Picture& sheet);
    static void DrawPerson(pelta::Graphics& g, int32_t thing);
    static void DrawFlames(pelta::Graphics& g, int32_t chair);
    static void DrawComputer(pelta::Graphics& g, int32_t thing);
    static void DrawScreen(pelta::Graphics& g, int32_t human);
    static void DrawTargets(pelta::Graphics& g); // the points that people walk by, for developers

    // OfficePoints.cpp: what a person's work throws up over the desk.
    struct Place {
        int32_t x, y;
    };
    static Place PointPlace(int32_t human, int32_t computer);
    static void DrawPoint(pelta::Graphics& g, int32_t human, int32_t computer);
    static void DrawPointIcon(pelta::Graphics& g, int32_t human, int32_t x, int32_t y);
    static void DrawPointCount(pelta::Graphics& g, int32_t human, int32_t x, int32_t y);

    static inline int32_t scale_ = 100;
};

} // namespace game
