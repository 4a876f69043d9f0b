namespace Quellor;

/// <summary>Somebody to play with: a light that tells whether he is there, his rank, his name, what he does, and up to two buttons.</summary>
public sealed class PersonRow
{
    private const float Around = 16f, Inset = 18f, FirstWidth = 250f, SecondWidth = 170f;

    private readonly UiRect _row;
    private readonly UiImage _light, _insignia;
    private readonly LocText _rank, _name, _line;
    private readonly UiButton _first, _second;

    /// <summary>Of the row itself, while it has no button for keys and pads to come to: they read it, too.</summary>
    private readonly UiSelectable _reader;

    private Action? _onFirst, _onSecond;
    private double _shuffledUntil;

    /// <summary>What the first button does, without the seconds behind it.</summary>
    private string _does = "";

    private PersonRow(UiRect list)
    {
        var plate = UiKit.Image("Person", list, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, UiTheme.ButtonH(primary: false) + 2f * Around), UiTheme.PanelFill.WithAlpha(0.92f));
        _row = plate.Rect;
        _row.Object.Add<UiStack>(static stack => (stack.Horizontal, stack.Spacing, stack.Padding) = (true, 16f, new Vector4(Inset, Around, Inset, Around)));
        _reader = _row.Object.Add<UiSelectable>();
        MenuParts.RingWhenChosen(_row, 0f);
        _light = Icon(SettingsSkin.Knob, 16f);
        _insignia = Icon(MenuKit.RankInsignia(1), 44f);
        _rank = _row.Column(width: 56f).Text(UiTheme.TypeRole.Value, ink: UiKit.Ink);
        _rank.Raw = true;
        MenuSkin.OneLine(_rank);
        var words = _row.Column(2f);
        _name = words.Text(UiTheme.TypeRole.Label);
        _line = words.Text(UiTheme.TypeRole.Caption);
        foreach (var text in (ReadOnlySpan<LocText>)[_name, _line])
        {
            text.Wrap = false;
            MenuSkin.OneLine(text);
        }

        (_name.Raw, _name.Rich) = (true, false);
        _first = Button("First", FirstWidth, () => _onFirst?.Invoke());
        _second = Button("Second", SecondWidth, () => _onSecond?.Invoke());

        UiImage Icon(Sprite? sprite, float size)
        {
            var place = _row.AddChild("Icon");
            place.SizeDelta = new Vector2(size, 0f);
            return place.Icon(sprite, size);
        }

        UiButton Button(string name, float width, Action pressed)
        {
            var button = _row.Button(" ", () =>
            {
                if (Clock.RealTime < _shuffledUntil) return;
                // Who was asked can be let go there, and who was accepted can be invited.
                UiEvents.TurnPage();
                pressed();
            });
            (button.Object.Name, button.Object.Get<UiRect>()!.SizeDelta) = (name, new Vector2(width, 0f));
            return button;
        }
    }

    /// <summary>As many rows as there are people. They stay in their order, so whoever is on one keeps his place.</summary>
    public static void Fit(List<PersonRow> rows, int count, UiRect list)
    {
        while (rows.Count < count) rows.Add(new PersonRow(list));
        for (var i = 0; i < rows.Count; i++) rows[i]._row.Object.SetActive(i < count);
    }

    public void Say(int rank, string name, string line, Color light, bool dim = false)
    {
        if (_name.Text.Length > 0 && _name.Text != name) _shuffledUntil = Clock.RealTime + MenuScreen.ShuffleGuard;
        (_light.Color, _insignia.Enabled, _insignia.Sprite) = (light, rank > 0, MenuKit.RankInsignia(Math.Max(1, rank)));
        (_rank.Text, _rank.Color) = (rank > 0 ? Numbers.Of(rank) : "", dim ? UiTheme.InkDim : UiKit.Ink);
        (_name.Text, _name.Color, _line.Text) = (name, dim ? UiTheme.InkDim : UiKit.Ink, line);
    }

    /// <param name="pressed">Null when it can't be done now.</param>
    public void First(string label, Action? pressed)
    {
        // A second press still means the first: it takes no question back, and invites nobody whose request was only accepted slowly.
        var does = label.Split(' ')[0];
        if (_does.Length > 0 && _does != does) _shuffledUntil = Clock.RealTime + MenuScreen.ShuffleGuard;
        _does = does;
        Set(_first, label, _onFirst = pressed);
    }

    public void Second(string label, Action? pressed) => Set(_second, label, _onSecond = pressed);

    private void Set(UiButton button, string label, Action? pressed)
    {
        button.Object.SetActive(label.Length > 0);
        MenuKit.LabelOf(button).Text = label;
        button.Interactable = pressed is not null;
        _reader.Interactable = _onFirst is null && _onSecond is null;
    }
}
