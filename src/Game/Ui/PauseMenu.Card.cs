using System.Globalization;

namespace Quellor;

/// <summary>How the run stands, beside the choices.</summary>
public sealed partial class PauseMenu
{
    private const float CardWidth = 480f;

    /// <summary>Seconds between two looks: with a partner the match goes on behind the menu.</summary>
    private const double RefreshEvery = 0.5;

    private LocText _kills = null!;
    private LocText _accuracy = null!;
    private LocText _money = null!;
    private LocText _xp = null!;
    private UiRect _partnerLine = null!;
    private LocText _partner = null!;
    private LocText _next = null!;
    private PauseVoicePanel _voice = null!;

    private void BuildCard(UiRect parent)
    {
        var card = parent.Card("THIS RUN").Place(Vector2.One, Vector2.One, new Vector2(-72f, -96f), new Vector2(CardWidth, 0f));
        card.Object.Name = "MatchCard";
        _kills = card.Pair("KILLS");
        _accuracy = card.Pair("ACCURACY");
        _money = card.Pair("MONEY");
        _xp = card.Pair("XP GAINED");
        _partner = card.Pair("PARTNER");
        _partner.Raw = true;
        _partnerLine = _partner.Rect.Parent!;
        card.Gap(4f);
        card.Heading("NEXT UNLOCK");
        _next = card.Text(UiTheme.TypeRole.Body);
        _voice = PauseVoicePanel.Create(card);
    }

    private void RefreshFacts()
    {
        _refreshAt = Clock.RealTime + RefreshEvery;
        _voice.Refresh();
        _status.Text = _frozen ? "" : "MATCH STILL LIVE";
        var run = ProgressionTracker.I.Live();
        _kills.Text = Number(run?.Kills ?? 0);
        _accuracy.Text = run is { Shots: > 0 } ? $"{Maths.RoundToInt(100f * Math.Min(run.Hits, run.Shots) / run.Shots)}%" : "-";
        _money.Text = $"${Number(PlayerCombat.Local.Live()?.wallet.Live()?.money ?? 0)}";
        _xp.Text = $"+{Number(run?.XpGained ?? 0)}";
        var partner = PartnerSummary.Now();
        _partnerLine.Object.SetActive(partner is not null);
        if (partner is not null) _partner.Text = $"{GameSettings.ReadCallsign(GameSettings.SanitizeCallsign(partner.name))}  ·  {Number(partner.kills)}";
        _next.Text = Profile.NextUnlocks() is var (rank, lines) ? $"<color=#FFB840>{string.Join(", ", lines)}</color>  ·  rank {rank}" : "Every unlock earned";

        static string Number(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
    }
}
