#pragma once

// Pages without any use in the game, to see and judge how pages come and go. Their templates lie in
// resources/templates/Gallery.
void ShowGallery();
