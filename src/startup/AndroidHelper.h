// What phones want to be asked before the game may send the player messages.
#pragma once

namespace AndroidHelper {

bool IsAndroid13OrHigher();
void RequestNotificationPermission(); // nobody waits for the answer
void RequestNotificationPermissionIfNeeded();

}
