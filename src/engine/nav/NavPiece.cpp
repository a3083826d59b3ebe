#include "engine/nav/NavPiece.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/nav/Navigation.h"

KIND(NavPiece, Component) {}

void NavPiece::OnEnabled()
{
    Navigation::SetPiece(Object().Name(), Object().Position(), true);
}

void NavPiece::OnDisabled()
{
    Navigation::SetPiece(Object().Name(), Object().Position(), false);
    PutAll(); // one like it may have come before this one went
}

void NavPiece::PutAll()
{
    for (NavPiece* piece : Find::All<NavPiece>())
        piece->OnEnabled();
}
