namespace Quellor;

/// <summary>How somebody of the squad is.</summary>
public enum ChipState : byte { Fine, Down, Reviving, Out, Paused, Silent }

/// <summary>Who somebody of the squad is.</summary>
public enum ChipKind : byte { Companion, Human, PartnerCompanion }

/// <summary>What the squad strip says of each mate, and where the chips stand. Sizes are units of the display.</summary>
public static class SquadStripRules
{
    public const float Gap = 6f, PlateGap = 5f, TopGap = 12f;

    private const float MaxRowFraction = 0.42f, MaxRowW = 640f, BaseFont = 19f, PhoneBoost = 1.1f, Room = 11f;

    public static ChipState StateOf(bool dead, bool downed, bool reviving) => dead ? ChipState.Out : !downed ? ChipState.Fine : reviving ? ChipState.Reviving : ChipState.Down;

    /// <summary>Where little is shown it appears when somebody needs help.</summary>
    public static bool Visible(HudMode mode, int chips, bool anyDown) => chips > 0 && (mode != HudMode.Minimal || anyDown);

    /// <param name="secondsLeft">Until he bleeds out, or -1.</param>
    /// <param name="withName">There is room for it.</param>
    public static string Label(string name, ChipState state, int secondsLeft, bool withName)
    {
        var first = withName ? name.ToUpperInvariant() : "";
        var second = state == ChipState.Paused ? "PAUSED" : state == ChipState.Silent ? "NO SIGNAL" : state == ChipState.Down && secondsLeft >= 0 ? Numbers.Of(secondsLeft) + "s" : "";
        return first.Length > 0 && second.Length > 0 ? $"{first}  {second}" : first + second;
    }

    /// <summary>How many letters of a name tell of lost health, from its end, and how many of armour, from its beginning.</summary>
    /// <param name="health">Share that is left.</param>
    public static (int Red, int Blue) NameTint(int letters, float health, float armor)
    {
        if (letters < 1) return (0, 0);
        var red = health < 0.995f ? Math.Clamp((int)MathF.Ceiling((1f - Maths.Clamp01(health)) * letters), 1, letters) : 0;
        var blue = armor > 0.002f ? Math.Clamp((int)MathF.Ceiling(Math.Min(armor, 1f) * letters), 1, letters) : 0;
        if (red + blue <= letters) return (red, blue);
        red = Math.Max(letters - blue, blue > 0 && letters > 1 ? 1 : 0);
        return (red, Math.Min(blue, letters - red));
    }

    /// <summary>Whoever needs help pulses.</summary>
    public static float Alpha(ChipState state, ChipKind kind, float time) => (kind == ChipKind.PartnerCompanion ? 0.6f : 1f) * state switch
    {
        ChipState.Down => 0.775f + 0.225f * MathF.Sin(8f * time),
        ChipState.Out => 0.7f,
        ChipState.Paused or ChipState.Silent => 0.8f,
        _ => 1f,
    };

    public static float Font(float k, int screenHeight, bool phone) => Math.Max(phone ? Maths.Round(BaseFont * PhoneBoost) : BaseFont, CentreRules.MinFont(k, screenHeight));

    public static float Height(float font) => font + Room;

    /// <summary>There is room for all names.</summary>
    /// <param name="names">Widths of the labels.</param>
    /// <param name="height">Of the row.</param>
    /// <param name="container">Width of the display.</param>
    /// <param name="free">Until something else begins.</param>
    public static bool NamesFit(ReadOnlySpan<float> names, float height, float container, float free) => RowWidth(names, height) <= Math.Min(free, Math.Min(MaxRowW, MaxRowFraction * container));

    public static float ChipWidth(float label, float height) => height + (label > 0f ? label + PlateGap : 0f);

    private static float RowWidth(ReadOnlySpan<float> labels, float height)
    {
        var width = Gap * (labels.Length - 1);
        foreach (var label in labels) width += ChipWidth(label, height);
        return width;
    }
}
