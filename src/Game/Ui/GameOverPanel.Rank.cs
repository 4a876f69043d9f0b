using System.Globalization;

namespace Quellor;

/// <summary>The bar fills through every rank that the run brought, with a pause at each promotion, and the unlocks come in.</summary>
public sealed partial class GameOverPanel
{
    private const float CrossHold = 1.05f;
    private const int UnlockRowsMax = 4;
    private const float UnlockRowH = 34f;

    private readonly List<Seg> _segs = [];
    private readonly (CanvasGroup Group, LocText Text)[] _unlocks = new (CanvasGroup, LocText)[UnlockRowsMax];

    private UiImage _insignia = null!;
    private LocText _rankLine = null!;
    private LocText _rankXp = null!;
    private LocText _promoted = null!;
    private LocText _nextLine = null!;
    private UiRect _barFill = null!;
    private UiImage _barFlash = null!;
    private float _hold;
    private int _shownRank;
    private int _announced;
    private int _xpShown;
    private float _flash;

    /// <summary>The bar's way through one rank.</summary>
    private readonly record struct Seg(int Rank, float From, float To, float Seconds, bool Crosses);

    private void BuildRank()
    {
        var top = new Vector2(0f, 1f);
        var y = -566f;
        _insignia = UiKit.Image("RankBadge", _panel, top, new Vector2(0.5f), new Vector2(Pad + 26f, y - 18f), new Vector2(50f), UiTheme.Accent);
        _rankLine = UiKit.Text("Rank", _panel, top, new Vector2(0f, 0.5f), new Vector2(Pad + 62f, y - 18f), new Vector2(520f, 36f), 28, TextAlign.Left, UiKit.Ink, bold: true);
        _rankXp = UiKit.Text("Xp", _panel, Vector2.One, new Vector2(1f, 0.5f), new Vector2(-Pad - 4f, y - 18f), new Vector2(240f, 34f), 21, TextAlign.Right, UiKit.Dim, bold: true);
        _rankXp.Raw = true;
        var bar = UiKit.Image("BarBg", _panel, top, top, new Vector2(Pad, y - 46f), new Vector2(W - 2f * Pad, 12f), Color.White.WithAlpha(0.12f)).Rect;
        _barFill = UiKit.Image("BarFill", bar, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent).Rect;
        UiKit.Image("BarHead", _barFill, new Vector2(1f, 0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(38f, 30f), new Color(1f, 0.95f, 0.8f, 0.8f), UiKit.SoftDot);
        _barFlash = UiKit.Image("BarFlash", bar, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(W, 60f), Color.Clear, UiKit.SoftPlate);
        _promoted = UiKit.Text("Promoted", _panel, Vector2.One, new Vector2(1f, 0.5f), new Vector2(-Pad - 250f, y - 18f), new Vector2(200f, 30f), 21, TextAlign.Right, UiTheme.Accent, bold: true);
        _nextLine = UiKit.Text("Next", _panel, top, top, new Vector2(Pad + 4f, y - 70f), new Vector2(W - 2f * Pad, 28f), 22, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(_nextLine);
        for (var i = 0; i < UnlockRowsMax; i++)
        {
            var row = UiKit.Rect("Unlock", _panel, top, top, new Vector2(Pad, y - 108f - i * UnlockRowH), new Vector2(W - 2f * Pad, 32f));
            UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White.WithAlpha(0.045f)).Rect.Stretch();
            UiKit.Image("Stripe", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(3f, 32f), UiTheme.Accent);
            var text = UiKit.Text("Text", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(18f, 0f), new Vector2(W - 100f, 32f), 21, TextAlign.Left, UiKit.Ink, bold: true);
            _unlocks[i] = (row.Object.Add<CanvasGroup>(), text);
        }
    }

    private void PrepareRank()
    {
        _segs.Clear();
        int from = _data.xpAtStart, to = Math.Max(_data.xpEnd, from);
        int first = Profile.LevelFor(from), last = Profile.LevelFor(to);
        for (var rank = first; rank <= last; rank++)
        {
            var start = rank == first ? Profile.ProgressAt(from, rank) : 0f;
            var end = rank < last ? 1f : Profile.ProgressAt(to, rank);
            _segs.Add(new Seg(rank, start, end, Math.Clamp((end - start) * 1.5f, 0.25f, 1.1f), rank < last));
        }

        // A leap through many ranks doesn't keep the player waiting.
        var hasty = last - first > 3;
        _hold = hasty ? 0.6f : CrossHold;
        if (hasty) for (var i = 0; i < _segs.Count; i++) _segs[i] = _segs[i] with { Seconds = _segs[i].Seconds * 0.6f };
        (_announced, _xpShown, _flash, _promoted.Text) = (0, -1, 0f, "");
        SetRank(first);
        _nextLine.Text = Profile.NextUnlocks() is var (next, lines)
            ? $"Next unlock:  <color=#FFB840>{string.Join(", ", lines)}</color>  at {Profile.RankTitleUpper(next)} (rank {next})"
            : "Every unlock earned. Now chase your best wave.";
        FillUnlocks(first, last);
    }

    private void FillUnlocks(int first, int last)
    {
        var lines = new List<string>();
        for (var rank = first + 1; rank <= last; rank++)
            foreach (var line in Profile.UnlocksAt(rank)) lines.Add($"<color=#FFB840>RANK {rank}</color>   {line}");
        for (var i = 0; i < UnlockRowsMax; i++)
        {
            var (group, text) = _unlocks[i];
            group.Object.SetActive(i < lines.Count);
            group.Alpha = 0f;
            if (i < lines.Count) text.Text = i == UnlockRowsMax - 1 && lines.Count > UnlockRowsMax ? $"+{lines.Count - i} more unlocks  ·  see the armories" : lines[i];
        }
    }

    private void AnimateRank(float time)
    {
        _flash = Math.Max(0f, _flash - 2.4f * Math.Min(Clock.UnscaledDelta, 0.1f));
        _barFlash.Color = new Color(1f, 0.92f, 0.7f, _flash * 0.8f);
        _rankLine.Color = Color.Lerp(UiKit.Ink, UiTheme.Accent, _flash);
        if (time <= 0f)
        {
            _barFill.AnchorMax = new Vector2(_segs[0].From, 1f);
            return;
        }

        var (fill, done) = Walk(time, out var rest);
        _barFill.AnchorMax = new Vector2(fill, 1f);
        ShowXp(fill);
        for (var i = 0; i < UnlockRowsMax; i++)
        {
            var part = done ? Maths.Clamp01((rest - 0.1f - 0.12f * i) / 0.2f) : 0f;
            _unlocks[i].Group.Alpha = part;
        }
    }

    /// <summary>Where the bar stands after this many seconds; announces each promotion on the way once.</summary>
    private (float Fill, bool Done) Walk(float time, out float rest)
    {
        rest = time;
        foreach (var seg in _segs)
        {
            if (rest < seg.Seconds) return (Maths.Lerp(seg.From, seg.To, UiKit.Edge(0f, seg.Seconds, rest)), false);
            rest -= seg.Seconds;
            if (!seg.Crosses) return (seg.To, true);
            if (_announced <= seg.Rank - _segs[0].Rank) Promote(seg.Rank + 1);
            if (rest < _hold) return (Maths.Clamp01((_hold - rest) / (_hold * 0.2f)), false);
            rest -= _hold;
        }

        return (0f, true);
    }

    private void Promote(int rank)
    {
        _announced++;
        _flash = 1f;
        _promoted.Text = _announced == 1 ? "PROMOTED" : $"PROMOTED  +{_announced}";
        SetRank(rank);
        AudioPlayer.Cue2D("UI/sting__levelup", Sfx.WaveEnd, 0.85f, 1.2f);
    }

    private void SetRank(int rank)
    {
        _shownRank = rank;
        _insignia.Sprite = MenuKit.RankInsignia(rank);
        _rankLine.Text = $"{Profile.RankTitleUpper(rank)}  ·  {Profile.RankNumberText(rank)}";
    }

    private void ShowXp(float fill)
    {
        var span = Profile.XpForRank(_shownRank + 1) - Profile.XpForRank(_shownRank);
        var into = _shownRank >= Profile.MaxLevel ? -2 : Maths.RoundToInt(fill * span);
        if (into == _xpShown) return;
        _xpShown = into;
        _rankXp.Text = into < 0 ? "MAX LEVEL" : string.Create(CultureInfo.InvariantCulture, $"{into:N0} / {span:N0} XP");
    }
}
