/*
 * Lists the achievements as rows to claim from, with groups on the left that filter them and a
 * strip above for title, banner and claiming all at once. Build makes a row for each achievement
 * once; Refresh then only hides or shows rows and refills them from LiveRuz.D.achievements. Clicks
 * go to LiveRuz, whose Changed event brings Refresh back, while Tell writes the outcome into the
 * news line. The chosen group is static and outlives the page, the words of the last claim belong
 * to the page object.
 */
using System.Globalization;

namespace Quellor;

/// <summary>All deeds, how far the player has come with each, and what he wears for them: a title, and the colour behind his name.</summary>
public sealed class LiveRuzAchievementsPage : MenuScreen
{
    private const float RowHeight = 104f, GroupsWidth = 300f, PipSize = 14f;

    /// <summary>
    /// The first name stands for no filter. The rest must keep the order of AchGroup, because
    /// GroupOf turns a position into a group by a cast.
    /// </summary>
    private static readonly string[] GroupNames = ["ALL", "COMBAT", "SURVIVAL", "MAPS", "SQUAD", "ARSENAL", "PROGRESSION", "SECRET"];

    /// <summary>
    /// Pip colours by tier, lowest first. A deed with several tiers takes them from the start, so
    /// three tiers are the most that these colours serve; a deed with a single tier takes the last.
    /// </summary>
    private static readonly Color[] Metals = [new(0.72f, 0.45f, 0.24f), new(0.78f, 0.8f, 0.82f), new(1f, 0.78f, 0.3f)];

    /// <summary>
    /// Holds the rows of all groups, also those hidden at the moment.
    /// </summary>
    private readonly List<(AchievementDef Def, RewardRow Row, UiImage[] Pips)> _rows = [];
    private readonly (UiButton Button, LocText Percent, UiImage Chosen)[] _groups = new (UiButton, LocText, UiImage)[GroupNames.Length];
    private LocText _news = null!;
    private LocText _callsign = null!;
    private LocText _title = null!;
    private UiImage _banner = null!;
    private UiButton _chooseTitle = null!;
    private UiButton _chooseBanner = null!;
    private UiButton _claimAll = null!;
    private MenuList _list = null!;
    /// <summary>
    /// Empty until something is claimed; from then on it replaces the tier count in the news line.
    /// </summary>
    private string _claimed = "";

    /// <summary>Whoever comes back finds the deeds that he looked at last.</summary>
    private static int _group;

    /// <summary>Buttons for fingers are higher.</summary>
    private static float StripHeight => Math.Max(96f, UiTheme.ButtonH(primary: false));

    protected override string Title => "ACHIEVEMENTS";

    protected override UiSelectable First => _groups[_group].Button;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 30, "ACHIEVEMENTS", static () => Open<LiveRuzAchievementsPage>())
    {
        Name = "Achievements", Icon = HudIcons.Medal, Detail = HubLine, News = static () => LiveRuz.AchievementsBadge,
    });

    protected override void Build()
    {
        _news = UiKit.Text("News", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -88f), new Vector2(1000f, 40f), 24, TextAlign.Right, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_news);
        var halves = Body.Line(gap: 48f);
        var groups = halves.Column(4f, GroupsWidth);
        // Rows for fingers are so high that not all find room.
        if (MenuKit.ForFingers) groups = MenuList.Create(groups).Content;
        for (var i = 0; i < GroupNames.Length; i++) _groups[i] = BuildGroup(groups, i);
        var right = halves.Column();
        BuildStrip(right.Line(StripHeight, 16f));
        var place = right.AddChild("Deeds");
        place.Grow = 1f;
        _list = MenuList.Create(place, 8f, RowHeight);
        // Room for the ring around the row that is chosen.
        _list.Content.Object.Get<UiStack>()!.Padding = new Vector4(4f);
        foreach (var def in Achievements.All) _rows.Add(BuildRow(def));
        LiveRuz.Changed.Listen(this, Refresh);
    }

    protected override void OnOpened()
    {
        // Deeds are evaluated first so that the page opens on current numbers. Refresh is called
        // outright, so the page is filled whether or not the evaluation raised Changed.
        LiveRuz.EvaluateAll();
        Refresh();
    }

    private static string HubLine()
    {
        var deeds = LiveRuz.D.achievements;
        return $"{Achievements.CompletionPercent(deeds)}%  ·  {Achievements.UnlockedTiers(deeds)}/{Achievements.TotalTiers}";
    }

    private (UiButton, LocText, UiImage) BuildGroup(UiRect groups, int group)
    {
        var button = groups.Item(GroupNames[group], () => ShowGroup(group));
        // Keys and pads that walk along the groups turn to them; a mouse that only passes doesn't.
        button.StateChanged += () =>
        {
            // The group already shown is left alone, since ShowGroup would throw its list back to
            // the top and play the sound again.
            if (button.IsSelected && group != _group && InputDevices.LastUsed is not (InputKind.Mouse or InputKind.Touch)) ShowGroup(group);
        };
        var edge = new Vector2(1f, 0.5f);
        var row = button.Object.Get<UiRect>()!;
        var chosen = UiKit.Image("Chosen", row, edge, new Vector2(0.5f), new Vector2(-80f, 0f), new Vector2(12f), UiTheme.Accent);
        chosen.Rect.Rotation = 45f;
        return (button, UiKit.Text("Percent", row, edge, edge, new Vector2(-12f, 0f), new Vector2(90f, 30f), 20, TextAlign.Right, UiTheme.InkFaint, bold: true), chosen);
    }

    /// <summary>How others see the player, and what he can change about it.</summary>
    private void BuildStrip(UiRect strip)
    {
        var card = strip.Column(0f, 380f).Card(height: StripHeight, gap: 0f);
        card.Object.Get<UiStack>()!.Padding = new Vector4(20f, 10f, 20f, 10f);
        _banner = UiKit.Image("Banner", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuKit.GradientLeft);
        // The banner fills the card but takes no place in its stack, and as first sibling it lies
        // behind callsign and title.
        _banner.Rect.Stretch();
        (_banner.Rect.Floats, _banner.Transform.SiblingIndex) = (true, 0);
        _callsign = card.Text(UiTheme.TypeRole.Heading);
        (_callsign.Raw, _callsign.Wrap) = (true, false);
        _title = card.Text(UiTheme.TypeRole.Caption, " ", UiTheme.Accent);
        _chooseTitle = Centred(strip).Button("TITLE", NextTitle);
        _chooseBanner = Centred(strip).Button("BANNER", NextBanner);
        _claimAll = Centred(strip).Button("CLAIM ALL", ClaimAll);

        static UiRect Centred(UiRect line)
        {
            var column = line.Column(0f);
            // Half of the spare height goes above the button, which centres it: a strip of 96 and
            // a button of 64 leave 16. StripHeight is at least the button's height, so the gap
            // can't turn negative.
            column.Gap((StripHeight - UiTheme.ButtonH(primary: false)) * 0.5f);
            return column;
        }
    }

    private (AchievementDef, RewardRow, UiImage[]) BuildRow(AchievementDef def)
    {
        var row = RewardRow.Create(_list.Content, def.Id, RowHeight, () => Claim(def));
        var pips = new UiImage[def.Tiers.Length];
        var edge = new Vector2(1f, 0.5f);
        // Counted back from the right edge in steps of 22: three pips lie at -44, -22 and 0, so
        // the highest tier is at the edge however many there are.
        for (var i = 0; i < pips.Length; i++)
            pips[i] = UiKit.Image("Pip", row.Title.Rect, edge, edge, new Vector2((i - pips.Length + 1) * (PipSize + 8f), 0f), new Vector2(PipSize), Color.White, SettingsSkin.Knob);
        return (def, row, pips);
    }

    private void ShowGroup(int group)
    {
        _group = group;
        MenuSound.Hover();
        // The offset belongs to the former group's rows; a shorter group could otherwise open
        // scrolled past its start.
        _list.Offset = 0f;
        Refresh();
    }

    private void Refresh()
    {
        var deeds = LiveRuz.D.achievements;
        // Counted over all groups, whichever is chosen, because the button claims from all of them
        // too.
        var waiting = Achievements.ClaimableCount(deeds);
        _news.Text = _claimed.Length > 0 ? _claimed : $"{Achievements.UnlockedTiers(deeds)} / {Achievements.TotalTiers} TIERS";
        for (var i = 0; i < _groups.Length; i++)
        {
            _groups[i].Percent.Text = $"{Achievements.CompletionPercent(deeds, GroupOf(i))}%";
            _groups[i].Percent.Color = i == _group ? UiTheme.Accent : UiTheme.InkFaint;
            _groups[i].Chosen.Enabled = i == _group;
        }

        _callsign.Text = GameSettings.ReadCallsign(GameSettings.Callsign);
        _title.Text = LiveRuz.Title.Length > 0 ? LiveRuz.Title : "NO TITLE";
        _banner.Color = LiveRuz.Banner;
        // What is owned goes before what waits. The label must agree with Next, which claims only
        // while nothing is owned and changes the worn one otherwise.
        Offer(_chooseTitle, deeds.ownedTitles.Count > 0, Waits(static def => def.Title), "CHANGE TITLE", "TITLE: CLAIM TO UNLOCK", "NO TITLE YET");
        Offer(_chooseBanner, deeds.ownedBanners.Count > 0, Waits(static def => def.Banner), "CHANGE BANNER", "BANNER: CLAIM TO UNLOCK", "NO BANNER YET");
        Say(_claimAll, waiting > 0 ? $"CLAIM ALL ({waiting})" : "NOTHING TO CLAIM", waiting > 0 ? ButtonLook.Primary : ButtonLook.Recessed);
        foreach (var (def, row, pips) in _rows)
        {
            row.Object.SetActive(_group == 0 || def.Group == GroupOf(_group));
            // Back from the list one comes to its own group, not to the one that happens to lie beside the row.
            row.Object.Get<UiButton>()!.Left = _groups[_group].Button;
            Show(deeds, def, row, pips);
        }

        static void Offer(UiButton button, bool owns, bool waits, string change, string claim, string none) =>
            Say(button, owns ? change : waits ? claim : none, owns ? ButtonLook.Secondary : waits ? ButtonLook.Primary : ButtonLook.Recessed);

        static void Say(UiButton button, string label, ButtonLook look)
        {
            MenuKit.LabelOf(button).Text = label;
            button.Object.Get<RaisedButton>()!.SetLook(look);
        }
    }

    /// <summary>A deed that is done, but not claimed, pays the first thing of its kind.</summary>
    private static bool Waits(Func<AchievementDef, string> prize)
    {
        var deeds = LiveRuz.D.achievements;
        // Title and banner come with the last tier, so all tiers must be unlocked and at least one
        // unclaimed. Of three tiers, 3 unlocked and 2 claimed waits; 2 unlocked and 0 claimed
        // doesn't, though there is something to claim.
        return Array.Exists(Achievements.All, def => prize(def).Length > 0 && Achievements.Claimed(deeds, def) < def.Tiers.Length && Achievements.Unlocked(deeds, def) == def.Tiers.Length);
    }

    /// <summary>
    /// Null means all groups. Row 3, MAPS, becomes the AchGroup with value 2.
    /// </summary>
    private static AchGroup? GroupOf(int row) => row == 0 ? null : (AchGroup)(row - 1);

    private static void Show(AchievementSave deeds, AchievementDef def, RewardRow row, UiImage[] pips)
    {
        // Open counts unlocked tiers, paid counts claimed ones; the difference is what can be
        // taken now.
        var (open, paid, tiers) = (Achievements.Unlocked(deeds, def), Achievements.Claimed(deeds, def), def.Tiers.Length);
        var (value, known) = (Achievements.Progress(deeds, def, out var target), Achievements.Revealed(deeds, def));
        for (var i = 0; i < tiers; i++) (pips[i].Enabled, pips[i].Color) = (known, i < open ? Metals[tiers == 1 ? 2 : i] : Color.White.WithAlpha(0.16f));
        // The order decides: a deed with 3 of 3 tiers unlocked and 2 claimed says CLAIM, and
        // COMPLETE only once the third is claimed too. SECRET comes after both, so a tier that
        // waits is offered in any case.
        var (state, how) = paid < open ? ("CLAIM", TakeState.Ready)
            : open == tiers ? ("COMPLETE", TakeState.Taken)
            : !known ? ("SECRET", TakeState.Open)
            : value > 0 ? ("IN PROGRESS", TakeState.Open) : ("NOT STARTED", TakeState.Open);
        var about = !known ? " " : open == tiers ? Achievements.Describe(def, tiers)
            : string.Create(CultureInfo.InvariantCulture, $"{Math.Min(value, target):N0} / {target:N0}  ·  {Achievements.Describe(def, open)}");
        var metal = open > 0 ? Achievements.TierName(open, tiers) : "";
        // A finished deed gets a full bar without any division. For the others the cast keeps the
        // fraction: 30 of 40 gives 0.75, and the cap at the target keeps it from passing 1.
        row.Show(!known ? "CLASSIFIED" : metal.Length > 0 ? $"{def.Name}  ·  {metal}" : def.Name, about, Reward(def, open, paid), open == tiers ? 1f : (float)Math.Min(value, target) / target, state, how);
        if (!known) row.Title.Color = UiTheme.InkFaint;
    }

    /// <summary>Of all that can be taken, else of the next step.</summary>
    private static string Reward(AchievementDef def, int open, int paid)
    {
        if (paid == def.Tiers.Length) return "";
        // The range starts at the first unclaimed tier. With 0 claimed and 2 unlocked it is 0..2,
        // the sum of both; with 1 claimed and 1 unlocked it is 1..2, the next step alone. Title
        // and banner are named only if the range reaches the last tier.
        var until = paid < open ? open : open + 1;
        var last = until == def.Tiers.Length;
        return ClaimWords.Reward(LiveRuz.XpForTiers(def.Xp.AsSpan(paid..until)), def.Tokens[paid..until].Sum(), last ? def.Title : "", last ? def.Banner : "");
    }

    private void Claim(AchievementDef def)
    {
        if (LiveRuz.ClaimAchievement(def, out var grant, out var xp)) Tell(ClaimWords.Of(xp, grant.tokens, grant.title, grant.banner));
        else MenuSound.Refuse();
    }

    private void ClaimAll()
    {
        // A count of 0 means that nothing was claimed, and ends in the refusing sound.
        if (LiveRuz.ClaimAllAchievements(out var xp, out var tokens) is > 0 and var count) Tell($"{count} CLAIMED  ·  {ClaimWords.Of(xp, tokens)}");
        else MenuSound.Refuse();
    }

    private void Tell(string claimed)
    {
        MenuSound.Confirm();
        // The field keeps the words through later refreshes; the text is set as well because
        // nothing here calls Refresh.
        _news.Text = _claimed = claimed;
    }

    private void NextTitle() => Next(LiveRuz.D.achievements.ownedTitles, LiveRuz.Title, LiveRuz.EquipTitle, static def => def.Title);

    /// <summary>
    /// The worn banner is read from the save, since LiveRuz.Banner is a colour and couldn't be
    /// found among the owned names.
    /// </summary>
    private void NextBanner() => Next(LiveRuz.D.achievements.ownedBanners, LiveRuz.D.achievements.banner, LiveRuz.EquipBanner, static def => def.Banner);

    /// <summary>After the last comes none at all. Who has none yet claims the first, and wears it.</summary>
    private void Next(List<string> owned, string worn, Action<string> wear, Func<AchievementDef, string> prize)
    {
        if (owned.Count == 0 && Waits(prize))
        {
            // From now on the same button changes it, or takes it off.
            UiEvents.TurnPage();
            // Claims everything that waits, not just the deed with this prize. The list is looked
            // at again afterwards, because the claim is what fills it.
            ClaimAll();
            if (owned.Count > 0) wear(owned[0]);
            return;
        }

        if (owned.Count == 0)
        {
            MenuSound.Refuse();
            return;
        }

        // IndexOf gives -1 when nothing is worn, so the next is 0, the first. With two owned,
        // presses go first, second, none, and round again; the empty string stands for none.
        var next = owned.IndexOf(worn) + 1;
        MenuSound.Confirm();
        wear(next < owned.Count ? owned[next] : "");
    }

    /// <summary>
    /// Goes back to ALL, as a static field would otherwise carry the last choice over.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _group = 0;
}
