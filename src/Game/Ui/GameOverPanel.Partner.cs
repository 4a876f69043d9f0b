namespace Quellor;

/// <summary>The partner's numbers beside one's own, and what the damage came from. Both may still change while the report is up.</summary>
public sealed partial class GameOverPanel
{
    private const float RefreshEvery = 0.5f, ShareH = 32f;

    private static readonly Color PartnerTint = new(0.62f, 0.82f, 1f);

    private static float PartnerColW => Wide ? 140f : 190f;

    private LocText _headYou = null!;
    private LocText _headPartner = null!;
    private LocText _shareLine = null!;
    private string _share = "";
    private double _refreshAt;

    /// <summary>He has gone, and the host hasn't had the report before him since.</summary>
    private bool _goneUnread;

    private void BuildPartner()
    {
        _headYou = Head("HeadYou", UiTheme.Accent);
        _headYou.Text = "YOU";
        _headPartner = Head("HeadPartner", PartnerTint);
        MenuSkin.OneLine(_headPartner);
        _shareLine = UiKit.Text("Share", Numbers, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Pad + 16f, -NumbersTop - _rows.Length * RowH - 8f), new Vector2(NumbersW - 2f * Pad - 32f, ShareRoom - 8f), 18, TextAlign.TopLeft, UiKit.Dim, bold: true);
        MenuSkin.OneLine(_shareLine);
        _shareLine.Wrap = Wide;

        LocText Head(string name, Color color) =>
            UiKit.Text(name, Numbers, Vector2.One, new Vector2(1f, 0f), new Vector2(-Pad - 16f, -NumbersTop + 2f), new Vector2(PartnerColW - 8f, Wide ? 44f : 22f), 16, TextAlign.BottomRight, color, bold: true);
    }

    public void SetPartner(PartnerSummary? partner)
    {
        if (!Showing || partner is null) return;
        _data.partner = partner;
        CountAlike();
        FillPartner();
    }

    /// <summary>
    /// Both reports have the host's count, so that neither player reads other numbers than his partner. A strike that was on its way may still bring more.
    /// </summary>
    private void CountAlike()
    {
        if (PlayerCombat.Local.Live()?.Object.Get<PlayerNet>() is not { IsSpawned: true, ServerStats: var counted }) return;
        (_data.kills, _data.headshots) = (counted.kills, counted.headshots);
        _data.moneyEarned = Math.Max(_data.moneyEarned, counted.earned);
        (_rows[KillsRow].Target, _rows[KillsRow + 1].Target) = (counted.kills, counted.headshots);
        (_rows[MoneyRow].Target, _rows[XpRow].Target) = (_data.moneyEarned, _data.xpGained);
    }

    /// <summary>His numbers stay, but whoever plays again does so alone. A press that was meant for both begins no such match.</summary>
    public void PartnerIsGone()
    {
        if (_wish == Choice.PlayAgain) Wish(Choice.None);
        if (ConfirmDialog.Asks(PickMap)) AskForMap("PARTNER LEFT");
        // The report may be fading already.
        if (_pending == Choice.PlayAgain) (_pending, _exitAt) = (Choice.None, -1);
        _goneUnread = true;
        SeePartnerGone();
        _sub.Text = _about += $"   ·   <color={PartnerTint.ToHex()}>PARTNER LEFT</color>";
        TellNear();
        Relayout();
        AudioPlayer.Cue2D("UI/notice__side", Sfx.Beep, 0.5f, 1.2f);
    }

    /// <summary>Whoever spends his points meanwhile, or looks at what is new, sees it when he is back.</summary>
    private void SeePartnerGone()
    {
        if (!_goneUnread || !OnTop) return;
        _goneUnread = false;
        Settle(backStays: true, seconds: UnreadSeconds);
    }

    public void SetDamageShare(string line)
    {
        if (_share == line) return;
        _shareLine.Text = _share = line;
        Relayout();
    }

    /// <summary>Behind his name; below it where there is less room.</summary>
    private static string BadgeOf(int level) => level < 1 ? "" : $"{(Wide ? "\n" : "  ·  ")}<color={MapBadgeArt.TintOf(level).ToHex()}>{Loc.T(MapBadgeRules.Name(level))}</color>";

    private void RefreshPartner()
    {
        if (Clock.RealTime < _refreshAt) return;
        _refreshAt = Clock.RealTime + RefreshEvery;
        SetPartner(PartnerSummary.Now());
        if (PlayerCombat.Local.Live()?.Object.Get<PlayerNet>() is { } own) SetDamageShare(DamageShare.Line(own));
    }

    private void FillPartner()
    {
        var partner = _data.partner;
        var there = partner is not null;
        _headYou.Enabled = _headPartner.Enabled = there;
        var shift = there ? -PartnerColW : 0f;
        _headYou.Rect.Position = new Vector2(-Pad - 16f + shift, -NumbersTop + 2f);
        foreach (var row in _rows)
        {
            row.Partner.Enabled = there;
            row.Value.Rect.Position = new Vector2(-16f + shift, 0f);
            // Words end where the numbers begin.
            var room = row.Label.Rect.Parent!.SizeDelta.X + shift - row.Value.Rect.SizeDelta.X - 40f;
            row.Label.Rect.SizeDelta = new Vector2(Math.Min(LabelW, room), RowH);
        }

        if (partner is null) return;
        // A name that came over the net is only letters by now, and stays what it is in every language.
        _headPartner.Raw = true;
        _headPartner.Text = GameSettings.ReadCallsign(GameSettings.SanitizeCallsign(partner.name)) + BadgeOf(partner.badge);
        foreach (var row in _rows) row.Partner.Text = row.Theirs is { } number ? Say(row.Format, (int)number(partner)) : "";
    }
}
