#include "screens/chat/redPackets/redPacket.h"
#include "ui/viewClass.h"

/// A drop box looks the same inside.
class dropBoxGetRewardView : public redPacket {};
REGISTER_VIEW(dropBoxGetRewardView)
