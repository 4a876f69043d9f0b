/*
 * Turns game events and the local player's state into rumble. Static calls, event listeners and
 * the late update ask the shared HapticsBrain, which answers with a command for Do to carry out. A
 * pad gets its pattern step by step from the late update, while a phone is handed the whole of it
 * at once. The brain outlives the component, so a change of player and the static reset both have
 * to clear it.
 */
namespace Quellor;

/// <summary>
/// Lets the player feel what happens: in the pad that he holds, else in his phone. Each step of a pattern runs its motors for its own
/// length only, so that they stop even if the game hangs.
/// </summary>
[Order(late: 9_500)]
public sealed class Haptics : Component
{
    public static readonly string[] StrengthNames = ["OFF", "LIGHT", "FULL"];

    /// <summary>Shorter, and weaker, a pad's motors don't even begin to turn.</summary>
    private const float LeastOn = 0.045f, LeastSpeed = 0.12f;

    private static readonly HapticsBrain Brain = new();
    private static readonly Option<HapticStrength> Chosen = new("zorvik.haptics.strength", static () => Device.IsMobile && !Device.Profile.HasVibrator ? HapticStrength.Off : HapticStrength.Full);
    private static Haptics? _inst;

    private PlayerCombat? _player;
    private Gamepad? _pad;
    private HapticPulse? _pulse;
    private int _step;
    private float _stepEnds, _phoneEnds;

    public static HapticStrength Strength
    {
        get => Chosen.Value;
        set
        {
            Chosen.Set(value);
            // The brain scales by its own copy, so it must know the new strength before it makes
            // the preview. At OFF the preview has no pulse and merely cancels what plays.
            Brain.Strength = value;
            _inst.Live()?.Do(Brain.Preview());
        }
    }

    /// <summary>
    /// Unscaled, so that patterns and gaps run on while game time is slowed or stopped.
    /// </summary>
    private static float Now => (float)Clock.UnscaledTime;

    /// <param name="clear">Nothing stands between the player and it.</param>
    public static void Explosion(float distance, float radius, bool clear) => _inst.Live()?.Do(Brain.Explosion(HapticsBrain.BlastK(distance, radius, clear), Now));

    /// <summary>Somebody mighty comes, or falls.</summary>
    public static void BossArrival() => _inst.Live()?.Do(Brain.Boss(Now));

    public static void Purchase() => _inst.Live()?.Do(Brain.Purchase(Now));

    /// <summary>Something leaves the player's hand.</summary>
    public static void Throw() => _inst.Live()?.Do(Brain.Throw(Now));

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!_inst.Exists()) _inst = Services.Create<Haptics>();
    }

    protected override void OnEnabled()
    {
        PlayerCombat.GunshotHeard.Listen(this, shooter =>
        {
            if (ReferenceEquals(shooter, _player)) Do(Brain.Shot(GunOf(shooter), Now));
        });
        WaveDirector.PhaseChanged.Listen(this, phase =>
        {
            if (phase == WavePhase.Active) Do(Brain.WaveStart(Now));
        });
    }

    protected override void OnLateUpdate()
    {
        if (!ReferenceEquals(PlayerCombat.Local.Live(), _player)) Follow(PlayerCombat.Local.Live());
        Brain.Strength = Strength;
        var health = _player.Live()?.health.Live();
        var over = GameSession.I.Live() is { IsGameOver: true };
        // Has to come before the pause below: a paused brain answers a death with a bare cancel,
        // whereas a death pulse that already runs outlasts the pause. On later frames the brain is
        // dead and returns an empty command.
        if (over && health is { IsAlive: false }) Do(Brain.Death(Now));
        Do(Brain.SetPaused(over || !Device.Focused || GameSession.I.Live() is null or { IsPaused: true }, Now));
        // Goes before the heartbeat, which stays silent as long as the brain holds the player for
        // dead.
        if (Brain.Dead && health is { IsAlive: true }) Do(Brain.Revived());
        Do(Brain.Tick(health is { IsAlive: true }, health is { IsDowned: true, IsDead: false }, health?.Fraction ?? 1f, health?.DownedFraction ?? 1f, Now));
        Step();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Who died or was hurt in the last match is somebody else.</summary>
    private void Follow(PlayerCombat? player)
    {
        _player = player;
        Brain.Reset();
        Stop();
        if (player is null) return;
        player.ShotLanded.Listen(this, report => Do(Brain.Landed(report.kills, report.headshot, Now)));
        if (player.health.Live() is not { } health) return;
        health.Damaged.Listen(this, hit =>
        {
            // The floor of 1 keeps a maximum of 0 from dividing by zero. A hit of 30 from 100
            // gives 0.3, which the brain doubles to 0.6 and rounds to variant 4 of 7: 66 ms at
            // 184, before the player's strength.
            var part = hit.amount / Math.Max(health.max, 1f);
            if (!health.IsDead) Do(hit.kind == DamageKind.Fall ? Brain.Fall(part, Now) : Brain.Damage(part, hit.kind == DamageKind.Explosion, Now));
        });
        health.Died.Listen(this, _ => Do(Brain.Death(Now)));
    }

    /// <summary>What has just gone off in his hands.</summary>
    private static HapticGun GunOf(PlayerCombat player) => player switch
    {
        { LauncherActive: true, Current.HasUnderShotgun: true } => HapticGun.Shotgun,
        { LauncherActive: true } or { Current.data.heavyGear: true } => HapticGun.Launcher,
        _ => player.Current?.data.weaponClass switch
        {
            WeaponClass.Sidearm => HapticGun.Pistol,
            WeaponClass.SMG => HapticGun.SubmachineGun,
            WeaponClass.LMG => HapticGun.MachineGun,
            WeaponClass.Shotgun => HapticGun.Shotgun,
            WeaponClass.Marksman => HapticGun.MarksmanRifle,
            _ => HapticGun.Rifle,
        },
    };

    private void Do(HapticCommand command)
    {
        if (command.Cancel) Stop();
        if (command.Pulse is not { } pulse) return;
        Stop();
        if (Device.Hands == Hands.Pad && Gamepad.Current is { } pad)
        {
            (_pad, _pulse, _step, _stepEnds) = (pad, pulse, -1, 0f);
            Step();
            return;
        }

        // A motor that is only on or off would make a hammer of every shot.
        var soft = Device.Profile.VibratesSoftly;
        if (!soft && pulse.Kind is HapticKind.Shot or HapticKind.Headshot or HapticKind.Throw) return;
        Span<(int, float)> steps = stackalloc (int, float)[pulse.Steps.Length];
        // Without fine control a strength above 0 becomes 1, and pauses stay 0.
        for (var i = 0; i < steps.Length; i++) steps[i] = (pulse.Steps[i].Ms, soft ? pulse.Steps[i].Amp / 255f : MathF.Sign(pulse.Steps[i].Amp));
        Device.Vibrate(steps);
        _phoneEnds = Now + pulse.Seconds;
    }

    /// <summary>The next part of what the pad plays.</summary>
    private void Step()
    {
        if (_pulse is not { } pulse || _pad is not { Connected: true } pad)
        {
            (_pulse, _pad) = (null, null);
            return;
        }

        if (Now < _stepEnds) return;
        if (++_step >= pulse.Steps.Length)
        {
            Stop();
            return;
        }

        var (ms, amp) = pulse.Steps[_step];
        // Pauses keep their own length, but a pistol shot of 14 ms is drawn out to 45.
        var seconds = amp > 0 ? Math.Max(ms / 1000f, LeastOn) : ms / 1000f;
        var (heavy, light) = HapticPatterns.Motors(pulse.Kind);
        // Counted from now and not from the last end, so a slow frame stretches the pattern
        // instead of skipping steps.
        _stepEnds = Now + seconds;
        pad.Rumble(Speed(heavy), Speed(light), seconds);

        // A motor without a share stays off; one with a share is lifted to the least speed. The
        // first step of a purchase gives the heavy motor 90 / 255 * 0.1 = 0.035, which becomes
        // 0.12.
        float Speed(float share) => amp < 1 || share <= 0f ? 0f : Math.Max(LeastSpeed, amp / 255f * share);
    }

    private void Stop()
    {
        // Silences just what still plays: the pad while a pulse is set, the phone until its end
        // time, where an empty pattern cuts it short.
        if (_pulse is not null) _pad?.Rumble(0f, 0f);
        if (Now < _phoneEnds) Device.Vibrate([]);
        (_pulse, _pad, _phoneEnds) = (null, null, 0f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _inst = null;
        Brain.Revived();
        // Reset leaves the pause as it is, so it is lifted here.
        Brain.SetPaused(false, 0f);
        Brain.Reset();
    }
}
