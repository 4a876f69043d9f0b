namespace Quellor;

/// <summary>Feet that stand on the ground as it is, whatever ground the movement was made for.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>A foot follows steps and slopes up to this many metres above or below the body.</summary>
    private const float MostGround = 0.4f;

    private const float ProbeAbove = 0.6f, ProbeReach = 1.2f;

    /// <summary>How fast legs give way to a new height, as a rate a second.</summary>
    private const float GroundRate = 14f;

    /// <summary>Share of a slope by which soles tilt.</summary>
    private const float SoleTilt = 0.6f;

    /// <summary>Heights of these joints in a foot that stands, in metres.</summary>
    private const float AnkleUp = 0.07f, BallUp = 0.02f;

    /// <summary>The same of a knee on the ground.</summary>
    private const float KneeUp = 0.065f;

    /// <summary>Metres by which the lower foot pulls the hips down, as a height: 0 or less.</summary>
    public float GroundDrop { get; private set; }

    private void FitFeet(in Frame frame, float weight)
    {
        if (weight <= 0.01f)
        {
            GroundDrop = 0f;
            LetGo(_leftLeg);
            LetGo(_rightLeg);
            return;
        }

        var up = space.Up;
        var share = Maths.Approach(GroundRate, Math.Max(Clock.Delta, 1e-4f));
        Widen(_leftLeg, frame.stanceWidth);
        Widen(_rightLeg, frame.stanceWidth);
        var rise = space.Position.Y - _wasAt.Y;
        FeelStill(Clock.Delta);
        Hold(_leftLeg, _rightLeg, Clock.Delta);
        Hold(_rightLeg, _leftLeg, Clock.Delta);
        var leftNormal = FeelGround(_leftLeg, share, rise);
        var rightNormal = FeelGround(_rightLeg, share, rise);
        // The lower foot pulls the hips down; the higher one bends its knee.
        GroundDrop += share * (Math.Min(0f, Math.Min(_leftLeg.Ground, _rightLeg.Ground)) - GroundDrop);
        var drop = up * (GroundDrop * weight);
        _hips.Position += drop;
        Stand(_leftLeg, drop, leftNormal, weight, frame.stiffKneeL);
        Stand(_rightLeg, drop, rightNormal, weight, frame.stiffKneeR);
    }

    private void Widen(Leg leg, float width)
    {
        var aside = model.Right * (leg.Side * width);
        leg.Ankle += aside;
        leg.Ball += aside;
    }

    /// <summary>Finds the ground under a foot. Returns which way it faces.</summary>
    /// <param name="rise">Metres that the body has risen in this frame.</param>
    private Vector3 FeelGround(Leg leg, float share, float rise)
    {
        var own = space.Position.Y;
        var along = (leg.Ball - leg.Ankle).Flat();
        var (heel, normal) = Probe(leg.Ankle - along * 0.65f, leg.Ankle);
        var (ball, other) = Probe(leg.Ball + along * 0.25f, leg.Ankle);
        // Half over the edge of a step, a foot stands on the higher one.
        if (ball > heel + 0.01f || float.IsNaN(heel)) (heel, normal) = (ball, other);
        var height = float.IsNaN(heel) ? 0f : Math.Clamp(heel - own, -MostGround, MostGround);
        // A foot that stands stays on its step while the body goes on up.
        if (leg.Stood > 0f && Math.Abs(rise) < MostGround) leg.Ground -= rise;
        leg.Ground += share * (height - leg.Ground);
        return normal;

        // The height, at one place, of the ground that is found under another one.
        (float Height, Vector3 Normal) Probe(Vector3 below, Vector3 at) =>
            Physics.Ray(below with { Y = own + ProbeAbove }, -Vector3.UnitY, ProbeReach, Combatant.EnvMask, out var hit)
                ? (hit.Point.Y - Vector3.Dot(hit.Normal, (at - hit.Point).Flat()) / Math.Max(hit.Normal.Y, 0.3f), hit.Normal)
                : (float.NaN, space.Up);
    }

    private void Stand(Leg leg, Vector3 drop, Vector3 normal, float weight, float stiff)
    {
        var target = Vector3.Lerp(leg.Foot.Position, leg.Ankle + space.Up * leg.Ground, Maths.Clamp01(weight));
        // The knee goes along with a leg that is drawn up onto a step. Left where the movement has it, it would flip over as the foot passes.
        var hip = leg.Upper.Position;
        var turn = Look.FromTo(leg.Ankle + drop - hip, target - hip);
        LimbSolver.Solve(leg.Upper, leg.Lower, leg.Foot, target, hip + Vector3.Transform(leg.Knee + drop + model.Forward * 0.25f - hip, turn));
        // Only in the air: on the ground the foot tells the knee how far to bend.
        stiff *= Maths.Clamp01((leg.Ball.Y - space.Position.Y - BallDown) * 20f);
        if (stiff > 0.01f) Stiffen(leg, target.Y, stiff);
        leg.Foot.Rotation = Quaternion.Slerp(leg.Foot.Rotation, Look.FromTo(space.Up, normal).Share(SoleTilt) * leg.Sole, weight);
    }

    /// <summary>Keeps a hurt knee straighter, as far as the ground lets it.</summary>
    private static void Stiffen(Leg leg, float lowest, float stiff)
    {
        leg.Lower.LocalRotation = Quaternion.Slerp(leg.Lower.LocalRotation, leg.LowerRest, 0.55f * stiff);
        var foot = leg.Foot.Position;
        if (foot.Y < lowest) LimbSolver.Solve(leg.Upper, leg.Lower, leg.Foot, foot with { Y = lowest }, leg.Lower.Position);
    }

    /// <summary>Whoever gets up doesn't do it with his knees in the ground.</summary>
    private void LiftKnees(in Frame frame)
    {
        var sunk = KneeUp * HumanScale - Math.Min(Above(frame, _leftLeg.Lower.Position), Above(frame, _rightLeg.Lower.Position));
        if (sunk > 0f) _hips.Position += Vector3.UnitY * sunk;
    }

    /// <summary>Metres from the ground of the body's own pose up to a point.</summary>
    private static float Above(in Frame frame, Vector3 at) => Vector3.Dot(at - frame.ground, frame.groundUp) / frame.groundUp.Y;

    /// <summary>Draws up legs that still reach into the ground.</summary>
    private void DrawUpFeet(in Frame frame)
    {
        Draw(_leftLeg, frame);
        Draw(_rightLeg, frame);

        void Draw(Leg leg, in Frame frame)
        {
            var sunk = -Math.Min(Above(frame, leg.Foot.Position) - AnkleUp * HumanScale, Above(frame, leg.Toes.Position) - BallUp * HumanScale);
            if (sunk > 0f) LimbSolver.Solve(leg.Upper, leg.Lower, leg.Foot, leg.Foot.Position + Vector3.UnitY * sunk, leg.Lower.Position + model.Forward * 0.25f);
        }
    }

    /// <summary>Puts the feet where the body wants them, as when it pushes itself along the ground.</summary>
    private void PutHeels(in Frame frame)
    {
        var weight = Maths.Clamp01(frame.legIK);
        if (weight <= 0.001f) return;
        Put(_leftLeg, frame.heelL, frame.poleHeelL, weight);
        Put(_rightLeg, frame.heelR, frame.poleHeelR, weight);
        static void Put(Leg leg, Vector3? heel, Vector3 pole, float weight)
        {
            if (heel is not { } at) return;
            var sole = leg.Foot.Rotation;
            LimbSolver.Solve(leg.Upper, leg.Lower, leg.Foot, Vector3.Lerp(leg.Foot.Position, at, weight), pole);
            leg.Foot.Rotation = sole;
        }
    }
}
