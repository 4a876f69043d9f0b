namespace Quellor;

// Clips say by name where a hand is: on its grip, at the magazine, or anywhere before the eyes. Here the arms find these places on the gun in hand.
public sealed partial class FPArmsRig
{
    /// <summary>Metres from the shoulder to the elbow, and on to the wrist.</summary>
    public const float UpperArm = 0.30f, Forearm = 0.28f;

    /// <summary>Degrees; no wrist bends further.</summary>
    private const float MostBent = 55f;

    private readonly Arm _right, _left;

    /// <summary>What the present clips do with the gun, from where it is carried.</summary>
    public Vector3 GunShift { get; private set; }

    public Quaternion GunTurn { get; private set; } = Quaternion.Identity;

    /// <summary>How much of the right hand has left the grip, 0 to 1.</summary>
    public float RightAway => 1f - _right.OnGrip;

    /// <summary>Degrees by which each wrist is bent against its forearm; for pictures and tests.</summary>
    public (float Right, float Left) WristBends => (_right.Bend, _left.Bend);

    /// <summary>Where the sleeves begin, as the world has it; nobody may see that.</summary>
    public (Vector3 Right, Vector3 Left) Ends => (_right.Shoulder.Position, _left.Shoulder.Position);

    public Transform HandR => _right.Hand;

    public Transform HandL => _left.Hand;

    /// <summary>A place with its own directions.</summary>
    internal readonly record struct Frame(Vector3 At, Quaternion Turn)
    {
        public static readonly Frame Zero = new(Vector3.Zero, Quaternion.Identity);

        /// <summary>Seen from where this frame is seen from.</summary>
        public Frame Of(in Frame inner) => new(At + Vector3.Transform(inner.At, Turn), Turn * inner.Turn);

        public Frame Of(Vector3 at) => this with { At = At + Vector3.Transform(at, Turn) };

        /// <summary>What is needed to come from here to the other one.</summary>
        public Frame To(in Frame other)
        {
            var back = Quaternion.Conjugate(Turn);
            return new(Vector3.Transform(other.At - At, back), back * other.Turn);
        }

        public static Frame Mix(in Frame from, in Frame to, float part) => new(Vector3.Lerp(from.At, to.At, part), Quaternion.Slerp(from.Turn, to.Turn, part));
    }

    /// <summary>Puts the gun where the view wants it, as the eyes have it, and the arms after it.</summary>
    public void Place(Vector3 gun, Quaternion turn)
    {
        rGrip.SetLocalPose(gun, turn);
        var frame = new Frame(gun, turn);
        _right.Reach(frame);
        _left.Reach(frame);
        lSupport.SetLocalPose(_left.Held.At, _left.Held.Turn);
        rSupport.SetLocalPose(_right.Held.At, _right.Held.Turn);
        PlaceItems();
    }

    private void ReadClips()
    {
        (GunShift, GunTurn) = (rGrip.LocalPosition, rGrip.LocalRotation);
        _right.Read();
        _left.Read();
    }

    /// <summary>A sum of turns of which each counts by its weight.</summary>
    private struct TurnSum
    {
        private Vector4 _sum;

        public void Add(Quaternion turn, float weight)
        {
            var more = new Vector4(turn.X, turn.Y, turn.Z, turn.W) * weight;
            _sum = Vector4.Dot(_sum, more) < 0f ? _sum - more : _sum + more;
        }

        public readonly Quaternion Turn => _sum.LengthSquared() < 1e-8f ? Quaternion.Identity : Quaternion.Normalize(new Quaternion(_sum.X, _sum.Y, _sum.Z, _sum.W));
    }

    private sealed class Arm
    {
        private readonly Transform _arm, _forearm, _weights, _places, _shape, _offset, _reach;
        private readonly Transform[] _fingers = new Transform[15];
        private readonly float _side;
        private Vector3 _onGun, _onParts, _closing;
        private Frame _free, _from;

        public Arm(FPArmsRig rig, string side, float sign)
        {
            _side = sign;
            (Shoulder, _arm, _forearm, Hand) = (rig.Bone($"clavicle_{side}"), rig.Bone($"arm_{side}"), rig.Bone($"forearm_{side}"), rig.Bone($"hand_{side}"));
            (_weights, _places, _shape) = (rig.Bone($"ik_{side}_weight"), rig.Bone($"ik_{side}_place"), rig.Bone($"ik_{side}_shape"));
            (_offset, _reach) = (rig.Bone($"ik_{side}_offset"), rig.Bone($"reach_{side}"));
            for (var i = 0; i < _fingers.Length; i++) _fingers[i] = rig.Bone($"{FingerNames[i / 3]}_0{i % 3 + 1}_{side}");
        }

        public Transform Shoulder { get; }

        public Transform Hand { get; }

        public float OnGrip => _onGun.X;

        /// <summary>The middle of what the hand holds, as the eyes have it.</summary>
        public Frame Held { get; private set; } = Frame.Zero;

        public float Bend { get; private set; }

        /// <summary>Places on the gun, in its own space: the grip, the magazine, the bolt; where rounds go in, the drum, and the tube under the barrel.</summary>
        public Frame Grip = Frame.Zero, Magazine = Frame.Zero, Bolt = Frame.Zero, Port = Frame.Zero, Drum = Frame.Zero, Breech = Frame.Zero;

        /// <summary>How the hand closes there, and around everything else.</summary>
        public HandHold OnTheGrip = null!, OnTheMagazine = null!, Around = null!, Below = null!, Open = null!;

        public void Read()
        {
            (_onGun, _onParts, _closing) = (_weights.LocalPosition, _places.LocalPosition, _shape.LocalPosition);
            _free = new Frame(_reach.LocalPosition, _reach.LocalRotation);
            _from = new Frame(_offset.LocalPosition, _offset.LocalRotation);
        }

        public void Reach(in Frame gun)
        {
            var at = Vector3.Zero;
            var turn = new TurnSum();
            var free = 1f - _onGun.X - _onGun.Y - _onGun.Z - _onParts.X - _onParts.Y - _onParts.Z;
            Add(_free, Math.Max(0f, free));
            AddPart(gun, Grip, _onGun.X);
            AddPart(gun, Magazine, _onGun.Y);
            AddPart(gun, Bolt, _onGun.Z);
            AddPart(gun, Port, _onParts.X);
            AddPart(gun, Drum, _onParts.Y);
            AddPart(gun, Breech, _onParts.Z);
            Held = new Frame(at, turn.Turn);

            var hold = Frame.Mix(Frame.Mix(Of(Around), Of(Below), _closing.X), Of(OnTheMagazine), _closing.Y);
            var hand = Held.Of(Frame.Mix(hold, Of(OnTheGrip), _onGun.X));
            Bow(hand);
            CloseFingers();

            void Add(in Frame place, float weight)
            {
                if (weight <= 0f) return;
                at += place.At * weight;
                turn.Add(place.Turn, weight);
            }

            void AddPart(in Frame gun, in Frame part, float weight)
            {
                if (weight > 0f) Add(gun.Of(part).Of(_from), weight);
            }
        }

        private static Frame Of(HandHold hold) => new(hold.At, hold.Turn);

        /// <summary>The forearm leads down out of the picture, as far as the wrist allows. Beyond the elbow nobody sees anything.</summary>
        private void Bow(in Frame hand)
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, hand.Turn);
            var way = (hand.At - new Vector3(_side > 0f ? 0.21f : -0.19f, -0.40f, _side > 0f ? 0.02f : 0.10f)).Direction();
            var bend = MathF.Acos(Math.Clamp(Vector3.Dot(ahead, way), -1f, 1f)) * Maths.RadiansToDegrees;
            if (bend > MostBent) way = Vector3.Transform(way, Quaternion.Slerp(Quaternion.Identity, Look.FromTo(way, ahead), 1f - MostBent / bend));
            var elbow = hand.At - way * Forearm;
            var upper = (elbow - new Vector3(0.20f * _side, -0.32f, -0.45f)).Direction();
            var forearm = Look.Along(way, Vector3.Transform(Vector3.UnitY, hand.Turn));
            var arm = Look.Along(upper, Vector3.Transform(Vector3.UnitY, forearm));
            Shoulder.SetLocalPose(elbow - upper * UpperArm, Quaternion.Identity);
            _arm.SetLocalPose(Vector3.Zero, arm);
            _forearm.SetLocalPose(new Vector3(0f, 0f, UpperArm), Quaternion.Conjugate(arm) * forearm);
            var wrist = Quaternion.Conjugate(forearm) * hand.Turn;
            Hand.SetLocalPose(new Vector3(0f, 0f, Forearm), wrist);
            Bend = Look.Angle(wrist, Quaternion.Identity);
        }

        private void CloseFingers()
        {
            for (var i = 0; i < _fingers.Length; i++)
            {
                var (at, turn) = (Vector3.Lerp(Around.Positions[i], Below.Positions[i], _closing.X), Quaternion.Slerp(Around.Rotations[i], Below.Rotations[i], _closing.X));
                (at, turn) = (Vector3.Lerp(at, OnTheMagazine.Positions[i], _closing.Y), Quaternion.Slerp(turn, OnTheMagazine.Rotations[i], _closing.Y));
                (at, turn) = (Vector3.Lerp(Open.Positions[i], at, _closing.Z), Quaternion.Slerp(Open.Rotations[i], turn, _closing.Z));
                (at, turn) = (Vector3.Lerp(at, OnTheGrip.Positions[i], _onGun.X), Quaternion.Slerp(turn, OnTheGrip.Rotations[i], _onGun.X));
                _fingers[i].SetLocalPose(at, turn);
            }
        }
    }
}
