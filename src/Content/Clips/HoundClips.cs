/*
 * Makes the hound's clips in three ways: gaits as functions of a phase, stances keyed over time,
 * and loops drawn from waves. Make lists them and sends each through Step, Through or Die, or
 * straight to Flow, where all of them end and are recorded moment by moment. The stances build on
 * Alert and Chase, apart from Dead, and one set of death keys serves both sides by mirroring.
 */
namespace Quellor.Content;

/// <summary>All that a hound does, by the names that its body asks for.</summary>
internal static class HoundClips
{
    /// <summary>Moments a second: a galloping paw touches the ground for a fifteenth of one.</summary>
    private const float Rate = 120f;

    /// <summary>
    /// Static fields are set in the order they are written: Alert has to stay above Chase, and
    /// Chase above the stances taken from it. The gaits' Trunk functions run later and don't depend
    /// on this.
    /// </summary>
    private static readonly HoundStance Alert = new() { Neck = new(-4f, 0f, 0f), Look = new(6f, 0f, 0f), Jaw = 3f, Tail = new(18f, 0f, 14f) };

    /// <summary>Head low and ahead, ears back: on somebody's heels.</summary>
    private static readonly HoundStance Chase = Alert with { Neck = new(16f, 0f, 0f), Look = new(10f, 0f, 0f), Jaw = 14f, Ears = 34f, Tail = new(34f, 0f, 4f) };

    /// <summary>
    /// Lands names the paws as front left, front right, hind left, hind right, which fits the order
    /// given below at 0, 0.25, 0.5 and 0.75. Waves of phase go round once a cycle, those of phase *
    /// 2 twice, once for each half of the stride. The factors have to be whole, or the trunk jumps
    /// where the loop closes.
    /// </summary>
    private static readonly HoundGait Walk = new(Speed: 1.3f, Cycle: 0.72f, Ground: 0.61f, Low: 0.022f, FrontLift: 0.085f, HindLift: 0.065f, Narrow: 0.018f)
    {
        // Hind left, front left, hind right, front right: each hind paw steps where the front one leaves.
        Lands = (0.25f, 0.75f, 0f, 0.5f), FrontAhead = 0.045f, HindAhead = 0.01f,
        Trunk = phase => Alert with
        {
            Back = new(0.010f * Wave(phase, 0.12f), 0.007f * Wave(phase * 2f, 0.4f), 0f),
            Turn = new(1.2f * Wave(phase * 2f, 0.1f), 0f, 2.2f * Wave(phase, 0.1f)), Curve = 5f * Wave(phase, 0.30f),
            Neck = new(6f + 3f * Wave(phase * 2f, 0.05f), 0f, 0f), Look = new(9f + 1.5f * Wave(phase * 2f, 0.2f), 0f, 0f), Tail = new(10f, 7f * Wave(phase, 0f), 10f),
        },
    };

    /// <summary>
    /// Diagonal pairs land together: front right with hind left at 0, front left with hind right at
    /// 0.5. The back is lowest at 0.185 and 0.685, halfway through the 0.37 of a cycle that a pair
    /// is on the ground.
    /// </summary>
    private static readonly HoundGait Trot = new(Speed: 3.6f, Cycle: 0.44f, Ground: 0.37f, Low: 0.030f, FrontLift: 0.13f, HindLift: 0.10f, Narrow: 0.030f)
    {
        Lands = (0.5f, 0f, 0f, 0.5f), FrontAhead = 0.035f, HindAhead = 0.005f,
        Trunk = phase => Chase with
        {
            Back = new(0f, -0.017f * Wave(phase * 2f, 0.37f), 0f), Turn = new(1f * Wave(phase * 2f, 0.2f), 0f, 1.5f * Wave(phase, 0.1f)), Curve = 3f * Wave(phase, 0.2f),
            Neck = new(11f + 2f * Wave(phase * 2f, 0.5f), 0f, 0f), Look = new(8f, 0f, 0f), Jaw = 12f, Tail = new(26f, 4f * Wave(phase, 0.2f), 8f),
        },
    };

    /// <summary>
    /// With each paw down for 0.19 of the cycle, the hind ones are gone at 0.30 and the first front
    /// one lands at 0.45; the front ones are gone at 0.76. The back is highest at 0.38 and 0.88,
    /// near the middle of both leaps. Arch runs from -18 at 0.40, stretched, to 34 at 0.90,
    /// gathered. Change Lands, and these peaks have to move too.
    /// </summary>
    private static readonly HoundGait Gallop = new(Speed: 8.4f, Cycle: 0.33f, Ground: 0.19f, Low: 0.060f, FrontLift: 0.16f, HindLift: 0.15f, Narrow: 0.030f)
    {
        // Both hind paws, a leap with all legs stretched; both front paws, a leap with all legs gathered.
        Lands = (0.57f, 0.45f, 0f, 0.11f), FrontAhead = 0.05f, HindAhead = 0.04f,
        Trunk = phase => Chase with
        {
            Back = new(0f, 0.030f * Wave(phase * 2f, 0.76f), 0f), Turn = new(-7f * Wave(phase, 0.24f), 0f, 1.5f * Wave(phase, 0.5f)), Arch = 8f + 26f * Wave(phase, 0.90f),
            Neck = new(18f - 9f * Wave(phase, 0.30f), 0f, 0f), Look = new(9f - 2f * Wave(phase, 0.35f), 0f, 0f), Jaw = 16f + 4f * Wave(phase, 0.9f), Tail = new(36f + 12f * Wave(phase, 0.45f), 0f, 6f),
        },
    };

    /// <summary>
    /// The paws are at height 0 and none is loose, so they stay on the ground while the trunk goes
    /// 0.165 down and 0.10 back over them.
    /// </summary>
    private static readonly HoundStance Crouched = Chase with
    {
        Back = new(0f, -0.165f, -0.10f), Turn = new(9f, 0f, 0f), Arch = 14f, Neck = new(20f, 0f, 0f), Look = new(-2f, 0f, 0f), Jaw = 20f, Ears = 62f, Tail = new(4f, 0f, 0f),
        FrontLeft = new() { At = new(-0.02f, 0f, 0.06f), Lean = -12f }, FrontRight = new() { At = new(0.02f, 0f, 0.02f), Lean = -12f },
        HindLeft = new() { At = new(-0.02f, 0f, 0.05f), Lean = -22f }, HindRight = new() { At = new(0.02f, 0f, 0.02f), Lean = -22f },
    };

    /// <summary>Off the hind legs, paws ahead, mouth wide open.</summary>
    private static readonly HoundStance Stretched = Chase with
    {
        Back = new(0f, 0.13f, 0.04f), Turn = new(-24f, 0f, 0f), Arch = -14f, Neck = new(-2f, 0f, 0f), Look = new(-8f, 0f, 0f), Jaw = 46f, Ears = 70f, Tail = new(30f, 0f, 0f),
        FrontLeft = new() { At = new(0.02f, 0.16f, 0.26f), Lean = 30f, Fold = 30f, Loose = 1f }, FrontRight = new() { At = new(-0.02f, 0.21f, 0.22f), Lean = 44f, Fold = 34f, Loose = 1f },
        HindLeft = new() { At = new(0f, 0.05f, -0.30f), Lean = 60f, Fold = 60f, Loose = 1f }, HindRight = new() { At = new(0f, 0.07f, -0.26f), Lean = 58f, Fold = 60f, Loose = 1f },
    };

    /// <summary>
    /// Four paws on the ground, the hind ones drawn 0.11 and 0.07 forward under the trunk. The
    /// landing, the bite and the first buckling of a death are all taken from it.
    /// </summary>
    private static readonly HoundStance Landed = Chase with
    {
        Back = new(0f, -0.10f, 0.02f), Turn = new(12f, 0f, 0f), Arch = 20f, Neck = new(4f, 0f, 0f), Look = new(6f, 0f, 0f), Jaw = 24f,
        FrontLeft = new() { At = new(0.01f, 0f, 0.07f), Lean = 22f }, FrontRight = new() { At = new(-0.01f, 0f, 0.02f), Lean = 22f },
        HindLeft = new() { At = new(0f, 0f, 0.11f), Lean = -8f }, HindRight = new() { At = new(0f, 0f, 0.07f), Lean = -8f },
    };

    /// <summary>Up on his hind legs, front paws on somebody's chest.</summary>
    private static readonly HoundStance Reared = Chase with
    {
        Back = new(0f, 0.08f, 0.22f), Turn = new(-60f, 0f, 0f), Arch = 6f, Neck = new(-12f, 0f, 0f), Look = new(-42f, 0f, 0f), Jaw = 22f, Ears = 74f, Tail = new(30f, 0f, 0f),
        FrontLeft = new() { At = new(-0.03f, 0.98f, 0.46f), Lean = -62f, Fold = -78f }, FrontRight = new() { At = new(0.03f, 0.92f, 0.46f), Lean = -62f, Fold = -78f },
        HindLeft = new() { At = new(-0.04f, 0f, 0.04f), Lean = 20f }, HindRight = new() { At = new(0.04f, 0f, 0.13f), Lean = 14f },
    };

    /// <summary>On his left side, legs away from the ground.</summary>
    private static readonly HoundStance Dead = new()
    {
        Back = new(0f, -0.475f, 0f), Turn = new(0f, 0f, 86f), Arch = 6f, Curve = -4f, Neck = new(6f, 4f, 0f), Look = new(16f, 6f, 2f), HeadLoose = 1f, Jaw = 16f, Ears = 10f, Tail = new(-6f, 0f, 0f),
        FrontLeft = new() { At = new(0.02f, 0.06f, 0.10f), Lean = 36f, Fold = 30f, Loose = 1f }, FrontRight = new() { At = new(-0.06f, 0.10f, 0.18f), Lean = 52f, Fold = 40f, Loose = 1f },
        HindLeft = new() { At = new(0.02f, 0.06f, -0.12f), Lean = 34f, Fold = 40f, Loose = 1f }, HindRight = new() { At = new(-0.06f, 0.08f, -0.02f), Lean = 24f, Fold = 34f, Loose = 1f },
    };

    /// <summary>Clips are made once in a process: they never change.</summary>
    public static Clip[] All => field ??= [.. Make()];

    /// <summary>Sine that is highest at a share of its round.</summary>
    private static float Wave(float phase, float highest) => MathF.Cos((phase - highest) * MathF.Tau);

    /// <summary>
    /// Runs when All is first read. The array made then is handed to every caller, so none of them
    /// may write into it.
    /// </summary>
    private static IEnumerable<Clip> Make()
    {
        yield return Flow("idle", 4f, loop: true, time =>
        {
            // Eight breaths, four sweeps of the tail and one glance fit into the 4 s. All are
            // whole numbers, which closes the loop.
            var breath = Wave(time / 0.5f, 0f);
            var glance = Wave(time / 4f, 0.3f);
            return Alert with
            {
                Back = new(0.004f * glance, -0.004f + 0.003f * breath, 0f), Neck = Alert.Neck + new Vector3(breath, 9f * glance, 0f), Look = new(6f, 24f * glance, 3f * glance),
                Jaw = 13f + 3f * breath, Ears = 8f + 8f * Wave(time / 4f, 0.75f), Tail = new(18f, 10f * Wave(time / 1f, 0f), 14f),
            };
        });
        yield return Step("walk", Walk);
        yield return Step("trot", Trot);
        yield return Step("gallop", Gallop);
        // He sinks into the crouch by 0.2 s and draws back further until 0.42. Then the trunk
        // comes forward from -0.135 to -0.07, the start of the spring, while the jaw opens from
        // key to key.
        yield return Through("lunge_crouch", 0.5f, (0f, Alert with { Ears = 30f }), (0.2f, Crouched), (0.42f, Crouched with { Back = Crouched.Back + new Vector3(0f, -0.025f, -0.035f), Jaw = 28f }), (0.5f, Crouched with { Back = new(0f, -0.17f, -0.07f), Jaw = 34f }));
        // At 0.09 s the hind paws are made anew at height 0 and without Loose: they still push
        // from the ground while the trunk already stretches. Only from Stretched on are they in
        // the air.
        yield return Through("leap", 0.44f, (0f, Crouched), (0.09f, Stretched with { Back = new(0f, 0.04f, 0.06f), HindLeft = new() { At = new(0f, 0f, -0.26f), Lean = 58f }, HindRight = new() { At = new(0f, 0f, -0.24f), Lean = 58f } }),
            (0.24f, Stretched), (0.44f, Stretched with { Turn = new(4f, 0f, 0f), Back = new(0f, 0.10f, 0f), Arch = 4f, HindLeft = new() { At = new(0f, 0.14f, -0.06f), Lean = 50f, Fold = 60f, Loose = 1f }, HindRight = new() { At = new(0f, 0.16f, 0f), Lean = 50f, Fold = 60f, Loose = 1f } }));
        // The paws take the ground within 0.10 s; the other 0.32 s are for rising from the bent
        // legs to Alert.
        yield return Through("land", 0.42f, (0f, Stretched with { Turn = new(8f, 0f, 0f), Back = new(0f, 0.02f, 0f), Arch = 6f }), (0.10f, Landed), (0.42f, Alert with { Ears = 20f }));
        // The snap is the jaw going from 40 to 2 between 0.08 and 0.14 s. After it the jaw stays
        // at 4, closed on its hold, while neck and head swing to one side and then the other over
        // the legs of Landed.
        yield return Through("bite", 0.6f, (0f, Stretched with { Turn = new(-4f, 0f, 0f), Back = new(0f, 0.03f, 0f), Arch = 0f }), (0.08f, Landed with { Neck = new(-6f, 0f, 0f), Look = new(-10f, 0f, 0f), Jaw = 40f }), (0.14f, Landed with { Neck = new(4f, 0f, 0f), Look = new(0f, 0f, 0f), Jaw = 2f }),
            (0.26f, Landed with { Neck = new(8f, 16f, 0f), Look = new(8f, 24f, 16f), Jaw = 4f }), (0.38f, Landed with { Neck = new(8f, -14f, 0f), Look = new(8f, -20f, -14f), Jaw = 4f }), (0.6f, Alert with { Ears = 24f }));
        yield return Flow("maul", 0.5f, loop: true, time =>
        {
            // Shaking what he holds: the whole forehand goes along.
            var shake = Wave(time / 0.25f, 0f);
            // One tug to two shakes in 0.5 s, so both are back where they began when the loop
            // closes. The jaw works between 8 and 40 once a shake.
            var tug = Wave(time / 0.5f, 0.3f);
            return Reared with
            {
                Back = Reared.Back + new Vector3(0.010f * shake, 0.006f * tug, -0.015f * tug), Curve = 5f * shake, Turn = Reared.Turn + new Vector3(2f * tug, 0f, 3f * shake),
                Neck = Reared.Neck + new Vector3(8f * tug, 11f * shake, 0f), Look = Reared.Look + new Vector3(6f * tug, 11f * shake, 12f * shake), Jaw = 24f + 16f * Wave(time / 0.25f, 0.3f),
            };
        });
        yield return Die("death_L", 1f);
        yield return Die("death_R", -1f);
    }

    /// <param name="side">1 falls onto his left side.</param>
    private static Clip Die(string name, float side)
    {
        // The roll of 26 already leans to the side of the fall, so the way to the 86 of Dead goes
        // on in one direction.
        var buckles = Landed with { Back = new(-0.03f, -0.20f, 0.04f), Turn = new(8f, 0f, 26f), Neck = new(20f, 0f, 10f), Look = new(24f, 0f, 20f), Jaw = 22f };
        (float, HoundStance)[] keys = [(0f, Alert), (0.16f, buckles), (0.42f, Dead), (0.54f, Dead with { Back = Dead.Back + new Vector3(0f, 0.018f, 0f), Look = Dead.Look + new Vector3(-10f, 0f, 0f) }), (0.72f, Dead), (1.1f, Dead with { Jaw = 20f, Tail = new(-14f, 0f, 0f) })];
        // Both sides use the same keys and only the finished pose is mirrored, so their timing
        // can't drift apart. He is down at 0.42 s, bounces by 0.018 at 0.54 and is still at 0.72,
        // after which only jaw and tail go slack. The length has to match the last key.
        return Flow(name, 1.1f, loop: false, time => side > 0f ? Keys.At(keys, time) : Mirrored(Keys.At(keys, time)));
    }

    /// <summary>
    /// Swaps left and right: sideways places change sign, and so do yaw and roll, while pitch
    /// stays. The roll of 86 in Dead becomes -86. The paws change sides too: the front right one at
    /// (-0.06, 0.10, 0.18) becomes the front left one at (0.06, 0.10, 0.18). Fields not named here,
    /// such as Arch, Jaw and Ears, carry over as they are.
    /// </summary>
    private static HoundStance Mirrored(in HoundStance stance)
    {
        static Vector3 Place(Vector3 at) => at with { X = -at.X };
        static Vector3 Turn(Vector3 turn) => new(turn.X, -turn.Y, -turn.Z);
        static Paw Other(Paw paw) => paw with { At = Place(paw.At) };
        return stance with
        {
            Back = Place(stance.Back), Turn = Turn(stance.Turn), Curve = -stance.Curve, Neck = Turn(stance.Neck), Look = Turn(stance.Look), Tail = stance.Tail with { Y = -stance.Tail.Y },
            FrontLeft = Other(stance.FrontRight), FrontRight = Other(stance.FrontLeft), HindLeft = Other(stance.HindRight), HindRight = Other(stance.HindLeft),
        };
    }

    /// <summary>
    /// The clip lasts one cycle and time becomes a share of it, so a new Cycle changes the pace of
    /// the legs but not the order in which they land.
    /// </summary>
    private static Clip Step(string name, HoundGait gait) => Flow(name, gait.Cycle, loop: true, time => gait.At(time / gait.Cycle));

    /// <summary>
    /// The keys have to rise in time and end at length, as they do in the calls above; Keys.At
    /// gives the stances between them.
    /// </summary>
    private static Clip Through(string name, float length, params (float, HoundStance)[] keys) => Flow(name, length, loop: false, time => Keys.At(keys, time));

    /// <summary>
    /// One figure serves all the moments of a clip, and each clip gets its own, so nothing is
    /// carried from one clip to the next. At 120 moments a second the 0.33 s gallop comes to about
    /// 40.
    /// </summary>
    private static Clip Flow(string name, float length, bool loop, Func<float, HoundStance> stance)
    {
        var figure = new HoundFigure();
        return Clip.Record(name, length, loop, HoundLayout.Hound, (time, pose) => figure.Take(stance(time), pose), Rate);
    }
}
