#pragma once
#include "app/game/chatView/redPacketDetail.h"

/// Who got what from a drop box.
class dropBoxClaimDetailView : public redPacketDetail {};
