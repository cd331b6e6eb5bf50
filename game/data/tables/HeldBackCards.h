#pragma once

namespace DataModule {

// Whether a card waits for the test of the cards that came with a later version.
bool IsHeldBack(int card);

}  // namespace DataModule
