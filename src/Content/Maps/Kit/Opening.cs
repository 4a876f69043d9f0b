using System.Globalization;

namespace Quellor.Content;

/// <summary>A hole in a wall: where its middle lies along the wall, and its edges. Heights are above the floor.</summary>
internal readonly record struct Opening(char Side, float At, float Width, float Sill, float Head, bool IsWindow = false)
{
    private const float DoorHeight = 2.4f;
    private const float WindowSill = 1f;
    private const float WindowHeight = 1.2f;

    public float From => At - Width * 0.5f;

    public float To => At + Width * 0.5f;

    /// <summary>
    /// Reads openings as a plan lists them: "S 2.4@-2, wN 1.6@0, W 4@27 h4, E 1.8@6 s3.6 h6" is a door 2.4 wide in the south wall around x -2,
    /// a window in the north wall, a gateway 4 high in the west wall, and a door in the east wall from 3.6 to 6 m above the floor.
    /// </summary>
    public static Opening[] Read(string plan) => [.. plan.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(ReadOne)];

    private static Opening ReadOne(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var window = words[0][0] == 'w';
        var measures = words.Length > 1 ? words[1].Split('@') : [];
        if (words[0].Length != (window ? 2 : 1) || !"NESW".Contains(words[0][^1]) || measures.Length != 2) throw new FormatException($"\"{text}\" is no opening.");
        float? sill = null, head = null;
        foreach (var word in words.AsSpan(2))
            switch (word[0])
            {
                case 's': sill = Number(word[1..]); break;
                case 'h': head = Number(word[1..]); break;
                default: throw new FormatException($"\"{text}\": a height is s or h and a number, not \"{word}\".");
            }

        var low = sill ?? (window ? WindowSill : 0f);
        var high = head ?? low + (window ? WindowHeight : DoorHeight);
        if (high <= low) throw new FormatException($"\"{text}\" ends below its sill.");
        return new Opening(words[0][^1], Number(measures[1]), Number(measures[0]), low, high, window);
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
