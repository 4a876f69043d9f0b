namespace Quellor;

/// <summary>
/// After every fifth wave the player may choose a free reward. The card waits until the report of the wave and what a new rank brings are read,
/// and goes when the next wave begins, or a little later for whoever couldn't see it until then. One for each match and peer.
/// </summary>
[Order(late: PlayerHud.LateOrder + 10)]
public sealed class WaveRewardOffer : Component, IRunSaveSection
{
    private const float LaterHoldSeconds = 0.8f, PulseSeconds = 3f;

    /// <summary>Seconds to choose, also when the next wave begins meanwhile, for whoever couldn't see his card before.</summary>
    private const float LateSeconds = 8f;

    private static WaveRewardOffer? _inst;

    private readonly AdTuning _tuning = AdTuningLoader.Current;
    private readonly List<WaveRewardKind> _choices = [];
    private RewardCard? _card;

    /// <summary>The last wave that has offered one.</summary>
    private int _offeredWave;

    /// <summary>Seconds that the card has waited; below 0 when none waits.</summary>
    private float _waited = -1f;

    /// <summary>Seconds in which he could see it, since something lay over it.</summary>
    private float _openFor;

    private float _shownFor, _laterHeldFor;
    private bool _pulses;

    /// <summary>Seconds left of those; null as long as there is a break.</summary>
    private float? _lateLeft;

    /// <summary>On the card, from the top. Empty while there is none.</summary>
    public static IReadOnlyList<WaveRewardKind> Choices => _inst.Live() is { _card: not null } offer ? offer._choices : [];

    /// <summary>The player is ready before his card has come. Only seconds are left for it, so whatever can be read later makes room.</summary>
    public static bool Hurries => _inst.Live() is { _waited: >= 0f } && WaveReportPanel.CountdownStarted;

    /// <summary>A finger there means the card.</summary>
    /// <param name="pixels">Of the window.</param>
    public static bool Covers(Vector2 pixels) => _inst.Live() is { _card: { } card } && card.Covers(pixels);

    /// <summary>Where the card begins, in units of the display from the left.</summary>
    public static float CardFrom => _inst.Live() is { _card: { } card } ? card.From : float.MaxValue;

    /// <summary>At which rank the player can buy it; 0 when he can already.</summary>
    public static int AheadRank(WaveRewardKind kind) => WaveRewards.UnlockId(kind) is { } id && !Profile.IsUnlocked(id) ? Profile.UnlockRank(id) : 0;

    public static bool Usable(WaveRewardKind kind, PlayerCombat? player) =>
        player.Live()?.Object.Get<PlayerEquipment>() is { } gear && gear.HasRoomFor(kind) && AheadRank(kind) <= Profile.Rank + Math.Max(0, AdTuningLoader.Current.waveRewardRanksAhead);

    public static void Ensure()
    {
        if (!_inst.Exists()) _inst = new SceneObject("[WaveRewardOffer]").Add<WaveRewardOffer>();
    }

    /// <summary>Whoever lost the line before he had chosen is asked again when he is back.</summary>
    internal static void Again(int wave) => _inst.Live()?.Offer(wave);

    public string SaveKey => "reward";

    /// <summary>Whoever leaves without having chosen is asked again when he goes on, with the same on the card if he has seen it.</summary>
    public string CaptureRunState() => _card is null && _waited < 0f ? "0" : string.Join(' ', _choices.Select(static kind => (int)kind).Prepend(_offeredWave));

    public void RestoreRunState(string text)
    {
        var said = text.Split(' ');
        if (!int.TryParse(said[0], out var wave) || wave < 1 || wave != WaveDirector.I.Live()?.WavesCleared) return;
        Offer(wave);
        foreach (var kind in said.Skip(1))
            if (Enum.TryParse<WaveRewardKind>(kind, out var known) && Enum.IsDefined(known)) _choices.Add(known);
    }

    protected override void OnCreated()
    {
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        RunSave.Register(this);
    }

    protected override void OnLateUpdate()
    {
        if (_waited < 0f && _card is null) return;
        if (MatchIsOver)
        {
            Hide();
            return;
        }

        _openFor = IsCovered ? 0f : _openFor + HudCentre.Delta;
        if (!IsCovered) _lateLeft -= HudCentre.Delta;
        if (_lateLeft < 0f) Hide();
        else if (_card is null) Wait();
        else TickCard();
    }

    protected override void OnDestroyed()
    {
        RunSave.Unregister(this);
        Hide();
        if (_inst == this) _inst = null;
    }

    private void OnPhase(WavePhase phase)
    {
        // Over a line that stood still, all of a break may come at once.
        if (IsCovered || (phase == WavePhase.Active && _waited >= 0f)) _openFor = 0f;
        // Many leave a shelf when they hear the last seconds of a break.
        if (phase == WavePhase.Active && _openFor < LateSeconds) _lateLeft = LateSeconds - _openFor;
        else if (phase != WavePhase.Intermission) Hide();
        if (phase == WavePhase.WaveComplete) Offer(WaveDirector.I.Live()?.CurrentWave ?? 0);
    }

    private void Offer(int wave)
    {
        if (wave <= _offeredWave || !AdRules.WaveRewardFree(AdOffers.Context(inMatch: true, inWave: false, wave, eligible: true), _tuning, out _)) return;
        (_offeredWave, _waited, _openFor) = (wave, 0f, LateSeconds);
        _choices.Clear();
        WaveReportPanel.YieldRequested = true;
    }

    private static bool MatchIsOver =>
        !PlayerCombat.Local.Exists() || GameSession.I.Live() is { IsGameOver: true } || ExtractionEvents.OutroActive || WaveDirector.I.Live() is null or { Extraction: not ExtractPhase.None };

    /// <summary>The card is: by a shelf, by what a missile sees, by the loading picture of a guest who comes back, by what whoever is down has to know, or by the menu, behind which a match with a partner goes on.</summary>
    private static bool IsCovered => PlayerHud.Silenced || PlayerHud.Covered || LoadingScreen.Visible || RewardCard.PlaceIsTaken || (GameSession.CoopRunning && GameSession.I.Live() is { IsPaused: true });

    /// <summary>Whoever has fallen in the wave is back by then. Whoever is at a shelf may buy what would be on the card, and fill his pockets with it.</summary>
    private void Wait()
    {
        _waited += HudCentre.Delta;
        if (IsCovered || PlayerHud.Local.Live()?.Root.Live() is not { } hud || PlayerCombat.Local is not { health.IsAlive: true } player) return;
        if (player.Object.Get<ArmoryMenu>() is { AwaitsGoods: true }) return;
        var reads = Hurries
            ? PlayerHud.Local!.Report.Visible || PromotionHud.HoldsUnlocks
            : PromotionHud.ShowsUnlocks || !CoopFix2Rules.RewardCardNow(WaveReportPanel.AnyOpen || PromotionHud.Busy, _waited);
        // On the glass a new rank stands lower, where the card would cover it.
        var ranks = HudPlacement.Active && PromotionHud.LockupVisible;
        if (reads || (ranks && !Hurries)) return;
        if (ranks) PromotionHud.YieldLockup();
        _waited = -1f;
        if (_choices.Count == 0) Draw(player);
        if (_choices.Count == 0)
        {
            Hide();
            return;
        }

        _card = new RewardCard(hud, _choices, _choices.ConvertAll(AheadRank), index => Pick(index));
        (_shownFor, _laterHeldFor, _pulses) = (0f, 0f, TutorialCoach.TakeJit(TutJit.J5Reward));
        PlayerInputReader.ShiftFacePick = Pick;
        // Fingers find it during the fight, the first that ever touches the glass included; a mouse goes on aiming.
        UiEvents.Open(this);
        AudioPlayer.Cue2D("UI/notice__side", Sfx.Beep, 0.35f, 1.2f);
    }

    private void Draw(PlayerCombat player)
    {
        var band = WaveRewards.BandFor(_offeredWave, _tuning.waveRewardBands);
        _choices.AddRange(WaveRewards.Pick(band, _tuning.waveRewardChoices, kind => Usable(kind, player), Chance));
        WaveRewards.EnsureOneAhead(_choices, band, kind => AheadRank(kind) > 0 && Usable(kind, player), Chance);

        // What one player is offered changes nothing for the others.
        static float Chance() => Dice.Effects.Value;
    }

    private void TickCard()
    {
        _shownFor += HudCentre.Delta;
        var held = _card!.LaterHeld || PlayerCombat.Local.Live()?.input.Live() is { Frame.laterHeld: true };
        _laterHeldFor = held ? _laterHeldFor + Clock.SteadyDelta : 0f;
        var halo = _pulses && _shownFor < PulseSeconds ? (TutorialRules.Halo(_shownFor) - 0.35f) / 0.65f : 0f;
        _card.Tick(halo, Maths.Clamp01(_laterHeldFor / LaterHoldSeconds));
        if (_laterHeldFor >= LaterHoldSeconds) Hide();
    }

    private bool Pick(int index)
    {
        if (_card is null || RewardCard.PlaceIsTaken || index >= _choices.Count || PlayerCombat.Local.Live() is not { } player) return false;
        var wanted = _choices[index];
        // He may have bought the same in the meantime. Ammunition is what comes when nothing else fits.
        var gets = Usable(wanted, player) ? wanted : _choices.Find(other => other != wanted && Usable(other, player));
        Hide();
        player.Object.Get<PlayerEquipment>()?.ChooseWaveReward(gets);
        return true;
    }

    private void Hide()
    {
        (_waited, _lateLeft) = (-1f, null);
        WaveReportPanel.YieldRequested = false;
        if (_card is null) return;
        _card.Destroy();
        _card = null;
        UiEvents.Close(this);
        if (PlayerInputReader.ShiftFacePick == Pick) PlayerInputReader.ShiftFacePick = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
