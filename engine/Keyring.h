#pragma once

#include <map>
#include <memory>
#include <string>

namespace engine {

// Passwords, kept by the desktop's secret service and never in a file of ours. Where no such service answers they
// live as long as the client runs.
class Keyring {
public:
	Keyring();
	~Keyring();

	// "" when nothing was set.
	std::string text(const std::string& name);
	void set(const std::string& name, const std::string& text);
	void remove(const std::string& name) { set(name, ""); }

	// A clock moved by hand means a test: it meets no service, but can hand on what one run has kept to the next.
	using Secrets = std::map<std::string, std::string>;
	const Secrets& secrets() const { return known; }
	void setSecrets(Secrets secrets) { known = std::move(secrets); }

private:
	class Service;

	void takeWhatWasFound();

	Secrets known;
	std::unique_ptr<Service> service;
};

Keyring& keyring();

} // namespace engine
