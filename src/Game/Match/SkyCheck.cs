namespace Quellor;

/// <summary>
/// What stands overhead, anywhere on the map. It is worked out once, while the map loads, so that whoever looks for open sky may ask
/// thousands of times.
/// </summary>
public static class SkyCheck
{
    /// <summary>Metres: the side of a cell, how far around the fight it is known, and from how high it is looked at.</summary>
    private const float Cell = 0.5f, Beyond = 12f, Above = 120f;

    /// <summary>Metres: from one ring around somebody to the next, the farthest way out, and around a place that no roof or wall is near.</summary>
    private const float StepOut = 2.5f, FarthestOut = 60f, RoomOut = 1.5f;

    /// <summary>Metres above the ground from which something is overhead.</summary>
    private const float Underfoot = 0.3f;

    /// <summary>Metres that something without a collider must stand up to be in the way.</summary>
    private const float LeastProp = 0.75f;

    private static int _scene = int.MinValue;
    private static Vector2 _corner;
    private static int _width, _depth;
    private static float _summit;

    /// <summary>By cell: the highest thing that one bumps into, and the highest that one only sees.</summary>
    private static float[] _solid = [], _seen = [];

    private static readonly List<(Vector3 From, Vector3 To)> Cables = [];

    /// <summary>True when nothing may fall onto this place.</summary>
    /// <param name="clearance">Metres above the ground from which things without a collider count: over people's heads, if nobody says otherwise.</param>
    public static bool Covered(Vector3 ground, float clearance = 2.2f)
    {
        Ensure();
        var cell = CellAt(ground);
        return cell < 0
            ? Physics.Ray(ground + Vector3.UnitY * Underfoot, Vector3.UnitY, Above, Combatant.EnvMask, out _)
            : _solid[cell] > ground.Y + Underfoot || _seen[cell] > ground.Y + Math.Max(clearance, Underfoot);
    }

    /// <summary>The nearest open ground on foot; null when there is none around.</summary>
    public static Vector3? WayOut(Vector3 from)
    {
        var (best, least) = ((Vector3?)null, FarthestOut);
        for (var away = StepOut; away < least; away += StepOut)
            for (var yaw = 0f; yaw < 360f; yaw += 22.5f)
            {
                if (!Navigation.Sample(from + Look.Yaw(yaw).Forward() * away, 1f, out var ground) || Covered(ground) || Tops(ground, RoomOut).Highest > ground.Y + RoomOut) continue;
                if (LateSpots.PathLength(from, ground) is var way && way >= 0f && way < least) (best, least) = (ground, way);
            }

        return best;
    }

    /// <summary>The highest thing on the map.</summary>
    public static float Summit
    {
        get
        {
            Ensure();
            return _summit;
        }
    }

    /// <summary>The lowest and the highest top of what stands within so many metres, on the map. Low things without a collider don't count.</summary>
    public static (float Lowest, float Highest) Tops(Vector3 around, float radius)
    {
        Ensure();
        var (x, z, reach) = ((around.X - _corner.X) / Cell - 0.5f, (around.Z - _corner.Y) / Cell - 0.5f, radius / Cell);
        var (low, high) = (float.MaxValue, float.MinValue);
        var (toZ, toX) = (Math.Min(_depth - 1, (int)MathF.Floor(z + reach)), Math.Min(_width - 1, (int)MathF.Floor(x + reach)));
        for (var row = Math.Max(0, (int)MathF.Ceiling(z - reach)); row <= toZ; row++)
            for (var column = Math.Max(0, (int)MathF.Ceiling(x - reach)); column <= toX; column++)
            {
                if ((column - x) * (column - x) + (row - z) * (row - z) > reach * reach) continue;
                var cell = row * _width + column;
                var top = _seen[cell] > _solid[cell] + LeastProp ? _seen[cell] : _solid[cell];
                (low, high) = (Math.Min(low, top), Math.Max(high, top));
            }

        return (low, high);
    }

    /// <summary>Whether a cable hangs, or the arm of a crane passes, within so many metres of this place. Things fall past one, but nobody flies or climbs down beside it.</summary>
    /// <param name="above">Metres over the ground from which they count.</param>
    public static bool HasCable(Vector3 ground, float radius, float above)
    {
        Ensure();
        var at = ground.Flat();
        foreach (var (from, to) in Cables)
        {
            if (Math.Max(from.Y, to.Y) < ground.Y + above) continue;
            var (start, way) = (from.Flat(), (to - from).Flat());
            var nearest = start + way * Maths.Clamp01(Vector3.Dot(at - start, way) / Math.Max(way.LengthSquared(), 1e-6f));
            if ((at - nearest).LengthSquared() < radius * radius) return true;
        }

        return false;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Ensure());

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_scene, _solid, _seen) = (int.MinValue, [], []);
        Cables.Clear();
    }

    private static int CellAt(Vector3 at)
    {
        var (x, z) = ((int)MathF.Floor((at.X - _corner.X) / Cell), (int)MathF.Floor((at.Z - _corner.Y) / Cell));
        return x >= 0 && z >= 0 && x < _width && z < _depth ? z * _width + x : -1;
    }

    private static void Ensure()
    {
        if (_scene == Scenes.Active.Handle) return;
        _scene = Scenes.Active.Handle;
        var half = new Vector2(PlayArea.HalfX + Beyond, PlayArea.HalfZ + Beyond);
        _corner = new Vector2(PlayArea.Centre.X, PlayArea.Centre.Z) - half;
        (_width, _depth) = ((int)(2f * half.X / Cell), (int)(2f * half.Y / Cell));
        (_solid, _seen) = (new float[_width * _depth], new float[_width * _depth]);
        Array.Fill(_seen, float.MinValue);
        Cables.Clear();
        var top = PlayArea.GroundY + Above;
        for (var i = 0; i < _solid.Length; i++)
        {
            var from = new Vector3(_corner.X + (i % _width + 0.5f) * Cell, top, _corner.Y + (i / _width + 0.5f) * Cell);
            _solid[i] = TopBelow(from);
        }

        foreach (var renderer in Scenes.FindAll<MeshRenderer>())
        {
            if (!renderer.Mesh.Exists()) continue;
            // Nobody bumps into a wire, so it is on no layer that is asked for elsewhere.
            if (renderer.Material.Live()?.Effect == SurfaceEffects.Wire) Hang(renderer, half.Length());
            else if ((1 << renderer.Object.Layer & Combatant.EnvMask) != 0 && renderer.Object.GetInParents<Combatant>() is null) Lay(renderer, top);
        }

        // Nobody bumps into its arm either.
        foreach (var crane in Scenes.FindAll<AmbientCrane>()) Cables.AddRange(crane.Swings());
        _summit = Math.Max(_solid.Max(), _seen.Max());
    }

    /// <summary>What breaks doesn't count: whoever stands where a drum has burst has nothing over him.</summary>
    private static float TopBelow(Vector3 from)
    {
        while (Physics.Ray(from, -Vector3.UnitY, 2f * Above, Combatant.EnvMask, out var top))
        {
            if (top.Collider.Object.Get<Destructible>() is null) return top.Point.Y;
            // A ray doesn't see what it starts in.
            from = top.Point - Vector3.UnitY * 0.01f;
        }

        return float.MinValue;
    }

    /// <summary>A wire has no width of its own: each piece is two triangles between the same two places.</summary>
    private static void Hang(MeshRenderer renderer, float within)
    {
        var (mesh, place) = (renderer.Mesh!, renderer.Transform.LocalToWorld);
        for (var i = 0; i + 5 < mesh.Indices.Length; i += 6)
        {
            var (from, to) = (Vector3.Transform(mesh.Positions[mesh.Indices[i]], place), Vector3.Transform(mesh.Positions[mesh.Indices[i + 2]], place));
            if (Maths.FlatDistance(from, PlayArea.Centre) < within) Cables.Add((from, to));
        }
    }

    /// <summary>Notes the highest point of each triangle in the cells whose middle it covers.</summary>
    private static void Lay(MeshRenderer renderer, float top)
    {
        var (mesh, place) = (renderer.Mesh!, renderer.Transform.LocalToWorld);
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var a = Vector3.Transform(mesh.Positions[mesh.Indices[i]], place);
            var b = Vector3.Transform(mesh.Positions[mesh.Indices[i + 1]], place);
            var c = Vector3.Transform(mesh.Positions[mesh.Indices[i + 2]], place);
            var area = (b.X - a.X) * (c.Z - a.Z) - (c.X - a.X) * (b.Z - a.Z);
            if (Math.Abs(area) < 1e-5f || Math.Max(a.Y, Math.Max(b.Y, c.Y)) > top) continue;
            var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            var (fromX, toX) = (First(low.X - _corner.X), Math.Min(_width - 1, Last(high.X - _corner.X)));
            var (fromZ, toZ) = (First(low.Z - _corner.Y), Math.Min(_depth - 1, Last(high.Z - _corner.Y)));
            for (var z = fromZ; z <= toZ; z++)
                for (var x = fromX; x <= toX; x++)
                {
                    var (px, pz) = (_corner.X + (x + 0.5f) * Cell, _corner.Y + (z + 0.5f) * Cell);
                    var v = ((px - a.X) * (c.Z - a.Z) - (c.X - a.X) * (pz - a.Z)) / area;
                    var w = ((b.X - a.X) * (pz - a.Z) - (px - a.X) * (b.Z - a.Z)) / area;
                    if (v < 0f || w < 0f || v + w > 1f) continue;
                    ref var highest = ref _seen[z * _width + x];
                    highest = Math.Max(highest, a.Y + v * (b.Y - a.Y) + w * (c.Y - a.Y));
                }
        }

        static int First(float along) => Math.Max(0, (int)MathF.Ceiling(along / Cell - 0.5f));
        static int Last(float along) => (int)MathF.Floor(along / Cell - 0.5f);
    }
}
