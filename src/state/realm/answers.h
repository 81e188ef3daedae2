#pragma once
#include <functional>

#include "app/records/ids.h"

/// `answered` hears once whether all that `ask` requests was accepted, before the messages that follow from it. A request that nobody
/// answers counts as refused. False: nothing was requested, so nothing will be heard.
bool requestAndHear(const std::function<void()>& ask, std::function<void(bool accepted)> answered);

/// What `ask` requests may cost no more gold than that, which the player has read: else each is refused with `offerChanged`. Where not only
/// the price may change meanwhile, the request names the whole offer.
void requestFor(int64_t gold, const std::function<void()>& ask);
inline constexpr ErrCode offerChanged = 92003;
void countPrice(int64_t gold);  // of the running request

/// Some request has no answer yet.
bool isAnswerAwaited();
