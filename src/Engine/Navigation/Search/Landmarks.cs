using System.Runtime.Intrinsics;

namespace Quellor.Engine;

/// <summary>
/// Tells at once how long a way must be at least, detours included: whoever is far nearer to some landmark than his goal is has as much to walk.
/// A search that knows this doesn't look into every corner that only seems to be on the way. Obstacles make ways longer, never shorter, so it holds
/// for all meshes over this ground.
/// </summary>
internal sealed class Landmarks
{
    /// <summary>As many as the processor compares in one step.</summary>
    private const int Count = 16;

    /// <summary>How much longer than it is a way may seem that runs aslant over the cells.</summary>
    public const float Aslant = 1.08f;

    /// <summary>Measured at the same time.</summary>
    private const int AtOnce = 4;

    private readonly WalkableCells _cells;
    private readonly ushort[] _far;

    public Landmarks(WalkableCells cells, GroundDrop[] drops)
    {
        _cells = cells;
        _far = new ushort[cells.Heights.Length * Count];
        _far.AsSpan().Fill(GroundSurvey.Unreached);
        var surveys = new GroundSurvey[AtOnce];
        for (var i = 0; i < AtOnce; i++) surveys[i] = new GroundSurvey(cells, drops);
        if (!MeasureMainGround(surveys[0])) return;

        // The first is the place farthest from anywhere, the next one farthest from that: they end up in corners, upstairs and behind long detours.
        var nearest = (ushort[])surveys[0].Lengths.Clone();
        var places = new (int Column, int Floor)[AtOnce];
        for (var done = 0; done < Count; done += AtOnce)
        {
            var guess = (ushort[])nearest.Clone();
            for (var i = 0; i < AtOnce; i++)
            {
                places[i] = Farthest(guess);
                TakeNear(guess, places[i].Column);
            }

            var first = done;
            Parallel.For(0, AtOnce, i =>
            {
                surveys[i].Measure(places[i].Column, places[i].Floor);
                for (var floor = 0; floor < nearest.Length; floor++) _far[floor * Count + first + i] = surveys[i].Lengths[floor];
            });
            foreach (var survey in surveys)
                for (var floor = 0; floor < nearest.Length; floor++) nearest[floor] = Math.Min(nearest[floor], survey.Lengths[floor]);
        }
    }

    /// <summary>Metres that the way between two floors takes at least, times <see cref="Aslant"/> at most.</summary>
    public float Between(int floor, int other)
    {
        Vector256<ushort> a = Vector256.LoadUnsafe(ref _far[0], (nuint)(floor * Count)), b = Vector256.LoadUnsafe(ref _far[0], (nuint)(other * Count));
        var apart = Vector256.Max(a, b) - Vector256.Min(a, b);
        var most = Vector128.Max(apart.GetLower(), apart.GetUpper());
        var longest = 0;
        for (var i = 0; i < Count / 2; i++) longest = Math.Max(longest, most[i]);
        return longest * _cells.Cell / GroundSurvey.Side;
    }

    /// <summary>From any place on the largest piece of ground; false when there is none.</summary>
    private bool MeasureMainGround(GroundSurvey survey)
    {
        var seen = new bool[survey.Lengths.Length];
        var (best, most) = ((Column: 0, Floor: -1), 0);
        for (var column = 0; column < _cells.Width * _cells.Depth; column++)
            for (var floor = _cells.Start[column]; floor < _cells.Start[column + 1]; floor++)
            {
                if (seen[floor] || _cells.Areas[floor] == NavigationArea.Blocked) continue;
                survey.Measure(column, floor);
                var reached = 0;
                for (var i = 0; i < seen.Length; i++)
                {
                    if (survey.Lengths[i] == GroundSurvey.Unreached) continue;
                    seen[i] = true;
                    reached++;
                }

                if (reached > most) (best, most) = ((column, floor), reached);
                // Nothing larger can come.
                if (most * 2 > seen.Length) return true;
            }

        if (most > 0) survey.Measure(best.Column, best.Floor);
        return most > 0;
    }

    private (int Column, int Floor) Farthest(ushort[] lengths)
    {
        var (best, most) = ((0, 0), -1);
        for (var column = 0; column < _cells.Width * _cells.Depth; column++)
            for (var floor = _cells.Start[column]; floor < _cells.Start[column + 1]; floor++)
                if (lengths[floor] != GroundSurvey.Unreached && lengths[floor] > most) (best, most) = ((column, floor), lengths[floor]);
        return best;
    }

    /// <summary>Until the ways to a new landmark are measured, they count as straight.</summary>
    private void TakeNear(ushort[] lengths, int place)
    {
        int x = place % _cells.Width, z = place / _cells.Width;
        for (var column = 0; column < _cells.Width * _cells.Depth; column++)
        {
            var straight = (ushort)(GroundSurvey.Side * MathF.Sqrt((column % _cells.Width - x) * (column % _cells.Width - x) + (column / _cells.Width - z) * (column / _cells.Width - z)));
            for (var floor = _cells.Start[column]; floor < _cells.Start[column + 1]; floor++)
                if (lengths[floor] != GroundSurvey.Unreached) lengths[floor] = Math.Min(lengths[floor], straight);
        }
    }
}
