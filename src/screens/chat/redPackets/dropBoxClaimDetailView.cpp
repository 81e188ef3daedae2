#include "app/game/chatView/dropBoxClaimDetailView.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(dropBoxClaimDetailView)
