/*
 * Gives drop boxes their own screen type with redPacketDetail's whole behaviour.
 */
#pragma once
#include "app/game/chatView/redPacketDetail.h"

class dropBoxClaimDetailView : public redPacketDetail {};
