#pragma once

namespace pelta {

// An offer wall, on which players earn something. A game can have one.
class ITapjoy {
public:
    virtual ~ITapjoy() = default;
    virtual void CallBalance() = 0; // asks its service for what was earned
};

} // namespace pelta
