namespace Quellor;

/// <summary>
/// Warns of what is about to go off nearby: up to three markers, at the thing itself or at the edge of the screen towards it, a beep that
/// quickens, and the offer to throw a grenade back. It also whitens the view after a stun blast.
/// </summary>
[Order(late: PlayerHud.LateOrder + 1)]
public sealed partial class GrenadeIndicator : Component
{
    private const int MaxMarkers = 3;
    private const float EyeHeight = 0.4f;
    private const float FlashFade = 2.2f;

    /// <summary>Seconds after a throw in which the use key is still meant for it: few press it only once.</summary>
    private const float PressedAgain = 0.5f;

    private static GrenadeIndicator? _instance;

    private readonly Marker[] _markers = new Marker[MaxMarkers];
    private readonly List<Danger> _near = new(6);
    private UiRect? _layer;
    private UiImage _flash = null!;
    private LocText _prompt = null!;
    private UiImage _promptBack = null!;
    private string _promptKey = "";
    private float _beepTimer;
    private float _flashAlpha, _flashHold, _flicker;
    private bool _heldBefore;
    private float _thrownAt = -99f;

    /// <param name="urgency">0 to 1: how soon.</param>
    /// <param name="close">1 at the player, 0 where it stops to matter.</param>
    private readonly record struct Danger(Vector3 at, float urgency, float close, bool stun);

    /// <summary>It takes the place below the crosshair.</summary>
    public static bool OffersThrowBack => _instance.Live() is { } shown && shown._layer.Live() is { Object.ActiveSelf: true } && shown._prompt.Object.ActiveSelf;

    /// <summary>The use key throws a grenade back, and does nothing else.</summary>
    public static bool HasUseKey => OffersThrowBack || (_instance.Live() is { } shown && Clock.Time - shown._thrownAt < PressedAgain);

    /// <summary>The view is still white from a flash.</summary>
    public static bool Blinds => _instance.Live() is { _flashAlpha: > 0f };

    private bool NothingThreatens => _flashAlpha <= 0f && EnemyGrenade.Live.Count == 0 && PlantedBomb.All.Count == 0 && BossMolotov.All.Count == 0
        && !DroneBody.AnyFlying && !LeaderStrike.AnyPending;

    public static void Ensure()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[GrenadeIndicator]").Add<GrenadeIndicator>();
    }

    /// <summary>Whitens the view and lets the ears ring.</summary>
    /// <param name="strength">0 to 1.</param>
    public static void Flash(float strength)
    {
        if (strength <= 0.02f) return;
        Ensure();
        _instance!._flashAlpha = Math.Max(_instance._flashAlpha, Maths.Clamp01(strength));
        _instance._flashHold = Math.Max(_instance._flashHold, 1.5f * strength + 0.25f);
        if (FxQuality.EarRinging) AudioPlayer.Play2D(SoundBank.Named("Weapons/flash__ring"), 0.4f * Maths.Clamp01(strength));
    }

    protected override void OnLateUpdate()
    {
        var player = PlayerCombat.Local.Live();
        var held = player?.input.Live() is { Frame.interactHeld: true };
        if (NothingThreatens || PlayerHud.Local.Live() is not { } hud)
        {
            if (_layer.Exists()) _layer.Object.SetActive(false);
            _heldBefore = held;
            return;
        }

        if (!_layer.Exists()) Build(hud.Root);
        _layer!.Object.SetActive(true);
        TickFlash(Clock.Delta);
        _near.Clear();
        var threatened = player is not null && player.health.Live() is not { IsDead: true } && !EnemyAI.MatchOver;
        if (threatened)
        {
            var eye = player!.Transform.Position + Vector3.UnitY * EyeHeight;
            Gather(eye);
            GatherBossThrows(eye);
            if (DroneBody.AnyFlying && player.Object.Get<Combatant>() is { } me) DroneBody.FindDangers(me, Note);
            if (LeaderStrike.AnyPending) LeaderStrike.FindDangers(player.Transform.Position, Note);
        }

        for (var i = 0; i < MaxMarkers; i++) _markers[i].Show(_layer, i < _near.Count ? _near[i] : null, player?.rig.Live()?.cam.Live() ?? Camera.Main);
        Beep(Clock.Delta);
        Offer(threatened ? player : null, held);
        _heldBefore = held;
    }

    protected override void OnDestroyed()
    {
        if (_layer.Exists()) _layer.Object.Destroy();
        if (_instance == this) _instance = null;
    }

    private void Gather(Vector3 eye)
    {
        foreach (var grenade in EnemyGrenade.Live)
        {
            if (grenade is not { Consumed: false, IsEnemy: true, FuseLeft: > 0f }) continue;
            var distance = Vector3.Distance(eye, grenade.Position);
            if (distance > EnemyGrenade.DangerRadius) continue;
            Note(new Danger(grenade.Position, grenade.Urgency, 1f - distance / EnemyGrenade.DangerRadius, grenade.Kind == EnemyGrenadeKind.Stun));
        }
    }

    /// <summary>Mines have rings of their own; what a boss has thrown is easily overlooked.</summary>
    private void GatherBossThrows(Vector3 eye)
    {
        foreach (var bottle in BossMolotov.All) Note(bottle.DangerPoint, bottle.DangerUrgency, BossMolotov.Radius + 1f, eye);
        foreach (var bomb in PlantedBomb.All)
            if (bomb is BossC4 { Done: false } charge) Note(charge.DangerPoint, charge.DangerUrgency, BossC4.Radius, eye);
    }

    private void Note(Vector3 at, float urgency, float radius, Vector3 eye)
    {
        if (Vector3.Distance(eye, at) is var distance && distance <= radius) Note(new Danger(at, urgency, 1f - distance / radius, false));
    }

    private void Note(Vector3 at, float urgency, float close) => Note(new Danger(at, urgency, close, false));

    /// <summary>The nearest comes first.</summary>
    private void Note(Danger danger)
    {
        var place = 0;
        while (place < _near.Count && _near[place].close >= danger.close) place++;
        _near.Insert(place, danger);
    }

    private void Beep(float delta)
    {
        if (_near.Count == 0)
        {
            _beepTimer = 0f;
            return;
        }

        _beepTimer -= delta;
        if (_beepTimer > 0f) return;
        var (urgency, close) = (Maths.Clamp01(_near[0].urgency), Maths.Clamp01(_near[0].close));
        _beepTimer = 0.5f - 0.39f * urgency;
        AudioPlayer.Cue2D("UI/grenade__warn", Sfx.Beep, AudioPlayer.MakeRoom(_beepTimer) * (0.14f + 0.16f * close), 1.25f + 0.5f * urgency, 1f + 0.4f * urgency);
    }

    /// <summary>The nearest grenade that can be thrown back. Use has to be pressed anew for it.</summary>
    private void Offer(PlayerCombat? player, bool held)
    {
        EnemyGrenade? candidate = null;
        var least = float.MaxValue;
        if (player is not null)
        {
            foreach (var grenade in EnemyGrenade.Live)
            {
                var distance = Vector3.Distance(player.Transform.Position, grenade.Position);
                if (distance < least && grenade.CanThrowBack(player)) (candidate, least) = (grenade, distance);
            }
        }

        _prompt.Object.SetActive(candidate is not null);
        _promptBack.Object.SetActive(candidate is not null);
        if (candidate is null) return;
        SayKey(player!);
        _flicker = (_flicker + (8f + 12f * candidate.Urgency) * Clock.Delta) % MathF.Tau;
        var flicker = (MathF.Sin(_flicker) * 0.5f + 0.5f) * 0.5f;
        _prompt.Color = Color.Lerp(UiKit.Accent, Color.White, flicker);
        player!.input!.interactAvailable = true;
        if (!player.input.Frame.interactPressed && (!held || _heldBefore)) return;
        _thrownAt = Clock.Time;
        player.SpendUse();
        candidate.RequestThrowBack(player);
    }

    private void SayKey(PlayerCombat player)
    {
        var key = GameSettings.KeyText("Interact", "key/e");
        // As the button on the glass is called now.
        var text = GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "TAP THROW  TO THROW IT BACK"
            : player.input!.UsingGamepadLast ? $"HOLD {key}  THROW BACK" : $"{key}  THROW BACK";
        if (text != _promptKey) _prompt.Text = _promptKey = text;
        _promptBack.Rect.SizeDelta = new Vector2(_prompt.PreferredWidth + 30f, 34f);
    }

    private void TickFlash(float delta)
    {
        if (_flashHold > 0f) _flashHold -= delta;
        else _flashAlpha = Math.Max(0f, _flashAlpha - delta / FlashFade);
        _flash.Object.SetActive(_flashAlpha > 0f);
        // Whoever wants no flashes sees as little, but in the dark.
        var veil = GameSettings.AvoidsFlashes ? new Color(0.05f, 0.05f, 0.05f) : new Color(1f, 1f, 0.97f);
        _flash.Color = veil.WithAlpha(Maths.Clamp01((_flashHold > 0f ? 1f : 0.95f) * _flashAlpha));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
