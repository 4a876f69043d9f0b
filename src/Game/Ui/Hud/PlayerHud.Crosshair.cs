/*
 * Draws the crosshair and the mark that confirms a hit. TickCrosshair turns the current spread
 * into a gap, hides the lines while the player aims down the sights, sprints or is dead, and
 * reddens them over a living enemy. OnShotLanded picks mark and sound for a shot, MarkHit puts
 * colour, time and size into the shared state, and TickHitMarker plays it out; ConfirmReduced may
 * recolour or revive that mark later. Both Build methods must have run before the first
 * TickCrosshair, because TakePalette touches the outlines of the hit lines.
 */
namespace Quellor;

// The middle: where bullets may go, and what they hit.
public sealed partial class PlayerHud
{
    private const float AimCheckInterval = 0.1f;
    private const float LeastOutline = 0.75f;
    private const float AimReach = 150f;
    private const float ClinkPause = 0.25f;

    private static readonly Color Steel = new(0.62f, 0.68f, 0.76f);


    private readonly UiImage[] _hitLines = new UiImage[4];
    private readonly UiImage[] _ringLines = new UiImage[4];
    private CrosshairGraphic _crosshair = null!;
    private CanvasGroup _crossGroup = null!;
    private UiRect _hitRoot = null!;
    private UiRect _hitRing = null!;
    private float _gapShown = -1f;
    private float _crossRed;
    private bool _aimOnEnemy;
    private float _aimCheck;
    private float _hitTimer;
    private float _hitHot;

    /// <summary>The mark that is shown is that of a kill.</summary>
    private bool _hitKilled;
    private float _hitSettle = 18f;
    private Color _hitColor;
    /// <summary>
    /// Far enough back that ClinkPause doesn't hold off a clink at time 0.
    /// </summary>
    private float _lastClink = -9f;
    /// <summary>
    /// The palette that the outlines were last coloured for. -1 stands for none yet, so that
    /// TickCrosshair calls TakePalette.
    /// </summary>
    private int _palette = -1;

    /// <summary>The mark of the last hit has said already that armour took it.</summary>
    private bool _saidReduced;

    /// <summary>A dot in the middle of the crosshair, for those who want it.</summary>
    public static bool CrosshairDot => Options.CrosshairDot;

    private void BuildCrosshair()
    {
        // MenuHiddenLayers lists this layer by its name, so a shop finds and hides it through that
        // string.
        var root = UiKit.Rect("Crosshair", CanvasRoot, Middle, Middle, Vector2.Zero, Vector2.Zero);
        _crossGroup = root.Object.Add<CanvasGroup>();
        _crossGroup.BlocksPointer = false;
        _crosshair = CrosshairGraphic.Create(root);
    }

    private void BuildHitMarker()
    {
        _hitRoot = UiKit.Rect("Hit", CanvasRoot, Middle, Middle, Vector2.Zero, new(40f));
        _hitRing = UiKit.Rect("HitRing", _hitRoot, Middle, Middle, Vector2.Zero, new(60f));
        for (var i = 0; i < 4; i++)
        {
            _hitLines[i] = Line("H", _hitRoot, i, 7f, 11f);
            _ringLines[i] = Line("R", _hitRing, i, 21f, 7f);
        }

        _hitRoot.Object.SetActive(false);

        // The four lines stand at 45, 135, 225 and 315 degrees. The pivot is at the inner end, so
        // a hit line reaches from 7 to 18 units off the middle, and a ring line from 21 to 28.
        static UiImage Line(string name, UiRect parent, int index, float away, float length)
        {
            var angle = index * 90f + 45f;
            var (sin, cos) = MathF.SinCos(angle * Maths.DegreesToRadians);
            var line = UiKit.Image(name + Numbers.Of(index), parent, Middle, new(0.5f, 0f), new(-sin * away, cos * away), new(3f, length), UiKit.Ink, UiKit.White);
            line.Rect.Rotation = angle;
            line.Object.Add<UiOutline>();
            return line;
        }
    }

    private void TickCrosshair(float delta)
    {
        var gun = combat!.Current;
        var view = combat.rig.Live()?.cam.Live()?.FieldOfView ?? GameSettings.Fov;
        var gap = FeelV4Critic.CrosshairGap(CrosshairRules.ConeUnits(combat.CurrentSpread, view, CanvasRoot.Height * 0.5f));
        _gapShown = CrosshairRules.EaseOpen(_gapShown, gap, delta);
        _crosshair.SetLayout(CrosshairRules.Layout(gun?.data, _gapShown, CrosshairRules.SizeScale(HudScale.TouchDevice, Screen.Height, Device.Profile.Dpi), CrosshairDot));

        var hidden = combat.AdsBlend > 0.5f || combat.motor.Live() is { IsSprinting: true } || health!.IsDead;
        // Taking the larger delta keeps the whole fade at a tenth of a second, even when game time
        // is slowed or stands still.
        _crossGroup.Alpha = Maths.MoveTowards(_crossGroup.Alpha, hidden ? 0f : 1f, 10f * Math.Max(delta, Clock.UnscaledDelta));

        _aimCheck -= delta;
        // Auto aim has its own answer in every tick. Otherwise the trace runs about ten times a
        // second, and its last answer stands in between.
        if (AutoFire.AutoAiming(combat.input)) _aimOnEnemy = AutoFire.Red && !hidden;
        else if (_aimCheck <= 0f)
        {
            _aimCheck = AimCheckInterval;
            _aimOnEnemy = gun is not null && !hidden && AimOnEnemy(gun);
        }

        _crossRed = Maths.MoveTowards(_crossRed, _aimOnEnemy ? 1f : 0f, 14f * delta);
        if (_palette != GameSettings.CurrentPalette) TakePalette();
        _crosshair.Color = Color.Lerp(UiKit.Ink, GameSettings.CrosshairColor, _crossRed);
    }

    private void TakePalette()
    {
        _palette = GameSettings.CurrentPalette;
        // However faint the outline is in the settings, its alpha doesn't go below 0.75 here.
        _crosshair.OutlineColor = Color.Black.WithAlpha(Math.Max(GameSettings.CrosshairOutline.A, LeastOutline));
        foreach (var lines in (ReadOnlySpan<UiImage[]>)[_hitLines, _ringLines])
            foreach (var line in lines) line.Object.Get<UiOutline>()!.Color = GameSettings.HitMarkerOutline;
    }

    /// <summary>
    /// Hitting something isn't enough: the collider must belong to a living enemy, and the point
    /// must pass CanSee. Guns that reach further than 150 are cut to that, so an enemy beyond it
    /// doesn't redden the crosshair.
    /// </summary>
    private bool AimOnEnemy(WeaponInstance gun)
    {
        if (combat!.rig.Live() is not { } rig) return false;
        return Ballistics.Trace(rig.AimOrigin, rig.AimForward, Math.Min(gun.data.range, AimReach), combat.Object, Team.Players, out var hit)
            && Hitbox.Resolve(hit.Collider, out _, out _) is { team: Team.Enemies, IsDead: false }
            && Combatant.CanSee(rig.AimOrigin, hit.Point);
    }

    private void OnShotLanded(ShotReport report)
    {
        var kill = report.kills > 0;
        var glancing = report.reduced && !kill && !report.headshot;
        // ConfirmReduced reads this later to learn whether the player knows already. A report with
        // told set leaves the earlier answer alone.
        if (!report.told) _saidReduced = glancing;
        if (kill)
        {
            _juice.OnKillConfirmed(report.headshot);
            FeelV4Punch.PlayKillThunk(report.headshot);
        }

        // The mark of a kill stands its time, whomever the next bullets hit.
        if (kill || !_hitKilled || _hitTimer <= 0f) MarkHit(report, kill, glancing);
        // The sound plays even when the mark of an earlier kill has kept its place above.
        if (glancing) Clink();
        else if (kill) AudioPlayer.Play2D(Sfx.KillMarker, 0.55f);
        else AudioPlayer.Play2D(report.headshot ? Sfx.HeadshotMarker : Sfx.HitMarker, 0.4f);
        if (kill && report.headshot) AudioPlayer.Play2D(Sfx.HeadshotMarker, 0.45f);
    }

    private void MarkHit(in ShotReport report, bool kill, bool glancing)
    {
        _hitKilled = kill;
        _hitTimer = kill ? 0.4f : 0.24f;
        // Steel goes before all else. A kill or headshot takes its colour from the palette, and a
        // plain hit from the loaded rounds, with Ink where those have none.
        _hitColor = glancing ? Steel : kill || report.headshot ? GameSettings.HitMarkerColor(kill, report.headshot)
            : RoundsLook.Marker(combat!.Current?.Rounds ?? RoundsKind.None, UiKit.Ink);
        // A kill starts nearly white: TickHitMarker mixes in 80 percent of white and lets it go
        // within 0.1 seconds.
        _hitHot = kill ? 1f : 0f;
        _hitSettle = FeelV4Punch.HitSettle(kill);
        _hitRoot.Object.SetActive(true);
        _hitRoot.Scale = new Vector2(FeelV4Punch.HitPop(kill, report.headshot, glancing));
        _hitRing.Object.SetActive(kill && report.headshot);
    }

    /// <summary>The host says that armour took the hit. Over a slow line the mark that said so is gone by then, and another would look like a second hit.</summary>
    public void ConfirmReduced()
    {
        // Stays quiet if the mark has said it, if a clink sounded in the last 0.25 seconds, or
        // while a mark in a colour other than Ink still stands.
        if (_saidReduced || !_hitRing.Exists() || Clock.Time - _lastClink < ClinkPause || (_hitTimer > 0f && _hitColor != UiKit.Ink)) return;
        (_hitColor, _hitHot, _hitTimer) = (Steel, 0f, Math.Max(_hitTimer, 0.14f));
        _hitRing.Object.SetActive(false);
        _hitRoot.Object.SetActive(true);
        _hitRoot.Scale = new Vector2(0.95f);
        Clink();
    }

    private void Clink()
    {
        _lastClink = Clock.Time;
        AudioPlayer.Play2D(Sfx.ArmorHit, 0.42f, 1.8f);
    }

    private void TickHitMarker(float delta)
    {
        if (_hitTimer <= 0f) return;
        _hitTimer -= delta;
        // Closes a share of the distance to normal size: at a rate of 18 and 60 frames a second,
        // 30 percent per frame. The clamp keeps a long frame from overshooting.
        _hitRoot.Scale += (Vector2.One - _hitRoot.Scale) * Maths.Clamp01(delta * _hitSettle);
        _hitHot = Maths.MoveTowards(_hitHot, 0f, 10f * delta);
        // Full until the last 0.12 seconds; with 0.06 left it is half.
        var alpha = Maths.Clamp01(_hitTimer / 0.12f);
        var colour = Color.Lerp(_hitColor, Color.White, 0.8f * _hitHot).WithAlpha(alpha);
        foreach (var line in _hitLines) line.Color = colour;
        foreach (var line in _ringLines) line.Color = GameSettings.HitMarkerColor(false, true).WithAlpha(alpha);
        if (_hitTimer <= 0f) _hitRoot.Object.SetActive(false);
    }
}
