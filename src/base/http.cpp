#include "base/http.h"

#include "engine/net/net.h"

static std::string trimmed(const std::string& text) {
    constexpr auto space = " \t\r\n\f\v";
    const size_t begin = text.find_first_not_of(space);
    return begin == std::string::npos ? "" : text.substr(begin, text.find_last_not_of(space) - begin + 1);
}

void VeskDHttpRequestText(engine::Fn<const std::string&> callBack, std::string url, HttpOptions options) {
    engine::HttpRequest request{.url = std::move(url), .method = std::move(options.method)};
    std::ranges::transform(request.method, request.method.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    if (request.method != "GET") {
        if (auto* form = std::get_if<HttpOptions::Form>(&options.postData)) request.form = std::move(*form);
        else request.body = std::move(std::get<std::string>(options.postData));
    }
    engine::http(std::move(request), engine::ownerKey("VeskDHttpRequest"),
                 [callBack, failed = options.errCallBack](const engine::HttpReply& reply) {
                     if (reply.ok()) callBack(trimmed(reply.body));
                     else failed(reply);
                 });
}

void VeskDHttpRequest(engine::Fn<const engine::Value&> callBack, std::string url, HttpOptions options) {
    VeskDHttpRequestText([callBack](const std::string& text) { callBack(engine::Value::parse(text).value_or(engine::Value{})); },
                         std::move(url), std::move(options));
}
