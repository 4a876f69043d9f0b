/*
 * Shows short callouts as a stack of rows at the upper right, built once in the constructor and
 * reused from then on. Push takes a free row, or the oldest when none is free, moves the others
 * one step down and lets Row.Show fill it. Tick has to keep running: it places the feed, ages and
 * moves the rows through Row.Step, and writes the static Reach, from which other code can read how
 * far down the lines stand. A row's Age carries its state: below 0 it is free, otherwise it is on
 * display.
 */
namespace Quellor;

/// <summary>What a line of the feed is about.</summary>
public enum CalloutStyle : byte { Notable, Boss, Medal, Alert, Objective }

/// <summary>Short news at the upper right: the newest on top, each for three seconds.</summary>
public sealed class KillFeed
{
    /// <summary>Where a banner comes close, only the newest have room.</summary>
    private const int Rows = 4, RowsWhenNarrow = 2;

    /// <summary>Between the words of a banner and the widest line.</summary>
    private const float BannerGap = 24f;

    private const float RowHeight = 40f, RowStep = 46f, Width = 420f, Right = -56f, Top = -40f;
    private const float Seconds = 3.2f, SlidesFor = 0.22f, SlidesFrom = 40f, FadesIn = 0.15f, FadesOut = 0.4f;
    /// <summary>Half of what a boss's bar takes at the top.</summary>
    private const float BossRoom = 300f;

    private const float SinkRate = 400f, SettleRate = 1.06f;

    private static readonly Color BossColor = new(1f, 0.55f, 0.15f), MedalColor = new(1f, 0.84f, 0.35f);

    private readonly Row[] _rows = new Row[Rows];
    private readonly UiRect _hud, _root;

    /// <summary>From the right edge of the display, which a very wide screen may have further in.</summary>
    private static float Side => Right - HudEdges.Right;

    /// <summary>How far down its lines stand, or 0.</summary>
    public static float Reach { get; private set; }

    public KillFeed(UiRect hud)
    {
        _hud = hud;
        var corner = Vector2.One;
        _root = UiKit.Rect("KillFeed", hud, corner, corner, new(Right, Top), new(Width, 200f));
        for (var i = 0; i < Rows; i++) _rows[i] = new Row(_root, i);
    }

    /// <param name="outdated">Whether it has become untrue while something lay over it. Then nobody reads it.</param>
    public void Push(string title, string sub, CalloutStyle style, Func<bool>? outdated = null)
    {
        if (title.Length == 0) return;
        var chosen = _rows[0];
        // A free row wins over a busy one, and among busy rows the oldest is taken. The chosen row
        // is moved down with the rest, but Show puts its Place back to 0.
        foreach (var row in _rows)
        {
            if (row.Age < 0f ? chosen.Age >= 0f : chosen.Age >= 0f && row.Age > chosen.Age) chosen = row;
            row.Place -= RowStep;
        }

        var (color, size, grows) = style switch
        {
            CalloutStyle.Boss => (BossColor, 28, true),
            CalloutStyle.Medal => (MedalColor, 24, true),
            CalloutStyle.Alert => (UiKit.Danger, 24, false),
            CalloutStyle.Objective => (UiKit.Ok, 24, false),
            _ => (UiKit.Ink, 24, false),
        };
        // Has to be set before Show, whose Step with a delta of 0 already asks it.
        chosen.Outdated = outdated;
        // The last argument is the room between the feed's right edge and the boss's bar: on a hud
        // 1920 wide, 960 - 56 - 300 = 604 units, less HudEdges.Right.
        chosen.Show(title, sub, color, size, grows ? 1.15f : 1f, 0.5f * _hud.Size.X + Side - BossRoom);
        Sound(style);
    }

    public void Tick()
    {
        _root.Scale = new Vector2(HudPlacement.Put(_root, HudBlock.Feed, new Vector2(Side, Top - HudEdges.Top)));
        Reach = 0f;
        // The second test sets the banner's reach against the left edge of the widest line. It
        // needs PlayerHud.Local, unless the hud is narrow and the test is skipped.
        var isNarrow = _hud.Size.X < PartnerCard.Narrow || PlayerHud.Local!.BannerReach > 0.5f * _hud.Size.X + Side - Width - BannerGap;
        // The half step puts the limit between two rows: 46 * 3.5 = 161 keeps Places down to -138,
        // and 46 * 1.5 = 69 keeps only 0 and -46.
        var lowest = RowStep * ((isNarrow ? RowsWhenNarrow : Rows) - 0.5f);
        foreach (var row in _rows)
        {
            if (row.Age < 0f) continue;
            row.Step(HudCentre.Delta, leaves: row.Place < -lowest);
            // Goes by Place and not by the row's moving position, so it jumps at once to where the
            // line will rest: 46 for one line, 92 for two.
            Reach = Math.Max(Reach, RowStep - row.Place);
        }
    }

    /// <summary>
    /// Reach is static and would outlive the feed that wrote it.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Reach = 0f;

    private static void Sound(CalloutStyle style)
    {
        switch (style)
        {
            case CalloutStyle.Boss: AudioPlayer.Cue2D("UI/stinger__boss", Sfx.WaveEnd, 0.35f, 0.7f); break;
            case CalloutStyle.Medal: AudioPlayer.Play2D(Sfx.HeadshotMarker, 0.35f, 0.75f); break;
            case CalloutStyle.Alert: AudioPlayer.Cue2D("UI/callout__alert", Sfx.Beep, 0.35f, 0.7f); break;
            default: AudioPlayer.Cue2D("UI/callout__info", Sfx.Beep, 0.2f, 0.55f); break;
        }
    }

    private sealed class Row
    {
        private readonly UiRect _rect;
        private readonly CanvasGroup _group;
        private readonly UiImage _plate, _bar;
        private readonly UiText _title, _sub;
        /// <summary>
        /// Keeps the second part even when it was dropped for want of room, so that a new layout in
        /// another language can bring it back.
        /// </summary>
        private (string Sub, float Room, string Language) _laid = ("", 0f, "");
        private float _y;

        public Row(UiRect feed, int number)
        {
            var (corner, side) = (Vector2.One, new Vector2(1f, 0.5f));
            _rect = UiKit.Rect("Row" + Numbers.Of(number), feed, corner, corner, Vector2.Zero, new(Width, RowHeight));
            MarkRoom.KeepOff(_rect);
            _group = _rect.Object.Add<CanvasGroup>();
            (_group.Alpha, _group.BlocksPointer) = (0f, false);
            _plate = UiKit.Image("Bg", _rect, side, side, Vector2.Zero, new(Width, RowHeight), new Color(0.03f, 0.04f, 0.05f, 0.6f), UiKit.White);
            _bar = UiKit.Image("Bar", _rect, side, side, Vector2.Zero, new(4f, RowHeight), UiKit.Accent, UiKit.White);
            _title = UiKit.Text("Title", _rect, side, side, new(-16f, 0f), new(Width, RowHeight), 24, TextAlign.Right, UiKit.Ink, bold: true);
            _sub = UiKit.Text("Sub", _rect, side, side, new(-16f, 0f), new(Width, RowHeight), 18, TextAlign.Right, UiKit.Dim, bold: true);
        }

        /// <summary>Seconds since it came; below 0 it is free.</summary>
        public float Age { get; private set; } = -1f;

        /// <summary>How low it belongs.</summary>
        public float Place { get; set; }

        public Func<bool>? Outdated { get; set; }

        /// <param name="room">A line that is wider goes without its second part.</param>
        public void Show(string title, string sub, Color color, int size, float scale, float room)
        {
            (_title.Text, _title.Color, _bar.Color) = (title, color, color);
            UiTheme.Style(_title, HudScale.Font(size), bold: true);
            UiTheme.Style(_sub, HudScale.Font(18), bold: true);
            LayOut(sub, room);
            (Age, Place, _y, _rect.Scale) = (0f, 0f, 0f, new Vector2(scale));
            Step(0f, leaves: false);
        }

        private void LayOut(string sub, float room)
        {
            _laid = (sub, room, Loc.Lang);
            _sub.Text = sub;
            // A title of 200 and a second part of 100 give 114 behind the title and 200 + 114 + 34
            // = 348 in all, of which 16 are the margin at the right.
            var behind = sub.Length > 0 ? _sub.PreferredWidth + 14f : 0f;
            if (_title.PreferredWidth + behind + 34f > room) (_sub.Text, behind) = ("", 0f);
            _title.Rect.Position = new Vector2(-16f - behind, 0f);
            _plate.Rect.SizeDelta = new Vector2(_title.PreferredWidth + behind + 34f, RowHeight);
        }

        public void Step(float delta, bool leaves)
        {
            // A row that must leave skips to 2.8 s at least, so it fades out over the last 0.4 s
            // instead of vanishing.
            Age = leaves ? Math.Max(Age, Seconds - FadesOut) + delta : Age + delta;
            // Outdated is asked only when no time passes: once from Show, and then in ticks whose
            // delta is 0.
            if (Age >= Seconds || (delta <= 0f && Outdated?.Invoke() == true)) Age = -1f;
            _group.Alpha = Age < 0f ? 0f : Math.Min(Maths.Clamp01(Age / FadesIn), Maths.Clamp01((Seconds - Age) / FadesOut));
            if (Age < 0f) return;
            // In another language its words are as long as they are.
            if (_laid.Language != Loc.Lang) LayOut(_laid.Sub, _laid.Room);
            _y = Maths.MoveTowards(_y, Place, SinkRate * delta);
            var left = 1f - Maths.Clamp01(Age / SlidesFor);
            // Slides in from the right and brakes: halfway, at 0.11 s, 40 * 0.5 * 0.5 * 0.5 = 5
            // units are left.
            _rect.Position = new Vector2(SlidesFrom * left * left * left, _y);
            _rect.Scale = new Vector2(Maths.MoveTowards(_rect.Scale.X, 1f, SettleRate * delta));
        }
    }
}
