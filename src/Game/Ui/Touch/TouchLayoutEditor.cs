namespace Quellor;

/// <summary>
/// Here the player puts buttons and display where his thumbs and eyes want them. Buttons are dragged, or taken up with keys and pad; blocks of
/// the display make room by themselves. The tools stand where one aims, for nothing else may ever lie there.
/// </summary>
public sealed partial class TouchLayoutEditor : MenuScreen
{
    private const float SizeStep = 0.1f, AlphaStep = 0.05f;

    /// <summary>Units of the buttons' canvas a second, for keys and pads.</summary>
    private const float Speed = 700f;

    private static readonly Color Wrong = new(1f, 0.25f, 0.2f);

    private readonly List<LayoutPiece> _pieces = [];

    /// <summary>What is there and can't be moved, by the names of its buttons.</summary>
    private readonly Dictionary<string, UiRect> _fixed = [];

    private readonly List<HudBox> _taken = [];
    private HudButtonSpec[] _rows = [], _usual = [];

    /// <summary>Where the player wants the buttons. On a screen that is turned for a moment they lie elsewhere, and then here again.</summary>
    private HudButtonSpec[] _wanted = [];

    private Dictionary<HudBlock, HudBlockPlace> _places = [];
    private HudSpot[] _spots = [];
    private List<LayoutProblem> _problems = [];
    private Vector2 _canvas;
    private UiRect _glass = null!;

    /// <summary>Keys move it instead of going on to the next.</summary>
    private bool _carried;

    /// <summary>It is on its way, by keys or by a finger.</summary>
    private bool _held;

    private bool _changed;

    [Live]
    private LayoutPiece? Chosen { get => field.Live(); set; }

    protected override int Layer => 320;

    /// <summary>Of the buttons' canvas, for a unit of the display.</summary>
    private static float Unit => 1f / HudScale.TouchToHud;

    private static HudBox SafeBox => HudCoreLayout.SafeBox(HudEdges.Now);

    protected override void Build()
    {
        _wanted = [.. MobileControlSettings.ActiveSpecs];
        _places = HudPlacement.Copy();
        _glass = UiKit.Rect("Glass", Safe, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero);
        BuildTools();
        Arrive();
        Hints.KeysOnly = true;
        ShowHints();
    }

    protected override void BuildBackdrop()
    {
        base.BuildBackdrop();
        Dim.Color = Dim.Color.WithAlpha(0.62f);
    }

    /// <summary>The window has another shape: what lies on it is fitted anew.</summary>
    protected override void Animate()
    {
        if (_canvas != TouchLayout.CanvasUnits) Arrive();
        if (!_carried || Chosen is null || !Ready) return;
        var way = Vector2.Clamp(Gamepad.LeftStick + Held("right", "d", "left", "a", "up", "w", "down", "s"), -Vector2.One, Vector2.One);
        if (way.LengthSquared() > 0.04f) Move(Chosen, Middle(Chosen) + way * (Speed * Clock.UnscaledDelta));
    }

    protected override void ReadKeys()
    {
        if (Keyboard.Pressed("e") || Gamepad.Pressed("rightShoulder")) Step(1f, 0f);
        else if (Keyboard.Pressed("q") || Gamepad.Pressed("leftShoulder")) Step(-1f, 0f);
        else if (Keyboard.Pressed("v") || Gamepad.Pressed("rightTrigger")) Step(0f, 1f);
        else if (Keyboard.Pressed("c") || Gamepad.Pressed("leftTrigger")) Step(0f, -1f);
    }

    protected override void OnMoved()
    {
        base.OnMoved();
        ShowHints();
    }

    protected override void Back()
    {
        if (_carried)
        {
            PutDown();
            return;
        }

        _changed = false;
        base.Back();
    }

    /// <summary>What he was at when the match ended for him is kept, too.</summary>
    protected override void OnClosed()
    {
        if (!_changed || _problems.Count > 0) return;
        _changed = false;
        foreach (var block in _places.Keys.ToArray()) Settle(block);
        HudPlacement.Save(_places);
        MobileControlSettings.SetOverrides(Changes());
    }

    private static Vector2 Held(params ReadOnlySpan<string> keys)
    {
        return new Vector2(Way(keys[0], keys[1]) - Way(keys[2], keys[3]), Way(keys[4], keys[5]) - Way(keys[6], keys[7]));

        static float Way(string arrow, string letter) => Keyboard.Held(arrow + "Arrow") || Keyboard.Held(letter) || Gamepad.Held("dpad/" + arrow) ? 1f : 0f;
    }

    /// <summary>Lays everything out for the screen as it is now.</summary>
    private void Arrive()
    {
        _canvas = TouchLayout.CanvasUnits;
        _usual = MobileControlSettings.PlaceAll(new Dictionary<string, HudButtonOverride>());
        if (TouchHudLayout.TryFit(_wanted, _canvas, TouchLayout.LeftHanded, out var fitted)) _rows = fitted;
        else _rows = [.. _usual];
        _glass.Scale = new Vector2(Safe.Size.Y / _canvas.Y);
        _glass.SizeDelta = _canvas;
        PlaceTools();
        if (_pieces.Count == 0) MakePieces();
        foreach (var row in _rows)
            if (!row.editable) _fixed[row.id].Position = TouchHudLayout.Place(row, _canvas, TouchLayout.LeftHanded);
        Refresh();
    }

    private void MakePieces()
    {
        foreach (var row in _rows)
            if (!row.editable) MakeFixed(row);
        for (var block = HudBlock.Map; (int)block < HudBlocks.Count; block++)
            if (HudBlocks.Shown(block, HudPrefs.Mode)) _pieces.Add(LayoutPiece.Create(this, _glass, block));
        foreach (var row in _rows)
            if (row.editable) _pieces.Add(LayoutPiece.Create(this, _glass, row));
    }

    /// <summary>It is there, and stays where it is.</summary>
    private void MakeFixed(in HudButtonSpec row)
    {
        var rect = UiKit.Rect(row.id, _glass, Vector2.Zero, new Vector2(0.5f), Vector2.Zero, Vector2.Zero);
        var skin = new TouchSkin(rect, row.diameter, 0.5f * row.alpha, primary: false);
        skin.SetFace(LayoutPiece.IconOf(row.id), "");
        skin.SetCount(-1, locked: true);
        _fixed.Add(row.id, rect);
    }

    /// <summary>What follows from where things lie now.</summary>
    private void Refresh()
    {
        _taken.Clear();
        var screen = HudEdges.Now;
        HudPlacement.AddButtons(_taken, _rows, _canvas, screen);
        _taken.Add(HudPlacement.Aim(_canvas, screen));
        _spots = HudBlocks.Arrange(HudPrefs.Mode, screen, _taken, _places, _held ? Chosen?.Block : null);
        _problems = TouchHudLayout.Check(_rows, _canvas, TouchLayout.LeftHanded);
        foreach (var piece in _pieces)
        {
            if (piece.Block is { } block) piece.Show(OnGlass(_spots[(int)block].Box), 1f, piece == Chosen);
            else piece.Show(RowOf(piece), TouchHudLayout.Place(RowOf(piece), _canvas, TouchLayout.LeftHanded), _problems.Exists(one => one.Names(piece.Key)), piece == Chosen);
        }

        ShowValues();
    }

    /// <summary>What he changes, he changes in what he sees now.</summary>
    private void Change() => (_changed, _wanted) = (true, _rows);

    private ref HudButtonSpec RowOf(LayoutPiece piece) => ref _rows[Array.FindIndex(_rows, row => row.id == piece.Key)];

    private static Vector2 ToHud(float x, float y) => new Vector2(x, y) / Unit + new Vector2(SafeBox.x0, SafeBox.y0);

    private static HudBox OnGlass(HudBox box) => new((box.x0 - SafeBox.x0) * Unit, (box.y0 - SafeBox.y0) * Unit, (box.x1 - SafeBox.x0) * Unit, (box.y1 - SafeBox.y0) * Unit);

    private Vector2 Middle(LayoutPiece piece)
    {
        if (piece.Block is not { } block) return TouchHudLayout.Place(RowOf(piece), _canvas, TouchLayout.LeftHanded);
        var box = OnGlass(_spots[(int)block].Box);
        return new Vector2(box.Cx, box.Cy);
    }

    /// <summary>Keeps a button on the screen and off the tools, below which nobody could reach it. On another it says that it can't stay.</summary>
    private void Move(LayoutPiece piece, Vector2 to)
    {
        Change();
        _held = true;
        if (piece.Block is { } block)
        {
            var (spot, middle) = (_spots[(int)block], ToHud(to.X, to.Y));
            var half = new Vector2(spot.Box.x1 - spot.Box.x0, spot.Box.y1 - spot.Box.y0) * 0.5f;
            var box = HudRules.Clamp(new HudBox(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y), SafeBox);
            _places[block] = HudBlocks.PlaceOf(box, spot.Scale, SafeBox, TouchLayout.LeftHanded);
        }
        else
        {
            ref var row = ref RowOf(piece);
            var edge = new Vector2(row.diameter * 0.5f + TouchHudLayout.EdgeMargin);
            row = TouchHudLayout.PlacedAt(row, TouchHudLayout.Off(TouchHudLayout.CrosshairBox(_canvas), to, row.diameter * 0.5f, edge, Vector2.Max(edge, _canvas - edge)), _canvas, TouchLayout.LeftHanded);
        }

        Refresh();
    }

    /// <param name="size">Steps larger.</param>
    /// <param name="alpha">Steps more solid.</param>
    private void Step(float size, float alpha)
    {
        if (Chosen is null) return;
        Change();
        if (Chosen.Block is { } block)
        {
            var spot = _spots[(int)block];
            var scale = Math.Clamp(MathF.Round(spot.Scale + size * SizeStep, 2), HudBlocks.MinScale, HudBlocks.MaxScale);
            if (scale == spot.Scale) return;
            var half = HudBlocks.Size(block, HudPrefs.Mode) * (0.5f * scale);
            var box = HudRules.Clamp(new HudBox(spot.Box.Cx - half.X, spot.Box.Cy - half.Y, spot.Box.Cx + half.X, spot.Box.Cy + half.Y), SafeBox);
            _places[block] = HudBlocks.PlaceOf(box, scale, SafeBox, TouchLayout.LeftHanded);
        }
        else
        {
            ref var row = ref RowOf(Chosen);
            var scale = Math.Clamp(MathF.Round(ScaleOf(row) + size * SizeStep, 2), TouchHudLayout.MinScale, TouchHudLayout.MaxScale);
            row = row with
            {
                diameter = TableRow(row.id).diameter * scale,
                alpha = Math.Clamp(MathF.Round(row.alpha + alpha * AlphaStep, 2), TouchHudLayout.MinAlpha, TouchHudLayout.MaxAlpha),
            };
        }

        Refresh();
    }

    private static HudButtonSpec TableRow(string id) => TouchHudLayout.TryGet(TouchHudLayout.SpecsFor(MobileControlSettings.Layout), id, out var row) ? row : default;

    private static float ScaleOf(in HudButtonSpec row) => row.diameter / TableRow(row.id).diameter;

    private void Reset(LayoutPiece piece)
    {
        Change();
        if (piece.Block is { } block) _places.Remove(block);
        else RowOf(piece) = Array.Find(_usual, row => row.id == piece.Key);
    }

    private void Save()
    {
        if (_problems.Count > 0) return;
        MenuSound.Confirm();
        Close();
    }

    /// <summary>What differs from the tables: whatever nobody touched follows them.</summary>
    private Dictionary<string, HudButtonOverride> Changes()
    {
        var changes = MobileControlSettings.CopyOverrides();
        foreach (var row in _rows) changes.Remove(row.id);
        for (var i = 0; i < _rows.Length; i++)
            if (_rows[i] is var row && row != _usual[i]) changes[row.id] = new HudButtonOverride(row.x, row.y, ScaleOf(row), row.alpha);
        return changes;
    }
}
