#include "kq/interact/InteractSearch.h"

using engine::Value;

void InteractSearch::loadElfInfosResponse(const Value& em_error, const Value& elfInfos)
{
	// The two screens that show the elves read different names.
	dispatchEvent(
	    {SEARCH_LOADELFINFOSRESPONSE, {{"em_error", em_error}, {"elfInfo", elfInfos}, {"elfInfos", elfInfos}}});
}

void InteractSearch::doSearchAreaResponse(const Value& em_error, const Value& rewards, const Value& elfInfo)
{
	AbsInteractSearch::doSearchAreaResponse(em_error, rewards, elfInfo);
	dispatchEvent({SEARCH_DOSEARCHRESPONSE, {{"em_error", em_error}, {"rewards", rewards}, {"elfInfo", elfInfo}}});
}
