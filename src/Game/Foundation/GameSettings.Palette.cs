namespace Quellor;

/// <summary>The colours that tell friend from enemy, for every kind of eyes.</summary>
public static partial class GameSettings
{
    public enum Palette { Default, Deuteranopia, Protanopia, Tritanopia }

    /// <param name="crossOutline">Opacity of the black line around the crosshair.</param>
    /// <param name="hitOutline">Opacity of the black line around hit markers.</param>
    public readonly record struct PaletteDef(
        Color enemy, Color crossEnemy, Color hitKill, Color hitHead, Color human, Color partner, Color downed, Color self, float crossOutline, float hitOutline);

    public static readonly string[] PaletteNames = ["DEFAULT", "DEUTERANOPIA", "PROTANOPIA", "TRITANOPIA"];

    public static readonly Color PartnerGreen = C(0.22f, 0.95f, 0.42f);

    public static readonly PaletteDef[] Palettes =
    [
        //  enemy                   crossEnemy              hitKill                 hitHead                 human                   partner                 downed                  self                    outlines
        new(C(1f, 0.26f, 0.2f),     C(0.95f, 0.25f, 0.2f),  C(0.95f, 0.25f, 0.2f),  C(1f, 0.72f, 0.25f),    C(0.42f, 0.72f, 1f),    C(0.45f, 0.92f, 0.55f), C(1f, 0.62f, 0.2f),     C(1f, 0.85f, 0.32f),    0.5f, 0.6f),
        new(C(1f, 0.55f, 0f),       C(1f, 0.58f, 0.05f),    C(1f, 0.55f, 0f),       C(0.3f, 0.66f, 1f),     C(0.3f, 0.62f, 1f),     C(0.6f, 0.9f, 1f),      C(0.95f, 0.95f, 0.95f), C(0.95f, 0.95f, 0.95f), 0.8f, 0.75f),
        new(C(1f, 0.74f, 0f),       C(1f, 0.76f, 0f),       C(1f, 0.74f, 0f),       C(0.3f, 0.66f, 1f),     C(0.3f, 0.62f, 1f),     C(0.6f, 0.9f, 1f),      C(0.95f, 0.95f, 0.95f), C(0.95f, 0.95f, 0.95f), 0.8f, 0.75f),
        new(C(1f, 0.15f, 0.42f),    C(1f, 0.15f, 0.42f),    C(1f, 0.15f, 0.42f),    C(0.2f, 0.9f, 0.85f),   C(0.42f, 0.72f, 1f),    C(0.45f, 0.92f, 0.55f), C(0.95f, 0.95f, 0.95f), C(0.95f, 0.95f, 0.95f), 0.7f, 0.7f),
    ];

    public static int MarkerPalette => Options.Palette;

    public static int CurrentPalette => MarkerPalette;

    public static Color EnemyColor => Colors.enemy;
    public static Color CrosshairColor => Colors.crossEnemy;
    public static Color CompanionColor => Colors.human;
    public static Color AllyPartnerColor => Colors.partner;
    public static Color AllyDownedColor => Colors.downed;
    public static Color SelfColor => Colors.self;

    /// <summary>The partner behind the other controls; a stronger green where eyes can tell it.</summary>
    public static Color CoopPartnerColor => CurrentPalette == (int)Palette.Default ? PartnerGreen : Colors.partner;

    public static Color CrosshairOutline => Color.Black.WithAlpha(Colors.crossOutline);
    public static Color HitMarkerOutline => Color.Black.WithAlpha(Colors.hitOutline);

    /// <summary>What marks an enemy in red, for whoever can't see red: in the colour that he has chosen instead.</summary>
    public static Color EnemySign(Color red) => CurrentPalette == (int)Palette.Default ? red : Colors.enemy;

    private static ref readonly PaletteDef Colors => ref Palettes[CurrentPalette];

    public static Color HitMarkerColor(bool kill, bool headshot) => kill ? Colors.hitKill : headshot ? Colors.hitHead : UiKit.Ink;

    public static Color C(float r, float g, float b) => new(r, g, b);
}
