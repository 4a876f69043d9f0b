namespace Quellor;

/// <summary>Where something on the screen is measured from. Numbers are kept in saved layouts.</summary>
public enum HudCorner : byte { BottomRight, BottomLeft, TopRight, TopLeft, TopCentre, BottomCentre }

/// <summary>A round button on the glass, in units of its canvas.</summary>
/// <param name="x">From the corner's side inwards; from the middle to the right for the centre corners.</param>
/// <param name="y">From the corner's upper or lower edge inwards.</param>
/// <param name="alpha">How solid it is before the player's own choice counts.</param>
/// <param name="editable">The player may move it.</param>
public readonly record struct HudButtonSpec(string id, HudCorner corner, float x, float y, float diameter, float alpha, bool editable = true);

/// <summary>What the player has made of a button.</summary>
/// <param name="x">In place of the button's own, from the same corner.</param>
/// <param name="scale">Factor on its diameter.</param>
public readonly record struct HudButtonOverride(float x, float y, float scale, float alpha);

/// <summary>The arrangements of buttons that there are: only what is needed now, one button for all gadgets, or a button for each thing.</summary>
public enum TouchTable : byte { Simple, Clean, Classic }
