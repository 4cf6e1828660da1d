#pragma once

/// Before a screen with very many pictures. Frees the shared pages and all that was drawn ahead, however
/// little room they take; what shows is drawn again. Where time counts, RepackSprites does so only when it
/// pays.
void MakeRoomForSprites();
