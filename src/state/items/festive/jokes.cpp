#include "state/items/festive/jokes.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/possessions.h"

namespace {
/// How the kingdom likes a joke.
struct JokeVotes {
    static constexpr std::string_view name = "jokeVotes";
    int64_t likes = 0, dislikes = 0;
    KEPT(likes, dislikes)
};

/// Which joke a player heard last.
struct HeardJoke {
    static constexpr std::string_view name = "heardJoke";
    int64_t jokeID = 0;
    bool hasVoted = false;
    KEPT(jokeID, hasVoted)
};

/// Never the same twice in a row.
const ItemUseRule tellJoke(gItemEffectDef::JOKE, [](Realm& realm, ItemId, int64_t count) -> ErrCode {
    if (count != 1) return gErrDef::Err_ILLEGAL_PARAMS;
    const int64_t last = realm.player<HeardJoke>().jokeID, all = itemDesRead::jokeCount;
    const int64_t drawn = last ? (last - 1 + realm.roll(1, all - 1)) % all + 1 : realm.roll(1, all);
    realm.player<HeardJoke>() = {drawn};
    realm.post(MESSAGE_ITEM_JOKE_BACK{jokeOf(realm, drawn)});
    return gErrDef::Err_None;
});
}  // namespace

/// Others had heard it before.
Joke jokeOf(const Realm& realm, int64_t jokeID) {
    constexpr int64_t mostLikes = 240, mostDislikes = 90;
    Dice earlier(realm.seed(), "joke " + std::to_string(jokeID));
    const JokeVotes& votes = realm.read<JokeVotes>(jokeID);
    const int64_t likes = earlier.roll(0, mostLikes), dislikes = earlier.roll(0, mostDislikes);
    return {jokeID, likes + votes.likes, dislikes + votes.dislikes};
}

ErrCode voteOnJoke(Realm& realm, Uid lord, int64_t jokeID, bool isGood) {
    const HeardJoke& heard = realm.read<HeardJoke>(lord);
    if (heard.jokeID != jokeID || heard.hasVoted) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<HeardJoke>(lord).hasVoted = true;
    JokeVotes& votes = realm.of<JokeVotes>(jokeID);
    ++(isGood ? votes.likes : votes.dislikes);
    return gErrDef::Err_None;
}
