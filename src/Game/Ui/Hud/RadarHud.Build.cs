/*
 * Builds the radar's tree of pieces under the player's display and keeps the parts that change
 * with language or scale up to date. Build runs from OnLateUpdate whenever _root is missing; it
 * makes every mark in advance and leaves it switched off, so that later frames only move, colour
 * and switch them. The map hangs under _world, which turns as a whole, while the marks hang in a
 * layer that doesn't turn and get positions that are already turned. NameCompass is called on each
 * Draw, but does its work only after a change.
 */
namespace Quellor;

// Its pieces, from back to front. Whatever moves is made once and switched on when it is needed.
public sealed partial class RadarHud
{
    private const float Size = 2f * RadarRules.Half;
    private const float Strip = 20f;

    /// <summary>Of stations and crates.</summary>
    internal const float IconSide = 20f;

    /// <summary>
    /// Colour of the backing as long as there is no picture of the map; Photograph swaps it for
    /// RadarBaker.Dark once there is one.
    /// </summary>
    private static readonly Color Unmapped = new(0.02f, 0.035f, 0.04f, 0.78f);
    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Vector2 TopLeft = Vector2.UnitY;
    private static readonly string[] CompassNames = ["N", "NE", "E", "SE", "S", "SW", "W", "NW"];

    private readonly LocText[] _compass = new LocText[8];
    private readonly UiImage[] _enemies = new UiImage[MaxEnemies];
    private readonly UiImage[] _allies = new UiImage[MaxAllies];
    /// <summary>
    /// FindStations fills one slot for each entry of StationKinds.Shelves and Build reads three of
    /// them, so the length here, that of _stationAt and that of Shelves must stay equal.
    /// </summary>
    private readonly UiImage[] _stations = new UiImage[3];
    private readonly UiImage[] _crates = new UiImage[3];
    /// <summary>
    /// Null until Build has run. OnLateUpdate takes its absence as the sign to build, so the other
    /// pieces may be used only while it exists.
    /// </summary>
    private UiRect? _root;
    private CanvasGroup _group = null!;
    private UiRect _world = null!;
    private UiRawImage _map = null!;
    private UiImage _back = null!;
    private UiImage _arrow = null!;
    private UiImage _heading = null!;
    private UiRawImage _scan = null!;
    /// <summary>
    /// What the compass was last written for. The default has no language and a scale of 0, so the
    /// first call of NameCompass goes through.
    /// </summary>
    private (string Language, float PerPixel) _namedFor;

    private void Build(UiRect hud)
    {
        _root = UiKit.Rect("Radar", hud, TopLeft, TopLeft, Vector2.Zero, new(Size));
        // Starts at alpha 0 and lets pointers through; OnLateUpdate fades it in.
        _group = _root.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        _back = UiKit.Image("Back", _root, Middle, Middle, Vector2.Zero, new(Size), Unmapped, UiKit.White);
        var clip = _root.AddChild("Clip").Stretch(1f, 1f, 1f, 1f);
        clip.Object.Add<UiMask>();
        // Has no size and sits in the middle, where the player is. Turning it therefore turns the
        // map about the player, however far the map itself has been shifted.
        _world = UiKit.Rect("World", clip, Middle, Middle, Vector2.Zero, Vector2.Zero);
        _map = Raw("Map", _world, null, 0.92f);
        _map.Rect.Place(Middle, Middle, Vector2.Zero, new(Size));
        _map.Enabled = false;
        _scan = Raw("Scan", clip, RadarBaker.Scanlines, 0.22f);
        _scan.Color = Color.Black.WithAlpha(0.22f);
        _scan.Rect.Stretch();
        // 30 m across, so 15 m from the player: the distance up to which RadarRules.Alpha shows an
        // enemy at full strength without a shot. From there it falls to nothing at 17 m.
        UiKit.Image("NearRing", clip, Middle, Middle, Vector2.Zero, new(30f * RadarRules.Scale), new Color(0.75f, 0.9f, 0.92f, 0.12f), RadarBaker.Ring);

        // A sibling of _world and not its child, so that icons stay upright when the map turns.
        // OnRadar does the turning for their positions.
        var layer = UiKit.Rect("Contacts", clip, Middle, Middle, Vector2.Zero, Vector2.Zero);
        for (var i = 0; i < _stations.Length; i++) _stations[i] = Mark("Station", IconSide, StationKinds.Marker, StationKinds.MarkerIcon(StationKinds.Shelves[i])!);
        for (var i = 0; i < _crates.Length; i++) _crates[i] = Mark("Care", IconSide, CarePackage.MarkerColor, HudIcons.Get(HudIcons.CarePackage)!);
        for (var i = 0; i < _allies.Length; i++) _allies[i] = Mark("Ally", 13f, GameSettings.AllyPartnerColor, RadarBaker.Arrow);
        for (var i = 0; i < _enemies.Length; i++) _enemies[i] = Mark("Enemy", 9f, GameSettings.EnemyColor, RadarBaker.Disc);
        _arrow = UiKit.Image("Player", clip, Middle, Middle, Vector2.Zero, new(23f), GameSettings.SelfColor, RadarBaker.Arrow);
        var rim = _arrow.Object.Add<UiOutline>();
        (rim.Width, rim.Color) = (2f, Color.Black.WithAlpha(0.85f));

        // The order matters: made after the marks and the player's arrow, the noise covers them,
        // and made before the strip, it leaves the compass readable.
        BuildNoise(clip);
        var strip = UiKit.Image("Strip", clip, new(0.5f, 1f), new(0.5f, 1f), Vector2.Zero, new(Size, Strip), Color.Black.WithAlpha(0.45f), UiKit.White).Rect;
        _heading = UiKit.Image("Heading", strip, new(0.5f, 0f), new(0.5f, 0f), Vector2.Zero, new(2f, 5f), GameSettings.SelfColor, UiKit.White);
        for (var i = 0; i < _compass.Length; i++)
        {
            // Even indices are the four main directions and get the stronger ink. The words
            // themselves come from NameCompass.
            _compass[i] = UiKit.Text(CompassNames[i], strip, Middle, Middle, Vector2.Zero, new(40f, Strip), 15, TextAlign.Center, i % 2 == 0 ? UiKit.Ink : UiKit.Dim, bold: true);
            _compass[i].Raw = true;
        }

        Frame();
        UiTheme.Apply(_root, hud: true);

        UiImage Mark(string name, float side, Color colour, Sprite sprite)
        {
            var made = UiKit.Image(name, layer, Middle, Middle, Vector2.Zero, new(side), colour, sprite);
            made.Object.SetActive(false);
            return made;
        }
    }

    /// <summary>Letters of a compass are no keys of a keyboard: they have rows of their own in the tables.</summary>
    private void NameCompass()
    {
        // Who plays on the glass may have made the map larger than all else.
        var perPixel = HudScale.PerPixel / _root!.Parent!.Scale.Y;
        if (_namedFor == (Loc.Lang, perPixel)) return;
        _namedFor = (Loc.Lang, perPixel);
        for (var i = 0; i < _compass.Length; i++)
        {
            // Loc.T gives back the key itself when a table has no such row; the English letters
            // stand in then.
            var key = "compass " + CompassNames[i];
            _compass[i].Text = Loc.T(key) is var name && name != key ? name : CompassNames[i];
            UiTheme.Style(_compass[i], HudScale.Font(i % 2 == 0 ? 15 : 12), bold: true);
        }

        // Between few pixels they would beat against one another.
        _scan.Enabled = Screen.Height >= HudRules.ReferenceHeight;
        // Turns units into pixels before counting. With perPixel at 0.5, a height of 220 units is
        // 440 pixels and a line is 2 pixels high, which gives 440 / (3 * 2), about 73.3 repeats.
        _scan.Window = new Rect(0f, 0f, 1f, RadarBaker.Repeats(_scan.Rect.Height / perPixel, 1f / perPixel));
    }

    private static UiRawImage Raw(string name, UiRect parent, Texture? texture, float alpha)
    {
        var made = parent.AddChild<UiRawImage>(name);
        (made.Texture, made.Color, made.IsTarget) = (texture, Color.White.WithAlpha(alpha), false);
        return made;
    }

    /// <summary>A thin line around it, with bright corners.</summary>
    private void Frame()
    {
        var line = UiKit.Ink.WithAlpha(0.26f);
        var corner = UiKit.Accent.WithAlpha(0.9f);
        // 0 and 1 are opposite edges, used as anchor and pivot alike, so each piece lies just
        // inside its edge. The inner loop pairs them into four corners with two ticks each. They
        // hang on _root, outside the mask.
        foreach (var side in (ReadOnlySpan<float>)[0f, 1f])
        {
            UiKit.Image("FrameH", _root!, new(0.5f, side), new(0.5f, side), Vector2.Zero, new(Size, 1.5f), line, UiKit.White);
            UiKit.Image("FrameV", _root!, new(side, 0.5f), new(side, 0.5f), Vector2.Zero, new(1.5f, Size), line, UiKit.White);
            foreach (var end in (ReadOnlySpan<float>)[0f, 1f])
            {
                UiKit.Image("TickH", _root!, new(side, end), new(side, end), Vector2.Zero, new(12f, 2f), corner, UiKit.White);
                UiKit.Image("TickV", _root!, new(side, end), new(side, end), Vector2.Zero, new(2f, 12f), corner, UiKit.White);
            }
        }
    }
}
