#include "engine/realtime_peer.h"

#include <enet/enet.h>
#include <fcntl.h>

#include <atomic>
#include <charconv>
#include <thread>
#include <utility>

namespace {
constexpr std::size_t mostConnections = 1000;   // that a server accepts at the same time
constexpr std::size_t longestMessage = 1 << 16; // bytes
// In milliseconds: a connection counts as lost once the other end hasn't answered for a time between these two.
constexpr int shortestSilence = 2000, longestSilence = 5000;

struct CloseHost {
    void operator()(ENetHost* host) const { enet_host_destroy(host); }
};
using Host = std::unique_ptr<ENetHost, CloseHost>;

Host CreateHost(const ENetAddress* address, std::size_t peers)
{
    static const bool isReady = enet_initialize() == 0;
    Host host(isReady ? enet_host_create(address, peers, 1, 0, 0) : nullptr);
    if (!host) return host;
    host->maximumPacketSize = longestMessage;
    host->maximumWaitingData = 2 * longestMessage;
    fcntl(host->socket, F_SETFD, FD_CLOEXEC); // the game mustn't keep the socket open when it restarts
    return host;
}

// Returns a number for the name of an application. A server only accepts clients with the same number.
enet_uint32 ApplicationCode(const std::string& application)
{
    ENetBuffer buffer{const_cast<char*>(application.data()), application.size()};
    return enet_crc32(&buffer, 1);
}

void SendTo(ENetPeer* peer, const RealtimeMessage& message, enet_uint32 flags)
{
    const std::string bytes = message.ToBytes();
    ENetPacket* packet = enet_packet_create(bytes.data(), bytes.size(), flags);
    if (packet && enet_peer_send(peer, 0, packet) < 0) enet_packet_destroy(packet);
}

std::optional<RealtimeMessage> Take(const ENetEvent& event)
{
    const std::string_view bytes(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
    auto message = RealtimeMessage::FromBytes(bytes);
    enet_packet_destroy(event.packet);
    return message;
}

// The search for the IP address of a server. It can take seconds, so it runs in its own thread, which may outlive the
// peer.
struct Lookup {
    ENetAddress address{};
    std::atomic<bool> isDone = false, isFound = false;
};

std::shared_ptr<Lookup> LookUp(const std::string& place)
{
    auto lookup = std::make_shared<Lookup>();
    const std::size_t colon = place.rfind(':');
    const std::string host = place.substr(0, colon);
    if (colon != std::string::npos)
        std::from_chars(place.data() + colon + 1, place.data() + place.size(), lookup->address.port);
    if (enet_address_set_host_ip(&lookup->address, host.c_str()) == 0) {
        lookup->isFound = lookup->isDone = true;
        return lookup;
    }
    std::thread([lookup, host] {
        lookup->isFound = enet_address_set_host(&lookup->address, host.c_str()) == 0;
        lookup->isDone = true;
    }).detach();
    return lookup;
}
}

// --- the client

struct RealtimePeer::State {
    Listener& listener;
    Host host = nullptr;
    ENetPeer* server = nullptr;               // `nullptr` without a connection
    std::shared_ptr<Lookup> lookup = nullptr; // `nullptr` unless an address is being looked up
    enet_uint32 applicationCode = 0;

    void Begin()
    {
        const auto found = std::exchange(lookup, nullptr);
        // Each connection has its own socket: late answers to an earlier connection would end the new one.
        host = CreateHost(nullptr, 1);
        if (host && found->isFound) server = enet_host_connect(host.get(), &found->address, 1, applicationCode);
        if (!server) return listener.OnStatusChanged(Disconnected);
        enet_peer_timeout(server, 0, shortestSilence, longestSilence);
    }
};

RealtimePeer::RealtimePeer(Listener& listener) : state(std::make_unique<State>(State{listener})) {}

RealtimePeer::~RealtimePeer()
{
    if (state->server) enet_peer_disconnect_now(state->server, 0);
}

void RealtimePeer::Connect(const std::string& address, const std::string& application)
{
    if (state->server || state->lookup) return;
    state->applicationCode = ApplicationCode(application);
    state->lookup = LookUp(address);
}

void RealtimePeer::Serve()
{
    if (state->lookup && state->lookup->isDone) state->Begin();
    ENetEvent event;
    while (state->server && enet_host_service(state->host.get(), &event, 0) > 0) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            state->listener.OnStatusChanged(Connected);
        } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
            state->server = nullptr;
            state->listener.OnStatusChanged(Disconnected);
        } else if (const auto message = Take(event)) {
            state->listener.OnResponse(*message);
        }
    }
}

void RealtimePeer::Send(const RealtimeMessage& request)
{
    if (state->server) SendTo(state->server, request, 0);
}

void RealtimePeer::Disconnect()
{
    if (state->server) enet_peer_disconnect(state->server, 0);
}

// --- the server

struct RealtimeServer::State {
    Host host;
    enet_uint32 applicationCode = 0;

    // Returns the sender of a request, or `nullptr` if it has disconnected in the meantime.
    ENetPeer* Find(const Request& request) const
    {
        ENetPeer& peer = host->peers[request.peer];
        return peer.state == ENET_PEER_STATE_CONNECTED && peer.connectID == request.connection ? &peer : nullptr;
    }
};

RealtimeServer::RealtimeServer() : state(std::make_unique<State>()) {}

RealtimeServer::~RealtimeServer() = default;

bool RealtimeServer::Open(int port, const std::string& application, bool isPrivate)
{
    ENetAddress address{ENET_HOST_ANY, static_cast<enet_uint16>(port)};
    if (isPrivate) enet_address_set_host_ip(&address, "127.0.0.1");
    state->applicationCode = ApplicationCode(application);
    state->host = CreateHost(&address, mostConnections);
    return state->host != nullptr;
}

int RealtimeServer::Port() const
{
    return state->host ? state->host->address.port : 0;
}

std::vector<RealtimeServer::Request> RealtimeServer::Receive(int milliseconds)
{
    std::vector<Request> requests;
    if (!state->host) return requests;
    ENetEvent event;
    while (enet_host_service(state->host.get(), &event, milliseconds) > 0) {
        milliseconds = 0;
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            enet_peer_timeout(event.peer, 0, shortestSilence, longestSilence);
            if (event.data != state->applicationCode) enet_peer_disconnect(event.peer, 0);
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            if (auto message = Take(event))
                requests.push_back({std::move(*message), static_cast<std::size_t>(event.peer - state->host->peers),
                                    event.peer->connectID});
            else
                enet_peer_disconnect(event.peer, 0);
        }
    }
    return requests;
}

void RealtimeServer::Answer(const Request& request, const RealtimeMessage& answer)
{
    if (ENetPeer* peer = state->Find(request)) SendTo(peer, answer, ENET_PACKET_FLAG_RELIABLE);
}

void RealtimeServer::Refuse(const Request& request)
{
    if (ENetPeer* peer = state->Find(request)) enet_peer_disconnect(peer, 0);
}

void RealtimeServer::Flush()
{
    if (state->host) enet_host_flush(state->host.get());
}
