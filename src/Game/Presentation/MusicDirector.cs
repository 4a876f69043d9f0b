namespace Quellor;

/// <summary>What the music of a match goes by, filled in anew each frame.</summary>
/// <param name="silent">The run is over, or none has begun.</param>
/// <param name="intermissionLeft">Seconds.</param>
/// <param name="pushBoost">1 when a push was just announced, falling to 0.</param>
public readonly record struct MusicState(bool silent, WavePhase phase, float intermissionLeft, int aliveEnemies, float pushBoost, bool bossAlive);

/// <summary>
/// Two loops, one for the breaks and one for the fight, mixed by how the fight goes. They are one piece: whichever comes back joins the other
/// in the same bar. Whoever owns it calls <see cref="Tick"/> once a frame.
/// </summary>
public sealed class MusicDirector
{
    /// <summary>Of both beds, in beats a minute; and the bars, of four beats each, after which their chords begin anew.</summary>
    public const float Tempo = 100f;
    public const int CycleBars = 16;

    private const float VoiceDuck = 0.4f, DuckDown = 5f, DuckUp = 1.2f;
    private const float CombatBase = 0.55f, CombatCrowd = 0.35f, CombatBoss = 0.95f, CombatAfterWave = 0.18f, QuietBed = 0.35f;

    /// <summary>Below this a bed is paused; it goes on from there.</summary>
    private const float Inaudible = 0.0005f;

    private SoundSource? _intermission;
    private SoundSource? _combat;
    private float _intermissionGain;
    private float _combatGain;
    private float _duck = 1f;

    // Unscaled times.
    private float _liftUntil;
    private float _wonAt;
    private float _bossUntil;

    public void Init(SceneObject host)
    {
        _intermission = MakeSource(host, Assets.Load<SoundClip>("Music/Match_Intermission"));
        _combat = MakeSource(host, Assets.Load<SoundClip>("Music/Match_Combat"));
    }

    /// <summary>A heavy has come.</summary>
    public void PlayBossStinger() => _bossUntil = Clock.UnscaledTime + 20f;

    /// <summary>The wave is won.</summary>
    public void PlayVictory() => _wonAt = Clock.UnscaledTime;

    /// <summary>The wave begins.</summary>
    public void PlayWaveHit() => _liftUntil = Clock.UnscaledTime + 3f;

    public void Tick(in MusicState state)
    {
        var (intermission, combat) = Targets(state);
        _intermissionGain = Move(_intermissionGain, intermission, 0.35f, state.silent);
        _combatGain = Move(_combatGain, combat, Clock.UnscaledTime < _liftUntil ? 1.05f : 0.35f, state.silent);
        // Whoever breaks off for a pause isn't heard in it; the music is.
        var speaking = RadioVoice.Speaking && !SoundListener.Paused;
        _duck = Maths.MoveTowards(_duck, speaking ? VoiceDuck : 1f, (speaking ? DuckDown : DuckUp) * Clock.UnscaledDelta);
        var loudness = GameSettings.MusicVolume * 0.3f * _duck;
        Drive(_intermission, _combat, loudness * _intermissionGain);
        Drive(_combat, _intermission, loudness * _combatGain);
    }

    private (float Intermission, float Combat) Targets(in MusicState state)
    {
        if (state.silent) return (0f, 0f);
        var now = Clock.UnscaledTime;
        switch (state.phase)
        {
            case WavePhase.Intermission:
                return (state.intermissionLeft > 6f ? 0.6f : 0.36f, 0f);
            case WavePhase.Active:
                if (state.pushBoost <= 0f && state.aliveEnemies == 0) return (0f, CombatBase * 0.7f);
                if (state.bossAlive || now < _bossUntil) return (0f, CombatBoss);
                return (0f, CombatBase + CombatCrowd * Math.Max(Maths.Clamp01(state.aliveEnemies / 10f), state.pushBoost));
            case WavePhase.WaveComplete:
                return (now - _wonAt < 2.5f ? 0f : QuietBed, CombatAfterWave);
            default:
                return (QuietBed, 0f);
        }
    }

    private static float Move(float gain, float target, float rise, bool silent) =>
        Maths.MoveTowards(gain, target, (target > gain ? rise : silent ? 0.6f : 0.22f) * Clock.UnscaledDelta);

    private static void Drive(SoundSource? source, SoundSource? other, float volume)
    {
        if (!source.Exists() || source.Clip is not { } clip) return;
        source.Volume = volume;
        if (volume <= Inaudible)
        {
            source.Pause();
            return;
        }

        if (source.Playing) return;
        if (source.Sample > 0) source.Resume();
        else source.Play();
        if (other is { Playing: true }) source.Sample = Joined(source.Sample, other.Sample, clip);
        // The other bed is made while this one is heard.
        else if (Mixer.Output is not null) other?.Clip?.Prepare();
    }

    /// <summary>The next place from here on where both beds are in the same bar, and on the same beat.</summary>
    private static int Joined(int from, int other, SoundClip clip)
    {
        var cycle = (int)(CycleBars * 4 * 60f / Tempo * clip.Rate);
        return (from + ((other - from) % cycle + cycle) % cycle) % clip.Count;
    }

    private static SoundSource MakeSource(SceneObject host, SoundClip? clip)
    {
        var source = host.Add<SoundSource>();
        (source.Clip, source.Loop, source.Volume, source.Priority, source.IgnorePause) = (clip, true, 0f, 16, true);
        return source;
    }
}
