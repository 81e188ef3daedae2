#include <gmock/gmock.h>

#include "app/game/viewClass.h"
#include "app/testClient.h"
#include "engine/dev/log.h"

/// What a screen lacks is named in the log: children of its layout, pictures, texts.
TEST(Screens, OpenByTheirNamesAloneAndLackNothing) {
    for (const char* language : {"ar", "en"}) {
        TestClient client(language);
        for (const std::string_view name : registeredScreens()) {
            SCOPED_TRACE(std::string(name) + " in " + language);
            engine::forgetLog();
            client.open(name);
            client.wait(0.6f);
            EXPECT_THAT(engine::recentLog(), testing::Not(testing::Contains(testing::HasSubstr("ERROR"))));
            client.command("login");
        }
    }
}
