namespace Quellor.Content;

/// <summary>Legs: soles on the ground, knees ahead.</summary>
internal sealed partial class Figure
{
    /// <summary>The ankle and the turn of the sole, rolled over the ball or the heel.</summary>
    private static (Vector3 At, Quaternion Sole) Ankle(in Foot foot)
    {
        var yaw = Look.Yaw(foot.Turn.Y);
        var sole = yaw * Look.Euler(foot.Turn.X, 0f, foot.Turn.Z);
        var pivot = new Vector3(0f, 0f, foot.Turn.X > 0f ? HumanLayout.Ball : HumanLayout.Heel);
        var rolled = foot.At + Vector3.Transform(pivot, yaw) + Vector3.Transform(new Vector3(0f, HumanLayout.Ankle, 0f) - pivot, sole);
        return (Vector3.Lerp(rolled, foot.At, foot.Loose), sole);
    }

    /// <summary>The highest that the hips may be so that a leg still reaches its ankle, not quite stretched.</summary>
    private static float Reach(Vector3 hips, Quaternion turn, Vector3 ankle, HumanBone upper)
    {
        var socket = Vector3.Transform(Layout.RestPositions[Layout.Index(upper)], turn);
        var flat = (hips + socket - ankle).Flat().LengthSquared();
        const float longest = (HumanLayout.UpperLeg + HumanLayout.LowerLeg) * 0.992f;
        return flat >= longest * longest ? float.MaxValue : ankle.Y + MathF.Sqrt(longest * longest - flat) - socket.Y;
    }

    private void Leg(HumanBone upper, Vector3 ankle, Quaternion sole, in Foot foot, float side)
    {
        HumanBone end = upper + 2, toes = upper + 3;
        Put(upper, HumanBone.Hips, TurnOf(HumanBone.Hips));
        Bend(upper, ankle, foot, side);
        var turn = FootTurn(upper + 1, ankle, sole, foot.Loose);
        var tip = ankle.Y + Vector3.Transform(new Vector3(0f, -0.05f, 0.19f), turn).Y;
        if (tip < 0f) Bend(upper, ankle - new Vector3(0f, tip, 0f), foot, side);
        Put(end, upper + 1, turn);
        // On the ground the toes stay flat while the heel lifts.
        var flat = Maths.Clamp01(1f - foot.At.Y / 0.12f) * (1f - foot.Loose) * Math.Clamp(foot.Turn.X, 0f, 55f);
        Put(toes, end, turn * Look.Euler(-flat, 0f, 0f));
    }

    /// <summary>Thigh and shin so that the ankle is in its place.</summary>
    private void Bend(HumanBone upper, Vector3 ankle, in Foot foot, float side)
    {
        HumanBone lower = upper + 1, end = upper + 2;
        var root = At(upper);
        // Knees point where the pelvis and the foot agree to.
        var ahead = Vector3.Normalize(TurnOf(HumanBone.Hips).Forward() + Look.Yaw(foot.Turn.Y).Forward() * (1f - foot.Loose));
        ahead = Vector3.Transform(ahead, Look.Around(TurnOf(HumanBone.Hips).Up(), foot.KneeOut * side));
        var knee = LimbSolver.Joint(root, Length(lower), Length(end), ankle, root + ahead + TurnOf(HumanBone.Hips).Up() * 0.4f, -Vector3.UnitY);
        knee = OverGround(upper, ankle, knee, 0.06f, ahead + TurnOf(HumanBone.Hips).Right() * (side * 0.3f));
        var thigh = Vector3.Normalize(knee - root);
        var shin = Vector3.Normalize(ankle - knee);
        Put(upper, HumanBone.Hips, Aligned(RestWay(upper, lower), Vector3.UnitZ, thigh, KneeFront(thigh, -shin, ahead)));
        Put(lower, upper, Aligned(RestWay(lower, end), Vector3.UnitZ, shin, KneeFront(shin, thigh, ahead)));
    }

    /// <summary>A loose foot hangs from the shin, and lies down where the ground stops it.</summary>
    private Quaternion FootTurn(HumanBone shin, Vector3 ankle, Quaternion sole, float loose)
    {
        const float hanging = 32f * Maths.DegreesToRadians;
        var calf = TurnOf(shin);
        float down = calf.Forward().Y, up = -calf.Up().Y, room = (0.02f - ankle.Y) / 0.2f;
        var (tucked, stretched) = Above(down, up, room);
        var bend = down * MathF.Cos(hanging) + up * MathF.Sin(hanging) >= room ? hanging : stretched < 1.5f ? stretched : tucked;
        return Quaternion.Slerp(sole, calf * Look.Euler(bend * Maths.RadiansToDegrees, 0f, 0f), loose);
    }

    /// <summary>The front of a thigh or a shin is where the knee bends out; a straight leg takes the wanted side.</summary>
    private static Vector3 KneeFront(Vector3 bone, Vector3 bent, Vector3 ahead) => (bent.OnPlane(bone) + ahead.OnPlane(bone) * 0.05f).Direction();

    /// <summary>The turn that carries a bone's rest way and front onto others.</summary>
    private static Quaternion Aligned(Vector3 restWay, Vector3 restFront, Vector3 way, Vector3 front) =>
        Quaternion.Normalize(Look.Along(way, front) * Quaternion.Conjugate(Look.Along(restWay, restFront.OnPlane(restWay))));
}
