#include "minigames/online/r_LobbyEntry.h"

#include "base/Unicode.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

#include <array>

KIND(r_LobbyEntry, Component)
{
    FIELD(m_PlayerNameText);
    FIELD(initial);
    FIELD(face);
    FIELD(self);
}

void r_LobbyEntry::SetupLobbyPlayer(std::string_view name, int32_t place, bool isSelf)
{
    static constexpr std::array<Color, 4> Faces{Color{1, 0.8f, 0.27f, 1}, Color{0.35f, 0.82f, 1, 1},
                                                Color{0.33f, 0.8f, 0.45f, 1}, Color{0.79f, 0.64f, 1, 1}};
    std::string_view rest = name;
    if (!rest.empty())
        TakeCharacter(rest);
    m_PlayerNameText->SetText(name);
    initial->SetText(name.substr(0, name.size() - rest.size()));
    face->SetColor(Faces[size_t(place) % Faces.size()]);
    self->SetActive(isSelf);
}

void r_LobbyEntry::SetupFreeSeat()
{
    constexpr float Faint = 0.35f;
    face->Object().SetActive(false);
    self->SetActive(false);
    Picture& row = *Get<Picture>();
    const Color& color = row.GetColor();
    row.SetColor({color.r, color.g, color.b, Faint});
}
