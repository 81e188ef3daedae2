#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/testClient.h"

/// Reads from requests what they cost and bring, how often they are granted and who is refused, in the game's own words: each is asked in
/// copies of one client. Whoever changes a rule reads here what changes for the player.
class RuleBook : public testing::Test {
protected:
    RuleBook();
    ~RuleBook() override;

    struct Rule {
        std::string_view what;
        std::string_view before;  // cheats that bring about when it can be asked, and "clock SECONDS", with "; " between them
        std::function<void()> ask;
        std::vector<std::string_view> reads;
        std::string_view without = {};  // the like, each of which takes away what it needs, or leaves just enough
        bool isLucky = false;           // what it brings is rolled: only its price is read
    };
    /// Each is asked until it is refused, then from the start with a piece less of each thing that it costs, and after each of `without`.
    void check(const std::vector<Rule>& rules);

    std::optional<TestClient> client;
    std::map<std::string, std::function<int64_t()>> also;  // what rules change beside his goods, by its name

private:
    using Goods = std::map<ItemId, int64_t>;  // those of `also` have numbers below 0
    static std::string inCopy(const std::function<std::string()>& answer);
    Goods goods() const;
    Goods changeSince(const Goods& before) const;
    std::string textOf(Goods change, bool isLucky) const;
    void bringAbout(const std::string& cheat);
    std::string refusalOf(const Rule& rule);
    std::string readSeveral(const Rule& rule);
    std::string read(const Rule& rule);

    ErrCode refused_ = 0;
};
