namespace Quellor;

// Pages lie on each other. Each lists its rows anew whenever it is shown, and keeps where the player was.
public sealed partial class ArmoryMenu
{
    private const int MinRows = 8;

    private readonly List<Page> _pages = new(4);
    private readonly List<Row> _rows = new(24);

    /// <summary>Not offered now, but they may be any moment, and where they would stand then.</summary>
    private readonly List<(Row Row, int Place)> _absent = new(24);

    private readonly List<RowView> _views = new(24);
    private Row? _chosen;

    /// <summary>Another page, or the wheel, has brought rows to a mouse that hasn't moved since.</summary>
    private bool _came;

    /// <summary>What is listed at one time. Every kind of page is a class of its own.</summary>
    private abstract class Page(ArmoryMenu menu)
    {
        protected ArmoryMenu Menu => menu;

        public abstract string Title { get; }

        /// <summary>What to know when a row has nothing to add.</summary>
        public virtual string Rule => "";

        /// <summary>The player's gun that the page is about, whose numbers stand above the rows.</summary>
        public virtual WeaponInstance? Gun => null;

        /// <summary>Its numbers are shown, and what each row would make of them.</summary>
        public virtual bool Compares => Gun is not null;

        /// <summary>What it is about is gone, and so is the page.</summary>
        public virtual bool Over => false;

        /// <summary>Where the player was when another page came to lie on it.</summary>
        public (int Row, float Offset) Cursor { get; set; } = (-1, 0f);

        public abstract IEnumerable<Row> List();

        /// <summary>The player has left it.</summary>
        public virtual void End() { }
    }

    private Page Front => _pages[^1];

    /// <summary>Whoever has chosen with the mouse goes on with it, also when a key turns the page.</summary>
    private bool ChoseByMouse => _chosen is { View.Hovered: true };

    private void BuildPage()
    {
        while (Front.Over) DropPage();
        _rows.Clear();
        _absent.Clear();
        foreach (var row in Front.List())
        {
            if (row.Ask()) _rows.Add(row);
            else _absent.Add((row, _rows.Count));
        }

        while (_rows.Count < MinRows) _rows.Add(new Caption(this, ""));
        ShowRows();
        LayOut();
        var (before, offset) = Front.Cursor;
        _chosen = before >= 0 && before < _rows.Count && _rows[before].Selectable ? _rows[before] : AdvisedFirst() ?? _rows.Find(static row => row.Selectable);
        _list.Offset = offset;
        Focus(_chosen?.View);
        Paint();
    }

    private void Refresh()
    {
        (_quotedMoney, _quotedWave) = (Money, Wave);
        _money.To(_quotedMoney);
        // The last purchase is charged: what is earned from now on makes no difference to the next.
        if (_quotedMoney < _pending.Money) _pending = default;
        // A row that comes or goes changes the page.
        if (!Front.Over && _rows.TrueForAll(static row => row.Ask()) && !_absent.Exists(static absent => absent.Row.Ask()))
        {
            Paint();
            return;
        }

        KeepCursor();
        // A gold gun takes the place of the plain one, whose row goes, and comes in below one that is earned now. Keys stay on the gun that they have chosen, a mouse on the row that it is on.
        if (!ChoseByMouse)
        {
            var (place, offset) = Front.Cursor;
            var gone = _rows.TakeWhile(row => row != _chosen).Count(static row => !row.Ask());
            var come = _absent.Count(absent => absent.Place <= place && absent.Row.Ask());
            Front.Cursor = (place - gone + come, offset);
        }

        BuildPage();
    }

    private void Push(Page page)
    {
        KeepCursor();
        var byMouse = ChoseByMouse;
        _pages.Add(page);
        if (!_rehearsing) MenuSound.Hover();
        UiEvents.TurnPage();
        BuildPage();
        _came = byMouse;
    }

    protected override void Back()
    {
        if (_pages.Count < 2)
        {
            base.Back();
            return;
        }

        MenuSound.Back();
        var byMouse = ChoseByMouse;
        DropPage();
        UiEvents.TurnPage();
        BuildPage();
        _came = byMouse;
    }

    private void DropPage()
    {
        Front.End();
        _pages.RemoveAt(_pages.Count - 1);
    }

    private void KeepCursor() => Front.Cursor = (_chosen is null ? -1 : _rows.IndexOf(_chosen), _list.Offset);

    /// <summary>As soon as it moves, it means the row that it is on.</summary>
    private void FollowMouse()
    {
        _came = (_came || Mouse.Wheel != 0f) && (InputDevices.LastUsed == InputKind.Mouse || !InputDevices.AnyPressedThisFrame);
        if (!_came || !Ready || Mouse.Delta.LengthSquared() < 1f) return;
        _came = false;
        if (UiEvents.Hit(Mouse.Position)?.GetInParents<RowView>() is { Usable: true } row) UiEvents.Select(row.Object);
    }

    /// <summary>Keys, a pad or the pointer have come to a row.</summary>
    private void Reach(Row row)
    {
        if (row == _chosen) return;
        (_chosen, _tapped) = (row, default);
        if (InputDevices.LastUsed is not (InputKind.Mouse or InputKind.Touch)) AudioPlayer.PlayUi("UI/ui__click", 0.35f, Sfx.HitMarker, 0.1f, 0.55f);
        PaintInfo();
    }
}
