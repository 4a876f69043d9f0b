namespace Quellor;

/// <summary>Free rewards, beside the crosshair so that one can go on playing. Each shows the key that takes it; on glass it is tapped.</summary>
public sealed class RewardCard
{
    private const float Width = 430f, Beside = 130f, Lowest = -84f, Inset = 14f;
    private const float TileGap = 6f, LineHeight = 40f, HeadHeight = 66f, KeyHeight = 34f, KeyGap = 5f, LaterWidth = 176f;
    private const float Pulse = 0.045f;

    /// <summary>From the left edge: the map, and below it the seconds to the next wave.</summary>
    private const float ColumnWidth = HudCoreLayout.RadarHudX + HudCoreLayout.RadarHudSize + 12f;

    /// <summary>Its smallest letters have 18 units, and need 12 pixels.</summary>
    private const float Legible = 12f / 18f;

    private static readonly Vector2 Top = new(0.5f, 1f), TopLeft = new(0f, 1f), Left = new(0f, 0.5f), Right = new(1f, 0.5f), Bottom = new(0.5f, 0f);

    private readonly UiRect _panel;
    private readonly CanvasGroup _group;
    private readonly float _height;
    private readonly Tile[] _tiles;
    private readonly UiRect _later;
    private readonly UiImage _fill;
    private readonly HudKeyPlate _laterKey;
    private readonly LocText _laterText;
    private readonly LaterButton _laterButton;
    private (HudBox Usual, int Stamp, HudBox Box) _clear;

    /// <summary>From the left edge, as far as it was ever written there: the card doesn't move as the seconds run out.</summary>
    private float _wordsTo = ColumnWidth;

    private (GameSettings.PromptScheme Scheme, int Glyphs, string Language, string First, string Second, string Third, string Later)? _keysFor;

    /// <param name="hud">Of the display.</param>
    /// <param name="rewards">One to three.</param>
    /// <param name="ranks">At which each can be bought; 0 for what the player can buy already.</param>
    /// <param name="tapped">Hears which one a finger has taken.</param>
    public RewardCard(UiRect hud, IReadOnlyList<WaveRewardKind> rewards, IReadOnlyList<int> ranks, Action<int> tapped)
    {
        var tile = Math.Max(62f, Finger);
        // Buttons for fingers are high: there the way out stands beside the title.
        var (beside, foot) = Finger > 0f ? (LaterWidth, 0f) : (0f, LineHeight);
        _height = HeadHeight + (tile + TileGap) * rewards.Count + foot + 8f;
        _panel = UiKit.Image("RewardCard", hud, new(0.5f), new(1f, 0f), new(-Beside, Lowest), new(Width, _height), new Color(0.016f, 0.019f, 0.022f, 0.82f), UiKit.White).Rect;
        MarkRoom.KeepOff(_panel, whole: true);
        _group = _panel.Object.Add<CanvasGroup>();
        UiKit.Image("Edge", _panel, Top, Top, Vector2.Zero, new(Width, 3f), UiKit.Accent.WithAlpha(0.8f), UiKit.White);
        Say("Title", "FREE REWARD", new(Inset, -8f), new(Width - 2f * Inset - beside, 32f), 27, UiKit.Accent);
        Say("Sub", "PICK ONE", new(Inset, -38f), new(Width - 2f * Inset - beside, 24f), 20, UiKit.Ink.WithAlpha(0.75f));
        _tiles = new Tile[rewards.Count];
        for (var i = 0; i < _tiles.Length; i++) _tiles[i] = new Tile(_panel, i, rewards[i], ranks[i], -HeadHeight - (tile + TileGap) * i, tile, tapped);
        _later = foot > 0f
            ? UiKit.Rect("Later", _panel, Bottom, Bottom, new(0f, 4f), new(Width - 2f * Inset, foot))
            : UiKit.Rect("Later", _panel, Vector2.One, Vector2.One, new(0f, -3f), new(beside, HeadHeight - 7f));
        _fill = UiKit.Image("Fill", _later, Vector2.Zero, Vector2.Zero, Vector2.Zero, new(0f, _later.SizeDelta.Y), UiKit.Accent.WithAlpha(0.32f), UiKit.White);
        _laterKey = new HudKeyPlate(_later, "Key", Left, Left, 28f, 18);
        _laterText = UiKit.Text("Label", _later, Left, Left, Vector2.Zero, new(300f, 30f), 20, TextAlign.Left, UiKit.Ink.WithAlpha(0.75f), bold: true);
        MenuSkin.OneLine(_laterText);
        _laterButton = Touchable<LaterButton>(_later);
        UiTheme.Apply(_panel, hud: true);
        Tick(halo: 0f, later: 0f);
    }

    /// <summary>Whoever is down reads there how long he has left.</summary>
    public static bool PlaceIsTaken => PlayerCombat.Local.Live() is { health.IsDowned: true };

    /// <summary>A finger lies on the line that sends it away.</summary>
    public bool LaterHeld => _laterButton.Held;

    /// <summary>The least that a finger finds, in units of the display; 0 where there is none.</summary>
    private static float Finger => Device.Profile.HasTouch ? MenuKit.FingerMm / 25.4f * Device.Profile.Dpi * HudScale.PerPixel : 0f;

    /// <param name="halo">0 to 1: how strongly it asks to be seen.</param>
    /// <param name="later">0 to 1: how far it is from being sent away.</param>
    public void Tick(float halo, float later)
    {
        ShowKeys();
        // The table of who has done what takes the same place while it is held open.
        _group.Alpha = PlaceIsTaken ? 0f : 1f - (_panel.Parent!.Transform.Find("Scoreboard")?.Object.Get<CanvasGroup>()?.Alpha ?? 0f);
        var gear = PlayerCombat.Local.Live()?.Object.Get<PlayerEquipment>();
        foreach (var tile in _tiles)
        {
            tile.Root.Scale = new Vector2(1f + Pulse * halo);
            if (gear is not null) tile.SayName(gear);
        }

        _fill.Rect.SizeDelta = _fill.Rect.SizeDelta with { X = later * _later.SizeDelta.X };
        // A narrow window or a large display leaves less room beside the crosshair. Fingers need the card as large as it is.
        var edge = _panel.Parent!.Width * 0.5f - Beside - HudEdges.ColumnLeft;
        var room = Finger > 0f ? edge - 12f : Math.Min(edge - 12f, Math.Max(edge - ColumnWidth, Legible * HudScale.PerPixel * Width));
        _panel.Scale = new Vector2(Math.Clamp(room / Width, 0.5f, 1f));
        // It keeps off the buttons of the hand that fires.
        var right = HudPlacement.Active && TouchLayout.LeftHanded;
        _panel.Pivot = right ? Vector2.Zero : Vector2.UnitX;
        // Some arrangements of the buttons bring the rounds down to where it begins.
        var (middle, size) = (0.5f * _panel.Parent.Size, _panel.Size * _panel.Scale);
        var corner = middle + new Vector2(right ? Beside : -Beside - size.X, Lowest);
        // In a small window it reaches below the map, where the next wave is announced. On a large display some languages reach as far as the card.
        _wordsTo = Math.Max(_wordsTo, WaveHud.StackRight);
        if (Finger == 0f && corner.X < HudEdges.ColumnLeft + _wordsTo) corner.Y = Math.Min(corner.Y, _panel.Parent.Height + WaveHud.StackBottomY - HudEdges.Top - size.Y);
        var usual = new HudBox(corner.X, corner.Y, corner.X + size.X, corner.Y + size.Y);
        if ((_clear.Usual, _clear.Stamp) != (usual, HudPlacement.Stamp)) _clear = (usual, HudPlacement.Stamp, HudPlacement.Free(usual));
        _panel.Position = new Vector2(right ? _clear.Box.x0 : _clear.Box.x1, _clear.Box.y0) - middle;
    }

    /// <summary>Where it begins, in units of the display from the left.</summary>
    public float From => 0.5f * _panel.Parent!.Width + _panel.Position.X - _panel.Pivot.X * Width * _panel.Scale.X;

    /// <param name="pixels">Of the window.</param>
    public bool Covers(Vector2 pixels) => _panel.Exists() && _group.Alpha > 0f && _panel.Contains(pixels);

    public void Destroy()
    {
        if (_panel.Exists()) _panel.Object.Destroy();
    }

    private void Say(string name, string words, Vector2 at, Vector2 size, int font, Color ink)
    {
        var text = UiKit.Text(name, _panel, TopLeft, TopLeft, at, size, font, TextAlign.Left, ink, bold: true);
        text.Text = words;
        MenuSkin.OneLine(text);
    }

    /// <summary>Written anew when the player takes up another device, or puts something on another key.</summary>
    private void ShowKeys()
    {
        var now = (GameSettings.Prompts, ControllerSettings.GlyphVersion, Loc.Lang, Key("Reward1"), Key("Reward2"), Key("Reward3"), Key("RewardLater"));
        if (_keysFor == now) return;
        _keysFor = now;
        var (touch, pad) = (now.Prompts == GameSettings.PromptScheme.Touch, now.Prompts == GameSettings.PromptScheme.Gamepad);
        var widest = 0f;
        foreach (var tile in _tiles) widest = Math.Max(widest, tile.ShowKey(touch, pad));
        foreach (var tile in _tiles) tile.Arrange(widest);
        // A pad has no button left for it: the card goes by itself.
        _later.Object.SetActive(!pad);
        _panel.SizeDelta = new Vector2(Width, pad && Finger == 0f ? _height - LineHeight : _height);
        var key = _laterKey.Set(touch ? null : Key("RewardLater"), pad: false);
        _laterText.Text = "HOLD: NOT NOW";
        var from = key > 0f ? key + 10f : 8f;
        _laterText.Rect.Place(Left, Left, new(from, 0f), new(_later.SizeDelta.X - from - 6f, 30f));

        static string Key(string action) => GameSettings.KeyText(action, "");
    }

    private static T Touchable<T>(UiRect on) where T : Component, new()
    {
        var target = on.Object.GetOrAdd<UiImage>();
        if (target.Color.A == 0f || target.Sprite is null) target.Color = Color.White.WithAlpha(0.05f);
        target.IsTarget = true;
        return on.Object.Add<T>();
    }

    /// <summary>Not a control of the menus: keys and pads go on playing.</summary>
    private sealed class TapTile : Component, IPointerDown, IPointerClick
    {
        /// <summary>Seconds after which a finger that rests there was no tap.</summary>
        private const double Longest = 1;

        private double _since;

        public Action? Tapped;

        public void PointerDown(PointerEvent pointer) => _since = TouchControls.Covers(pointer.Position) ? double.NegativeInfinity : Clock.RealTime;

        public void PointerClick(PointerEvent pointer)
        {
            if (Clock.RealTime - _since <= Longest && Vector2.Distance(pointer.Position, pointer.PressPosition) < TouchTapRules.DragThreshold(pointer.Device, Device.Profile.Dpi)) Tapped?.Invoke();
        }
    }

    private sealed class LaterButton : Component, IPointerDown, IPointerUp, IPointerExit
    {
        public bool Held { get; private set; }

        public void PointerDown(PointerEvent pointer) => Held = !TouchControls.Covers(pointer.Position);

        public void PointerUp(PointerEvent pointer) => Held = false;

        public void PointerExit(PointerEvent pointer) => Held = false;

        /// <summary>The player has taken up a pad: whatever is switched off doesn't hear of the finger that lifts.</summary>
        protected override void OnDisabled() => Held = false;
    }

    private sealed class Tile
    {
        public readonly UiRect Root;
        private readonly WaveRewardKind _kind;
        private readonly string _action;
        private readonly HudKeyPlate _shift, _key;
        private readonly UiImage _icon;
        private readonly LocText _name;
        private readonly LocText? _rank;
        private readonly float _height;
        private float _shiftWidth, _keyWidth;
        private int _count;

        public Tile(UiRect panel, int index, WaveRewardKind kind, int rank, float y, float height, Action<int> tapped)
        {
            (_kind, _action, _height) = (kind, "Reward" + Numbers.Of(index + 1), height);
            var width = Width - 2f * Inset;
            Root = UiKit.Image("Choice" + Numbers.Of(index), panel, Top, Top, new(0f, y), new(width, height), Color.White.WithAlpha(0.08f), UiKit.White).Rect;
            Touchable<TapTile>(Root).Tapped = () => tapped(index);
            _shift = new HudKeyPlate(Root, "Shift", Left, Left, KeyHeight, 20);
            _key = new HudKeyPlate(Root, "Key", Left, Left, KeyHeight, 21);
            _icon = UiKit.Image("Icon", Root, Left, Left, Vector2.Zero, new(44f), UiKit.Ink, HudIcons.Get(WaveRewards.Icon(kind)));
            _icon.KeepAspect = true;
            _name = UiKit.Text("Name", Root, Left, Left, Vector2.Zero, new(100f, 34f), 25, TextAlign.Left, UiKit.Ink, bold: true);
            if (rank < 1) return;
            _rank = UiKit.Text("Rank", Root, Right, Right, new(-10f, 0f), new(110f, 28f), 18, TextAlign.Right, UiKit.Accent, bold: true);
            _rank.Text = $"RANK {rank}";
        }

        /// <summary>He may throw or buy some while the card stands.</summary>
        public void SayName(PlayerEquipment gear)
        {
            if (gear.CountOf(_kind) is var count && count == _count) return;
            _name.Text = WaveRewards.Name(_kind, _count = count).ToUpperInvariant();
        }

        /// <returns>What its keys take.</returns>
        public float ShowKey(bool touch, bool pad)
        {
            var text = touch ? null : HudKeyPlate.Strip(GameSettings.KeyText(_action, ""));
            var cut = pad && text is not null ? text.IndexOf('+') : -1;
            _shiftWidth = _shift.Set(cut > 0 ? $"[{text![..cut]}]" : null, pad);
            _keyWidth = _key.Set(text is null ? null : $"[{text[(cut + 1)..]}]", pad);
            return _keyWidth + (_shiftWidth > 0f ? _shiftWidth + KeyGap : 0f);
        }

        public void Arrange(float keys)
        {
            _shift.Position = new Vector2(10f, 0f);
            _key.Position = new Vector2(10f + keys - _keyWidth, 0f);
            var x = 10f + (keys > 0f ? keys + 12f : 0f);
            _icon.Rect.Position = new Vector2(x, 0f);
            x += 44f + 12f;
            var right = 12f + (_rank.Live() is { } rank ? Math.Min(110f, rank.PreferredWidth) + 8f : 0f);
            _name.Rect.Place(Left, Left, new(x, 0f), new(Root.SizeDelta.X - x - right, Math.Min(_height, 34f)));
            MenuSkin.OneLine(_name, 0.55f);
        }
    }
}
