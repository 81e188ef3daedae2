#include "state/items/festive/propCtrl.h"

#include "state/items/festive/jokes.h"

void propCtrl::likeJoke(int64_t id) {
    request("likeJoke", {id}, [=](Realm& realm) { return voteOnJoke(realm, realm.uid(), id, true); });
}
void propCtrl::unlikeJoke(int64_t id) {
    request("unlikeJoke", {id}, [=](Realm& realm) { return voteOnJoke(realm, realm.uid(), id, false); });
}
