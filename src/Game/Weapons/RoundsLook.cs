namespace Quellor;

/// <summary>Colours of special rounds on the head-up display.</summary>
public static class RoundsLook
{
    private static readonly Color Piercing = new(0.45f, 0.74f, 1f);
    private static readonly Color Incendiary = new(1f, 0.84f, 0.22f);

    public static Color Counter(RoundsKind rounds, Color normal) => rounds switch
    {
        RoundsKind.ArmorPiercing => Piercing,
        RoundsKind.Incendiary => Incendiary,
        _ => normal,
    };

    public static Color Reserve(RoundsKind rounds, Color normalDim) =>
        rounds == RoundsKind.None ? normalDim : Color.Lerp(Counter(rounds, normalDim), normalDim, 0.35f).WithAlpha(normalDim.A);

    /// <summary>Of a plain hit. Whoever has chosen a palette for his eyes would take blue for a headshot and yellow for a kill.</summary>
    public static Color Marker(RoundsKind rounds, Color plain) =>
        rounds == RoundsKind.None || GameSettings.CurrentPalette != (int)GameSettings.Palette.Default ? plain : Color.Lerp(plain, Counter(rounds, plain), 0.75f);
}
