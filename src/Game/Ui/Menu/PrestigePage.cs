/*
 * Shows the prestige tracks as tiles and lets the player buy levels, have points spent for him or
 * take them back. Build creates the tiles once and remembers their changing parts in _tracks. A
 * press calls PrestigeWeb, and Try answers with a sound and a Refresh, which reads points and
 * levels anew. The page keeps no count of its own.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Where prestige points are spent: nine tracks in three columns, one level with each press.</summary>
public sealed class PrestigePage : MenuScreen
{
    private const float TileHeight = 150f;

    private readonly List<Track> _tracks = [];
    private LocText _points = null!;
    private LocText _next = null!;
    private UiButton _spend = null!;

    private sealed record Track(PrestigeTrack What, UiButton Tile, LocText Value, LocText Level, ProgressBar Bar);

    protected override string Title => "PRESTIGE";

    /// <summary>
    /// Needs Build to have added at least one track.
    /// </summary>
    protected override UiSelectable? First => _tracks[0].Tile;

    protected override void Build()
    {
        var top = Body.Line(64f, 40f);
        _points = top.Column(width: 260f).Fact("POINTS");
        _next = top.Column().Text(UiTheme.TypeRole.Body);
        Body.Gap(8f);
        var paths = Body.Line(gap: 36f);
        // Walks the enum by its numbers, so a path is shown only if its value lies between Player
        // and Sentry.
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++)
        {
            var column = paths.Column();
            column.Heading(PrestigeWebData.PathName(path));
            column.Text(UiTheme.TypeRole.Caption, PrestigeWebData.PathBlurb(path));
            foreach (var track in PrestigeWebData.RowsOf(path)) _tracks.Add(Build(column, track));
        }

        // Both buttons and their gap take 420 + 24 + 420 = 864 of the 900.
        var buttons = Safe.Line(gap: 24f).Place(Vector2.Zero, Vector2.Zero, new Vector2(Margin, HintsAt), new Vector2(900f, UiTheme.ButtonH(primary: false)));
        _spend = buttons.Column(width: 420f).Button("SPEND FOR ME", () => Try(PrestigeWeb.AutoSpend()));
        buttons.Column(width: 420f).Button("TAKE ALL BACK", AskReset);
        Refresh();
    }

    private Track Build(UiRect column, PrestigeTrack track)
    {
        var tile = column.Tile(track.ToString(), TileHeight, () => Try(PrestigeWeb.Buy(track)));
        var card = tile.Object.Get<UiRect>()!;
        var value = card.Fact(PrestigeWebData.TrackName(track));
        value.Raw = true;
        card.Text(UiTheme.TypeRole.Caption, PrestigeWebData.TrackHelp(track)).FontSize = 17;
        var bar = ProgressBar.Create(card);
        // The tag starts with a blank. Refresh fills it and hides its plate when there is no
        // reason to show.
        return new Track(track, tile, value, card.Tag(" ").Mute(), bar);
    }

    /// <summary>
    /// The purchase or reset has already run when this is called, as it is the argument. It
    /// refreshes after a failure, too.
    /// </summary>
    private void Try(bool worked)
    {
        if (worked) MenuSound.Confirm();
        else MenuSound.Refuse();
        Refresh();
    }

    private void AskReset()
    {
        // With nothing spent there is no question, just the refusing sound. Otherwise the reset
        // waits for the player's yes.
        if (PrestigeWeb.Active.Spent == 0) MenuSound.Refuse();
        else ConfirmDialog.Ask("TAKE ALL BACK?", "All points come back, and can be spent anew.", "TAKE BACK", "CANCEL", () => Try(PrestigeWeb.ResetActive()), null, danger: false);
    }

    private void Refresh()
    {
        _points.Text = PrestigeWeb.AvailablePoints.ToString(CultureInfo.InvariantCulture);
        _next.Text = PrestigeWeb.NextPointText;
        _spend.Interactable = PrestigeWeb.AvailablePoints > 0;
        foreach (var track in _tracks)
        {
            var level = PrestigeWeb.Active.Level(track.What);
            // The reason is shown only for a track that is not at its maximum and whose bar is at
            // or below its level. With a bar of 3, level 3 shows it, while level 2 without enough
            // points does not.
            var can = PrestigeWeb.CanBuy(track.What, out var why);
            track.Value.Text = PrestigeWebData.NowNextText(track.What, level);
            track.Value.Color = level > 0 ? UiTheme.Accent : can ? UiKit.Ink : UiTheme.InkFaint;
            // The cast keeps the fraction: level 2 of 5 fills 0.4 of the bar, where whole numbers
            // would give 0.
            track.Bar.Part = level / (float)PrestigeWebData.MaxLevelOf(track.What);
            // What is only too dear says so by the points above.
            var closed = !can && !PrestigeWeb.Active.IsMaxed(track.What) && PrestigeWebData.BarLock(track.What, PrestigeWeb.Level) <= level;
            track.Level.Text = closed ? why.TrimEnd('.') : "";
            // Switches off the plate around the text, or an empty tag would remain.
            track.Level.Rect.Parent!.Object.SetActive(closed);
        }
    }
}
