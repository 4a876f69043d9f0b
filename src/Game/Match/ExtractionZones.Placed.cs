namespace Quellor;

/// <summary>Where the helicopter fetches the squad. Maps without a place of their own have one looked for.</summary>
public static partial class ExtractionZones
{
    /// <summary>A zone on the ground; the helicopter lands there or only hovers.</summary>
    public readonly record struct Spot(Vector3 position, float headingDeg, bool landing);

    internal static readonly Dictionary<string, Spot> Placed = new()
    {
        //               where                             heading  lands
        ["Zirodidez"] = new(new Vector3(31.5f, 0, 41), 37, true),
        ["Redline"] = new(new Vector3(14.6f, 0.05f, 20.1f), 119, false),
        ["Dustline"] = new(new Vector3(28, 0.08f, -34), 176, false),
        ["Rimeyard"] = new(new Vector3(45, 0.08f, -26), 166, false),
        ["Nightweir"] = new(new Vector3(-34, 0.08f, 26), -72, false),
        ["Kilnscar"] = new(new Vector3(8, 20.05f, 58), 180, true),
        ["Stillcrane"] = new(new Vector3(-36, 0.05f, 30), 125, true),
        ["Panefall"] = new(new Vector3(18, 0.05f, -64), 250, true),
        ["Emberloft"] = new(new Vector3(28.5f, 8.08f, -29.5f), 315, true),
    };
}
