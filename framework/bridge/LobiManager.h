#pragma once

#include <vector>

#include "framework/core/Masked.h"
#include "framework/core/Upcall.h"

namespace pelta {

// Leads from the game to its community in the maker's companion application. A game with a community derives
// its own manager.
class LobiManager {
public:
    static constexpr int32_t TYPE_CHAT = 0, TYPE_RANKING = 1;

    LobiManager();
    virtual ~LobiManager();
    LobiManager(const LobiManager&) = delete;
    static LobiManager* GetInstance() { return instance_; }

    bool IsEnabled() const; // outside Japan only for games that are sold there
    void Open(int32_t type, int32_t number);
    // What the community is told:
    //   int32 product | int64 number | for rankings: int32 lists | int32 length, int64 scores ... for each
    Bytes WriteSendData(int32_t type, int32_t number) const;

    static inline Upcall<void()> SaveClient; // what the community reads of the player

protected:
    virtual std::vector<std::vector<int64_t>> GetScoreList() const = 0;
    virtual bool IsGlobal() const = 0;

    static inline LobiManager* instance_ = nullptr; // the game's sets it

private:
    SecureString country_;
};

} // namespace pelta
