namespace Quellor;

/// <summary>A door that flies out of its frame, falls flat, and is gone after a while. Each peer has its own; nobody can be hit by it.</summary>
public sealed class KickedDoor : Component
{
    /// <summary>Metres: its height, and the room between it and its frame.</summary>
    private const float Height = 2.05f, Play = 0.08f, Narrowest = 0.8f, Widest = 1.8f;

    private const float Speed = 6.5f, Lift = 1.6f, Aside = 0.6f, Drag = 0.6f;

    /// <summary>Metres from the floor to its middle once it lies, and how quickly it falls over when its edge has struck.</summary>
    private const float LiesAt = 0.03f, Settles = 16f;

    private const float LiesFor = 7f, ShrinksAt = 2.5f;

    private Vector3 _velocity, _spin;
    private float _floor, _since;
    private bool _lies;
    private Quaternion _flat;

    /// <param name="lintel">The middle of the frame's top.</param>
    /// <param name="way">Level.</param>
    /// <param name="width">Of the frame.</param>
    public static void Launch(Vector3 lintel, Vector3 way, float width)
    {
        var at = lintel - Vector3.UnitY * (Height / 2f + 0.02f);
        if (Templates.Find("KickedDoor")?.Spawn(at, Look.Along(way)) is not { } slab) return;
        slab.Transform.LocalScale = new Vector3(Math.Clamp(width - Play, Narrowest, Widest), 1f, 1f);
        slab.Add<KickedDoor>(door =>
        {
            door._since = Clock.Time;
            door._velocity = way * Speed + Vector3.UnitY * Lift + Vector3.Cross(Vector3.UnitY, way) * Dice.Effects.Range(-Aside, Aside);
            door._spin = new Vector3(Dice.Effects.Range(260f, 380f), Dice.Effects.Range(-70f, 70f), Dice.Effects.Range(-40f, 40f));
            door._floor = Physics.Ray(at, -Vector3.UnitY, 4f, Combatant.EnvMask, out var ground) ? ground.Point.Y : lintel.Y - 2.1f;
        });
    }

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        if (_lies) FallOver(Maths.Approach(Settles, delta));
        else Fly(delta);
        if (Clock.Time - _since <= LiesFor) return;
        var scale = Maths.MoveTowards(Transform.LocalScale.Y, 0f, ShrinksAt * delta);
        Transform.LocalScale = new Vector3(Transform.LocalScale.X * scale / Math.Max(Transform.LocalScale.Y, 0.001f), scale, scale);
        if (scale <= 0.01f) Object.Destroy();
    }

    private void Fly(float delta)
    {
        _velocity += Physics.Gravity * delta;
        _velocity -= _velocity.Flat() * Maths.Clamp01(Drag * delta);
        Transform.LocalRotation *= Look.Euler(_spin.X * delta, _spin.Y * delta, _spin.Z * delta);
        Transform.Position += _velocity * delta;
        if (_velocity.Y > 0f || Transform.Position.Y > _floor + LiesAt + Height / 2f * Math.Abs(Transform.Up.Y)) return;
        (_lies, _flat) = (true, Look.Along(Transform.Forward.Y < 0f ? -Vector3.UnitY : Vector3.UnitY, Transform.Up));
        var at = Transform.Position with { Y = _floor + LiesAt };
        AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, at, 0.45f, 1.1f, 28f, 1.15f);
        Fx.Impact(at, Vector3.UnitY, SurfaceType.Concrete, decal: false, -Vector3.UnitY, 1.2f, silent: true);
    }

    private void FallOver(float part) =>
        Transform.SetPose(Transform.Position with { Y = Maths.Lerp(Transform.Position.Y, _floor + LiesAt, part) }, Quaternion.Slerp(Transform.Rotation, _flat, part));
}
