/*
 * Shows the daily supply with its track of days, and below it two columns, daily and weekly, each
 * with challenge rows and a bonus tile. Build makes the controls, and Refresh fills them from
 * LiveRuz whenever its state or the online check changes. Claims go to LiveRuz, and on success
 * Tell puts the outcome into the news line. The countdowns are written apart from that, by
 * Animate, once a second.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The tasks of the day and of the week, and above them what looking in brings.</summary>
public sealed class LiveRuzChallengesPage : MenuScreen
{
    private const float RowHeight = 116f, BonusHeight = 84f;

    /// <summary>Rows for fingers need the room that a picture takes.</summary>
    private static float StripHeight => MenuKit.ForFingers ? 132f : 184f;

    private readonly List<(bool Weekly, int Index, RewardRow Row)> _rows = [];
    /// <summary>
    /// Index 0 is daily and 1 is weekly, here as in _bonus.
    /// </summary>
    private readonly LocText[] _left = new LocText[2];
    private readonly (LocText Text, TakePlate Take)[] _bonus = new (LocText, TakePlate)[2];
    private UiButton _strip = null!;
    private LocText _day = null!;
    private DayTrack _track = null!;
    private TakePlate _take = null!;
    private LocText _news = null!;
    /// <summary>
    /// _claimed holds the words of the last claim on this page, _paid those of rewards that came
    /// without one. News prefers the first.
    /// </summary>
    private string _claimed = "", _paid = "";
    private double _nextClock;

    protected override string Title => "CHALLENGES";

    /// <summary>Whoever comes to take something finds it chosen.</summary>
    protected override UiSelectable First
    {
        get
        {
            // Looks through the plates in the body for one that shows a claim as ready and chooses
            // the button it lies in. If none is ready, the supply strip is chosen.
            List<TakePlate> plates = [];
            Body.Object.GetInChildren(plates);
            return plates.Find(static plate => plate.IsReady)?.Object.GetInParents<UiButton>() ?? _strip;
        }
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Profile, 20, "CHALLENGES", static () => Open<LiveRuzChallengesPage>())
        {
            Name = "Challenges", Icon = HudIcons.Flag, Detail = HubLine, News = static () => LiveRuz.CanPay ? LiveRuz.ChallengesBadge : 0,
        });
    }

    protected override void Build()
    {
        _news = UiKit.Text("News", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -88f), new Vector2(1000f, 40f), 24, TextAlign.Right, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_news);
        _strip = Body.Tile("Supply", StripHeight, ClaimLogin);
        var card = _strip.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.Padding = new Vector4(22f, 12f, 22f, 12f);
        card.Object.Get<UiImage>()!.Color = UiTheme.InfoFill;
        var line = card.Line(gap: 24f);
        var words = line.Column(4f, 230f);
        words.Gap();
        _day = words.Fact("DAILY SUPPLY");
        words.Gap();
        _track = DayTrack.Create(line.Column(), StripHeight - 24f);
        _take = TakePlate.Create(line);

        var (halves, gap) = (Body.Line(gap: 48f), MenuKit.ForFingers ? 3f : 8f);
        BuildColumn(halves.Column(gap), weekly: false);
        BuildColumn(halves.Column(gap), weekly: true);
        LiveRuz.Changed.Listen(this, Refresh);
        OnlineCheck.Changed.Listen(this, _ => Refresh());
    }

    protected override void OnOpened()
    {
        LiveRuz.Refresh();
        Refresh();
    }

    /// <summary>
    /// Payments already told are dropped, so the next visit reports only newer ones.
    /// </summary>
    protected override void OnClosed() => LiveRuz.Paid.Clear();

    protected override void Animate()
    {
        // _nextClock starts at 0, so the first call writes the countdowns at once. They stay blank
        // while the clock is wrong.
        if (Clock.RealTime < _nextClock) return;
        _nextClock = Clock.RealTime + 1;
        (_left[0].Text, _left[1].Text) = LiveRuz.ClockIsWrong ? ("", "") : ($"NEW IN {LiveRuz.DailyLeft}", $"NEW IN {LiveRuz.WeeklyLeft}");
    }

    private static string HubLine()
    {
        if (LiveRuz.ClockIsWrong) return LiveRuz.Label(LiveRuz.LoginGate);
        // The 6 in the texts below is a fixed number for three daily and three weekly slots; it
        // doesn't follow LiveChallenges.Slots.
        var done = LiveChallenges.CompletedCount(LiveRuz.D.challenges.daily) + LiveChallenges.CompletedCount(LiveRuz.D.challenges.weekly);
        return LiveRuz.LoginClaimable ? $"SUPPLY READY  ·  {done}/6 DONE" : $"{done}/6 DONE  ·  NEW IN {LiveRuz.DailyLeft}";
    }

    private void BuildColumn(UiRect column, bool weekly)
    {
        var heading = column.Heading(weekly ? "WEEKLY" : "DAILY");
        var left = _left[weekly ? 1 : 0] = UiKit.Text("Left", heading, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Readable(18), TextAlign.Right, UiTheme.InkDim, bold: true);
        left.Rect.SizeDelta = new Vector2(190f, 0f);
        for (var i = 0; i < LiveChallenges.Slots; i++)
        {
            // The lambda needs its own copy: the loop variable is shared by all rounds, and each
            // row would otherwise claim the index reached after the loop.
            var index = i;
            _rows.Add((weekly, i, RewardRow.Create(column, $"{(weekly ? "Weekly" : "Daily")}{i + 1}", RowHeight, () => Claim(weekly, index))));
        }

        var tile = column.Tile(weekly ? "WeeklyBonus" : "DailyBonus", BonusHeight, () => ClaimBonus(weekly));
        var card = tile.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.Padding = new Vector4(22f, 8f, 22f, 8f);
        var line = card.Line(gap: 24f);
        var words = line.Column(0f);
        words.Gap();
        var text = words.Text(UiTheme.TypeRole.Label, " ");
        text.FontSize = UiTheme.Readable(22);
        words.Gap();
        _bonus[weekly ? 1 : 0] = (text, TakePlate.Create(line));
    }

    private void Refresh()
    {
        // With a wrong clock nobody can say that today's was taken.
        var ready = LiveRuz.LoginClaimable || LiveRuz.ClockIsWrong;
        // When nothing is ready the last day taken is named, and at least day 1: 3 taken reads DAY
        // 3 TAKEN.
        var day = ready ? LiveRuz.LoginNextDay : Math.Max(1, LiveRuz.LoginTaken);
        _day.Text = ready ? $"DAY {day}" : $"DAY {day} TAKEN";
        _track.Refresh();
        if (!ready) _take.Show(LiveRuz.LoginPaysTomorrow ? "BACK TOMORROW" : "TAKEN", TakeState.Taken);
        else if (LiveRuz.LoginGate != ClaimGate.Ok) _take.Show(LiveRuz.Label(LiveRuz.LoginGate), TakeState.Waits);
        else _take.Show("CLAIM", TakeState.Ready);

        foreach (var (weekly, index, row) in _rows)
        {
            var slots = LiveRuz.D.challenges.Of(weekly).slots;
            // A slot that is missing, or whose id has no definition, becomes a dash without a
            // reward, so the column keeps its height.
            if (index < slots.Count && LiveChallenges.TryGet(slots[index].id, out var def)) Show(row, slots[index], def);
            else row.Show("-", " ", "", 0f, "", TakeState.Open);
        }

        ShowBonus(weekly: false);
        ShowBonus(weekly: true);
        _news.Text = News();
    }

    private static void Show(RewardRow row, LiveChallengeSlot slot, LiveChallengeDef def)
    {
        // Progress past the target is capped: 12 of 10 reads 10 / 10 and fills the bar exactly.
        var count = Math.Min(slot.progress, def.Target);
        // The gate is asked only for a complete, unclaimed slot. Anything but Ok gives its reason
        // as the label instead of CLAIM.
        var (state, how) = slot.claimed ? ("CLAIMED", TakeState.Taken)
            : !LiveChallenges.Complete(slot) ? ("IN PROGRESS", TakeState.Open)
            : LiveRuz.Gate(def.Weekly) is not ClaimGate.Ok and var gate ? (LiveRuz.Label(gate, def.Weekly), TakeState.Waits) : ("CLAIM", TakeState.Ready);
        // What a higher rank would get for it isn't what was paid.
        var reward = slot.claimed ? "" : ClaimWords.Reward(LiveRuz.XpFor(slot), 0);
        row.Show(LiveRuz.TextOf(slot), string.Create(CultureInfo.InvariantCulture, $"{count:N0} / {def.Target:N0}"), reward, (float)count / def.Target, state, how);
    }

    private void ShowBonus(bool weekly)
    {
        var ((text, take), set) = (_bonus[weekly ? 1 : 0], LiveRuz.D.challenges.Of(weekly));
        text.Text = Bonus(weekly);
        text.Color = set.bonusClaimed ? UiTheme.InkFaint : UiKit.Ink;
        // The same ladder as for a row: claimed, not yet done, held back by the gate, ready. Each
        // step relies on those before it having failed.
        if (set.bonusClaimed) take.Show("CLAIMED", TakeState.Taken);
        else if (!LiveChallenges.BonusReady(set)) take.Show($"{LiveChallenges.CompletedCount(set)}/3 DONE", TakeState.Open);
        else if (LiveRuz.Gate(weekly) is not ClaimGate.Ok and var gate) take.Show(LiveRuz.Label(gate, weekly), TakeState.Waits);
        else take.Show("CLAIM BONUS", TakeState.Ready);
    }

    private static string Bonus(bool weekly)
    {
        // Stays empty when the set has no known banner, and the texts below then leave it out.
        var banner = Achievements.TryBanner(LiveRuz.BannerOf(weekly), out var one) ? one.name.ToUpperInvariant() : "";
        // At the highest level XP tokens are not mentioned, only a banner if there is one.
        if (Profile.AtMaxLevel) return banner.Length > 0 ? $"{banner} BANNER" : "NO MORE XP TO EARN";
        return !weekly ? "ALL 3: +1 XP TOKEN" : banner.Length > 0 ? $"ALL 3: +2 XP TOKENS + {banner} BANNER" : "ALL 3: +2 XP TOKENS";
    }

    /// <summary>What was claimed last; else what waits, or what came by itself since the last visit. That stays until the page is left.</summary>
    private string News()
    {
        if (_claimed.Length > 0) return _claimed;
        if (LiveRuz.HeldRewards > 0 && !LiveRuz.CanPay) return "REWARDS HELD UNTIL ONLINE";
        // _paid changes only when the sum has something to say, so an emptied list doesn't wipe
        // the words.
        if (ClaimWords.Reward(LiveRuz.Paid.Sum(static grant => grant.xp), LiveRuz.Paid.Sum(static grant => grant.tokens)) is { Length: > 0 } came) _paid = $"PAID  {came}";
        return _paid;
    }

    private void ClaimLogin()
    {
        // Day 0 means that nothing was given, and nothing but the sound follows.
        var day = LiveRuz.ClaimLogin(out var reward);
        if (day == 0)
        {
            MenuSound.Refuse();
            return;
        }

        // Asked right after the claim, since the claim may have granted a gun skin. If so, its
        // title replaces the reward in the news, and the card opens last, over a page that already
        // tells of it.
        var gun = GunSkins.TakeGranted();
        Tell(gun is not null ? $"DAY {day}  ·  {GunSkins.Title(gun)}" : $"DAY {day}  ·  {LoginRewards.Describe(reward)}{(reward.kind == LiveReward.SupplyCash ? LiveRuz.D.supply.Use : "")}");
        if (gun is not null) GunSkinRewardCard.Show(gun);
    }

    private void Claim(bool weekly, int index)
    {
        if (LiveRuz.ClaimChallenge(weekly, index, out var xp)) Tell(ClaimWords.Of(xp, 0));
        else MenuSound.Refuse();
    }

    private void ClaimBonus(bool weekly)
    {
        // The bonus pays tokens and perhaps a banner, so 0 is passed for XP.
        if (LiveRuz.ClaimChallengeBonus(weekly, out var grant)) Tell(ClaimWords.Of(0, grant.tokens, banner: grant.banner));
        else MenuSound.Refuse();
    }

    private void Tell(string claimed)
    {
        MenuSound.Confirm();
        _news.Text = _claimed = claimed;
    }
}
