#pragma once
#include <functional>

#include "base/text/colours.h"
#include "engine/object/object.h"
#include "state/items/itemLogic.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

/// What using an item opens and asks. What a kind of item begins stands in res/tables/itemKinds.csv: "count" asks how many, "one" uses
/// one at once, any other name is a flow of this module or the screen that opens, filled with the item.
namespace itemLogic {
/// The common way to use something, as from the bag's use button. `copy` tells one copy that lasts for a while from another.
void useItemsLine(ItemId id, int64_t count, const BagItem& copy = {});

/// A button that would bring the player nothing is off, and the line says why in place of its own words.
void offer(engine::Button& button, engine::Text& line, const std::string& whyNot, engine::Colour colour = COLOR3::RED);
/// To who can't pay for a good: what he lacks, unless he would have no use for it anyway.
void tellMissing(ItemId good, const std::string& missing);

struct Special {
    bool needBuy = false;  // he does not have it yet
    BagItem copy;
};
/// True: the item's own flow has taken over.
bool checkItemSpecial(ItemId id, int64_t count, const Special& how = {});

/// For the main scene: what the realm answers to some uses opens a screen of its own.
void openAnswers(const engine::Object* listener);

/// Asks where checkResUseLowCastle() says so, and goes on when the player agrees.
void confirmLowCastle(ItemId id, int64_t count, std::function<void()> goOn);
/// Asks once a day before gold goes on a pack of resources.
void confirmResourceBuy(ItemId id, std::function<void()> goOn);
/// What is used as soon as it is paid for goes into no bag: he is asked first, for resources once a day.
void confirmBuyAndUse(ItemId id, int64_t gold, std::function<void()> goOn);
/// Asks before the player buys what unlocks an artifact that he already has, or a key while he has no chest for it.
void confirmDoubtful(ItemId id, std::function<void()> goOn);
}  // namespace itemLogic
