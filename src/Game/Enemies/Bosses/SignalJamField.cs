namespace Quellor;

/// <summary>
/// What the <see cref="SignalJammer"/> does to the local player's electronics: the radar drowns in noise, nothing marks anything any more, the display
/// flickers while he charges and sends, and the radio crackles, the louder the nearer he is. Each peer has its own and learns all from the boss.
/// </summary>
public sealed class SignalJamField : Component
{
    /// <summary>Metres within which the crackle is loudest, and beyond which only a little of it is left.</summary>
    private const float LoudWithin = 6f, FaintFrom = 60f, Faint = 0.06f;

    private const float PulseLouder = 1.5f, VolumeRate = 3f;
    private const float PulseDip = 0.55f, FirstDip = 0.05f, ChargeDip = 0.35f;

    private static SignalJamField? _instance;

    private SoundSource _crackle = null!, _whine = null!;
    private CanvasGroup? _display;
    private float _nextBurst, _nextFlicker, _flicker = 1f;
    private bool _on, _whined, _pulsed;

    /// <summary>Everything that works by radio or sight of its own is dead now: the pulse knows no distance.</summary>
    public static bool PulseNow
    {
        get
        {
            foreach (var boss in BossMove.All)
                if (boss is SignalJammer { IsPulsing: true }) return true;
            return false;
        }
    }

    /// <summary>The field is up: no radar, no marks.</summary>
    public static bool IsUp => _instance.Live() is { _on: true };

    /// <summary>Made with the first jammer that comes.</summary>
    public static void Ensure() => _instance = _instance.Live() ?? new SceneObject("[SignalJamField]").Add<SignalJamField>();

    /// <summary>The nearest boss who jams; null once the match is over.</summary>
    public static SignalJammer? Source(Vector3 from)
    {
        if (EnemyAI.MatchOver) return null;
        SignalJammer? nearest = null;
        var least = float.MaxValue;
        foreach (var boss in BossMove.All)
        {
            if (boss is not SignalJammer { Jams: true } jammer || Vector3.DistanceSquared(boss.Transform.Position, from) is var away && away >= least) continue;
            (nearest, least) = (jammer, away);
        }

        return nearest;
    }

    /// <summary>How loud the air crackles this many metres from him.</summary>
    public static float CrackleAt(float distance)
    {
        var near = Maths.Clamp01((FaintFrom - distance) / (FaintFrom - LoudWithin));
        return Faint + (1f - Faint) * near * near;
    }

    protected override void OnCreated()
    {
        _crackle = Object.Add<SoundSource>();
        (_crackle.Clip, _crackle.Loop, _crackle.Volume) = (SoundBank.Named("Boss/SignalJammer__crackle"), true, 0f);
        _whine = Object.Add<SoundSource>();
        _whine.Clip = SoundBank.Named("Boss/SignalJammer__whine");
    }

    protected override void OnUpdate()
    {
        // Whoever lies dead hears what the partner hears whom he follows.
        var ear = SoundListener.Ear?.Position ?? Transform.Position;
        if (Source(ear) is { } jammer)
        {
            _on = true;
            Crackle(jammer, CrackleAt(Vector3.Distance(jammer.Transform.Position, ear)));
            Flicker(jammer.IsPulsing ? PulseDip : jammer.IsCharging ? FirstDip + ChargeDip * Maths.Clamp01(jammer.PhaseTime / SignalJammer.ChargeFor) : 0f);
            (_whined, _pulsed) = (jammer.IsCharging, jammer.IsPulsing);
        }
        else if (_on) SwitchOff();
    }

    protected override void OnDestroyed() => SwitchOff();

    private void Crackle(SignalJammer jammer, float loud)
    {
        var wanted = loud * SoundBank.Trim("Boss/SignalJammer__crackle") * GameSettings.EffectsVolume * (jammer.IsPulsing ? PulseLouder : 1f);
        _crackle.Volume = Maths.MoveTowards(_crackle.Volume, wanted, VolumeRate * Clock.UnscaledDelta);
        if (!_crackle.Playing) _crackle.Play();
        _whine.Volume = 0.7f * GameSettings.EffectsVolume;
        if (jammer.IsCharging && !_whined) _whine.Play();
        if (jammer.IsPulsing && !_pulsed) AudioPlayer.Play2D(SoundBank.Named("Boss/SignalJammer__pulse"), 0.9f);
        // Sounds without a place go on in a pause.
        if (Clock.Delta <= 0f || Clock.UnscaledTime < _nextBurst) return;
        _nextBurst = Clock.UnscaledTime + Dice.Effects.Range(0.7f, 1.3f) * (5f - 3.9f * loud);
        AudioPlayer.Play2D(SoundBank.Named("Boss/SignalJammer__burst"), 0.12f + 0.48f * loud);
    }

    /// <param name="depth">Of the dips; 0 for a steady display.</param>
    private void Flicker(float depth)
    {
        if (!_display.Exists()) _display = PlayerHud.Local.Live()?.Root.Object.GetOrAdd<CanvasGroup>();
        if (!_display.Exists()) return;
        // The white of a flash lies on the display, and would flare up again and again.
        if (depth > 0f && FxQuality.BlastScreenFx && !GrenadeIndicator.Blinds)
        {
            if (Clock.UnscaledTime >= _nextFlicker) (_nextFlicker, _flicker) = (Clock.UnscaledTime + Dice.Effects.Range(0.03f, 0.1f), Dice.Effects.Chance(0.5f) ? 1f : 1f - depth * Dice.Effects.Range(0.4f, 1f));
        }
        else _flicker = 1f;
        _display.Alpha = _flicker;
    }

    private void SwitchOff()
    {
        (_on, _whined, _pulsed) = (false, false, false);
        if (_display.Exists()) _display.Alpha = 1f;
        if (!_crackle.Exists()) return;
        _crackle.Stop();
        _crackle.Volume = 0f;
        _whine.Stop();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
