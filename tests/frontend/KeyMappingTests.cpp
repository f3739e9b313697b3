/*
 * Checks that keys translated to the planner's and back return to the first match.
 */
#include "frontend/KeyMapping.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

TEST(KeyMappingTest, FindsTheFirstKeyThatStandsForOneOfThePlanner) {
  using namespace UKeyboardShortcuts;
  for (const SDL_Keycode key : {SDLK_a, SDLK_z, SDLK_RETURN, SDLK_KP_0, SDLK_KP_9, SDLK_F12, SDLK_F14, SDLK_9})
    EXPECT_EQ(GetFrontendKey(GetCoreKey(key)), key);
  // The digit shares its planner key with the exclamation mark, which is found first.
  EXPECT_EQ(GetFrontendKey(GetCoreKey(SDLK_1)), SDLK_EXCLAIM);
  EXPECT_EQ(GetFrontendKey(Key::Zoom), SDLK_F15);
  EXPECT_EQ(GetCoreKey(SDLK_QUOTE), Key::None);
}

}  // namespace
}  // namespace tessor
