namespace Quellor;

/// <summary>What to do with the motors.</summary>
/// <param name="Cancel">Stop whatever is playing first.</param>
public readonly record struct HapticCommand(bool Cancel = false, HapticPulse? Pulse = null);

/// <summary>
/// Decides whether something is felt, how strongly, and whether it may break off what is playing. It knows neither devices nor clocks:
/// everybody says when it is.
/// </summary>
public sealed class HapticsBrain
{
    private const float ShotGap = 0.09f, SustainedAfter = 0.6f, SustainedGap = 0.16f, SustainedScale = 0.6f, FireBreak = 0.25f;
    private const float DamageGap = 0.18f, DamageBigger = 0.25f, BlastMerge = 0.3f, ExplosionMinK = 0.15f;

    /// <summary>Shares of health at which the heart begins to be felt, and stops.</summary>
    private const float LowHealthOn = 0.25f, LowHealthOff = 0.3f;

    private const float LowHealthBeatScale = 0.8f, BeatRetry = 0.06f;
    private const int MinAmp = 20, Levels = 20, HeartPriority = 2;

    private readonly Dictionary<(HapticKind Kind, int Variant, int Level), HapticPulse> _shaped = [];
    private readonly Dictionary<HapticKind, float> _last = [];
    private float _busyUntil, _shotSeen, _fireStart, _lastHurt, _nextBeat;
    private int _busyPriority;
    private bool _paused, _lowLatched;

    public HapticsBrain() => Reset();

    public HapticStrength Strength { get; set; } = HapticStrength.Full;

    public bool Dead { get; private set; }

    public bool HeartbeatOn { get; private set; }

    private bool Open => Strength != HapticStrength.Off && !_paused && !Dead;

    private float Scale => Strength switch { HapticStrength.Full => 1f, HapticStrength.Light => 0.5f, _ => 0f };

    /// <summary>How near a blast feels: 1 right beside it, 0 where nothing of it arrives.</summary>
    public static float BlastK(float distance, float radius, bool clear) => radius <= 0f ? 0f : Maths.Clamp01(1f - distance / radius) * (clear ? 1f : 0.7f);

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Rehearse());

    /// <summary>Code is made ready when it first runs, which would stall the first blast of a match.</summary>
    private static void Rehearse()
    {
        var brain = new HapticsBrain();
        for (var second = 1f; second <= 3f; second++) brain.Explosion(1f, second);
    }

    /// <summary>Long bursts tingle more slowly, and less.</summary>
    public HapticCommand Shot(HapticGun gun, float now)
    {
        if (!Open) return default;
        if (now - _shotSeen > FireBreak) _fireStart = now;
        _shotSeen = now;
        var sustained = now - _fireStart > SustainedAfter;
        return Play(HapticKind.Shot, now, sustained ? SustainedGap : ShotGap, sustained ? SustainedScale : 1f, (int)gun);
    }

    public HapticCommand Landed(int kills, bool headshot, float now) =>
        kills > 0 ? Play(HapticKind.Kill, now, 0.12f, headshot ? 1.1f : 1f) : headshot ? Play(HapticKind.Headshot, now, 0.2f) : default;

    /// <param name="part">Of all the health that one can have.</param>
    public HapticCommand Damage(float part, bool explosion, float now)
    {
        if (part <= 0f || (explosion && now - Last(HapticKind.Explosion) < BlastMerge)) return default;
        var hurt = Maths.Clamp01(2f * part);
        // A clearly worse hit is felt at once.
        var felt = Play(HapticKind.Damage, now, hurt >= _lastHurt + DamageBigger ? 0f : DamageGap, variant: (int)MathF.Round(7f * hurt));
        if (felt.Pulse is not null) _lastHurt = hurt;
        return felt;
    }

    public HapticCommand Fall(float part, float now)
    {
        var felt = Play(HapticKind.Fall, now, 0f, 0.7f + 0.3f * Maths.Clamp01(2f * part));
        if (felt.Pulse is not null) (_last[HapticKind.Damage], _lastHurt) = (now, 1f);
        return felt;
    }

    /// <param name="near">See <see cref="BlastK"/>.</param>
    public HapticCommand Explosion(float near, float now) => near < ExplosionMinK ? default : Play(HapticKind.Explosion, now, 0.25f, 0.35f + 0.65f * near);

    public HapticCommand Throw(float now) => Play(HapticKind.Throw, now, 0.3f);

    public HapticCommand WaveStart(float now) => Play(HapticKind.WaveStart, now, 2f);

    public HapticCommand Boss(float now) => Play(HapticKind.Boss, now, 3f);

    public HapticCommand Purchase(float now) => Play(HapticKind.Purchase, now, 0.25f);

    /// <summary>Waits for nothing.</summary>
    public HapticCommand Death(float now)
    {
        if (Dead) return default;
        (Dead, HeartbeatOn, _lowLatched) = (true, false, false);
        if (Strength == HapticStrength.Off || _paused) return new HapticCommand(Cancel: true);
        var pulse = Shape(HapticKind.Death, 1f, 0)!;
        (_busyUntil, _busyPriority) = (now + pulse.Seconds, pulse.Priority);
        return new HapticCommand(Cancel: true, pulse);
    }

    /// <summary>He stands again, or is another one.</summary>
    public HapticCommand Revived()
    {
        var beat = HeartbeatOn;
        Dead = HeartbeatOn = _lowLatched = false;
        return new HapticCommand(Cancel: beat);
    }

    public HapticCommand SetPaused(bool paused, float now)
    {
        if (paused == _paused) return default;
        _paused = paused;
        if (!paused) return default;
        HeartbeatOn = false;
        // A death is felt to its end, whatever comes up over it.
        if (now < _busyUntil && _busyPriority >= HapticPatterns.Priority(HapticKind.Death)) return default;
        (_busyUntil, _busyPriority) = (-1f, -1);
        return new HapticCommand(Cancel: true);
    }

    /// <summary>Once a frame: the heart.</summary>
    /// <param name="left">Of the time that a fallen one has.</param>
    public HapticCommand Tick(bool alive, bool downed, float health, float left, float now)
    {
        if (!alive || downed || health >= LowHealthOff) _lowLatched = false;
        else if (health < LowHealthOn) _lowLatched = true;
        if (!Open || !(downed || _lowLatched))
        {
            var wasOn = HeartbeatOn;
            HeartbeatOn = false;
            return new HapticCommand(Cancel: wasOn && now < _busyUntil && _busyPriority == HeartPriority);
        }

        if (!HeartbeatOn) (HeartbeatOn, _nextBeat) = (true, now);
        if (now < _nextBeat) return default;
        if (now < _busyUntil && _busyPriority > HeartPriority)
        {
            _nextBeat = _busyUntil + BeatRetry;
            return default;
        }

        _nextBeat = now + (downed ? 0.5f + 0.35f * Maths.Clamp01(left) : 0.6f + 0.4f * Maths.Clamp01(4f * health));
        return Play(HapticKind.Heartbeat, now, 0f, downed ? 1f : LowHealthBeatScale);
    }

    /// <summary>For whoever has just chosen a strength; it counts in menus, too.</summary>
    public HapticCommand Preview()
    {
        _busyUntil = -1f;
        return new HapticCommand(Cancel: true, Shape(HapticKind.Kill, 1f, 0));
    }

    /// <summary>Another scene has begun.</summary>
    public void Reset()
    {
        _last.Clear();
        (_busyUntil, _busyPriority, _shotSeen, _fireStart, _lastHurt) = (-1f, -1, -9f, -9f, 0f);
        Dead = HeartbeatOn = _lowLatched = false;
    }

    /// <summary>Null when nothing is left of it.</summary>
    internal HapticPulse? Shape(HapticKind kind, float scale, int variant)
    {
        var level = (int)MathF.Round(Math.Clamp(Scale * scale, 0f, 1.5f) * Levels);
        if (level == 0) return null;
        if (_shaped.TryGetValue((kind, variant, level), out var known)) return known;
        (int, int)[] steps = [.. HapticPatterns.Steps(kind, variant).Select(step => (step.Ms, step.Amp < 1 ? 0 : Math.Clamp((int)MathF.Round(step.Amp * level / (float)Levels), MinAmp, 255)))];
        return _shaped[(kind, variant, level)] = new HapticPulse(kind, steps, HapticPatterns.Priority(kind));
    }

    private float Last(HapticKind kind) => _last.GetValueOrDefault(kind, -99f);

    /// <param name="gap">Seconds since the last one of its kind.</param>
    private HapticCommand Play(HapticKind kind, float now, float gap, float scale = 1f, int variant = 0)
    {
        if (!Open || now - Last(kind) < gap) return default;
        if (Shape(kind, scale, variant) is not { } pulse || (now < _busyUntil && pulse.Priority < _busyPriority)) return default;
        (_busyUntil, _busyPriority, _last[kind]) = (now + pulse.Seconds, pulse.Priority, now);
        return new HapticCommand(Pulse: pulse);
    }
}
