#pragma once
#include "state/realm/realm.h"

struct AtlantisSkill;

/// What using a skill of his slots does at once on the battlefield: marches arrive, soldiers come, comrades share a boost. Refused when
/// there is nothing for it to do.
ErrCode applyWarSkill(Realm& realm, Uid lord, const AtlantisSkill& skill);
