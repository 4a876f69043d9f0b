namespace Quellor;

/// <summary>
/// Corrections for single gun models, by the names of their templates, found by looking at them: where the usual place of an attachment
/// leaves a gap, cuts into the gun, or is taken. Metres, in the gun's own space.
/// </summary>
public static class GunFit
{
    private static readonly Dictionary<string, Fix> Table = new()
    {
        ["Gun_Bison"] = new(scopeDrop: 0.006f, dotDrop: 0.006f, bipodOff: true),
        ["Gun_Warthog"] = new(scopeDrop: 0.006f, dotDrop: 0.006f, bipodOff: true),
        ["Gun_Mammoth"] = new(scopeDrop: 0.008f, dotDrop: 0.008f, bipodOff: true),
        ["Gun_Farwatch"] = new(bipodOff: true),
        // Its front sight stays up, and would hide the dot.
        ["Gun_Wasp"] = new(dotDrop: 0.021f),
        // The gas tube lies as high as the rail.
        ["Gun_Osprey"] = new(scopeDrop: 0.004f, dotDrop: 0.012f, underRaise: -0.003f),
        ["Gun_Crosswind"] = new(scopeDrop: 0.004f, dotDrop: 0.010f),
        // Fore-ends that are rounder, or fuller, than the usual one.
        ["Gun_Harrier"] = new(underRaise: 0.001f),
        ["Gun_Winnower"] = new(underRaise: -0.004f),
        ["Gun_Homestead"] = new(underRaise: -0.003f),
    };

    /// <summary>By model and attachment: up for what hangs, the height of a block for what stands on the rail. With "|z" it is forward.</summary>
    public static IReadOnlyDictionary<string, float> SeatTable { get; } = new Dictionary<string, float>
    {
        ["Gun_Glaive10|Laser"] = 0.0012f,
        ["Gun_Locust|Laser"] = -0.011f,
        ["Gun_Mauler|Laser"] = 0.004f,
        // Further ahead no arm reaches it with the stock at the shoulder.
        ["Gun_Mammoth|Foregrip|z"] = -0.06f,
    };

    /// <summary>What is different about one model.</summary>
    /// <param name="bore">How far the barrel lies to the right of and above the place that was worked out.</param>
    /// <param name="scopeDrop">Height of a block under magnifying optics.</param>
    /// <param name="dotDrop">The same under reflex sights.</param>
    /// <param name="underRaise">How much higher grips and lasers hang.</param>
    /// <param name="bipodOff">Its bipod comes off for whatever is mounted under the barrel.</param>
    public readonly record struct Fix(Vector2 bore = default, float scopeDrop = 0f, float dotDrop = 0f, float underRaise = 0f, bool bipodOff = false);

    public static Fix For(string art) => Table.TryGetValue(art, out var fix) || Table.TryGetValue(WithoutNumber(art), out fix) ? fix : default;

    public static float Seat(string art, Attachment attachment) => SeatTable.GetValueOrDefault($"{WithoutNumber(art)}|{attachment}");

    public static float SeatZ(string art, Attachment attachment) => SeatTable.GetValueOrDefault($"{WithoutNumber(art)}|{attachment}|z");

    /// <summary>Copies are called "Gun_Bison (2)".</summary>
    private static string WithoutNumber(string art) => art.IndexOf(" (", StringComparison.Ordinal) is > 0 and var end ? art[..end] : art;
}
