#include "packages/cloud/SocialNetwork.h"

#include "packages/services/Service.h"

static bool isInitialized = false;

bool SocialNetwork::IsInitialized()
{
    return isInitialized;
}

void SocialNetwork::Initialize(std::function<void()> completed)
{
    Service::Ask("social.start", [completed = std::move(completed)](const Service::Failure* failure) {
        isInitialized = !failure;
        completed();
    });
}

void SocialNetwork::ActivateApp()
{
    Service::Note("social", "the game is played");
}
