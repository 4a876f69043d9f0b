namespace Quellor;

/// <summary>
/// Celebrates a new rank near the top of the screen and shows what it unlocks, when nothing more important is there. In a fight only the
/// rank is told: what came with it is shown when there is time to read it. Below runs the bar of the experience earned.
/// </summary>
[Order(late: PlayerHud.LateOrder + 22)]
public sealed partial class PromotionHud : Component
{
    private const int MostWaiting = 4;
    private const float TopY = 118f, LockupHeight = 176f, FadeOut = 0.45f, Yields = 0.25f, SizeBelow = 0.8f;

    private static readonly List<Promotion> Queue = new(MostWaiting + 1);

    private static PromotionHud? _instance;

    private UiRect? _root;
    private CanvasGroup _group = null!;
    private Lockup _lockup = null!;
    private UnlockCard _card = null!;
    private XpBar _bar = null!;
    private Promotion? _showing;
    private float _age, _life, _yieldAt, _cutAt;

    /// <param name="fromRank">The rank or level before.</param>
    /// <param name="rank">The one reached.</param>
    /// <param name="items">What it unlocks.</param>
    /// <param name="reprise">Only the unlocks, which had to make room before.</param>
    public sealed record Promotion(int fromRank, int rank, List<UnlockKinds.Info> items, bool reprise = false);

    /// <summary>The rank stands in large letters; only danger may come now.</summary>
    public static bool LockupVisible => _instance.Live() is { _showing.reprise: false, _lockup.Alpha: > 0.02f };

    /// <summary>How far down it comes from the upper edge, or 0.</summary>
    public static float LockupFoot => LockupVisible ? LockupHeight * _instance!._root!.Scale.Y - _instance._root.Position.Y : 0f;

    /// <summary>Where the unlocks of a new rank begin, in units from the left; far away while none show.</summary>
    public static float UnlocksFrom => _instance.Live() is { _showing: not null } hud && hud._root.Exists() ? hud._card.From : float.MaxValue;

    public static bool ShowsUnlocks => UnlocksFrom < float.MaxValue;

    /// <summary>Their place is taken, also while only the rank above them is there.</summary>
    public static bool HoldsUnlocks => _instance.Live() is { _showing.items.Count: > 0 } hud && hud._age < hud._cutAt + Yields;

    /// <summary>How far to either side of the middle that place reaches; 0 while it is free.</summary>
    public static float UnlocksReach => HoldsUnlocks ? UnlockCard.Reach(_instance!._showing!.items.Count, PlayerHud.Local!.TopRoom) : 0f;

    /// <summary>One shows, or is about to. What waits for the end of a fight is in nobody's way.</summary>
    public static bool Busy => Next is not null || _instance.Live() is { _showing: not null };

    /// <summary>Unlocks that wait for the end of a fight keep no further rank from being told in it.</summary>
    private static Promotion? Next => Queue.Count == 0 || (HudWave.Active && (HudPrefs.Mode == HudMode.Minimal || PlayerHud.Local.Live() is { InTrouble: true })) ? null
        : Queue.Find(static one => !one.reprise || !HudWave.Active);

    public static void Enqueue(Promotion promotion)
    {
        if (Queue.Count >= MostWaiting)
        {
            // Whoever spends his breaks at shelves has no time for the unlocks of earlier ranks. He reads them after the match.
            if (Queue.FindIndex(static one => one.reprise) is not (>= 0 and var oldest)) return;
            Queue.RemoveAt(oldest);
        }

        Queue.Add(promotion);
        Ensure();
    }

    /// <summary>Shown when no wave runs.</summary>
    public static void AddXp(int amount)
    {
        if (amount > 0) Ensure().Earn(amount);
    }

    /// <summary>A message needs its place.</summary>
    public static void YieldLockup()
    {
        if (_instance.Live() is { _showing: not null, _yieldAt: float.MaxValue } hud) hud._yieldAt = hud._age;
    }

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
        if (!_root.Exists()) Build(hud.Root);
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            Queue.Clear();
            _showing = null;
            _group.Alpha = 0f;
            _bar.Hide();
            return;
        }

        _bar.Tick(hud, Clock.Delta);
        if (_showing is null && MayStart(hud)) Begin();
        if (_showing is not null) Step(_showing, hud, HudCentre.Delta);
        else _group.Alpha = 0f;
    }

    protected override void OnDestroyed()
    {
        if (_instance == this)
        {
            _instance = null;
            // What nobody was shown in this match is in its report, and old news in the next.
            Queue.Clear();
        }

        if (!_root.Exists()) return;
        _root.Object.Destroy();
        _bar.Destroy();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _instance = null;
        Queue.Clear();
    }

    private static PromotionHud Ensure() => _instance.Live() ?? (_instance = new SceneObject("[PromotionHud]").Add<PromotionHud>());

    /// <summary>Danger is told first, then what the player has to do.</summary>
    private bool MayStart(PlayerHud hud)
    {
        if (Next is not { } next || GameSession.I.Live() is { IsPaused: true } || !hud.BannerIdle || hud.IsLastStanding || hud.Report.Visible || PlayerHud.Silenced || CinematicDirector.HidesHud) return false;
        // On the glass it stands lower, where a notice and the free reward are.
        if (HudPlacement.Active && (WaveRewardOffer.Choices.Count > 0 || SideNotice.Visible)) return false;
        if (next.items.Count > 0 && TheirPlaceIsTaken(hud)) return false;
        // Large letters at the right edge reach as far as its words.
        return SideNotice.FromMiddle >= (next.reprise ? UnlockCard.Reach(next.items.Count, hud.TopRoom) : _lockup.Reach(next));
    }

    /// <summary>What matters more stands where the unlocks would.</summary>
    private static bool TheirPlaceIsTaken(PlayerHud hud) => WaveRewardOffer.Choices.Count > 0 || WaveRewardOffer.Hurries || hud.health.Live() is { IsDowned: true };

    private void Build(UiRect hud)
    {
        var top = new Vector2(0.5f, 1f);
        _root = UiKit.Rect("Promotion", hud, top, top, new(0f, -TopY), new(1300f, 470f));
        MarkRoom.KeepOff(_root);
        _group = _root.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        (_lockup, _card, _bar) = (new Lockup(_root), new UnlockCard(_root), new XpBar(hud));
        UiTheme.Apply(_root, hud: true);
        _bar.Earn(_early);
        _early = 0;
    }

    private void Begin()
    {
        var next = _showing = Next!;
        Queue.Remove(next);
        var rows = Math.Min(next.items.Count, UnlockCard.MaxRows);
        (_age, _yieldAt, _cutAt) = (0f, float.MaxValue, float.MaxValue);
        _life = next.reprise ? 3.2f + 0.3f * rows : 4.4f + 0.35f * Math.Max(rows - 1, 0);
        (_root!.Position, _root.Scale) = (new Vector2(0f, -TopY - HudEdges.Top), Vector2.One);
        _lockup.Fill(next);
        _card.Fill(next, PlayerHud.Local!.TopRoom);
        if (next.reprise) AudioPlayer.Cue2D("UI/notice__side", Sfx.Beep, 0.3f, 1.35f);
        else AudioPlayer.Cue2D("UI/sting__levelup", Sfx.WaveEnd, 0.95f, 1.2f);
    }

    private void Step(Promotion shown, PlayerHud hud, float delta)
    {
        _age += delta;
        if (-hud.TopTaken < _root!.Position.Y) (_root.Position, _root.Scale) = (new Vector2(0f, -hud.TopTaken), new Vector2(SizeBelow));
        _group.Alpha = 1f;
        var ending = Maths.Clamp01((_life - _age) / FadeOut);
        _lockup.Step(_age, shown.reprise ? 0f : ending * Kept(_yieldAt));
        // Behind a shelf its time stands still at first, but not for ever.
        var unseen = HudCentre.Covered && delta > 0f;
        if (_card.IsDue(_age) && _cutAt == float.MaxValue && (unseen || hud.Report.Visible || HudWave.Active || TheirPlaceIsTaken(hud))) Cut(shown);
        _card.Step(_age, ending * Kept(_cutAt), silent: _cutAt < float.MaxValue);
        if (_age < _life && (_age < _cutAt + 0.3f || _lockup.Alpha > 0.01f)) return;
        _showing = null;
        _group.Alpha = 0f;

        float Kept(float from) => 1f - Maths.Clamp01((_age - from) / Yields);
    }

    /// <summary>Whoever had no time to read it gets it again, after what lower ranks have brought.</summary>
    private void Cut(Promotion shown)
    {
        // What hasn't shown yet has nothing to fade, and would only flash up.
        _cutAt = ShowsUnlocks ? _age : float.MinValue;
        if (!_card.WasRead(_age)) Queue.Insert(Queue.Count(one => one.rank < shown.rank), shown with { reprise = true });
    }
}
