/*
 * Gives the networking calls empty bodies: requests, downloads and connections do nothing and call
 * no handler, while hasPack() says yes to every name.
 */
#include "engine/net/net.h"

namespace engine {
struct TcpClient::State {};
void http(HttpRequest, OwnerId, Fn<const HttpReply&>) {}
void download(std::string, std::string, OwnerId, Fn<bool, const std::string&>) {}
bool hasPack(std::string_view) { return true; }
TcpClient::TcpClient() = default;
TcpClient::~TcpClient() = default;
void TcpClient::connect(std::string, int, TcpEvents, float) {}
void TcpClient::send(std::string_view) {}
void TcpClient::close() {}
}  // namespace engine
