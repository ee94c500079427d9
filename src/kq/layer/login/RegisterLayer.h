#pragma once

#include "kq/layer/Layer.h"

namespace engine {
class EditBox;
}

// The form for a new account of the game's own.
class RegisterLayer : public Layer {
public:
	RegisterLayer();

private:
	void regist();
	void RegisterResponse(const Event& reply);

	engine::EditBox& account;
	engine::EditBox& password;
	engine::EditBox& again;
};
