/*
 * Adapts search replies for the screens, by giving a list two names or raising a second event. The
 * event of doSearch comes last, after the base class has handled the reply.
 */
#include "kq/interact/InteractSearch.h"

using engine::Value;

void InteractSearch::loadElfInfosResponse(const Value& em_error, const Value& elfInfos)
{
	// Screens read the list under either name.
	dispatchEvent(
	    {SEARCH_LOADELFINFOSRESPONSE, {{"em_error", em_error}, {"elfInfo", elfInfos}, {"elfInfos", elfInfos}}});
}

void InteractSearch::doSearchAreaResponse(const Value& em_error, const Value& rewards, const Value& elfInfo)
{
	AbsInteractSearch::doSearchAreaResponse(em_error, rewards, elfInfo);
	dispatchEvent({SEARCH_DOSEARCHRESPONSE, {{"em_error", em_error}, {"rewards", rewards}, {"elfInfo", elfInfo}}});
}
