// The game.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "client.hpp"

int main(int, char**) {
  Loop::Frames(300);
  Loop::Exit();
}
