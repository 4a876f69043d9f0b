using System.Globalization;

namespace Quellor;

/// <summary>Beside the report, before the next run begins: prestige points that wait can be spent, and the run can be shown to others.</summary>
public sealed partial class GameOverPanel
{
    /// <summary>Seconds after the report has come.</summary>
    private const float PointsAfter = 1.5f;

    private const float BesideGap = 24f;

    private static float BesideH => Finger(72f);

    private UiButton _spend = null!;
    private UiButton _shareRun = null!;
    private (int Points, bool Any) _besideShown = (-1, false);

    private void BuildPoints()
    {
        _spend = Beside("SpendPoints", "", OpenPrestige);
        _shareRun = Beside("Share", "SHARE", () => Open<ShareCardScreen>(prepare: card => card.Run = _data));
        // The three buttons below lead around in a ring; these are above them.
        (_spend.Down, _spend.Right, _shareRun.Up, _shareRun.Left) = (_shareRun, _shareRun, _spend, _spend);

        UiButton Beside(string name, string label, Action clicked)
        {
            var button = _stats.Live() is { } stats
                ? MenuKit.Button(stats, name, label, Vector2.Zero, Vector2.Zero, new Vector2(Pad), 200f, primary: false, clicked, BesideH)
                : MenuKit.Button(_panel, name, label, new Vector2(0f, 1f), Vector2.One, new Vector2(-BesideGap, 0f), 420f, primary: false, clicked, BesideH);
            button.Walk = UiWalk.Explicit;
            MenuSkin.OneLine(MenuKit.LabelOf(button), 0.5f);
            return button;
        }
    }

    private void TickPoints(float time)
    {
        var any = time > PointsAfter && _exitAt < 0;
        var points = any ? PrestigeWeb.PointsToSpend : 0;
        if ((points, any) == _besideShown) return;
        _besideShown = (points, any);
        _spend.Object.SetActive(points > 0);
        _shareRun.Object.SetActive(any);
        if (points > 0) MenuKit.LabelOf(_spend).Text = string.Create(CultureInfo.InvariantCulture, $"SPEND POINTS  ({points})");
        PlaceBeside(points > 0);
        (_shareRun.Down, _shareRun.Right) = (First, First);
        foreach (var button in (ReadOnlySpan<UiButton>)[_again, _map, _leave]) button.Up = any ? _shareRun : button.Left;
    }

    /// <summary>Below each other at the side of the report; on a small phone side by side below the numbers.</summary>
    private void PlaceBeside(bool both)
    {
        var (spend, share) = (_spend.Object.Get<UiRect>()!, _shareRun.Object.Get<UiRect>()!);
        if (!Wide)
        {
            share.Position = new Vector2(-BesideGap, both ? -Gap - BesideH : 0f);
            return;
        }

        var width = both ? (StatsW - 2f * Pad - Gap) * 0.5f : StatsW - 2f * Pad;
        spend.SizeDelta = share.SizeDelta = new Vector2(width, BesideH);
        share.Position = new Vector2(both ? Pad + width + Gap : Pad, Pad);
    }

    private static void OpenPrestige() => Open<PrestigePage>();
}
