#include <gmock/gmock.h>

#include <cstdlib>

int main(int count, char** arguments) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);  // tests make no noise
  testing::InitGoogleMock(&count, arguments);
  return RUN_ALL_TESTS();
}
