namespace Quellor;

/// <summary>
/// Where marks over the world stand in this frame, so that the next ones keep clear of them, of the corners of the display, and of the news.
/// Boxes count from the middle of the display.
/// </summary>
internal static partial class MarkRoom
{
    private const float Gap = 3f;
    private const int MostSteps = 8;

    /// <summary>How many marks stand beside one another at most where the rim has no more room.</summary>
    private const int Columns = 4;

    private static readonly string[] Corners = ["Column/Radar", "Column/WavePanel", "Column/SquadStrip", "Column/Challenge", "Vitals", "Ammo"];

    /// <summary>What is said stands on a plate as wide as its words.</summary>
    private static readonly string[] Strips = ["Subtitles", "EnemySubtitles", "RadioSubtitle"];

    private static readonly List<HudBox> Taken = new(16);

    /// <summary>Buttons on the glass. They cover only marks at the rim: others stay where they belong.</summary>
    private static readonly List<HudBox> Buttons = new(16);
    private static long _frame = -1;

    /// <summary>How many of those boxes aren't marks themselves.</summary>
    private static int _told;

    /// <summary>Of the display, from its middle.</summary>
    private static float _top;

    /// <summary>The first marks of a frame find only the display itself taken.</summary>
    public static void Open(UiRect hud)
    {
        if (_frame == Clock.Frame) return;
        (_frame, _top) = (Clock.Frame, hud.Size.Y * 0.5f);
        Taken.Clear();
        Buttons.Clear();
        foreach (var button in HudPlacement.KeepOut) Buttons.Add(button.Moved(hud.Size.X * -0.5f, -_top));
        foreach (var corner in Corners)
        {
            if (hud.Transform.Find(corner)?.Object.Get<UiRect>() is { } rect && rect.Object.ActiveSelf) Take(hud, rect);
        }

        foreach (var strip in Strips)
        {
            if (hud.Transform.Find(strip) is { } said && said.Object.Get<CanvasGroup>() is { Alpha: > 0f } && said.Children[0].Object.Get<UiRect>() is { } plate) Take(hud, plate);
        }

        // The coach's word stands beside the mark that it leads to, and goes where that goes.
        if (StationMarkers.CoachBox is null && hud.Transform.Find("TutorialCoach/Chip")?.Object.Get<UiRect>() is { } word && Shows(word, hud)) Take(hud, word);
        TakeHoles(hud);
        TakeNews(hud);
        _told = Taken.Count;
    }

    /// <summary>Where the glass has a camera, nothing is seen.</summary>
    private static void TakeHoles(UiRect hud)
    {
        var (unit, middle) = (HudScale.PerPixel, hud.Size * 0.5f);
        foreach (var hole in HudEdges.Now.cutouts ?? [])
            Taken.Add(new HudBox(hole.x0 * unit - middle.X, hole.y0 * unit - middle.Y, hole.x1 * unit - middle.X, hole.y1 * unit - middle.Y));
    }

    private static void Take(UiRect hud, UiRect rect) => Take(hud, rect, Vector2.Zero, rect.Size);

    private static void Take(UiRect hud, UiRect rect, Vector2 from, Vector2 to)
    {
        var (low, high) = (hud.From(rect, from) - hud.Size * 0.5f, hud.From(rect, to) - hud.Size * 0.5f);
        Taken.Add(new HudBox(low.X, low.Y, high.X, high.Y));
    }

    public static void Take(HudBox box) => Taken.Add(box);

    /// <summary>The display itself says something there.</summary>
    public static void Tell(HudBox box) => Taken.Insert(_told++, box);

    public static bool IsFree(HudBox box) => Across(box, Taken) is null;

    /// <summary>It lies under the display itself, not under another mark.</summary>
    public static bool IsCovered(HudBox box)
    {
        for (var i = 0; i < _told; i++)
            if (box.Overlaps(Taken[i], 0f)) return true;
        return false;
    }

    /// <summary>Takes the next free place for a mark. Where the whole rim is taken, that is beside those who stand there.</summary>
    /// <returns>How far the mark has to move.</returns>
    public static Vector2 Settle(HudBox box, float column, bool atRim)
    {
        var (from, shift) = (box, Shift(box, atRim));
        for (var i = 1; i < Columns && !IsWhole(box.Moved(0f, shift)); i++)
        {
            box = from.Moved(-MathF.CopySign(i * column, from.Cx), 0f);
            shift = Shift(box, atRim);
        }

        Take(box.Moved(0f, shift));
        return new Vector2(box.Cx - from.Cx, shift);
    }

    /// <summary>No rim cuts it off.</summary>
    private static bool IsWhole(HudBox box) => box.y1 <= _top && box.y0 >= -_top;

    /// <summary>How far up or down a mark has to move to be seen whole: towards the middle, unless everything is taken there up to the rim beyond.</summary>
    public static float Shift(HudBox box, bool atRim = false)
    {
        var down = box.Cy > 0f;
        var shift = Shift(box, atRim, down);
        return Math.Abs(box.Cy + shift) + (box.y1 - box.y0) * 0.5f > _top ? Shift(box, atRim, !down) : shift;
    }

    private static float Shift(HudBox box, bool atRim, bool down)
    {
        var shift = 0f;
        for (var step = 0; step < MostSteps && (Across(box.Moved(0f, shift), Taken) ?? (atRim ? Across(box.Moved(0f, shift), Buttons) : null)) is { } other; step++)
            shift = down ? other.y0 - Gap - box.y1 : other.y1 + Gap - box.y0;
        return shift;
    }

    private static HudBox? Across(HudBox box, List<HudBox> taken)
    {
        foreach (var other in taken)
            if (box.Overlaps(other, 0f)) return other;
        return null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Taken.Clear();
        Buttons.Clear();
        Told.Clear();
        _frame = -1;
    }
}
