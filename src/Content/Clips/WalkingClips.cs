/*
 * Makes the walking loops: eleven gaits in eight directions, 88 movements in all. A Gait holds the
 * numbers for the legs and a Stance gives the upper body; Cycle joins them with a direction and
 * leaves it to Gait.At to find the stance for each moment. Cycle is open to other code, as are the
 * gaits and Ways.
 */
namespace Quellor.Content;

/// <summary>Everything that goes on feet, in the directions that are mixed in play.</summary>
internal static class WalkingClips
{
    //                                  speed cycle ground width behind   low bounce lean  lift push strike swing
    public static readonly Gait Stroll = new(0.7f, 1.20f, 0.66f, 0.17f, 0.04f, 0.035f, 0.002f, 2f, 0.045f, 24f, 10f, 4f);
    /// <summary>
    /// Speed times cycle is the ground covered in one round: 1.5 * 0.92 = 1.38 here, 5.5 * 0.60 =
    /// 3.3 for Sprint. Changing either alone changes the stride.
    /// </summary>
    public static readonly Gait Walk = new(1.5f, 0.92f, 0.60f, 0.16f, 0.08f, 0.045f, 0.004f, 4f, 0.035f, 36f, 16f, 6f);
    public static readonly Gait Jog = new(2.4f, 0.76f, 0.50f, 0.15f, 0.09f, 0.055f, 0.010f, 9f, 0.07f, 46f, 12f, 7f);
    public static readonly Gait Run = new(3.6f, 0.68f, 0.37f, 0.13f, 0.11f, 0.060f, 0.030f, 14f, 0.16f, 58f, 6f, 9f);
    public static readonly Gait Sprint = new(5.5f, 0.60f, 0.28f, 0.11f, 0.12f, 0.065f, 0.035f, 20f, 0.26f, 66f, 2f, 13f);
    /// <summary>
    /// CrouchReady keeps the hips of Ready and brings only the bent back and the gun, so the depth
    /// has to come from the low column here, 0.270 against 0.045 for Walk.
    /// </summary>
    public static readonly Gait Crouch = new(1.3f, 0.70f, 0.62f, 0.22f, 0.00f, 0.270f, 0.004f, 10f, 0.05f, 34f, 10f, 5f);

    /// <summary>
    /// Slower rounds and a wider track than Stroll and Walk, 0.25 against 0.17 and 0.16.
    /// </summary>
    public static readonly Gait HeavySlow = new(0.5f, 1.40f, 0.72f, 0.25f, 0.03f, 0.050f, 0.004f, 4f, 0.035f, 16f, 6f, 6f);
    public static readonly Gait Heavy = new(1.2f, 1.12f, 0.66f, 0.25f, 0.04f, 0.060f, 0.006f, 5f, 0.045f, 24f, 10f, 9f);

    public static readonly Gait ShieldSlow = new(0.5f, 1.10f, 0.70f, 0.22f, 0.02f, 0.110f, 0.003f, 5f, 0.030f, 16f, 6f, 3f);
    public static readonly Gait Shield = new(1.2f, 0.90f, 0.64f, 0.22f, 0.02f, 0.130f, 0.004f, 6f, 0.035f, 26f, 8f, 4f);
    public static readonly Gait ShieldTrot = new(2.6f, 0.70f, 0.50f, 0.20f, 0.04f, 0.130f, 0.008f, 9f, 0.060f, 40f, 8f, 5f);

    /// <summary>In the order of their yaw.</summary>
    public static readonly (string Name, float Way)[] Ways =
    [
        ("backward", 180f), ("backward left", -135f), ("left", -90f), ("forward left", -45f), ("forward", 0f),
        ("forward right", 45f), ("right", 90f), ("backward right", 135f),
    ];

    public static IEnumerable<Movement> All()
    {
        foreach (var (name, way) in Ways)
        {
            yield return Cycle($"stroll {name}", Stroll, Stances.Ready, way);
            yield return Cycle($"walk {name}", Walk, Stances.Ready, way);
            // Halfway between the two holds: the gun pitches 27 degrees, between 30 and 24, so the
            // rifle doesn't jump from walk to run.
            yield return Cycle($"jog {name}", Jog, Stance.Mix(Stances.Ready, Stances.Carry, 0.5f), way);
            yield return Cycle($"run {name}", Run, Stances.Carry, way);
            yield return Cycle($"sprint {name}", Sprint, Stances.Port, way);
            yield return Cycle($"crouch walk {name}", Crouch, Stances.CrouchReady, way);
            yield return Cycle($"stroll heavy {name}", HeavySlow, Stances.Carry, way);
            yield return Cycle($"walk heavy {name}", Heavy, Stances.Carry, way);
            yield return Cycle($"stroll shield {name}", ShieldSlow, Stances.Shield, way);
            yield return Cycle($"walk shield {name}", Shield, Stances.Shield, way);
            yield return Cycle($"trot shield {name}", ShieldTrot, Stances.Shield, way);
        }
    }

    /// <summary>
    /// Turns seconds into a part of the round from 0 to 1: 0.46 s of Walk is 0.5, and the full 0.92
    /// s wraps to 0, so the last moment equals the first.
    /// </summary>
    public static Movement Cycle(string name, Gait gait, Stance upper, float way) =>
        Movement.Flow(name, gait.Cycle, loop: true, time => gait.At(Maths.Repeat(time / gait.Cycle, 1f), upper, way));
}
