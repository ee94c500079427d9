/*
 * Describes a content update in JSON and puts it, with the files themselves, into the answers of a
 * practice web server. The paths that offer() fills are the ones whose addresses manifest() lists,
 * so the two must change together.
 */
#pragma once

#include "engine/Json.h"
#include "practice/HttpServer.h"

#include <glib.h>

#include <string>
#include <vector>

// A web server that offers content updates to the client.
class UpdateServer : public practice::HttpServer {
public:
	struct Asset {
		std::string name;
		std::string content;
	};

	// Returns a manifest with the addresses of `folder` on this server. Assets whose names end with "zip" are archives.
	std::string manifest(const std::string& version, const std::vector<Asset>& assets, const std::string& folder = "")
	{
		engine::Value list;
		for (const auto& [name, content] : assets) {
			// GLib allocates this hexadecimal text and leaves it to the caller to release with
			// g_free.
			char* sum = g_compute_checksum_for_data(G_CHECKSUM_SHA256, reinterpret_cast<const guchar*>(content.data()),
			                                        content.size());
			list.set(name, engine::Value::record(
			                   {{"sha256", sum}, {"size", content.size()}, {"archive", name.ends_with("zip")}}));
			g_free(sum);
		}
		return engine::writeJson(engine::Value::record({{"version", version},
		                                                {"versionFile", address(folder + "/version")},
		                                                {"manifest", address(folder + "/manifest")},
		                                                {"package", address(folder + "/files")},
		                                                {"assets", list}}));
	}

	// With the folder "/a" and an asset "x.zip", the answers are /a/version, /a/manifest and
	// /a/files/x.zip.
	void offer(const std::string& version, const std::vector<Asset>& assets, const std::string& folder = "")
	{
		// The version goes into the JSON text unescaped, so it must not contain quotes or
		// backslashes.
		answers[folder + "/version"] = {R"({"version": ")" + version + R"("})"};
		answers[folder + "/manifest"] = {manifest(version, assets, folder)};
		for (const Asset& asset : assets) {
			answers[folder + "/files/" + asset.name] = {asset.content};
		}
	}
};
