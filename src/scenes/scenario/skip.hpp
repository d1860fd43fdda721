#pragma once

void AskToSkipScenario();                  // or skips at once, when the player wants no more questions today
