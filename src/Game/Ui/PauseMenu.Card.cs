using System.Globalization;

namespace Quellor;

/// <summary>How the run stands, beside the choices.</summary>
public sealed partial class PauseMenu
{
    private const float CardWidth = 480f;

    /// <summary>What the cards take from the right edge, with some air.</summary>
    private const float CardsWidth = 2f * CardWidth + 140f;

    /// <summary>Seconds between two looks: with a partner the match goes on behind the menu.</summary>
    private const double RefreshEvery = 0.5;

    private static readonly Color InTheFight = new(0.55f, 0.85f, 0.6f);

    private readonly LocText[] _challenge = new LocText[ChallengeRules.Slots];
    private LocText _kills = null!;
    private LocText _accuracy = null!;
    private LocText _money = null!;
    private LocText _xp = null!;
    private LocText _cardKicker = null!;
    private LocText _cardTitle = null!;
    private LocText _state = null!;
    private LocText _wave = null!;
    private LocText _third = null!;
    private LocText _next = null!;
    private UiButton _boost = null!;
    private LocText _boostDetail = null!;
    private UiRect _challenges = null!;
    private PauseVoicePanel _voice = null!;

    private void BuildCard(UiRect parent)
    {
        var card = parent.Card(gap: 6f).Place(Vector2.One, Vector2.One, new Vector2(-72f, -96f), new Vector2(CardWidth, 0f));
        card.Object.Name = "MatchCard";
        _cardKicker = card.Text(UiTheme.TypeRole.Caption, ink: UiTheme.Accent);
        _cardKicker.Tracking = 0.16f;
        _cardTitle = card.Text(UiTheme.TypeRole.Heading);
        _state = card.Text(UiTheme.TypeRole.Label);
        foreach (var line in (ReadOnlySpan<LocText>)[_cardTitle, _state]) line.Wrap = false;
        _wave = card.Pair("WAVE");
        _kills = card.Pair("KILLS");
        _third = card.Pair("BEST WAVE");
        _accuracy = card.Pair("ACCURACY");
        _money = card.Pair("MONEY");
        _xp = card.Pair("XP GAINED");
        card.Gap(4f);
        card.Heading("NEXT UNLOCK");
        _next = card.Text(UiTheme.TypeRole.Body);
        _boost = card.Button("XP BOOST", DoubleXpUi.Press);
        _boostDetail = card.Text(UiTheme.TypeRole.Caption, align: TextAlign.Center);
        var beside = parent.Column(16f).Place(Vector2.One, Vector2.One, new Vector2(-92f - CardWidth, -96f), new Vector2(CardWidth, 0f));
        beside.Object.Get<UiStack>()!.FitSelf = true;
        // Below the facts there is no room for them: while the match goes on, the hints stand there. Below challenges, which come and go, MUTE would move to where MIC was.
        _voice = PauseVoicePanel.Create(beside.Card());
        _challenges = beside.Card(gap: 6f);
        _challenges.Text(UiTheme.TypeRole.Caption, "CHALLENGES", UiTheme.Accent).Tracking = 0.16f;
        for (var i = 0; i < _challenge.Length; i++) _challenge[i] = _challenges.Pair("");
    }

    private void RefreshFacts()
    {
        _refreshAt = Clock.RealTime + RefreshEvery;
        _voice.Refresh();
        _status.Text = _frozen ? "" : "MATCH STILL LIVE";
        _roomHint.Usual = (NetSession.I.Live() is { Kind: SessionKind.LanHost } ? "YOUR PARTNER JOINS AT THIS ADDRESS" : "YOUR PARTNER JOINS WITH THIS CODE") + (CoopOnline.CopyHint is { Length: > 0 } hint ? $"  ·  {hint}" : "");
        var run = ProgressionTracker.I.Live();
        // The host's count, as on the scoreboard and for the partner: whoever has lost the line may have missed some.
        _kills.Text = Number(PlayerCombat.Local.Live()?.Object.Get<PlayerNet>()?.ServerStats.kills ?? 0);
        _accuracy.Text = run is { Shots: > 0 } ? $"{Maths.RoundToInt(100f * Math.Min(run.Hits, run.Shots) / run.Shots)}%" : "-";
        _money.Text = $"${Number(PlayerCombat.Local.Live()?.wallet.Live()?.money ?? 0)}";
        _xp.Text = $"+{Number(run?.XpGained ?? 0)}";
        _wave.Text = Number(WaveDirector.I.Live()?.ShownWave ?? 1);
        if (_builtFor is { Role: not Role.Solo } && SquadStatus.HumanPartner(PlayerCombat.Local) is { } partner) ShowPartner(partner);
        else ShowRun();
        ShowChallenges();
        _next.Text = Profile.NextUnlocks() is var (rank, lines) ? $"<color=#FFB840>{string.Join(", ", lines)}</color>\n{PrestigeWebData.WordAt(rank)} {rank}" : "Every unlock earned";
        _boost.Object.SetActive(DoubleXpUi.Shown);
        _boostDetail.Object.SetActive(DoubleXpUi.Shown);
        (MenuKit.LabelOf(_boost).Text, _boostDetail.Text) = (DoubleXpUi.Label, DoubleXpUi.Detail);

        static string Number(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
    }

    /// <summary>Where the display keeps quiet about them, this is the place to look them up.</summary>
    private void ShowChallenges()
    {
        var any = false;
        for (var i = 0; i < _challenge.Length; i++)
        {
            var now = PresentationManager.I.Live()?.Challenge(i) ?? default;
            var open = now.state == ChallengeState.Active;
            any |= open;
            _challenge[i].Rect.Parent!.Object.SetActive(open);
            if (open) (NameOf(_challenge[i]).Text, _challenge[i].Text) = (ChallengeRules.Label(now.kind), $"{Numbers.Of(now.progress)}/{Numbers.Of(now.goal)}  ·  ${Numbers.Sum(now.reward)}");
        }

        // Whoever is down is told so right there, and has other worries.
        _challenges.Object.SetActive(any && (_frozen || PlayerCombat.Local.Live() is not { health.IsDowned: true }));
    }

    /// <summary>Nobody else is here: how far one has come.</summary>
    private void ShowRun()
    {
        var scene = Scenes.Active.Name;
        var map = MapCatalog.ForScene(scene);
        var best = NightmareUnlocks.BestInMatch(map);
        Head("THIS RUN", (map?.displayName ?? scene).ToUpperInvariant(), "", UiTheme.Ink);
        (NameOf(_kills).Text, NameOf(_third).Text, _third.Text) = ("KILLS", "BEST WAVE", best < 1 ? "-" : best.ToString("N0", CultureInfo.InvariantCulture));
    }

    /// <summary>How he is, before one has read a number.</summary>
    private void ShowPartner(PlayerCombat partner)
    {
        var net = partner.Object.Get<PlayerNet>();
        var (state, ink) = partner.health.Live() is { IsDead: true } ? ("OUT", MenuKit.Muted)
            : partner.health.Live() is { IsDowned: true } ? ("DOWNED", UiKit.Danger)
            : net is { IsSilent: true } ? ("AWAY", UiTheme.Accent)
            : net is { IsAway: true } ? ("PAUSED", UiTheme.Accent)
            : ("IN THE FIGHT", InTheFight);
        var callsign = GameSettings.SanitizeCallsign(partner.Object.Get<Combatant>()?.callsign);
        Head("SQUAD", GameSettings.ReadCallsign(callsign), state, ink);
        if (VoiceChat.I.PartnerBlocked) (_cardKicker.Text, _cardKicker.Color) = ("SQUAD - BLOCKED", UiKit.Danger);
        (NameOf(_kills).Text, NameOf(_third).Text) = ("YOUR KILLS", $"{Loc.AsTyped(GameSettings.ReadCallsign(callsign))} KILLS");
        _third.Text = (net?.ServerStats.kills ?? 0).ToString("N0", CultureInfo.InvariantCulture);
    }

    private void Head(string kicker, string title, string state, Color ink)
    {
        // Maps and players are called the same everywhere.
        _cardTitle.Raw = true;
        (_cardKicker.Text, _cardKicker.Color) = (kicker, UiTheme.Accent);
        (_cardTitle.Text, _state.Text, _state.Color) = (title, state, ink);
        _state.Object.SetActive(state.Length > 0);
    }

    /// <summary>What stands to the left of a value.</summary>
    private static LocText NameOf(LocText value) => value.Rect.Parent!.Object.GetInChildren<LocText>(includeInactive: true)!;
}
