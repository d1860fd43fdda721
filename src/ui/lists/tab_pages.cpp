/*
 * Registers TabButton by name; pages are switched by the header's template.
 */
#include "ui/lists/tab_pages.hpp"

static const Registered<TabButton> registered("TabButton");
