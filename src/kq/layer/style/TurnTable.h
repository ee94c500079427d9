#pragma once

#include "kq/layer/Layer.h"
#include "kq/vo/ItemVO.h"

#include <cstdint>
#include <optional>
#include <vector>

// The base of the hero temple's wheels. Ten prizes lie on a wheel, and each turn wins one of those that are left. The
// server chooses it, while derived classes move the pointer.
class TurnTable : public Layer {
protected:
	TurnTable();

	// Begins to move the pointer, before it is known where it will stop.
	virtual void startPointer() = 0;
	// The server has chosen a slot. Call finish() once the pointer has come to rest there.
	virtual void stopPointer(int slot) = 0;
	// Puts the pointer back at once, because no prize was won.
	virtual void resetPointer() = 0;
	virtual bool canStart() const { return !turnRewards.empty(); }
	void finish();
	// A player who leaves before the pointer has come to rest is still told what he has won.
	void OnExit() override;

	// The numbers of the slots whose prizes can still be won.
	std::vector<int> freeSlots() const;

private:
	// Loads the prizes. It follows every request whose answer may have been lost or refused, since the server may have
	// renewed them. Prizes that the player has won although the answer was lost are celebrated then.
	void load();
	void show(const Event& prizes);
	void turn();
	void takeAll();
	void flush();
	void onTurned(const Event& reply);
	void abort();

	void refreshDatas();
	void showButtons();
	void tickerRefresh();

	// By slot.
	std::vector<ItemVO> turnRewards;
	std::vector<bool> turnIndexs; // whether the prize has been taken
	// When the server replaces the prizes, on its clock.
	std::int64_t updateTime = 0;

	bool isTurning = false;
	std::optional<int> won;
	std::vector<ItemVO> rewards;
};
