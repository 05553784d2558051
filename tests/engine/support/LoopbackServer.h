/*
 * Runs a tiny server on a thread of its own, so that network code can be tested within one
 * process. The constructor opens the port and starts the thread, serve() takes a request, keeps it
 * and sends the answer, and the destructor ends the loop and waits for the thread.
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

// Answers the requests on a loopback port, one connection after the other; an empty answer keeps the
// connection silent.
class LoopbackServer {
public:
    explicit LoopbackServer(std::string answer) : LoopbackServer([answer] { return answer; }) {}
    // The function runs on the server's thread, once for each connection, so whatever it shares
    // with the test must allow for that.
    explicit LoopbackServer(std::function<std::string()> answer)
        : answer_(std::move(answer)), socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(socket_, 8);
        ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        // The port was left at 0, which lets the system choose a free one; getsockname has just
        // told which.
        port_ = ntohs(address.sin_port);
        // Starts last, when socket and port are ready.
        thread_ = std::thread([this] { serve(); });
    }
    ~LoopbackServer() {
        ::shutdown(socket_, SHUT_RDWR);
        // The shutdown makes the waiting accept fail, which ends serve(). The socket is closed
        // after the join, so the thread does not use a closed descriptor.
        thread_.join();
        ::close(socket_);
    }

    std::string url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    std::string lastRequest() const { return request_; }  // after its response has come

private:
    void serve() {
        int silent = -1;
        for (int client; (client = ::accept(socket_, nullptr, nullptr)) >= 0;) {
            char buffer[4096];
            const ssize_t size = ::recv(client, buffer, sizeof buffer, 0);
            request_.assign(buffer, size > 0 ? static_cast<std::size_t>(size) : 0);
            const std::string answer = answer_();
            if (answer.empty()) {
                // Left open until the loop ends, so the client waits instead of seeing the
                // connection close.
                silent = client;
                continue;
            }
            ::send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
            ::close(client);
        }
        if (silent >= 0) ::close(silent);
    }

    std::function<std::string()> answer_;
    std::string request_;
    int socket_, port_ = 0;
    std::thread thread_;
};
