#pragma once
#include <cstdint>
#include <optional>

#include "engine/object/fn.h"
#include "engine/object/value.h"

/// Buys an offer with tokens instead of money, after a question once a day. Who has too few is offered more.
/// `logInfo`: where the purchase began, for analytics. `asked`: the realm is being asked, so an answer will come.
void VeskDShowH5PurchaseView(int64_t rid, const engine::Value& param = {}, const std::optional<engine::Value>& logInfo = {},
                             engine::Fn<> asked = {});
