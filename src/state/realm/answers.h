#pragma once
#include <functional>

#include "base/records/ids.h"

/// `answered` hears once whether all that `ask` requests was accepted, before the messages that follow from it. A request that nobody
/// answers counts as refused. False: nothing was requested, so nothing will be heard.
bool requestAndHear(const std::function<void()>& ask, std::function<void(bool accepted)> answered);

/// The player has read that price in gold. What this step still requests costs no more, or is refused with `offerChanged`; of several
/// prices the lowest counts. Where not only the price may change meanwhile, the request names the whole offer.
void agreeTo(std::optional<int64_t> gold);
std::optional<int64_t> agreedPrice();
inline constexpr ErrCode offerChanged = 92003;
void countPrice(int64_t gold);  // of the running request

/// What a rule answers where the screen that asked has words of its own for this refusal: then nobody else tells the player.
ErrCode toldByItsScreen(ErrCode err);

/// Some request has no answer yet.
bool isAnswerAwaited();
/// The step of the last touch by which the player asked for something that he didn't have one step later; 0: he awaits nothing.
uint64_t awaitedTouch();
