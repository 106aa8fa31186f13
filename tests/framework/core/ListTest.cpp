/*
 * Checks the list classes and the array helpers: positions outside the held elements throw, a list
 * that changes under a loop is noticed, a FastVector keeps its places apart from its size, and
 * sorting and searching follow the caller's comparison. The tests share no state, so their order
 * doesn't matter. BitUtil and JMath are checked by static_assert, so a wrong result there stops
 * the build instead of failing a run.
 */
#include <gtest/gtest.h>

#include "framework/core/ArrayUtil.h"
#include "framework/core/BitUtil.h"
#include "framework/core/JMath.h"
#include "framework/core/Vector.h"

namespace pelta {
namespace {

TEST(Vector, ChecksItsPositions) {
    Vector<int32_t> list{1, 2, 3};
    EXPECT_THROW(list.ElementAt(3), IndexOutOfRangeException);
    EXPECT_THROW(list.ElementAt(-1), IndexOutOfRangeException);
    EXPECT_THROW(list.RemoveElementAt(3), IndexOutOfRangeException);
    // The value comes first, then the position. A position equal to the size appends, so 3 is
    // accepted below where 4 is refused.
    EXPECT_THROW(list.InsertElementAt(9, 4), IndexOutOfRangeException);
    list.InsertElementAt(9, 3);
    EXPECT_EQ(list.LastElement(), 9);
    // An empty list answers with the type's default value here instead of throwing.
    EXPECT_EQ(Vector<int32_t>().FirstElement(), 0);
    // The argument is a value, not a position: {1, 2, 3, 9} loses its 2. Taken as a position it
    // would lose the 3.
    EXPECT_TRUE(list.RemoveElement(2));
    EXPECT_EQ(list.ToArray(), (std::vector<int32_t>{1, 3, 9}));
}

TEST(Vector, CantBeChangedInALoopOverIt) {
    Vector<int32_t> list{1, 2, 3};
    const std::function<void()> changes[] = {[&] { list.AddElement(4); }, [&] { list.RemoveElement(1); },
                                             [&] { list.RemoveAllElements(); }};
    for (const auto& change : changes) {
        auto loop = [&] {
            for (int32_t& element : list) {
                element = 5;
                change();
            }
        };
        // The change has already taken effect when the throw arrives, so the list is used again
        // below to show that an interrupted loop doesn't leave it locked.
        EXPECT_THROW(loop(), InvalidOperationException);
        list.AddElement(1);
    }
    // The last change emptied the list, so what remains is the single 1 added after it. as_const
    // picks the read-only way of looping.
    for (int32_t element : std::as_const(list)) {
        EXPECT_EQ(element, 1);
    }
}

TEST(FastVector, KeepsItsPlacesWhenItIsEmptied) {
    // Zero and a negative number must still give a list that can grow, as the three additions
    // need.
    FastVector<String> list(0, -3);
    for (StringView text : {u"a", u"b", u"c"}) {
        list.AddElement(String(text));
    }
    list.RemoveAllElementsKeep();
    EXPECT_TRUE(list.IsEmpty());
    EXPECT_THROW(list.ElementAt(0), IndexOutOfRangeException);
    // The emptied places still hold their old texts, so growing to 2 brings back "a" and "b".
    list.SetSize(2);
    EXPECT_EQ(list.ElementAt(1), u"b");
    list.RemoveElementAt(0);
    EXPECT_EQ(list.Size(), 1);
    EXPECT_EQ(std::distance(list.begin(), list.end()), 1);
    // Places that were never filled come up as empty texts.
    list.SetSize(5);
    EXPECT_EQ(list.ElementAt(4), u"");
}

TEST(Vectors, HoldFlags) {
    Vector<bool> list{true, false};
    FastVector<bool> fast(2);
    fast.AddElement(list[0]);
    list.ElementAt(1) = true;
    // auto&& binds to a real reference as well as to a proxy object, so the loop doesn't depend on
    // how flags are stored.
    for (auto&& flag : list) {
        EXPECT_TRUE(flag);
        flag = false;
    }
    EXPECT_TRUE(fast[0] && !list[0]);
}

TEST(FastVector, LooksAtWhatItHoldsAlone) {
    FastVector<int32_t> list(8);
    // Eight places are reserved but the size is 0, so the search mustn't look at them.
    EXPECT_EQ(list.LastIndexOf(0), -1) << "an empty place";
    for (int32_t number : {7, 5, 7, 5}) {
        list.AddElement(number);
    }
    EXPECT_EQ(list.LastIndexOf(7), 2);
    // The second argument is where the backward search starts: from position 1 the nearest 7 is at
    // 0, and from position 0 there is no 5.
    EXPECT_EQ(list.LastIndexOf(7, 1), 0);
    EXPECT_EQ(list.LastIndexOf(5, 0), -1);
    std::vector<int32_t> two(2), six(6, 1);
    // The shorter of the two lengths decides: two gets the first two numbers, and six keeps its
    // last two 1s.
    list.CopyInto(two);
    list.CopyInto(six);
    EXPECT_EQ(two, (std::vector<int32_t>{7, 5}));
    EXPECT_EQ(six, (std::vector<int32_t>{7, 5, 7, 5, 1, 1}));
}

TEST(ArrayUtil, SortsEveryList) {
    JRandom random(1);
    // The difference can't overflow, because the numbers lie between 0 and 999.
    auto compare = [](int32_t a, int32_t b) { return a - b; };
    for (int32_t length : {0, 1, 2, 3, 10, 300}) {
        // A range of 1 makes all numbers equal and 3 gives many duplicates, the cases where a
        // partition can go wrong.
        for (int32_t range : {1, 3, 1000}) {
            std::vector<int32_t> numbers;
            for (int32_t i = 0; i < length; i++) {
                numbers.push_back(random.NextInt(range));
            }
            std::vector<int32_t> expected = numbers, bubble = numbers, beside = numbers;
            std::sort(expected.begin(), expected.end());
            // QuickSort leaves the moving to this callback. beside starts as a copy of numbers, so
            // it ends sorted only if both lists go through the same swaps.
            ArrayUtil::QuickSort(numbers, compare, [&](int32_t x, int32_t y) {
                std::swap(numbers[size_t(x)], numbers[size_t(y)]);
                std::swap(beside[size_t(x)], beside[size_t(y)]);
            });
            ArrayUtil::Sort(bubble, compare);
            EXPECT_EQ(numbers, expected);
            EXPECT_EQ(beside, expected) << "what the caller keeps beside the list";
            EXPECT_EQ(bubble, expected);
        }
    }
    EXPECT_EQ(ArrayUtil::GetHighIndices(std::vector<int32_t>{5, 1, 5}), (std::vector<int32_t>{0, 2}));
}

TEST(ArrayUtil, FindsTheFirstThatMatches) {
    const std::vector<int32_t> list{4, 7, 5, 7};
    auto compare = [](int32_t a, int32_t b) { return int64_t(a) - b; };
    EXPECT_EQ(ArrayUtil::Search(list, 7, compare), 1);
    EXPECT_EQ(ArrayUtil::Search(list, 7, compare, 2), 3);
    // This predicate answers true for a match, while the comparison above answers 0, so Search has
    // to tell the two kinds apart.
    EXPECT_EQ(ArrayUtil::Search(list, 7, std::equal_to<int32_t>()), 1);
    EXPECT_EQ(ArrayUtil::Search(list, 7, compare, 0, -2), -1) << "no length";
    EXPECT_EQ(ArrayUtil::Search(list, 6, compare), -1);
}

// A comparison that sorts itself doesn't disturb the list that is being sorted.
TEST(ArrayUtil, SortsWithinASort) {
    std::vector<std::vector<int32_t>> rows{{3, 9}, {2, 1}, {8, 7}, {5, 4}};
    // The row is taken by value, so the inner sort orders a copy, highest first. The keys are 9,
    // 2, 8 and 5.
    auto highest = [](std::vector<int32_t> row) {
        ArrayUtil::QuickSort(row, [](int32_t a, int32_t b) { return b - a; });
        return row[0];
    };
    ArrayUtil::QuickSort(rows, [&](const auto& a, const auto& b) { return highest(a) - highest(b); });
    EXPECT_EQ(rows, (std::vector<std::vector<int32_t>>{{2, 1}, {5, 4}, {8, 7}, {3, 9}}));
}

static_assert(BitUtil::Join(int16_t(-1), int16_t(-1)) == -1);
static_assert(BitUtil::Join(uint8_t(1), uint8_t(2)) == 258);
static_assert(BitUtil::Join(uint16_t(1), uint16_t(0xFFFF)) == 0x1FFFF);
// The first argument is the upper half. The lower one has to be widened without its sign: 1 and -1
// give 0x1FFFFFFFF, not -1.
static_assert(BitUtil::Join(1, -1) == (int64_t(1) << 33) - 1);
static_assert(BitUtil::Split((int64_t(1) << 33) - 1) == std::array{1, -1});
// One shared bit is enough: 6 is 110 and 3 is 011. A mask of 0 never matches.
static_assert(BitUtil::Check(6, 3) && !BitUtil::Check(6, 0));
constexpr int64_t Far = int64_t(1) << 40;
static_assert(BitUtil::On(1, Far) == Far + 1 && BitUtil::Check(-1, Far) && BitUtil::Off(-1, Far) == -1 - Far);
static_assert(JMath::Max(0, 0.5f) == 0.5f && JMath::Min(Far, 2) == 2 && JMath::Max(1, Far) == Far);
// With the limits the wrong way round the lower one wins, so 5 between 10 and 0 gives 10.
static_assert(JMath::Clamp(5, 10, 0) == 10 && JMath::Clamp(7, 0, 2.5) == 2.5);

} // namespace
} // namespace pelta
