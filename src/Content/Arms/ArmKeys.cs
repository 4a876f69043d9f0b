namespace Quellor.Content;

/// <summary>Where a hand is: on the places of whatever gun is held, or free before the eyes.</summary>
internal enum On { Free, Grip, Magazine, Bolt, Port, Drum, Breech }

/// <summary>A hand at a moment.</summary>
/// <param name="At">From that place, as the gun has it; free hands count from the eyes.</param>
/// <param name="Turn">Pitch, yaw and roll in degrees. At 0 the knuckles are ahead and the fist stands upright.</param>
/// <param name="Closed">0 with straight fingers, 1 around what it holds.</param>
/// <param name="Below">1 when the thing stands on the palm.</param>
/// <param name="Carries">1 when it has the shape that this gun's magazine needs.</param>
internal readonly record struct Reach(On On, Vector3 At = default, Vector3 Turn = default, float Closed = 1f, float Below = 0f, float Carries = 0f)
{
    public static readonly Reach Grip = new(On.Grip);

    public static Reach Magazine(float right = 0f, float up = 0f, float forward = 0f, float closed = 1f) => new(On.Magazine, new Vector3(right, up, forward), default, closed, Carries: 1f);
}

/// <summary>
/// A clip of the player's arms, written as moments: where the gun is, from the place at which it is carried, and where each hand is. Movements
/// run through the moments and rest only where two of them are equal, as hands do. It becomes the places of marks among the bones of
/// <see cref="ArmsLayout"/>, from which the rig finds the arms.
/// </summary>
internal sealed class ArmKeys(string name, float length, bool loop = false)
{
    private const float Rate = 60f;

    private readonly Track _gun = new(), _gunTurn = new();
    private readonly Side _left = new("L"), _right = new("R");
    private readonly List<ClipEvent> _events = [];

    public ArmKeys At(float time, Reach left, Vector3 gun = default, Vector3 turn = default, Reach? right = null)
    {
        _gun.Add(time, gun);
        _gunTurn.Add(time, turn);
        _left.Add(time, left);
        _right.Add(time, right ?? Reach.Grip);
        return this;
    }

    public ArmKeys Event(float time, string text)
    {
        _events.Add(new ClipEvent(time, text));
        return this;
    }

    public Clip Build() => Clip.Record(name, length, loop, ArmsLayout.Bones, (time, pose) =>
    {
        var grip = pose.Layout.Index("R_Grip");
        (pose.Positions[grip], pose.Rotations[grip]) = (_gun.At(time), Look.Euler(_gunTurn.At(time)));
        _left.Write(time, pose);
        _right.Write(time, pose);
    }, Rate, [.. _events.OrderBy(happening => happening.Time)]);

    private sealed class Side(string side)
    {
        private readonly Track _onGun = new(), _onParts = new(), _shape = new(), _offset = new(), _offsetTurn = new(), _free = new(), _freeTurn = new();

        public void Add(float time, in Reach hand)
        {
            _onGun.Add(time, new Vector3(Is(hand, On.Grip), Is(hand, On.Magazine), Is(hand, On.Bolt)));
            _onParts.Add(time, new Vector3(Is(hand, On.Port), Is(hand, On.Drum), Is(hand, On.Breech)));
            _shape.Add(time, new Vector3(hand.Below, hand.Carries, hand.Closed));
            // A place that a hand has left keeps its value, so that the way there isn't bent.
            var (place, turn) = hand.On == On.Free ? (_free, _freeTurn) : (_offset, _offsetTurn);
            place.Add(time, hand.At);
            turn.Add(time, hand.Turn);
        }

        public void Write(float time, Pose pose)
        {
            Mark(pose, $"ik_{side}_weight", _onGun.At(time));
            Mark(pose, $"ik_{side}_place", _onParts.At(time));
            Mark(pose, $"ik_{side}_shape", _shape.At(time));
            Mark(pose, $"ik_{side}_offset", _offset.At(time), _offsetTurn.At(time));
            Mark(pose, $"reach_{side}", _free.At(time), _freeTurn.At(time));
        }

        private static float Is(in Reach hand, On place) => hand.On == place ? 1f : 0f;

        private static void Mark(Pose pose, string bone, Vector3 at, Vector3 turn = default)
        {
            var index = pose.Layout.Index(bone);
            (pose.Positions[index], pose.Rotations[index]) = (at, Look.Euler(turn));
        }
    }

    /// <summary>Three numbers over time, on curves that never swing beyond their keys.</summary>
    private sealed class Track
    {
        private readonly List<(float Time, Vector3 Value)> _keys = [];

        public void Add(float time, Vector3 value) => _keys.Add((time, value));

        public Vector3 At(float time)
        {
            if (_keys.Count == 0) return default;
            var next = _keys.FindIndex(key => key.Time > time);
            if (next == 0) return _keys[0].Value;
            if (next < 0) return _keys[^1].Value;
            var (from, to) = (_keys[next - 1], _keys[next]);
            var span = to.Time - from.Time;
            var t = (time - from.Time) / span;
            return from.Value * ((1f + 2f * t) * (1f - t) * (1f - t)) + Speed(next - 1) * (span * t * (1f - t) * (1f - t))
                + to.Value * (t * t * (3f - 2f * t)) - Speed(next) * (span * t * t * (1f - t));
        }

        private Vector3 Speed(int key)
        {
            if (key == 0 || key == _keys.Count - 1) return default;
            Vector3 before = Slope(key - 1), after = Slope(key), speed = default;
            for (var axis = 0; axis < 3; axis++)
                if (before[axis] * after[axis] > 0f) speed[axis] = 2f * before[axis] * after[axis] / (before[axis] + after[axis]);
            return speed;
        }

        private Vector3 Slope(int from) => (_keys[from + 1].Value - _keys[from].Value) / (_keys[from + 1].Time - _keys[from].Time);
    }
}
