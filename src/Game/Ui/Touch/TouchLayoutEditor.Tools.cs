/*
 * Lets the player choose, carry, drag and reset a piece of the layout, and shows the tools for it
 * in the middle of the screen. BuildTools makes the panel without sizes, PlaceTools then fits it
 * into the crosshair's box, and ShowValues and ShowHints bring texts and buttons in line with the
 * state. That state is mainly Chosen, the piece that the tools act on, and _carried, which says
 * that keys and pad move it.
 */
namespace Quellor;

// What is done to the chosen piece, in three lines of three: smaller and larger, fainter and more solid; back to the start, leave, keep.
public sealed partial class TouchLayoutEditor
{
    private const float ToolGap = 8f, ToolHeight = 84f;

    private static readonly Vector2 Center = new(0.5f);

    /// <summary>
    /// The index is the meaning: 0 and 1 change size, 2 and 3 opacity, then reset, cancel and save.
    /// PlaceTools and ShowValues count on this order.
    /// </summary>
    private readonly UiButton[] _tools = new UiButton[7];
    private UiRect _panel = null!;
    private LocText _size = null!, _alpha = null!, _status = null!;

    /// <summary>A second line of hints: what can be changed about whatever is carried.</summary>
    private KeyHintBar _changes = null!;

    /// <summary>
    /// Falls back to the first piece where there is no Fire, so _pieces mustn't be empty.
    /// </summary>
    protected override UiSelectable First => _pieces.Find(static piece => piece.Key == "Fire") ?? _pieces[0];

    internal void Choose(LayoutPiece piece)
    {
        if (Chosen == piece) return;
        Chosen = piece;
        Refresh();
    }

    /// <summary>By keys and pad: from then on they move it.</summary>
    internal void TakeUp(LayoutPiece piece)
    {
        // The same key picks up and puts down: while something is carried, the piece passed in
        // doesn't matter.
        if (_carried)
        {
            PutDown();
            return;
        }

        Choose(piece);
        _carried = true;
        MenuSound.Confirm();
        ShowHints();
    }

    internal bool Carries(LayoutPiece piece) => _carried && Chosen == piece;

    /// <param name="to">Where the finger wants its middle, in pixels.</param>
    internal void Drag(LayoutPiece piece, Vector2 to) => Move(piece, _glass.FromScreen(to));

    /// <summary>It has arrived. A block that lies on buttons makes way for them.</summary>
    internal void Drop()
    {
        _held = false;
        Refresh();
        // Only a block has a place to settle; for a button Block is null and Refresh was all.
        if (Chosen?.Block is { } block) Settle(block);
    }

    /// <summary>Where it has made way for something else, it stays.</summary>
    private void Settle(HudBlock block)
    {
        // A block that hasn't been moved aside keeps what _places says about it.
        if (_spots[(int)block] is { Moved: true } spot) _places[block] = HudBlocks.PlaceOf(spot.Box, spot.Scale, SafeBox, TouchLayout.LeftHanded);
    }

    private void PutDown()
    {
        // Cleared before ShowHints, which chooses its hints by it.
        _carried = false;
        Drop();
        MenuSound.Hover();
        ShowHints();
    }

    private void BuildTools()
    {
        _panel = UiKit.Rect("Tools", Safe, Vector2.Zero, Center, Vector2.Zero, Vector2.Zero);
        // Step takes a direction for size first and for opacity second.
        _tools[0] = Tool("Smaller", "minus", () => Step(-1f, 0f));
        _tools[1] = Tool("Larger", "plus", () => Step(1f, 0f));
        _tools[2] = Tool("Fainter", "minus", () => Step(0f, -1f));
        _tools[3] = Tool("Solid", "plus", () => Step(0f, 1f));
        _tools[4] = Tool("Reset", "reset", AskReset);
        _tools[5] = Tool("Cancel", "close", Back);
        _tools[6] = Tool("Save", "ready", Save);
        _size = Value("SIZE");
        _alpha = Value("OPACITY");
        _status = UiKit.Text("Status", _panel, new Vector2(0.5f, 1f), new Vector2(0.5f, 0f), new Vector2(0f, 8f), new Vector2(10f, 36f), UiTheme.LabelSize, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_status);
        _changes = KeyHintBar.Create(Safe, Vector2.Zero, Vector2.Zero, HintSize);
        _changes.KeysOnly = true;
    }

    private UiButton Tool(string name, string icon, Action act)
    {
        var tool = MenuKit.Button(_panel, name, "", Vector2.UnitY, Center, Vector2.Zero, 0f, primary: false, act);
        UiKit.Image("Icon", tool.Object.Get<UiRect>()!, Center, Center, Vector2.Zero, new Vector2(38f), UiKit.Ink, TouchIcons.Get(icon)).KeepAspect = true;
        return tool;
    }

    /// <summary>
    /// Returns only the text that changes. PlaceTools reaches the cell around it as the parent, so
    /// the value must stay a direct child.
    /// </summary>
    private LocText Value(string name)
    {
        var cell = UiKit.Rect(name, _panel, Vector2.UnitY, Center, Vector2.Zero, Vector2.Zero);
        var word = UiKit.Text("Word", cell, Center, new Vector2(0.5f, 0f), new Vector2(0f, 1f), new Vector2(10f, 24f), UiTheme.Readable(17), TextAlign.Center, UiTheme.Accent, bold: true);
        word.Text = name;
        var value = UiKit.Text("Value", cell, Center, new Vector2(0.5f, 1f), new Vector2(0f, 3f), new Vector2(10f, 32f), 26, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(word);
        return value;
    }

    /// <summary>The whole of the place that is kept free for the crosshair.</summary>
    private void PlaceTools()
    {
        var (box, unit) = (TouchHudLayout.CrosshairBox(_canvas), _glass.Scale.X);
        var size = new Vector2(box.x1 - box.x0, box.y1 - box.y0) * unit;
        // With a canvas of 1920 by 1080 and a unit of 1 the box is 403.2 by 388.8. A cell is then
        // (403.2 - 16) / 3, about 129 wide, and 84 high unless ButtonH asks for more; above 124.3
        // three lines wouldn't fit.
        var cell = new Vector2((size.X - 2f * ToolGap) / 3f, Math.Min(Math.Max(ToolHeight, UiTheme.ButtonH(primary: false)), (size.Y - 2f * ToolGap) / 3f));
        (_panel.Position, _panel.SizeDelta) = (new Vector2(box.Cx, box.Cy) * unit, new Vector2(size.X, 3f * cell.Y + 2f * ToolGap));
        // In reading order, three to a line, as the loop below takes column and line from the
        // index.
        ReadOnlySpan<UiRect> cells =
        [
            RectOf(0), _size.Rect.Parent!, RectOf(1),
            RectOf(2), _alpha.Rect.Parent!, RectOf(3),
            RectOf(4), RectOf(5), RectOf(6),
        ];
        for (var i = 0; i < cells.Length; i++)
        {
            // Measured from the panel's upper left corner, so y is negative. Cell 4 of 84 high
            // lands at -(1.5 * 84) - 8 = -134, the middle of a panel 268 high.
            cells[i].Position = new Vector2((i % 3 + 0.5f) * cell.X + i % 3 * ToolGap, -(i / 3 + 0.5f) * cell.Y - i / 3 * ToolGap);
            cells[i].SizeDelta = cell;
        }

        foreach (var value in (ReadOnlySpan<LocText>)[_size, _alpha])
            foreach (var text in value.Rect.Parent!.Transform.Children) text.Object.Get<UiRect>()!.SizeDelta = text.Object.Get<UiRect>()!.SizeDelta with { X = cell.X };
        // Buttons may lie in the corner in which hints usually are.
        var hints = Hints.Object.Get<UiRect>()!;
        hints.Place(Vector2.Zero, Vector2.One, new Vector2(box.x1, box.y0) * unit - new Vector2(0f, ToolGap), hints.SizeDelta);
        // Hangs right below the first bar, so that one has to be placed before.
        _changes.Object.Get<UiRect>()!.Place(Vector2.Zero, Vector2.One, hints.Position - new Vector2(0f, hints.SizeDelta.Y), hints.SizeDelta);
        _status.Rect.SizeDelta = _status.Rect.SizeDelta with { X = size.X };

        UiRect RectOf(int tool) => _tools[tool].Object.Get<UiRect>()!;
    }

    private void ShowValues()
    {
        var block = Chosen?.Block;
        // A block's size is read from its spot, a button's from its row.
        _size.Text = Chosen is null ? "-" : Share(block is { } moved ? _spots[(int)moved].Scale : ScaleOf(RowOf(Chosen)));
        _alpha.Text = Chosen is null || block is not null ? "-" : Share(RowOf(Chosen).alpha);
        _tools[0].Interactable = _tools[1].Interactable = Chosen is not null;
        // Blocks have no opacity to change.
        _tools[2].Interactable = _tools[3].Interactable = Chosen is not null && block is null;
        var wrong = _problems.Count > 0;
        // As long as a problem is left, the layout can't be saved from here.
        _tools[6].Interactable = !wrong;
        _tools[6].Object.Get<RaisedButton>()!.SetLook(ButtonLook.Primary);
        _status.Text = wrong ? "MOVE THE RED BUTTONS" : Chosen?.Label ?? "DRAG TO MOVE";
        _status.Color = wrong ? Wrong : Chosen is null ? UiKit.Ink : UiTheme.Accent;

        static string Share(float of) => $"{Maths.RoundToInt(of * 100f)}%";
    }

    private void ShowHints()
    {
        if (!_carried)
        {
            // On a tool the key presses it, on a piece it picks the piece up, so the hint differs.
            var onTool = Array.Exists(_tools, static tool => tool.IsSelected);
            Hints.Set(onTool ? KeyHintBar.Select : new KeyHintBar.Hint(Loc.Sense("PICK UP", "BUTTON"), "ENTER", "A"), KeyHintBar.Back(Back));
            _changes.Set();
            return;
        }

        Hints.Set(new KeyHintBar.Hint(Loc.Sense("MOVE", "THING"), "← →", "LEFT STICK"), new KeyHintBar.Hint("RESET", "R", "Y", ResetChosen, "r", "north"), new KeyHintBar.Hint("PUT DOWN", "ENTER", "A"));
        var size = new KeyHintBar.Hint("SIZE", "Q / E", "LB / RB");
        if (Chosen is { Block: null }) _changes.Set(size, new KeyHintBar.Hint("OPACITY", "C / V", "LT / RT"));
        else _changes.Set(size);
    }

    /// <summary>This one alone, and at once: whoever holds it sees it go.</summary>
    private void ResetChosen()
    {
        if (Chosen is not { } piece) return;
        Reset(piece);
        Refresh();
    }

    private void AskReset()
    {
        // With nothing chosen, everything is reset without a question.
        if (Chosen is not { } piece) ResetAll();
        else ConfirmDialog.AskBack("RESET POSITION?", "", piece.Label, "EVERYTHING", ResetChosen, ResetAll, static () => { });
    }

    private void ResetAll()
    {
        // Buttons and blocks go back first and _places is emptied, so that one Refresh at the end
        // shows it all.
        _pieces.ForEach(Reset);
        _places.Clear();
        Refresh();
    }
}
