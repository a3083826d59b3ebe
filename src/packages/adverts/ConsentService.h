// Keeps whether the player has said if adverts may be chosen for him, where the law wants that asked.
#pragma once

#include "packages/services/Service.h"

namespace ConsentService {

// Earlier games kept only that there was an answer: that is Obtained, and may have been either.
enum class Status : int32_t { NotDetermined, NotRequired, Required, Obtained, Accepted, Refused };

using Answered = std::function<void(const Service::Failure* failure)>;
void Update(const Answered& answered);      // may answer on another thread
void ShowFormIfRequired(Answered answered); // from the main thread, where it also answers

// From any thread, also before this launch has asked: the answer of earlier ones counts.
Status CurrentStatus();
bool CanRequestAds();

void StartAnew(); // for tests: reads its file again

}
