/*
 * Builds the frame and rows of the wave report and runs their animation. While the report is on
 * the screen, Tick calls MakeWay, RevealDue and Count in this order, and Settle once it has to go;
 * Open calls Clean to bring everything back to the start. _lines and _rows share an index, and the
 * first _revealed of them are on display. Each amount is a Money, which counts and pops when it is
 * stepped. Once the last line is out, the total is set to count after the slowest row.
 */
namespace Quellor;

// How it looks: rows that pop up one after another, with money that counts up.
public sealed partial class WaveReportPanel
{
    private const float Width = 600f, HeaderHeight = 46f, RowHeight = 36f, TotalHeight = 52f, Pad = 14f;
    private const float LabelRight = 300f, ValueLeft = 318f, PayRight = 26f;
    private const float TickGap = 1f / 15f;

    /// <summary>The longest report ends above the crosshair.</summary>
    private const float OverMiddle = 436f;

    /// <summary>With large letters, the corners of its frame stay on the screen.</summary>
    private const float EdgeRoom = 12f;

    /// <summary>Its size below a button, so that it still ends there.</summary>
    private const float SizeBelow = 0.8f;

    private static readonly Vector2 TopLeft = Vector2.UnitY, Top = new(0.5f, 1f), TopRight = Vector2.One;
    private static readonly Color ValueYellow = new(1f, 0.86f, 0.32f);

    private readonly UiRect _panel;
    private readonly CanvasGroup _group;
    private readonly UiRect _backing;
    private readonly UiRect _divider;
    /// <summary>
    /// Made once for the longest report and used again for each one. Add inserts no line before
    /// _revealed, so a row on display keeps its line.
    /// </summary>
    private readonly Row[] _rows = new Row[MaxRows];
    private readonly UiText _totalLabel;
    private readonly Money _total;
    /// <summary>
    /// A moment on the clock of _age. Clean sets it back because Open starts _age at 0 again; an
    /// old value would keep the next report silent for a while.
    /// </summary>
    private float _nextTick;

    private sealed record Row(UiText Label, UiText Value, Money Pay)
    {
        /// <summary>
        /// Only the amount has a pop of its own. Label and value copy its scale, so the row swells
        /// as one.
        /// </summary>
        public float Step(float delta)
        {
            var part = Pay.Step(delta);
            Label.Rect.Scale = Value.Rect.Scale = Pay.Text.Rect.Scale;
            return part;
        }
    }

    public WaveReportPanel(UiRect hud)
    {
        var panel = _panel = UiKit.Rect("WaveReport", hud, new(0.5f), Top, new(0f, OverMiddle), new(Width, 300f));
        _group = panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        _backing = UiKit.Image("Backing", panel, Top, Top, Vector2.Zero, new(Width, 200f), new Color(0.018f, 0.021f, 0.024f, 0.76f), UiKit.White).Rect;
        MarkRoom.KeepOff(_backing, whole: true);
        UiTheme.FramePanel(_backing, 18f);
        UiKit.Image("Accent", panel, Top, Top, Vector2.Zero, new(Width, 2f), UiKit.Accent, UiKit.White);
        var header = UiKit.Text("Header", panel, Top, Top, new(0f, -10f), new(Width, 30f), 24, TextAlign.Top, UiKit.Accent, bold: true);
        (header.Text, header.Tracking) = ("WAVE REPORT", 0.3f);
        for (var i = 0; i < MaxRows; i++)
        {
            var y = -HeaderHeight - RowHeight * i;
            _rows[i] = new Row(
                UiKit.Text("Line", panel, TopLeft, TopRight, new(LabelRight, y), new(280f, RowHeight), 25, TextAlign.Right, UiKit.Ink, bold: true),
                UiKit.Text("Value", panel, TopLeft, TopLeft, new(ValueLeft, y), new(130f, RowHeight), 25, TextAlign.Left, ValueYellow, bold: true),
                new Money(UiKit.Text("Amount", panel, TopRight, TopRight, new(-PayRight, y), new(126f, RowHeight), 25, TextAlign.Right, UiKit.Ok, bold: true), RowSeconds, 0.22f));
        }

        _divider = UiKit.Image("Divider", panel, Top, Top, Vector2.Zero, new(560f, 2f), Color.White.WithAlpha(0.25f), UiKit.White).Rect;
        _totalLabel = UiKit.Text("TotalLabel", panel, TopLeft, TopRight, Vector2.Zero, new(280f, TotalHeight), 30, TextAlign.Right, UiKit.Accent, bold: true);
        _totalLabel.Text = "TOTAL";
        _total = new Money(UiKit.Text("Total", panel, TopRight, TopRight, Vector2.Zero, new(300f, TotalHeight), 36, TextAlign.Right, UiKit.Ok, bold: true), TotalSeconds, 0.18f);
        Clean();
    }

    /// <summary>Once it has made way for the button above or the screen's edge, it stays there.</summary>
    private void MakeWay()
    {
        // Measured from the middle of the parent. At a height of 1080 with nothing taken, top is
        // 528 and the panel stays at 436; with 150 taken it is 390, so the panel moves down and
        // shrinks. Because it is compared with the present position, the panel can only go down
        // until Clean.
        var top = 0.5f * _panel.Parent!.Size.Y - Math.Max(PlayerHud.Local.Live()?.TopTaken ?? 0f, EdgeRoom);
        if (top < _panel.Position.Y) (_panel.Position, _panel.Scale) = (new Vector2(0f, top), new Vector2(SizeBelow));
    }

    private void Clean()
    {
        _nextTick = 0f;
        (_panel.Position, _panel.Scale) = (new Vector2(0f, OverMiddle), Vector2.One);
        foreach (var row in _rows) Show(row, false);
        _total.Set(0);
        Arrange(0);
    }

    private static void Show(Row row, bool visible) => row.Label.Enabled = row.Value.Enabled = row.Pay.Text.Enabled = visible;

    /// <summary>The sum stands below the last row.</summary>
    private void Arrange(int rows)
    {
        // Three rows give 108 + 46 + 6 = 160: the divider stands there, the total 4 below it, and
        // the backing is 160 + 4 + 52 + 14 = 230 high.
        var y = RowHeight * rows + HeaderHeight + 6f;
        _divider.Position = new Vector2(0f, -y);
        _totalLabel.Rect.Position = new Vector2(LabelRight, -4f - y);
        _total.Text.Rect.Position = new Vector2(-PayRight, -4f - y);
        _backing.SizeDelta = new Vector2(Width, y + 4f + TotalHeight + Pad);
    }

    private void RevealDue(float delta)
    {
        // The timer stands still while no line is waiting, so a late one gets the full gap before
        // it appears. One call reveals one line at most.
        if (AllRevealed || (_nextReveal -= delta) > 0f) return;
        var line = _lines[_revealed];
        var row = _rows[_revealed];
        row.Label.Text = line.What.Label;
        row.Value.Text = line.What.Value;
        Show(row, true);
        var earns = line.Amount > 0;
        row.Pay.Count(0, line.Amount);
        // Count has already set Shown to 0, so for an amount of 0 the later writes in Step are
        // skipped and the blank stays.
        if (!earns) row.Pay.Text.Text = "";
        AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, earns ? 0.16f : 0.09f, 0.95f + 0.05f * _revealed, 0.9f + 0.1f * _revealed);
        (_nextReveal, _lastReveal) = (RevealGap, _age);
        Arrange(++_revealed);
        // If the last row has just begun to count, the total waits 0.1 + 0.6 = 0.7 seconds. A line
        // that comes later leads here again and sends the total on to the new sum.
        if (AllRevealed) CountTotal(TotalPause + SecondsLeft());
    }

    /// <summary>Until every line has counted.</summary>
    private float SecondsLeft()
    {
        var longest = 0f;
        for (var i = 0; i < _revealed; i++)
            if (_lines[i].Amount > 0) longest = Math.Max(longest, _rows[i].Pay.SecondsLeft);
        return longest;
    }

    private void CountTotal(float wait)
    {
        // Begins with the payments that found no row, so the total covers them too.
        var sum = _unlisted;
        for (var i = 0; i < _revealed; i++) sum += _lines[i].Amount;
        // Sets out from the figure on display, so a late payment carries the total onward and
        // doesn't restart it at 0.
        _total.Count(_total.Shown, sum, wait);
    }

    private void Count(float delta)
    {
        // The least finished part among the amounts that count. 1 means that none is moving, and
        // then no tick is heard.
        var slowest = 1f;
        for (var i = 0; i < _revealed; i++)
        {
            var part = _rows[i].Step(delta);
            if (_lines[i].Amount > 0) slowest = Math.Min(slowest, part);
        }

        var wasCounting = _total.Part < 1f;
        slowest = Math.Min(slowest, _total.Step(delta));
        // Part is compared before and after the step, so this happens only in the step in which
        // the total arrives.
        if (wasCounting && _total.Part >= 1f) _total.Pop = 1f;
        if (slowest >= 1f || _age < _nextTick) return;
        _nextTick = _age + TickGap;
        AudioPlayer.Cue2D("UI/tick__report", Sfx.Beep, 0.07f, 1f + 0.15f * slowest, 1f + 0.15f * slowest);
    }

    /// <summary>Whoever has no time left to count shows the end result.</summary>
    private void Settle()
    {
        for (var i = 0; i < _revealed; i++)
            if (_lines[i].Amount > 0) _rows[i].Pay.Settle();
        // With all lines out, RevealDue or Add has already given the total its target. Before that
        // it has to be set here, or the total would settle on an old one.
        if (!AllRevealed) CountTotal(0f);
        _total.Settle();
    }

    /// <summary>An amount that counts up to what it is.</summary>
    /// <param name="bounce">How much larger it is when it pops.</param>
    private sealed class Money(UiText text, float seconds, float bounce)
    {
        public readonly UiText Text = text;
        public float Pop;
        private int _from, _to;
        private float _age, _wait;

        /// <summary>
        /// -1 stands for nothing written yet, so that even a first 0 gets past the check in Write.
        /// </summary>
        public int Shown { get; private set; } = -1;

        /// <summary>0 at the beginning, 1 when it has counted.</summary>
        public float Part => Maths.Clamp01(_age / seconds);

        /// <summary>
        /// Leaves out _wait. Only rows are asked for this, and they start without one.
        /// </summary>
        public float SecondsLeft => Math.Max(0f, seconds - _age);

        public void Set(int amount)
        {
            (_from, _to, _age, Pop, Text.Rect.Scale) = (amount, amount, seconds, 0f, Vector2.One);
            Write(amount);
        }

        public void Count(int from, int to, float wait = 0f)
        {
            (_from, _to, _age, _wait) = (from, to, 0f, wait);
            // An amount that has to wait doesn't pop yet. The total mostly begins that way and
            // gets its pop on arrival, from the panel's Count.
            if (wait <= 0f) Pop = 1f;
            Write(from);
        }

        public void Settle()
        {
            // Part is 1 from here on, so further steps keep to the end amount, while a pop under
            // way still runs out.
            _age = seconds;
            Write(_to);
        }

        public float Step(float delta)
        {
            if (Pop > 0f)
            {
                // A full pop is over in about 0.18 seconds, and its last step writes a scale of 1.
                Pop = Maths.MoveTowards(Pop, 0f, 5.5f * delta);
                Text.Rect.Scale = new Vector2(1f + bounce * Pop);
            }

            if (_wait > 0f) _wait -= delta;
            else _age += delta;
            // The amount runs fast at first and then slows. Halfway through, left is 0.5 and 1 -
            // 0.25 = 0.75 of the way is done, so a count from 0 to 200 shows 150.
            var left = 1f - Part;
            Write(_from + Maths.RoundToInt((1f - left * left) * (_to - _from)));
            // Reports 1 while it waits, so that the panel's Count doesn't tick for a total that
            // stands still.
            return _wait > 0f ? 1f : Part;
        }

        private void Write(int amount)
        {
            if (amount == Shown) return;
            Shown = amount;
            Text.Text = "+$" + Numbers.Sum(amount);
        }
    }
}
