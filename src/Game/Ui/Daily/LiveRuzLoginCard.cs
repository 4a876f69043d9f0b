/*
 * Shows the daily login reward on a card over the hub and lets the player claim it there or leave
 * it for later. The hub's popup list opens it through OpenToday. Build lays out the controls and
 * ties Refresh to changes in LiveRuz and the online check. Claim takes the reward and keeps its
 * result in _brought, and Refresh writes the texts and buttons anew from the state in LiveRuz.
 */
namespace Quellor;

/// <summary>Opens by itself once a day, and gives the player something for looking in.</summary>
public sealed class LiveRuzLoginCard : MenuScreen
{
    private const float Width = 1240f, TrackHeight = 190f;

    private LocText _day = null!;
    private LocText _about = null!;
    private DayTrack _track = null!;
    private UiButton _claim = null!;
    private UiButton _later = null!;

    /// <summary>By the last claim; stays until the next day comes.</summary>
    private string _brought = "";

    protected override bool HidesBelow => false;

    /// <summary>
    /// Follows the flag that Refresh last set, so it needs Build to have run.
    /// </summary>
    protected override UiSelectable First => _claim.Interactable ? _claim : _later;

    /// <summary>Whoever closes the game from his match has no other visit on this day.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(30, static () => LiveRuz.ShouldShowLoginCard, static () => OpenToday(), must: true, prepare: DayTrack.Prepare);

    /// <param name="closed">What the player was about to do.</param>
    internal static void OpenToday(Action? closed = null)
    {
        LiveRuz.MarkLoginShown();
        Open<LiveRuzLoginCard>(closed);
    }

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var card = Safe.Card("DAILY SUPPLY", gap: 14f).Place(middle, middle, Vector2.Zero, new Vector2(Width, 0f));
        _day = card.Text(UiTheme.TypeRole.Title);
        _about = card.Text(UiTheme.TypeRole.Body, " ");
        _track = DayTrack.Create(card, TrackHeight);
        card.Gap(4f);
        var buttons = card.Line(UiTheme.ButtonH(primary: true), 20f);
        _claim = buttons.Column(0f).Button("CLAIM", Claim, primary: true);
        _later = buttons.Column(0f, 320f).Button("LATER", Close, primary: true);
        _later.Object.Get<RaisedButton>()!.SetLook(ButtonLook.Secondary);
        LiveRuz.Changed.Listen(this, Refresh);
        OnlineCheck.Changed.Listen(this, _ => Refresh());
        // Has to come last: Refresh writes to the texts, both buttons and the track, which have no
        // content of their own before it.
        Refresh();
    }

    /// <summary>It may have been open over midnight, and has shown the new day's supply already.</summary>
    protected override void OnClosed()
    {
        if (_claim.Interactable && LiveRuz.ShouldShowLoginCard) LiveRuz.MarkLoginShown();
    }

    private void Claim()
    {
        // Day 0 means that nothing was claimed, so the card stays as it was.
        var day = LiveRuz.ClaimLogin(out var reward);
        if (day == 0)
        {
            MenuSound.Refuse();
            return;
        }

        MenuSound.Confirm();
        var gun = GunSkins.TakeGranted();
        // A gun skin goes before the reward's own words. An XP token at the highest level brings
        // the line from Explain, and other rewards are described with what follows from them.
        _brought = gun is not null ? GunSkins.Title(gun) : reward.kind == LiveReward.XpToken && Profile.AtMaxLevel ? Explain(reward)
            : $"{LoginRewards.Describe(reward)}{(reward.kind == LiveReward.SupplyCash ? LiveRuz.D.supply.Use : " ADDED")}";
        // Comes after _brought is set, or the card would still show the old text.
        Refresh();
        // A key that is pressed twice would close the card before anybody has read that.
        Settle(backStays: true);
        Focus(_later);
        if (gun is not null) GunSkinRewardCard.Show(gun);
    }

    /// <summary>
    /// The order of the arms matters. With a limit of 500 per match, 300 waiting and 300 more are
    /// spread over several matches, while 200 and 300 just fit into the next one. Kinds not named
    /// here are described as a gun skin.
    /// </summary>
    private static string Explain(LoginRewardDay reward) => reward.kind switch
    {
        LiveReward.SupplyCash when LiveRuz.D.supply.cash + reward.amount > SupplyCash.PerMatch => $"{LoginRewards.Describe(reward)} more, spread over your next matches, alone or as host.",
        LiveReward.SupplyCash => $"{LoginRewards.Describe(reward)} more in your next match, alone or as host, after its first wave.",
        LiveReward.XpToken when Profile.AtMaxLevel => "NO MORE XP TO EARN",
        LiveReward.XpToken => $"For {XpBoostState.FreeTokenSeconds / 60f:0} minutes, matches pay 5 times the XP instead of 4.",
        _ => $"A new look: {GunSkins.Title(GunSkins.Day7Preview(taken: false))}.",
    };

    private void Refresh()
    {
        var (ready, gate) = (LiveRuz.LoginClaimable, LiveRuz.LoginGate);
        var day = ready ? LiveRuz.LoginNextDay : Math.Max(1, LiveRuz.LoginTaken);
        _day.Text = ready ? $"DAY {day} OF {LoginRewards.Days}" : $"DAY {day} CLAIMED";
        // While a claim waits, a reason from the gate goes before the description of the reward.
        // Afterwards the last claim's text goes before the outlook, where the remainder leads from
        // the last day back to DAY 1.
        _about.Text = ready ? LiveRuz.Label(gate) is { Length: > 0 } why ? why : Explain(GunSkins.TrackReward(day))
            : _brought.Length > 0 ? _brought : $"DAY {day % LoginRewards.Days + 1} TOMORROW";
        // A closed gate keeps the word CLAIM but turns the button off. First and OnClosed read
        // this flag too.
        _claim.Interactable = ready && gate == ClaimGate.Ok;
        MenuKit.LabelOf(_claim).Text = ready ? "CLAIM" : "CLAIMED";
        MenuKit.LabelOf(_later).Text = ready ? "LATER" : "CLOSE";
        _track.Refresh();
    }
}
