/*
 * Turns what happens in the match into lines for the radio queue. OnUpdate calls WatchMatch before
 * Pump, so a line found here can be spoken in the same frame. WatchMatch first follows a change of
 * director or of the local player's vitals, then runs the four checks on a timer; wave phases and
 * hits arrive as events instead. Nothing here plays a clip: Say queues the line, and Enqueue
 * refuses one that is still cooling down, so a check may ask again at each scan.
 */
namespace Quellor;

// What the announcer notices by itself: who comes, who falls, what runs out.
public sealed partial class RadioVoice
{
    private const float ScanGap = 0.5f;

    /// <summary>Share of the reserve below which ammunition is low.</summary>
    private const float LowReserve = 0.2f;

    /// <summary>Game seconds in which a won wave counts as good work.</summary>
    private const float FastWave = 45f;

    private static readonly RadioLine[] WaveStarts =
        [RadioLine.HostilesInbound, RadioLine.EnemyOnTheMove, RadioLine.FireAtWill, RadioLine.UnderAttack, RadioLine.TroopsInContact];

    private readonly HashSet<int> _seenEnemies = [];
    private readonly HashSet<int> _downedMates = [];
    private WaveDirector? _director;
    private PlayerVitals? _hooked;
    private RadioLine _lastWaveStart;
    private float _waveStartedAt;
    private bool _hurtThisWave;
    private bool _launcherWasUp;
    private float _nextScan;

    /// <summary>A line has come into the feed. Aircraft are reported by whoever shot them down.</summary>
    public static void OnCallout(string title)
    {
        if (!KillNews.IsKill(title) || KillNews.IsAircraft(title)) return;
        // The first type with a fallenLine whose name opens the title decides; without one, either
        // general line will do.
        var type = Array.Find(GameAssets.I?.enemies ?? [], type => type.fallenLine is not null && title.StartsWith(type.displayName, StringComparison.OrdinalIgnoreCase));
        Say(type?.fallenLine ?? (Dice.Effects.Chance(0.5f) ? RadioLine.TangoDown : RadioLine.TargetNeutralized));
    }

    private void WatchMatch()
    {
        if (WaveDirector.I.Live() != _director) BeginMatch(WaveDirector.I.Live());
        var vitals = PlayerCombat.Local.Live()?.Object.Get<PlayerVitals>();
        if (vitals != _hooked)
        {
            // Moves the listener along when the local player gets another body, so hits on the old
            // one no longer count.
            if (_hooked.Exists()) _hooked.HurtFrom.Forget(OnHurtFrom);
            if (vitals is not null) vitals.HurtFrom.Listen(this, OnHurtFrom);
            _hooked = vitals;
        }

        // The checks below use _director without a null test and rely on this return.
        if (Clock.UnscaledTime < _nextScan || !_director.Exists()) return;
        _nextScan = Clock.UnscaledTime + ScanGap;
        ScanEnemies();
        ScanMates();
        CheckAmmunition();
        CheckLauncher();
    }

    private void BeginMatch(WaveDirector? director)
    {
        _director = director;
        DropAll();
        // Must come before Say: a line from the last match could still be cooling down and be
        // refused.
        Array.Fill(_lastSaid, Never);
        _seenEnemies.Clear();
        _downedMates.Clear();
        _source.Stop();
        if (director is not null && !IntroOwnsMatchStart) Say(RadioLine.EnteringHostileTerritory);
    }

    private void ScanEnemies()
    {
        foreach (var enemy in EnemyAI.Alive)
        {
            // The archetype is tested before the id is stored, so an enemy still without one is
            // tried again at the next scan.
            if (enemy.Archetype is not { } type || !_seenEnemies.Add(enemy.Id)) continue;
            if (type.sightedLine is { } line) Say(line);
            if (type.Is(EnemyTraits.PointedOut)) CompanionVoice.SpecialSpotted();
        }
    }

    private void ScanMates()
    {
        foreach (var mate in Combatant.PlayerSide)
        {
            if (mate.Object == PlayerCombat.Local.Live()?.Object) continue;
            // Getting up forgets the id, so a second fall is news again, while lying there is
            // reported once.
            if (!mate.IsDowned) _downedMates.Remove(mate.Id);
            else if (_downedMates.Add(mate.Id)) Say(RadioLine.LosingGround);
        }
    }

    private void CheckAmmunition()
    {
        if (_director!.Phase != WavePhase.Active || PlayerCombat.Local.Live() is not { health.IsDead: false, Current: { MaxReserve: > 0 } gun }) return;
        // With a MaxReserve of 120, 23 rounds bring the warning and 24 don't.
        if (gun.Reserve < LowReserve * gun.MaxReserve) Say(RadioLine.WatchYourAmmo);
    }

    private void CheckLauncher()
    {
        var up = PlayerCombat.Local.Live() is { LauncherActive: true, Current.HasLauncher: true };
        if (up && !_launcherWasUp && _director!.Phase == WavePhase.Active) Say(RadioLine.FortyMikeMike);
        // Kept up to date between waves too, so a launcher raised before the wave starts isn't
        // announced when it does.
        _launcherWasUp = up;
    }

    private void OnPhase(WavePhase phase)
    {
        switch (phase)
        {
            case WavePhase.Active:
                (_waveStartedAt, _hurtThisWave) = (Clock.Time, false);
                _seenEnemies.Clear();
                // Starts equal so that the loop draws at least once, and draws until the line
                // differs from the last wave's.
                var line = _lastWaveStart;
                while (line == _lastWaveStart) line = Dice.Effects.Pick(WaveStarts);
                Say(_lastWaveStart = line);
                break;
            case WavePhase.WaveComplete:
                Say(Praise());
                break;
            case WavePhase.Intermission when !IntroOwnsMatchStart:
                Say(RadioLine.SecureThePerimeter);
                break;
        }
    }

    private RadioLine Praise()
    {
        // Waves 5, 10 and so on; wave 0 would also divide evenly, hence the lower bound.
        if (WaveDirector.I.Live() is { CurrentWave: >= 1 } director && director.CurrentWave % 5 == 0) return RadioLine.MissionAccomplished;
        // Either is enough: unhurt however long it took, or hurt but done in under 45 seconds.
        if (!_hurtThisWave || _waveStartedAt > 0f && Clock.Time - _waveStartedAt < FastWave) return RadioLine.GoodWorkSoldier;
        return Dice.Effects.Chance(0.5f) ? RadioLine.AllClear : RadioLine.AreaClear;
    }

    private void OnHurtFrom(Vector3 source, float amount)
    {
        // Set before the returns below, so his own blast also costs him the unhurt wave.
        _hurtThisWave = true;
        if (Camera.Main is not { } camera || !_hooked.Exists()) return;
        // Of his own blast nobody has to warn him.
        if (_hooked.health.Live()?.LastDamage.attacker == _hooked.Object) return;
        var way = (source - _hooked.Transform.Position).Flat();
        var ahead = camera.Transform.Forward.Flat();
        // Too short a vector gives no usable direction, as when the camera looks straight up or
        // down.
        if (way.Length() < 2f || ahead.Length() < 0.01f) return;
        // Beyond about 110 degrees from the view: a hit square from the side gives 0 and stays
        // silent, one from 135 degrees gives -0.71 and warns.
        if (Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(ahead)) < -0.35f) Say(RadioLine.WatchYourSix);
    }
}
