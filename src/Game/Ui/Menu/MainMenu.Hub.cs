using System.Globalization;

namespace Quellor;

/// <summary>The first page: the way into a match, and how far the player has come.</summary>
public sealed partial class MainMenu
{
    private const float Left = 96f, ColumnWidth = 480f;
    private const float PlateWidth = 560f;

    private UiButton _play = null!;
    private UiButton _hostRow = null!;
    private UiButton _joinRow = null!;
    private UiButton _profileRow = null!;
    private UiImage _insignia = null!;
    private LocText _rank = null!;
    private LocText _rankNumber = null!;
    private LocText _xp = null!;
    private LocText _next = null!;
    private UiRect _xpBar = null!;

    private void BuildHub()
    {
        var page = NewPage(Page.Hub);
        var top = new Vector2(0f, 1f);
        UiTheme.EmblemImage(page, "Emblem", top, top, new Vector2(Left - 8f, -118f), 124f);
        var title = UiKit.Text("Name", page, top, top, new Vector2(Left + 132f, -116f), new Vector2(700f, 130f), 108, TextAlign.Left, UiKit.Ink, bold: true);
        (title.Raw, title.Tracking, title.Text) = (true, 0.06f, "QUELLOR");
        MenuKit.Rule_(page, "Line", top, top, new Vector2(Left, -268f), new Vector2(480f, 2f), UiTheme.AccentA(0.6f));

        _play = MenuKit.Button(page, "Solo", "PLAY", top, top, new Vector2(Left, -310f), ColumnWidth, primary: true, () => Go(Page.Maps), height: 108f);
        var label = MenuKit.LabelOf(_play);
        UiTheme.Style(label, 56, bold: true);
        (label.MaxFontSize, label.Align) = (label.FontSize, TextAlign.Center);

        MenuKit.GroupRule(page, new Vector2(Left, -456f), ColumnWidth, "CO-OP");
        _hostRow = Row(page, "Host", CoopUnlock.HostRowLabel, -478f, () => Go(Page.Host));
        _joinRow = Row(page, "Join", "JOIN CO-OP", -536f, () => Go(Page.Join));
        MenuKit.GroupRule(page, new Vector2(Left, -616f), ColumnWidth, "PROFILE");
        _profileRow = Row(page, "Profile", "RANK & UNLOCKS", -638f, () => Go(Page.Profile));
        MenuKit.GroupRule(page, new Vector2(Left, -712f), ColumnWidth);
        var settings = Row(page, "Settings", "SETTINGS", -728f, OpenSettings);
        var quit = Device.IsMobile ? null : Row(page, "Quit", "QUIT", -786f, AskQuit);
        MenuKit.Chain(quit is null ? [_play, _hostRow, _joinRow, _profileRow, settings] : [_play, _hostRow, _joinRow, _profileRow, settings, quit]);
        _first[Page.Hub] = _play;
        BuildRankPlate(page);
    }

    private void Go(Page page)
    {
        if (Busy) return;
        if (page != Page.Host || CoopUnlock.CanHost) MenuSound.Confirm();
        _mapForCoop = false;
        ShowPage(page);
    }

    private static UiButton Row(UiRect page, string name, string text, float y, Action clicked) =>
        MenuKit.Item(page, name, text, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Left, y), new Vector2(ColumnWidth, 56f), 32, TextAlign.Left, clicked);

    private void OpenSettings()
    {
        if (Busy) return;
        MenuSound.Confirm();
        var from = UiEvents.Selected;
        SettingsMenu.Open(() =>
        {
            RefreshRankPlate();
            UiEvents.Select(from);
        });
    }

    private static void AskQuit()
    {
        if (Busy) return;
        ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", Device.Quit, null, danger: true);
    }

    private void BuildRankPlate(UiRect page)
    {
        var corner = Vector2.One;
        var top = new Vector2(0f, 1f);
        var plate = UiKit.Image("RankPlate", page, corner, corner, new Vector2(-64f, -64f), new Vector2(PlateWidth, 152f), new Color(0.02f, 0.024f, 0.028f, 0.78f)).Rect;
        MenuKit.Rule_(plate, "Top", top, top, Vector2.Zero, new Vector2(PlateWidth, 2f), UiTheme.AccentA(0.55f));
        _insignia = UiKit.Image("Insignia", plate, top, new Vector2(0.5f), new Vector2(54f, -50f), new Vector2(64f), UiTheme.Accent);
        _rank = UiKit.Text("Rank", plate, top, new Vector2(0f, 0.5f), new Vector2(98f, -36f), new Vector2(PlateWidth - 120f, 44f), 32, TextAlign.Left, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_rank);
        _rankNumber = UiKit.Text("RankNum", plate, top, new Vector2(0f, 0.5f), new Vector2(98f, -72f), new Vector2(200f, 26f), 19, TextAlign.Left, UiTheme.InkDim, bold: true);
        _xp = UiKit.Text("Xp", plate, corner, new Vector2(1f, 0.5f), new Vector2(-24f, -72f), new Vector2(300f, 28f), 19, TextAlign.Right, UiTheme.InkDim);
        var bar = UiKit.Image("BarBg", plate, top, new Vector2(0f, 0.5f), new Vector2(24f, -100f), new Vector2(PlateWidth - 48f, 6f), Color.White.WithAlpha(0.14f)).Rect;
        _xpBar = UiKit.Image("Bar", bar, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent).Rect;
        _next = UiKit.Text("Next", plate, top, new Vector2(0f, 0.5f), new Vector2(24f, -126f), new Vector2(PlateWidth - 48f, 28f), 20, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(_next);
    }

    private void RefreshRankPlate()
    {
        var level = Profile.Level;
        MenuKit.LabelOf(_hostRow).Text = CoopUnlock.CanHost ? CoopUnlock.HostRowLabel : CoopUnlock.HostRowLocked;
        _hostRow.Object.Get<FocusVisual>()!.idleText = CoopUnlock.CanHost ? UiKit.Ink : UiTheme.LockedInk;
        _hostRow.Object.Get<FocusVisual>()!.Apply();
        _insignia.Sprite = MenuKit.RankInsignia(level);
        _rank.Text = Profile.RankTitleUpper(level);
        _rankNumber.Text = Profile.RankNumberText(level);
        _xp.Text = XpText(level);
        _xpBar.AnchorMax = new Vector2(Profile.RankProgress, 1f);
        _next.Text = Profile.NextUnlocks() is var (rank, lines) ? $"Next: <color=#FFB840>{string.Join(", ", lines)}</color>  ·  rank {rank}" : "Every unlock earned";
    }

    private static string XpText(int level)
    {
        if (level >= Profile.MaxLevel) return "MAX LEVEL";
        var from = Profile.XpForRank(level);
        return string.Create(CultureInfo.InvariantCulture, $"{Profile.XP - from:N0} / {Profile.XpForRank(level + 1) - from:N0} XP");
    }
}
