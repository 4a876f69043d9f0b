using System.Globalization;

namespace Quellor;

/// <summary>A rectangle on the display, from its lower left to its upper right corner, in units of the display unless said otherwise.</summary>
public readonly record struct HudBox(float x0, float y0, float x1, float y1)
{
    private const float Tolerance = 0.01f;

    public float Cx => (x0 + x1) * 0.5f;
    public float Cy => (y0 + y1) * 0.5f;

    /// <summary>Boxes that lie exactly as far apart as the gap don't overlap.</summary>
    public bool Overlaps(HudBox o, float gap) => x0 < o.x1 + gap && x1 > o.x0 - gap && y0 < o.y1 + gap && y1 > o.y0 - gap;

    public HudBox Moved(float dx, float dy) => new(x0 + dx, y0 + dy, x1 + dx, y1 + dy);

    public bool Inside(HudBox b) => x0 >= b.x0 - Tolerance && y0 >= b.y0 - Tolerance && x1 <= b.x1 + Tolerance && y1 <= b.y1 + Tolerance;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x0:0},{y0:0}..{x1:0},{y1:0})");
}
