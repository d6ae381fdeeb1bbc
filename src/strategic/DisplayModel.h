#pragma once

// The model that turns or moves on the equipment page and in the files: a soldier in the armour of his kit, a
// creature or a thing.
class DisplayModel
{
public:
    // The row in the table of appearances. 0 to 5 say how the soldier is armoured.
    void LoadDisplayModel(int appearance, int kitLevel);
    void Step(); // once a pass
    // With the point between its feet there.
    void DrawDisplayModel(int x, int y) const;

private:
    int m_nAppearance = -1;
    int m_nKitLevel = 0;
};
