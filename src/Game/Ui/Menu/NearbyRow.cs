/*
 * Fills one row of a list of hosts found on the local network, on top of a button made elsewhere.
 * The constructor builds the labels and signal bars once, and Show writes a LanGame into them, so
 * the same row can show another host later.
 */
namespace Quellor;

/// <summary>A host who was heard on this network: his name and map, how many play with him, and how well he is heard.</summary>
internal sealed class NearbyRow
{
    private const float Facts = 104f, BarWidth = 6f, BarGap = 3f;

    private static readonly float[] BarHeights = [8f, 13f, 18f];
    private static readonly Vector2 Right = new(1f, 0.5f);

    private readonly LocText _name, _players;
    private readonly UiImage[] _bars = new UiImage[BarHeights.Length];

    public NearbyRow(UiButton button)
    {
        var row = (Button = button).Object.Get<UiRect>()!;
        _name = (LocText)MenuKit.LabelOf(button);
        (_name.Raw, _name.Rich) = (true, false);
        _name.Rect.Stretch(0f, 0f, Facts, 0f);
        _players = UiKit.Text("Players", row, Right, Right, new Vector2(-44f, 0f), new Vector2(Facts - 48f, 30f), 21, TextAlign.Right, UiTheme.Accent, bold: true);
        _players.Raw = true;
        // With three bars and a step of 9, x runs -27, -18, -9 from the right edge. The common
        // foot lies at -9, half the tallest height, so the bars rise from one line.
        for (var i = 0; i < _bars.Length; i++)
            _bars[i] = UiKit.Image("Signal", row, Right, new Vector2(1f, 0f), new Vector2((i - _bars.Length) * (BarWidth + BarGap), -0.5f * BarHeights[^1]), new Vector2(BarWidth, BarHeights[i]), UiKit.Ok);
    }

    public UiButton Button { get; }

    /// <param name="free">The player can go there now.</param>
    public void Show(in LanGame game, bool free)
    {
        var open = game is { sameVersion: true, Full: false };
        // Another version outranks a full match, and a map that the catalog lacks leaves this part
        // empty.
        var facts = !game.sameVersion ? JoinRecovery.OtherVersionLine : game.Full ? "MATCH FULL" : MapCatalog.Get(game.mapId)?.displayName.ToUpperInvariant() ?? "";
        _name.Text = $"{GameSettings.ReadCallsign(GameSettings.CallsignOfOther(game.callsign))}  ·  {Loc.T(facts)}";
        (_players.Text, _players.Color) = ($"{Numbers.Of(game.players)}/{Numbers.Of(game.maxPlayers)}", open ? UiTheme.Accent : UiTheme.InkFaint);
        // A host that can't be joined greys all bars; a weak one keeps just the first, in the
        // accent colour.
        for (var i = 0; i < _bars.Length; i++) _bars[i].Color = !open || (game.Weak && i > 0) ? UiTheme.InkFaint.WithAlpha(0.2f) : game.Weak ? UiTheme.Accent : UiKit.Ok;
        Button.Interactable = open && free;
    }
}
