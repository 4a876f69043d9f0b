/*
 * Builds the wave panel's texts and images, and arranges them again whenever what they show has
 * changed. Build runs from OnLateUpdate while there is no panel. Follow then stores a new snapshot
 * in _shown and calls Relayout, which fills the texts, shows or hides the elements and stacks the
 * rows that apply. PlaceTail sets the row of the last few enemies and SayHow the hint about the
 * key, both on behalf of Relayout. The height and width it ends with go to _backHeight and
 * _widest, from which StackBottomY and StackRight tell where the panel ends.
 */
namespace Quellor;

// What stands where. Rows follow one another, so the panel is as high as what it has to say.
public sealed partial class WaveHud
{
    /// <summary>How far the darkness reaches beyond the rows before it is gone.</summary>
    private static readonly Vector2 Fade = new(110f, 64f);

    /// <summary>Less than the figures, and legible before any ground.</summary>
    private static readonly Color Quiet = UiKit.Ink.WithAlpha(0.95f);

    /// <summary>
    /// Most texts start at position zero, since Relayout moves them afterwards. Everything hangs
    /// under _panel but the centre number, which sits on hud.Root and therefore needs its own
    /// Destroy in OnDestroyed.
    /// </summary>
    private void Build(PlayerHud hud)
    {
        _panel = UiKit.Rect("WavePanel", hud.Column, TopLeft, TopLeft, new(PanelX, PanelY), new(200f, 160f));
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _backing = UiKit.Image("Backing", _panel, TopLeft, TopLeft, new Vector2(-BackPadX - Fade.X, BackPadTop + Fade.Y), Vector2.Zero, Color.Black.WithAlpha(0.38f), HudArt.Shade);
        _edge = UiKit.Image("Edge", _panel, TopLeft, TopLeft, new(-BackPadX, BackPadTop), new(3f, 90f), UiKit.Accent.WithAlpha(0.9f), UiKit.White);

        _waveText = Text("Wave", 34, UiKit.Ink, 200f);
        _countText = Text("Count", 30, UiKit.Ink, 120f);
        _subText = Text("Sub", 20, Quiet, 200f);
        _readyText = Text("Ready", 24, Quiet, 200f);
        _hintText = UiKit.Text("Hint", _panel, TopLeft, TopLeft, Vector2.Zero, new(240f, 22f), HudScale.PhoneClass ? 22 : 17, TextAlign.TopLeft, Quiet, bold: true);
        _hintKey = new HudKeyPlate(_panel, "HintKey", TopLeft, TopLeft, 24f, 14);
        _goalText = Text("Goal", 20, UiKit.Accent, 320f);
        _tailText = Text("Tail", 20, UiKit.Accent, 200f);
        _pip = UiKit.Image("Pip", _panel, TopLeft, new(0f, 0.5f), Vector2.Zero, new(24f), UiKit.Danger, HudIcons.Get(HudIcons.KillerSoldier));
        for (var i = 0; i < TailCount; i++)
            _tailPips[i] = UiKit.Image("TailPip" + Numbers.Of(i), _panel, TopLeft, new(0.5f), Vector2.Zero, new(12f), UiKit.Danger, RadarBaker.Disc);
        _readyBox = UiKit.Image("ReadyBox", _panel, TopLeft, TopLeft, Vector2.Zero, new(22f), Color.Clear, UiKit.White);
        MenuSkin.Outline(_readyBox.Rect, Quiet, 2.5f);
        _readyFill = UiKit.Image("Fill", _readyBox.Rect, new(0.5f), new(0.5f), Vector2.Zero, new(12f), UiKit.Ok, UiKit.White);
        _centreText = UiKit.Text("CentreCountdown", hud.Root, new(0.5f), new(0.5f), Vector2.Zero, new(120f, 70f), 42, TextAlign.Center, UiKit.Ink, bold: true);
        Show(_centreText, false);

        UiText Text(string name, int size, Color colour, float width) =>
            UiKit.Text(name, _panel, TopLeft, TopLeft, Vector2.Zero, new(width, size + 8f), size, TextAlign.TopLeft, colour, bold: true);
    }

    private static void Show(UiGraphic graphic, bool visible)
    {
        if (graphic.Object.ActiveSelf != visible) graphic.Object.SetActive(visible);
    }

    /// <summary>
    /// y starts at 0 and falls by the height of each row, so a row must subtract what it takes or
    /// the next one lands on it. An active wave with 12 enemies goes 0, -40, -78, which gives a
    /// height of 8 + 78 + 4 = 90. A break with countdown, hint and goal ends at -170 and gives 182.
    /// </summary>
    private void Relayout()
    {
        var (phase, wave, count, seconds, ready, humans, voted, key, _, _) = _shown;
        var pause = phase == WavePhase.Intermission;
        var active = phase == WavePhase.Active;
        var counting = pause && seconds >= 0;
        // An active wave with a count of 0 has no tail: it keeps the plain row and reads 0.
        var tail = active && count is >= 1 and <= TailCount;
        _waveText.Text = "WAVE " + Numbers.Of(wave);
        // Seconds is -1 when nothing counts down. The clamp keeps that out of the text, which is
        // hidden then.
        _countText.Text = Numbers.Of(active ? count : Math.Max(0, seconds));
        _countText.Color = tail || (counting && seconds <= CentreSeconds) ? UiKit.Accent : UiKit.Ink;
        _subText.Text = pause ? "NEXT IN" : "CLEAR";
        _subText.Color = pause ? Quiet : UiKit.Ok;
        _readyText.Text = humans < 2 ? "READY" : $"READY {ready}/{humans}";
        _readyText.Color = voted ? UiKit.Ok : Quiet;
        // SayHow has to run before the rows are placed: it sets the plate whose Width is read
        // next, and the hint's text, whose length decides further down whether the hint takes a
        // row.
        var keyWidth = SayHow(voted) + (_hintKey.Width > 0f ? 7f : 0f);
        // Must precede PlaceTail, which copies this colour to the lit pips.
        _pip.Color = GameSettings.EnemySign(UiKit.Danger);
        Show(_pip, active && !tail);
        Show(_countText, active || counting);
        Show(_subText, counting || phase == WavePhase.WaveComplete);
        Show(_readyText, pause);
        Show(_readyBox, pause);
        Show(_readyFill, voted);
        Show(_hintText, pause && key is not null);
        Show(_goalText, counting && _goalKey >= 0);
        Show(_tailText, tail);
        foreach (var pip in _tailPips) Show(pip, tail);

        var y = 0f;
        var widest = 0f;
        if (tail)
        {
            // PlaceTail takes no y and works from the panel's top, so the tail has to be the first
            // row.
            widest = PlaceTail(count);
            y -= 38f;
        }

        _waveText.Rect.Position = new Vector2(0f, y);
        widest = Math.Max(widest, _waveText.PreferredWidth + 12f);
        y -= 40f;
        if (active && !tail)
        {
            _pip.Rect.Position = new Vector2(0f, y - 16f);
            _countText.Rect.Position = new Vector2(32f, y + 2f);
            y -= 38f;
        }
        else if (pause)
        {
            if (counting)
            {
                _subText.Rect.Position = new Vector2(0f, y - 6f);
                _countText.Rect.Position = new Vector2(_subText.PreferredWidth + 10f, y + 2f);
                widest = Math.Max(widest, _subText.PreferredWidth + 10f + _countText.PreferredWidth);
                y -= 38f;
            }

            _readyBox.Rect.Position = new Vector2(0f, y - 4f);
            _readyText.Rect.Position = new Vector2(32f, y - 1f);
            y -= 34f;
            // The text is empty for a touch player who has voted; the next row then moves up.
            if (_hintText.Text.Length > 0)
            {
                _hintKey.Position = new Vector2(0f, y - 1f);
                _hintText.Rect.Position = new Vector2(keyWidth, y - 2f);
                widest = Math.Max(widest, keyWidth + _hintText.PreferredWidth + 6f);
                y -= 28f;
            }

            if (counting && _goalKey >= 0)
            {
                _goalText.Rect.Position = new Vector2(0f, y - 2f);
                widest = Math.Max(widest, _goalText.PreferredWidth + 6f);
                y -= 30f;
            }
        }
        else if (phase == WavePhase.WaveComplete)
        {
            _subText.Rect.Position = new Vector2(0f, y - 2f);
            y -= 30f;
        }

        (_backHeight, _widest) = (BackPadTop - y + 4f, widest);
        _edge.Rect.SizeDelta = new Vector2(3f, _backHeight);
        // The backing begins Fade further up and left than the padding, so it needs Fade twice to
        // reach as far on the other two sides. A widest row of 100 gives 100 + 20 + 220 = 340.
        _backing.Rect.SizeDelta = new Vector2(widest + 2f * BackPadX, _backHeight) + 2f * Fade;
    }

    /// <summary>The last few have a pip each. Returns the row's width.</summary>
    private float PlaceTail(int count)
    {
        _countText.Rect.Position = new Vector2(0f, 2f);
        _tailText.Text = count == 1 ? "ENEMY LEFT" : "ENEMIES LEFT";
        var x = _countText.PreferredWidth + 8f;
        _tailText.Rect.Position = new Vector2(x, -6f);
        x += _tailText.PreferredWidth + 12f;
        for (var i = 0; i < TailCount; i++)
        {
            _tailPips[i].Rect.Position = new Vector2(x + 18f * i, -17f);
            // With 2 enemies left, pips 0 and 1 are lit while 2 and 3 stay as faint places.
            _tailPips[i].Color = i < count ? _pip.Color : Color.White.WithAlpha(0.18f);
        }

        return x + 18f * TailCount;
    }

    /// <summary>Which key votes. Returns the width of its plate.</summary>
    private float SayHow(bool voted)
    {
        var scheme = GameSettings.Prompts;
        var touch = scheme == GameSettings.PromptScheme.Touch;
        var pad = scheme == GameSettings.PromptScheme.Gamepad;
        _hintText.Text = touch ? voted ? "" : "TAP READY" : voted ? "TO CANCEL" : "TO READY";
        // Relayout has no Show call for the plate, so for touch and outside a break it is given no
        // key instead.
        return _hintKey.Set(touch || _shown.phase != WavePhase.Intermission ? null : _shown.key, pad);
    }
}
