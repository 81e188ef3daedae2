#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/testClient.h"
#include "base/gameMessageManager.h"

/// Reads from requests what they cost and bring, how often they are granted and who is refused, in the game's own words: each is asked in
/// copies of one client. Whoever changes a rule reads here what changes for the player.
class RuleBook : public testing::Test {
protected:
    RuleBook();
    ~RuleBook() override;

    struct Rule {
        std::string_view what;
        std::string_view
            before;  // cheats that bring about when it can be asked, and "clock SECONDS" or "give ID COUNT", with "; " between them
        std::function<void()> ask;
        std::vector<std::string_view> reads;
        std::string_view without = {};  // the like, each of which takes away what it needs, or leaves just enough
    };
    /// What all rows need, written as their `before`; and what no cheat brings about.
    void prepare(std::string_view cheats);
    static void change(const std::function<void(Realm& realm)>& rule);
    /// Each is asked until it is refused, then from the start with a piece less of each thing that it costs, with no more than that,
    /// which is too little where it also brings some of it, and after each of `without`.
    void check(const std::vector<Rule>& rules);

    /// What no request tells, after cheats that make each of its factors count.
    struct Figure {
        std::string_view what;
        std::function<int64_t()> tell;
        std::vector<std::pair<std::string_view, int64_t>> values;
    };
    void checkFigures(const std::vector<Figure>& figures);

    std::optional<TestClient> client;
    bool readsOnlyPrices = false;                          // of rules that draw by lot what they bring
    std::map<std::string, std::function<int64_t()>> also;  // what rules change beside his goods, by its name

private:
    using Goods = std::map<ItemId, int64_t>;  // those of `also` have numbers below 0
    static std::string inCopy(const std::function<std::string()>& answer);
    Goods goods() const;
    Goods changeSince(const Goods& before) const;
    std::string textOf(const Goods& change) const;
    void bringAbout(const std::string& cheat);
    std::string refusalOf(const Rule& rule);
    std::string answerTo(const Rule& rule);
    std::string readSeveral(const Rule& rule);
    std::string read(const Rule& rule);

    ErrCode refused_ = 0;
};
