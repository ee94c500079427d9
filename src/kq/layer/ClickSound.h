#pragma once

// What a control sounds like when it is tapped.
enum class ClickSound { Button, Close, Tab, None };
