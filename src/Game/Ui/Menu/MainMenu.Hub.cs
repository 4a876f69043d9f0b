/*
 * Lays out the menu's first page once and writes its changing texts separately. BuildHub creates
 * the rows, some with empty labels, and RefreshHub fills them from the profile, the map choice,
 * the squad and the badges. It has to run after BuildHub, since it uses the fields set there. The
 * squad page, the settings and a badge reset are given RefreshHub or call it, so that the hub
 * shows what they changed.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The first page: the way into a match, and how far the player has come.</summary>
public sealed partial class MainMenu
{
    private const float PlateWidth = 560f;

    private LocText _playWhere = null!;
    private UiButton _hostRow = null!;
    private UiButton _squadRow = null!;
    private RankPlate _rankPlate = null!;
    private LocText _next = null!;

    private void BuildHub()
    {
        var page = NewPage(Page.Hub, "");
        var top = new Vector2(0f, 1f);
        UiTheme.EmblemImage(page, "Emblem", top, top, new Vector2(Margin - 8f, -118f), 124f);
        var title = UiKit.Text("Name", page, top, top, new Vector2(Margin + 132f, -116f), new Vector2(700f, 130f), 108, TextAlign.Left, UiKit.Ink, bold: true);
        (title.Raw, title.Tracking, title.Text) = (true, 0.06f, "QUELLOR");
        MenuKit.Rule_(page, "Line", top, top, new Vector2(Margin, -268f), new Vector2(ColumnWidth, 2f), UiTheme.AccentA(0.6f));

        var column = Choices(page, 306f);
        var play = column.Button("PLAY", () => Go(Page.Maps), primary: true);
        play.Object.Name = "Solo";
        play.Object.Get<UiRect>()!.SizeDelta = new Vector2(0f, 116f);
        // The size cap is copied after Style, so that it takes over the size just set. Aligned to
        // the top, the word leaves the lower edge of the button to the map's name.
        var label = MenuKit.LabelOf(play);
        UiTheme.Style(label, 56, bold: true);
        (label.MaxFontSize, label.Align) = (label.FontSize, TextAlign.Top);
        _playWhere = UiKit.Text("Where", play.Object.Get<UiRect>()!, new Vector2(0.5f, 0f), new Vector2(0.5f, 0f), new Vector2(0f, 15f), new Vector2(ColumnWidth - 40f, 24f), 19, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        _playWhere.Object.Get<UiShadow>()!.Enabled = false;
        column.Gap(18f);
        column.Heading("CO-OP");
        _hostRow = Row(column, "Host", CoopUnlock.HostRowLabel, () => Go(Page.Host));
        var join = Row(column, "Join", "JOIN CO-OP", () => Go(Page.Join));
        column.Gap(14f);
        column.Heading("SQUAD");
        _squadRow = Row(column, "Squad", "", OpenSquad);
        ((LocText)MenuKit.LabelOf(_squadRow)).Raw = true;
        column.Gap(14f);
        column.Heading("PROFILE");
        var profile = Row(column, "Profile", "RANK & UNLOCKS", () => Go(Page.Profile));
        _badgeRow = Row(column, "Badges", "", OpenBadges);
        column.Gap(14f);
        column.Heading();
        var settings = Row(column, "Settings", "SETTINGS", OpenSettings);
        // Null on mobile, where the page has no quit row; the chain below needs a list for either
        // case.
        var quit = Device.IsMobile ? null : Row(column, "Quit", "QUIT", AskQuit);
        MenuKit.Chain(quit is null ? [play, _hostRow, join, _squadRow, profile, _badgeRow, settings] : [play, _hostRow, join, _squadRow, profile, _badgeRow, settings, quit]);
        _first[Page.Hub] = play;

        var card = page.Card(gap: 10f).Place(Vector2.One, Vector2.One, new Vector2(-64f, -64f), new Vector2(PlateWidth, 0f));
        _rankPlate = RankPlate.Create(card);
        _next = card.Text(UiTheme.TypeRole.Caption);
        _next.Color = UiKit.Ink;
    }

    private void Go(Page page)
    {
        // A locked host row makes no confirming sound, but its page is still asked for.
        if (page != Page.Host || CoopUnlock.CanHost) MenuSound.Confirm();
        _mapForCoop = false;
        ShowPage(page);
    }

    private static UiButton Row(UiRect column, string name, string text, Action clicked)
    {
        // The object's name stays fixed while RefreshHub may change the label.
        var row = column.Item(text, clicked, 54f);
        row.Object.Name = name;
        return row;
    }

    private void OpenSquad()
    {
        MenuSound.Confirm();
        MenuScreen.Open<SquadPage>(RefreshHub);
    }

    private void OpenSettings()
    {
        MenuSound.Confirm();
        SettingsMenu.Open(RefreshHub);
    }

    private static void AskQuit() => ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", Device.Quit, null, danger: true);

    private void RefreshHub()
    {
        MenuKit.LabelOf(_hostRow).Text = CoopUnlock.CanHost ? CoopUnlock.HostRowLabel : CoopUnlock.HostRowLocked;
        // The colour is only stored here; Apply has to follow to put it on the row.
        _hostRow.Object.Get<FocusVisual>()!.idleText = CoopUnlock.CanHost ? UiKit.Ink : UiTheme.LockedInk;
        _hostRow.Object.Get<FocusVisual>()!.Apply();
        MenuKit.LabelOf(_squadRow).Text = SquadSlots.Label(CompanionRoster.Slots());
        // Without a playable map the line keeps its last text. A best wave of 12 adds "BEST WAVE
        // 12"; with none above zero the map's name stands alone.
        if (MapCatalog.Playable(MatchConfig.mapId) is { } map)
            _playWhere.Text = Profile.BestWave(map) is > 0 and var best ? string.Create(CultureInfo.InvariantCulture, $"{map.displayName.ToUpperInvariant()}  ·  BEST WAVE {best}") : map.displayName.ToUpperInvariant();
        _rankPlate.Refresh();
        RefreshBadges();
        // The pattern with (rank, lines) doesn't match null, so when no unlock is left the text
        // falls through to the prestige point, and without one to the closing words. Two unlocks A
        // and B at rank 7 read "Next: A, B  ·  rank 7".
        _next.Text = Profile.NextUnlocks() is var (rank, lines) ? $"Next: <color=#FFB840>{string.Join(", ", lines)}</color>  ·  rank {rank}"
            : PrestigeWeb.NextPointText is { Length: > 0 } point ? $"PRESTIGE  ·  {point}" : "Every unlock earned";
    }
}
