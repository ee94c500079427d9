#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/ServerList.h"
#include "vtk/em/EMAccount.h"

namespace practice {

namespace {

// Every way in ends here: with the account and the servers to choose from.
Reply signedIn(Line& line, const Account* account)
{
	if (!account) {
		return EMError::ACCOUNT_PWD_FAILED;
	}
	if (account->isBanned) {
		line.push("pushBlackUserInfo", {0});
		return EMError::BLACK_USER;
	}
	return {{"account", account->name},
	        {"pwd", account->password},
	        {"servers", serverList(line.server)},
	        {"account_type", account->em_accountIdentity}};
}

Reply signIn(Line& line, int, std::string account, std::string password)
{
	return signedIn(line, line.server.accounts.signIn(account, password));
}

// Somebody whom another company vouches for. What proves it is taken on trust here.
Reply signInFrom(Line& line, const std::string& company, const std::string& userId)
{
	return signedIn(line, userId.empty() ? nullptr : &line.server.accounts.ofIdentity(company + " " + userId));
}

// Some stores send an account of theirs, others somebody's id, which may have two parts.
Reply signInFromStore(Line& line, int kind, std::string id, std::string more, std::string account, std::string password)
{
	if (!account.empty()) {
		return signIn(line, kind, account, password);
	}
	return signInFrom(line, std::to_string(kind), kind == EMAccount::Gavrel ? id + " " + more : id);
}

Reply bindGuest(Line& line, const std::string& company, const std::string& userId, const std::string& guest,
                int refusal)
{
	return line.server.accounts.bind(company + " " + userId, guest) ? signInFrom(line, company, userId) : refusal;
}

const Feature login([](Answers& answer) {
	answer("loginAccount", signIn);
	answer("loginGuest", [](Line& line) { return signedIn(line, &line.server.accounts.createGuest()); });
	answer("regist", [](Line& line, int, std::string name, std::string password) {
		const Account* const account = line.server.accounts.create(name, password);
		return account ? signedIn(line, account) : EMError::USER_NAME_EXISTS;
	});
	answer("updatePassword", [](Line& line, std::string name, std::string password, std::string newPassword) -> Reply {
		Account* const account = line.server.accounts.find(name);
		if (!account || account->password != password) {
			return EMError::ACCOUNT_PWD_FAILED;
		}
		account->password = newPassword;
		return {};
	});
	answer("ObtainServerInfosOnTime", [](Line& line) { return Reply{{"servers", serverList(line.server)}}; });

	answer("bindingAccountFacebook", [](Line& line, std::string guest, std::string userId) {
		return bindGuest(line, "Facebook", userId, guest, EMError::FACEBOOK_ACCOUNT_ALREADY_BINDING);
	});
	answer("bindingAccountGoogle", [](Line& line, std::string guest, std::string userId) {
		return bindGuest(line, "Google", userId, guest, EMError::GOOGLE_ACCOUNT_ALREADY_BINDING);
	});
	answer("loginAccountFacebook", [](Line& line, std::string userId) { return signInFrom(line, "Facebook", userId); });
	answer("loginAccountGoogle", [](Line& line, std::string userId) { return signInFrom(line, "Google", userId); });
	answer("loginAccountQQ", [](Line& line, std::string openId) { return signInFrom(line, "QQ", openId); });
	answer("loginAccountWeiXin", [](Line& line, std::string openId) { return signInFrom(line, "WeiXin", openId); });
	answer("loginAccountCeneral", signInFromStore);
});

} // namespace

} // namespace practice
