namespace Quellor;

/// <summary>Who the player is, how far he has come, what comes next, and what makes him rise faster.</summary>
public sealed class HubCard : Component
{
    private readonly List<(HubEntry Entry, UiButton Button, LocText Detail)> _rises = [];
    private LocText _name = null!;
    private RankPlate _rank = null!;
    private LocText _next = null!;
    private LocText _points = null!;

    /// <param name="rises">Whether the ways to rise faster stand here.</param>
    /// <param name="height">0 follows what it holds.</param>
    public static HubCard Create(UiRect parent, bool rises, float height = 0f)
    {
        var card = parent.Card(height: height, gap: 10f);
        var made = card.Object.Add<HubCard>();
        var line = card.Line(34f);
        made._name = line.Text(UiTheme.TypeRole.Label);
        made._points = line.Text(UiTheme.TypeRole.Caption, ink: UiTheme.Accent, align: TextAlign.Right);
        MenuSkin.OneLine(made._points);
        (made._name.Raw, made._name.Wrap, made._points.Rect.Grow) = (true, false, 1f);
        made._rank = RankPlate.Create(card);
        made._next = card.Text(UiTheme.TypeRole.Caption, ink: UiKit.Ink);
        MenuSkin.OneLine(made._next);
        made._next.Wrap = false;
        if (!rises) return made;
        foreach (var entry in HubEntry.All)
        {
            if (entry.Group != HubGroup.Rise) continue;
            var button = card.Button(entry.Label, entry.Choose);
            button.Object.Name = entry.Name;
            made._rises.Add((entry, button, card.Text(UiTheme.TypeRole.Caption, align: TextAlign.Center)));
        }

        return made;
    }

    public void Refresh()
    {
        _name.Text = GameSettings.ReadCallsign(GameSettings.Callsign);
        _rank.Refresh();
        _points.Text = PrestigeWeb.Unlocked && PrestigeWeb.AvailablePoints is > 0 and var points ? UnlockKinds.ToSpend(points) : "";
        _next.Text = Profile.NextUnlocks() is var (rank, lines) ? $"Next: <color=#FFB840>{string.Join(", ", lines)}</color>  ·  rank {rank}"
            : PrestigeWeb.NextPointText is { Length: > 0 } point ? $"PRESTIGE  ·  {point}" : "Every unlock earned";
        foreach (var (entry, button, detail) in _rises)
        {
            var there = entry.IsShown;
            button.Object.SetActive(there);
            MenuKit.LabelOf(button).Text = entry.Text;
            detail.Text = there ? entry.Detail?.Invoke() ?? "" : "";
            detail.Object.SetActive(detail.Text.Length > 0);
        }
    }
}
