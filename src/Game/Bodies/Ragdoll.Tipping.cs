namespace Quellor;

// Nobody dies sitting or on his knees.
public sealed partial class Ragdoll
{
    /// <summary>How high chest, hips and head of somebody who lies are at most. A chest may wear a thick vest.</summary>
    private const float LyingChest = 0.34f, LyingHips = 0.26f, LyingHead = 0.42f;

    /// <summary>How high a knee is at most, and metres a second with which its foot slides away.</summary>
    private const float LyingKnee = 0.28f, SlideSpeed = 2f;

    /// <summary>Metres a second of the first push, how much harder each further one is, and the seconds between them.</summary>
    private const float TipSpeed = 2.2f, TipSpeedMore = 0.3f, TipEvery = 0.3f;

    private static readonly RagdollPart[] Shins = [RagdollPart.LeftLowerLeg, RagdollPart.RightLowerLeg];

    private float _nextTip;
    private int _tips;

    /// <summary>Tips over whoever is still up.</summary>
    /// <returns>Whether he lies.</returns>
    private bool LieDown()
    {
        if (Limb(RagdollPart.Chest) is not { } chest || Limb(RagdollPart.Pelvis) is not { } pelvis || Limb(RagdollPart.Head) is not { } head) return true;
        var sits = chest.CenterOfMass.Y > pelvis.CenterOfMass.Y;
        if (IsLow((sits ? chest : pelvis).CenterOfMass, sits ? LyingChest : LyingHips) && IsLow(head.CenterOfMass, LyingHead)) return StretchLegs(pelvis);
        if (Clock.Time < _nextTip) return false;
        _nextTip = Clock.Time + TipEvery;
        var push = (sits ? LeansTo(chest) ?? Sideways(chest, pelvis) : Sideways(pelvis, chest)) * (TipSpeed + TipSpeedMore * _tips++);
        (sits ? chest : pelvis).Add(push, Engine.Push.Velocity);
        (sits ? pelvis : chest).Add(push * 0.3f, Engine.Push.Velocity);
        if (sits) head.Add(push, Engine.Push.Velocity);
        else
            // Off his knees: they slide back from under him.
            foreach (var part in Shins)
                if (Limb(part) is { } shin) Slide(shin, pelvis.CenterOfMass - chest.CenterOfMass);
        return false;
    }

    private bool IsLow(Vector3 at, float height) => Physics.Ray(at, -Vector3.UnitY, height * _scale, Combatant.SolidMask, out _);

    /// <summary>Nobody holds his knees up any more: the feet slide away from under them.</summary>
    /// <returns>Whether both legs lie.</returns>
    private bool StretchLegs(RigidBody pelvis)
    {
        var lie = true;
        var now = Clock.Time >= _nextTip;
        foreach (var part in Shins)
        {
            if (Limb(part) is not { } shin || IsLow(shin.Transform.Position, LyingKnee)) continue;
            lie = false;
            if (now) Slide(shin, shin.CenterOfMass - pelvis.CenterOfMass);
        }

        if (now && !lie) _nextTip = Clock.Time + TipEvery;
        return lie;
    }

    private static void Slide(RigidBody shin, Vector3 way) => shin.Add(way.Flat().Direction() * SlideSpeed + Vector3.UnitY * 0.5f, Engine.Push.Velocity);

    /// <summary>The way he would fall by himself: off his feet. Null when they are right below.</summary>
    private Vector3? LeansTo(RigidBody chest)
    {
        if (Limb(RagdollPart.LeftLowerLeg) is not { } left || Limb(RagdollPart.RightLowerLeg) is not { } right) return null;
        var way = (chest.CenterOfMass - (left.CenterOfMass + right.CenterOfMass) * 0.5f).Flat().Direction();
        return way == Vector3.Zero ? null : way;
    }

    /// <summary>Always to the same side, so that one push helps the other.</summary>
    private static Vector3 Sideways(RigidBody upper, RigidBody lower) =>
        Vector3.Cross(Vector3.UnitY, (upper.CenterOfMass - lower.CenterOfMass).Flat()).Direction();
}
