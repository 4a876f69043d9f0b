namespace Quellor;

// The end of the climb: with wave 100 the way out is called, and the run is won once everybody who stands is in the landing zone.
public sealed partial class WaveDirector
{
    /// <summary>Places looked at in a frame while the landing zone is searched.</summary>
    private const int PlacesAFrame = 4;

    private readonly Replicated<RunTotal> _extractSeconds = new();
    private readonly Replicated<Vector3> _extractZone = new();
    private readonly Replicated<Degrees> _extractHeading = new();
    private readonly Replicated<bool> _extractLanding = new(true);
    private readonly Replicated<RunSeconds> _extractRunSeconds = new();
    private readonly Replicated<bool> _extractCounting = new(true);
    private readonly Replicated<bool> _extractBossUp = new();

    private ExtractionZones.Search? _landing;
    private float _extractLeft;
    private float _extractCalledFor;
    private float _boardLeft;
    private float _loadingLeft;
    private float _extractBeatLeft;
    private bool _runEnded;

    /// <summary>Where everybody stood and looked when he last moved, and when that was.</summary>
    private readonly Dictionary<Combatant, (Vector3 At, Vector3 Way, float Since)> _lastMoves = [];

    /// <summary>Before and now, on every peer.</summary>
    public static Signal<ExtractPhase, ExtractPhase> ExtractionChanged { get; } = new();

    public ExtractPhase Extraction => _extractPhase.Value;

    /// <summary>What is left to hold.</summary>
    public int ExtractionSeconds => _extractSeconds.Value;

    /// <summary>The time to hold runs only while somebody stands in the zone.</summary>
    public bool ExtractionCounting => _extractCounting.Value;

    public bool ExtractionBossUp => _extractBossUp.Value;

    public Vector3 ExtractionZone => _extractZone.Value;

    /// <summary>Degrees from which the helicopter comes, and whether it can land.</summary>
    public float ExtractionHeading => _extractHeading.Value;

    public bool ExtractionLanding => _extractLanding.Value;

    /// <summary>How long the run had taken when the squad got out.</summary>
    public float ExtractionRunSeconds => _extractRunSeconds.Value;

    /// <summary>The run was won and the squad is out.</summary>
    public bool Extracted => Extraction == ExtractPhase.Extracted;

    private bool ExtractionRuns => Extraction is ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board;

    internal static bool InZone(Vector3 zone, Vector3 point) =>
        (point - zone).Flat().LengthSquared() <= ExtractionTuning.ZoneRadius * ExtractionTuning.ZoneRadius && MathF.Abs(point.Y - zone.Y) <= ExtractionTuning.ZoneHeight;

    private void OnExtractPhase(ExtractPhase before, ExtractPhase now) => ExtractionChanged.Raise(before, now);

    /// <summary>The map is searched during the last break, or else right after the call.</summary>
    private void LookForLanding()
    {
        if (CurrentWave < ClimbTuning.FinalWave || NightmareRules.IsWave(CurrentWave)) return;
        _landing ??= ExtractionZones.Resolve(Scenes.Active.Name, LateSpots.Holdout(Transform.Position), _regions);
        if (!_landing.Step(PlacesAFrame) || Phase != WavePhase.Active || Extraction != ExtractPhase.None) return;
        var spot = _landing.Found!.Value;
        (_extractZone.Value, _extractHeading.Value, _extractLanding.Value) = (spot.position, spot.headingDeg, spot.landing);
        _extractLeft = _extractSeconds.Value = (int)ExtractionTuning.HoldSeconds;
        (_extractCalledFor, _extractCounting.Value, _extractBossUp.Value) = (0f, true, false);
        SetExtraction(ExtractPhase.Called);
    }

    private void SetExtraction(ExtractPhase phase)
    {
        if (Extraction == phase) return;
        _extractPhase.Value = phase;
        // Wave 100 isn't over with its last enemy.
        GoesOn.HoldWhile(this, ExtractionRuns);
        Decide($"Extraction: {phase}");
    }

    private void ExtractionStep(float delta)
    {
        if (Extraction == ExtractPhase.None) LookForLanding();
        if (Extracted)
        {
            _extractBeatLeft -= delta;
            if (_extractBeatLeft > 0f || _runEnded) return;
            _runEnded = true;
            GameSession.I.Live()?.ServerEndRun();
        }

        if (Phase != WavePhase.Active || !ExtractionRuns) return;
        var (standing, inside) = StandingHumans();
        if (Extraction == ExtractPhase.Board)
        {
            _boardLeft -= delta;
            if (_boardLeft <= 0f && standing > 0 && inside == standing && !WaitsForPartner(delta)) ServerExtract();
        }
        else if (AllHaveCome && EnemyAI.Alive.Count == 0)
        {
            EnterBoard();
        }
        else if (Extraction == ExtractPhase.Hold)
        {
            HoldStep(inside > 0, delta);
        }
        else
        {
            _extractCalledFor += delta;
            if (inside > 0 || _extractCalledFor >= ExtractionTuning.CalledGrace) SetExtraction(ExtractPhase.Hold);
        }
    }

    private void HoldStep(bool counting, float delta)
    {
        _extractCounting.Value = counting;
        if (counting) _extractLeft -= delta;
        _extractBossUp.Value = EnemyAI.Alive.Exists(enemy => enemy is { IsBoss: true, IsDead: false }) || BossesComing;
        if (ExtractionBossUp) _extractLeft = Math.Max(_extractLeft, ExtractionTuning.BossHoldFloor);
        _extractSeconds.Value = (int)MathF.Ceiling(Math.Max(_extractLeft, 0f));
        if (_extractLeft <= 0f) EnterBoard();
    }

    /// <summary>The helicopter needs some seconds, more when it was about to come anyway.</summary>
    private void EnterBoard()
    {
        var late = Extraction == ExtractPhase.Hold && MathF.Ceiling(_extractLeft) <= ExtractionTuning.HelicopterLead;
        _boardLeft = late ? Math.Max(ExtractionTuning.MinBoardSeconds, Math.Max(_extractLeft, 0f) + 1f) : ExtractionTuning.MinBoardSeconds;
        _loadingLeft = ExtractionTuning.WaitsForLoading;
        SetExtraction(ExtractPhase.Board);
    }

    /// <summary>Whoever lost the line and comes back has no body until he has the map.</summary>
    private bool WaitsForPartner(float delta)
    {
        if (_loadingLeft <= 0f || !GameSession.PartnerLoads) return false;
        _loadingLeft -= delta;
        return true;
    }

    private (int standing, int inside) StandingHumans()
    {
        var (standing, inside) = (0, 0);
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.isHuman || body.health.Live() is not { IsAlive: true }) continue;
            var there = IsAboard(body.Transform);
            // A partner who is away, or whose line is dead, doesn't hold up the flight for long.
            if (!there && IsAway(body)) continue;
            standing++;
            if (there) inside++;
        }

        return (standing, inside);
    }

    /// <summary>He stands in the landing zone. Whose line is broken would hear nothing of the flight, and have lost the run.</summary>
    public bool IsAboard(Transform player) => InZone(ExtractionZone, player.Position) && player.Object.Get<PlayerNet>() is not { IsSilent: true };

    private bool IsAway(Combatant body)
    {
        var (at, way) = (body.Transform.Position, body.Transform.Forward);
        if (_lastMoves.TryGetValue(body, out var last) && Vector3.DistanceSquared(at, last.At) < 0.01f && Vector3.Dot(way, last.Way) > 0.9999f) return Clock.Time - last.Since > ExtractionTuning.AwayAfter;
        _lastMoves[body] = (at, way, Clock.Time);
        return false;
    }

    private void ServerExtract()
    {
        _extractRunSeconds.Value = RunSeconds;
        ClearQueues();
        _pushIndex = _def!.pushes.Length;
        EnemyPool.DespawnAll();
        SetExtraction(ExtractPhase.Extracted);
        CompleteWave();
        foreach (var body in Combatant.PlayerSide) body.health.Live()?.Invulnerable.Hold(this);
        _extractBeatLeft = ExtractionTuning.ExtractBeat;
    }
}
