/*
 * Runs web requests through one curl multi handle, a little in each frame, instead of waiting for
 * an answer. Http::begin hands a transfer to curl, and Http::move drives all transfers and
 * collects the results. Received bytes come back through takePiece to the transfer's take, which
 * gathers a text or writes a file. Once curl or the timer has set `over`, move takes the transfer
 * out and calls finish, which reports to the caller.
 */
#include "engine/Http.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Patience.h"
#include "engine/Safely.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <curl/curl.h>

#include <algorithm>
#include <fstream>
#include <utility>

namespace engine {

namespace {

// In seconds: for a text since its beginning, for a file since its last piece.
constexpr int timeout = 30;
constexpr std::size_t longestText = 16 << 20;

// libcurl resolves localhost itself, so no name server can redirect it.
bool isOnThisMachine(const std::string& address)
{
	const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
	char* host = nullptr;
	// An address that can't be parsed counts as foreign, so getSecurely insists on https for it.
	if (curl_url_set(parts.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK ||
	    curl_url_get(parts.get(), CURLUPART_HOST, &host, 0) != CURLUE_OK) {
		return false;
	}
	const std::unique_ptr<char, decltype(&curl_free)> owned(host, curl_free);
	constexpr std::string_view names[] = {"localhost", "127.0.0.1", "[::1]"};
	return std::ranges::find(names, std::string_view(host)) != std::end(names);
}

} // namespace

class HttpTransfer {
public:
	HttpTransfer(const std::string& address, Life owner);
	virtual ~HttpTransfer();

	// Returning false aborts the transfer.
	virtual bool take(std::string_view piece) = 0;
	virtual void finish() = 0;

	int status() const;

	CURL* const easy;
	CURLM* transport = nullptr;
	const Life owner;
	Patience patience;
	int seconds = 0;
	bool over = false;
	bool done = false;
};

namespace {

// curl's item size is 1, so the length alone is the number of bytes. The error value makes curl
// abort, and `done` stays false.
std::size_t takePiece(const char* bytes, std::size_t, std::size_t length, void* transfer)
{
	auto& receiver = *static_cast<HttpTransfer*>(transfer);
	receiver.patience.renew();
	return receiver.take({bytes, length}) ? length : CURL_WRITEFUNC_ERROR;
}

class TextTransfer final : public HttpTransfer {
public:
	TextTransfer(const std::string& address, Http::Answer answer, Life owner)
	    : HttpTransfer(address, std::move(owner)), answer(std::move(answer))
	{
	}

	bool take(std::string_view piece) override
	{
		body += piece;
		return body.size() <= longestText;
	}

	// A body cut short by a failure is withheld, but its status is passed on.
	void finish() override { answer(done, status(), done ? body : ""); }

private:
	Http::Answer answer;
	std::string body;
};

class FileTransfer final : public HttpTransfer {
public:
	FileTransfer(const std::string& address, std::filesystem::path file, std::uint64_t size,
	             std::function<void(bool done)> finished, Life owner)
	    : HttpTransfer(address, std::move(owner)), file(std::move(file)), size(size), finished(std::move(finished))
	{
		std::error_code missing;
		const std::uintmax_t there = std::filesystem::file_size(this->file, missing);
		// With 400 of 1000 bytes there, this asks for the range "400-". A file that is empty,
		// complete or too long is fetched from the start.
		if (!missing && there > 0 && there < size) {
			kept = there;
			curl_easy_setopt(easy, CURLOPT_RANGE, (std::to_string(kept) + "-").c_str());
		}
		// Makes curl fail at a status from 400 on, so that no error page ends up in the file.
		curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);
	}

	bool take(std::string_view piece) override
	{
		// Large files may take longer than the timeout, as long as data keeps coming.
		seconds = 0;
		open();
		out.write(piece.data(), static_cast<std::streamsize>(piece.size()));
		kept += piece.size();
		return out && kept <= size;
	}

	void finish() override
	{
		// take never runs for an empty answer, so the file is opened here.
		if (done) {
			open();
		}
		// Closing writes what is still buffered; only afterwards does `out` tell whether
		// everything could be written.
		out.close();
		finished(done && out && kept == size);
	}

private:
	// The first data shows whether the server resumes the download or starts from the beginning.
	void open()
	{
		if (!out.is_open()) {
			constexpr int partialContent = 206;
			// Status 206 means that the rest follows and is appended; with any other, such as 200,
			// the data starts at byte 0 and the old part is discarded.
			kept = status() == partialContent ? kept : 0;
			out.open(file, std::ios::binary | (kept > 0 ? std::ios::app : std::ios::trunc));
		}
	}

	const std::filesystem::path file;
	const std::uint64_t size;
	const std::function<void(bool done)> finished;
	std::ofstream out;
	std::uint64_t kept = 0;
};

} // namespace

HttpTransfer::HttpTransfer(const std::string& address, Life owner) : easy(curl_easy_init()), owner(std::move(owner))
{
	curl_easy_setopt(easy, CURLOPT_URL, address.c_str());
	curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
	curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
	curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, takePiece);
	curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
	curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
	curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
	// Don't wait for a name lookup that hangs when the transfer is deleted.
	curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
}

HttpTransfer::~HttpTransfer()
{
	if (transport) {
		curl_multi_remove_handle(transport, easy);
	}
	curl_easy_cleanup(easy);
}

int HttpTransfer::status() const
{
	long code = 0;
	curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &code);
	return static_cast<int>(code);
}

Http::Http() : transport(curl_multi_init())
{
	Engine::current()->pollInEveryFrame([this] { return move(); });
	scheduler().every(1, [this] {
		for (const auto& transfer : transfers) {
			transfer->over = ++transfer->seconds >= timeout;
		}
	});
}

Http::~Http()
{
	// The transfers remove themselves from the multi handle, so they must go while it still
	// exists.
	transfers.clear();
	curl_multi_cleanup(transport);
}

void Http::get(const std::string& address, Answer answer, Life owner)
{
	begin(std::make_unique<TextTransfer>(address, std::move(answer), std::move(owner)));
}

void Http::getSecurely(const std::string& address, Answer answer, Life owner)
{
	auto transfer = std::make_unique<TextTransfer>(address, std::move(answer), std::move(owner));
	// Replaces the constructor's choice. Even a server on this machine may only redirect to https.
	curl_easy_setopt(transfer->easy, CURLOPT_PROTOCOLS_STR, isOnThisMachine(address) ? "http,https" : "https");
	curl_easy_setopt(transfer->easy, CURLOPT_REDIR_PROTOCOLS_STR, "https");
	begin(std::move(transfer));
}

void Http::download(const std::string& address, const std::filesystem::path& file, std::uint64_t size,
                    std::function<void(bool done)> finished, Life owner)
{
	begin(std::make_unique<FileTransfer>(address, file, size, std::move(finished), std::move(owner)));
}

void Http::begin(std::unique_ptr<HttpTransfer> transfer)
{
	transfer->transport = transport;
	curl_multi_add_handle(transport, transfer->easy);
	transfers.push_back(std::move(transfer));
}

bool Http::move()
{
	takeOut(transfers, [](const auto& transfer) { return !transfer->owner; });
	if (transfers.empty()) {
		return false;
	}
	int running = 0;
	curl_multi_perform(transport, &running);
	int left = 0;
	// Only marks the finished ones, because removing a handle makes curl's message invalid.
	while (const CURLMsg* message = curl_multi_info_read(transport, &left)) {
		HttpTransfer* transfer = nullptr;
		curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
		transfer->over = true;
		transfer->done = message->data.result == CURLE_OK;
		if (message->data.result == CURLE_UNSUPPORTED_PROTOCOL) {
			log("refused an address with a protocol that is not allowed");
		}
	}
	// The finished transfers leave the list first, so that a callback can begin a new one without
	// disturbing this loop.
	for (const auto& transfer : takeOut(transfers, [](const auto& each) { return each->over; })) {
		// A callback earlier in this loop may have ended this owner.
		if (transfer->owner) {
			safely([&] { transfer->finish(); });
		}
	}
	return std::ranges::any_of(transfers, [](const auto& transfer) { return transfer->patience.lasts(); });
}

Http& http()
{
	return single<Http>();
}

std::string addressPart(std::string_view text)
{
	// For length 0 curl would look for a terminating zero, which a string_view need not have.
	if (text.empty()) {
		return {};
	}
	const int length = static_cast<int>(text.size());
	const std::unique_ptr<char, decltype(&curl_free)> part(curl_easy_escape(nullptr, text.data(), length), curl_free);
	return part ? part.get() : "";
}

} // namespace engine
