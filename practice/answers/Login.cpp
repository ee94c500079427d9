/*
 * Answers the requests that come before a player exists: signing in, registering, binding a guest
 * account and changing a password. The handlers therefore work on a Session and the server's
 * accounts. The ways to sign in differ in how they find or create the account, and all end in
 * signedIn, which alone marks the session as signed in and builds the reply.
 */
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/ServerList.h"
#include "vtk/em/EMAccount.h"

namespace practice {

namespace {

// The reply to all kinds of sign-in: the account and the server list. With the password the client enters the server.
Reply signedIn(Session& session, const Account* account, const std::string& password)
{
	// Each caller may pass the result of its lookup unchecked, because null is answered here.
	if (!account) {
		return EMError::ACCOUNT_PWD_FAILED;
	}
	if (account->isBanned) {
		// A banned account gets this push besides the error, and the session stays not signed in.
		session.push("pushBlackUserInfo", {0});
		return EMError::BLACK_USER;
	}
	session.hasSignedIn = true;
	return {{"account", account->name},
	        {"pwd", password},
	        {"servers", serverList(session.server)},
	        {"account_type", account->em_accountIdentity()}};
}

// The number isn't used. It keeps its place because the client's parameters are matched by
// position.
Reply signIn(Session& session, int, std::string account, std::string password)
{
	return signedIn(session, session.server.accounts().signIn(account, password), password);
}

// `account` is null if there were too many new ones.
Reply signInWithoutPassword(Session& session, Account* account)
{
	// The client needs a password to enter the server, so each sign-in of this kind sets a new
	// random one and returns it in the reply.
	return account ? signedIn(session, account, session.server.accounts().setRandomPassword(*account))
	               : EMError::REGISTER_MAX_LIMIT;
}

// Signs in with an account of another company. The practice server doesn't verify the proof.
Reply signInFrom(Session& session, const std::string& company, const std::string& userId)
{
	// Without this check, everybody who sends no id would share the one account whose key is the
	// company alone.
	if (userId.empty()) {
		return EMError::ACCOUNT_PWD_FAILED;
	}
	// The company is part of the key, so that equal ids from two companies lead to different
	// accounts.
	return signInWithoutPassword(session, session.server.accounts().ofIdentity(company + " " + userId));
}

// Some stores send an account, others a user id, which may have two parts.
Reply signInFromStore(Session& session, int kind, std::string id, std::string more, std::string account,
                      std::string password)
{
	if (!account.empty()) {
		return signIn(session, kind, account, password);
	}
	// The number of the store serves as the company. With kind 7 and id "abc" the key is "7 abc";
	// for the kind with two parts, the second follows after another space.
	return signInFrom(session, std::to_string(kind), kind == EMAccount::Gavrel ? id + " " + more : id);
}

Reply bindGuest(Session& session, const std::string& company, const std::string& userId, const std::string& guest,
                int refusal)
{
	// The key has to be put together just as in signInFrom, or the sign-in after the binding
	// wouldn't find the guest's account.
	return session.server.accounts().bind(company + " " + userId, guest) ? signInFrom(session, company, userId)
	                                                                     : refusal;
}

const Feature login([](Answers& answer) {
	answer("loginAccount", signIn);
	answer("loginGuest",
	       [](Session& session) { return signInWithoutPassword(session, session.server.accounts().createGuest()); });
	answer("regist", [](Session& session, int, std::string name, std::string password) {
		// create returns null if it makes no account, and the client then hears that the name
		// exists.
		const Account* const account = session.server.accounts().create(name, password);
		return account ? signedIn(session, account, password) : EMError::USER_NAME_EXISTS;
	});
	answer("updatePassword",
	       [](Session& session, std::string name, std::string password, std::string newPassword) -> Reply {
		       Accounts& accounts = session.server.accounts();
		       Account* const account = accounts.find(name);
		       // An unknown name, a wrong password and a new password that setPassword rejects all
		       // give the same error. The session isn't signed in by this.
		       const bool isOwner = account && isPassword(*account, password);
		       return isOwner && accounts.setPassword(*account, newPassword) ? EMError::SUCCESS
		                                                                     : EMError::ACCOUNT_PWD_FAILED;
	       });
	answer("ObtainServerInfosOnTime", [](Session& session) { return Reply{{"servers", serverList(session.server)}}; });

	answer("bindingAccountFacebook", [](Session& session, std::string guest, std::string userId) {
		return bindGuest(session, "Facebook", userId, guest, EMError::FACEBOOK_ACCOUNT_ALREADY_BINDING);
	});
	answer("bindingAccountGoogle", [](Session& session, std::string guest, std::string userId) {
		return bindGuest(session, "Google", userId, guest, EMError::GOOGLE_ACCOUNT_ALREADY_BINDING);
	});
	answer("loginAccountFacebook",
	       [](Session& session, std::string userId) { return signInFrom(session, "Facebook", userId); });
	answer("loginAccountGoogle",
	       [](Session& session, std::string userId) { return signInFrom(session, "Google", userId); });
	answer("loginAccountQQ", [](Session& session, std::string openId) { return signInFrom(session, "QQ", openId); });
	answer("loginAccountWeiXin",
	       [](Session& session, std::string openId) { return signInFrom(session, "WeiXin", openId); });
	answer("loginAccountCeneral", signInFromStore);
});

} // namespace

} // namespace practice
