#pragma once
#include <functional>

/// `answered` hears once whether all that `ask` requests was accepted, before the messages that follow from it. A request that nobody
/// answers counts as refused. False: nothing was requested, so nothing will be heard.
bool requestAndHear(const std::function<void()>& ask, std::function<void(bool accepted)> answered);

/// Some request has no answer yet.
bool isAnswerAwaited();
