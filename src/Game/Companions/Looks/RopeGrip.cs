namespace Quellor;

/// <summary>How somebody slides down a rope: one fist on it above his head, the gun in the other hand, both feet around it.</summary>
public sealed class RopeGrip : BodyProp
{
    /// <summary>The rope before him, as his standing body sees it: at the fist and between the feet.</summary>
    private static readonly Vector3 Fist = new(0.02f, 1.92f, 0.33f), Feet = new(0f, 0.14f, 0.35f);

    private const float FeetApart = 0.05f;

    private TeamSoldier? _soldier;
    private float _weight;

    /// <summary>For bodies on stages: he hangs.</summary>
    public bool shown;

    public override bool InOneHand => Hangs;

    private bool Hangs => _soldier.Live()?.IsRoping ?? shown;

    /// <summary>Before anything of this has started.</summary>
    public override void Dress(ArmedBody body)
    {
        _soldier = Object.Get<TeamSoldier>();
        _weight = Hangs ? 1f : 0f;
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        _weight = Maths.MoveTowards(_weight, Hangs ? 1f : 0f, 4f * delta);
        if (_weight <= 0f) return;
        var root = body.Root;
        if (Hangs) (frame.leftHand, frame.palmL, frame.fistL, frame.handDirL) = (root.TransformPoint(Fist), -root.Right, true, root.Up);
        (frame.heelL, frame.heelR) = (root.TransformPoint(Feet - Vector3.UnitX * FeetApart), root.TransformPoint(Feet + new Vector3(FeetApart, 0.09f, 0.03f)));
        (frame.poleHeelL, frame.poleHeelR) = (root.Forward - root.Right * 0.5f, root.Forward + root.Right * 0.5f);
        (frame.legIK, frame.footIK) = (_weight, 0f);
    }
}
