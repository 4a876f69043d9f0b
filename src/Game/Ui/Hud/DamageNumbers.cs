/*
 * Shows a rising number where a hit of the local player landed. Boot sets up one persisted
 * component that listens for GameEvents.Damaged; OnDamaged filters the hit, takes a slot and fills
 * it, and OnLateUpdate moves the live numbers until Life has passed. _born and _shown are parallel
 * arrays with the same slot index, so a slot's birth time and its text have to be set together.
 * The canvas and its texts are built by the first hit that passes the filter, so other code checks
 * _canvas before it touches them.
 */
namespace Quellor;

/// <summary>Numbers that rise from the local player's hits, for those who ask for them. They live as long as the program.</summary>
[Order(late: 520)]
public sealed class DamageNumbers : Component
{
    private const int CanvasOrder = 5;
    private const float Life = 0.6f;
    private const float Above = 18f;
    private const float SmallestFont = 12f;

    private static DamageNumbers? _instance;

    private readonly float[] _born = new float[FeelV4Extras.NumberMax];
    private readonly Shown[] _shown = new Shown[FeelV4Extras.NumberMax];
    private Canvas? _canvas;
    private PlayerCombat? _shownTo;
    private int _serial;
    /// <summary>
    /// Lets OnLateUpdate return early. Whoever activates a text must set it too, or the number
    /// neither moves nor expires.
    /// </summary>
    private bool _anyAlive;

    private record struct Shown(UiText Text, Vector3 At, float Aside, Color Color);

    public static bool On => Options.DamageNumbers;

    private static bool IsBlocked => !PlayerCombat.Local.Exists() || GameSession.I.Live() is { IsPaused: true } or { IsGameOver: true } || SettingsMenu.IsOpen || PlayerHud.Silenced || CinematicDirector.HidesHud;

    public static void SetOn(bool on)
    {
        Options.DamageNumbers.Set(on);
        // Without this, numbers younger than Life would come back if the option were switched on
        // again quickly.
        if (!on) _instance.Live()?.HideAll();
    }

    /// <summary>Called by the first display over a match.</summary>
    public static void Boot()
    {
        if (!_instance.Exists()) _instance = new SceneObject("DamageNumbers").Persist().Add<DamageNumbers>();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;

    protected override void OnCreated()
    {
        // An unused slot counts as infinitely old; zeros would make it look newly born while the
        // clock is still under Life.
        Array.Fill(_born, float.NegativeInfinity);
        GameEvents.Damaged.Listen(this, OnDamaged);
    }

    /// <summary>Numbers of one player's match aren't for the next.</summary>
    protected override void OnUpdate()
    {
        if (PlayerCombat.Local == _shownTo) return;
        _shownTo = PlayerCombat.Local;
        HideAll();
    }

    protected override void OnLateUpdate()
    {
        if (!_anyAlive || !_canvas.Exists()) return;
        // Only the canvas is hidden while blocked. Ages run on in unscaled time, so a number can
        // expire unseen during a pause.
        _canvas.Enabled = On && !IsBlocked;
        // Assumes that none is left; each number still alive sets it again below.
        _anyAlive = false;
        for (var i = 0; i < _shown.Length; i++)
        {
            if (!_shown[i].Text.Object.ActiveSelf) continue;
            var age = Clock.UnscaledTime - _born[i];
            // Age 0.59 is still drawn, 0.6 is not. A negative age, from a clock that reads earlier
            // than the birth, ends the number too.
            if (age is < 0f or >= Life)
            {
                _shown[i].Text.Object.SetActive(false);
                continue;
            }

            _anyAlive = true;
            Place(_shown[i], age);
        }
    }

    private void HideAll()
    {
        _anyAlive = false;
        Array.Fill(_born, float.NegativeInfinity);
        if (!_canvas.Exists()) return;
        foreach (var one in _shown) one.Text.Object.SetActive(false);
    }

    private void OnDamaged(Health target, DamageInfo hit)
    {
        // A hit that comes while the view is blocked is dropped, not kept for later.
        if (!On || !target.Exists() || PlayerCombat.Local.Live() is not { } local || IsBlocked) return;
        if (!FeelV4Extras.ShowsFor(true, hit.attacker.Exists() && hit.attacker == local.Object, target.team == Team.Enemies, hit.kind == DamageKind.Bullet, hit.weapon.Exists(),
            hit.kind == DamageKind.Melee, hit.kind == DamageKind.Explosion, hit.worth)) return;
        // Has to come before the slot is filled, as the entries of _shown hold no text until Build
        // has run.
        if (!_canvas.Exists()) Build();
        var slot = FeelV4Extras.PickSlot(_born, Clock.UnscaledTime);
        _born[slot] = Clock.UnscaledTime;
        ref var shown = ref _shown[slot];
        // A hit point practically at the world's origin counts as not given; the number then
        // starts 1.3 above the target's position.
        shown.At = hit.point.LengthSquared() < 1e-10f ? target.Transform.Position + Vector3.UnitY * 1.3f : hit.point;
        (shown.Aside, shown.Color) = (FeelV4Extras.JitterX(_serial++), FeelV4Extras.NumberColor(hit.headshot));
        (shown.Text.Text, shown.Text.FontSize) = (Numbers.Of(FeelV4Extras.Shown(hit.worth)), Math.Max(SmallestFont, MathF.Round(FeelV4Extras.NumberFontFor(target.Current <= 0f) * HudScale.K)));
        shown.Text.Object.SetActive(true);
        _anyAlive = true;
        // Placed at once, so that the slot's former position isn't drawn if this frame's late
        // update is already over.
        Place(shown, 0f);
    }

    private void Place(in Shown shown, float age)
    {
        var eye = PlayerCombat.Local.Live()?.rig.Live()?.cam.Live() ?? Camera.Main;
        var at = eye?.WorldToScreen(shown.At) ?? default;
        // Without a camera Z is 0, so the number is hidden. Enabled is used instead of SetActive
        // because OnLateUpdate skips inactive objects; this way the number returns when the camera
        // turns back to it.
        shown.Text.Enabled = at.Z > 0.05f;
        if (!shown.Text.Enabled) return;
        // Turns screen pixels into canvas units: pixel 960 at a scale factor of 1.5 is unit 640.
        // The floor keeps the division from hitting zero.
        var scale = Math.Max(_canvas!.ScaleFactor, 0.01f);
        shown.Text.Rect.Position = new Vector2(at.X / scale + shown.Aside * HudScale.K, at.Y / scale + (FeelV4Extras.NumberRiseAt(age) + Above) * HudScale.K);
        shown.Text.Rect.Scale = new Vector2(FeelV4Extras.NumberScaleAt(age));
        var alpha = FeelV4Extras.NumberAlpha(age);
        shown.Text.Color = shown.Color.WithAlpha(alpha);
        shown.Text.Object.Get<UiOutline>()!.Color = Color.Black.WithAlpha(0.8f * alpha);
    }

    private void Build()
    {
        _canvas = Canvas.Create("DamageNumbersCanvas", CanvasOrder, parent: Transform);
        for (var i = 0; i < _shown.Length; i++)
        {
            var text = UiKit.Text("Num" + Numbers.Of(i), _canvas.Rect, Vector2.Zero, new(0.5f, 0f), Vector2.Zero, new(160f, 60f), 30, TextAlign.Bottom, Color.White, bold: true);
            text.Object.Get<UiShadow>()!.Enabled = false;
            text.Object.Add<UiOutline>().Width = 2f;
            // Inactive is what marks a slot as free for OnLateUpdate.
            text.Object.SetActive(false);
            _shown[i] = new Shown(text, default, 0f, Color.White);
        }
    }
}
