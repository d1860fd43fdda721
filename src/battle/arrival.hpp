#pragma once

// The player stands at home, which is loaded, with nothing open: what comes by itself covers nothing else.
bool MayGreet();
