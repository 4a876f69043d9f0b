namespace Quellor;

/// <summary>The list of rows: built for a tab, and built anew in place when other rows are due.</summary>
public sealed partial class SettingsMenu
{
    /// <summary>Beside a picture, and without one.</summary>
    private const float NarrowList = 1160f, WideList = 1500f;

    /// <summary>On a phone the way back stands beside the list.</summary>
    private const float ListBottom = 98f;

    private readonly List<UiSelectable> _rows = [];
    private readonly List<Action> _refreshers = [];
    private readonly Dictionary<string, UiRect> _sections = [];
    private UiRect _listPlace = null!;
    private MenuList _list = null!;

    private float ListWidth => _listPlace.SizeDelta.X;

    private void BuildList()
    {
        // As far down as the hints, however high the screen is.
        _listPlace = UiKit.Rect("Options", Safe, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Margin, -ListTop), Vector2.Zero);
        _listPlace.AnchorMin = Vector2.Zero;
        _list = MenuList.Create(_listPlace, RowGap, RowHeight * 1.5f);
        _list.Content.Object.Name = "SettingsRows";
    }

    private void BuildRows(Tab tab)
    {
        _list.Clear();
        _rows.Clear();
        _refreshers.Clear();
        _sections.Clear();
        _rebuild = false;
        var hasSide = tab is Tab.Graphics or Tab.View;
        _listPlace.SizeDelta = new Vector2(hasSide ? NarrowList : WideList, -ListTop - ListBottom);
        switch (tab)
        {
            case Tab.Sound: SoundRows(); break;
            case Tab.Controls: ControlRows(); break;
            case Tab.Graphics: GraphicsRows(); break;
            case Tab.Account: AccountRows(); break;
            default: ViewRows(); break;
        }

        MenuKit.Chain([.. _rows]);
        _rows[0].Up = _tabs.Button((int)tab);
        _tabs.Show((int)tab, _rows[0]);
        ShowSide(tab);
        Hint(press: false);
        Refresh();
    }

    /// <summary>Makes the rows of the same tab again, and leaves the player where they were as far as that place still exists.</summary>
    private void Rebuild()
    {
        // Not during a click: it would end on nothing.
        if (Mouse.Held("leftButton")) return;
        var at = _rows.IndexOf(Focused!);
        string[] before = [.. _rows.Select(NameOf)];
        var offset = _list.Offset;
        BuildRows(_lastTab);
        _list.Offset = offset;
        if (at < 0) return;
        var stays = -1;
        for (; at >= 0 && stays < 0; at--) stays = _rows.FindIndex(row => NameOf(row) == before[at]);
        Focus(_rows[Math.Max(0, stays)]);
    }

    private string NameOf(UiSelectable control) => _list.RowOf(control.Object)!.Object.Name;

    private void ShowSection(string section)
    {
        if (!_sections.TryGetValue(section.ToUpperInvariant(), out var heading)) return;
        _list.Offset = _list.Content.Height - _list.Content.From(heading, heading.Size).Y - 8f;
        Focus(_rows.Find(row => _list.Content.From(row.Object.Get<UiRect>()!, Vector2.Zero).Y < _list.Content.From(heading, Vector2.Zero).Y));
    }
}
