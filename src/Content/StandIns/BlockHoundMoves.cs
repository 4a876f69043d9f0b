namespace Quellor.Content;

/// <summary>
/// How the dog of blocks moves. One pose says it all: how fast he runs, how low he crouches, how far he is in a leap. Clips are recorded
/// from it, so that he walks, bites and falls by the same rules as the modelled dog.
/// </summary>
internal static class BlockHoundMoves
{
    /// <summary>When each leg steps, in shares of a stride: front left, front right, hind left, hind right.</summary>
    private static readonly float[] Trotting = [0f, 0.5f, 0.5f, 0f], Galloping = [0.52f, 0.64f, 0f, 0.12f];

    private static readonly string[] Upper = ["Shoulder_L", "Shoulder_R", "Hip_L", "Hip_R"], Lower = ["Elbow_L", "Elbow_R", "Stifle_L", "Stifle_R"], Paws = ["Fingers_L", "Fingers_R", "Toes_L", "Toes_R"];

    /// <param name="Speed">Metres a second over the ground.</param>
    /// <param name="Phase">Share of the stride.</param>
    /// <param name="Time">Seconds, for breath, glances and the tail.</param>
    /// <param name="Leap">1 while he flies; <paramref name="LeapDone"/> says how far.</param>
    private readonly record struct State(float Speed = 0f, float Phase = 0f, float Time = 0f, float Crouch = 0f, float Leap = 0f, float LeapDone = 0f, float Landing = 0f)
    {
        /// <summary>Share of a gallop; the rest is a trot.</summary>
        public float Gallop => Maths.Clamp01((Speed - 3.6f) / 2.4f);

        /// <summary>Metres between two steps of the same paw.</summary>
        public float Stride => 1.1f * (1f + Gallop);
    }

    /// <summary>In the order in which <see cref="HoundConfig"/> wants them.</summary>
    public static HoundConfig.Move[] All => field ??=
    [
        Once("idle", MathF.Tau, static time => new State(Time: time), loops: true),
        Gait("walk", 1.3f), Gait("trot", 3.6f), Gait("gallop", 6f),
        Once("lunge_crouch", 0.5f, static time => new State(Time: time, Crouch: Maths.Clamp01(time * 7f))),
        Once("leap", 0.44f, static time => new State(Time: time, Crouch: Maths.Clamp01(1f - 4f * time), Leap: Maths.Clamp01(14f * time), LeapDone: time / 0.44f)),
        Once("land", 0.6f, static time => new State(Time: time, Landing: Maths.Clamp01(1f - 1.6f * time))),
        Once("bite", 0.6f, static time => new State(Time: time, Crouch: 0.4f * Maths.Clamp01(1f - 1.6f * time), Landing: Maths.Clamp01(1f - 1.6f * time)), more: static (time, dog) => Shake(dog, time, Maths.Clamp01(2f - 3.4f * time))),
        Once("maul", 0.5f, static time => new State(Leap: 1f, LeapDone: 0.2f), loops: true, more: static (time, dog) =>
        {
            // Up on his hind legs.
            Turn(dog, "Loin", new(-48f, 0f, 0f));
            Shake(dog, time, 1f);
        }),
        Fall("death_L", 1f), Fall("death_R", -1f),
    ];

    private static HoundConfig.Move Gait(string name, float speed)
    {
        var stride = new State(speed).Stride / speed;
        return new(Clip.Record(name, stride, true, BlockHound.Layout, (time, dog) => Stand(dog, new State(speed, time / stride, time)), 120f), speed);
    }

    private static HoundConfig.Move Once(string name, float length, Func<float, State> state, bool loops = false, Action<float, Pose>? more = null) =>
        new(Clip.Record(name, length, loops, BlockHound.Layout, (time, dog) =>
        {
            Stand(dog, state(time));
            more?.Invoke(time, dog);
        }), 0f);

    private static void Turn(Pose dog, string bone, Vector3 angles) => dog.Rotations[dog.Layout.Index(bone)] = Look.Euler(angles);

    /// <summary>From how the bone is turned towards another way.</summary>
    private static void Bend(Pose dog, string bone, Vector3 angles, float share)
    {
        ref var turn = ref dog.Rotations[dog.Layout.Index(bone)];
        turn = Quaternion.Slerp(turn, Look.Euler(angles), share);
    }

    /// <summary>Whatever he has between his teeth.</summary>
    private static void Shake(Pose dog, float time, float strength)
    {
        var side = MathF.Sin(time * 4f * MathF.Tau) * strength;
        dog.Rotations[dog.Layout.Index("Neck")] *= Look.Yaw(14f * side);
        dog.Rotations[dog.Layout.Index("Head")] *= Look.Euler(0f, 12f * side, 14f * side);
        Turn(dog, "Jaw", new(6f + 20f * (1f - strength), 0f, 0f));
    }

    private static void Stand(Pose dog, in State now)
    {
        float moves = Maths.Clamp01(now.Speed / 1.2f), gallop = now.Gallop, crouch = now.Crouch, leap = now.Leap, landing = now.Landing;
        var round = now.Phase * MathF.Tau;
        var shiver = crouch * 1.2f * MathF.Sin(70f * now.Time);
        var pitch = moves * gallop * 7f * MathF.Sin(round + 0.6f) + 7f * crouch + 0.5f * shiver + 8f * landing;
        pitch = Maths.Lerp(pitch, 26f * now.LeapDone - 14f, leap);
        var bob = moves * Maths.Lerp(0.018f * Math.Abs(MathF.Sin(2f * round)), 0.045f * MathF.Sin(round), gallop);
        var breath = (1f - moves) * 0.004f * MathF.Sin(5f * now.Time);
        var arc = 0.34f * MathF.Sin(MathF.PI * now.LeapDone) * leap;
        dog.Positions[dog.Layout.Index("Loin")] = new Vector3(0f, BlockHound.Height + bob + breath - 0.11f * crouch - 0.07f * landing + arc, 0f);
        Turn(dog, "Loin", new(pitch, 0f, shiver));
        var spine = moves * gallop * 9f * MathF.Sin(round);
        Turn(dog, "Chest", new(-0.6f * spine, 0f, 0f));
        Turn(dog, "Pelvis", new(spine, 0f, 0f));
        for (var leg = 0; leg < 4; leg++) Step(dog, leg, now, moves);

        var glance = (1f - crouch) * (1f - moves) * 18f * MathF.Sin(now.Time);
        var neck = Maths.Lerp(Maths.Lerp(moves * (12f * gallop + 14f) - 38f, -4f, crouch), -20f, leap) + 3f * moves * MathF.Sin(2f * round);
        Turn(dog, "Neck", new(neck - 0.3f * pitch, glance, 0f));
        Turn(dog, "Head", new(6f * crouch - neck - 8f * leap, 0.4f * glance, 0f));
        Turn(dog, "Jaw", new(Math.Max(Math.Max(crouch * (26f + 4f * MathF.Sin(40f * now.Time)), 34f * leap), (8f + 4f * MathF.Sin(2f * round)) * moves * gallop), 0f, 0f));
        var back = 20f * gallop + 55f * Math.Max(crouch, leap);
        Turn(dog, "Ear_L", new(-100f - back, 0f, -14f - 0.3f * back));
        Turn(dog, "Ear_R", new(-100f - back, 0f, 14f + 0.3f * back));
        var wag = (24f - 16f * moves) * MathF.Sin((moves > 0.5f ? 6f : 9f) * now.Time);
        Turn(dog, "Tail1", new(-150f - 18f * moves * gallop - 22f * crouch, wag, 0f));
        Turn(dog, "Tail2", new(12f + 10f * moves * gallop, 0.6f * wag, 0f));
        LevelPaws(dog, leap);
    }

    /// <summary>On the ground a paw goes back with it; then it is lifted and swung ahead.</summary>
    private static void Step(Pose dog, int leg, in State now, float moves)
    {
        var isFront = leg < 2;
        var grounded = 0.56f - 0.2f * now.Gallop;
        var reach = moves * (20f * now.Gallop + (isFront ? 26f : 24f));
        var phase = Maths.Repeat(now.Phase + Maths.Lerp(Trotting[leg], Galloping[leg], now.Gallop), 1f);
        var air = Maths.Clamp01((phase - grounded) / (1f - grounded));
        var swing = phase < grounded ? -reach + 2f * reach * phase / grounded : reach - 2f * reach * Maths.SmoothStep(0f, 1f, air);
        var lift = phase < grounded ? 0f : moves * (20f * now.Gallop + 55f) * MathF.Sin(MathF.PI * air);
        if (isFront)
        {
            var tuck = Maths.Clamp01(Maths.Clamp01(2f * now.LeapDone + 0.3f) * now.Leap);
            Turn(dog, Upper[leg], new(Maths.Lerp(Maths.Lerp(swing + 18f - 6f * now.Crouch, -8f, now.Crouch), -78f, tuck) - 18f * now.Landing + 90f, 0f, now.Crouch * (leg == 0 ? -4f : 4f)));
            Turn(dog, Lower[leg], new(Maths.Lerp(Maths.Lerp(1.1f * lift - 22f, -40f, now.Crouch), 18f, now.Leap), 0f, 0f));
            return;
        }

        Turn(dog, Upper[leg], new(Maths.Lerp(Maths.Lerp(swing - 32f, -62f, now.Crouch), 58f, now.Leap) - 20f * now.Landing + 90f, 0f, 0f));
        Turn(dog, Lower[leg], new(Maths.Lerp(Maths.Lerp(0.55f * lift + 66f, 108f, now.Crouch), 20f, now.Leap) + 30f * now.Landing, 0f, 0f));
        Turn(dog, leg == 2 ? "Hock_L" : "Hock_R", new(Maths.Lerp(Maths.Lerp(-0.45f * lift - 34f, -46f, now.Crouch), 10f, now.Leap) - 10f * now.Landing, 0f, 0f));
    }

    /// <summary>Flat on the ground whatever the leg does; in a leap they point down in front, and back behind.</summary>
    private static void LevelPaws(Pose dog, float leap)
    {
        var places = new Vector3[dog.Layout.Count];
        var turns = new Quaternion[dog.Layout.Count];
        dog.Place(places, turns);
        for (var leg = 0; leg < 4; leg++)
        {
            var paw = dog.Layout.Index(Paws[leg]);
            dog.Rotations[paw] = Quaternion.Conjugate(turns[dog.Layout.Parents[paw]]) * Look.Euler(leg < 2 ? -30f * leap : 40f * leap, 0f);
        }
    }

    /// <summary>His legs give way, he drops onto his side and bounces a little.</summary>
    /// <param name="side">1 falls onto his left side.</param>
    private static HoundConfig.Move Fall(string name, float side) => new(Clip.Record(name, 1.1f, false, BlockHound.Layout, (time, dog) =>
    {
        Stand(dog, new State());
        var drop = Maths.Clamp01(time / 0.42f);
        drop *= drop;
        var limp = Maths.Clamp01((time - 0.3f) * 2f);
        var bounce = 0.04f * MathF.Sin(MathF.PI * Maths.Clamp01((time - 0.42f) / 0.2f));
        dog.Positions[dog.Layout.Index("Loin")] = new Vector3(0.1f * side * drop, BlockHound.Height - 0.37f * drop + bounce, 0f);
        Turn(dog, "Loin", new(6f * drop, 0f, 84f * side * drop));
        Bend(dog, "Chest", new(-6f, 0f, 0f), drop);
        Bend(dog, "Pelvis", new(4f, 0f, 0f), drop);
        for (var leg = 0; leg < 4; leg++)
        {
            Bend(dog, Upper[leg], new((leg < 2 ? 52f : 132f) + (leg % 2 == 0 ? -6f : 6f), 0f, 0f), Math.Max(drop, limp));
            Bend(dog, Lower[leg], new(leg < 2 ? 12f : 30f, 0f, 0f), limp);
            Bend(dog, Paws[leg], default, limp);
        }

        foreach (var hock in (ReadOnlySpan<string>)["Hock_L", "Hock_R"]) Bend(dog, hock, new(-20f, 0f, 0f), limp);
        Bend(dog, "Neck", new(-8f, 0f, -20f * side), drop);
        Bend(dog, "Head", new(12f, 0f, 0f), drop);
        Bend(dog, "Jaw", new(14f, 0f, 0f), limp);
        Bend(dog, "Tail1", new(-176f, 20f * side, 0f), limp);
    }), 0f);
}
