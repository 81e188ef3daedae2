#include "app/MyApp.h"

#include <unistd.h>

#include <filesystem>

#include "app/common/i18n.h"
#include "app/common/panelManager.h"
#include "app/game/mainScene.h"
#include "engine/layout/layout.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "state/ctrl.h"

namespace {
/// A folder that is removed when the process ends.
class OwnFolder {
public:
    OwnFolder() {
        std::string pattern = std::filesystem::temp_directory_path() / "client-XXXXXX";
        if (mkdtemp(pattern.data())) path_ = pattern;
    }
    ~OwnFolder() {
        std::error_code none;
        if (!path_.empty()) std::filesystem::remove_all(path_, none);
    }
    const std::string& path() const { return path_; }

private:
    std::string path_;
};
}  // namespace

void MyApp::start(const ClientStart& start) {
    static std::optional<OwnFolder> own;
    if (start.playerFolder.empty()) own.emplace();
    engine::setPlayerFolder(start.playerFolder.empty() ? own->path() : start.playerFolder);
    engine::start(start.engine);
    engine::setTextLookup([](std::string_view key) { return i18n(key); });
    Realm::running().start(start.realm);
    login(start.account);
}

void MyApp::login(std::string_view account) {
    VeskDRemoveAllPanelFromManager();
    VesDRemoveAllMessage();
    forgetControllers();
    Realm::running().login(account);
    engine::setScopeId(engine::Scope::Account, std::string(account));
    engine::setScopeId(engine::Scope::Player, std::to_string(Realm::running().uid()));
    MainScene::enter();
    engine::step();  // the scene stands from here on
}
