/*
 * Shows the state of combat.Current in the ammo corner and in a hint below the middle. BuildAmmo
 * makes the pieces and has to run first; LayOutAmmo restyles them for the HUD mode and forgets
 * what was shown, so that the next tick writes it again. TickAmmo reads the gun and hands its
 * values to ShowRocket, ShowTicks, ShakeTicks, ShowBar and AmmoHint. The _shown fields hold what
 * is on the display, and texts are written and measured only when those differ. Positions build on
 * measured widths, so a text has to be set before whatever stands beside it is placed.
 */
namespace Quellor;

// Lower right: the gun in hand, its rounds as number and ticks, a bar while it reloads or glows. What is missing is said below the middle.
public sealed partial class PlayerHud
{
    /// <summary>
    /// Both the number of ticks built and the largest magazine that gets one for each round. It
    /// can't go below the ten that larger magazines use.
    /// </summary>
    private const int TickMax = 30;
    private const float TickHeight = 11f;
    private const float BarHeight = 4f;

    /// <summary>Seconds for which a shot shakes the ticks, and how far.</summary>
    private const float ShotShakes = 0.15f, ShotShakesBy = 4f;

    /// <summary>
    /// With 30 rounds the limit is 7.5, so 7 left is low and 8 isn't. A gun that holds a single
    /// round is low only when empty.
    /// </summary>
    private const float LowShare = 0.25f;
    private const string HintNoAmmo = "NO AMMO";
    private const string HintOverheat = "OVERHEATED";
    private const string HintReload = "RELOAD";
    private const string HintLowAmmo = "LOW AMMO";
    private const string HintNo40 = "NO 40MM ROUNDS";
    private const string HintNoShells = "NO SHELLS";

    /// <summary>Quieter than the rounds in the gun, and still to be read before a bright wall.</summary>
    private static readonly Color ReserveInk = UiKit.Ink.WithAlpha(0.8f);

    private readonly UiImage[] _ticks = new UiImage[TickMax];
    private UiRect _ammoRoot = null!;
    private TouchControls? _glass;
    private UiText _magText = null!;
    private UiText _reserveText = null!;
    private UiText _weaponText = null!;
    private UiText _abilityText = null!;
    private UiText _reloadHint = null!;
    private HudKeyPlate _reloadKey = null!;
    private UiImage _rocketSign = null!;
    private HudKeyPlate _rocketKey = null!;
    private UiImage _reloadBar = null!;
    private UiImage _reloadBarBack = null!;
    private UiRect _tickRow = null!;
    private (WeaponData? gun, RoundsKind rounds, string language) _shownWeapon;
    /// <summary>
    /// No real count is -1, so the first tick writes the number.
    /// </summary>
    private int _shownMag = -1;
    private int _shownReserve = -1;
    private (bool Raised, bool Loads, string? Key, string Language) _shownRocket = (false, false, null, "");
    private (int mag, int size) _ticksShown = (-1, -1);
    private float _tickLength;
    /// <summary>
    /// Where the row rests. ShakeTicks adds its swing to this and not to the last position, so the
    /// row can't drift.
    /// </summary>
    private Vector2 _tickPlace;
    private float _shotShake;
    private float _swappedAt = -99f;
    private string _shownHint = "";
    private (string? key, string language) _hintLaidOutFor = (null, "");
    private float _hintAge;
    private bool _hintIsEarly;

    private void BuildAmmo()
    {
        _ammoRoot = UiKit.Rect("Ammo", Root, LowerRight, LowerRight, Vector2.Zero, new(HudCoreLayout.AmmoW, HudCoreLayout.AmmoH));
        UiKit.Image("AmmoScrim", _ammoRoot, LowerRight, LowerRight, new(96f, -66f), new(540f, 340f), Color.Black.WithAlpha(HudRules.ScrimAlpha), HudArt.Shade);
        _magText = UiKit.Text("Mag", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(200f, 80f), HudRules.MagFontFull, TextAlign.BottomRight, UiKit.Ink, bold: true);
        _reserveText = UiKit.Text("Reserve", _ammoRoot, LowerRight, LowerRight, new(0f, 34f), new(200f, 40f), HudRules.ReserveFontFull, TextAlign.BottomRight, UiKit.Dim, bold: true);
        _weaponText = UiKit.Text("Weapon", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(360f, 24f), HudRules.WeaponFontFull, TextAlign.BottomRight, UiKit.Ink, bold: true);
        _abilityText = UiKit.Text("Ability", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(200f, 30f), 17, TextAlign.BottomRight, UiKit.Accent, bold: true);
        _rocketSign = UiKit.Image("Rocket", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(46f), UiKit.Ink, HudIcons.Get(HudIcons.HudRocket));
        _rocketKey = new HudKeyPlate(_ammoRoot, "RocketKey", LowerRight, new(1f, 0.5f), 30f, 18);
        _reloadBarBack = UiKit.Image("ReloadBg", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(0f, BarHeight), Color.Black.WithAlpha(0.5f), UiKit.White);
        // A child of its back, so hiding the back hides both.
        _reloadBar = UiKit.Image("Reload", _reloadBarBack.Rect, LowerLeft, LowerLeft, Vector2.Zero, new(0f, BarHeight), UiKit.Accent, UiKit.White);
        _tickRow = UiKit.Rect("Ticks", _ammoRoot, LowerRight, LowerRight, Vector2.Zero, new(160f, TickHeight));
        for (var i = 0; i < TickMax; i++)
            _ticks[i] = UiKit.Image("T" + Numbers.Of(i), _tickRow, LowerRight, LowerRight, Vector2.Zero, new(3f, TickHeight), UiKit.Ink, UiKit.White);
        // The hint and its key hang on Root, so they stay when the ammo corner is hidden.
        _reloadHint = UiKit.Text("ReloadHint", Root, Middle, new(0.5f, 1f), new(0f, -70f), new(400f, 30f), 24, TextAlign.Top, UiKit.Accent, bold: true);
        // Only the written words take room, so an empty hint keeps no marks away.
        MarkRoom.KeepOff(_reloadHint.Rect);
        _reloadKey = new HudKeyPlate(Root, "ReloadKey", Middle, new(1f, 0.5f), 30f, 18);
    }

    private void LayOutAmmo()
    {
        UiTheme.Style(_magText, IsFull ? HudRules.MagFontFull : HudRules.MagFontClean, bold: true);
        UiTheme.Style(_reserveText, IsFull ? HudRules.ReserveFontFull : HudRules.ReserveFontClean, bold: true);
        UiTheme.Style(_weaponText, IsFull ? HudRules.WeaponFontFull : HudRules.WeaponFontClean, bold: true);
        UiTheme.Style(_abilityText, IsFull ? HudRules.ReserveFontFull : HudRules.ReserveFontClean, bold: true);
        // New font sizes change the widths that the places were reckoned from. Values that can't
        // match make the next tick lay everything out again, even if the gun hasn't changed.
        _ticksShown = (-1, -1);
        _shownReserve = -1;
        // The default has no language, so it differs from the current state even while no rocket
        // is raised, and ShowRocket runs through once more.
        _shownRocket = default;
    }

    private void TickAmmo(float delta)
    {
        // Beside the map it would lie under the orders for the squad.
        if (!_glass.Exists()) _glass = Object.Get<TouchControls>();
        // Without touch controls, or without a placement of its own for the block, the corner
        // stays visible.
        var hidden = _glass.Live() is { OrdersOpen: true } && HudPlacement.Of(HudBlock.Ammo) is not null;
        if (_ammoRoot.Object.ActiveSelf == hidden) _ammoRoot.Object.SetActive(!hidden);
        if (combat!.Current is not { } gun)
        {
            // Without a gun the hint and ticks are cleared. ShowTicks remembers the zeros, so a
            // gun that comes back gets its ticks drawn anew.
            AmmoHint("", false, delta);
            ShowTicks(0, 0, false);
            return;
        }

        var (mag, reserve, size) = (gun.Mag, gun.Reserve, gun.MagSize);
        var rocket = _equipment.Live() is { RocketIsRaised: true };
        var count = rocket ? gun.TotalAmmo : mag;
        // Compared before the next lines store the new values; afterwards the change could no
        // longer be seen.
        var moved = count != _shownMag || reserve != _shownReserve || _shownWeapon.gun != gun.data;
        if (count != _shownMag) _magText.Text = Numbers.Of(_shownMag = count);
        // The operator calls ShowRocket even if moved is already true. It has to come before the
        // reserve is compared, because on a change it resets _shownReserve, and that brings the
        // reserve back once the rocket is down.
        moved |= ShowRocket(rocket, loads: gun is { IsEmpty: true, Reserve: > 0 });
        if (reserve != _shownReserve && !rocket)
        {
            _reserveText.Text = "/ " + Numbers.Of(_shownReserve = reserve);
            _magText.Rect.Position = new Vector2(-_reserveText.PreferredWidth - 12f, 22f);
        }

        if (_shownWeapon != (gun.data, gun.Rounds, Loc.Lang))
        {
            _shownWeapon = (gun.data, gun.Rounds, Loc.Lang);
            _weaponText.Text = gun.data.displayName.ToUpperInvariant() + RoundsRules.HudTag(gun.Rounds);
            // The "FIRE" of a gun isn't that of a trigger.
            _abilityText.Text = RewardGunRules.AbilityOf(gun.data.Name, shortForm: true) is { } ability ? Loc.Sense(ability, "GUN") : "";
            // Another gun may have the same counts but a different name width or tick shape. The
            // size of -1 also keeps a swap from the shake: 30 of 30 followed by 28 of 30 isn't two
            // shots.
            _ticksShown = (-1, -1);
            _swappedAt = Clock.Time;
        }

        // Left of the rounds, however many figures they have.
        if (moved) _rocketSign.Rect.Position = _abilityText.Rect.Position = _magText.Rect.Position + new Vector2(-_magText.PreferredWidth - 14f, 12f);
        _weaponText.Color = UiKit.Ink.WithAlpha(0.8f * HudRules.WeaponNameAlpha(HudPrefs.Mode, Clock.Time - _swappedAt));
        ShowTicks(mag, size, gun.data.reloadPerShell);
        ShakeTicks(delta);
        var low = mag <= size * LowShare;
        var rounds = RewardGunRules.RoundsOf(gun.data, gun.Rounds);
        _magText.Color = low ? UiKit.Danger : RoundsLook.Counter(rounds, UiKit.Ink);
        // Red when the reserve can't fill one whole magazine. While a rocket is raised a word
        // stands here instead of a number.
        _reserveText.Color = reserve < size && !rocket ? UiKit.Danger : RoundsLook.Reserve(rounds, ReserveInk);
        // Comes after ShowTicks, which sets the _tickLength that the bar is measured by.
        ShowBar(gun);
        // Whoever carries something else, or has a dog upon him, can't load: the key would do nothing.
        var busy = gun.IsReloading || (mag == 0 && combat.HandsAreBusy);
        AmmoHint(rocket ? "" : combat.LauncherActive ? gun is not { LauncherLoaded: 0, LauncherReserve: 0 } ? "" : gun.HasUnderShotgun ? HintNoShells : HintNo40 : gun.IsTotallyEmpty ? HintNoAmmo : gun.IsOverheated ? HintOverheat : busy ? ""
            : mag == 0 ? HintReload : low && reserve < size ? HintLowAmmo : "", mag > 0 && !gun.IsOverheated && !combat.LauncherActive, delta);
    }

    /// <summary>The rockets on the back are all there are: in place of a reserve stands what the trigger does now.</summary>
    /// <returns>Whether the number has to move.</returns>
    private bool ShowRocket(bool raised, bool loads)
    {
        var key = raised && !loads && GameSettings.Prompts != GameSettings.PromptScheme.Touch ? GameSettings.KeyText("Fire", "mouse/leftButton") : null;
        // The raised flag is part of the second value, so an ordinary gun that runs empty doesn't
        // count as a change here.
        var now = (raised, raised && loads, key, Loc.Lang);
        if (_shownRocket == now) return false;
        _shownRocket = now;
        Show(_rocketSign, raised);
        var plate = _rocketKey.Set(key, GameSettings.Prompts == GameSettings.PromptScheme.Gamepad);
        // Set on raising and lowering alike: TickAmmo leaves the reserve alone while the rocket is
        // up and rewrites it, with the number's place, when it is down.
        _shownReserve = -1;
        if (!raised) return true;
        _reserveText.Text = loads ? Loc.Sense("LOADING", "GUN") : "FIRE";
        var width = _reserveText.PreferredWidth;
        _rocketKey.Position = new Vector2(-width - 8f, 52f);
        // From the right: the word, the key plate if there is one, then the number. A word 40 wide
        // and a plate of 30 put it at -92, without a plate at -54.
        _magText.Rect.Position = new Vector2(-width - (plate > 0f ? plate + 8f : 0f) - 14f, 22f);
        return true;
    }

    private void ShowBar(WeaponInstance gun)
    {
        // A gun loaded shell by shell shows no bar while it reloads, as neither condition below
        // holds then; its ticks fill up instead.
        var reloads = gun.IsReloading && !gun.data.reloadPerShell;
        Show(_reloadBarBack, reloads || (!gun.IsReloading && gun.Heat01 > 0.02f));
        _reloadBar.Rect.SizeDelta = new Vector2(_tickLength * (reloads ? gun.ReloadProgress : gun.Heat01), BarHeight);
        _reloadBar.Color = reloads ? UiKit.Accent : gun.IsOverheated ? UiKit.Danger : Color.Lerp(UiKit.Dim, UiKit.Accent, gun.Heat01);
    }

    /// <summary>One tick a round; large magazines have ten that stand for a tenth each.</summary>
    private void ShowTicks(int mag, int size, bool shells)
    {
        if (_ticksShown == (mag, size)) return;
        var each = size <= TickMax;
        var count = size < 1 ? 0 : each ? size : 10;
        // Rounded up, so that a large magazine keeps a tick until its last round: of 100 rounds,
        // 91 light ten ticks, 90 light nine, and 1 still lights one.
        var filled = Filled(mag);
        // Beside the radar, far from the gun, the eye would miss a tick that only goes out.
        if (_ticksShown.size == size && Filled(_ticksShown.mag) - filled is >= 1 and <= 3 && HudPlacement.Of(HudBlock.Ammo) is not null) _shotShake = 1f;
        // Stored only after the shake was decided, since that compares the old count with the new.
        // A loss of one to three ticks at the same size counts as a shot; a reload, which adds
        // ticks, doesn't.
        _ticksShown = (mag, size);
        var (width, pitch) = size == 1 ? (60f, 64f) : !each ? (12f, 15f) : shells ? (6f, 9f) : IsFull ? (3f, 5f) : (5f, 8f);

        // Whole pixels, or some gaps would look wider than others.
        var pixel = 1f / (_canvas!.ScaleFactor * Root.Scale.X * _ammoRoot.Scale.X);
        width = Snap(width);
        // At least one pixel stays open between ticks. If a pixel is 5 units, a width of 3 and a
        // pitch of 5 both snap to 5 and the ticks would merge, so the pitch becomes 10.
        pitch = Math.Max(Snap(pitch), width + pixel);

        // The name stands at the edge; where it fades, the ticks do.
        _tickLength = width + pitch * (count - 1);
        _tickRow.Position = _tickPlace = new Vector2(IsFull ? -14f - _weaponText.PreferredWidth : 0f, 5f);
        (_reloadBarBack.Rect.Position, _reloadBarBack.Rect.SizeDelta) = (_tickRow.Position - new Vector2(0f, BarHeight + 4f), new Vector2(_tickLength, BarHeight));
        _weaponText.Rect.Position = new Vector2(IsFull || count == 0 ? 0f : -14f - _tickLength, -2f);
        for (var i = 0; i < TickMax; i++)
        {
            Show(_ticks[i], i < count);
            if (i >= count) continue;
            // Counted from the right edge, so the leftmost ticks go out first.
            _ticks[i].Rect.Position = new Vector2(-pitch * i, 0f);
            _ticks[i].Rect.SizeDelta = new Vector2(width, TickHeight);
            _ticks[i].Color = i >= filled ? UiKit.Ink.WithAlpha(0.22f) : mag <= size * LowShare ? UiKit.Danger : UiKit.Ink;
        }

        int Filled(int rounds) => each ? rounds : (int)MathF.Ceiling(rounds * 10f / size);

        // Rounds to whole pixels but never below one, so a thin tick can't vanish on a small
        // display.
        float Snap(float units) => Math.Max(1f, Maths.Round(units / pixel)) * pixel;
    }

    private void ShakeTicks(float delta)
    {
        if (_shotShake <= 0f) return;
        // Ends at exactly 0, and in that frame the row is put back on _tickPlace before the early
        // return takes over.
        _shotShake = Math.Max(0f, _shotShake - delta / ShotShakes);
        var by = _shotShake * ShotShakesBy;
        _tickRow.Position = _tickPlace + new Vector2(MathF.Sin(95f * Clock.UnscaledTime) * by, MathF.Cos(73f * Clock.UnscaledTime) * by * 0.6f);
    }

    /// <param name="early">There is still something to fire: it is said more quietly.</param>
    private void AmmoHint(string hint, bool early, float delta)
    {
        // An offer to throw a grenade back silences the hint. The empty text goes on through the
        // comparison below, so words and key are cleared as well.
        if (GrenadeIndicator.OffersThrowBack) hint = "";
        var key = hint == HintReload ? GameSettings.KeyText("Reload", "key/r") : null;
        if (hint != _shownHint || early != _hintIsEarly || _hintLaidOutFor != (key, Loc.Lang))
        {
            (_shownHint, _hintIsEarly, _hintAge, _hintLaidOutFor) = (hint, early, 0f, (key, Loc.Lang));
            _reloadHint.Text = hint;
            _reloadHint.FontSize = early ? 19 : 24;
            _reloadKey.Set(key, GameSettings.Prompts == GameSettings.PromptScheme.Gamepad);
            // The word moves right by half the key and half the gap of 10, so that both together
            // are centred. A key of 30 and a word of 100 reach from -70 to 70. The key has to be
            // set first, because its width is read here.
            _reloadHint.Rect.Position = new Vector2(hint == HintReload ? 0.5f * _reloadKey.Width + 5f : 0f, -70f);
            _reloadKey.Position = new Vector2(_reloadHint.Rect.Position.X - 0.5f * _reloadHint.PreferredWidth - 10f, -70f - 0.6f * _reloadHint.FontSize);
        }

        if (hint.Length == 0) return;
        _hintAge += delta;
        // In the first half second each eighth is alternately bright and dim, so an urgent hint
        // dips twice, from 0.125 and from 0.375 seconds, and then stays lit.
        var blinks = !early && _hintAge < 0.5f && ((int)(_hintAge * 8f) & 1) == 1;
        var colour = hint is HintNoAmmo or HintOverheat or HintNo40 ? UiKit.Danger : UiKit.Accent;
        _reloadKey.Alpha = early ? 0.75f : 1f;
        // Even the dim phase, at 0.25, lies above MarkRoom's LeastAlpha, so marks don't jump into
        // the hint while it blinks.
        _reloadHint.Color = colour.WithAlpha((early ? 0.75f : 1f) * (blinks ? 0.25f : 1f));
    }
}
