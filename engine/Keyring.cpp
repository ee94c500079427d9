#include "engine/Keyring.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <libsecret/secret.h>

#include <chrono>
#include <future>

namespace engine {

namespace {

using namespace std::chrono_literals;

// The folder with the client's settings tells several installations apart.
const SecretSchema schema = {
    "engine.Keyring",
    SECRET_SCHEMA_NONE,
    {{"folder", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"name", SECRET_SCHEMA_ATTRIBUTE_STRING}, {nullptr, {}}}};

} // namespace

// Calls the secret service from other threads, because it can be slow or ask the player to unlock it. Changes are
// written one after another, so that the latest one wins.
class Keyring::Service {
public:
	explicit Service(std::string folder) : folder(std::move(folder)), cancelled(g_cancellable_new())
	{
		finding = std::async(std::launch::async, [this] { return find(); });
	}

	~Service()
	{
		if (saving.valid()) {
			saving.wait_for(patience);
		}
		g_cancellable_cancel(cancelled);
		finding = {};
		saving = {};
		g_object_unref(cancelled);
	}

	// Returns the stored passwords once and nothing afterwards. The first call waits a moment for them.
	Secrets found()
	{
		if (!finding.valid()) {
			return {};
		}
		if (finding.wait_for(patience) != std::future_status::ready) {
			patience = 0ms;
			return {};
		}
		auto [secrets, trouble] = finding.get();
		if (!trouble.empty()) {
			log("passwords are remembered for this run only: " + trouble);
		}
		return secrets;
	}

	void save(const std::string& name, const std::string& text)
	{
		saving = std::async(std::launch::async, [this, name, text, earlier = std::move(saving)] {
			if (earlier.valid()) {
				earlier.wait();
			}
			if (text.empty()) {
				secret_password_clear_sync(&schema, cancelled, nullptr, "folder", folder.c_str(), "name", name.c_str(),
				                           nullptr);
			} else {
				secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, name.c_str(), text.c_str(), cancelled,
				                           nullptr, "folder", folder.c_str(), "name", name.c_str(), nullptr);
			}
		});
	}

private:
	struct Found {
		Secrets secrets;
		std::string trouble;
	};

	Found find() const
	{
		Found found;
		g_autoptr(GError) error = nullptr;
		// Without a session bus the search below would report the error twice.
		g_autoptr(GDBusConnection) bus = g_bus_get_sync(G_BUS_TYPE_SESSION, cancelled, &error);
		if (!bus) {
			found.trouble = error->message;
			return found;
		}
		constexpr auto all = static_cast<SecretSearchFlags>(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK);
		GList* const items =
		    secret_password_search_sync(&schema, all, cancelled, &error, "folder", folder.c_str(), nullptr);
		for (const GList* item = items; item; item = item->next) {
			auto* const kept = static_cast<SecretRetrievable*>(item->data);
			g_autoptr(GHashTable) attributes = secret_retrievable_get_attributes(kept);
			const auto* const name = static_cast<const char*>(g_hash_table_lookup(attributes, "name"));
			SecretValue* const value = secret_retrievable_retrieve_secret_sync(kept, cancelled, nullptr);
			const char* const text = value ? secret_value_get_text(value) : nullptr;
			if (name && text) {
				found.secrets.emplace(name, text);
			}
			if (value) {
				secret_value_unref(value);
			}
		}
		g_list_free_full(items, g_object_unref);
		if (error) {
			found.trouble = error->message;
		}
		return found;
	}

	const std::string folder;
	GCancellable* const cancelled;
	// How long to wait for the service. Zero after it was too slow once.
	std::chrono::milliseconds patience = 1s;
	std::future<Found> finding;
	std::future<void> saving;
};

Keyring::Keyring()
{
	if (Engine::current()->settings.realTime && !files().writablePath().empty()) {
		service = std::make_unique<Service>(files().writablePath().string());
	}
}

Keyring::~Keyring() = default;

void Keyring::takeFound()
{
	if (service) {
		// Keeps passwords that were set in the meantime.
		known.merge(service->found());
	}
}

std::string Keyring::text(const std::string& name)
{
	takeFound();
	const auto secret = known.find(name);
	return secret == known.end() ? "" : secret->second;
}

void Keyring::set(const std::string& name, const std::string& text)
{
	known[name] = text;
	if (service) {
		service->save(name, text);
	}
}

Keyring& keyring()
{
	return single<Keyring>();
}

} // namespace engine
