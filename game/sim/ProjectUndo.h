#pragma once

namespace game {

// Until somebody has taken on the planning of a game, the player can still go back to its proposal. What the
// start has counted by then must not stay: know-how of genre and content, the console's projects, people who
// are to burn, and who worked on the last games.
struct ProjectUndo {
    static void Remember(); // before a game starts
    static void PutBack();  // once at most
};

} // namespace game
