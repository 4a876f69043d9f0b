namespace Quellor;

/// <summary>
/// The mortar between two men. Each peer digs its own where they stand; it kicks and puffs with every shell of a barrage, and is gone a while
/// after them.
/// </summary>
public sealed class MortarPit : Component
{
    /// <summary>Metres within which men share a pit, keep it, and their shells leave from it.</summary>
    private const float Shared = 5f, Kept = 6f;

    private const float GoneAfter = 25f;

    /// <summary>Metres of the recoil, and shares of it a second by which the tube comes back.</summary>
    private const float Kick = 0.06f, Settles = 5f;

    /// <summary>Seconds before a shot at which a man lifts the round, and lets it fall into the tube.</summary>
    private const float Lifts = 0.65f, LetsFall = 0.36f;

    /// <summary>Where the two of a crew stand, as the mortar sees them.</summary>
    internal static readonly Vector3[] CrewPlaces = [new(-0.55f, 0f, -0.15f), new(0.55f, 0f, -0.15f)];

    private static readonly List<MortarPit> Live = new(2);

    private Vector3 _firstMan, _rest;
    private bool _isCentred;
    private Transform? _tube, _muzzle;
    private float _recoil;
    private float _emptyFor;

    public static int Count => Live.Count;

    /// <summary>Where a round is let go.</summary>
    public Vector3 Muzzle => _muzzle.Live()?.Position ?? Transform.Position + Vector3.UnitY;

    /// <summary>The next round is on its way to the muzzle.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>The pit of a man here, dug if there is none. The second man finds himself on its other side.</summary>
    public static MortarPit Dig(Vector3 man, float yaw)
    {
        if (Near(man, Shared) is not { } pit)
        {
            var place = new SceneObject("MortarPit");
            place.Transform.SetPose(man, Look.Yaw(yaw));
            pit = place.Add<MortarPit>(made => made._firstMan = man);
        }
        else if (!pit._isCentred && Maths.FlatDistance(man, pit._firstMan) > 0.2f)
        {
            pit._isCentred = true;
            pit.Transform.Position = (man + pit._firstMan) / 2f;
        }
        else return pit;

        pit.Settle();
        return pit;
    }

    public static MortarPit? Near(Vector3 point, float within = Kept)
    {
        foreach (var pit in Live)
            if ((pit.Transform.Position - point).Flat().LengthSquared() < within * within) return pit;
        return null;
    }

    /// <summary>Everybody sees and hears where it stands.</summary>
    public void Fire()
    {
        (_recoil, IsLoading) = (1f, false);
        var (at, up) = (Muzzle, _tube.Live()?.Up ?? Vector3.UnitY);
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Explosion, at, 1f, Dice.Effects.Range(0.92f, 1.04f), 160f);
        Fx.Impact(at, up, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 1.2f, silent: true);
        Fx.Impact(Transform.Position + Transform.Forward * 0.3f, Vector3.UnitY, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 0.8f, silent: true);
    }

    /// <summary>The next shell leaves in so many seconds. Whoever is near hears it go down the tube.</summary>
    public void Load(float seconds)
    {
        var lifts = seconds is < Lifts and > LetsFall;
        if (IsLoading && !lifts) AudioPlayer.Cue3D("Weapons/mortar__clank", Sfx.MagIn, Muzzle, 0.8f, 1f, 40f);
        IsLoading = lifts;
    }

    protected override void OnCreated()
    {
        Live.Add(this);
        if (Templates.Find("MortarPit")?.Spawn(Transform.Position, Transform.Rotation, Transform) is not { } model) return;
        if (model.Transform.Find("Tube") is not { } tube) return;
        (_tube, _muzzle, _rest) = (tube, tube.Find("Muzzle"), tube.LocalPosition);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    protected override void OnUpdate()
    {
        if (_recoil > 0f && _tube.Exists())
        {
            _recoil = Math.Max(0f, _recoil - Settles * Clock.Delta);
            _tube.LocalPosition = _rest - Vector3.Transform(Vector3.UnitY, _tube.LocalRotation) * (Kick * _recoil);
        }

        _emptyFor = IsManned() ? 0f : _emptyFor + Clock.Delta;
        if (_emptyFor > GoneAfter) Object.Destroy();
    }

    private void Settle()
    {
        if (Physics.Ray(Transform.Position + Vector3.UnitY * 1.5f, -Vector3.UnitY, 4f, Combatant.EnvMask, out var ground)) Transform.Position = ground.Point;
    }

    private bool IsManned()
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Archetype is { role: EnemyRole.MortarCrew } && (enemy.Transform.Position - Transform.Position).Flat().LengthSquared() < Kept * Kept) return true;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
