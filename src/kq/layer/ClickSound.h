#pragma once

// The sound of a tap on a control.
enum class ClickSound { Button, Close, Tab, None };
