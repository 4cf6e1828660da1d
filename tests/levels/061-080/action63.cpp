/*
 * Plays level 63 with the hammer, the deliveries and the bell at awkward moments, then with items
 * dropped beside their targets. Deliveries travel by the shop car, so the runs wait for its place
 * instead of counting seconds.
 */
#include "tests/levels/play.h"

constexpr int hammer = 63001, microphone = 63002, key = 63003;

PLAY(63, LostByAnEarlyBall) {
  player.Tap("hammer");
  player.Use(hammer, "lightRect");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(63, LostWhileTheWaiterIsUpstairs) {
  player.Tap("hammer");
  player.FollowHintsThrough("Milk1");
  // The ball falls only once the car is up, when the waiter is away from it.
  player.WaitUntilAt("shopCar", "upPos");
  player.Use(hammer, "lightRect");
  player.Loses();
}

PLAY(63, AnotherProductSendsTheFirstBack) {
  player.Drag("bagRed", "shopCarRect");
  EXPECT(!player.Shows("bagRed"));
  player.Tap("iceCub1");
  player.Drag("milk2", "shopCarRect");
  // The second product must send the bag back before it can be dragged again.
  player.WaitFor("bagRed");
  player.Drag("bagRed", "shopCarRect");
  player.Tap("microphone");
  player.Use(microphone, "microphoneRect");
  WAIT_UNTIL(player.ClipOf("singer") == "sing_song");
  player.WinsByHints();
}

PLAY(63, TheBellDoesNotRestartADelivery) {
  player.FollowHintsThrough("Milk1");
  // Ten rings over ten seconds fall in different parts of the delivery, and the car must still
  // come home.
  for (int ring = 0; ring < 10; ++ring) {
    player.Tap("ling");
    player.Wait(1);
  }
  player.WaitUntilAt("shopCar", "shopCarPoint");
  player.WinsByHints();
}

PLAY(63, NobodyNeedAimAtStandLockOrMount) {
  player.Tap("microphone");
  player.Use(microphone, {-345, 200});  // the singer
  player.Tap("key");
  player.Use(key, {-230, 10});  // a corner of the cabinet
  player.Tap("hammer");
  player.Use(hammer, {-120, 420});  // the ball itself
  EXPECT(player.IsDone("UseMicrophone") && player.IsDone("UseKey") && player.IsDone("UseHummer"));
}
