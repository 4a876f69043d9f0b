/*
 * Lists what the promotions of a run opened, in up to four rows under the rank bar, and sets the
 * height of the panel. FillUnlocks gathers the items of each new rank, merges and thins them,
 * fills the rows and calls Relayout. A row then waits with ShowsAt at float.MaxValue until
 * ScheduleUnlocks gives it a time, at its rank's promotion or once the bar has come to rest.
 * AnimateUnlocks fades and slides the rows by those times.
 */
namespace Quellor;

/// <summary>What the new ranks have opened, a row each; the panel is as high as they need.</summary>
public sealed partial class GameOverPanel
{
    private const int UnlockRowsMax = 4;
    /// <summary>
    /// Includes a gap of 4 below each row.
    /// </summary>
    private const float UnlockRowH = 40f;

    private static readonly Vector2 ArtSize = new(62f, 28f);

    private readonly UnlockRow[] _unlocks = new UnlockRow[UnlockRowsMax];
    private LocText _moreLine = null!;
    private int _unlockCount;

    /// <summary>
    /// Group fades the row and Inner slides, while the outer element belongs to Relayout, so the
    /// two movements don't overwrite each other.
    /// </summary>
    private sealed record UnlockRow(CanvasGroup Group, UiRect Inner, UiRawImage Art, UiImage Icon, LocText Text)
    {
        public int Rank { get; set; }

        /// <summary>When it slides in, on the clock of the rank bar.</summary>
        public float ShowsAt { get; set; }
    }

    /// <summary>Several levels that each brought prestige points become one row, where the first of them stood.</summary>
    internal static void MergePrestigeRows(List<UnlockKinds.Info> rows)
    {
        // Rows for levels 10, 12 and 14 become LEVEL 10-14 with their points added up. A single
        // row is converted too, since Show picks its wording by the new id.
        var first = rows.FindIndex(static row => row.id == "prestige");
        if (first < 0) return;
        var (low, high, points) = (rows[first].rank, rows[first].rank, 0);
        foreach (var row in rows)
            if (row.id == "prestige") (low, high, points) = (Math.Min(low, row.rank), Math.Max(high, row.rank), points + PrestigeWebData.PointsAtLevel(row.rank));
        // Copied before RemoveAll takes the row away. With the lowest rank, ScheduleUnlocks brings
        // it in at the first of these promotions.
        var merged = rows[first] with { id = "prestige.sum", rank = low, name = UnlockKinds.Points(points), type = low == high ? $"LEVEL {low}" : $"LEVEL {low}-{high}" };
        rows.RemoveAll(static row => row.id == "prestige");
        // No row before this index was removed, so it still marks the same place.
        rows.Insert(Math.Min(first, rows.Count), merged);
    }

    private void BuildUnlocks()
    {
        var (top, left) = (new Vector2(0f, 1f), new Vector2(0f, 0.5f));
        var width = W - 2f * Pad;
        for (var i = 0; i < UnlockRowsMax; i++)
        {
            var row = UiKit.Rect("Unlock", _rank, top, top, Vector2.Zero, new Vector2(width, UnlockRowH - 4f));
            var inner = UiKit.Stretch("Inner", row);
            UiKit.Image("Band", inner, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White.WithAlpha(0.045f)).Rect.Stretch();
            UiKit.Image("Stripe", inner, left, left, Vector2.Zero, new Vector2(3f, UnlockRowH - 4f), UiTheme.Accent);
            // Art and icon share their centre at 44. The art covers 13 to 75, and the text starts
            // at 86.
            var art = UiKit.Rect("Art", inner, left, new Vector2(0.5f), new Vector2(44f, 0f), ArtSize).Object.Add<UiRawImage>();
            art.IsTarget = false;
            var icon = UiKit.Image("Icon", inner, left, new Vector2(0.5f), new Vector2(44f, 0f), new Vector2(28f), new Color(1f, 0.62f, 0.3f));
            icon.KeepAspect = true;
            var text = UiKit.Text("Text", inner, left, left, new Vector2(86f, 0f), new Vector2(width - 100f, UnlockRowH - 4f), 21, TextAlign.Left, UiKit.Ink, bold: true);
            MenuSkin.OneLine(text);
            _unlocks[i] = new UnlockRow(row.Object.Add<CanvasGroup>(), inner, art, icon, text);
        }

        _moreLine = UiKit.Text("More", _rank, top, top, Vector2.Zero, new Vector2(width, 24f), 18, TextAlign.Left, UiKit.Dim, bold: true);
    }

    private void FillUnlocks(int first, int last)
    {
        var items = new List<UnlockKinds.Info>();
        // Starts one above the first rank, which the run didn't bring; without a promotion the
        // list stays empty.
        for (var rank = first + 1; rank <= last; rank++) items.AddRange(UnlockKinds.InfoAt(rank));
        MergePrestigeRows(items);
        // Among others, a rank that brought nothing needs no word.
        if (items.Count > UnlockRowsMax) items.RemoveAll(static item => item.id == UnlockKinds.Nothing);
        // Taken before the sold items go, so it counts all that get no row: 3 out of 7 items,
        // whether the loop or the limit of four drops them. At zero or below, the line stays
        // empty.
        var more = items.Count - UnlockRowsMax;
        // The rest can be seen in the armories. They know nothing of maps and partners, so those keep their rows.
        for (var i = items.Count - 1; i >= 0 && items.Count > UnlockRowsMax; i--)
            if (items[i].IsSold) items.RemoveAt(i);
        // If too few items are sold ones, the list is still too long here, and its last entries
        // get no row.
        _unlockCount = Math.Min(items.Count, UnlockRowsMax);
        for (var i = 0; i < UnlockRowsMax; i++)
        {
            _unlocks[i].Group.Object.SetActive(i < _unlockCount);
            (_unlocks[i].Group.Alpha, _unlocks[i].ShowsAt) = (0f, float.MaxValue);
            if (i < _unlockCount) Show(_unlocks[i], items[i]);
        }

        _moreLine.Text = more > 0 ? $"+{more} more {(more == 1 ? "unlock" : "unlocks")}  ·  see the armories" : "";
        // Comes last, because the height depends on the number of rows and on whether _moreLine
        // has text.
        Relayout();
    }

    private static void Show(UnlockRow row, UnlockKinds.Info item)
    {
        row.Rank = item.rank;
        PromotionHud.ArtFor(item, row.Art, row.Icon, ArtSize.X, ArtSize.Y);
        row.Text.Text = item.id == "prestige.sum"
            ? $"<color=#FFB840>{item.type}</color>   {item.name}"
            : $"<color=#FFB840>RANK {item.rank}</color>   {(item.id == UnlockKinds.Nothing ? "" : $"{item.name}   ")}<color=#EDEBE08C>{item.Line}</color>";
    }

    /// <summary>A promotion brings its own rows along; the rest comes when the bar has come to rest.</summary>
    private void ScheduleUnlocks(float time, int? rank)
    {
        // A promotion at 2.0 s with two rows shows them at 2.35 s and 2.49 s.
        var (wait, gap) = rank is null ? (0.1f, 0.12f) : (0.35f, 0.14f);
        foreach (var row in _unlocks.AsSpan(0, _unlockCount))
        {
            // A row that has its time keeps it, so AnimateUnlocks can call this in each frame once
            // the bar is done.
            if (row.ShowsAt < float.MaxValue || (rank is not null && rank != row.Rank)) continue;
            row.ShowsAt = time + wait;
            wait += gap;
        }
    }

    private void AnimateUnlocks(float time, bool done)
    {
        if (done) ScheduleUnlocks(time, null);
        for (var i = 0; i < _unlockCount; i++)
        {
            // A row without a time gives a hugely negative number, which is clamped to 0;
            // otherwise the fade takes 0.2 s.
            var (row, part) = (_unlocks[i], Maths.Clamp01((time - _unlocks[i].ShowsAt) / 0.2f));
            // The alpha is still that of the last frame, so the sound comes once, when the row
            // first becomes visible.
            if (part > 0f && row.Group.Alpha <= 0f) AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, 0.35f, 1.4f + 0.06f * i, 1f + 0.05f * i);
            row.Group.Alpha = part;
            row.Inner.Position = new Vector2(-24f * (1f - Maths.Rise(0f, 1f, part)), 0f);
        }

        _moreLine.Color = UiKit.Dim.WithAlpha(done ? 0.55f : 0f);
    }

    /// <summary>Everything below the rows moves with what there is to say.</summary>
    private void Relayout()
    {
        // Distance down from the top of the panel. In one column without a share line it is 280 +
        // 7 * 42 + 14 = 588.
        var below = Wide ? CardTop + CardH + 24f : RowsTop + _rows.Length * RowH + (_shareLine.Text.Length > 0 ? ShareH : 0f) + 14f;
        _rank.Position = new Vector2(Pad, -below);
        for (var i = 0; i < UnlockRowsMax; i++) _unlocks[i].Inner.Parent!.Position = new Vector2(0f, -RankHeight - i * UnlockRowH);
        _moreLine.Rect.Position = new Vector2(10f, -RankHeight - _unlockCount * UnlockRowH - 2f);
        // Two unlock rows with neither a near line nor a more line make 588 + 112 + 80 + 18 = 798,
        // plus the button and the padding.
        var height = below + RankHeight + _unlockCount * UnlockRowH + (_moreLine.Text.Length > 0 ? 26f : 0f) + 18f + ButtonH + Pad;
        _panel.SizeDelta = new Vector2(W, height);
        // With a side column this replaces the size just set by one that also holds the numbers;
        // without one it does nothing.
        FitWide(height);
    }
}
