using System.Globalization;

namespace Quellor;

/// <summary>Prestige points that wait can be spent beside the report, before the next run begins.</summary>
public sealed partial class GameOverPanel
{
    /// <summary>Seconds after the report has come.</summary>
    private const float PointsAfter = 1.5f;

    private UiButton _spend = null!;
    private int _spendShown = -1;

    private void BuildPoints()
    {
        var corner = new Vector2(0f, 1f);
        _spend = _stats.Live() is { } stats
            ? MenuKit.Button(stats, "SpendPoints", "", Vector2.Zero, Vector2.Zero, new Vector2(Pad), StatsW - 2f * Pad, primary: false, OpenPrestige, 72f)
            : MenuKit.Button(Safe, "SpendPoints", "", corner, corner, new Vector2(48f, -40f), 420f, primary: false, OpenPrestige, 72f);
        _spend.Walk = UiWalk.Explicit;
        MenuSkin.OneLine(MenuKit.LabelOf(_spend), 0.5f);
    }

    private void TickPoints(float time)
    {
        var points = PrestigeWeb.Unlocked && time > PointsAfter && _exitAt < 0 ? PrestigeWeb.AvailablePoints : 0;
        if (points == _spendShown) return;
        _spendShown = points;
        _spend.Object.SetActive(points > 0);
        if (points > 0) MenuKit.LabelOf(_spend).Text = string.Create(CultureInfo.InvariantCulture, $"SPEND POINTS  ({points})");
        // The three buttons below lead around in a ring; this one is above them.
        (_spend.Down, _spend.Right) = (First, First);
        foreach (var button in (ReadOnlySpan<UiButton>)[_again, _map, _leave]) button.Up = points > 0 ? _spend : button.Left;
    }

    private static void OpenPrestige() => Open<PrestigePage>();
}
