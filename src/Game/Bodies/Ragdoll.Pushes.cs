namespace Quellor;

// What throws a falling body about. Nothing moves it any more once it is frozen.
public sealed partial class Ragdoll
{
    private const float BlastRadius = 9f;

    /// <summary>A bullet or a blow. It pushes where it strikes, and the chest goes along; after a headshot the chest falls against the shot.</summary>
    /// <param name="impulse">Newton seconds.</param>
    public void Hit(Vector3 point, Vector3 direction, float impulse, bool headshot)
    {
        direction = direction.Direction();
        if (Frozen || direction == Vector3.Zero || Nearest(point) is not { } struck) return;
        var lever = point - struck.CenterOfMass;
        var longest = 0.12f * _scale;
        if (lever.Length() > longest) lever = lever.Direction() * longest;
        struck.AddAt(direction * (impulse * (headshot ? 0.35f : 0.7f)), struck.CenterOfMass + lever);
        if (Limb(RagdollPart.Chest) is { } chest && !ReferenceEquals(chest, struck)) chest.Add(direction * (impulse * (headshot ? -0.25f : 0.3f)));
        if (headshot) Turn(RagdollPart.Head, Vector3.Cross(_limbs!.Up, direction).Direction() * 8f);
    }

    /// <param name="strength">0 to 1.</param>
    public void Blast(Vector3 center, float strength)
    {
        if (Frozen || _limbs is null) return;
        (_limbs.Calm, _thrown, _tips) = (0, Clock.Time, 0);
        var push = 3f + 2.5f * Maths.Clamp01(strength);
        for (var part = 0; part < HumanRagdoll.PartCount; part++) Limb((RagdollPart)part)?.AddExplosion(push, center, BlastRadius, 0.5f);
        foreach (var prop in _props) prop.Blast(1.2f * push, center, BlastRadius);
        Nearest(center)?.AddExplosion(0.6f * push, center, BlastRadius, 0.2f);
    }

    /// <summary>The knees give way.</summary>
    public void Buckle(float amount)
    {
        if (Frozen || _limbs is not { } limbs) return;
        Push(RagdollPart.Pelvis, limbs.Up * (-0.9f * amount));
        Turn(RagdollPart.LeftUpperLeg, limbs.Right * (-2.2f * amount));
        Turn(RagdollPart.RightUpperLeg, limbs.Right * (-2f * amount));
        Turn(RagdollPart.LeftLowerLeg, limbs.LeftKnee * (3.6f * amount));
        Turn(RagdollPart.RightLowerLeg, limbs.RightKnee * (3.4f * amount));
    }

    /// <summary>1 when it is thrown straight forward, 0 to a side or back.</summary>
    public float FallsOnFace(Vector3 way) => _limbs is { } limbs ? Maths.Clamp01(Vector3.Dot(limbs.Forward, way.Flat().Direction())) : 0f;

    /// <summary>Falls at full length: the hips go ahead of the knees. Else he would fold up over them and stand on his head.</summary>
    public void Sprawl(float amount)
    {
        if (Frozen || _limbs is not { } limbs) return;
        Push(RagdollPart.Pelvis, limbs.Forward * (2.2f * amount));
        Push(RagdollPart.Chest, limbs.Forward * (1.2f * amount));
        Turn(RagdollPart.Pelvis, limbs.Right * (1.5f * amount));
        Turn(RagdollPart.LeftUpperLeg, limbs.Right * (2.5f * amount));
        Turn(RagdollPart.RightUpperLeg, limbs.Right * (2.2f * amount));
    }

    /// <summary>Folds up towards a side.</summary>
    public void Crumple(Vector3 toward, float amount)
    {
        if (Frozen || _limbs is not { } limbs) return;
        var way = toward.Flat();
        way = (way.LengthSquared() < 1e-4f ? limbs.Forward : way).Direction();
        var axis = Vector3.Cross(Vector3.UnitY, way);
        Push(RagdollPart.Pelvis, limbs.Up * (-3.3f * amount));
        Turn(RagdollPart.Chest, axis * (7.8f * amount));
        Turn(RagdollPart.Pelvis, axis * (3.6f * amount));
        Push(RagdollPart.Chest, way * (1.5f * amount));
    }

    /// <summary>Slumps to one side without having been struck.</summary>
    /// <param name="side">Below 0 the one, else the other.</param>
    public void Settle(float side)
    {
        if (Frozen || _limbs is not { } limbs) return;
        var sign = side >= 0f ? 1f : -1f;
        Push(RagdollPart.Chest, limbs.Forward * -0.7f);
        Push(RagdollPart.Head, limbs.Forward * -0.5f);
        Turn(RagdollPart.Head, limbs.Up * (1.6f * sign));
        Turn(RagdollPart.LeftUpperLeg, limbs.Up * (1.5f * sign) - limbs.Forward * 3f);
        Turn(RagdollPart.RightUpperLeg, limbs.Up * (1.5f * sign) + limbs.Forward * 3f);
        if (sign > 0f) Turn(RagdollPart.LeftLowerLeg, limbs.LeftKnee * 4.5f);
        else Turn(RagdollPart.RightLowerLeg, limbs.RightKnee * 4.5f);
        Turn(RagdollPart.LeftUpperArm, limbs.Up * -1.5f);
        Turn(RagdollPart.RightUpperArm, limbs.Up * 1.5f);
    }

    private RigidBody? Limb(RagdollPart part) => _limbs?[part].Live();

    private void Push(RagdollPart part, Vector3 velocity) => Limb(part)?.Add(velocity, Engine.Push.Velocity);

    private void Turn(RagdollPart part, Vector3 spin)
    {
        if (Limb(part) is { } body) body.Spin += spin;
    }

    private RigidBody? Nearest(Vector3 point)
    {
        RigidBody? nearest = null;
        var least = float.MaxValue;
        for (var part = 0; part < HumanRagdoll.PartCount; part++)
        {
            if (Limb((RagdollPart)part) is not { } body) continue;
            var distance = Vector3.DistanceSquared(body.CenterOfMass, point);
            if (distance >= least) continue;
            (nearest, least) = (body, distance);
        }

        return nearest;
    }
}
