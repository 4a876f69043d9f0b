/*
 * Shows the state of an underbarrel weapon, or of explosive bolts, in a chip beside the
 * ammunition, and lays a ladder of distances over the display while a launcher aims. Build has to
 * run first; until then OnLateUpdate returns at once. Each late update decides whether the chip
 * and the sight are on, places the chip, and hands the numbers to Count and the key to SayKey.
 * Those two, LaySight and ClearOfButtons remember what they last worked from and skip the costly
 * part while it is unchanged, so whatever a new display depends on must go into the remembered
 * value too.
 */
namespace Quellor;

/// <summary>
/// The weapon under the barrel: beside the ammunition what is in its tube, what is left for it, and the key that raises it; and while a
/// launcher aims, a ladder of distances to lay on the target. A crossbow's bolts that burst are chosen with the same key, and told of in the same place.
/// </summary>
[Order(late: PlayerHud.LateOrder + 1)]
public sealed class LauncherHud : Component
{
    private const int Pips = 3;
    private const float Room = 185f, Top = 85f, LoadLength = 150f, Resting = 0.7f, FadeSpeed = 6f;

    /// <summary>Units of the ladder: half a long step, room around it, and its lines.</summary>
    private const float StepHalf = 56f, Margin = 26f, Line = 3f;

    /// <summary>
    /// Runs parallel to _steps and _distances, and LaySight takes the last entry for the lowest
    /// step.
    /// </summary>
    private static readonly int[] Ranges = [25, 50, 75, 100, 150];
    private static readonly Vector2 Middle = new(0.5f), Corner = Vector2.UnitX;
    private static readonly Color Unlit = Color.White.WithAlpha(0.18f);

    private readonly UiImage[] _pips = new UiImage[Pips];
    private readonly UiImage[] _steps = new UiImage[Ranges.Length], _frame = new UiImage[4];
    private readonly UiText[] _distances = new UiText[Ranges.Length];
    private PlayerCombat? _combat;
    private UiRect? _chip;
    private UiRect _sight = null!;
    private CanvasGroup _chipGroup = null!, _sightGroup = null!;
    private UiText _label = null!, _tube = null!, _spare = null!, _word = null!, _hold = null!;
    private HudKeyPlate _key = null!;
    private UiImage _loadBack = null!, _load = null!;
    /// <summary>
    /// Starts with a count of -1, which no real load equals, so the first Count writes everything.
    /// </summary>
    private (int Loaded, int? Spare, bool Pips) _shown = (-1, null, false);
    private (string? Key, bool Held, string Word, string Language) _shownKey = (null, false, "", "");
    /// <summary>
    /// The field of view, in degrees, for which the ladder was last laid out. At 0 the first sight
    /// is sure to be laid.
    /// </summary>
    private float _sightFor;

    /// <summary>Where it was last clear of the buttons: to look for such a place is too much for every frame.</summary>
    private (HudBox Usual, int Stamp, HudBox Free) _clear;

    /// <param name="beside">The ammunition.</param>
    /// <param name="middle">The whole display.</param>
    internal void Build(PlayerCombat combat, UiRect beside, UiRect middle)
    {
        _combat = combat;
        _chip = UiKit.Rect("Launcher", beside, Corner, Corner, Vector2.Zero, new(190f, 100f));
        _chipGroup = _chip.Object.Add<CanvasGroup>();
        _chipGroup.BlocksPointer = false;
        _label = UiKit.Text("Label", _chip, Corner, Corner, new(0f, 61f), new(260f, 22f), 18, TextAlign.BottomRight, UiKit.Ink, bold: true);
        _tube = UiKit.Text("Tube", _chip, Corner, Corner, new(-50f, 12f), new(50f, 52f), 46, TextAlign.BottomRight, UiKit.Ink, bold: true);
        _spare = UiKit.Text("Spare", _chip, Corner, Corner, new(0f, 18f), new(48f, 30f), 24, TextAlign.BottomRight, UiKit.Ink.WithAlpha(0.75f));
        // The first pip is the larger one and stands furthest left, at -148; the others follow at
        // -130 and -112. Count lights the first for the loaded round and the others for spare
        // ones.
        for (var i = 0; i < Pips; i++)
            _pips[i] = UiKit.Image("Pip" + Numbers.Of(i), _chip, Corner, Corner, new(-112f - (Pips - 1 - i) * 18f, 22f), i == 0 ? new(13f, 24f) : new(10f, 18f), UiKit.Ink, UiKit.White);
        (_word, _hold) = (Hint("Word"), Hint("Hold"));
        _key = new HudKeyPlate(_chip, "Key", Corner, new(1f, 0.5f), 22f, 14);
        _loadBack = UiKit.Image("ReloadBg", _chip, Corner, Corner, new(0f, 17f), new(LoadLength, 4f), Color.White.WithAlpha(0.15f), UiKit.White);
        _load = UiKit.Image("Reload", _loadBack.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(0f, 4f), UiKit.Accent, UiKit.White);
        BuildSight(middle);
        UiTheme.Apply(_chip, hud: true);
        UiTheme.Apply(_sight, hud: true);
        _chip.Object.SetActive(false);

        UiText Hint(string name) => UiKit.Text(name, _chip, Corner, Corner, new(0f, -4f), new(190f, 18f), 15, TextAlign.BottomRight, UiKit.Ink.WithAlpha(0.85f), bold: true);
    }

    protected override void OnLateUpdate()
    {
        if (!_chip.Exists() || !_combat.Exists()) return;
        var gun = _combat.Current;
        // On the glass, their own button says all of it.
        var bolts = gun is { RewardAltLeft: > 0 } && GameSettings.Prompts != GameSettings.PromptScheme.Touch;
        var shown = (bolts || gun is { HasUnderbarrelWeapon: true }) && _combat.health.Live() is { IsAlive: true };
        if (_chip.Object.ActiveSelf != shown) _chip.Object.SetActive(shown);
        var (active, shotgun) = (_combat.LauncherActive, gun is { HasUnderShotgun: true });
        // Begins when the aim is 55% raised and is full at 90%: a blend of 0.725 gives 0.5.
        var aim = shown && active && !shotgun ? Maths.SmoothStep(0f, 1f, (_combat.AdsBlend - 0.55f) / 0.35f) : 0f;
        // Comes before the return below, so that the sight also goes out when the weapon is put
        // away or its owner dies.
        if (_sight.Object.ActiveSelf != aim > 0.01f) _sight.Object.SetActive(aim > 0.01f);
        if (aim > 0.01f) LaySight(aim, _combat.rig.Live()?.cam.Live()?.FieldOfView ?? 60f);
        if (!shown) return;

        // The corner of the clean display is smaller, but what stands beside it is not.
        var full = HudPrefs.Mode == HudMode.Full;
        // Dividing by the scale of the clean corner cancels what the chip inherits from it, which
        // leaves 0.95 on the display.
        var (at, scale) = full ? (new Vector2(-372f, 6f), 1f) : (new Vector2(-520f, 4f), 0.95f / HudCoreLayout.CleanAmmoScale);
        // Between buttons on the glass, the ammunition hangs at the top, and news stand beside it.
        if (_chip.Parent!.CanvasBounds().Right < _chip.Canvas!.Size.X * 0.5f) at = ClearOfButtons(new Vector2(0f, -Top * scale - PlayerHud.Local!.TrayFoot), scale);
        (_chip.Position, _chip.Scale) = (at, new Vector2(scale));
        _chipGroup.Alpha = Maths.MoveTowards(_chipGroup.Alpha, active || _combat.RewardExplosiveSelected ? 1f : Resting, FadeSpeed * Clock.Delta);
        if (bolts)
        {
            // Bolts have neither reserve nor pips, so the number moves to the right edge, where
            // the reserve would stand.
            Count(gun!.RewardAltLeft, spare: null, pips: false);
            (_label.Text, _label.Color, _tube.Color) = ("EXPLOSIVE BOLTS", _combat.RewardExplosiveSelected ? UiKit.Accent : UiKit.Ink, UiKit.Ink);
            SayKey("");
            // The return below skips the code that would switch the loading bar off, so a bar left
            // from a launcher has to go here.
            _loadBack.Object.SetActive(false);
            return;
        }

        Count(gun!.LauncherLoaded, gun.LauncherReserve, pips: !shotgun);
        var empty = gun is { LauncherLoaded: 0, LauncherReserve: 0 };
        _label.Color = empty ? UiKit.Danger : active ? UiKit.Accent : UiKit.Ink;
        _tube.Color = empty ? UiKit.Danger : UiKit.Ink;
        _label.Text = (shotgun, active, gun.LauncherReloading) switch
        {
            (false, false, _) => "40MM",
            (false, true, true) => "40MM  LOADING",
            (false, true, false) => "40MM  LAUNCHER",
            (true, false, _) => "12G",
            (true, true, true) => "12G  LOADING",
            (true, true, false) => "12G  SHOTGUN",
        };
        var touch = GameSettings.Prompts == GameSettings.PromptScheme.Touch;
        // Names what the key brings into the hands next, not what is in them. On touch no key is
        // drawn, so the word itself says where to tap.
        SayKey(touch ? active ? "TAP RIFLE" : shotgun ? "TAP 12G" : "TAP 40MM" : active ? "RIFLE" : shotgun ? "SHOTGUN" : "LAUNCHER");
        var loads = active && gun.LauncherReloading;
        if (_loadBack.Object.ActiveSelf != loads) _loadBack.Object.SetActive(loads);
        // Grows from the left: half loaded is 75 of 150 units.
        if (loads) _load.Rect.SizeDelta = new Vector2(LoadLength * gun.LauncherReloadProgress, 4f);
    }

    private Vector2 ClearOfButtons(Vector2 at, float scale)
    {
        var (display, beside) = (PlayerHud.Local!.Root, _chip!.Parent!);
        // The chip hangs from the lower right corner of its parent, so the parent's width turns
        // its position into one counted from the left.
        var foot = at with { X = at.X + beside.Size.X };
        var (low, high) = (display.From(beside, foot - new Vector2(Room * scale, 0f)), display.From(beside, foot + new Vector2(0f, Top * scale)));
        var usual = new HudBox(low.X, low.Y, high.X, high.Y);
        // HudPlacement.Free is asked again only when the usual box or the stamp has changed.
        if ((_clear.Usual, _clear.Stamp) != (usual, HudPlacement.Stamp)) _clear = (usual, HudPlacement.Stamp, HudPlacement.Free(usual));
        var free = _clear.Free;
        // The shift is measured in units of the display, and the factor turns it into the
        // parent's: if a box 85 high covers 68 there, a shift of 40 becomes 50.
        return at + new Vector2(free.x0 - low.X, free.y0 - low.Y) * (Top * scale / (high.Y - low.Y));
    }

    /// <param name="spare">Null where nothing else is left for it.</param>
    private void Count(int loaded, int? spare, bool pips)
    {
        var now = (loaded, spare, pips);
        // Anything new that is shown here has to join the tuple, or its changes would be missed.
        if (_shown == now) return;
        _shown = now;
        _tube.Text = Numbers.Of(loaded);
        _spare.Text = spare is { } left ? "/ " + Numbers.Of(left) : "";
        _tube.Rect.Position = new Vector2(spare is null ? 0f : -50f, 12f);
        for (var i = 0; i < Pips; i++)
        {
            _pips[i].Object.SetActive(pips);
            // With one spare round the second pip is lit and the third is not; more than two spare
            // look like two. A null spare compares as false and lights neither.
            _pips[i].Color = (i == 0 ? loaded > 0 : spare >= i) ? UiKit.Ink : Unlit;
        }
    }

    /// <summary>The key, and what comes into the hands with it.</summary>
    private void SayKey(string word)
    {
        var scheme = GameSettings.Prompts;
        var touch = scheme == GameSettings.PromptScheme.Touch;
        var pad = scheme == GameSettings.PromptScheme.Gamepad;
        var key = touch ? null : GameSettings.KeyText("Launcher", "key/5");
        var held = _combat!.input.Live() is { LauncherIsHeld: true };
        // The language belongs to the comparison because the word's measured width places all that
        // stands left of it.
        if (_shownKey == (key, held, word, Loc.Lang)) return;
        _shownKey = (key, held, word, Loc.Lang);
        _word.Text = word;
        // Laid out from right to left with gaps of 6: a word 60 wide puts the key at -66, and if
        // Set returns 22, HOLD ends at -94.
        var x = -_word.PreferredWidth - 6f;
        _key.Position = new Vector2(x, 5f);
        x -= _key.Set(key, pad) + 6f;
        _hold.Text = held ? "HOLD" : "";
        _hold.Rect.Position = new Vector2(x, -4f);
    }

    private void BuildSight(UiRect middle)
    {
        _sight = UiKit.Rect("LeafSight", middle, Middle, Middle, Vector2.Zero, new(10f));
        _sightGroup = _sight.Object.Add<CanvasGroup>();
        _sightGroup.BlocksPointer = false;
        for (var i = 0; i < _frame.Length; i++) _frame[i] = Bar("Frame" + Numbers.Of(i), UiKit.Ink.WithAlpha(0.75f));
        Bar("Aim", UiKit.Ink).Rect.SizeDelta = new Vector2(7f);
        for (var i = 0; i < Ranges.Length; i++)
        {
            _steps[i] = Bar("Bar" + Numbers.Of(Ranges[i]), UiKit.Ink);
            _distances[i] = UiKit.Text("M" + Numbers.Of(Ranges[i]), _sight, Middle, new(1f, 0.5f), Vector2.Zero, new(70f, 24f), 20, TextAlign.Right, UiKit.Ink);
            _distances[i].Text = Numbers.Of(Ranges[i]);
            _distances[i].Object.Add<UiOutline>();
        }

        _sight.Object.SetActive(false);

        // The size here is only a start: the dot gets its own in BuildSight, steps and frame get
        // theirs in LaySight.
        UiImage Bar(string name, Color colour)
        {
            var bar = UiKit.Image(name, _sight, Middle, Middle, Vector2.Zero, new(2f), colour, UiKit.White);
            bar.Object.Add<UiOutline>();
            return bar;
        }
    }

    /// <summary>Each step stands where its distance lies below the aim.</summary>
    private void LaySight(float alpha, float view)
    {
        _sightGroup.Alpha = alpha;
        // Whoever leans tilts his view, and a grenade falls straight down all the same.
        _sight.Rotation = -(_combat!.motor.Live()?.LeanRollDegrees ?? 0f);
        // Alpha and tilt change from frame to frame and are set above; the ladder itself depends
        // on the field of view and is laid again only when that moves.
        if (Math.Abs(view - _sightFor) < 0.01f) return;
        _sightFor = view;
        // Units on the display for a tangent of 1: with a height of 1080 and a view of 60 degrees,
        // 540 / 0.577 is about 935, so a drop of 5 degrees lies about 82 units below the aim.
        var scale = _sight.Parent!.Height * 0.5f / MathF.Tan(view * 0.5f * Maths.DegreesToRadians);
        var y = 0f;
        for (var i = 0; i < Ranges.Length; i++)
        {
            y = -scale * MathF.Tan(LauncherGrenade.HoldOverDegrees(Ranges[i]) * Maths.DegreesToRadians);
            (_steps[i].Rect.Position, _steps[i].Rect.SizeDelta) = (new Vector2(0f, y), new Vector2(StepHalf * (i % 2 == 0 ? 2f : 1.4f), Line));
            _distances[i].Rect.Position = new Vector2(-StepHalf - Margin - 10f, y);
        }

        // The frame reaches from 40 above the aim to 24 below the last step, whose y is still held
        // from the loop. With that step at -200 the foot is at -224, and the sides are 264 high
        // around -92.
        const float top = 40f;
        var (side, bottom) = (StepHalf + Margin, y - 24f);
        Place(_frame[0], new(-side, (bottom + top) * 0.5f), new(Line + 1f, top - bottom));
        Place(_frame[1], new(side, (bottom + top) * 0.5f), new(Line + 1f, top - bottom));
        Place(_frame[2], new(0f, top), new(side * 2f + Line, Line + 1f));
        // The two crossbars are one line width longer than the distance between the sides, 167 for
        // 164, to close the corners.
        Place(_frame[3], new(0f, bottom), new(side * 2f + Line, Line + 1f));

        static void Place(UiImage line, Vector2 at, Vector2 size) => (line.Rect.Position, line.Rect.SizeDelta) = (at, size);
    }
}
