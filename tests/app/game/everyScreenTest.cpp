#include <gtest/gtest.h>

#include "app/common/panelManager.h"
#include "app/game/viewClass.h"
#include "app/testClient.h"
#include "engine/dev/log.h"

// Any screen can be opened by its name alone: it shows an example, and nothing about it is faulty.
TEST(EveryScreen, OpensWithAnExampleInBothReadingDirections) {
    for (const std::string language : {"ar", "en"}) {
        TestClient client(language);
        for (const std::string_view screen : registeredScreens()) {
            SCOPED_TRACE(language + " " + std::string(screen));
            const int errors = engine::errorsLogged();
            client.open(screen);
            client.frames(30);
            EXPECT_EQ(engine::errorsLogged(), errors) << engine::recentLog().back();
            VeskDRemoveAllPanelFromManager();
            client.frames(2);
        }
    }
}
