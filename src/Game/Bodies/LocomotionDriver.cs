namespace Quellor;

/// <summary>Which set of movements a body walks with.</summary>
public enum LocomotionStyle { Rifle, Heavy, Shield }

/// <summary>
/// Turns how a body moves into what its animator plays: steps as fast as the ground goes by, turns on the spot, crouching,
/// lying, falling. Also takes requests for reloads, throws, hits and helping hands. One a body, ticked once a frame.
/// </summary>
public sealed partial class LocomotionDriver
{
    /// <summary>Faster than this, in metres a second, nobody walks: the body was put elsewhere.</summary>
    private const float Teleported = 15f;

    private const float Smoothing = 10f;

    /// <summary>Below this a body stands, in metres a second.</summary>
    private const float StandingSpeed = 0.35f;

    private static readonly int
        VelX = Animator.Hash("VelX"), VelZ = Animator.Hash("VelZ"), Aim = Animator.Hash("Aim"), Rate = Animator.Hash("Rate"), Mirror = Animator.Hash("Mirror"),
        Phase = Animator.Hash("Phase"), Crouch = Animator.Hash("Crouch"), Prone = Animator.Hash("Prone"), ProneFire = Animator.Hash("ProneFire"),
        StyleSet = Animator.Hash("Style"), GetUpRate = Animator.Hash("GetUpRate");

    private readonly HumanoidPuppet _puppet;
    private readonly Animator _anim;
    private readonly LocomotionConfig _config;
    private readonly Transform _owner;

    // What makes each body move a little differently, the same on every peer.
    private readonly float _cadence, _posture, _aimBias;
    private readonly bool _mirror, _heavyWalk;

    /// <summary>Over the ground: in this moment, and smoothed.</summary>
    private Vector3 _ground, _velocity;

    private float _accelLean;

    /// <summary>A companion's body is hours old in the end: beside those, a frame is next to nothing.</summary>
    private double _clock;

    /// <summary>What the body is about to do.</summary>
    public struct Intent
    {
        public bool crouch;

        /// <summary>From 0 to 1.</summary>
        public float aim;

        public bool allowSprint;

        /// <summary>Factor on the pace of the steps; 0 means 1.</summary>
        public float rateScale;

        /// <summary>The body faces one way: the model turns with it at once.</summary>
        public bool lockYaw;

        public bool prone;

        /// <summary>Firing while lying, from 0 to 1.</summary>
        public float fire;
    }

    /// <param name="puppet">Must be animated already.</param>
    /// <param name="owner">The body's root, which faces where the body does.</param>
    /// <param name="seed">See <see cref="Hash"/>.</param>
    /// <param name="heaviness">From 0 to 1: slower steps, feet further apart.</param>
    /// <param name="manner">Takes the place of habits from the seed.</param>
    public LocomotionDriver(HumanoidPuppet puppet, Transform owner, uint seed, float heaviness, LocomotionStyle style, Manner? manner = null)
    {
        (_puppet, _anim, _owner) = (puppet, puppet.anim, owner);
        _config = puppet.Config ?? throw new ArgumentException("The puppet isn't animated.", nameof(puppet));
        _cadence = (1f - 0.16f * Maths.Clamp01(heaviness)) * (1f + 0.16f * (Rnd(seed, 0) - 0.5f));
        _posture = 3f * heaviness + 8f * (Rnd(seed, 1) - 0.5f);
        stance = 0.07f * heaviness + 0.03f * Rnd(seed, 2);
        _aimBias = 0.5f * Rnd(seed, 5);
        _heavyWalk = heaviness >= 0.9f;
        if (manner is not null) (_cadence, _posture, stance, _aimBias) = (manner.Cadence, manner.Lean, manner.Width, 0f);
        Style = Available(style);
        _mirror = _config.CanMirror && manner is null && heaviness < 0.5f && Style == LocomotionStyle.Rifle && Rnd(seed, 3) < 0.3f;
        _anim.Set(Mirror, _mirror);
        _anim.Set(Phase, Rnd(seed, 4));
        _anim.Set(Rate, _cadence);
        _anim.Set(StyleSet, (float)Style);
        _height = owner.Position.Y;
        _modelAt = puppet.model.LocalPosition;
    }

    /// <summary>Metres by which this body's feet stand further out.</summary>
    public readonly float stance;

    public LocomotionStyle Style { get; private set; }

    /// <summary>Degrees by which the upper body leans forward.</summary>
    public float Lean => _accelLean + _posture;

    /// <summary>Metres per second over the ground, smoothed.</summary>
    public float Speed { get; private set; }

    /// <summary>Where the feet are in their round of two steps, from 0, where the left one lands, to 1.</summary>
    public float StepPhase => Maths.Repeat(_anim.StateTime() + _anim.Get(Phase), 1f);

    /// <summary>The movement that goes through that round; each begins its own.</summary>
    public int Movement => _anim.State();

    /// <summary>Seconds that this body has been animated.</summary>
    public float Clock => (float)_clock;

    /// <summary>Something else than steps has the whole body.</summary>
    private bool Busy => Kneeling || Clock < _getUpUntil || BaseClipOwned;

    /// <param name="velocity">Of the body, in the world.</param>
    public void Tick(float dt, Vector3 velocity, in Intent intent)
    {
        if (dt <= 0f || !_puppet.Animated) return;
        _clock += dt;
        var speedUp = FeelMovement(dt, velocity);
        var climb = FeelHeight(dt, speedUp);
        SequenceProne(intent);
        if (_proneOn || _lying > 0f)
        {
            Kneeling = false;
            TickProne(dt, intent);
            TickUpperClip(dt);
            _anim.SetLayerWeight(LocomotionConfig.UpperLayer, UpperLayerW);
            return;
        }

        if (Clock > _staggersFrom + AnimHookup.StaggerHolds && Clock < _staggerUntil && Speed > StandingSpeed) GoOn(intent.crouch, 0.15f);
        if (!Busy) TickJump(dt, climb, intent);
        ChangeStance(intent);
        TurnModel(dt, intent);
        Step(dt, intent);
        TickUpperClip(dt);
        TickHolds(dt);
    }

    public void SetStyle(LocomotionStyle style)
    {
        Style = Available(style);
        _anim.Set(StyleSet, (float)Style);
    }

    private LocomotionStyle Available(LocomotionStyle style) => style switch
    {
        LocomotionStyle.Heavy when _config.HasHeavy => style,
        LocomotionStyle.Shield when _config.HasShield => style,
        _ => LocomotionStyle.Rifle,
    };

    /// <summary>Returns how much faster the body gets along its way, in metres a second squared.</summary>
    private float FeelMovement(float dt, Vector3 velocity)
    {
        var flat = velocity.Flat();
        if (flat.Length() > Teleported) flat = Vector3.Zero;
        _ground = flat;
        var before = _velocity;
        var share = Maths.Approach(Smoothing, dt);
        _velocity += (flat - _velocity) * share;
        Speed = _velocity.Length();
        var speedUp = Speed > 0.2f ? Vector3.Dot(_velocity / Speed, _velocity - before) / dt : 0f;
        _accelLean += (Math.Clamp(0.7f * speedUp, -5f, 7f) - _accelLean) * share;
        return speedUp;
    }
}
