#pragma once

#include <map>
#include <memory>
#include <string>

namespace engine {

// Stores passwords in the desktop's secret service, never in a file. Without such a service they are kept until the
// client ends.
class Keyring {
public:
	Keyring();
	~Keyring();

	// Returns "" for a name that isn't set.
	std::string text(const std::string& name);
	void set(const std::string& name, const std::string& text);
	void remove(const std::string& name) { set(name, ""); }

	// Without real time, as in tests, no service is used. These pass the passwords of one run to the next.
	using Secrets = std::map<std::string, std::string>;
	const Secrets& secrets() const { return known; }
	void setSecrets(Secrets secrets) { known = std::move(secrets); }

private:
	class Service;

	void takeFound();

	Secrets known;
	std::unique_ptr<Service> service;
};

Keyring& keyring();

} // namespace engine
