/*
 * Wraps std::vector in two lists. Vector counts changes of its length in changes_, and its
 * iterators compare that count with the one they started from. FastVector keeps a count_ of its
 * own beside the size of data_, so places beyond count_ exist already and can be used again. JTool
 * builds nested std::vectors by calling itself with one length fewer each time.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "framework/core/Types.h"

namespace pelta {

// The growable sequence that most lists are kept in. Positions are checked; the first and the last element of
// an empty one are an empty value. A loop over a list whose length changes meanwhile ends in an error at its
// next step.
template <class T> class Vector {
public:
    Vector() = default;
    explicit Vector(int32_t initialCapacity) { list_.reserve(size_t(initialCapacity)); }
    Vector(std::initializer_list<T> elements) : list_(elements) {}

    void AddElement(T element) {
        changes_++;
        list_.push_back(std::move(element));
    }
    void InsertElementAt(T element, int32_t index) {
        CheckInsert(index);
        changes_++;
        list_.insert(list_.begin() + index, std::move(element));
    }
    decltype(auto) ElementAt(int32_t index) { return At(list_, index); } // flags have no references
    decltype(auto) ElementAt(int32_t index) const { return At(list_, index); }
    // Leaves changes_ alone, as the length stays: elements may be replaced in a loop over the
    // list.
    void SetElementAt(T element, int32_t index) { At(list_, index) = std::move(element); }
    void RemoveElementAt(int32_t index) {
        // Called for its range check alone, which must throw before anything is counted or erased.
        At(list_, index);
        changes_++;
        list_.erase(list_.begin() + index);
    }
    // The first equal element; answers whether there was one.
    bool RemoveElement(const T& element) {
        int32_t index = IndexOf(element);
        if (index >= 0) {
            RemoveElementAt(index);
        }
        return index >= 0;
    }
    void RemoveAllElements() {
        changes_++;
        list_.clear();
    }

    T FirstElement() const { return list_.empty() ? T() : list_.front(); }
    T LastElement() const { return list_.empty() ? T() : list_.back(); }
    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    int32_t IndexOf(const T& element, int32_t from = 0) const {
        // The start may equal Size(): then nothing is searched and the answer is -1. Beyond that
        // it throws.
        CheckInsert(from);
        auto found = std::find(list_.begin() + from, list_.end(), element);
        return found == list_.end() ? -1 : int32_t(found - list_.begin());
    }
    int32_t LastIndexOf(const T& element) const {
        // An empty list is answered here, since Size() - 1 would be -1 and fail the check of the
        // other overload.
        return list_.empty() ? -1 : LastIndexOf(element, Size() - 1);
    }
    int32_t LastIndexOf(const T& element, int32_t from) const {
        At(list_, from);
        while (from >= 0 && !(list_[size_t(from)] == element)) {
            from--;
        }
        return from;
    }

    int32_t Size() const { return int32_t(list_.size()); }
    bool IsEmpty() const { return list_.empty(); }
    void SetSize(int32_t size) {
        if (size < 0) {
            throw ArgumentOutOfRangeException(u"size");
        }
        // Counted even when the size stays the same, so a running loop fails then too.
        changes_++;
        list_.resize(size_t(size));
    }
    int32_t Capacity() const { return int32_t(list_.capacity()); }
    void EnsureCapacity(int32_t capacity) { list_.reserve(size_t(std::max(capacity, 0))); }
    void TrimToSize() { list_.shrink_to_fit(); }
    // Copies as many elements as both hold.
    void CopyInto(std::span<T> out) const {
        std::copy_n(list_.begin(), std::min(out.size(), list_.size()), out.begin());
    }
    const std::vector<T>& ToArray() const { return list_; }

    // Notes changes_ when it is made. If a loop begins at 7 and its body adds an element, changes_
    // is 8 and the next ++ throws. Comparing looks at positions only, so a body that changes the
    // list and then leaves by break meets no error. As it holds a position and no address,
    // EnsureCapacity doesn't disturb it.
    template <class List> class Iterator {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(List& list, size_t index) : list_(&list), index_(index), changes_(list.changes_) {}
        decltype(auto) operator*() const { return Unchanged().list_[index_]; }
        Iterator& operator++() {
            Unchanged();
            index_++;
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return index_ == other.index_; }

    private:
        List& Unchanged() const {
            if (list_->changes_ != changes_) {
                throw InvalidOperationException(u"The list was changed in a loop over it.");
            }
            return *list_;
        }

        List* list_ = nullptr;
        size_t index_ = 0;
        uint32_t changes_ = 0;
    };
    auto begin() { return Iterator<Vector>(*this, 0); }
    auto end() { return Iterator<Vector>(*this, size()); }
    auto begin() const { return Iterator<const Vector>(*this, 0); }
    auto end() const { return Iterator<const Vector>(*this, size()); }
    size_t size() const { return list_.size(); }
    decltype(auto) operator[](int64_t index) { return At(list_, index); }
    decltype(auto) operator[](int64_t index) const { return At(list_, index); }

private:
    void CheckInsert(int32_t index) const {
        if (index < 0 || index > Size()) {
            ThrowIndexOutOfRange(index, Size());
        }
    }
    std::vector<T> list_;
    uint32_t changes_ = 0; // of its length
};

// A list that is emptied and filled again in every frame: it grows by a fixed number of places, and emptying
// it can keep them with what they hold.
template <class T> class FastVector {
public:
    // The places are built at once but count_ stays 0: with a capacity of 4, Capacity() is 4 and
    // Size() is 0. The increment is at least 1, or Grow would add no place for the write after it.
    explicit FastVector(int32_t initialCapacity = 0, int32_t capacityIncrement = 2)
        : data_(size_t(std::max(initialCapacity, 0))), increment_(std::max(capacityIncrement, 1)) {}

    void AddElement(T element) {
        Grow();
        data_[size_t(count_++)] = std::move(element);
    }
    // The next place, with what it held before, to be filled in place.
    decltype(auto) AddKept() {
        Grow();
        return data_[size_t(count_++)];
    }
    void InsertElementAt(T element, int32_t index) {
        // Check refuses count_ itself, which is allowed here and appends.
        if (index != count_) {
            Check(index);
        }
        Grow();
        // Goes from the back, so nothing is overwritten before it has moved: with 3 elements and
        // index 1, place 2 goes to 3, then 1 to 2.
        std::move_backward(data_.begin() + index, data_.begin() + count_, data_.begin() + count_ + 1);
        data_[size_t(index)] = std::move(element);
        count_++;
    }
    decltype(auto) ElementAt(int32_t index) { return data_[Check(index)]; }
    decltype(auto) ElementAt(int32_t index) const { return data_[Check(index)]; }
    decltype(auto) operator[](int64_t index) { return data_[Check(index)]; }
    decltype(auto) operator[](int64_t index) const { return data_[Check(index)]; }
    void SetElementAt(T element, int32_t index) { data_[Check(index)] = std::move(element); }
    decltype(auto) FirstElement() { return ElementAt(0); }
    decltype(auto) LastElement() { return ElementAt(count_ - 1); }
    int32_t IndexOf(const T& element, int32_t from = 0) const {
        for (int32_t i = std::max(from, 0); i < count_; i++) {
            if (data_[size_t(i)] == element) {
                return i;
            }
        }
        return -1;
    }
    int32_t LastIndexOf(const T& element, int32_t from = INT32_MAX) const {
        // A start past the end becomes the last element; in an empty list that is -1 and the loop
        // doesn't run. The max below turns a start such as -5 into the plain answer -1.
        from = std::min(from, count_ - 1);
        while (from >= 0 && !(data_[size_t(from)] == element)) {
            from--;
        }
        return std::max(from, -1);
    }
    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    bool RemoveElement(const T& element) {
        int32_t index = IndexOf(element);
        if (index >= 0) {
            RemoveElementAt(index);
        }
        return index >= 0;
    }
    void RemoveElementAt(int32_t index) {
        Check(index);
        std::move(data_.begin() + index + 1, data_.begin() + count_, data_.begin() + index);
        // The last place now lies beyond count_; T() makes it let go of what it held.
        data_[size_t(--count_)] = T();
    }
    void RemoveAllElements() {
        // Destroys the elements and brings Capacity() to 0, so the list must grow again by
        // increment_ places at a time.
        data_ = {};
        count_ = 0;
    }
    void RemoveAllElementsKeep() { count_ = 0; }
    void SetSize(int32_t size) {
        if (size < 0) {
            throw ArgumentOutOfRangeException(u"size");
        }
        // Growing within the capacity only moves count_ and shows what the places held before;
        // shrinking cuts the capacity too. With 8 places and 3 elements, SetSize(5) keeps the 8
        // places, while SetSize(2) leaves 2.
        if (size > Capacity() || size < count_) {
            data_.resize(size_t(size));
        }
        count_ = size;
    }
    void TrimToSize() { data_.resize(size_t(count_)); }
    int32_t Size() const { return count_; }
    bool IsEmpty() const { return count_ == 0; }
    int32_t Capacity() const { return int32_t(data_.size()); }
    String ToString() const { return Text(u"FastVector:size=", Capacity()); }
    // Copies as many elements as both hold.
    void CopyInto(std::span<T> out) const { std::copy_n(begin(), std::min(out.size(), size()), out.begin()); }

    // Plain iterators into data_, without Vector's check: an insertion that makes Grow resize
    // leaves them invalid. The end lies at count_, so kept places aren't visited.
    auto begin() { return data_.begin(); }
    auto end() { return data_.begin() + count_; }
    auto begin() const { return data_.begin(); }
    auto end() const { return data_.begin() + count_; }
    size_t size() const { return size_t(count_); }

private:
    size_t Check(int64_t index) const {
        if (index < 0 || index >= count_) {
            ThrowIndexOutOfRange(index, count_);
        }
        return size_t(index);
    }
    void Grow() {
        // Adds a fixed number and doesn't double: 4 places with an increment of 2 become 6. Must
        // come before the write, which needs place count_ to exist.
        if (count_ == Capacity()) {
            data_.resize(data_.size() + size_t(increment_));
        }
    }

    std::vector<T> data_;
    int32_t count_ = 0;
    int32_t increment_;
};

// Nested lists of the given lengths, from the outside in: MakeArray<int32_t>(3, 5)[2][4].
struct JTool {
    template <class T> static std::vector<T> MakeArray(int32_t count) {
        if (count < 0) {
            throw ArgumentOutOfRangeException(u"count");
        }
        return std::vector<T>(size_t(count));
    }
    template <class T, class... More> static auto MakeArray(int32_t count, int32_t next, More... more) {
        using Row = decltype(MakeArray<T>(next, more...));
        std::vector<Row> rows = MakeArray<Row>(count);
        // The row is built once and copied into each place, even for a count of 0, so a negative
        // inner length throws all the same.
        std::fill(rows.begin(), rows.end(), MakeArray<T>(next, more...));
        return rows;
    }
};

} // namespace pelta
