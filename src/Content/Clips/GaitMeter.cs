/*
 * Finds which ground speed each value of the input VelZ gives, and returns the curve the other way
 * round, from speed to input. Measure steps a throwaway body by hand, SpeedAt samples its walk,
 * and Lowest picks the sole point nearest the ground. One body goes through the inputs in rising
 * order and carries its animation state from one to the next.
 */
namespace Quellor.Content;

/// <summary>Finds out how fast the feet of a walking body really go while its controller mixes gaits.</summary>
internal static class GaitMeter
{
    private static readonly int Forward = Animator.Hash("VelZ");

    private static readonly (HumanBone Foot, Vector3 Point)[] Soles =
    [
        (HumanBone.LeftFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Heel)), (HumanBone.LeftFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Ball)),
        (HumanBone.RightFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Heel)), (HumanBone.RightFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Ball)),
    ];

    /// <summary>From ground speed to the input that gives it.</summary>
    public static Curve Measure(AnimationController controller, string state, float most, float step, LocomotionStyle style = LocomotionStyle.Rifle)
    {
        var made = new SceneObject("Gait meter");
        Skeleton.Build(made, HumanLayout.Human);
        var body = made.Add<Animator>();
        (body.ByHand, body.Controller) = (true, controller);
        body.Set(Animator.Hash("Style"), (float)style);
        body.Set(Animator.Hash(state), true);
        body.CrossFade(Animator.Hash(state), 0f);
        var points = new List<(float, float)> { (0f, 0f) };
        for (var input = step; input <= most + 0.001f; input += step)
        {
            var speed = SpeedAt(body, input);
            // Speeds are the curve's keys and must rise, so an input that adds no more than 0.01
            // is left out.
            if (speed > points[^1].Item1 + 0.01f) points.Add((speed, input));
        }

        made.DestroyNow();
        return Curve.Linear([.. points]);
    }

    private static float SpeedAt(Animator body, float input)
    {
        const float delta = 1f / 120f;
        body.Set(Forward, input);
        var speeds = new List<float>();
        // Matches no index from Lowest, so the first step, with nothing to compare to, gives no
        // sample.
        var standing = -1;
        var before = 0f;
        for (var i = 0; i < 130; i++)
        {
            body.Advance(delta);
            var (point, at) = Lowest(body.Skeleton!);
            // A planted foot moves backwards under the body: 0.0125 in one step is 1.5 a second. A
            // change of point is skipped, since the difference would then lie between two places.
            if (point == standing && at.Y < 0.03f) speeds.Add((before - at.Z) / delta);
            (standing, before) = (point, at.Z);
        }

        speeds.Sort();
        // The median keeps a few stray samples from pulling the result.
        return speeds[speeds.Count / 2];
    }

    private static (int Point, Vector3 At) Lowest(Skeleton body)
    {
        var lowest = (Point: 0, At: new Vector3(0f, float.MaxValue, 0f));
        for (var i = 0; i < Soles.Length; i++)
        {
            var at = body.Bone(Soles[i].Foot)!.TransformPoint(Soles[i].Point);
            if (at.Y < lowest.At.Y) lowest = (i, at);
        }

        return lowest;
    }
}
