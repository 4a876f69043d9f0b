/*
 * Turns the experience won in a run into a timed animation of the rank bar. BuildRank makes the
 * elements once; PrepareRank then cuts the gain into one segment per rank, resets the animation
 * state and has the unlock rows filled. AnimateRank, given the seconds on the bar's own clock,
 * asks Walk where the bar stands. Walk works this out afresh from the whole time, and _announced
 * remembers which promotions have already been played. A promotion goes through Promote, which
 * schedules its unlock rows and lets SetRank rewrite title and tag.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The bar fills through every rank that the run brought, with a pause at each promotion.</summary>
public sealed partial class GameOverPanel
{
    private const float CrossHold = 1.05f, RankH = 112f, NearH = 26f;

    /// <summary>Ticks a second while the bar fills.</summary>
    private const float TickHz = 18f;

    /// <summary>
    /// One segment per rank touched, in rising order. Walk and AnimateRank read the first one, so
    /// PrepareRank must have run before them.
    /// </summary>
    private readonly List<Seg> _segs = [];

    private UiRect _rank = null!;
    private UiImage _insignia = null!;
    private LocText _rankLine = null!;
    private LocText _rankXp = null!;
    private UiImage _pill = null!;
    private LocText _promoted = null!;
    private LocText _nextLine = null!;
    private LocText _nearLine = null!;
    private UiRect _barFill = null!;
    private UiImage _barHead = null!;
    private UiImage _barFlash = null!;
    private float _hold;
    private int _shownRank;
    /// <summary>
    /// Promotions played so far. At zero, SetRank hides the tag and leaves its room to the title.
    /// </summary>
    private int _announced;
    /// <summary>
    /// The last amount that ShowXp wrote, or one of its codes -2 and -3. PrepareRank sets -1, which
    /// matches none of them, so the first write gets through.
    /// </summary>
    private int _xpShown;
    private float _nextTick;
    private float _flash;
    private float _pop;

    /// <summary>The bar's way through one rank.</summary>
    private readonly record struct Seg(int Rank, float From, float To, float Seconds, bool Crosses);

    /// <summary>All of it, above what was unlocked.</summary>
    private float RankHeight => _nearLine.Text.Length > 0 ? RankH + NearH : RankH;

    private void BuildRank()
    {
        var top = new Vector2(0f, 1f);
        var width = W - 2f * Pad;
        _rank = UiKit.Rect("RankBlock", _panel, top, top, Vector2.Zero, new Vector2(width, RankH));
        _insignia = UiKit.Image("RankBadge", _rank, top, new Vector2(0.5f), new Vector2(26f, -20f), new Vector2(50f), UiTheme.Accent);
        _rankLine = UiKit.Text("Rank", _rank, top, new Vector2(0f, 0.5f), new Vector2(62f, -20f), new Vector2(460f, 36f), 28, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_rankLine);
        _rankXp = UiKit.Text("Xp", _rank, Vector2.One, new Vector2(1f, 0.5f), new Vector2(-4f, -20f), new Vector2(220f, 34f), 21, TextAlign.Right, UiKit.Dim, bold: true);
        _pill = UiKit.Image("Promoted", _rank, top, new Vector2(0f, 0.5f), new Vector2(0f, -20f), new Vector2(140f, 30f), UiTheme.Accent);
        _promoted = UiKit.Text("Label", _pill.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(160f, 30f), 18, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        _promoted.Object.Get<UiShadow>()!.Enabled = false;
        var bar = UiKit.Image("BarBg", _rank, top, top, new Vector2(0f, -48f), new Vector2(width, 12f), Color.White.WithAlpha(0.12f)).Rect;
        // Starts without a size: AnimateRank moves the right anchor to the filled share, and the
        // head, anchored to the fill's right edge, travels along.
        _barFill = UiKit.Image("BarFill", bar, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent).Rect;
        _barHead = UiKit.Image("BarHead", _barFill, new Vector2(1f, 0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(38f, 30f), Color.Clear, UiKit.SoftDot);
        _barFlash = UiKit.Image("BarFlash", bar, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(width + 60f, 60f), Color.Clear, HudArt.CentreBand);
        _nextLine = UiKit.Text("Next", _rank, top, top, new Vector2(4f, -72f), new Vector2(width - 8f, 28f), 22, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(_nextLine);
        _nearLine = UiKit.Text("Near", _rank, top, top, new Vector2(4f, -100f), new Vector2(width - 8f, 26f), 20, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(_nearLine);
    }

    private void PrepareRank()
    {
        _segs.Clear();
        // An end below the start counts as no gain, which leaves a single segment that stands
        // still.
        int from = _data.xpAtStart, to = Math.Max(_data.xpEnd, from);
        int first = Profile.LevelFor(from), last = Profile.LevelFor(to);
        for (var rank = first; rank <= last; rank++)
        {
            var start = rank == first ? Profile.ProgressAt(from, rank) : 0f;
            var end = rank < last ? 1f : Profile.ProgressAt(to, rank);
            // From halfway through rank 4 to 0.3 of rank 6 gives 0.5 to 1 in 0.75 s, 0 to 1 in 1.1
            // s (1.5 capped) and 0 to 0.3 in 0.45 s. With two pauses of 1.05 s the bar rests after
            // 4.4 s. The lower limit of 0.25 s keeps a tiny gain visible.
            _segs.Add(new Seg(rank, start, end, Math.Clamp((end - start) * 1.5f, 0.25f, 1.1f), rank < last));
        }

        // A leap through many ranks doesn't keep the player waiting.
        var hasty = last - first > 3;
        _hold = hasty ? 0.6f : CrossHold;
        if (hasty) for (var i = 0; i < _segs.Count; i++) _segs[i] = _segs[i] with { Seconds = _segs[i].Seconds * 0.6f };
        (_announced, _xpShown, _flash, _pop, _nextTick) = (0, -1, 0f, 0f, 0f);
        // Needs _announced back at 0, since SetRank chooses title and tag by it.
        SetRank(first);
        // The pattern fails on null, and then the closing sentence is shown.
        _nextLine.Text = Profile.NextUnlocks() is var (next, lines)
            ? $"Next unlock:  <color=#FFB840>{string.Join(", ", lines)}</color>  at {Profile.RankTitleUpper(next)} ({PrestigeWebData.WordAt(next)} {next})"
            : "Every unlock earned. Now chase your best wave.";
        // Has to come before FillUnlocks, whose Relayout reads through RankHeight whether this
        // line has text.
        TellNear();
        FillUnlocks(first, last);
    }

    private void TellNear() => _nearLine.Text = string.Join("  ·  ", new[] { LaterStart(), GunProgress.Nearest() }.Where(static part => part.Length > 0));

    /// <summary>Whoever has earned a later start on this map than he used hears where it is found. In a room of his own he would need a partner for it.</summary>
    private string LaterStart()
    {
        var earned = CheckpointRules.StartWave(CheckpointUnlocks.Highest(Scenes.Active.Name));
        // A start below wave 1 counts as 1, so the hint needs at least wave 2. The empty text
        // drops out in TellNear.
        return _host && MapSlots.AnyChoice && (Net.HasRemotePeers || !HostPage.Hosting) && earned > Math.Max(1, _data.startWave) ? string.Create(CultureInfo.InvariantCulture, $"You can now start from wave {earned}: CHANGE MAP") : "";
    }

    private void AnimateRank(float time)
    {
        // A slow frame counts as at most 0.1 s, so that it can't swallow the flash, which lasts
        // about 0.42 s, or the pop, about 0.29 s.
        var delta = Math.Min(Clock.UnscaledDelta, 0.1f);
        (_flash, _pop) = (Math.Max(0f, _flash - 2.4f * delta), Math.Max(0f, _pop - 3.5f * delta));
        _barFlash.Color = new Color(1f, 0.92f, 0.7f, _flash * 0.8f);
        _rankLine.Color = Color.Lerp(UiKit.Ink, UiTheme.Accent, _pop);
        _insignia.Rect.Scale = new Vector2(1f + 0.35f * _pop);
        _pill.Rect.Scale = new Vector2(1f + 0.45f * _pop * _pop);
        // Walk may promote, so it runs before AnimateUnlocks and ShowXp, which depend on the
        // scheduled rows and on _shownRank.
        var (fill, counts, done) = time > 0f ? Walk(time) : (_segs[0].From, false, false);
        _barFill.AnchorMax = new Vector2(fill, 1f);
        _nextLine.Color = _nearLine.Color = UiKit.Ink.WithAlpha(done ? 1f : 0.35f);
        AnimateUnlocks(time, done);
        if (time <= 0f) return;
        _barHead.Color = new Color(1f, 0.95f, 0.8f, counts ? 0.95f : 0.3f * fill);
        if (counts && time >= _nextTick)
        {
            _nextTick = time + 1f / TickHz;
            AudioPlayer.Cue2D("UI/tick__report", Sfx.Beep, 0.11f, 1f + 0.5f * fill, 0.9f + 0.55f * fill);
        }

        ShowXp(fill, holds: !counts && !done);
        if (done) OfferBriefing();
    }

    /// <summary>Where the bar stands after this many seconds; announces each promotion on the way once.</summary>
    private (float Fill, bool Counts, bool Done) Walk(float time)
    {
        // Each segment takes its seconds off the rest, and each crossing its pause, until the
        // remaining time falls inside one of them. A long frame that leaps over several ranks
        // still promotes for each, in order.
        var rest = time;
        foreach (var seg in _segs)
        {
            if (rest < seg.Seconds) return (Maths.Lerp(seg.From, seg.To, Maths.Rise(0f, seg.Seconds, rest)), true, false);
            rest -= seg.Seconds;
            if (!seg.Crosses) return (seg.To, false, true);
            // At the first segment the difference is 0 and so is _announced, so it promotes; after
            // that _announced is 1 and the same segment stays quiet in later frames.
            if (_announced <= seg.Rank - _segs[0].Rank) Promote(seg.Rank + 1, time);
            // The bar stays full for the first 80% of the pause and empties in the rest: 0.84 s
            // and 0.21 s out of 1.05 s.
            if (rest < _hold) return (Maths.Clamp01((_hold - rest) / (_hold * 0.2f)), false, false);
            rest -= _hold;
        }

        return (0f, false, true);
    }

    private void Promote(int rank, float time)
    {
        // Counted first, because SetRank reads it.
        _announced++;
        ScheduleUnlocks(time, rank);
        (_flash, _pop) = (1f, 1f);
        SetRank(rank);
        AudioPlayer.Cue2D("UI/sting__levelup", Sfx.WaveEnd, 0.85f, 1.2f);
    }

    private void SetRank(int rank)
    {
        _shownRank = rank;
        _insignia.Sprite = MenuKit.RankInsignia(rank);
        // The tag needs the room that a long title takes.
        _rankLine.Text = $"{(_announced > 0 ? Profile.RankShort(rank) : Profile.RankTitleUpper(rank))}  ·  {Profile.RankNumberText(rank)}";
        _pill.Object.SetActive(_announced > 0);
        if (_announced == 0) return;
        _promoted.Text = _announced == 1 ? "PROMOTED" : $"PROMOTED  +{_announced}";
        _pill.Rect.SizeDelta = new Vector2(_promoted.PreferredWidth + 24f, 30f);
        // 62 and 460 are the left edge and the width of _rankLine in BuildRank and must change
        // with them. The tag follows the text by 18, so it starts at 540 at the furthest.
        _pill.Rect.Position = new Vector2(62f + Math.Min(_rankLine.PreferredWidth, 460f) + 18f, -20f);
    }

    private void ShowXp(float fill, bool holds)
    {
        var span = Profile.XpForRank(_shownRank + 1) - Profile.XpForRank(_shownRank);
        // A fill of 0.25 in a rank that spans 2,000 gives 500. The codes are negative so that they
        // can't be taken for an amount.
        var into = holds ? -3 : _shownRank >= Profile.MaxLevel ? -2 : Maths.RoundToInt(fill * span);
        if (into == _xpShown) return;
        _xpShown = into;
        _rankXp.Text = into switch
        {
            -3 => "<color=#FFB840>RANK UP</color>",
            -2 => "MAX LEVEL",
            _ => string.Create(CultureInfo.InvariantCulture, $"{into:N0} / {span:N0} XP"),
        };
    }
}
