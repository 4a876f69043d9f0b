namespace Quellor;

/// <summary>
/// What bodies need to know of the clips that move them: how fast each gait goes, how long one-shots last, which sets of clips there are.
/// Measured on the clips themselves. Speeds are metres a second for a human of normal size.
/// </summary>
public sealed record LocomotionConfig
{
    /// <summary>Where the eyes of a prone body are, ahead of its place, in metres.</summary>
    public const float ProneEyeAhead = 0.3f;

    /// <summary>Layers of the controller; 0 is the whole body.</summary>
    public const int UpperLayer = 1, HitLayer = 2;

    /// <summary>Shares of the get-up clip at which wounded ones begin it and are on their feet.</summary>
    public const float GetUpFrom = 0.5f, GetUpExit = 0.73f;

    /// <summary>The one that all humans share, or null when the content has none; bodies then pose themselves.</summary>
    public static LocomotionConfig? I => Assets.Load<LocomotionConfig>("LocomotionConfig");

    public required AnimationController Controller { get; init; }

    public float WalkSpeed { get; init; } = 1.5f;

    public float ProneCrawlSpeed { get; init; } = 0.28f;

    /// <summary>
    /// From ground speed to the forward input at which the feet move exactly so fast. Between two gaits feet are slower than the
    /// input says; without this they would slide.
    /// </summary>
    public Curve StandInput { get; init; } = Curve.Linear((0f, 0f), (6f, 6f));

    public Curve CrouchInput { get; init; } = Curve.Linear((0f, 0f), (2f, 2f));

    /// <summary>The same for those in heavy armour, and for those behind a shield.</summary>
    public Curve HeavyInput { get; init; } = Curve.Linear((0f, 0f), (1.2f, 1.2f));

    public Curve ShieldInput { get; init; } = Curve.Linear((0f, 0f), (1.2f, 1.2f));

    /// <summary>The fastest that feet can follow: sprinting, running, crouching.</summary>
    public float StandMaxGround { get; init; } = 6.2f;

    public float RunMaxGround { get; init; } = 4.4f;

    public float CrouchMaxGround { get; init; } = 1.7f;

    /// <summary>Seconds.</summary>
    public float TurnLength { get; init; } = 1f;

    public float CrouchTurnLength { get; init; } = 1f;

    public float ReloadLength { get; init; } = 2.5f;

    public float ProneReloadLength { get; init; } = 6.4f;

    public float GetUpLength { get; init; } = 3f;

    /// <summary>Seconds into the jump at which the feet leave the ground.</summary>
    public float JumpUpTakeoff { get; init; } = 0.3f;

    /// <summary>How far the eyes of the lying model are ahead of its own place.</summary>
    public float ProneEyeZ { get; init; } = 0.68f;

    /// <summary>The clips look right the other way round too. Those of people who aim right-handed don't.</summary>
    public bool CanMirror { get; init; }

    public bool HasJump { get; init; }

    public bool HasHeavy { get; init; }

    public bool HasShield { get; init; }

    public bool HasCrouchTransitions { get; init; }

    public bool HasKneel { get; init; }

    public bool HasGetUp { get; init; }

    public bool HasHit { get; init; }

    public bool HasFlinch { get; init; }

    public bool HasShieldBlock { get; init; }

    public bool HasStagger { get; init; }

    public bool HasRevivePair { get; init; }

    public bool HasRepairClips { get; init; }

    /// <summary>Deaths of figures on stages: thrown from behind, from the right, backwards, headlong.</summary>
    public IReadOnlyList<Clip> CineDeaths { get; init; } = [];
}
