// What the drag race, its garage and its options ask for: cars that can race, who is in a race, and all that
// is kept in the save. Who changes something there asks for the save himself.
#pragma once

#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>

class Kelt_Player;

namespace Kelt_API {

// Below the place where they start; none without a model.
Kelt_Player* GetPlayer(SceneObject& spawnPoint);
Kelt_Player* GetMatchingOpponent(SceneObject& spawnPoint);
Kelt_Player& AttachRaceComponents(SceneObject& car, std::string_view carId);

std::string GetRandomOpponentName();
bool IsPlayerWinner(const Kelt_Player& player);
Kelt_Player* GetPlayerInRace(); // none without a race
Kelt_Player* GetOpponentInRace();

int32_t GetMoney(); // the wallet's coins
void ChangeMoney(int32_t amount);

// The garage's cars, by their place in its list
int32_t GetVehicle(); // the chosen one
void SetVehicle(int32_t index);
bool HasVehicle(int32_t index); // else the default one is chosen
bool IsOwnedVehicle(int32_t index);
void UnlockVehicle(int32_t index);
void LockVehicle(int32_t index);
void UnlockAllVehicles();
void LockAllVehicles();

void SetPlayerName(std::string_view name);
std::string GetPlayerName(); // "Player" until he has one

// Scenes, by their numbers in the catalogue
void SetScene(int32_t index); // where to race
int32_t GetScene();
void OpenScene();
void RestartGame(); // the scene anew
void ResetGame();   // the same: nothing is erased
void MainMenu();    // to the garage
void PauseGame();
void ResumeGame();
void Quit();

float GetAudioVolume(); // 0 to 1
void SetAudioVolume(float volume);
float GetMusicVolume();
void SetMusicVolume(float volume);
int32_t GetQuality(); // of the picture
void SetQuality(int32_t level);
float GetDrawDistance();
void SetDrawDistance(float metres);
bool GetPostProcessing();
void SetPostProcessing(bool isOn);
bool GetShadows();
void SetShadows(bool isOn);
bool GetReflections();
void SetReflections(bool isOn);

bool GetFirstGameTutorial(); // whether he has seen it
void SetFirstGameTutorial();
bool GetFirstMobileTutorial();
void SetMobileTutorial();

}

namespace Kelt_TimeUtility {

std::string ConvertSecondsToTimeFormat(float seconds); // 1:15:500, or 09:250 below a minute

}
