/*
 * Shows the player notices in a match for tasks just finished, set bonuses that wait and
 * achievement tiers just reached. The tracker's reports hand over one list for finished tasks,
 * LiveRuz.Evaluate gets the other for tiers, and Tell turns both into notices and empties them.
 * Tell has to come after the reports, or their news waits for its next call.
 */
using System.Globalization;

namespace Quellor;

// What the player hears of it in the match.
public sealed partial class LiveRuzTracker
{
    private const int MostDeedsApart = 3;

    private readonly List<LiveChallengeSlot> _finished = [];
    private readonly List<(AchievementDef Def, int Tier)> _newly = [];

    /// <summary>
    /// A save planned sooner stays; with none planned _saveAt is infinite, so the write comes
    /// SaveDelay from now.
    /// </summary>
    private void Tell()
    {
        LiveRuz.Evaluate(_newly);
        if (_finished.Count == 0 && _newly.Count == 0) return;
        // What he reads of is his, also if the game breaks off in the middle of the wave.
        _saveAt = Math.Min(_saveAt, Clock.UnscaledTime + SaveDelay);
        if (PlayerHud.Local.Exists())
        {
            foreach (var slot in _finished) TellTask(slot);
            TellBonus(weekly: false);
            TellBonus(weekly: true);
            TellDeeds();
        }

        // Emptied without a HUD too, so those notices are dropped and not shown late.
        _finished.Clear();
        _newly.Clear();
    }

    private static void TellTask(LiveChallengeSlot slot)
    {
        var weekly = LiveRuz.D.challenges.weekly.slots.Contains(slot);
        // Nothing at the last level.
        var reward = LiveRuz.XpFor(slot) is > 0 and var xp ? string.Create(CultureInfo.InvariantCulture, $"  ·  +{xp:N0} XP in CHALLENGES") : "";
        SideNotice.Show(weekly ? "WEEKLY CHALLENGE COMPLETE" : "DAILY CHALLENGE COMPLETE", $"{LiveRuz.TextOf(slot)}{reward}", HudIcons.ChevronArrow);
    }

    private void TellBonus(bool weekly)
    {
        var set = LiveRuz.D.challenges.Of(weekly);
        // Only a task finished since the last call lets its own set speak. Without that test, a
        // bonus still unclaimed could be told again at each call.
        if (!_finished.Exists(set.slots.Contains) || !LiveChallenges.BonusReady(set)) return;
        // Nobody has a use for tokens there.
        if (Profile.AtMaxLevel) SideNotice.Show(weekly ? "ALL WEEKLY CHALLENGES DONE" : "ALL DAILY CHALLENGES DONE", Achievements.TryBanner(LiveRuz.BannerOf(weekly), out var banner) ? $"{banner.name.ToUpperInvariant()} BANNER" : "", HudIcons.ChevronArrow);
        else if (weekly) SideNotice.Show("ALL WEEKLY CHALLENGES DONE", LiveRuz.BannerOf(weekly).Length > 0 ? "2 free 5X XP tokens and the week's banner wait in CHALLENGES" : "2 free 5X XP tokens wait in CHALLENGES", HudIcons.ChevronArrow);
        else SideNotice.Show("ALL DAILY CHALLENGES DONE", "A free 5X XP token waits in CHALLENGES", HudIcons.ChevronArrow);
    }

    private void TellDeeds()
    {
        // Three tiers at once get three notices; four get a single one with the count.
        if (_newly.Count > MostDeedsApart)
        {
            SideNotice.Show($"{_newly.Count} ACHIEVEMENT TIERS UNLOCKED", "Claim the rewards in ACHIEVEMENTS", HudIcons.ChevronArrow);
            return;
        }

        foreach (var (def, tier) in _newly)
        {
            var name = Achievements.TierName(tier, def.Tiers.Length);
            SideNotice.Show("ACHIEVEMENT UNLOCKED", name.Length > 0 ? $"{def.Name}  ·  {name}  ·  claim in ACHIEVEMENTS" : $"{def.Name}  ·  claim in ACHIEVEMENTS", HudIcons.ChevronArrow);
        }
    }
}
