namespace Quellor;

/// <summary>
/// A container crane that carries one box from stack A to stack B and back, for ever. Its pose follows from the clock alone, so all peers see
/// the same.
/// </summary>
public sealed class AmbientGantry : Component
{
    private readonly Seg[] segs = new Seg[24];
    private int count;
    private float total;
    private int _posed = -1;

    /// <summary>Runs along z.</summary>
    public Transform? gantry;

    /// <summary>Runs along x on the gantry.</summary>
    public Transform? trolley;

    /// <summary>Grabs the container from above.</summary>
    public Transform? spreader;

    public Transform? container;

    /// <summary>One metre high each; they are stretched between trolley and spreader.</summary>
    public Transform[] cables = [];

    /// <summary>Where each cable hangs, from the trolley's middle.</summary>
    public Vector2[] cableXZ = [];

    /// <summary>Middle of the container on its two stacks.</summary>
    public Vector3 restA, restB;

    /// <summary>Height of the spreader's lower face on its way.</summary>
    public float travelY = 12f;

    /// <summary>Where the cables leave the trolley.</summary>
    public float cableTopY = 14f;

    public float containerHalfHeight = 1.3f;
    public float spreaderHalfHeight = 0.175f;

    /// <summary>Seconds by which it runs ahead.</summary>
    public float timeOffset;

    /// <summary>Of the wheels, and of the winch.</summary>
    public AmbientLoop? drive, winch;

    private enum Hold { RestsAtA, Carried, RestsAtB }

    /// <summary>One movement: when it begins and how long it takes, gantry, trolley and spreader from and to, and where the container is meanwhile.</summary>
    private record struct Seg(float t0, float dur, float gz0, float gz1, float tx0, float tx1, float hy0, float hy1, Hold hold);

    protected override void OnCreated() => Build();

    protected override void OnUpdate() => Pose(Clock.Time + timeOffset);

    private void Build()
    {
        (count, total) = (0, 0f);
        var (z, x, y) = (restA.Z, restA.X, travelY);
        float topA = restA.Y + containerHalfHeight, topB = restB.Y + containerHalfHeight;
        float along = MathF.Abs(restB.Z - restA.Z) / 1.1f + 2f, across = MathF.Abs(restB.X - restA.X) / 0.6f + 1.5f;

        Wait(10f, Hold.RestsAtA);
        Lift(topA, 0.6f, Hold.RestsAtA);
        Wait(3f, Hold.RestsAtA);
        Lift(travelY, 0.45f, Hold.Carried);
        Add(along, restB.Z, x, y, Hold.Carried);
        Add(across, z, restB.X, y, Hold.Carried);
        Lift(topB, 0.4f, Hold.Carried);
        Wait(3f, Hold.RestsAtB);
        Lift(travelY, 0.7f, Hold.RestsAtB);
        Wait(30f, Hold.RestsAtB);
        Lift(topB, 0.6f, Hold.RestsAtB);
        Wait(3f, Hold.RestsAtB);
        Lift(travelY, 0.45f, Hold.Carried);
        Add(across, z, restA.X, y, Hold.Carried);
        Add(along, restA.Z, x, y, Hold.Carried);
        Lift(topA, 0.4f, Hold.Carried);
        Wait(3f, Hold.RestsAtA);
        Lift(travelY, 0.7f, Hold.RestsAtA);
        Wait(20f, Hold.RestsAtA);

        void Wait(float seconds, Hold hold) => Add(seconds, z, x, y, hold);

        void Lift(float to, float speed, Hold hold) => Add((travelY - Math.Min(to, y)) / speed + 1f, z, x, to, hold);

        void Add(float seconds, float toZ, float toX, float toY, Hold hold)
        {
            var next = new Seg(total, Math.Max(seconds, 0.5f), z, toZ, x, toX, y, toY, hold);
            segs[count++] = next;
            total += next.dur;
            (z, x, y) = (toZ, toX, toY);
        }
    }

    /// <summary>Places every part as it is at a time.</summary>
    internal void Pose(float time)
    {
        if (total <= 0f) return;
        var at = Math.Clamp(Maths.Repeat(time, total), 0f, total);
        var now = 0;
        while (now < count - 1 && at >= segs[now].t0 + segs[now].dur) now++;
        ref readonly var seg = ref segs[now];
        var part = Maths.Clamp01((at - seg.t0) / seg.dur);
        var still = seg.gz0 == seg.gz1 && seg.tx0 == seg.tx1 && seg.hy0 == seg.hy1;
        Hum(seg, still ? 0f : 4f * part * (1f - part));
        // Nothing is written while it waits.
        if (still && now == _posed) return;
        if (_posed >= 0 && segs[_posed].hold != seg.hold && container.Exists()) AudioPlayer.Cue3D("Ambience/gantry__latch", Sfx.Debris, container.Position, 0.5f, 0.6f, 110f);
        _posed = now;

        var share = Maths.SmoothStep(0f, 1f, part);
        float z = Maths.Lerp(seg.gz0, seg.gz1, share), x = Maths.Lerp(seg.tx0, seg.tx1, share), low = Maths.Lerp(seg.hy0, seg.hy1, share);
        if (gantry.Exists()) gantry.Position = gantry.Position with { Z = z };
        if (trolley.Exists()) trolley.Position = new Vector3(x, trolley.Position.Y, z);
        if (spreader.Exists()) spreader.Position = new Vector3(x, low + spreaderHalfHeight, z);
        if (container.Exists()) container.Position = seg.hold switch { Hold.RestsAtA => restA, Hold.RestsAtB => restB, _ => new Vector3(x, low - containerHalfHeight, z) };
        var bottom = low + 2f * spreaderHalfHeight;
        var length = Math.Max(cableTopY - bottom, 0.05f);
        for (var i = 0; i < cables.Length; i++)
        {
            if (!cables[i].Exists()) continue;
            var aside = i < cableXZ.Length ? cableXZ[i] : default;
            cables[i].Position = new Vector3(x + aside.X, bottom + length * 0.5f, z + aside.Y);
            cables[i].LocalScale = cables[i].LocalScale with { Y = length };
        }
    }

    private void Hum(in Seg seg, float effort)
    {
        var lifts = seg.hy0 != seg.hy1;
        if (drive.Exists()) drive.Effort = lifts ? 0f : effort;
        if (winch.Exists()) winch.Effort = lifts ? effort : 0f;
    }
}
