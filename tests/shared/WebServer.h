/*
 * Answers HTTP requests over a loopback socket from a thread of its own, one connection after
 * another. The constructor returns with the address ready for clients; the destructor ends the
 * thread.
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <optional>
#include <string>
#include <thread>

namespace platform {

// An HTTP server on this machine for the length of a test: it hands each request (head and body) to `answer`
// and sends back what that returns, whole. A client that leaves before it has asked gets no answer.
class WebServer {
public:
    // The function runs on the server's thread, so state it shares with the test needs a lock.
    explicit WebServer(std::function<std::string(const std::string& request)> answer)
        : answer_(std::move(answer)) {
        socket_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        // The port is still 0 here, so the system picks a free one, and getsockname reads it back
        // for the address.
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        listen(socket_, 16);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        // Comes last, since the thread uses the socket and the function at once.
        thread_ = std::thread([this] { Serve(); });
    }
    ~WebServer() {
        // Wakes the thread from accept, which then fails and ends its loop. The socket is closed
        // after the join, so that its number can't be reused while the thread still waits on it.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    // Each line in `head` must bring its own line break, as the empty line that ends the head
    // follows directly.
    static std::string Reply(const std::string& body, const std::string& status = "200 OK",
                             const std::string& head = "") {
        return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
               "\r\nConnection: close\r\n" + head + "\r\n" + body;
    }

    std::string url;

private:
    static std::optional<std::string> Read(int connection) {
        std::string request;
        // Unknown until the head is complete, so the loop reads on until then.
        size_t whole = std::string::npos;
        char buffer[4096];
        while (request.size() < whole) {
            ssize_t count = recv(connection, buffer, sizeof buffer, 0);
            if (count <= 0) {
                return std::nullopt;
            }
            request.append(buffer, size_t(count));
            if (size_t head = request.find("\r\n\r\n"); head != request.npos && whole == std::string::npos) {
                size_t length = request.find("Content-Length: ");
                // With the head's end at 50 and a length of 10, the whole is 64 bytes. Without a
                // length before that end, there is no body.
                whole = head + 4 + (length < head ? std::stoul(request.substr(length + 16)) : 0);
            }
        }
        return request;
    }

    void Serve() {
        for (int connection; (connection = accept(socket_, nullptr, nullptr)) >= 0;) {
            if (const std::optional<std::string> request = Read(connection)) {
                const std::string reply = answer_(*request);
                // Without the flag, a client that has already left could end the whole process by
                // SIGPIPE.
                send(connection, reply.data(), reply.size(), MSG_NOSIGNAL);
            }
            close(connection);
        }
    }

    std::function<std::string(const std::string&)> answer_;
    int socket_;
    std::thread thread_;
};

} // namespace platform
