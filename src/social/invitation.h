// A player who opens the game through an invitation in the chat service becomes an intimate friend of its sender.
#pragma once

// On entering the game, and whenever it comes back to the front.
void followInvitation();
