using System.Globalization;

namespace Quellor.Content;

/// <summary>A hole in a wall: where its middle lies along the wall, and its edges. Heights are above the floor.</summary>
internal readonly record struct Opening(char Side, float At, float Width, float Sill, float Head)
{
    private const float DoorHead = 2.4f;
    private const float WindowSill = 1f;
    private const float WindowHead = 2.2f;

    public float From => At - Width * 0.5f;

    public float To => At + Width * 0.5f;

    public bool IsWindow => Sill > 0f;

    /// <summary>
    /// Reads openings as a plan lists them: "S 2.4@-2, wN 1.6@0, W 4@27 h4" is a door 2.4 wide in the south wall around x -2,
    /// a window in the north wall, and a gateway 4 high in the west wall.
    /// </summary>
    public static Opening[] Read(string plan) => [.. plan.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(ReadOne)];

    /// <summary>Gaps as high as the wall.</summary>
    public static Opening[] Gaps(ReadOnlySpan<(float From, float To)> gaps, float height)
    {
        var made = new Opening[gaps.Length];
        for (var i = 0; i < gaps.Length; i++) made[i] = new Opening(' ', (gaps[i].From + gaps[i].To) * 0.5f, gaps[i].To - gaps[i].From, 0f, height);
        return made;
    }

    private static Opening ReadOne(string text)
    {
        var words = text.Split(' ');
        var window = words[0][0] == 'w';
        var measures = words[1].Split('@');
        return new Opening(
            words[0][^1], Number(measures[1]), Number(measures[0]), window ? WindowSill : 0f,
            words.Length > 2 ? Number(words[2][1..]) : window ? WindowHead : DoorHead);
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
