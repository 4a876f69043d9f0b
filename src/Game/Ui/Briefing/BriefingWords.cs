/*
 * Builds a card's text from a Brief and fades it in piece by piece. Write lays out the pieces in
 * reading order, and Add gives each a starting time a little after the one before. Play works out
 * the look of the pieces from the time it is given, so it has to be called each frame and can be
 * made to jump ahead. Of what went before, it remembers just which rows have ticked.
 */
namespace Quellor;

/// <summary>What a card says. Its lines come one after another, so that they are read in this order.</summary>
public sealed class BriefingWords : Component
{
    private const float Comes = 0.36f;

    private readonly List<(CanvasGroup Look, BriefingBar? Bar, float At)> _pieces = [];
    private LocText _title = null!;
    /// <summary>
    /// How many pieces have begun so far, so that a bar ticks once although Play runs every frame.
    /// </summary>
    private int _heard;
    private float _next;

    /// <summary>Seconds until the last line stands there.</summary>
    public float Length => _next + Comes;

    /// <param name="from">Seconds before the first line.</param>
    public static BriefingWords Create(UiRect column, Brief brief, float from)
    {
        var words = column.Object.Add<BriefingWords>(made => made._next = from);
        words.Write(column, brief);
        words.Play(0f);
        return words;
    }

    /// <param name="time">Seconds since the card has come.</param>
    public void Play(float time)
    {
        for (var i = 0; i < _pieces.Count; i++)
        {
            var (look, bar, at) = _pieces[i];
            // From 0 to 1 while the piece comes. With a start at 0.24 and a time of 0.42 it is
            // 0.5, which the cube below turns into an alpha of 0.875.
            var part = Maths.Clamp01((time - at) / Comes);
            look.Alpha = 1f - MathF.Pow(1f - part, 3f);
            bar.Live()?.Grow(time - at);
            if (part <= 0f || i < _heard) continue;
            _heard = i + 1;
            // A piece that is already complete when it is first met stays silent, so a jump ahead
            // doesn't sound all the ticks at once. Later rows tick higher.
            if (bar is not null && part < 1f) AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, 0.3f, 1.4f + 0.06f * i);
        }

        // Counts on the title being the second piece that Write adds; one put in before it would
        // tie this scale to another piece's fade.
        _title.Rect.Scale = new Vector2(1.1f - 0.1f * _pieces[1].Look.Alpha);
    }

    private void Write(UiRect column, Brief brief)
    {
        var kicker = column.Text(UiTheme.TypeRole.Caption, brief.kicker, UiTheme.Accent);
        (kicker.Tracking, kicker.Wrap) = (0.16f, false);
        Add(kicker.Rect, 0.12f);
        var top = new Vector2(0f, 1f);
        var place = column.AddChild("Title");
        place.SizeDelta = new Vector2(0f, 78f);
        _title = UiKit.Text("Words", place, top, new Vector2(0f, 0.5f), Vector2.Zero, Vector2.Zero, 76, TextAlign.Left, UiKit.Ink, bold: true);
        (_title.Rect.AnchorMin, _title.Rect.AnchorMax, _title.Rect.Position, _title.Rect.SizeDelta) = (new Vector2(0f, 0.5f), new Vector2(1f, 0.5f), Vector2.Zero, new Vector2(0f, 78f));
        _title.Text = brief.title;
        MenuSkin.OneLine(_title, 0.35f);
        Add(place, 0.12f);
        // An empty text adds no piece, and so doesn't delay those after it.
        if (brief.sub.Length > 0) Add(column.Text(UiTheme.TypeRole.Caption, brief.sub).Rect);
        var rule = column.AddChild("Rule");
        rule.SizeDelta = new Vector2(0f, 3f);
        MenuKit.Rule_(rule, "Line", top, top, Vector2.Zero, new Vector2(84f, 3f), UiTheme.Accent);
        Add(rule);
        if (brief.body.Length > 0) Add(column.Text(UiTheme.TypeRole.Body, brief.body).Rect, 0.14f);
        if (brief.stats.Length > 0) column.Gap(10f);
        foreach (var stat in brief.stats)
        {
            var bar = BriefingBar.Create(column, stat, brief.isChange);
            Add(bar.Object.Get<UiRect>()!, 0.11f, bar);
        }

        if (brief.against.Length > 0 && brief.stats.Length > 0)
        {
            var legend = column.Text(UiTheme.TypeRole.Caption, brief.isChange ? $"ON {brief.against}" : $"VS {brief.against}");
            legend.Align = TextAlign.Right;
            Add(legend.Rect);
        }

        foreach (var (name, text) in brief.facts)
        {
            var fact = column.Column(2f);
            fact.Text(UiTheme.TypeRole.Caption, name).FontSize = UiTheme.Readable(18);
            fact.Text(UiTheme.TypeRole.Body, text, UiKit.Ink);
            Add(fact, 0.14f);
        }

        if (brief.where.Length == 0) return;
        column.Gap(16f);
        var where = column.Text(UiTheme.TypeRole.Label, brief.where, UiTheme.Accent);
        Add(where.Rect, 0.2f);
    }

    private void Add(UiRect piece, float after = 0.08f, BriefingBar? bar = null)
    {
        // The wait comes before the piece, so the steps add up: without a lead, kicker, title and
        // sub start at 0.12, 0.24 and 0.32 seconds.
        _next += after;
        _pieces.Add((piece.Object.Add<CanvasGroup>(), bar, _next));
    }
}
