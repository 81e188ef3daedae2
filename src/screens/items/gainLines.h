#pragma once
#include <map>
#include <optional>
#include <string>

#include "base/records/ids.h"
#include "engine/scene/node.h"

namespace engine {
class Text;
}

/// The resource that one of an item gives, and how much the player has of it. A protected resource counts as the plain one.
struct GivenResource {
    ItemId id = 0;
    int64_t amount = 0, held = 0;
};
std::optional<GivenResource> resourceOf(ItemId itemId);
/// What so many give, in the text of that key: {count} {res} {resname}.
std::optional<std::string> gainText(std::string_view key, ItemId itemId, int64_t count);

/// What dialogs say before so many of an item are used: what they give, how much the player will have then, what would still be
/// missing, and the level that they lead to.
class GainLines {
public:
    /// `need`: the name of the line that says what would still be missing.
    explicit GainLines(engine::Node& lines, std::string_view need = "Text_resNeed");
    struct Options {
        std::optional<std::string> gain;
        bool total = true, levels = true;
    };
    void show(ItemId itemId, int64_t count, const Options& options);

    /// How much of each resource is needed in all.
    void setNeeded(std::map<ItemId, int64_t> needed) { needed_ = std::move(needed); }
    float height() const;                    // that they need, with some air
    void standIn(const engine::Node& room);  // in its middle
    bool tellsTotal(ItemId itemId) const;    // else that line is free for others
    bool hasNeed() const { return !needed_.empty(); }
    int64_t covers(ItemId itemId) const;  // so many give what is missing; 0 when nothing is

    engine::Text& total;

private:
    int64_t missing(const std::optional<GivenResource>& given) const;
    engine::Text& text(std::string_view name) const;
    engine::Node& lines_;
    engine::Text &gain_, &need_;
    engine::Node& levels_;
    std::map<ItemId, int64_t> needed_;
};
