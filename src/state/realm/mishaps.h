#pragma once
#include <cstdint>
#include <functional>

/// The engine's step in which a request was last lost or held back on purpose (Realm::befallNextRequest); 0: never. Whoever judges
/// how long a screen waits asks it.
uint64_t stepOfLastMishap();

/// Asks it of each request that is about to be answered. Where it says true, the answer gets lost.
void onRequests(std::function<bool(std::string_view request)> losesAnswer);

/// For a copy of the process: nothing that follows is saved.
void leaveSave();

/// What `ask` requests never counts as refused by itself: whoever buys or writes a line waits in his own way, and
/// an answer holds however late it comes.
void requestPatiently(const std::function<void()>& ask);
