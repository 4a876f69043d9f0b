namespace Quellor;

/// <summary>A grenade from under a barrel. What it strikes within its first metres only feels a heavy piece of metal.</summary>
public sealed class LauncherGrenade : LaunchedRound
{
    public const float MuzzleSpeed = 58f, Radius = 5.5f, Damage = 210f, EdgeFraction = 0.2f;

    private const float MaxFlight = 10f, FloorSlope = 0.6f, SettleSpeed = 0.7f, FastestDud = 5f;

    private Action<LauncherGrenade, Health, Vector3>? _onDudHit;
    private float _armsAfter;
    private bool _isDud, _settled;

    protected override float ProbeRadius => 0.035f;

    protected override float ArmDistance => _armsAfter;

    protected override float PaneKeep => ThrowGlass.LauncherKeep;

    protected override float MuzzleBlend => 0.2f;

    protected override bool Armable => !_isDud;

    /// <summary>Its arc is shown beforehand, and ends at a glass roof like those of all that is thrown.</summary>
    protected override bool Passes(Collider glass) => ThrowGlass.IsPane(glass);

    /// <summary>A dud bounces off the ground and rolls past people.</summary>
    protected override int Mask => _isDud ? Combatant.EnvMask : base.Mask;

    /// <param name="onDudHit">Host: it struck a body before it was armed.</param>
    /// <param name="armsAfter">Metres.</param>
    public static LauncherGrenade Spawn(int id, Transform? owner, Vector3 origin, Vector3 velocity, Vector3 muzzle, Action<LaunchedRound, Vector3>? onBurst, Action<LauncherGrenade, Health, Vector3>? onDudHit, float armsAfter = 8f)
    {
        var grenade = Launch<LauncherGrenade>($"Launched_{id}", "LauncherShell", id, owner, origin, velocity, muzzle, onBurst);
        (grenade._onDudHit, grenade._armsAfter) = (onDudHit, armsAfter);
        return grenade;
    }

    /// <summary>Degrees that one has to aim higher to reach this far on flat ground.</summary>
    public static float HoldOverDegrees(float range) =>
        0.5f * MathF.Asin(Math.Clamp(-Physics.Gravity.Y * range / (MuzzleSpeed * MuzzleSpeed), 0f, 1f)) * Maths.RadiansToDegrees;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (this.Exists() && Age > MaxFlight) Remove();
    }

    protected override void Steer(float delta) => Velocity = _settled ? Vector3.Zero : Velocity + Physics.Gravity * delta;

    protected override void Face()
    {
        if (!_isDud) base.Face();
        else if (!_settled) Model.LocalRotation *= Look.Euler(420f * Clock.Delta, 90f * Clock.Delta);
    }

    protected override void OnDud(in RayHit hit)
    {
        if (!_isDud)
        {
            _isDud = true;
            if (Hitbox.Resolve(hit.Collider, out _, out _) is { IsAlive: true } struck) _onDudHit?.Invoke(this, struck, hit.Point);
            AudioPlayer.Cue3D("Grenade/bounce__metal", Sfx.BoltRack, hit.Point, 0.45f, 1.6f, 22f);
        }

        ThrownThing.Knock(hit, Velocity, (0.85f, 0.95f));
        var into = hit.Normal * Vector3.Dot(Velocity, hit.Normal);
        var velocity = (Velocity - into) * 0.4f - into * 0.15f;
        if (velocity.Length() is > FastestDud and var speed) velocity *= FastestDud / speed;
        if (hit.Normal.Y > FloorSlope)
        {
            velocity.Y *= 0.5f;
            _settled = velocity.Length() < SettleSpeed;
        }

        Velocity = _settled ? Vector3.Zero : velocity;
    }
}
