#include "game/screen/GameView.h"

#include "framework/graphics/Graphics.h"
#include "game/app/FormManager.h"

namespace game {

void GameView::Draw(pelta::Graphics& g) {
    const float scale = GetScaleRatio(), game = 100 / scale;
    g.Scale(scale);
    g.SetRenderRect(float(GetX()) * game, float(GetY()) * game, float(GetWidth()) * game,
                    float(GetHeight()) * game);
    FormManager::GetInstance().Draw(g);
}

} // namespace game
