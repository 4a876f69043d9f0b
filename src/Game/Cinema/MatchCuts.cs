namespace Quellor;

/// <summary>
/// Introduces enemies: whoever this player has never met, and the mighty each time they come. Alone, time stands still and the camera shows
/// him; with a partner a small live picture does; at worst there is a card. Each peer decides for itself.
/// </summary>
[Order(update: 1_040, late: 1_040)]
public sealed partial class MatchCuts : Component
{
    private const float ScanEvery = 0.25f;

    private readonly CutQueue _queue = new();
    private readonly ArrivalLedger _ledger = new();
    private readonly IntelCard _cards = new();
    private readonly HashSet<EnemyAI> _present = [];
    private CutPip _pip = null!;
    private CutCardUi? _words;
    private WaveDirector? _match;
    private PlayerCombat? _player;
    private float _scanIn, _waveAt = -1f;

    /// <summary>Seconds for which this run has stood still behind a menu.</summary>
    private double _stoodFor;

    /// <summary>Of a wave with several bosses only the first is shown.</summary>
    private int _bossWave = -1;

    [Live]
    public static MatchCuts? I { get; private set; }

    /// <summary>Words over films; the last one of a run that was won has its title here.</summary>
    public CutCardUi Words => _words ??= new CutCardUi(Transform);

    /// <summary>There is something to read about an enemy.</summary>
    public static bool CardShows => I is { _cards.Shows: true };

    /// <summary>Nobody's turn to be shown runs out in a pause.</summary>
    private float Now => (float)(CinematicDirector.Now - _stoodFor);

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot()
    {
        if (I is null) new SceneObject("[MatchCuts]").Persist().Add<MatchCuts>();
    }

    /// <summary>Something comes that isn't an enemy itself.</summary>
    public static void Announce(string card, Vector3 place)
    {
        if (EnemyIntel.Find(card) is { } known) I?.Offer(known, null, place, known.name);
    }

    /// <summary>Ends what is shown, and forgets whoever waits to be introduced.</summary>
    public void ClearStage()
    {
        StopShowing(goesOn: false);
        _queue.Clear();
        _cards.Clear();
    }

    protected override void OnCreated()
    {
        I = this;
        _pip = new CutPip(Transform);
    }

    protected override void OnEnabled() => WaveDirector.PhaseChanged.Listen(this, OnPhase);

    protected override void OnDisabled()
    {
        WaveDirector.PhaseChanged.Forget(OnPhase);
        StopShowing(goesOn: false);
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
    }

    protected override void OnUpdate()
    {
        if (WaveDirector.I.Live() is var match && match != _match) BeginRun(match);
        if (PlayerCombat.Local.Live() is var player && player != _player)
        {
            StopShowing(goesOn: false);
            _player = player;
        }

        if (GameSession.I.Live() is { IsPaused: true } && !GameSession.CoopRunning) _stoodFor += Clock.UnscaledDelta;
        if (ExtractionEvents.OutroActive) return;
        if ((_scanIn -= Clock.UnscaledDelta) <= 0f) Scan();
        if (_showing == CutMode.None) ShowNext();
        else TickShowing(Clock.SteadyDelta);
    }

    protected override void OnLateUpdate()
    {
        _cards.Tick(Clock.SteadyDelta);
        PoseShowing();
    }

    private void BeginRun(WaveDirector? match)
    {
        ClearStage();
        _queue.Reset();
        _ledger.NewRun();
        _present.Clear();
        (_match, _request, _waveAt, _bossWave, _stoodFor) = (match, null!, -1f, -1, 0);
    }

    private void OnPhase(WavePhase phase) => _waveAt = phase == WavePhase.Active ? Now : -1f;

    /// <summary>Who stands on the field that wasn't there a moment ago?</summary>
    private void Scan()
    {
        _scanIn = ScanEvery;
        // Whoever joins in mid-fight may load for longer than anybody waits to be shown.
        if (LoadingScreen.Visible) return;
        if (_match is not { IsSpawned: true, Phase: WavePhase.Active } match)
        {
            _present.Clear();
            return;
        }

        if (_waveAt < 0f) _waveAt = Now;
        _ledger.NewWave(match.CurrentWave);
        _present.RemoveWhere(static enemy => !enemy.Exists());
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Archetype is not { } type || enemy.Combatant.Live() is not { IsActive: true } body || _present.Contains(enemy) || enemy.ComesUnseen) continue;
            _present.Add(enemy);
            if (EnemyIntel.For(type.role, enemy.Variant) is not { } card) continue;
            if (BossDefs.For(type.role) is { } boss) card = card with { job = BossSchedule.JobAt(match.CurrentWave, boss) };
            Offer(card, body, body.ChestPoint, WaveTitleCard.Name(enemy));
        }
    }

    private void Offer(EnemyIntel card, Combatant? who, Vector3 place, string name)
    {
        // The same body arrives only once in a wave, and so does a crew.
        if (card.IsArrival && !_ledger.Arrived(card.id, card.isCrew ? 0 : who?.Id ?? 0)) return;
        var (first, arrives) = (card.intro && !SeenFlags.Has(card.id), _ledger.Wants(card));
        if (!first && !arrives)
        {
            // Another one of those who were announced once.
            if (card.announce == ArrivalRule.FirstInRun && who is not null && GameSettings.Cinematics != GameSettings.CinematicsOff)
            {
                CinematicDirector.I?.ArrowAt(who);
                CinematicAudio.Arrival(0.45f);
            }

            return;
        }

        if (_queue.Has(card.id)) return;
        var request = new CutRequest(card, name, who, place, arrives, first, Now);
        if (arrives) _ledger.Note(card.id);
        if ((arrives && IsLaterBoss(card)) || IsEscort(who) || !_queue.Offer(request)) ShowNotice(request);
    }

    /// <summary>The film is for the boss they come with.</summary>
    private static bool IsEscort(Combatant? who) => who.Exists() && who.Object.Get<EnemyAI>() is { WasBossMan: true, IsBoss: false };

    private bool IsLaterBoss(EnemyIntel card)
    {
        if (_match.Live() is not { } match || BossDefs.Find(card.id) is null || BossSchedule.Here(match.CurrentWave).Length < 2) return false;
        if (match.CurrentWave == _bossWave) return true;
        _bossWave = match.CurrentWave;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
