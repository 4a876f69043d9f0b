/*
 * Lays out the player's card once in Create and fills it in Refresh, which has to run before the
 * name, title and next step show anything. Refresh reads the current callsign, title, rank, points
 * and unlocks anew at each call. Buttons of the Rise group are kept in a list that stays empty
 * unless Create is asked for them, and then the loop in Refresh does nothing.
 */
namespace Quellor;

/// <summary>Who the player is, how far he has come, what comes next, and what makes him rise faster.</summary>
public sealed class HubCard : Component
{
    private readonly List<(HubEntry Entry, UiButton Button, LocText Detail)> _rises = [];
    private UiImage _banner = null!;
    private LocText _name = null!;
    private LocText _title = null!;
    private RankPlate _rank = null!;
    private LocText _next = null!;

    /// <param name="rises">Whether the ways to rise faster stand here.</param>
    /// <param name="height">0 follows what it holds.</param>
    public static HubCard Create(UiRect parent, bool rises, float height = 0f)
    {
        var card = parent.Card(height: height, gap: 10f);
        var made = card.Object.Add<HubCard>();
        var line = card.Line(34f);
        made._banner = UiKit.Image("Banner", line, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuKit.GradientLeft);
        made._banner.Rect.Stretch(-14f, -2f, 0f, -2f);
        made._banner.Rect.Floats = true;
        made._name = line.Text(UiTheme.TypeRole.Label);
        made._title = line.Text(UiTheme.TypeRole.Caption, ink: UiTheme.Accent);
        (made._name.Raw, made._name.Wrap, made._title.Wrap) = (true, false, false);
        made._rank = RankPlate.Create(card);
        made._next = card.Text(UiTheme.TypeRole.Caption, ink: UiKit.Ink);
        MenuSkin.OneLine(made._next);
        if (!rises) return made;
        foreach (var entry in HubEntry.All)
        {
            if (entry.Group != HubGroup.Rise) continue;
            // Choose checks the lock at the press, so a locked entry keeps its button here and
            // answers with a refusal.
            var button = card.Button(entry.Label, entry.Choose);
            button.Object.Name = entry.Name;
            made._rises.Add((entry, button, card.Text(UiTheme.TypeRole.Caption, align: TextAlign.Center)));
        }

        return made;
    }

    public void Refresh()
    {
        _name.Text = GameSettings.ReadCallsign(GameSettings.Callsign);
        (_title.Text, _banner.Color) = (LiveRuz.Title, LiveRuz.Banner);
        _rank.Refresh();
        var points = PrestigeWeb.PointsToSpend;
        _next.Color = points > 0 ? UiTheme.Accent : UiKit.Ink;
        // Points to spend go before coming unlocks, and those before the next prestige point; the
        // closing line needs null from NextUnlocks and no NextPointText.
        _next.Text = points > 0 ? UnlockKinds.ToSpend(points)
            : Profile.NextUnlocks() is var (rank, lines) ? $"Next: <color=#FFB840>{string.Join(", ", lines)}</color>  ·  {PrestigeWebData.WordAt(rank)} {rank}"
            : PrestigeWeb.NextPointText is { Length: > 0 } point ? $"PRESTIGE  ·  {point}" : "Every unlock earned";
        foreach (var (entry, button, detail) in _rises)
        {
            var there = entry.IsShown;
            button.Object.SetActive(there);
            MenuKit.LabelOf(button).Text = entry.Text;
            // A hidden entry isn't asked for its detail, and the empty text switches the line off
            // along with the button.
            detail.Text = there ? entry.Detail?.Invoke() ?? "" : "";
            detail.Object.SetActive(detail.Text.Length > 0);
        }
    }
}
