/*
 * Shows the seven totals of a run as rows that fade in one after another and count up from zero.
 * BuildRows makes the elements once, FillRows gives each row its label, format and target through
 * Set, and AnimateRows calls Write with the part of the target reached so far. Set also resets a
 * row, so FillRows can run again when the totals change before the report appears. For the
 * partner's numbers a row only keeps the function that reads them.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The numbers of a run, one after another, each counting up.</summary>
public sealed partial class GameOverPanel
{
    private const float RowsTop = 280f, RowH = 42f;

    /// <summary>Headshots stand below it.</summary>
    private const int KillsRow = 1;

    private const int MoneyRow = 4, XpRow = 6;

    private static float LabelW => Wide ? 210f : 400f;

    /// <summary>
    /// FillRows must set all seven indices, because AnimateRows writes each row and the panel's
    /// height counts them.
    /// </summary>
    private readonly Row[] _rows = new Row[7];

    /// <summary>How a value is written.</summary>
    private enum Fmt { Int, Percent, Money, Time, Xp }

    private sealed class Row(UiRect place, LocText label, LocText value, LocText partner)
    {
        public CanvasGroup Group { get; } = place.Object.Add<CanvasGroup>();

        public LocText Label { get; } = label;

        public LocText Value { get; } = value;

        public LocText Partner { get; } = partner;

        public Fmt Format { get; set; }

        /// <summary>
        /// The value to count up to, in seconds for the time; a negative one is shown as a dash.
        /// </summary>
        public float Target { get; set; }

        /// <summary>The same number of the partner; null where there is only one for both.</summary>
        public Func<PartnerSummary, float>? Theirs { get; set; }

        /// <summary>What stands there now, so that a text is only made when it changes.</summary>
        public int Shown { get; set; } = int.MinValue;
    }

    /// <param name="tenths">Of a second.</param>
    public static string FormatTime(int tenths)
    {
        // A minute has 600 tenths: 754 splits into 1 and 154, which gives 1:15.4. From an hour on
        // the hours stand in front: 36610 is 61 minutes and 10 tenths, so 1:01:01.0.
        var (minutes, rest) = Math.DivRem(tenths, 600);
        var seconds = string.Create(CultureInfo.InvariantCulture, $"{rest / 10:00}.{rest % 10}");
        return minutes < 60
            ? string.Create(CultureInfo.InvariantCulture, $"{minutes}:{seconds}")
            : string.Create(CultureInfo.InvariantCulture, $"{minutes / 60}:{minutes % 60:00}:{seconds}");
    }

    private void BuildRows()
    {
        var top = new Vector2(0f, 1f);
        for (var i = 0; i < _rows.Length; i++)
        {
            // Numbers is the side column if BuildWide has made one, else the panel itself, so
            // BuildWide has to run first.
            var row = UiKit.Rect($"Row{i}", Numbers, top, top, new Vector2(Pad, -NumbersTop - i * RowH), new Vector2(NumbersW - 2f * Pad, RowH));
            if (i % 2 == 0) UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White.WithAlpha(0.035f)).Rect.Stretch();
            var label = UiKit.Text("Label", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(16f, 0f), new Vector2(LabelW, RowH), 24, TextAlign.Left, UiKit.Ink.WithAlpha(0.72f), bold: true);
            MenuSkin.OneLine(label, 0.45f);
            _rows[i] = new Row(row, label, Number("Value", UiKit.Ink), Number("Partner", PartnerTint));

            LocText Number(string name, Color color)
            {
                var number = UiKit.Text(name, row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-16f, 0f), new Vector2(Wide ? 130f : 180f, RowH), Wide ? 25 : 28, TextAlign.Right, color, bold: true);
                MenuSkin.OneLine(number);
                return number;
            }
        }
    }

    private void FillRows()
    {
        Set(0, "WAVES CLEARED", Fmt.Int, _data.wavesCleared, static partner => partner.wavesCleared);
        Set(KillsRow, "KILLS", Fmt.Int, _data.kills, static partner => partner.kills);
        Set(KillsRow + 1, "HEADSHOTS", Fmt.Int, _data.headshots, static partner => partner.headshots);
        Set(3, "ACCURACY", Fmt.Percent, Percent(_data.Accuracy), static partner => Percent(partner.Accuracy));
        Set(MoneyRow, "MONEY EARNED", Fmt.Money, _data.moneyEarned, static partner => partner.earned);
        Set(5, "TIME", Fmt.Time, _data.seconds, null);
        Set(XpRow, _data.xpBonus > 0 ? $"XP GAINED  ·  {_data.xpBoost}" : "XP GAINED", Fmt.Xp, _data.xpGained, static partner => partner.xp);
    }

    private void Set(int index, string label, Fmt format, float target, Func<PartnerSummary, float>? theirs)
    {
        var row = _rows[index];
        (row.Format, row.Target, row.Theirs, row.Shown, row.Group.Alpha) = (format, target, theirs, int.MinValue, 0f);
        row.Label.Text = label;
        // The "or" belongs to the pattern and binds tighter than the &&, so this reads as money or
        // XP, and above zero. A zero stays in plain ink.
        row.Value.Color = format is Fmt.Money or Fmt.Xp && target > 0f ? UiTheme.Accent : UiKit.Ink;
    }

    private void AnimateRows(float time)
    {
        for (var i = 0; i < _rows.Length; i++)
        {
            // Row 6 starts 0.42 s after row 0 and has finished counting at 0.92 s.
            var since = time - i * RowStagger;
            _rows[i].Group.Alpha = Maths.Clamp01(since / 0.15f);
            // Until its start a row is left unwritten, but its alpha is 0, so an older text can't
            // be seen.
            if (since > 0f) Write(_rows[i], Maths.Rise(0f, CountTime, since));
        }
    }

    private static void Write(Row row, float part)
    {
        // Time is counted in tenths, as FormatTime takes them: 75.4 s at half the way gives 377. A
        // negative target skips the counting and gives -1 at once.
        var value = row.Target < 0f ? -1 : Maths.RoundToInt(row.Target * (row.Format == Fmt.Time ? 10f : 1f) * part);
        if (value == row.Shown) return;
        row.Shown = value;
        row.Value.Text = Say(row.Format, value);
    }

    /// <summary>
    /// A negative accuracy stays negative and ends as a dash; 0.437 becomes 44.
    /// </summary>
    private static float Percent(float accuracy) => accuracy < 0f ? -1f : Maths.Round(accuracy * 100f);

    /// <summary>
    /// Negative values are caught before the formats, so FormatTime gets none from here. The
    /// invariant culture keeps the separators the same whatever the system's language, as in 1,234.
    /// </summary>
    private static string Say(Fmt format, int value) => value < 0 ? "-" : format switch
    {
        Fmt.Percent => string.Create(CultureInfo.InvariantCulture, $"{value}%"),
        Fmt.Money => string.Create(CultureInfo.InvariantCulture, $"${value:N0}"),
        Fmt.Time => FormatTime(value),
        Fmt.Xp => string.Create(CultureInfo.InvariantCulture, $"+{value:N0} XP"),
        _ => value.ToString("N0", CultureInfo.InvariantCulture),
    };
}
