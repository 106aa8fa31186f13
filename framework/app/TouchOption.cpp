/*
 * Builds the options of touch regions on shared data from a pool, and holds the functions of touch
 * events and regions that depend on them. Create takes an entry and resets it; the chained setters
 * all go through Edit, which gives an option data of its own before it is changed. Whether data is
 * free or shared is read from its reference count, so the pool's own reference must always be
 * reckoned in.
 */
#include "framework/app/TouchOption.h"

#include "framework/app/TouchEvent.h"

namespace pelta {

// Options that no region refers to any more are used again. Most are free when their turn comes round.
std::shared_ptr<TouchOption::Data> TouchOption::Take() {
    static std::vector<std::shared_ptr<Data>> pool;
    static size_t next = 0;
    // Goes round at most once, from where the last call stopped: with 3 entries and next at 4, it
    // begins at entry 1. If all are in use, the pool grows by one. An entry comes back with its
    // old contents, which the caller must overwrite.
    for (size_t tried = 0; tried < pool.size(); tried++) {
        const std::shared_ptr<Data>& data = pool[next++ % pool.size()];
        if (data.use_count() == 1) {
            return data;
        }
    }
    return pool.emplace_back(std::make_shared<Data>());
}

TouchOption TouchOption::Create(int32_t flag) {
    TouchOption option;
    option.data_ = Take();
    *option.data_ = Data{.flag = flag};
    return option;
}

TouchOption::Data& TouchOption::Edit() {
    // A count of 3 means that another option shares the data, so it is copied first. The reference
    // that Edit returns shouldn't be kept: once the option is copied, writing through it would
    // change both.
    constexpr long Own = 2; // the pool's reference and this one
    if (!data_) {
        *this = Create();
    } else if (data_.use_count() > Own) {
        // The old data is still held while Take searches, so it can't be handed out again before
        // it is copied.
        const std::shared_ptr<Data> shared = std::exchange(data_, Take());
        *data_ = *shared;
    }
    return *data_;
}

TouchOption TouchOption::Create(std::vector<int32_t> args, int32_t flag) {
    TouchOption option = Create(flag);
    option.Edit().args = std::move(args);
    return option;
}

TouchOption TouchOption::Drag(float gridX, float gridY, int32_t flag) {
    TouchOption option = Create(flag);
    option.Edit().dragGridW = gridX;
    option.Edit().dragGridH = gridY;
    return option;
}

TouchOption TouchOption::Drag(int32_t x, int32_t y, int32_t width, int32_t height, int32_t columns,
                              int32_t rows, int32_t flag) {
    TouchOption option = Create(flag);
    option.Edit().dragCell = {x, y, width, height, columns, rows};
    return option;
}

TouchOption& TouchOption::Arg(std::vector<int32_t> args) {
    Edit().args = std::move(args);
    return *this;
}
TouchOption& TouchOption::Flag(int32_t flag) {
    Edit().flag = flag;
    return *this;
}
TouchOption& TouchOption::DenyFlag(int32_t flag) {
    Edit().denyFlag = flag;
    return *this;
}
TouchOption& TouchOption::Margin(int32_t left, int32_t right, int32_t top, int32_t bottom) {
    Edit().margin = {left, right, top, bottom};
    return *this;
}
TouchOption& TouchOption::Collision(int32_t bits) {
    Edit().collisionBits |= bits;
    return *this;
}
TouchOption& TouchOption::ExtendValues(std::vector<int32_t> values) {
    Edit().extendValues = std::move(values);
    return *this;
}
TouchOption& TouchOption::Keys(std::vector<int32_t> keys) {
    Edit().keys = std::move(keys);
    return *this;
}
TouchOption& TouchOption::OnTouchEvent(std::function<void(const TouchEvent&)> handler) {
    Edit().onTouchEvent = std::move(handler);
    return *this;
}

String TouchEvent::ToString() const {
    static constexpr StringView Names[] = {u"DOWN",   u"UP",   u"ENTER", u"LEAVE",     u"MOVE",
                                           u"CLICK",  u"LOST", u"DRAG",  u"GRID_DRAG", u"CELL_DRAG",
                                           u"CANCEL", u"",     u"",      u"ON"};
    // Types without a name, such as 12, and those outside the table come out as a number:
    // "NONE[12]".
    const StringView name = type >= 0 && type < int32_t(std::size(Names)) ? Names[type] : u"";
    return Text(u"TouchEvent:", name.empty() ? Text(u"NONE[", type, u"]") : Text(u"TYPE_", name), u" (",
                component.id, u",", component.value, u")");
}

int32_t TouchComponent::GetPriority() const {
    int32_t flag = option ? option->flag : 0; // denied or not
    // The highest flag wins: 2 and 4 together give 2. Without any of them, or without an option,
    // it is 1.
    return flag & TouchOption::FLAG_TOP_PRIORITY   ? 3
           : flag & TouchOption::FLAG_MAX_PRIORITY ? 2
           : flag & TouchOption::FLAG_MIN_PRIORITY ? 0
                                                   : 1;
}

} // namespace pelta
