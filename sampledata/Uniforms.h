#pragma once

#include "Canvas.h"

// What a person wears, for the texture of PersonBody.h.
struct Uniform
{
    Colour skin{214, 160, 124};
    Colour hair{70, 48, 36};
    Colour jacket{112, 140, 150};
    Colour vest{58, 76, 90};
    Colour trousers{112, 105, 92};
    Colour boots{52, 44, 40};
    Colour gloves{48, 46, 48};
    Colour mark{236, 150, 62}; // a band around the arms and a field on the back
    bool hasVest = true;
    bool helmet = false; // in the colour of the vest
    bool bareArms = false;
    bool hood = false; // in the colour of the jacket
};

// Armour from 0, none, to 5, the heaviest.
Uniform WithArmour(Uniform uniform, int armour);

Picture PaintUniform(const Uniform& uniform);
