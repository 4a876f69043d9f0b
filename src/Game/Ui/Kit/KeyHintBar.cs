namespace Quellor;

/// <summary>
/// The row of hints at the lower edge of a screen, the last one rightmost. With a keyboard or a pad it shows keys; for fingers, hints that
/// do something become buttons and the rest goes.
/// </summary>
public sealed class KeyHintBar : Component
{
    /// <param name="pad">In the words of an Xbox pad.</param>
    /// <param name="action">What a click does; none for mere information.</param>
    /// <param name="key">Does the same, if given, as does <paramref name="button"/> of a pad.</param>
    public readonly record struct Hint(string label, string kb, string pad, Action? action = null, string key = "", string button = "");

    private const float Gap = 22f;

    /// <summary>Those that stand there, from the right.</summary>
    private readonly List<(Hint Hint, UiRect Rect)> _built = [];
    private Hint[] _hints = [];
    private int _fontSize;
    private (MenuDevice Device, int Glyphs, string Language, object Letters) _shown;

    /// <summary>What the hints do stands on the screen as buttons already, which is enough for fingers.</summary>
    public bool KeysOnly { get; set; }

    public static Hint Back(Action action) => new("BACK", "ESC", "B", action);

    public static Hint Select => new("SELECT", "ENTER", "A");

    public static KeyHintBar Create(UiRect parent, Vector2 anchor, Vector2 pos, int fontSize)
    {
        var rect = UiKit.Rect("Hints", parent, anchor, new Vector2(1f, 0f), pos, new Vector2(10f, fontSize + 30f));
        return rect.Object.Add<KeyHintBar>(bar => bar._fontSize = fontSize);
    }

    /// <summary>The one that leads back, if it is there.</summary>
    public SceneObject? WayBack => _built.Find(static one => LeadsBack(one.Hint)).Rect.Live()?.Object;

    /// <summary>What was there before stays, counted from the right: it may just be clicked.</summary>
    public void Set(params Hint[] hints)
    {
        if (_hints.AsSpan().SequenceEqual(hints)) return;
        _hints = hints;
        Refresh();
    }

    /// <summary>Does what a hint promises for the key that was just pressed. Returns whether there was one.</summary>
    public bool Press()
    {
        foreach (var hint in _hints)
        {
            if (!(hint.key.Length > 0 && Keyboard.Pressed(hint.key)) && !(hint.button.Length > 0 && Gamepad.Pressed(hint.button))) continue;
            hint.action?.Invoke();
            return true;
        }

        return false;
    }

    /// <summary>Not under a finger or a click: the first one after another device means the hint on which it has landed.</summary>
    protected override void OnUpdate()
    {
        if (_shown != Now() && TouchScreen.Fingers.Count == 0 && !Mouse.Held("leftButton")) Refresh();
    }

    private static (MenuDevice, int, string, object) Now()
    {
        _ = ControllerSettings.Family;
        return (MenuInput.Last, ControllerSettings.GlyphVersion, Loc.Lang, Device.Profile.KeyLetters);
    }

    private static bool LeadsBack(in Hint hint) => hint is { kb: "ESC", action: not null };

    private void Refresh()
    {
        var now = Now();
        if (_shown != now) Remove(from: 0);
        _shown = now;
        var (x, count) = (0f, 0);
        for (var i = _hints.Length - 1; i >= 0; i--)
        {
            if (_shown.Device == MenuDevice.Touch && (KeysOnly || _hints[i].action is null)) continue;
            if (count == _built.Count || _built[count].Hint != _hints[i])
            {
                Remove(count);
                _built.Add((_hints[i], Build(_hints[i], -x)));
            }

            x += _built[count++].Rect.Width + Gap;
        }

        Remove(count);
    }

    private void Remove(int from)
    {
        for (var i = from; i < _built.Count; i++) _built[i].Rect.Object.DestroyNow();
        _built.RemoveRange(from, _built.Count - from);
    }

    private UiRect Build(Hint hint, float x)
    {
        var bar = Object.Get<UiRect>()!;
        if (_shown.Device == MenuDevice.Touch)
            return MenuKit.Button(bar, $"Hint_{hint.label}", hint.label, new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(x, 0f), 0f, false, hint.action).Object.Get<UiRect>()!;
        var height = _fontSize + 30f;
        var root = UiKit.Image($"Hint_{hint.label}", bar, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(x, 0f), new Vector2(100f, height), Color.Clear);
        var key = Called(_shown.Device == MenuDevice.Gamepad ? ControllerSettings.Pad(hint.pad) : hint.kb);
        var keyWidth = _shown.Device == MenuDevice.Gamepad && PadGlyph.IsFace(key) ? BuildFace(root.Rect, key) : BuildCap(root.Rect, key);
        var label = UiKit.Text("Label", root.Rect, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(keyWidth + 12f, 0f), new Vector2(10f, height), _fontSize, TextAlign.Left, UiKit.Ink, bold: true);
        label.Text = hint.label;
        label.Rect.SizeDelta = new Vector2(label.PreferredWidth + 1f, height);
        root.Rect.SizeDelta = new Vector2(keyWidth + 12f + label.PreferredWidth, height);
        if (hint.action is not { } action) return root.Rect;
        root.IsTarget = true;
        root.Object.Add<ClickArea>(area => (area.clicked, area.leadsBack) = (action, LeadsBack(hint)));
        return root.Rect;
    }

    /// <summary>"Q / E" as the player's keys are called, or "LB / RB".</summary>
    private string Called(string keys) => string.Join(" / ", keys.Split(" / ").Select(key =>
        _shown.Device == MenuDevice.KeyboardMouse && key is [>= 'A' and <= 'Z'] ? GameSettings.KeyLabel($"key/{char.ToLowerInvariant(key[0])}") : Loc.Key(key)));

    private float BuildCap(UiRect root, string key)
    {
        var (text, plate) = MenuKit.KeyCap(root, key, _fontSize - 2);
        var width = Math.Max(_fontSize + 14f, text.PreferredWidth + 20f);
        plate.Rect.SizeDelta = new Vector2(width, _fontSize + 12f);
        return width;
    }

    private float BuildFace(UiRect root, string key)
    {
        var face = new HudKeyPlate(root, "Key", new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), _fontSize + 16f, _fontSize);
        return face.Set($"[{key}]", pad: true);
    }

    /// <summary>Can be clicked but never chosen, so it takes no focus away.</summary>
    private sealed class ClickArea : Component, IPointerDown, IPointerClick
    {
        public Action? clicked;
        public bool leadsBack;
        private bool _meant;

        public void PointerDown(PointerEvent pointer) => _meant = MenuScreen.Top is not { } top || (leadsBack ? top.BackReady : top.Ready);

        public void PointerClick(PointerEvent pointer)
        {
            if (_meant) clicked?.Invoke();
        }
    }
}
