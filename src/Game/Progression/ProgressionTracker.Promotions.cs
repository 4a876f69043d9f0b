namespace Quellor;

// Promotions are told between the moments of the fight.
public sealed partial class ProgressionTracker
{
    /// <summary>Seconds for which a wave's banners have the screen.</summary>
    private const float ClearBannerHold = 3.7f, StartBannerHold = 3.2f;

    /// <summary>Seconds in which several ranks become one promotion.</summary>
    private const float BatchDelay = 0.2f;

    private readonly List<UnlockKinds.Info> _pendingItems = [];
    private int _pendingRank, _pendingFrom;
    private float _showAt, _bannerBusyUntil;

    protected override void OnUpdate()
    {
        if (_pendingRank == 0 || Clock.Time < _showAt || Clock.Time < _bannerBusyUntil) return;
        // The last seconds before a wave belong to its countdown.
        if (WaveDirector.I.Live() is { Phase: WavePhase.Intermission, IntermissionSeconds: >= 1 and <= 6 }) return;
        ShowPromotion();
    }

    private void HoldBanner(float seconds) => _bannerBusyUntil = Math.Max(_bannerBusyUntil, Clock.Time + seconds);

    private void OnRankedUp(int level, List<string> lines)
    {
        // The card of the promotion names the points. A last shot may still bring some after the end.
        PrestigeWeb.CheckPoints();
        if (Finished) return;
        // He reads of it in the fight, so he has it also if the game breaks off there.
        Profile.Save();
        if (_pendingRank == 0) (_pendingFrom, _showAt) = (level - 1, Clock.Time + BatchDelay);
        _pendingRank = Math.Max(_pendingRank, level);
        _pendingItems.AddRange(UnlockKinds.InfoAt(level));
    }

    private void ShowPromotion()
    {
        if (PlayerHud.Local.Exists()) PromotionHud.Enqueue(new PromotionHud.Promotion(_pendingFrom, _pendingRank, [.. _pendingItems]));
        else _combat.Live()?.ShowToast($"PROMOTED - {Profile.RankTitleUpper(_pendingRank)}  ·  {Profile.RankNumberText(_pendingRank)}");
        _pendingRank = 0;
        _pendingItems.Clear();
    }
}
