#include "framework/app/TouchOption.h"

#include "framework/app/TouchComponent.h"

namespace pelta {

// Options that no region refers to any more are used again. Most are free when their turn comes round.
TouchOption TouchOption::Create(int32_t flag) {
    static std::vector<std::shared_ptr<Data>> pool;
    static size_t next = 0;
    size_t tried = 0;
    while (tried < pool.size() && pool[next % pool.size()].use_count() > 1) {
        next++;
        tried++;
    }
    TouchOption option;
    if (tried == pool.size()) {
        pool.push_back(std::make_shared<Data>());
        option.data_ = pool.back();
    } else {
        option.data_ = pool[next++ % pool.size()];
        *option.data_ = Data();
    }
    option->flag = flag;
    return option;
}

TouchOption TouchOption::Create(std::vector<int32_t> args, int32_t flag) {
    TouchOption option = Create(flag);
    option->args = std::move(args);
    return option;
}

TouchOption TouchOption::Drag(float gridX, float gridY, int32_t flag) {
    TouchOption option = Create(flag);
    option->dragGridW = gridX;
    option->dragGridH = gridY;
    return option;
}

TouchOption TouchOption::Drag(int32_t x, int32_t y, int32_t width, int32_t height, int32_t columns,
                              int32_t rows, int32_t flag) {
    TouchOption option = Create(flag);
    option->dragCell = {x, y, width, height, columns, rows};
    return option;
}

TouchOption& TouchOption::Arg(std::vector<int32_t> args) {
    data_->args = std::move(args);
    return *this;
}
TouchOption& TouchOption::Flag(int32_t flag) {
    data_->flag = flag;
    return *this;
}
TouchOption& TouchOption::DenyFlag(int32_t flag) {
    data_->denyFlag = flag;
    return *this;
}
TouchOption& TouchOption::Margin(int32_t left, int32_t right, int32_t top, int32_t bottom) {
    data_->margin = {left, right, top, bottom};
    return *this;
}
TouchOption& TouchOption::Collision(int32_t bits) {
    data_->collisionBits |= bits;
    return *this;
}
TouchOption& TouchOption::ExtendValues(std::vector<int32_t> values) {
    data_->extendValues = std::move(values);
    return *this;
}
TouchOption& TouchOption::Keys(std::vector<int32_t> keys) {
    data_->keys = std::move(keys);
    return *this;
}
TouchOption& TouchOption::OnTouchEvent(std::function<void(const TouchEvent&)> handler) {
    data_->onTouchEvent = std::move(handler);
    return *this;
}

int32_t TouchComponent::GetPriority() const {
    int32_t flag = option ? option->flag : 0; // denied or not
    return flag & TouchOption::FLAG_TOP_PRIORITY   ? 3
           : flag & TouchOption::FLAG_MAX_PRIORITY ? 2
           : flag & TouchOption::FLAG_MIN_PRIORITY ? 0
                                                   : 1;
}

} // namespace pelta
