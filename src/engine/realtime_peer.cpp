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
constexpr std::size_t mostServed = 4000;   // at once
constexpr std::size_t mostOfAddress = 400; // of these: many players may share one
constexpr std::ptrdiff_t mostOfSocket = 4; // a player has one; a farewell that got lost doesn't keep him out
// What an address may send in a second. Each datagram counts one, a greeting and a question each ten more: a player who
// comes, asks and leaves takes 26.
constexpr int shareOfAddress = 25'000, weightOfWork = 10;
constexpr int receiveBuffer = 4 << 20;       // in bytes, as far as the system allows
constexpr std::size_t longestRequest = 4096; // in bytes
constexpr std::size_t longestAnswer = 1 << 16;
constexpr int longestVisit = 10'000;                         // milliseconds
constexpr int longestGreeting = 2000;                        // and farewell
constexpr int shortestSilence = 2000, longestSilence = 5000; // before a connection counts as lost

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
    fcntl(host->socket, F_SETFD, FD_CLOEXEC); // a restart of the game doesn't inherit it
    return host;
}

// What both ends must name alike.
enet_uint32 Mark(const std::string& application)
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

// To look a name up may take seconds, so it goes on beside the frames, and may outlive the peer.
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

// --- the one who asks

struct RealtimePeer::State {
    Listener& listener;
    Host host = nullptr;
    ENetPeer* server = nullptr; // none without a connection
    std::shared_ptr<Lookup> lookup = nullptr;
    enet_uint32 mark = 0;

    void Begin()
    {
        const auto found = std::exchange(lookup, nullptr);
        if (!host) host = CreateHost(nullptr, 1, longestAnswer);
        if (host && found->isFound) server = enet_host_connect(host.get(), &found->address, 1, mark);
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
    state->mark = Mark(application);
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

// --- the one who answers

// What each address has sent in this second. Whoever has used up his share isn't heard until the next one: the system
// drops what he sends, or it would push out of the socket's buffer what others send.
class Shares {
public:
    bool Take(enet_uint32 address, int amount)
    {
        int& sum = used[address];
        const bool wasWithin = sum <= shareOfAddress;
        sum += amount;
        if (wasWithin && sum > shareOfAddress) Silence(address);
        return sum <= shareOfAddress;
    }
    void Renew(ENetSocket ofServer)
    {
        socket = ofServer;
        if (std::exchange(second, enet_time_get() / 1000) == enet_time_get() / 1000) return;
        used.clear();
        if (!filter.empty()) setsockopt(socket, SOL_SOCKET, SO_DETACH_FILTER, &socket, sizeof socket);
        filter.clear();
    }

private:
    void Silence(enet_uint32 address)
    {
        constexpr std::size_t longestFilter = 2000;
        constexpr sock_filter readSender = BPF_STMT(BPF_LD | BPF_W | BPF_ABS, static_cast<__u32>(SKF_NET_OFF) + 12),
                              drop = BPF_STMT(BPF_RET | BPF_K, 0), hear = BPF_STMT(BPF_RET | BPF_K, 0xFFFFFFFF);
        if (filter.size() > longestFilter) return;
        if (filter.empty()) filter = {readSender, hear};
        filter.insert(filter.end() - 1, {BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, ntohl(address), 0, 1), drop});
        const sock_fprog program{static_cast<unsigned short>(filter.size()), filter.data()};
        setsockopt(socket, SOL_SOCKET, SO_ATTACH_FILTER, &program, sizeof program);
    }

    std::unordered_map<enet_uint32, int> used; // by address
    std::vector<sock_filter> filter;           // runs in the system, for each datagram
    ENetSocket socket = -1;
    enet_uint32 second = 0;
};

static Shares* shares = nullptr; // of the server that receives now

// Runs before ENet looks at what has arrived; 1 drops it.
static int DropCrowds(ENetHost* host, ENetEvent*)
{
    const auto* bytes = host->receivedData;
    const bool isGreeting =
        host->receivedDataLength >= 2 &&
        ((bytes[0] << 8 | bytes[1]) & ENET_PROTOCOL_MAXIMUM_PEER_ID) == ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (!shares->Take(host->receivedAddress.host, isGreeting ? 1 + weightOfWork : 1)) return 1;
    const auto isFromThere = [host](const ENetPeer& peer) {
        return peer.state != ENET_PEER_STATE_DISCONNECTED && peer.address.host == host->receivedAddress.host &&
               peer.address.port == host->receivedAddress.port;
    };
    return isGreeting && std::count_if(host->peers, host->peers + host->peerCount, isFromThere) >= mostOfSocket;
}

struct RealtimeServer::State {
    struct Visit {
        enet_uint32 connection = 0;
        ENetPeerState state = ENET_PEER_STATE_DISCONNECTED;
        Stopwatch since;
    };

    Host host;
    enet_uint32 mark = 0;
    std::vector<Visit> visits; // by the peer's place
    Shares shares;
    Stopwatch sinceRounds;

    // None when he has left since he asked.
    ENetPeer* Find(const Request& request) const
    {
        ENetPeer& peer = host->peers[request.peer];
        return peer.state == ENET_PEER_STATE_CONNECTED && peer.connectID == request.connection ? &peer : nullptr;
    }

    // Each connection is for a few questions: whoever keeps his place takes it from others.
    void SendLingerersAway()
    {
        if (sinceRounds.Milliseconds() < 500) return;
        sinceRounds.Restart();
        for (std::size_t i = 0; i < host->peerCount; ++i) {
            ENetPeer& peer = host->peers[i];
            Visit& visit = visits[i];
            if (visit.connection != peer.connectID || visit.state != peer.state)
                visit = {peer.connectID, peer.state, {}};
            else if (peer.state == ENET_PEER_STATE_CONNECTED && visit.since.Milliseconds() > longestVisit)
                enet_peer_disconnect(&peer, 0);
            else if (peer.state != ENET_PEER_STATE_CONNECTED && peer.state != ENET_PEER_STATE_DISCONNECTED &&
                     visit.since.Milliseconds() > longestGreeting)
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
    state->mark = Mark(application);
    state->host = CreateHost(&address, mostServed, longestRequest);
    state->visits.resize(mostServed);
    if (!state->host) return false;
    state->host->duplicatePeers = mostOfAddress;
    state->host->intercept = &DropCrowds;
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
    state->SendLingerersAway();
    shares = &state->shares;
    shares->Renew(state->host->socket);
    ENetEvent event;
    for (std::size_t events = 0; events < mostServed && enet_host_service(state->host.get(), &event, milliseconds) > 0;
         ++events) {
        milliseconds = 0;
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            enet_peer_timeout(event.peer, 0, shortestSilence, longestSilence);
            if (event.data != state->mark) enet_peer_disconnect(event.peer, 0);
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            auto message = Take(event);
            if (!shares->Take(event.peer->address.host, weightOfWork)) continue;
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
