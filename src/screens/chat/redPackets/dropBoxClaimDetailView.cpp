#include "screens/chat/redPackets/dropBoxClaimDetailView.h"

#include "ui/viewClass.h"

REGISTER_VIEW(dropBoxClaimDetailView)
