/*
 * Asks Android for leave to post notifications; the checked way does so only above API level 32.
 */
#include "startup/AndroidHelper.h"

#include "packages/device/Device.h"

// Android 13 is API level 33, the first with this permission.
static constexpr int32_t LastApiWithoutPermission = 32;

bool AndroidHelper::IsAndroid13OrHigher()
{
    return Device::Known().platform == Device::Platform::Android &&
           Device::AndroidApi() > LastApiWithoutPermission;
}

void AndroidHelper::RequestNotificationPermission()
{
    Device::RequestPermission("android.permission.POST_NOTIFICATIONS");
}

void AndroidHelper::RequestNotificationPermissionIfNeeded()
{
    if (IsAndroid13OrHigher())
        RequestNotificationPermission();
}
