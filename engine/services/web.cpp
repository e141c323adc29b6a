/*
 * Sends web requests with libcurl on a worker thread and hands the results to the main thread.
 * Send only queues a Transfer and wakes the worker, which prepares it and drives it beside the
 * others through one multi handle; Finish then posts the answer and frees it. The threads share
 * the queue, under the mutex, the stop flag and the wakeup; a running transfer belongs to the
 * worker alone. Requests still unfinished when the object is destroyed get no answer.
 */
#include "engine/services/web.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cctype>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/maths.h"
#include "engine/core/world.h"

namespace engine {

namespace {

// All requests run side by side on one thread of their own.
class DesktopWeb final : public Web {
public:
    DesktopWeb() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        _worker = std::thread([this] { Work(); });
    }
    ~DesktopWeb() override {
        // The flag is set before the wakeup, or the worker could wake, see nothing and sleep
        // again. The join comes before the cleanup because the worker uses the multi handle until
        // it ends.
        _stop = true;
        curl_multi_wakeup(_multi);
        _worker.join();
        curl_multi_cleanup(_multi);
    }

    void Send(WebRequest request, std::function<void(const WebAnswer&)> answer) override {
        {
            const std::lock_guard lock(_mutex);
            _waiting.push_back(std::make_unique<Transfer>(std::move(request), std::move(answer)));
        }
        // A wakeup sent while the worker is busy still ends its next poll at once, so a request
        // queued just after TakeWaiting does not lie there for a minute.
        curl_multi_wakeup(_multi);
    }

private:
    static constexpr size_t LargestHeaders = 256 << 10;  // of all answers to one request, redirections included

    // Lives behind a unique_ptr because curl holds its raw address while the vectors grow and
    // move.
    struct Transfer {
        Transfer(WebRequest r, std::function<void(const WebAnswer&)> c) : request(std::move(r)), call(std::move(c)) {}
        WebRequest request;
        std::function<void(const WebAnswer&)> call;
        WebAnswer answer;
        size_t headerSize = 0;
        CURL* curl = nullptr;
    };

    void Work() {
        while (!_stop) {
            TakeWaiting();
            int running = 0;
            curl_multi_perform(_multi, &running);
            int left = 0;
            while (const CURLMsg* const message = curl_multi_info_read(_multi, &left)) {
                if (message->msg != CURLMSG_DONE) continue;
                Transfer* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                // The message dies when its handle is removed, so the result is passed by value
                // before Finish does that.
                Finish(*transfer, message->data.result);
            }
            curl_multi_poll(_multi, nullptr, 0, 60000, nullptr);
        }
        while (!_running.empty()) Forget(*_running.back());
    }

    void TakeWaiting() {
        std::vector<std::unique_ptr<Transfer>> starting;
        {
            const std::lock_guard lock(_mutex);
            starting.swap(_waiting);
        }
        for (std::unique_ptr<Transfer>& transfer : starting) {
            Prepare(*transfer);
            const bool isStarted = curl_multi_add_handle(_multi, transfer->curl) == CURLM_OK;
            // Goes in even if it did not start: Finish frees it by erasing it from here.
            _running.push_back(std::move(transfer));
            if (!isStarted) Finish(*_running.back(), CURLE_FAILED_INIT);
        }
    }

    static void Prepare(Transfer& transfer) {
        CURL* const curl = transfer.curl = curl_easy_init();
        curl_easy_setopt(curl, CURLOPT_URL, transfer.request.address.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        // Who asked for a safe connection is not sent on to one that anybody can listen to and change.
        const bool isPlain = curl_strnequal(transfer.request.address.c_str(), "http:", 5) != 0;
        // The comparison ignores case, so "HTTP:" is plain too. Any other address, even one
        // without a scheme, may be redirected to https only.
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, isPlain ? "http,https" : "https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(curl, CURLOPT_NOBODY, transfer.request.onlyHeaders ? 1L : 0L);
        const float timeout = Clamp(transfer.request.timeout, 0.001f, 3600.0f);  // 0 would mean for ever
        curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(timeout * 1000));
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // the program's end does not wait for a name server
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
        curl_easy_setopt(curl, CURLOPT_HEADERDATA, &transfer);
        curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
    }

    static size_t TakeBody(const char* data, size_t, size_t size, void* to) {
        Transfer& transfer = *static_cast<Transfer*>(to);
        // Exactly largestBody bytes still pass. Returning less than size makes curl fail the
        // transfer; what came before stays in the body, beside the failure.
        if (transfer.answer.body.size() + size > transfer.request.largestBody) return 0;  // ends it
        transfer.answer.body.append(data, size);
        return size;
    }

    static size_t TakeHeader(const char* data, size_t, size_t size, void* to) {
        Transfer& transfer = *static_cast<Transfer*>(to);
        transfer.headerSize += size;
        if (transfer.headerSize > LargestHeaders) return 0;  // ends it
        const std::string line(data, size);
        std::map<std::string, std::string>& headers = transfer.answer.headers;
        if (line.starts_with("HTTP/")) headers.clear();  // the answer after a redirection
        const size_t colon = line.find(':');
        if (colon == std::string::npos) return size;
        std::string name = line.substr(0, colon);
        std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
        const size_t begin = line.find_first_not_of(" \t", colon + 1);
        const size_t end = line.find_last_not_of(" \t\r\n");
        // For "Content-Type: text/html" begin is 14 and end 22, which gives 9 characters. With no
        // value, end falls on the colon, before begin. A repeated name keeps only its last value.
        headers[name] = begin <= end ? line.substr(begin, end - begin + 1) : "";
        return size;
    }

    void Finish(Transfer& transfer, CURLcode result) {
        long status = 0;
        curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &status);
        transfer.answer.status = static_cast<int>(status);
        // Set only when the transfer itself broke down: a 404 leaves it empty.
        if (result != CURLE_OK) transfer.answer.failure = curl_easy_strerror(result);
        // Call and answer move into the posted function, as Forget destroys the transfer right
        // after.
        PostToMainThread([call = std::move(transfer.call), answer = std::move(transfer.answer)] { call(answer); });
        Forget(transfer);
    }

    // Erasing destroys the transfer, so the reference is dead afterwards. Each call takes one
    // entry out of _running, which lets the loop at the end of Work finish.
    void Forget(Transfer& transfer) {
        curl_multi_remove_handle(_multi, transfer.curl);
        curl_easy_cleanup(transfer.curl);
        std::erase_if(_running, [&](const auto& each) { return each.get() == &transfer; });
    }

    CURLM* _multi;
    std::mutex _mutex;
    std::vector<std::unique_ptr<Transfer>> _waiting;
    std::vector<std::unique_ptr<Transfer>> _running;  // the worker's own
    std::atomic<bool> _stop = false;
    std::thread _worker;
};

}  // namespace

std::unique_ptr<Web> Web::ForDesktop() {
    return std::make_unique<DesktopWeb>();
}

}  // namespace engine
