#pragma once
#include <vector>

#include "engine/object/value.h"

/// Gives the phone's chat what the realm's chat holds, and says there what the player writes in it.
namespace chatDataClient {
void sendMessage(const engine::Value& request);
void getMessage(const engine::Value& parameter);  // under its requestId: chatType, chatId from which on, count
void requestUnReadInfo(const engine::Value& request);
void claimLuckyPack(const engine::Value& requestId, int64_t rid);  // what it holds is told when the realm has answered
void getLuckyPackInfo(const engine::Value& requestId, int64_t rid);
/// What may be done with a message, by chatConst::OpId.
std::vector<int> getMenuDataForSDK(const engine::Value& message);
void onMenuCallBack(const engine::Value& request);
}  // namespace chatDataClient
