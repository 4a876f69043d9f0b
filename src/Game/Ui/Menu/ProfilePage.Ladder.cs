/*
 * Builds and colours the list of ranks on the right of the profile page. BuildLadder makes one row
 * for each rank, in order, and links the rows for moving up and down. RefreshLadder then compares
 * them with the player's rank, marks the next reward and scrolls to it. The rest of the class uses
 * NextLine for the first selection and fills _ways, through which the left column leads into the
 * list.
 */
namespace Quellor;

// Every rank with its title and what it brings. What one has already tells more when it is pressed.
public sealed partial class ProfilePage
{
    private const float LadderWidth = 880f, NamesAt = 254f, TypeWidth = 230f, NextWidth = 110f;

    /// <summary>Of a rank that brings so much that it takes two lines.</summary>
    private static float FullRow => Math.Max(104f, LadderRow);

    private readonly List<LadderLine> _ladder = [];
    private MenuList _ladderList = null!;
    /// <summary>
    /// Empty until the end of Build. RefreshLadder points each of them at the row of the next
    /// reward.
    /// </summary>
    private UiSelectable[] _ways = [];

    /// <summary>
    /// Kind is the type of a rank's single reward. It is empty for a rank with none, with several
    /// or with a slot.
    /// </summary>
    private sealed record LadderLine(int Rank, UiButton Row, FocusVisual Look, UiText Number, UiText Title, UiImage Icon, UiText Type, string Kind);

    private static float LadderRow => MenuKit.TouchUnits(54f, MenuKit.FingerMm);

    /// <summary>
    /// Rank 1 lies at index 0, so _ladder must hold the ranks without gaps: a next unlock at rank
    /// 12 gives _ladder[11]. When nothing is left to unlock, it is the row of the player's own
    /// rank.
    /// </summary>
    private LadderLine NextLine => _ladder[(Profile.NextUnlocks()?.Rank ?? Profile.Rank) - 1];

    /// <summary>Icons are drawn when they are first wanted, which takes a while for all: one with each frame, while the player reads something else.</summary>
    internal static async void DrawIcons(Component owner)
    {
        for (var rank = 1; rank <= Profile.MaxRank; rank++)
        {
            // The result is dropped, as the call is made just to have the icon drawn before
            // BuildLadderLine asks for it.
            HudIcons.Get(UnlockKinds.InfoAt(rank).FirstOrDefault().icon);
            await Wait.Frame(owner);
        }
    }

    private void BuildLadder()
    {
        // Anchored to the right edge over the full height, with offsets that make it exactly
        // LadderWidth wide. FitSelf is off so that the card keeps this height and the growing
        // child takes what the heading leaves.
        var card = Safe.Card("UNLOCKS");
        (card.AnchorMin, card.AnchorMax) = (new Vector2(1f, 0f), Vector2.One);
        (card.OffsetMin, card.OffsetMax) = (new Vector2(-84f - LadderWidth, HintRoom), new Vector2(-84f, -72f));
        (card.Object.Get<UiStack>()!.FitSelf, card.Object.Get<UiStack>()!.Padding) = (false, new Vector4(0f, 0f, 0f, 58f));
        var place = card.AddChild("Ladder");
        place.Grow = 1f;
        _ladderList = MenuList.Create(place, 0f, LadderRow * 2f);
        for (var rank = 1; rank <= Profile.MaxRank; rank++) _ladder.Add(BuildLadderLine(_ladderList.Content, rank));
        // Needs a second pass, because a row can't point down to one that isn't built yet. The
        // ends get null.
        for (var i = 0; i < _ladder.Count; i++)
        {
            _ladder[i].Row.Walk = UiWalk.Explicit;
            _ladder[i].Row.Up = i > 0 ? _ladder[i - 1].Row : null;
            _ladder[i].Row.Down = i < _ladder.Count - 1 ? _ladder[i + 1].Row : null;
        }
    }

    private static LadderLine BuildLadderLine(UiRect content, int rank)
    {
        var things = UnlockKinds.InfoAt(rank).FindAll(static thing => thing.id != UnlockKinds.Nothing);
        var left = new Vector2(0f, 0.5f);
        var plate = UiKit.Image($"Rank{rank}", content, left, left, Vector2.Zero, new Vector2(0f, LadderRow), Color.Clear);
        // The plate is transparent, but it makes the whole row a target.
        plate.IsTarget = true;
        var row = plate.Rect;
        var button = row.Object.Add<UiButton>();
        button.Clicked += () =>
        {
            // The rank is compared at the press, so a row opens after a promotion without being
            // built again.
            if (rank <= Profile.Rank) Brief(rank);
            else MenuSound.Refuse();
        };
        var light = UiKit.Image("Light", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        light.Rect.Stretch();
        MenuKit.Rule_(row, "Rule", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, 1f), UiKit.Ink.WithAlpha(0.06f)).Rect.AnchorMax = new Vector2(1f, 0f);
        var bar = UiKit.Image("Bar", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), UiTheme.Accent);
        bar.Rect.AnchorMax = new Vector2(0f, 1f);
        var number = Text("Number", 14f, 54f, 25, TextAlign.Right, UiKit.Ink, bold: true);
        (number.Raw, number.Text) = (true, Numbers.Of(rank));
        var title = Text("Title", 84f, 110f, 21, TextAlign.Left, UiTheme.InkDim, bold: true);
        title.Text = Profile.RankShort(rank);
        var icon = UiKit.Image("Icon", row, left, new Vector2(0.5f), new Vector2(220f, 0f), new Vector2(34f), Color.White, HudIcons.Get(things.FirstOrDefault().icon));
        (icon.KeepAspect, icon.Enabled) = (true, icon.Sprite is not null);
        // True for exactly one reward that isn't a slot. Its type needs 230 on the right and
        // leaves the name 360. Otherwise just the word for the next reward must fit there, and the
        // name gets 480.
        var one = things is [{ slot: false }];
        var name = Text("Name", NamesAt, LadderWidth - NamesAt - (one ? TypeWidth : NextWidth) - 36f, 25, TextAlign.Left, UiKit.Ink, bold: true);
        // A rank without rewards still gets words: the starting kit at rank 1, a veiled name above
        // it.
        name.Text = things.Count > 0 ? string.Join(", ", things.Select(static thing => thing.name)) : rank > 1 ? "CLASSIFIED" : "STARTING KIT";
        // Up to 15 percent too wide is left to shrinking on one line. In a room of 480, a name
        // wider than 552 gets a higher row, smaller type and wrapping.
        if (name.PreferredWidth > name.Rect.Width * 1.15f)
        {
            row.SizeDelta = new Vector2(0f, FullRow);
            UiTheme.Style(name, 19, bold: true);
            (name.Wrap, name.BestFit) = (true, true);
        }
        else
        {
            MenuSkin.OneLine(name);
        }

        var type = Text("Type", LadderWidth - TypeWidth - 24f, TypeWidth, 19, TextAlign.Right, UiTheme.InkDim, bold: false);
        var look = row.Object.Add<FocusVisual>(visual => (visual.bar, visual.band, visual.label) = (bar, light, name));
        row.Object.Add<HoverSelect>();
        return new LadderLine(rank, button, look, number, title, icon, type, one ? things[0].type : "");

        LocText Text(string part, float x, float width, int size, TextAlign align, Color ink, bool bold)
        {
            var text = UiKit.Text(part, row, Vector2.Zero, left, new Vector2(x, 0f), new Vector2(width, 0f), size, align, ink, bold);
            // Spans the height of the row by its anchors, so the texts stay centred when a long
            // name makes the row higher.
            text.Rect.AnchorMax = new Vector2(0f, 1f);
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private void RefreshLadder()
    {
        var comes = NextLine;
        foreach (var line in _ladder)
        {
            // At rank 7 with the next reward at 9, rows 1 to 7 are open, 9 is next, and 8 is
            // dimmed like those after 9. With nothing left to earn, comes is the player's own row
            // and no row is next.
            var (open, isNext) = (Profile.Rank >= line.Rank, line.Rank == comes.Rank && comes.Rank > Profile.Rank);
            var next = Loc.Sense("NEXT", "REWARD");
            line.Type.Text = !isNext ? line.Kind : line.Kind.Length > 0 ? $"{next}  ·  {line.Kind}" : next;
            line.Icon.Color = open ? StationKinds.Open : UiKit.Ink.WithAlpha(isNext ? 0.8f : 0.3f);
            line.Number.Color = line.Rank == Profile.Rank ? UiTheme.Accent : open || isNext ? UiKit.Ink : UiTheme.InkFaint;
            line.Title.Color = open || isNext ? UiTheme.InkDim : UiTheme.InkFaint;
            line.Type.Color = isNext ? UiTheme.Accent : open ? UiTheme.InkDim : UiTheme.InkFaint;
            line.Look.locked = !open && !isNext;
            line.Look.Apply();
        }

        foreach (var way in _ways) way.Right = comes.Row;
        // The next thing to earn stands near the top. How many rows above it take two lines depends on the language.
        if (Focused is null) _ladderList.Offset = _ladder.Take(comes.Rank - 4).Sum(static line => line.Row.Object.Get<UiRect>()!.SizeDelta.Y);
    }
}
