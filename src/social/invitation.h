// Invitations through the chat service. A player who opens the game with an invitation becomes an intimate friend of
// its sender.
#pragma once

// Called after the login, and whenever the game returns to the foreground.
void followInvitation();
