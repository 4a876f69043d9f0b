namespace Quellor;

/// <summary>What a thumb shows on the glass.</summary>
public enum CoachGesture : byte { None, Walk, Look }

/// <summary>What the coach wants to be seen. Boxes count from the middle of the display.</summary>
/// <param name="word">Nothing for no chip; empty for a frame alone.</param>
/// <param name="key">In square brackets.</param>
/// <param name="hold">The key is to be held.</param>
/// <param name="frame">A piece of the display to look at.</param>
/// <param name="halo">How strongly its frame glows, 0 to 1; at 0 it has none and is only pointed at.</param>
/// <param name="above">The word stands above the frame: beside it, it would lie on the crosshair.</param>
/// <param name="gesture">Shown in the frame.</param>
public readonly record struct CoachView(string? word, string? key, bool pad, bool hold, HudBox? frame, float halo, bool above = false, CoachGesture gesture = CoachGesture.None);

/// <summary>
/// A small dark plate below the middle of the screen: a key, a ring that fills where the key is to be held, and a word. It moves beside
/// what it speaks of, turns green when the player has done it, and goes.
/// </summary>
public sealed class CoachChip
{
    private const float FadeRate = 6f, DoneHold = 0.35f, DoneFade = 0.25f;
    private const float HoldTurn = 1.1f, HoldFill = 0.9f;
    private const float FrameGap = 7f, FrameWidth = 3f, Away = 48f;

    /// <summary>Kept free around the crosshair.</summary>
    private const float Aim = 60f;

    /// <summary>Of the thumb: seconds from one showing to the next and how long each lasts, then its size and how far it goes.</summary>
    private const float GestureEvery = 4f, GestureFor = 2.4f, ThumbSize = 96f, WalkReach = 52f, LookReach = 150f, ThumbAlpha = 0.6f;

    private static readonly Vector2 Middle = new(0.5f), Side = new(0f, 0.5f);
    private static readonly Color Plate = new(0.016f, 0.019f, 0.022f, 0.84f), Green = new(0.46f, 0.9f, 0.5f);

    private readonly UiImage[] _frame = new UiImage[4];
    private UiRect? _layer;
    private UiRect _hud = null!, _chip = null!;
    private CanvasGroup _group = null!, _chipGroup = null!;
    private UiImage _ring = null!, _fill = null!, _pointer = null!, _thumb = null!;
    private HudKeyPlate _key = null!;
    private UiText _text = null!;
    private CoachView _shown;
    private string _language = "";
    private float _doneFor = -1f;
    private float _height;

    /// <summary>What was done is still on its way out.</summary>
    public bool Finishing => _doneFor >= 0f;

    private static Sprite Round => RadarBaker.Make("CoachRing", 64, static (u, v) => MathF.Sqrt(u * u + v * v) is > 0.66f and <= 0.94f);

    public string ShownWord => _shown.word ?? "";

    public void Build(UiRect hud)
    {
        if (_layer.Exists() && _hud == hud) return;
        Destroy();
        _hud = hud;
        var font = HudScale.Font(26);
        _height = 1.75f * font;
        _layer = UiKit.Stretch("TutorialCoach", hud);
        _group = Quiet(_layer);
        for (var i = 0; i < _frame.Length; i++)
        {
            _frame[i] = UiKit.Image("Frame" + Numbers.Of(i), _layer, Middle, Middle, Vector2.Zero, Vector2.One, UiKit.Accent, UiKit.White);
            _frame[i].Enabled = false;
        }

        _thumb = UiKit.Image("Thumb", _layer, Middle, Middle, Vector2.Zero, new(ThumbSize), Color.Clear, TouchSprites.SoftCircle);
        _chip = UiKit.Rect("Chip", _layer, Middle, Middle, Vector2.Zero, new(200f, _height));
        _chipGroup = Quiet(_chip);
        var plate = UiKit.Stretch("Plate", _chip).Object.Add<UiImage>();
        (plate.Sprite, plate.Color, plate.IsTarget) = (UiKit.White, Plate, false);
        _key = new HudKeyPlate(_chip, "Key", Side, Side, 0.72f * _height, Maths.RoundToInt(0.72f * font));
        _ring = UiKit.Image("HoldRing", _chip, Side, Middle, Vector2.Zero, new(0.62f * _height), UiKit.Accent.WithAlpha(0.35f), Round);
        _fill = UiKit.Image("HoldFill", _ring.Rect, Middle, Middle, Vector2.Zero, new(0.62f * _height), UiKit.Accent, Round);
        _fill.Mode = UiImageMode.FilledRound;
        _text = UiKit.Text("Word", _chip, Side, Side, Vector2.Zero, new(400f, _height), font, TextAlign.Left, UiKit.Accent, bold: true);
        _pointer = UiKit.Image("Pointer", _layer, Middle, Middle, Vector2.Zero, new(22f), UiKit.Accent, RadarBaker.Arrow);
        _pointer.Enabled = false;
        UiTheme.Apply(_layer, hud: true);
    }

    /// <param name="visible">False while something else has the player's eyes.</param>
    /// <param name="now">Stands still while it is not visible.</param>
    public void Tick(in CoachView view, bool visible, float delta, float now)
    {
        if (!_layer.Exists()) return;
        _group.Alpha = Maths.MoveTowards(_group.Alpha, visible ? 1f : 0f, FadeRate * delta);
        if (!visible) return;
        if (Finishing) Finish(delta);
        else if ((view.word, view.key, view.hold) != (_shown.word, _shown.key, _shown.hold) || _language != Loc.Lang) Show(view);
        else _shown = view;

        if (!Finishing) _chipGroup.Alpha = Maths.MoveTowards(_chipGroup.Alpha, ShownWord.Length > 0 ? 1f : 0f, FadeRate * delta);
        _fill.Fill = Maths.Clamp01(now % HoldTurn / HoldFill);
        Place();
        Gesture(now);
    }

    /// <summary>The player has done what it asks for.</summary>
    public void Done()
    {
        if (!_layer.Exists() || _shown.word is null || Finishing) return;
        if (_group.Alpha < 0.5f || (_chipGroup.Alpha < 0.2f && ShownWord.Length > 0))
        {
            Clear();
            return;
        }

        _doneFor = 0f;
        _text.Color = _pointer.Color = Green;
        AudioPlayer.Cue2D("UI/ready__on", Sfx.Beep, 0.45f, 1.25f);
    }

    /// <summary>Gone at once.</summary>
    public void Clear()
    {
        (_shown, _doneFor) = (default, -1f);
        if (!_layer.Exists()) return;
        _chipGroup.Alpha = 0f;
        Place();
    }

    public void Destroy()
    {
        if (_layer.Exists()) _layer.Object.Destroy();
        (_layer, _shown, _doneFor) = (null, default, -1f);
    }

    private void Finish(float delta)
    {
        _doneFor += delta;
        _chipGroup.Alpha = ShownWord.Length == 0 ? 0f : Maths.Clamp01(1f - (_doneFor - DoneHold) / DoneFade);
        if (_doneFor >= DoneHold + DoneFade) Clear();
    }

    private void Show(in CoachView view)
    {
        if (view.word != _shown.word) _chipGroup.Alpha = 0f;
        (_shown, _language) = (view, Loc.Lang);
        if (ShownWord.Length == 0) return;
        _text.Color = _pointer.Color = UiKit.Accent;
        _text.Text = view.word!;
        var (x, gap) = (_height / 3.5f, _height / 6f);
        _key.Position = new Vector2(x, 0f);
        if (_key.Set(view.key, view.pad) is > 0f and var width) x += width + gap;
        if (_ring.Object.ActiveSelf != view.hold) _ring.Object.SetActive(view.hold);
        if (view.hold)
        {
            _ring.Rect.Position = new Vector2(x + 0.31f * _height, 0f);
            x += 0.62f * _height + gap;
        }

        _text.Rect.Position = new Vector2(x, 0f);
        _chip.SizeDelta = new Vector2(Math.Max(1.6f * _height, x + _text.PreferredWidth + _height / 3.5f), _height);
    }

    /// <summary>Above what it points at in the lower corners, otherwise beside it, on the side of the middle unless the crosshair is there; without either below the crosshair, and below the line that says what the use key does.</summary>
    private void Place()
    {
        var (box, size) = (Finishing && _doneFor > DoneHold ? null : _shown.frame, _chip.SizeDelta);
        foreach (var edge in _frame) edge.Enabled = box is not null && _shown.halo > 0f;
        _pointer.Enabled = box is not null && _chipGroup.Alpha > 0.01f;
        if (box is not { } at)
        {
            if (!Finishing) PlaceChip(new Vector2(0f, Math.Min(-0.17f * _hud.Size.Y, -0.5f * size.Y - (PlayerHud.Local.Live()?.PromptFoot ?? 0f))));
            return;
        }

        var (x0, y0, x1, y1) = (at.x0 - FrameGap, at.y0 - FrameGap, at.x1 + FrameGap, at.y1 + FrameGap);
        Edge(0, (x0 + x1) * 0.5f, y1, x1 - x0 + FrameWidth, FrameWidth);
        Edge(1, (x0 + x1) * 0.5f, y0, x1 - x0 + FrameWidth, FrameWidth);
        Edge(2, x0, (y0 + y1) * 0.5f, FrameWidth, y1 - y0);
        Edge(3, x1, (y0 + y1) * 0.5f, FrameWidth, y1 - y0);
        if (at.Cy < -0.3f * _hud.Size.Y || _shown.above)
        {
            PlaceChip(new Vector2(Math.Max(at.Cx, size.X * 0.5f - _hud.Size.X * 0.5f + Away), Math.Min(y1 + Away + size.Y * 0.5f, 0.5f * _hud.Size.Y - size.Y)));
            (_pointer.Rect.Position, _pointer.Rect.Rotation) = (new Vector2(at.Cx, y1 + Away * 0.5f), 180f);
            return;
        }

        var way = at.Cx > 0f ? -1f : 1f;
        var reach = Math.Min(Math.Abs(x0), Math.Abs(x1)) - Away - size.X;
        if (reach < Aim && Math.Abs(at.Cy) < Aim + 0.5f * size.Y) way = -way;
        var side = way > 0f ? x1 : x0;
        PlaceChip(new Vector2(side + way * (Away + size.X * 0.5f), at.Cy));
        _pointer.Rect.Position = new Vector2(side + way * Away * 0.5f, at.Cy);
        _pointer.Rect.Rotation = way > 0f ? 90f : -90f;
    }

    /// <summary>Round where the stick will be, or from side to side where one looks around.</summary>
    private void Gesture(float now)
    {
        var since = now % GestureEvery;
        var shows = _shown is { gesture: not CoachGesture.None, frame: not null } && !Finishing && since < GestureFor;
        _thumb.Color = Color.White.WithAlpha(shows ? ThumbAlpha * MathF.Sin(MathF.PI * since / GestureFor) : 0f);
        if (!shows) return;
        var way = _shown.gesture == CoachGesture.Walk ? WalkReach * new Vector2(MathF.Cos(3.6f * now), MathF.Sin(3.6f * now)) : new Vector2(LookReach * MathF.Sin(2.8f * now), 0f);
        _thumb.Rect.Position = new Vector2(_shown.frame!.Value.Cx, _shown.frame.Value.Cy) + way;
    }

    /// <param name="at">Where it belongs; a button there sends it aside.</param>
    private void PlaceChip(Vector2 at)
    {
        var (middle, half) = (0.5f * _hud.Size, 0.5f * _chip.SizeDelta);
        var (low, high) = (middle + at - half, middle + at + half);
        var free = HudPlacement.BesideButtons(new HudBox(low.X, low.Y, high.X, high.Y));
        _chip.Position = new Vector2(free.Cx, free.Cy) - middle;
    }

    private void Edge(int number, float x, float y, float width, float height)
    {
        (_frame[number].Rect.Position, _frame[number].Rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        _frame[number].Color = (Finishing ? Green : UiKit.Accent).WithAlpha(0.3f + 0.7f * _shown.halo);
    }

    private static CanvasGroup Quiet(UiRect rect)
    {
        var group = rect.Object.Add<CanvasGroup>();
        (group.Alpha, group.BlocksPointer, group.Interactable) = (0f, false, false);
        return group;
    }
}
