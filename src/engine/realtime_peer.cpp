#include "engine/realtime_peer.h"

#include "engine/game_time.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <fcntl.h>
#include <linux/filter.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <charconv>
#include <thread>
#include <unordered_map>
#include <utility>

namespace {
// The most connections that a server accepts at the same time: in total, from one IP address, and from one port of an
// address.
constexpr std::size_t mostConnections = 4000;
constexpr std::size_t mostOfAddress = 400; // several players may share an address
constexpr std::ptrdiff_t mostOfPort = 4;   // a player needs one, but their earlier connections may still be open
// How much an address may send in a second. Each datagram counts 1. One that opens a connection or brings a request
// counts 10 more. A player who connects, sends one request and disconnects uses 26: 6 datagrams, and 10 each for the
// connection and the request.
constexpr int mostTraffic = 25'000, weightOfWork = 10;
constexpr int receiveBuffer = 4 << 20;                                // bytes; the system may allow less
constexpr std::size_t longestRequest = 4096, longestAnswer = 1 << 16; // bytes
// In milliseconds: how long a connection may last, and how long opening or closing it may take.
constexpr int longestConnection = 10'000, longestHandshake = 2000;
// In milliseconds: a connection counts as lost once the other end hasn't answered for a time between these two.
constexpr int shortestSilence = 2000, longestSilence = 5000;

struct CloseHost {
    void operator()(ENetHost* host) const { enet_host_destroy(host); }
};
using Host = std::unique_ptr<ENetHost, CloseHost>;

Host CreateHost(const ENetAddress* address, std::size_t peers, std::size_t longestMessage)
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
        host = CreateHost(nullptr, 1, longestAnswer);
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

// Limits how much each address can send in a second. When an address exceeds the limit, the operating system drops its
// datagrams for the rest of that second. Otherwise they would fill the socket's buffer, and datagrams from other
// addresses would be lost.
class TrafficLimit {
public:
    // Adds `amount` to the traffic of an address. Returns whether that is still within the limit.
    bool Allows(enet_uint32 address, int amount)
    {
        int& sum = used[address];
        const bool wasWithin = sum <= mostTraffic;
        sum += amount;
        if (wasWithin && sum > mostTraffic) Block(address);
        return sum <= mostTraffic;
    }
    // Must be called often: forgets all traffic when a new second has begun.
    void Update(ENetSocket ofServer)
    {
        socket = ofServer;
        if (std::exchange(second, enet_time_get() / 1000) == enet_time_get() / 1000) return;
        used.clear();
        if (!filter.empty()) setsockopt(socket, SOL_SOCKET, SO_DETACH_FILTER, &socket, sizeof socket);
        filter.clear();
    }

private:
    void Block(enet_uint32 address)
    {
        constexpr std::size_t longestFilter = 2000;
        constexpr sock_filter readSender = BPF_STMT(BPF_LD | BPF_W | BPF_ABS, static_cast<__u32>(SKF_NET_OFF) + 12),
                              drop = BPF_STMT(BPF_RET | BPF_K, 0), accept = BPF_STMT(BPF_RET | BPF_K, 0xFFFFFFFF);
        if (filter.size() > longestFilter) return;
        if (filter.empty()) filter = {readSender, accept};
        filter.insert(filter.end() - 1, {BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, ntohl(address), 0, 1), drop});
        const sock_fprog program{static_cast<unsigned short>(filter.size()), filter.data()};
        setsockopt(socket, SOL_SOCKET, SO_ATTACH_FILTER, &program, sizeof program);
    }

    std::unordered_map<enet_uint32, int> used; // traffic of each address in this second
    std::vector<sock_filter> filter;           // a program that the kernel runs for each datagram
    ENetSocket socket = -1;
    enet_uint32 second = 0;
};

static TrafficLimit* trafficLimit = nullptr; // the limit of the server whose Receive() is running

// Called for each datagram before ENet processes it. Returns 1 to drop the datagram: if its address has sent too much,
// or if it would open one connection too many from the same port.
static int DropExcess(ENetHost* host, ENetEvent*)
{
    const auto* bytes = host->receivedData;
    const bool isNewConnection =
        host->receivedDataLength >= 2 &&
        ((bytes[0] << 8 | bytes[1]) & ENET_PROTOCOL_MAXIMUM_PEER_ID) == ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (!trafficLimit->Allows(host->receivedAddress.host, isNewConnection ? 1 + weightOfWork : 1)) return 1;
    const auto isFromThere = [host](const ENetPeer& peer) {
        return peer.state != ENET_PEER_STATE_DISCONNECTED && peer.address.host == host->receivedAddress.host &&
               peer.address.port == host->receivedAddress.port;
    };
    return isNewConnection && std::count_if(host->peers, host->peers + host->peerCount, isFromThere) >= mostOfPort;
}

struct RealtimeServer::State {
    struct Connection {
        enet_uint32 id = 0;
        ENetPeerState state = ENET_PEER_STATE_DISCONNECTED;
        Stopwatch since; // started when `state` was first seen
    };

    Host host;
    enet_uint32 applicationCode = 0;
    std::vector<Connection> connections; // in the order of host->peers
    TrafficLimit trafficLimit;
    Stopwatch sinceCheck;

    // Returns the sender of a request, or `nullptr` if it has disconnected in the meantime.
    ENetPeer* Find(const Request& request) const
    {
        ENetPeer& peer = host->peers[request.peer];
        return peer.state == ENET_PEER_STATE_CONNECTED && peer.connectID == request.connection ? &peer : nullptr;
    }

    // Closes connections that last too long, because their number is limited. Players need one only for a few requests.
    void CloseLongConnections()
    {
        if (sinceCheck.Milliseconds() < 500) return;
        sinceCheck.Restart();
        for (std::size_t i = 0; i < host->peerCount; ++i) {
            ENetPeer& peer = host->peers[i];
            Connection& connection = connections[i];
            if (connection.id != peer.connectID || connection.state != peer.state)
                connection = {peer.connectID, peer.state, {}};
            else if (peer.state == ENET_PEER_STATE_CONNECTED && connection.since.Milliseconds() > longestConnection)
                enet_peer_disconnect(&peer, 0);
            else if (peer.state != ENET_PEER_STATE_CONNECTED && peer.state != ENET_PEER_STATE_DISCONNECTED &&
                     connection.since.Milliseconds() > longestHandshake)
                enet_peer_reset(&peer);
        }
    }
};

RealtimeServer::RealtimeServer() : state(std::make_unique<State>()) {}

RealtimeServer::~RealtimeServer() = default;

bool RealtimeServer::Open(int port, const std::string& application, bool isPrivate)
{
    ENetAddress address{ENET_HOST_ANY, static_cast<enet_uint16>(port)};
    if (isPrivate) enet_address_set_host_ip(&address, "127.0.0.1");
    state->applicationCode = ApplicationCode(application);
    state->host = CreateHost(&address, mostConnections, longestRequest);
    state->connections.resize(mostConnections);
    if (!state->host) return false;
    state->host->duplicatePeers = mostOfAddress;
    state->host->intercept = &DropExcess;
    enet_socket_set_option(state->host->socket, ENET_SOCKOPT_RCVBUF, receiveBuffer);
    return true;
}

int RealtimeServer::Port() const
{
    return state->host ? state->host->address.port : 0;
}

std::vector<RealtimeServer::Request> RealtimeServer::Receive(int milliseconds)
{
    std::vector<Request> requests;
    if (!state->host) return requests;
    state->CloseLongConnections();
    trafficLimit = &state->trafficLimit;
    trafficLimit->Update(state->host->socket);
    ENetEvent event;
    for (std::size_t events = 0;
         events < mostConnections && enet_host_service(state->host.get(), &event, milliseconds) > 0; ++events) {
        milliseconds = 0;
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            enet_peer_timeout(event.peer, 0, shortestSilence, longestSilence);
            if (event.data != state->applicationCode) enet_peer_disconnect(event.peer, 0);
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            auto message = Take(event);
            if (!trafficLimit->Allows(event.peer->address.host, weightOfWork)) continue;
            if (message)
                requests.push_back({std::move(*message), static_cast<std::size_t>(event.peer - state->host->peers),
                                    event.peer->connectID, event.peer->address.host});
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
