#pragma once

#include "kq/model/hub/Colors.h"
#include "kq/model/hub/CurrentLogin.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/model/hub/Offers.h"
#include "kq/model/hub/Overlays.h"
#include "kq/model/hub/RememberedLogin.h"
#include "kq/model/hub/ServerConnections.h"
#include "kq/model/hub/SharedValues.h"

// What all parts of the client share. A file that needs only one of these parts, such as a colour, includes that one.
class DataWarehouse : public Colors,
                      public RememberedLogin,
                      public CurrentLogin,
                      public ServerConnections,
                      public GuideControls,
                      public Offers,
                      public Overlays,
                      public SharedValues {
public:
	static DataWarehouse& getInstance();
};
