namespace Quellor;

// What throws a falling body about. Nothing moves it any more once it is frozen.
public sealed partial class Ragdoll
{
    private const float BlastRadius = 9f;

    /// <summary>How high chest, hips and head of somebody who lies are at most, and how hard and often others are tipped over.</summary>
    private const float LyingHeight = 0.34f, LyingHead = 0.42f, TipSpeed = 1.5f, TipSpeedMore = 0.3f, TipEvery = 0.3f;

    private float _nextTip;
    private int _tips;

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
        _limbs.Calm = 0;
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

    /// <summary>Tips over whoever would stay sitting or on his knees.</summary>
    /// <returns>Whether he lies.</returns>
    private bool LieDown()
    {
        if (Limb(RagdollPart.Chest) is not { } chest || Limb(RagdollPart.Pelvis) is not { } pelvis) return true;
        var (upper, lower) = chest.CenterOfMass.Y > pelvis.CenterOfMass.Y ? (chest, pelvis) : (pelvis, chest);
        if (IsLow(upper, LyingHeight) && (Limb(RagdollPart.Head) is not { } head || IsLow(head, LyingHead))) return true;
        if (Clock.Time < _nextTip) return false;
        _nextTip = Clock.Time + TipEvery;
        // Who sits goes over backwards, who kneels to the side.
        var legs = Limb(RagdollPart.LeftLowerLeg) is { } left && Limb(RagdollPart.RightLowerLeg) is { } right ? (left.CenterOfMass + right.CenterOfMass) * 0.5f : lower.CenterOfMass;
        var way = (pelvis.CenterOfMass - legs).Flat().Direction();
        if (ReferenceEquals(upper, pelvis) || way == Vector3.Zero)
        {
            way = Vector3.Cross(Vector3.UnitY, (chest.CenterOfMass - pelvis.CenterOfMass).Flat()).Direction();
            if (Vector3.Dot(upper.CenterOfMass - lower.CenterOfMass, way) < 0f) way = -way;
        }

        var speed = TipSpeed + TipSpeedMore * _tips++;
        upper.Add(way * speed, Engine.Push.Velocity);
        if (Limb(RagdollPart.Head) is { } top && ReferenceEquals(upper, chest)) top.Add(way * speed, Engine.Push.Velocity);
        lower.Add(way * (0.3f * speed), Engine.Push.Velocity);
        return false;
    }

    private bool IsLow(RigidBody body, float height) => Physics.Ray(body.CenterOfMass, -Vector3.UnitY, height * _scale, Combatant.EnvMask, out _);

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
