namespace Quellor;

/// <summary>The rooms behind the gates: who is in one, which gate is near, and where the way out leads. Worked out once a scene.</summary>
public static class SpawnPockets
{
    private const float Pad = 5f;
    private const float InnerFromGate = 1.5f;

    /// <summary>Metres before a gate at which lies what falls in it.</summary>
    private const float BeforeGate = 1f;

    private const float Below = 3f;
    private const float Above = 5f;

    /// <summary>Metres in front of the gate at which the way out may end, best first.</summary>
    private static readonly float[] ExitDistances = [6f, 8f, 4f, 10f, 2f, 12f];

    private static Room[] _rooms = [];
    private static int _builtFor = int.MinValue;

    private struct Room
    {
        public Bounds Box;
        public Vector3 Gate;

        /// <summary>From the room through the gate into the map.</summary>
        public Vector3 Inward;

        public Vector3 Exit;
        public bool ExitKnown;
    }

    /// <summary>The room that holds this point, or -1.</summary>
    public static int RoomAt(Vector3 point)
    {
        Ensure();
        for (var i = 0; i < _rooms.Length; i++)
            if (_rooms[i].Box.Contains(point)) return i;
        return -1;
    }

    public static bool Contains(Vector3 point) => RoomAt(point) >= 0;

    /// <summary>In a room or in its gate, where bars keep players out.</summary>
    public static bool BarsPlayers(Vector3 point)
    {
        Ensure();
        foreach (ref readonly var room in _rooms.AsSpan())
            if (room.Box.Contains(point - room.Inward * InnerFromGate)) return true;
        return false;
    }

    public static bool NearGate(Vector3 point, float radius)
    {
        Ensure();
        foreach (ref readonly var room in _rooms.AsSpan())
            if (Maths.FlatDistance(room.Gate, point) < radius && MathF.Abs(room.Gate.Y - point.Y) < 4f) return true;
        return false;
    }

    /// <summary>Where to go from inside a room; false for a point in none.</summary>
    public static bool TryExit(Vector3 point, out Vector3 exit)
    {
        exit = point;
        var index = RoomAt(point);
        if (index < 0) return false;
        ref var room = ref _rooms[index];
        if (!room.ExitKnown) FindExit(ref room);
        exit = room.Exit;
        return true;
    }

    /// <summary>Where players get at what somebody lets fall here: outside, if he stands in a room or in its gate.</summary>
    public static Vector3 InReach(Vector3 point)
    {
        if (TryExit(point, out var exit)) return exit;
        foreach (ref readonly var room in _rooms.AsSpan())
            if (room.Box.Contains(point - room.Inward * InnerFromGate)) return point + room.Inward * (Vector3.Dot(room.Gate - point, room.Inward) + BeforeGate);
        return point;
    }

    private static void FindExit(ref Room room)
    {
        room.ExitKnown = true;
        room.Exit = room.Gate;
        if (!Navigation.Sample(room.Gate, 2f, out var gate)) return;
        foreach (var distance in ExitDistances)
        {
            if (!Navigation.Sample(gate + room.Inward * distance, 2.5f, out var outside) || Contains(outside)) continue;
            if (!Navigation.Joins(gate, outside)) continue;
            room.Exit = outside;
            return;
        }
    }

    private static void Ensure()
    {
        if (_builtFor == Scenes.Active.Handle) return;
        _builtFor = Scenes.Active.Handle;
        var rooms = new List<Room>();
        foreach (var region in Scenes.FindAll<SpawnRegion>())
            if (Array.Exists(region.points, point => point.Exists())) rooms.Add(RoomOf(region));
        _rooms = [.. rooms];
    }

    private static Room RoomOf(SpawnRegion region)
    {
        var box = Bounds.Empty;
        var sum = Vector3.Zero;
        var count = 0;
        foreach (var point in region.points)
        {
            if (!point.Exists()) continue;
            box = box.With(point.Position);
            sum += point.Position;
            count++;
        }

        Vector3 gate = region.GatePosition, way = sum / count - gate, low = box.Min - new Vector3(Pad, Below, Pad), high = box.Max + new Vector3(Pad, Above, Pad);
        var axis = MathF.Abs(way.Z) > MathF.Abs(way.X) ? 2 : 0;
        var inward = Vector3.Zero;
        if (way[axis] > 0f) (low[axis], inward[axis]) = (gate[axis] + InnerFromGate, -1f);
        else (high[axis], inward[axis]) = (gate[axis] - InnerFromGate, 1f);
        return new Room { Box = new Bounds(low, high), Gate = gate, Inward = inward };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _rooms = [];
        _builtFor = int.MinValue;
    }
}
