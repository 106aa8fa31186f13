#pragma once

#include <vector>

#include "framework/app/LibraryFormBase.h"

namespace pelta {

// Lets developers unlock and reset the achievements, one by one or all together.
class TrophyManagementForm : public LibraryFormBase {
public:
    TrophyManagementForm() : LibraryFormBase(FORMID_TROPHY_MANAGER) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    int32_t Count() const { return int32_t(trophyList_.size()); }
    void Act();
    void Log(StringView text);
    void DrawRow(Graphics& g, int32_t row, float y, StringView text);

    std::vector<String> trophyList_; // the names that the platform has for them
    String log_;                     // what was done last, for a while
    int32_t logTime_ = 0;
};

} // namespace pelta
