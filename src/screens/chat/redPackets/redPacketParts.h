#pragma once
#include "base/records/chat.h"

class commonHead;
namespace engine {
class Value;
}

// What a red packet or a drop box shows both before and after it is opened.

RedPacket packetIn(const engine::Value& record);  // an example when there is none in it
bool isDropBox(const RedPacket& packet);
std::string senderLine(const RedPacket& packet);
void showLord(commonHead& head, Uid lord);
