/*
 * Fetches a replacement package, has it checked, and writes its files below the folder of its
 * kind. Failures of the network, the package and the disk all become one text, where empty means
 * success, so the reply ends in either a tip or the error window.
 */
#include "screens/developer/replaceSrc.h"

#include <fmt/format.h>

#include "base/constants/installation.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "screens/developer/replacementPackage.h"
#include "ui/panels/dialogs.h"

/// Why it isn't kept; empty when it is.
static std::string keep(std::string_view bytes, const std::string& kind) {
    // The contents are views into bytes, so they must be written while the reply is still alive.
    const ReplacementPackage package = readReplacementPackage(bytes, installationSetting("GAME_PACKAGE_KEY"));
    // A refused package has no files: the loop is skipped and its fault returned. The first file
    // that can't be written ends the loop and is named in the answer.
    for (const auto& [path, content] : package.files)
        if (!engine::writeFile(kind + "/" + path, content)) return "无法写入 " + path;
    return package.fault;
}

void capi_replaceSrc_requestNewTrunk(std::string url, std::string_view kind) {
    // The kind is copied into the callback, as the reply may come after the caller's text is gone.
    engine::http({.url = std::move(url)}, engine::ownerKey("replaceSrc"), [kind = std::string(kind)](const engine::HttpReply& reply) {
        // If the request failed without an error text, the status number is told instead.
        const std::string fault = reply.ok()            ? keep(reply.body, kind)
                                  : reply.error.empty() ? fmt::format("下载失败：{}", reply.status)
                                                        : "下载失败：" + reply.error;
        if (fault.empty()) VeskDShowMsgTip("下载成功，重启后生效");  // fetched, and shown after a restart
        else lpi_replaceSrc_popErrorMsgBox(fault);
    });
}

void lpi_replaceSrc_popErrorMsgBox(const std::string& text) { VeskDShowFixWindow("hot update", {text}); }
