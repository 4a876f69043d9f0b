namespace Quellor;

/// <summary>
/// Every control of the game, device by device. It reads what is bound now, each time that a tab is shown. It opens from the settings, over
/// the menu or over a match.
/// </summary>
public sealed partial class ControlsPage : MenuScreen
{
    private const float TabTop = 180f, ListWidth = 1728f, ListBottom = 98f, ColumnGap = 64f, HeadingRoom = 12f;

    private static readonly Vector2 TopLeft = new(0f, 1f), Right = new(1f, 0.5f);

    /// <summary>Two columns, so that all of it is seen at once.</summary>
    private readonly List<UiButton>[] _rows = [[], []];

    private readonly UiRect[] _columns = new UiRect[2];
    private readonly List<(Tab Tab, string Name)> _offered = [];
    private MenuTabs _tabs = null!;
    private MenuList _list = null!;
    private UiRect _place = null!;
    private int _column;
    private bool _devicesChanged;
    private PadFamily _family;

    /// <summary>On a phone it scrolls, and can be read.</summary>
    private static float RowHeight => MenuKit.ForFingers ? 58f : 36f;

    private static float PlateHeight => MenuKit.ForFingers ? 42f : 30f;

    public enum Tab { Keyboard, Gamepad, Touch }

    public Tab Shown { get; private set; }

    public override string Stage => "Settings";

    protected override string Title => "CONTROLS";

    protected override int Layer => 320;

    protected override UiSelectable? First => _rows[0].Count > 0 ? _rows[0][0] : null;

    protected override void Build()
    {
        InputDevices.DevicesChanged += NoteDevices;
        _place = UiKit.Rect("Controls", Safe, TopLeft, TopLeft, new Vector2(Margin, -TabTop), new Vector2(ListWidth, -TabTop - ListBottom));
        _place.AnchorMin = Vector2.Zero;
        Offer((Tab)GameSettings.Prompts);
    }

    protected override void ReadKeys()
    {
        if (_devicesChanged || _family != ControllerSettings.Family) Offer(Shown);
        if (_offered.Count > 1) _tabs.ReadKeys();
    }

    protected override void OnDestroyed()
    {
        InputDevices.DevicesChanged -= NoteDevices;
        base.OnDestroyed();
    }

    private void NoteDevices(InputKind kind) => _devicesChanged = true;

    /// <summary>Builds the page for the devices that are there.</summary>
    private void Offer(Tab wanted)
    {
        (_devicesChanged, _family) = (false, ControllerSettings.Family);
        var row = Focused?.Object.Name;
        foreach (var old in _place.Transform.Children.ToArray()) old.Object.DestroyNow();
        _offered.Clear();
        bool keys = Device.Profile.HasKeyboard, mouse = Device.Profile.HasMouse;
        if (keys || mouse) _offered.Add((Tab.Keyboard, !keys ? "MOUSE" : mouse ? "KEYBOARD & MOUSE" : "KEYBOARD"));
        if (Gamepad.All.Count > 0 || !Device.IsMobile) _offered.Add((Tab.Gamepad, "GAMEPAD"));
        if (MobileControlSettings.Offered || _offered.Count == 0) _offered.Add((Tab.Touch, "TOUCH"));
        _tabs = MenuTabs.Create(_place, [.. _offered.Select(static tab => tab.Name)], Show);
        var tabs = _tabs.Object.Get<UiRect>()!;
        tabs.Place(TopLeft, TopLeft, Vector2.Zero, new Vector2(420f * _offered.Count, 0f));
        tabs.Object.SetActive(_offered.Count > 1);
        var rows = UiKit.Stretch("Rows", _place).Stretch(0f, 0f, 0f, _offered.Count > 1 ? UiTheme.ButtonH(primary: false) + 24f : 0f);
        _list = MenuList.Create(rows, 2f, RowHeight * 2f);
        Hints.Set(_offered.Count > 1 ? [MenuTabs.Hint, KeyHintBar.Back(Back)] : [KeyHintBar.Back(Back)]);
        var at = _offered.FindIndex(tab => tab.Tab == wanted);
        // What a phone's owner plays with when all else is unplugged.
        if (at < 0) at = Device.IsMobile ? _offered.FindIndex(static tab => tab.Tab == Tab.Touch) : 0;
        Show(at);
        if (_rows.SelectMany(static column => column).FirstOrDefault(same => same.Object.Name == row) is { } stays) Focus(stays);
    }

    private void Show(int index)
    {
        Shown = _offered[index].Tab;
        _list.Clear();
        var both = _list.Content.AddChild("Columns");
        for (var i = 0; i < _columns.Length; i++)
        {
            _rows[i].Clear();
            var column = _columns[i] = both.AddChild("Column");
            (column.AnchorMin, column.AnchorMax, column.Pivot) = (new Vector2(i * 0.5f, 1f), new Vector2(0.5f + i * 0.5f, 1f), new Vector2(i, 1f));
            (column.Position, column.SizeDelta) = (Vector2.Zero, new Vector2(-ColumnGap / 2f, 0f));
            column.Object.Add<UiStack>(static stack => (stack.Spacing, stack.FitSelf) = (2f, true));
        }

        if (Shown == Tab.Keyboard) KeyboardRows(Device.Profile.HasKeyboard, Device.Profile.HasMouse);
        else if (Shown == Tab.Gamepad) PadRows();
        else TouchRows();
        both.SizeDelta = new Vector2(0f, _columns.Max(HeightOf));
        Walk(_tabs.Button(index));
        _tabs.Show(index, First);
        if (Showing) Focus(First);
    }

    private static float HeightOf(UiRect column)
    {
        var height = 0f;
        foreach (var row in column.Transform.Children) height += row.Object.Get<UiRect>()!.SizeDelta.Y + 2f;
        return height;
    }

    /// <summary>Up and down in a column, from one to the other at the same height.</summary>
    private void Walk(UiButton tab)
    {
        for (var column = 0; column < 2; column++)
        {
            var (rows, others) = (_rows[column], _rows[1 - column]);
            if (rows.Count == 0) continue;
            MenuKit.Chain([.. rows]);
            rows[0].Up = tab;
            if (others.Count == 0) continue;
            for (var i = 0; i < rows.Count; i++)
            {
                var beside = others[Math.Min(i, others.Count - 1)];
                if (column == 0) rows[i].Right = beside;
                else rows[i].Left = beside;
            }
        }
    }

    /// <param name="column">0 is the left one.</param>
    private void Section(string title, int column)
    {
        _column = column;
        if (_rows[column].Count > 0) _columns[column].Gap(HeadingRoom);
        _columns[column].Heading(title).Object.GetInChildren<LocText>()!.Color = UiTheme.Accent;
    }

    /// <param name="how">Keys stand in square brackets, words around them.</param>
    private void Row(string label, string how)
    {
        var row = _columns[_column].Item(label, static () => { }, RowHeight);
        row.Object.Name = $"Row_{label}";
        UiTheme.Style(MenuKit.LabelOf(row), MenuKit.ForFingers ? UiTheme.LabelSize : 24, bold: true);
        MenuSkin.OneLine(MenuKit.LabelOf(row));
        MenuKit.LabelOf(row).Rect.Stretch(0f, 0f, Bind(row.Object.Get<UiRect>()!, how, Shown), 0f);
        _rows[_column].Add(row);
    }

    /// <summary>Draws keys as plates and words beside them, from the right end of a row.</summary>
    /// <returns>The width that they take.</returns>
    private static float Bind(UiRect row, string how, Tab device)
    {
        var x = -24f;
        foreach (var (isKey, text) in Pieces(how).Reverse())
        {
            if (isKey)
            {
                var plate = new HudKeyPlate(row, "Key", Right, Right, PlateHeight, MenuKit.ForFingers ? 24 : 20) { Position = new Vector2(x, 0f) };
                // What stands on a key is the same everywhere, but the buttons on the glass speak the player's language.
                x -= plate.Set($"[{(device == Tab.Touch ? Loc.T(text) : text)}]", device == Tab.Gamepad) + 10f;
                continue;
            }

            var word = UiKit.Text("Word", row, Right, Right, new Vector2(x, 0f), new Vector2(10f, RowHeight), UiTheme.Readable(18), TextAlign.Right, UiTheme.InkDim, bold: true);
            word.Text = text;
            word.Rect.SizeDelta = new Vector2(word.PreferredWidth + 2f, RowHeight);
            x -= word.Rect.SizeDelta.X + 10f;
        }

        return -x;
    }

    /// <summary>"HOLD [LB+X]" is the word HOLD, the key LB, a plus, and the key X.</summary>
    internal static IEnumerable<(bool IsKey, string Text)> Pieces(string how)
    {
        for (var at = 0; at < how.Length;)
        {
            var open = how.IndexOf('[', at);
            var word = how[at..(open < 0 ? how.Length : open)].Trim();
            if (word.Length > 0) yield return (false, word);
            if (open < 0) yield break;
            // A key may itself be called "]".
            var close = how.IndexOf(']', Math.Min(open + 2, how.Length));
            var group = how[(open + 1)..(close < 0 ? how.Length : close)].Trim();
            // Or "+", or "NUMPAD +".
            var keys = group.EndsWith('+') ? [group] : group.Split('+', StringSplitOptions.TrimEntries);
            for (var i = 0; i < keys.Length; i++)
            {
                if (i > 0) yield return (false, "+");
                if (keys[i].Length > 0) yield return (true, keys[i]);
            }

            if (close < 0) yield break;
            at = close + 1;
        }
    }
}
