/*
 * Empties the caches of layouts, pictures and heads when the phone asks for it.
 */
#include "ui/phone/memoryWarning.h"

#include "engine/layout/layout.h"
#include "engine/loop/memory.h"
#include "engine/phone/phone.h"
#include "engine/texture/texture.h"
#include "ui/nodes/heads.h"

void AppDidReceiveMemoryWarning() {
    engine::forgetLayouts();
    engine::forgetPictures();
    VeskDCleanHeadManager();
    // Comes last, to hand back what the calls above have freed.
    engine::returnFreedMemory();
}

static const bool listensToPhone = [] {
    engine::onPhone("AppDidReceiveMemoryWarning", [](const std::string&) { AppDidReceiveMemoryWarning(); });
    return true;
}();
