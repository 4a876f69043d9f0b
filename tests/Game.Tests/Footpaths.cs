namespace Quellor.Game.Tests;

/// <summary>
/// Takes a player's body over all ground of soldiers, from each point of a fine grid to the next, and finds where they walk on and he is stopped: railings,
/// and boxes that only players feel, are nothing to them.
/// </summary>
internal sealed class Footpaths
{
    private const float Grain = 0.2f, Off = 0.09f, Together = 2f;

    /// <summary>In steps: what soldiers cross at once, and the longest way round it that a player takes for one.</summary>
    private const int Across = 6, Around = 30;

    /// <summary>Points of ground that is worth getting to.</summary>
    private const int Smallest = 40;

    private readonly Dictionary<(int X, int Z), List<int>> _columns = [];
    private readonly List<(Vector3 At, int X, int Z)> _places = [];
    private readonly List<List<int>> _soldiers = [], _players = [];
    private readonly CharacterController _body = new SceneObject("Walker") { Layer = GameLayers.Player }.Add<CharacterController>(static body => body.Mask = PlayerMotor.ClimbMask);

    /// <summary>One point of each place where a player is stopped.</summary>
    public static List<Vector3> Closed()
    {
        var search = new Footpaths();
        foreach (var corner in Navigation.Triangles().Vertices) search.Spread(corner);
        var found = search.Compare();
        search._body.Object.DestroyNow();
        return found;
    }

    private void Spread(Vector3 start)
    {
        var (column, next) = ((X: (int)MathF.Floor(start.X / Grain), Z: (int)MathF.Floor(start.Z / Grain)), _places.Count);
        if (!Navigation.Sample(Middle(column.X, column.Z, start.Y), 0.5f, out var ground) || Maths.FlatDistance(ground, Middle(column.X, column.Z, 0f)) > 0.001f) return;
        for (Place(column.X, column.Z, ground); next < _places.Count; next++)
        {
            var (from, x, z) = _places[next];
            foreach (var (dx, dz) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
            {
                if (Navigation.Ray(from, Middle(x + dx, z + dz, from.Y), out var end) || SpawnPockets.Contains(end.Position)) continue;
                var to = Place(x + dx, z + dz, end.Position);
                // Who gets up also gets down.
                if (end.Position.Y < from.Y || (end.Position.Y == from.Y && dx + dz < 0)) continue;
                Join(_soldiers, next, to);
                if (Walks(from, end.Position)) Join(_players, next, to);
            }
        }

        static Vector3 Middle(int x, int z, float y) => new((x + 0.5f) * Grain, y, (z + 0.5f) * Grain);

        static void Join(List<List<int>> ways, int from, int to)
        {
            ways[from].Add(to);
            ways[to].Add(from);
        }
    }

    private int Place(int x, int z, Vector3 at)
    {
        if (!_columns.TryGetValue((x, z), out var column)) _columns[(x, z)] = column = [];
        foreach (var known in column)
            if (MathF.Abs(_places[known].At.Y - at.Y) < 0.3f) return known;
        column.Add(_places.Count);
        _places.Add((at, x, z));
        _soldiers.Add(new List<int>(4));
        _players.Add(new List<int>(4));
        return _places.Count - 1;
    }

    private bool Walks(Vector3 from, Vector3 to)
    {
        // Stairs are ramps to soldiers, so he comes down onto them; below a low ceiling there is no room for that.
        foreach (var above in (ReadOnlySpan<float>)[0.2f, 0.03f])
        {
            _body.Transform.Position = from + Vector3.UnitY * above;
            _body.Move(-Vector3.UnitY * (above + 0.25f));
            if (!Stands(from)) continue;
            for (var i = 0; i < 2; i++) _body.Move((to - _body.Transform.Position).Flat());
            if (Stands(to)) return true;
        }

        return false;
    }

    /// <summary>Where it is too narrow he would be pushed to and fro.</summary>
    private bool Stands(Vector3 at)
    {
        var feet = _body.Transform.Position;
        return Maths.FlatDistance(feet, at) < Off && MathF.Abs(feet.Y - at.Y) < 0.5f
            && !Physics.CheckCapsule(feet + Vector3.UnitY * _body.Radius, feet + Vector3.UnitY * (_body.Height - _body.Radius), _body.Radius - 0.01f, PlayerMotor.ClimbMask);
    }

    private List<Vector3> Compare()
    {
        var found = new List<Vector3>();
        HashSet<int> near = [], reached = [], beyond = [];
        for (var from = 0; from < _places.Count; from++)
        {
            var at = _places[from].At;
            if (_players[from].Count == _soldiers[from].Count || found.Exists(known => Vector3.Distance(known, at) < Together)) continue;
            Walk(_players, from, Around, reached);
            if (reached.Count < Smallest) continue;
            Walk(_soldiers, from, Across, near);
            foreach (var to in near)
            {
                if (reached.Contains(to)) continue;
                Walk(_players, to, Around, beyond);
                if (beyond.Count < Smallest) continue;
                found.Add(at);
                break;
            }
        }

        return found;
    }

    private static void Walk(List<List<int>> ways, int from, int steps, HashSet<int> reached)
    {
        reached.Clear();
        reached.Add(from);
        for (List<int> now = [from], next = []; steps > 0 && now.Count > 0; steps--, (now, next) = (next, now))
        {
            next.Clear();
            foreach (var place in now)
                foreach (var other in ways[place])
                    if (reached.Add(other)) next.Add(other);
        }
    }
}
