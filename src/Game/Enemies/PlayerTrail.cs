namespace Quellor;

/// <summary>Host: where people walk on this map. Standing in one cell counts as one visit.</summary>
public static class PlayerTrail
{
    /// <summary>Metres that a cell is wide and high, and seconds between two looks.</summary>
    private const float Wide = 4f, High = 2.5f, Every = 1f;

    private const int MostCells = 256, Habit = 3;

    private static readonly List<Cell> Cells = new(MostCells);
    private static readonly Dictionary<(int, int, int), int> Places = new(MostCells);
    private static readonly Dictionary<int, (int, int, int)> Last = new(4);
    private static int _scene = int.MinValue;
    private static float _next;

    /// <param name="At">Where somebody was last in it.</param>
    public readonly record struct Cell(Vector3 At, int Visits);

    public static void ServerTick()
    {
        if (Clock.Time < _next) return;
        _next = Clock.Time + Every;
        if (_scene != Scenes.Active.Handle)
        {
            Clear();
            _scene = Scenes.Active.Handle;
        }

        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true }) Note(body.Object.Id, body.Transform.Position);
    }

    /// <summary>The cells that are visited most, the best first. Returns how many there are.</summary>
    public static int Top(Span<Cell> best)
    {
        var count = 0;
        foreach (var cell in Cells)
        {
            if (cell.Visits < Habit) continue;
            var place = count;
            while (place > 0 && best[place - 1].Visits < cell.Visits) place--;
            if (place == best.Length) continue;
            count = Math.Min(count + 1, best.Length);
            for (var i = count - 1; i > place; i--) best[i] = best[i - 1];
            best[place] = cell;
        }

        return count;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Clear()
    {
        Cells.Clear();
        Places.Clear();
        Last.Clear();
        (_scene, _next) = (int.MinValue, 0f);
    }

    internal static void Note(int who, Vector3 at)
    {
        var key = ((int)MathF.Floor(at.X / Wide), (int)MathF.Floor(at.Y / High), (int)MathF.Floor(at.Z / Wide));
        if (Last.TryGetValue(who, out var before) && before == key) return;
        Last[who] = key;
        if (Places.TryGetValue(key, out var known)) Cells[known] = new Cell(at, Cells[known].Visits + 1);
        else if (Cells.Count < MostCells)
        {
            Places[key] = Cells.Count;
            Cells.Add(new Cell(at, 1));
        }
    }
}
