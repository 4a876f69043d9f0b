namespace Quellor;

/// <summary>The model of a gun that falls to the ground, and lies there on its side. Those that are taken wait for the next gun of their kind.</summary>
public sealed class DroppedGun
{
    private const float Gravity = 9.81f, LeastFall = 0.12f;

    /// <summary>Metres above the ground, so that nothing of it sinks in.</summary>
    private const float Above = 0.008f;

    /// <summary>Metres above the place from which its ground is felt for: what is higher is a wall.</summary>
    private const float LooksFrom = 0.5f;

    /// <summary>Metres that its soft shadow is larger than the gun.</summary>
    private const float ShadowReach = 0.16f;

    /// <summary>Seconds in which one that nobody has taken sinks into the ground, as the dead do.</summary>
    private const float SinkTime = 1.4f;

    private static readonly Dictionary<WeaponData, Stack<DroppedGun>> Spare = [];
    private static readonly List<DroppedGun> Sinking = [];

    private readonly WeaponData _data;
    private readonly SceneObject _root;
    private readonly Transform _gun;
    private readonly Bounds _size;
    private readonly Transform _shadow;
    private (Vector3 Place, Quaternion Turn) _from, _rest;
    private float _fallen, _fallTime, _yaw, _sunk;

    /// <summary>What it lies on.</summary>
    private Collider? _ground;

    private DroppedGun(WeaponData data)
    {
        _data = data;
        _root = new SceneObject($"[GunDrop] {data.displayName}");
        _gun = new SceneObject("Gun", _root.Transform).Transform;
        if (ArtRegistry.I?.Weapon(data) is { } art) GunArt.Build(art, _gun, Layers.Default, castShadows: false, data.weaponClass != WeaponClass.Sidearm, data);
        _size = GunArt.LocalBounds(_gun);
        if (_size.Size.LengthSquared() < 0.0001f) _size = Bounds.Around(new Vector3(0f, 0f, 0.3f), new Vector3(0.08f, 0.2f, 0.8f));
        _shadow = Primitives.Make("ContactShadow", Primitives.Quad, FxMaterials.ContactShadow, _root.Transform).Transform;
        _shadow.Object.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
    }

    private Vector3 ShadowSize => new(_size.Size.Z + ShadowReach, _size.Size.Y + ShadowReach, 1f);

    /// <summary>Its middle, where it comes to lie.</summary>
    public Vector3 Center { get; private set; }

    public bool Exists => _root.Exists();

    public static DroppedGun Take(WeaponData data)
    {
        while (Spare.TryGetValue(data, out var waiting) && waiting.TryPop(out var known))
            if (known.Exists) return known;
        return new DroppedGun(data);
    }

    /// <summary>Makes one before it is needed, with its picture: no fight waits for either.</summary>
    public static void Prepare(WeaponData data)
    {
        if (Spare.ContainsKey(data)) return;
        new DroppedGun(data).PutAway();
        WeaponThumbs.Get(data);
    }

    public void PutAway()
    {
        if (!Exists) return;
        _root.SetActive(false);
        if (!Spare.TryGetValue(_data, out var waiting)) waiting = Spare[_data] = new Stack<DroppedGun>(2);
        waiting.Push(this);
    }

    /// <summary>Its time is over.</summary>
    public void Sink()
    {
        _sunk = 0f;
        Sinking.Add(this);
    }

    public static void SinkAll(float delta) => Sinking.RemoveAll(gun => !gun.Exists || gun.IsSunk(delta));

    /// <param name="held">Where it was before; null when it lies there already.</param>
    public void Lie(Vector3 at, float yaw, (Vector3 Place, Quaternion Turn)? held)
    {
        const float reach = 40f, free = 0.02f;
        var (below, normal) = ShownGround.Below(at + Vector3.UnitY * LooksFrom, reach, out var ground) ? (ground.Point, ground.Normal) : (at, Vector3.UnitY);
        var (floor, along, least) = (below, Vector3.UnitZ, float.MaxValue);
        // Beside a wall it comes to lie along it.
        foreach (var turned in (ReadOnlySpan<float>)[0f, 45f, -45f, 90f, -90f, 135f, -135f, 180f])
        {
            var (onto, line) = Rest(below, Look.Yaw(yaw + turned).Forward());
            var hidden = Hidden(onto, line);
            if (hidden >= least) continue;
            (floor, along, least) = (onto, line, hidden);
            if (hidden < free) break;
        }

        var up = normal.OnPlane(along).Direction();
        (_ground, _yaw) = (ground.Collider, yaw);
        _root.SetActive(true);
        _root.Transform.SetPose(floor, Quaternion.Identity);
        var turn = Look.Along(along, up) * Look.Euler(0f, 0f, 90f);
        _gun.SetPose(floor + up * (Above - _size.Min.X) - Vector3.Transform(Vector3.UnitY * _size.Center.Y, turn), turn);
        Center = _gun.TransformPoint(_size.Center);
        _shadow.LocalScale = ShadowSize;
        _shadow.SetPose(Center - up * (0.5f * (_size.Size.X + Above)), Look.Along(-up, Vector3.Cross(-up, _gun.Forward)));
        _rest = (_gun.Position, turn);
        _from = held ?? _rest;
        (_fallen, _fallTime) = (0f, MathF.Sqrt(2f * Math.Max(0f, _from.Place.Y - _rest.Place.Y) / Gravity));
        Move(0f);
    }

    /// <summary>It lies on two points with its middle between them: on the edges of steps, or with one end on something low.</summary>
    private (Vector3 Floor, Vector3 Along) Rest(Vector3 below, Vector3 way)
    {
        const int Looks = 16;
        const float same = 0.001f;
        Span<(float Ahead, float Height)> felt = stackalloc (float, float)[Looks + 1];
        for (var i = 0; i <= Looks; i++)
        {
            var ahead = Maths.Lerp(_size.Min.Z, _size.Max.Z, i / (float)Looks);
            felt[i] = (ahead, ShownGround.Below(below + way * ahead + Vector3.UnitY * LooksFrom, LooksFrom + Math.Abs(ahead), out var there) ? there.Point.Y - below.Y : 0f);
        }

        var (rise, lowest) = (0f, float.MaxValue);
        for (var i = 0; i < Looks; i++)
            for (var k = i + 1; k <= Looks; k++)
            {
                var (slope, height) = ((felt[k].Height - felt[i].Height) / (felt[k].Ahead - felt[i].Ahead), float.MinValue);
                foreach (var (ahead, up) in felt) height = Math.Max(height, up - slope * (ahead - _size.Center.Z));
                if (height < lowest - same) (rise, lowest) = (slope, height);
            }

        return (below + Vector3.UnitY * (lowest - rise * _size.Center.Z), (way + Vector3.UnitY * rise).Direction());
    }

    /// <summary>Metres of it that stick in something.</summary>
    private float Hidden(Vector3 floor, Vector3 along)
    {
        var from = floor + Vector3.UnitY * (Above + 0.5f * _size.Size.X);
        return Beyond(along, _size.Max.Z) + Beyond(-along, -_size.Min.Z);

        float Beyond(Vector3 way, float length) => Physics.Ray(from, way, length, Combatant.ShownMask, out var wall) ? length - wall.Distance : 0f;
    }

    public void Fall(float delta)
    {
        if (!Exists) return;
        // Crates break, and a gun that lay on them comes down.
        if (_ground is { Running: false }) Lie(_root.Transform.Position, _yaw, (_gun.Position, _gun.Rotation));
        Move(delta);
    }

    /// <summary>What still falls comes down first.</summary>
    private bool IsSunk(float delta)
    {
        Fall(delta);
        if (_fallen >= 0f) return false;
        _sunk += delta / SinkTime;
        var size = _size.Size;
        var height = Above + Math.Abs(_gun.Right.Y) * size.X + Math.Abs(_gun.Up.Y) * size.Y + Math.Abs(_gun.Forward.Y) * size.Z;
        _gun.Position = _rest.Place - Vector3.UnitY * Maths.SmoothStep(0f, height, _sunk);
        _shadow.LocalScale = ShadowSize * Math.Max(0f, 1f - _sunk);
        if (_sunk < 1f) return false;
        PutAway();
        return true;
    }

    private void Move(float delta)
    {
        if (_fallen < 0f) return;
        _fallen += delta;
        var part = _fallTime < LeastFall ? 1f : Maths.Clamp01(_fallen / _fallTime);
        var place = Vector3.Lerp(_from.Place, _rest.Place, part) with { Y = Maths.Lerp(_from.Place.Y, _rest.Place.Y, part * part) };
        _gun.SetPose(place, Quaternion.Slerp(_from.Turn, _rest.Turn, part));
        _shadow.Object.SetActive(part >= 1f);
        if (part >= 1f) _fallen = -1f;
    }

    /// <summary>The ray meets the gun, or comes close to it.</summary>
    public bool IsMetBy(Vector3 origin, Vector3 way, float reach)
    {
        const float around = 0.08f;
        var (from, along) = (_gun.InverseTransformPoint(origin), _gun.InverseTransformDirection(way));
        var box = _size.Grown(around);
        var (near, far) = (0f, reach);
        for (var axis = 0; axis < 3; axis++)
        {
            if (Math.Abs(along[axis]) < 1e-6f)
            {
                if (from[axis] < box.Min[axis] || from[axis] > box.Max[axis]) return false;
                continue;
            }

            var (a, b) = ((box.Min[axis] - from[axis]) / along[axis], (box.Max[axis] - from[axis]) / along[axis]);
            (near, far) = (Math.Max(near, Math.Min(a, b)), Math.Min(far, Math.Max(a, b)));
        }

        return near <= far;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Clear()
    {
        Spare.Clear();
        Sinking.Clear();
    }
}
