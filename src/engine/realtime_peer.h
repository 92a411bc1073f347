// Connections over UDP, on which a RealtimePeer sends requests to a RealtimeServer. Both process network traffic only
// while one of their functions runs. Only RealtimeServer::Receive can wait for the network.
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

    // Starts to connect to "host:port". OnStatusChanged reports the result, usually within a few seconds. A server
    // closes the connection if its own `application` differs. Does nothing if there already is a connection.
    void Connect(const std::string& address, const std::string& application);
    // Processes what has arrived and calls the listener. Must be called in each frame.
    void Serve();
    // Sends a request, which may get lost on the way.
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
        std::size_t peer;         // index of the connection
        std::uint32_t connection; // its ID, since another connection may get the same index later
    };

    RealtimeServer();
    ~RealtimeServer();

    // Opens this port, or any free one if `port` is 0. Returns false if that fails. With `isPrivate`, only programs on
    // the same machine can connect.
    bool Open(int port, const std::string& application, bool isPrivate);
    int Port() const;
    // Returns the requests that have arrived since the last call. If nothing has arrived, first waits up to this many
    // milliseconds. Closes connections that send invalid messages.
    std::vector<Request> Receive(int milliseconds = 0);
    void Answer(const Request& request, const RealtimeMessage& answer);
    // Closes the sender's connection instead of answering, so that the sender doesn't wait.
    void Refuse(const Request& request);
    // Sends all answers immediately instead of during the next Receive().
    void Flush();

private:
    struct State;
    std::unique_ptr<State> state;
};
