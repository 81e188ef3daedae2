#pragma once
#include "screens/chat/redPackets/redPacketDetail.h"

/// Who got what from a drop box.
class dropBoxClaimDetailView : public redPacketDetail {};
