namespace Quellor;

// What every rank opens. What one has already tells more when it is pressed.
public sealed partial class ProfilePage
{
    private const float LadderRow = 54f, LadderWidth = 880f;

    private readonly List<LadderLine> _ladder = [];
    private MenuList _ladderList = null!;
    private UiSelectable[] _ways = [];

    private sealed record LadderLine(int Rank, UiButton Row, UiImage Band, UiImage Icon, UiText Name, UiText Type, UiText Label);

    private LadderLine NextLine => _ladder.Find(static line => line.Rank > Profile.Rank) ?? _ladder[^1];

    /// <summary>Icons are drawn when they are first wanted, which takes a while for all: one with each frame, while the player reads something else.</summary>
    internal static async void DrawIcons(Component owner)
    {
        foreach (var item in Unlocks())
        {
            HudIcons.Get(item.icon);
            await Wait.Frame(owner);
        }
    }

    private static IEnumerable<UnlockKinds.Info> Unlocks() => Enumerable.Range(1, Profile.MaxRank).SelectMany(UnlockKinds.InfoAt).Where(static item => !item.slot);

    private void BuildLadder()
    {
        var card = Safe.Card("UNLOCKS");
        (card.AnchorMin, card.AnchorMax) = (new Vector2(1f, 0f), Vector2.One);
        (card.OffsetMin, card.OffsetMax) = (new Vector2(-84f - LadderWidth, HintRoom), new Vector2(-84f, -72f));
        (card.Object.Get<UiStack>()!.FitSelf, card.Object.Get<UiStack>()!.Padding) = (false, new Vector4(0f, 0f, 0f, 58f));
        var place = card.AddChild("Ladder");
        place.Grow = 1f;
        _ladderList = MenuList.Create(place, 0f, LadderRow * 2f);
        foreach (var item in Unlocks()) _ladder.Add(BuildLadderLine(_ladderList.Content, item));
        for (var i = 0; i < _ladder.Count; i++)
        {
            _ladder[i].Row.Walk = UiWalk.Explicit;
            _ladder[i].Row.Up = i > 0 ? _ladder[i - 1].Row : null;
            _ladder[i].Row.Down = i < _ladder.Count - 1 ? _ladder[i + 1].Row : null;
        }
    }

    private static LadderLine BuildLadderLine(UiRect content, UnlockKinds.Info item)
    {
        var left = new Vector2(0f, 0.5f);
        var plate = UiKit.Image($"Rank{item.rank}", content, left, left, Vector2.Zero, new Vector2(0f, LadderRow), Color.Clear);
        plate.IsTarget = true;
        var row = plate.Rect;
        var button = row.Object.Add<UiButton>();
        button.Clicked += () =>
        {
            if (item.rank <= Profile.Rank) Brief(item.rank);
            else MenuSound.Refuse();
        };
        var band = UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        band.Rect.Stretch();
        var light = UiKit.Image("Light", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        light.Rect.Stretch();
        MenuKit.Rule_(row, "Rule", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, 1f), UiKit.Ink.WithAlpha(0.06f)).Rect.AnchorMax = new Vector2(1f, 0f);
        var bar = UiKit.Image("Bar", row, left, left, Vector2.Zero, new Vector2(5f, LadderRow), UiTheme.Accent);
        row.Object.Add<FocusVisual>(visual => (visual.bar, visual.band) = (bar, light));
        row.Object.Add<HoverSelect>();
        var icon = UiKit.Image("Icon", row, left, new Vector2(0.5f), new Vector2(44f, 0f), new Vector2(34f), Color.White, HudIcons.Get(item.icon));
        (icon.KeepAspect, icon.Enabled) = (true, icon.Sprite is not null);
        var name = UiKit.Text("Name", row, left, left, new Vector2(84f, 0f), new Vector2(330f, LadderRow), 25, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(name);
        name.Text = item.name;
        var type = UiKit.Text("Type", row, left, left, new Vector2(426f, 0f), new Vector2(296f, LadderRow), 19, TextAlign.Left, UiTheme.InkDim);
        // Where there is no room for both, its card says where to get it.
        type.Text = item.Line;
        if (type.PreferredWidth * 0.85f > type.Rect.Width) type.Text = item.type;
        MenuSkin.OneLine(type);
        var label = UiKit.Text("Rank", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-32f, 0f), new Vector2(120f, LadderRow), 21, TextAlign.Right, UiTheme.InkDim, bold: true);
        label.Text = $"RANK {item.rank}";
        return new LadderLine(item.rank, button, band, icon, name, type, label);
    }

    private void RefreshLadder()
    {
        var next = NextLine;
        foreach (var line in _ladder)
        {
            var (open, isNext) = (Profile.Rank >= line.Rank, line.Rank == next.Rank && next.Rank > Profile.Rank);
            line.Band.Color = isNext ? UiTheme.AccentA(0.2f) : Color.Clear;
            line.Icon.Color = open ? StationKinds.Open : UiKit.Ink.WithAlpha(isNext ? 0.8f : 0.3f);
            line.Name.Color = open || isNext ? UiKit.Ink : UiTheme.LockedInk;
            line.Type.Color = open || isNext ? UiTheme.InkDim : UiTheme.InkFaint;
            line.Label.Color = open ? UiTheme.AccentA(0.85f) : isNext ? UiKit.Ink : UiTheme.InkFaint;
        }

        foreach (var way in _ways) way.Right = next.Row;
        // The next thing to earn stands near the top.
        if (Focused is null) _ladderList.Offset = Math.Max(0f, (_ladder.IndexOf(next) - 3) * LadderRow);
    }
}
