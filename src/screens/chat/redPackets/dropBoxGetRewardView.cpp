#include "app/game/chatView/redPacket.h"
#include "app/game/viewClass.h"

/// A drop box looks the same inside.
class dropBoxGetRewardView : public redPacket {};
REGISTER_VIEW(dropBoxGetRewardView)
