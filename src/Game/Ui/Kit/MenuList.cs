namespace Quellor;

/// <summary>
/// A list that scrolls: rows are added to <see cref="Content"/>. It fades where it goes on, shows a bar when it is longer than its place,
/// and follows keys and pads to the row that they choose. A mouse never moves it but by the wheel, the bar, or pulling.
/// </summary>
[Order(late: 9_000)]
public sealed class MenuList : Component
{
    private const float FadeHeight = 56f, BarGap = 10f;

    private UiScroll _scroll = null!;
    private UiImage _above = null!;
    private UiImage _below = null!;
    private SceneObject? _followed;
    private (UiRect First, UiRect Last)? _together;

    public UiRect Content => _scroll.Content!;

    public float Offset
    {
        get => _scroll.Offset;
        set => _scroll.Offset = value;
    }

    /// <summary>How far it can be moved.</summary>
    public float Range => _scroll.Range;

    /// <summary>Fills its place, with the bar beside it.</summary>
    /// <param name="step">Units a step of the wheel.</param>
    /// <param name="inside">It fills a panel: the bar lies on the rows, and no finger pulls them beyond their ends.</param>
    public static MenuList Create(UiRect place, float gap = 4f, float step = 90f, bool inside = false)
    {
        var view = UiKit.Image("List", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear);
        view.Rect.Stretch();
        (view.IsTarget, view.Rect.Grow) = (true, 1f);
        view.Object.Add<UiMask>();
        var list = view.Object.Add<MenuList>();
        var scroll = list._scroll = view.Object.Add<UiScroll>();
        scroll.Content = view.Rect.AddChild("Rows");
        (scroll.Content.AnchorMin, scroll.Content.AnchorMax, scroll.Content.Pivot) = (new Vector2(0f, 1f), Vector2.One, new Vector2(0f, 1f));
        (scroll.Content.Position, scroll.Content.SizeDelta) = (Vector2.Zero, Vector2.Zero);
        scroll.Content.Object.Add<UiStack>(stack => (stack.Spacing, stack.FitSelf) = (gap, true));
        (scroll.Sensitivity, scroll.Elastic) = (step, Device.IsMobile && !inside);
        list._above = Fade("FadeTop", 1f, MenuSkin.FadeDown);
        list._below = Fade("FadeBottom", 0f, MenuKit.GradientUp);
        scroll.Bar = MenuKit.ScrollBar(place, Vector2.Zero, 0f);
        var bar = scroll.Bar.Object.Get<UiRect>()!;
        (bar.Floats, bar.AnchorMin, bar.AnchorMax, bar.Pivot) = (true, new Vector2(1f, 0f), Vector2.One, new Vector2(0f, 1f));
        (bar.Position, bar.SizeDelta) = (new Vector2(inside ? -8f : BarGap, 0f), new Vector2(6f, 0f));
        return list;

        UiImage Fade(string name, float edge, Sprite sprite)
        {
            var fade = UiKit.Image(name, view.Rect, Vector2.Zero, new Vector2(0f, edge), Vector2.Zero, Vector2.Zero, new Color(0.012f, 0.014f, 0.017f, 0.96f), sprite);
            (fade.Rect.AnchorMin, fade.Rect.AnchorMax, fade.Rect.SizeDelta) = (new Vector2(0f, edge), new Vector2(1f, edge), new Vector2(0f, FadeHeight));
            return fade;
        }
    }

    /// <summary>For cards: there is room for the ring around the one that is chosen.</summary>
    public static UiRect OfCards(UiRect place, float step, float gap = 4f)
    {
        var cards = Create(place, gap, step).Content;
        cards.Object.Get<UiStack>()!.Padding = new Vector4(4f);
        return cards;
    }

    /// <summary>Takes all rows out.</summary>
    public void Clear()
    {
        foreach (var child in Content.Transform.Children.ToArray()) child.Object.DestroyNow();
        (Offset, _together) = (0f, null);
    }

    /// <summary>Whoever comes to one of two rows by keys also sees the other, and what lies between them.</summary>
    public void KeepTogether(UiRect first, UiRect last) => _together = (first, last);

    /// <summary>Moves just far enough to show an element whole.</summary>
    public void Show(UiRect element) => _scroll.Show(element, FadeHeight);

    protected override void OnLateUpdate()
    {
        Follow();
        _above.Enabled = Offset > 6f;
        _below.Enabled = Range - Offset > 6f;
        var bar = _scroll.Bar!.Object;
        if (bar.ActiveSelf != Range > 0f) bar.SetActive(Range > 0f);
    }

    /// <summary>The row that something lies in; null for what is in none.</summary>
    public UiRect? RowOf(SceneObject part)
    {
        if (!part.Transform.IsBelow(Content.Transform)) return null;
        var row = part.Transform;
        while (row.Parent is { } above && !ReferenceEquals(above, Content.Transform)) row = above;
        return row.Object.Get<UiRect>();
    }

    private void Follow()
    {
        var chosen = UiEvents.Selected;
        if (ReferenceEquals(chosen, _followed)) return;
        _followed = chosen;
        if (chosen is null || InputDevices.LastUsed is InputKind.Mouse or InputKind.Touch || RowOf(chosen) is not { } row) return;
        if (_together is { } pair && (row == pair.First || row == pair.Last)) Show(row == pair.First ? pair.Last : pair.First);
        // A grid or a column may be higher than the view: then as much around the chosen one as there is room for.
        var part = chosen.Get<UiRect>()!;
        while (part != row && part.Parent is { } around && around.Height + 2f * FadeHeight <= _scroll.View.Height) part = around;
        Show(part);
    }
}
