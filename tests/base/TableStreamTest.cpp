#include "base/TableStream.h"

#include <gtest/gtest.h>

#include "base/chance.h"

using Numbers = std::vector<int>;

TEST(Streams, LeadAListThroughSteps) {
    const auto numbers = stream(Numbers{4, 1, 3, 2});
    EXPECT_EQ(numbers.filter([](int n) { return n != 3; }).map([](int n, int place) { return n * 10 + place; }).sort().value(),
              (Numbers{12, 23, 41}));
    EXPECT_EQ(numbers.map([](int n) { return n % 2 ? std::optional(std::to_string(n)) : std::nullopt; }).value(),
              (std::vector<std::string>{"1", "3"}));
    EXPECT_EQ(numbers.flatMap([](int n) { return Numbers(size_t(n), n); }).value().size(), 10u);
    EXPECT_EQ(numbers.sort(std::greater()).value().front(), 4);
    EXPECT_EQ(numbers.reduce(std::minus()), -2);
    EXPECT_EQ(numbers.reduce([](int sum, int n, int place) { return sum + n * place; }), 23);
    EXPECT_FALSE(stream(Numbers{}).reduce(std::plus()));
    EXPECT_TRUE(numbers.any([](int n) { return n == 2; }) && !numbers.all([](int n) { return n == 2; }));
}

TEST(Streams, PartsAndRanges) {
    EXPECT_EQ(util::pipeline(
                  3, [](int n) { return n + 1; }, [](int n) { return std::to_string(n); }),
              "4");
    EXPECT_EQ(util::range(5, 1, -2), (Numbers{5, 3, 1}));
    EXPECT_TRUE(util::range(1, 0).empty());
    const Numbers list{1, 2, 3};
    EXPECT_EQ(util::slice(list, 2, 10), (Numbers{2, 3}));
    EXPECT_TRUE(util::slice(list, 5).empty());

    Numbers drawn = randomset(util::range(1, 50), 10);
    ASSERT_EQ(drawn.size(), 10u);
    std::ranges::sort(drawn);
    EXPECT_EQ(std::ranges::adjacent_find(drawn), drawn.end()) << "none twice";
    EXPECT_EQ(randomset(list, 5), list);
}
