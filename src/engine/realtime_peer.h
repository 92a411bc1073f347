// Quick connections over UDP: a peer asks a server. Both do their work, and tell what has happened, only inside of the
// calls below; nothing waits for the network.
#pragma once

#include "engine/realtime_message.h"

#include <memory>
#include <string>
#include <vector>

class RealtimePeer {
public:
    enum Status { Connected = 1024, Disconnected = 1025 };

    class Listener {
    public:
        virtual ~Listener() = default;
        virtual void OnStatusChanged(int status) = 0;
        virtual void OnResponse(const RealtimeMessage& response) = 0;
    };

    explicit RealtimePeer(Listener& listener);
    ~RealtimePeer();

    // To "host:port". The server must be of the same application. Whether it succeeds or not, a status tells: at the
    // latest after a few seconds. Not while another connection stands or is made.
    void Connect(const std::string& address, const std::string& application);
    // Call it in each frame.
    void Serve();
    // May get lost on its way.
    void Send(const RealtimeMessage& request);
    void Disconnect();

private:
    struct State;
    std::unique_ptr<State> state;
};

class RealtimeServer {
public:
    struct Request {
        RealtimeMessage message;
        std::size_t peer;         // by its place
        std::uint32_t connection; // which the place may have lost by now
        std::uint32_t address;    // of one player, or of all behind it
    };

    RealtimeServer();
    ~RealtimeServer();

    // Port 0 takes any that is free. False when it can't be had. A private one is reached from this machine alone.
    bool Open(int port, const std::string& application, bool isPrivate);
    int Port() const;
    // What has arrived since the last call; waits for the first so many milliseconds. Whoever sends what is no
    // message, or stays long, is sent away. One address gets a tenth of the places, and isn't heard for the rest of a
    // second in which it has sent too much.
    std::vector<Request> Receive(int milliseconds = 0);
    void Answer(const Request& request, const RealtimeMessage& answer);
    // Ends the connection of who asked what makes no sense, so that he doesn't wait.
    void Refuse(const Request& request);
    // Sends the answers now instead of with the next call.
    void Flush();

private:
    struct State;
    std::unique_ptr<State> state;
};
