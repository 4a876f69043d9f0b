namespace Quellor;

/// <summary>The end of a boss: a blow, his name over the field, a shake, and for whoever plays alone a second in slow motion.</summary>
public sealed class BossKillMoment : Component
{
    private const float ShakeReach = 70f, Shake = 0.55f, BannerFor = 3.2f, StingAfter = 0.2f, StingLasts = 2f;

    private static BossKillMoment? _instance;
    private static double _waveEndAt = double.MinValue;

    private double _slowFrom = double.MinValue, _stingAt = double.MaxValue, _playedAt = double.MinValue;

    /// <summary>A boss has just fallen with a sound of his own; others that mean the same keep quiet.</summary>
    public static bool StingRecent => _instance.Live() is { } last && Clock.RealTime - last._playedAt < StingLasts;

    /// <summary>Every peer. Of several who come under one name only the last one counts.</summary>
    internal static void Play(BossMove boss)
    {
        // A host may have named a kind that this game doesn't know.
        if (boss.Enemy.Archetype is not { role: var role } || BossDefs.For(role) is not { } def) return;
        if (boss.BrothersStanding > 0) return;
        if (!_instance.Exists()) _instance = new SceneObject("[BossKillMoment]").Persist().Add<BossKillMoment>();
        _instance.Play(boss, def);
    }

    /// <summary>The wave is won. A guest may hear of that before he hears of the boss who was its last: they share one sting, whichever comes first.</summary>
    internal static void PlayWaveEnd()
    {
        if (StingRecent) return;
        _waveEndAt = Clock.RealTime;
        AudioPlayer.Play2D(Sfx.WaveEnd, 0.8f);
    }

    private void Play(BossMove boss, BossDef def)
    {
        AudioPlayer.Cue2D("Cinematic/lastkill__hit", Sfx.Explosion, 0.95f, 0.5f, 0.82f);
        AudioPlayer.Cue2D("Explosions/explosion__farcannon", Sfx.Land, 0.4f, 0.5f, 0.72f);
        _playedAt = Clock.RealTime;
        _stingAt = _playedAt - _waveEndAt < StingLasts ? double.MaxValue : _playedAt + StingAfter;
        var next = (WaveDirector.I.Live()?.CurrentWave ?? 0) + 1;
        PlayerHud.Local.Live()?.ShowBanner($"{def.name.ToUpperInvariant()} ELIMINATED", "", BannerFor, BossFeel.Ink(def.role), CentrePrio.Reward, outdated: () => WaveDirector.HasBegun(next));
        if (PlayerCombat.Local.Live() is { health.IsDead: false } me && Vector3.Distance(me.Transform.Position, boss.Transform.Position) is < ShakeReach and var distance)
            me.rig.Live()?.BlastShake(Shake * (1f - 0.45f * distance / ShakeReach));
        Haptics.BossArrival();
        // Time belongs to all who play together.
        if (!CinematicDirector.PlaysAlone || GameSettings.Cinematics == GameSettings.CinematicsOff || WaveDirector.I.Live()?.ScheduleBossesLeft(boss.Enemy) == true || Clock.RealTime - _slowFrom < BossFeel.SlowLength) return;
        _slowFrom = Clock.RealTime;
    }

    protected override void OnUpdate()
    {
        if (Clock.RealTime >= _stingAt)
        {
            _stingAt = double.MaxValue;
            AudioPlayer.Cue2D("UI/stinger__waveend", Sfx.WaveStart, 0.8f, 0.55f, 0.88f);
        }

        // A lost run has a film of its own.
        var scale = CinematicDirector.PlaysAlone && GameSession.I.Live() is not { IsGameOver: true } ? BossFeel.SlowScale((float)(Clock.RealTime - _slowFrom)) : 1f;
        if (scale < 1f) TimeScale.Hold(this, scale);
        else TimeScale.Release(this);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, _waveEndAt) = (null, double.MinValue);
}
