namespace Quellor.Engine;

/// <summary>Measures the ways from one place to all others, from cell to cell.</summary>
internal sealed class GroundSurvey
{
    public const ushort Unreached = ushort.MaxValue;

    /// <summary>Lengths of a step to the side and across, in fifths of a cell.</summary>
    public const int Side = 5, Across = 7;

    /// <summary>More than the longest step, jumps down included.</summary>
    private const int Rounds = 256;

    private readonly WalkableCells _cells;
    private readonly ILookup<int, (int Column, int Floor, int Length)> _jumps;

    /// <summary>Who is reached next, by the length of the way.</summary>
    private readonly List<(int Column, int Floor)>[] _open = [.. Enumerable.Range(0, Rounds).Select(static _ => new List<(int, int)>())];
    private int _waiting;

    public GroundSurvey(WalkableCells cells, GroundDrop[] drops)
    {
        _cells = cells;
        Lengths = new ushort[cells.Heights.Length];
        _jumps = drops.Where(static drop => drop.FromFloor >= 0).SelectMany(drop => new[] { Jump(drop.FromFloor, drop.To, drop.ToFloor, drop), Jump(drop.ToFloor, drop.From, drop.FromFloor, drop) })
            .ToLookup(static jump => jump.From, static jump => jump.Way);
    }

    /// <summary>In fifths of a cell, for each floor.</summary>
    public ushort[] Lengths { get; }

    public void Measure(int column, int floor)
    {
        Lengths.AsSpan().Fill(Unreached);
        Reach(column, floor, 0);
        for (var length = 0; _waiting > 0; length++)
        {
            var now = _open[length % Rounds];
            _waiting -= now.Count;
            foreach (var (from, at) in now)
                if (Lengths[at] == length) GoOn(from, at, length);
            now.Clear();
        }
    }

    private void GoOn(int column, int floor, int length)
    {
        for (var direction = 0; direction < 4; direction++)
        {
            var beside = _cells.Beside(column, floor, direction);
            if (beside < 0) continue;
            var next = _cells.ColumnBeside(column, direction);
            Reach(next, beside, length + Side);
            // Round a corner one goes almost straight, so one free side is enough.
            var left = (direction + 1) & 3;
            if (_cells.Beside(next, beside, left) is >= 0 and var onLeft) Reach(_cells.ColumnBeside(next, left), onLeft, length + Across);
            if (_cells.Beside(next, beside, left ^ 2) is >= 0 and var onRight) Reach(_cells.ColumnBeside(next, left ^ 2), onRight, length + Across);
        }

        if (_jumps.Count == 0) return;
        foreach (var (to, on, far) in _jumps[floor]) Reach(to, on, length + far);
    }

    private void Reach(int column, int floor, int length)
    {
        if (Lengths[floor] <= length) return;
        Lengths[floor] = (ushort)length;
        _open[length % Rounds].Add((column, floor));
        _waiting++;
    }

    /// <summary>A way down counts in both directions: what matters is that no way is shorter than it is measured.</summary>
    private (int From, (int Column, int Floor, int Length) Way) Jump(int from, Vector3 to, int floor, in GroundDrop drop) =>
        (from, (_cells.ColumnAt(to), floor, Math.Clamp((int)(Maths.FlatDistance(drop.From, drop.To) / _cells.Cell * Side), 1, Rounds - 1)));
}
