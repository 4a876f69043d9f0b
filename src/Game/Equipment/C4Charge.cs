namespace Quellor;

/// <summary>A charge that sticks to the first wall or floor it strikes, blinks, and waits for the remote.</summary>
public sealed class C4Charge : ThrownThing
{
    /// <summary>Seconds in the air after which it stays where it is.</summary>
    private const float MaxAirTime = 8f;

    /// <summary>Metres from one charge to the next: they lie side by side, also when they are thrown from one stance.</summary>
    private const float Room = 0.19f;

    private const float Lit = 0.08f, DarkInFlight = 0.3f, DarkStuck = 0.9f;

    private static readonly List<C4Charge> Lying = [];

    private Quaternion _turn = Quaternion.Identity;
    private SceneObject? _light;

    /// <summary>What it sticks to.</summary>
    private Collider? _ground;
    private bool _sticks;
    private float _airTime;
    private float _blinkTimer;

    protected override Vector3 Tumble => new(400f, 0f, 0f);

    public static C4Charge Spawn(int id, Vector3 origin, Vector3 velocity) =>
        Throw<C4Charge>($"C4_{id}", "C4Charge", id, ThrowForm.Charge, origin, velocity, charge => charge._light = charge.Model.Find("Light").Live()?.Object);

    public void Stick(Vector3 at, Quaternion turn)
    {
        Rest(at);
        _turn = turn;
        Seat();
    }

    protected override void OnUpdate()
    {
        // Crates and drums break.
        if (_sticks && _ground.Live() is not { Running: true }) Fall();
        if (!Settled)
        {
            Fly(Clock.Delta);
            if ((_airTime += Clock.Delta) > MaxAirTime) Rest(Transform.Position);
            if (Settled) Seat();
        }

        Blink();
    }

    /// <summary>It lies along the surface, the way it came.</summary>
    protected override void OnStruck(in RayHit hit, Vector3 incoming)
    {
        var along = incoming.OnPlane(hit.Normal);
        if (along.LengthSquared() < 0.0001f) along = Vector3.UnitZ.OnPlane(hit.Normal);
        if (along.LengthSquared() < 0.0001f) along = Vector3.UnitX.OnPlane(hit.Normal);
        _turn = Look.Along(along, hit.Normal);
        Land(Beside(hit));
        Knock(hit, incoming, (0.7f, 0.8f));
        AudioPlayer.Cue3D("Device/claymore__press", Sfx.Beep, hit.Point, 0.3f, 1.2f, 18f);
    }

    protected override void OnDestroyed() => Lying.Remove(this);

    /// <summary>The place where it struck, or the nearest one on the same surface that is free.</summary>
    private Vector3 Beside(in RayHit hit)
    {
        const float off = 0.05f;
        var (struck, normal) = (hit.Point + hit.Normal * ThrowForm.Charge.Lift, hit.Normal);
        if (IsFree(struck)) return struck;
        for (var ring = 1; ring <= 3; ring++)
        {
            for (var turn = 0f; turn < 360f; turn += 60f / ring)
            {
                var way = Vector3.Transform(Vector3.UnitX, _turn * Look.Yaw(turn)) * (Room * 1.01f * ring);
                if (!IsFree(struck + way) || ShownGround.Ray(struck + normal * off, way, way.Length() + off, out _)) continue;
                if (ShownGround.Ray(struck + way + normal * off, -normal, off * 2f, out var below) && Vector3.Dot(below.Normal, normal) > 0.95f) return below.Point + normal * ThrowForm.Charge.Lift;
            }
        }

        return struck;
    }

    private static bool IsFree(Vector3 at)
    {
        foreach (var other in Lying)
            if (Vector3.DistanceSquared(other.Transform.Position, at) < Room * Room) return false;
        return true;
    }

    private void Seat()
    {
        if (!Lying.Contains(this)) Lying.Add(this);
        Transform.Rotation = _turn;
        Model.LocalRotation = Quaternion.Identity;
        var up = Transform.Up;
        _sticks = Physics.Ray(Transform.Position + up * 0.05f, -up, 0.15f, Combatant.EnvMask, out var ground);
        _ground = ground.Collider;
    }

    private void Fall()
    {
        _sticks = false;
        _airTime = 0f;
        Lying.Remove(this);
        FlyOn(ThrowForm.Charge);
    }

    private void Blink()
    {
        if ((_blinkTimer -= Clock.Delta) > 0f || !_light.Exists()) return;
        _light.SetActive(!_light.ActiveSelf);
        _blinkTimer = _light.ActiveSelf ? Lit : Settled ? DarkStuck : DarkInFlight;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Lying.Clear();
}
