namespace Quellor;

/// <summary>
/// How somebody on his back gets along: he pushes himself with both heels and the left palm, one after the other, while the right hand keeps
/// the gun. It says where limbs go; the movement below it lies still.
/// </summary>
public sealed class DownedCrawl
{
    private const float HeelReach = 0.15f, PalmReach = 0.11f, HeelLift = 0.07f, PalmLift = 0.06f;

    /// <summary>Height of the ankle and of the wrist over the ground.</summary>
    private const float AnkleUp = 0.08f, WristUp = 0.045f;

    /// <summary>Metres between the body and the ground under a limb, beyond which it lies somewhere else.</summary>
    private const float MostStep = 0.6f;

    /// <summary>Metres a second from which he draws up his legs to push.</summary>
    private const float MovesFrom = 0.08f;

    /// <summary>Share of a leg's length at which the heels push.</summary>
    private const float Tucked = 0.8f;

    /// <summary>The palm beside the body, as the left shoulder sees it.</summary>
    private static readonly Vector3 PalmSpot = new(-0.26f, 0f, -0.06f);

    private readonly Limb _heelL = new(HeelLift, AnkleUp), _heelR = new(HeelLift, AnkleUp), _palm = new(PalmLift, WristUp);
    private float _moves, _rolls;

    /// <summary>A limb with the height of the ground under it.</summary>
    private sealed class Limb(float lift, float up)
    {
        public readonly CrawlContact Contact = new();
        private float _from, _ground = float.NaN;

        public Vector3 Place(Vector3 body, Vector3 anchor, float delta, float reach, bool partnerSwings)
        {
            var swung = Contact.Swings;
            Contact.Step(anchor, delta, reach, partnerSwings);
            if (Contact.Swings && !swung) _from = _ground;
            if (Contact.Swings || Contact.Landed || !(Math.Abs(_ground - body.Y) < MostStep)) _ground = GroundAt(Contact.At, body.Y);
            return Contact.At with { Y = Maths.Lerp(_from, _ground, Contact.Part) + up + lift * Contact.Lift };
        }

        public void Reset()
        {
            Contact.Reset();
            _ground = float.NaN;
        }

        private static float GroundAt(Vector3 at, float height) =>
            Physics.Ray(at with { Y = height + MostStep }, -Vector3.UnitY, 1.4f, Combatant.EnvMask, out var ground) ? ground.Point.Y : height;
    }

    /// <summary>Degrees by which the body rolls from one heel to the other.</summary>
    public float Roll { get; private set; }

    public void Reset()
    {
        foreach (var limb in (ReadOnlySpan<Limb>)[_heelL, _heelR, _palm]) limb.Reset();
        (_moves, _rolls, Roll) = (0f, 0f, 0f);
    }

    /// <summary>On the way down or up no foot goes into the ground.</summary>
    public void Fall(ArmedBody body, Transform owner, ref HumanoidPuppet.Frame frame)
    {
        (frame.heelL, frame.poleHeelL) = OnGround(HumanBone.LeftUpperLeg);
        (frame.heelR, frame.poleHeelR) = OnGround(HumanBone.RightUpperLeg);
        frame.legIK = 1f;

        (Vector3 Heel, Vector3 Knee) OnGround(HumanBone leg)
        {
            Vector3 knee = body.Puppet.Bone(leg + 1)!.Position, ankle = body.Puppet.Bone(leg + 2)!.Position;
            return (ankle with { Y = Math.Max(ankle.Y, owner.Position.Y + AnkleUp) }, knee + 0.3f * (owner.Forward + Vector3.UnitY));
        }
    }

    /// <summary>Before the limbs are posed, while the bones still have the movement's pose.</summary>
    /// <param name="weight">How far he lies, 0 to 1.</param>
    /// <param name="freeHand">The left hand has nothing else to do.</param>
    public void Pose(ArmedBody body, Transform owner, ref HumanoidPuppet.Frame frame, float weight, bool freeHand, float delta)
    {
        if (weight <= 0f) return;
        _moves = Maths.MoveTowards(_moves, body.Speed > MovesFrom ? 1f : 0f, delta / 0.25f);
        var rightSwung = _heelR.Contact.Swings;
        frame.heelL = Push(body, owner, _heelL, HumanBone.LeftUpperLeg, -1f, rightSwung, delta, out frame.poleHeelL);
        frame.heelR = Push(body, owner, _heelR, HumanBone.RightUpperLeg, 1f, _heelL.Contact.Swings || _heelL.Contact.Landed, delta, out frame.poleHeelR);
        frame.legIK = weight;
        _rolls += ((_heelL.Contact.Lift - _heelR.Contact.Lift) * _moves - _rolls) * Maths.Approach(10f, delta);
        Roll = 6f * _rolls * weight;

        var shoulder = body.Puppet.Bone(HumanBone.LeftUpperArm)!.Position;
        var palm = _palm.Place(owner.Position, shoulder + Vector3.Transform(PalmSpot, owner.Rotation), delta, PalmReach, _heelL.Contact.Swings);
        if (freeHand)
        {
            (frame.leftHand, frame.palmL, frame.handDirL, frame.fistL) = (frame.leftHand is { } from ? Vector3.Lerp(from, palm, weight) : palm, -Vector3.UnitY, -(owner.Forward + 0.8f * owner.Right).Direction(), false);
            frame.poleL = shoulder - 0.35f * owner.Forward - 0.25f * owner.Right + 0.05f * Vector3.UnitY;
        }

        Hear(owner);
    }

    private Vector3 Push(ArmedBody body, Transform owner, Limb heel, HumanBone leg, float side, bool otherSwings, float delta, out Vector3 knee)
    {
        Vector3 hip = body.Puppet.Bone(leg)!.Position, ankle = body.Puppet.Bone(leg + 2)!.Position;
        var anchor = Vector3.Lerp(hip, ankle, Maths.Lerp(1f, Tucked, _moves));
        knee = (hip + anchor) * 0.5f + 0.7f * Vector3.UnitY + 0.12f * side * owner.Right;
        return heel.Place(owner.Position, anchor, delta, HeelReach, otherSwings);
    }

    private void Hear(Transform owner)
    {
        if (_moves < 0.3f) return;
        var (limb, volume) = _heelL.Contact.Landed ? (_heelL, 0.16f) : _heelR.Contact.Landed ? (_heelR, 0.16f) : _palm.Contact.Landed ? (_palm, 0.1f) : (null, 0f);
        if (limb is not null) AudioPlayer.Cue3D("Foley/crawl__step", Sfx.Land, limb.Contact.At with { Y = owner.Position.Y }, volume, 0.7f, 14f, Dice.Effects.Range(0.92f, 1.08f));
    }
}
