/*
 * Starts with VELMIC as the account kind and replaces the server list with each sign-in reply.
 */
#include "kq/model/hub/CurrentLogin.h"

#include "api/EventProtocol.h"
#include "vtk/em/EMAccount.h"

CurrentLogin::CurrentLogin() : em_account(EMAccount::VELMIC) {}

void CurrentLogin::takeServers(const Event& reply)
{
	ServiceInfos = reply["servers"];
	account_type = reply["account_type"].toInt();
}
