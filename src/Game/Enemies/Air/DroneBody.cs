/*
 * Builds a drone's model and moves it about the place to which DroneFlight carries the body. Make
 * comes first and finds the parts. Step then leans, shakes and flashes the model, going by the
 * phase that DroneFlight reports and a speed measured from the body's own positions. Flinch just
 * kicks the springs and sets the flash; the next Step shows them. It ends in one of two ways:
 * ShowBurst hides the model, or Fall hands it to DroneWreck, which gets nothing if the model is
 * hidden already.
 */
namespace Quellor;

/// <summary>
/// A drone as one sees and hears it. It leans into its flight, its lights say what it is about, its buzz and its beeps rise before it strikes.
/// Shot down it tumbles, bounces and smoulders.
/// </summary>
public sealed partial class DroneBody : EnemyBody
{
    private const float HitRadius = 0.5f, BomberRadius = 0.62f, Stiffness = 13f, Damping = 0.32f, KnockStiffness = 12f;
    private const float GrenadeBack = 2.5f, ClawOpen = 38f;

    /// <summary>
    /// Static, so it outlives each body: Make enters a body once, OnDestroyed takes it out,
    /// ResetFlying empties the list.
    /// </summary>
    private static readonly List<DroneBody> Flying = new(8);

    private readonly List<Renderer> _skin = [];
    private readonly Rotor?[] _propellers = new Rotor?[4];
    private SceneObject? _model;
    private DroneFlight? _flight;
    private Transform? _clawLeft, _clawRight, _grenade;
    private Quaternion _lean = Quaternion.Identity;
    private Vector3 _last, _velocity;
    private Spring3 _sway;
    private DampedSpring3 _knock;
    private bool _isBomber;
    /// <summary>
    /// The claw runs from 0, shut, to 1, open. Below 0, _grenadeAt means that no grenade is waiting
    /// to show again.
    /// </summary>
    private float _flash, _claw, _grenadeAt = -1f;

    public override SurfaceType MadeOf => SurfaceType.Metal;

    public EnemyVariant PreviewVariant { get; set; }

    /// <summary>What it shows without a mind, as in pictures.</summary>
    public DronePhase PreviewPhase { get; set; }

    protected override IReadOnlyList<Renderer> Skin => _skin;

    private DronePhase Phase => _flight.Live()?.Phase ?? PreviewPhase;

    /// <summary>It has blown up: nothing is left of it.</summary>
    internal static void ShowBurst(DroneBody? drone, Vector3 at)
    {
        // The drone may be gone already, so the effects need nothing but the place.
        Fx.Explosion(at, 0.8f);
        AudioPlayer.Play3D(Sfx.Explosion, at, 0.95f, Dice.Effects.Range(1.02f, 1.12f), 110f);
        CamShake.At(at, 0.5f, 16f);
        if (drone.Exists()) drone.Remove();
    }

    internal void ShowDropped()
    {
        if (_grenade.Exists()) _grenade.Object.SetActive(false);
        // MoveClaws looks at this time and shows the grenade again, 2.5 seconds from now.
        _grenadeAt = Clock.Time + GrenadeBack;
        AudioPlayer.Play3D(SoundBank.Named("Weapons/grenade__pin"), Transform.Position, 0.7f, 1f, 40f);
    }

    protected override bool Make(EnemyArchetype type)
    {
        // Making it again replaces the old model; _skin is emptied below for the same reason, or
        // it would keep renderers of the destroyed one.
        if (_model.Exists()) _model.DestroyNow();
        _isBomber = (Mind.Live()?.Variant ?? PreviewVariant) == EnemyVariant.Bomber;
        _flight = Object.Get<DroneFlight>();
        _model = AircraftArt.Make(_isBomber ? AircraftArt.Bomber : AircraftArt.Hornet, Transform);
        if (!_model.Exists()) return false;
        _model.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        _skin.Clear();
        _model.GetInChildren(_skin);
        for (var i = 0; i < _propellers.Length; i++) _propellers[i] = Rotor.Of(_model.Transform.FindDeep(AircraftArt.Propeller + i));
        (_clawLeft, _clawRight, _grenade) = (_model.Transform.FindDeep(AircraftArt.ClawLeft), _model.Transform.FindDeep(AircraftArt.ClawRight), _model.Transform.FindDeep(AircraftArt.Grenade));
        (_last, Muzzle) = (Transform.Position, _model.Transform.FindDeep(AircraftArt.Eye));
        BuildSigns(_model.Transform);
        AddVolume<SphereCollider>("DroneHit", Transform, Transform.Position, 1f, ball => ball.Radius = _isBomber ? BomberRadius : HitRadius);
        if (!Flying.Contains(this)) Flying.Add(this);
        return true;
    }

    protected override void Step(float delta)
    {
        // The speed below is divided by delta, so a step without time has to end here.
        if (delta <= 0f || IsFallen || !_model.Exists()) return;
        var phase = Phase;
        _velocity = Vector3.Lerp(_velocity, (Transform.Position - _last) / delta, Maths.Approach(10f, delta));
        _last = Transform.Position;
        _lean = Quaternion.Slerp(_lean, LeanFor(phase), Maths.Approach(10f, delta));
        _sway.Step(delta, Stiffness, Damping);
        _knock.Step(delta, KnockStiffness);
        _model.Transform.SetLocalPose(_knock.x, _lean * Look.Euler(_sway.x));
        var hard = phase is DronePhase.Lock or DronePhase.Dive;
        foreach (var propeller in _propellers) propeller?.Turn(1f, delta, hard ? 2.3f : 1.6f);
        MoveClaws(phase, delta);
        StepSigns(phase, delta);
        // From 1 it loses 7 a second, so a hit glows for about a seventh of a second. The last
        // call passes 0, which gives the parts their own colour back.
        if (_flash > 0f) Shine(Math.Max(0f, _flash - 7f * delta));
    }

    protected override void Flinch(in DamageInfo hit)
    {
        // The way the hit pushes, seen from the drone and without height. A shot from straight
        // above leaves no way at all, and then it counts as pushed backwards.
        var way = Transform.InverseTransformDirection(hit.direction).Flat().Direction();
        if (way == Vector3.Zero) way = -Vector3.UnitZ;
        // From 10 to 24: a hit for half of its full health gives 10 + 14 * 0.5 = 17. Hits beyond
        // full health add no more.
        var strength = 10f + 14f * Maths.Clamp01(hit.amount / Math.Max(Health!.max, 1f));
        // A push forward (way.Z above 0) turns it nose down, as a positive first angle does in
        // LeanFor; a push sideways rolls it.
        _sway.v += new Vector3(15f * strength * way.Z, 15f * Dice.Effects.Range(-12f, 12f), -15f * strength * way.X);
        _knock.Kick(way * 0.12f, KnockStiffness, 0.35f);
        _flash = 1f;
    }

    protected override void Fall(in DamageInfo hit)
    {
        Silence();
        // After a burst Remove has hidden the model, and no wreck may fall out of the explosion.
        if (!_model.Exists() || !_model.Active) return;
        // Nobody changes its looks any more while it falls and lies there.
        Shine(0f);
        foreach (var propeller in _propellers) propeller?.Turn(0f, 0f);
        var wreck = _model;
        // From here on the wreck is no longer this body's: Step and Remove find no model and leave
        // it alone.
        _model = null;
        wreck.Transform.SetParent(null);
        var blown = hit.kind == DamageKind.Explosion;
        // It keeps its speed and gets a push. Hanging still and hit by an explosion, it leaves
        // with 6 along the blast and 3.5 upwards.
        DroneWreck.Drop(wreck, _velocity + hit.direction * (blown ? 6f : 2.5f) + Vector3.UnitY * (blown ? 3.5f : 1f), _isBomber ? 0.55f : 0.4f);
    }

    protected override void OnDestroyed() => Flying.Remove(this);

    /// <summary>Nose down and trembling before it strikes, then straight at its target.</summary>
    private Quaternion LeanFor(DronePhase phase)
    {
        // In its own space Z is ahead and X is sideways. Orbiting at 5 ahead it leans 2.8 * 5 = 14
        // degrees; above about 8.6 the limit of 24 holds.
        var speed = Transform.InverseTransformDirection(_velocity);
        return phase switch
        {
            DronePhase.Dive => Look.Euler(50f, 0f),
            DronePhase.Lock => Look.Euler(22f + 2f * MathF.Sin(60f * Clock.Time), 0f, 3f * MathF.Sin(47f * Clock.Time)),
            DronePhase.Tell => Look.Euler(0.5f * speed.Z, 0f, 2f * MathF.Sin(9f * Clock.Time)),
            _ => Look.Euler(Math.Clamp(2.8f * speed.Z, -22f, 24f), 0f, Math.Clamp(-3.2f * speed.X, -27f, 27f)),
        };
    }

    /// <param name="flash">White from a hit, 1 to 0.</param>
    private void Shine(float flash)
    {
        _flash = flash;
        var light = 1f + 1.8f * flash;
        foreach (var part in _skin)
            if (part.Exists() && part != _lights) part.Override = flash > 0f ? new MaterialOverride(Color: new Color(light, light, light)) : default;
    }

    private void MoveClaws(DronePhase phase, float delta)
    {
        // Opening takes about 0.45 seconds, shutting a third of a second, from wherever the claws
        // are, so a warning broken off doesn't make them jump.
        _claw = phase == DronePhase.Tell ? Maths.MoveTowards(_claw, 1f, 2.2f * delta) : Maths.MoveTowards(_claw, 0f, 3f * delta);
        if (_clawLeft.Exists()) _clawLeft.LocalRotation = Look.Euler(0f, 0f, -ClawOpen * _claw);
        if (_clawRight.Exists()) _clawRight.LocalRotation = Look.Euler(0f, 0f, ClawOpen * _claw);
        if (_grenadeAt < 0f || Clock.Time < _grenadeAt) return;
        _grenadeAt = -1f;
        if (_grenade.Exists()) _grenade.Object.SetActive(true);
    }

    private void Remove()
    {
        Silence();
        if (_model.Exists()) _model.SetActive(false);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetFlying() => Flying.Clear();
}
