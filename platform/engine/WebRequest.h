#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

struct WebTransfer;

// One request, under way from its making on threads of the platform's own. It checks certificates, and ends
// with an error at its time-out. A redirection gets the same request with its body, but none leads from https
// to http, or off both. Letting go of it cancels it.
class WebRequest {
public:
    static std::unique_ptr<WebRequest> Get(std::string_view url, double timeoutSeconds = 60);
    static std::unique_ptr<WebRequest> Post(std::string_view url, std::span<const uint8_t> body,
                                            double timeoutSeconds = 60);
    static std::unique_ptr<WebRequest> PostForm(std::string_view url,
                                                std::span<const std::pair<std::string, std::string>> fields,
                                                double timeoutSeconds = 60);
    ~WebRequest();

    bool IsDone() const;
    // After it is done: empty when the request went well; an answer of 400 and above is an error that begins
    // with its number ("404 Not Found").
    const std::string& Error() const;
    const std::vector<uint8_t>& Reply() const;

private:
    explicit WebRequest(std::shared_ptr<WebTransfer> transfer);
    std::shared_ptr<WebTransfer> transfer_;
};

} // namespace platform
