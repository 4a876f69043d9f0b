namespace Quellor;

/// <summary>
/// A transport helicopter that brings a squad: it comes in over the map, hovers while one after another slides down its ropes, and leaves.
/// Each peer flies its own, and whoever has called it puts the soldiers on the ground. It can't be shot, and does nothing but carry.
/// </summary>
[Order(late: 11)]
public sealed class RopeTransport : StandingThing
{
    /// <summary>Seconds until it hovers over the place, and that somebody is on the rope.</summary>
    public const float FlyIn = 7f, Slide = 1.1f;

    public const float HoverHeight = 13.5f;

    /// <summary>Metres from the middle of a soldier to the rope that he holds before him.</summary>
    internal const float BehindRope = 0.24f;

    private const float FarOff = 200f, HighUp = 45f, FliesOff = 8f, StaysAtMost = 29f, RopeFalls = 0.6f;

    /// <summary>Where the ropes hang, seen from the middle of the craft.</summary>
    private const float RopeAside = 1.72f, RopeAhead = 2.62f, RopeUp = 0.18f;

    /// <summary>Metres below its hook at which somebody begins to slide.</summary>
    private const float StepsOff = 1.8f;

    /// <summary>Metres of air around its middle, and the steps in which its way is looked at.</summary>
    private const float AirRoom = 4f;
    private const int Headings = 16, WaySteps = 12;

    /// <summary>Metres that cables have to be away from its middle, and over the ground from which they are in the way.</summary>
    private const float CableRadius = 4.5f, CableHeight = 4f;

    /// <summary>Metres between two of them: their rotors don't meet.</summary>
    private const float Apart = 15f;

    /// <summary>Seconds for which somebody is still seen at the foot of his rope, until the soldier who goes on from there has come.</summary>
    private const float WaitsAtMost = 0.3f;

    /// <summary>Metres from the foot of a rope within which one has to be able to stand.</summary>
    private const float StandsWithin = 0.5f;

    private static readonly Announcement<(int id, Vector3 land, Vector3 heading, bool black, Span flyIn, Seconds age, Seconds leavesAt)> Flies = new(SendTo.Clients, static it =>
    {
        // The last one of this number may still fly off while the next is on its way.
        if (Find(it.id).Live() is not { } last || (last.IsLeaving && it.age < it.leavesAt)) Create(it.id, it.land, it.heading, it.flyIn, it.black, it.age)?.LeaveAfter(it.leavesAt);
    });

    private static readonly Color Black = new(0.24f, 0.25f, 0.28f);
    private static readonly List<RopeTransport> Live = [];
    private static Material? _ropeLook;

    private readonly LineRenderer[] _ropes = new LineRenderer[2];
    private readonly List<(SceneObject Body, int Slot, float Since)> _sliding = [];
    private Airframe _craft = null!;
    private int _id;
    private Vector3 _land, _heading, _hover;
    private float _flyIn, _age, _leavesAt = StaysAtMost;
    private bool _black;

    /// <summary>Metres by which it comes from higher up and leaves higher up, over slopes around the map.</summary>
    private (float In, float Out) _lift;

    /// <summary>Nobody comes down from it any more.</summary>
    public bool IsLeaving => _age >= Math.Max(_leavesAt, _flyIn);

    /// <summary>The latest of this number, while it is here.</summary>
    public static RopeTransport? Find(int id) => Live.FindLast(one => one._id == id);

    /// <param name="id">The same on every peer.</param>
    /// <param name="heading">The way it flies, over the ground.</param>
    /// <param name="flyIn">Seconds until it hovers.</param>
    /// <param name="black">Instead of its own colours.</param>
    /// <param name="age">Seconds since it set out, for who learns of it late.</param>
    public static RopeTransport? Create(int id, Vector3 land, Vector3 heading, float flyIn = FlyIn, bool black = false, float age = 0f)
    {
        heading = heading.Flat().Direction();
        if (heading == Vector3.Zero) heading = Vector3.UnitZ;
        if (Airframe.Create(AircraftArt.Transport, null, 200f) is not { } craft) return null;
        var hover = land + Vector3.UnitY * HoverHeight;
        var lift = LiftOf(hover, heading);
        craft.Transform.SetPose(WayIn(hover, heading, 1f) + Vector3.UnitY * lift.In, Look.Along(heading));
        var made = craft.Object.Add<RopeTransport>(transport =>
        {
            (transport._id, transport._craft, transport._land, transport._heading, transport._hover) = (id, craft, land, heading, hover);
            (transport._flyIn, transport._black, transport._age, transport._lift) = (flyIn, black, age, lift);
        });
        if (black) craft.Paint(Black);
        _ropeLook ??= WarmUp.Add(new Material("Rope") { Shading = Shading.Unlit, Color = new Color(0.1f, 0.09f, 0.075f) });
        for (var i = 0; i < made._ropes.Length; i++)
            made._ropes[i] = new SceneObject("Rope", craft.Transform).Add<LineRenderer>(rope => (rope.Material, rope.Width, rope.Shadows, rope.Enabled) = (_ropeLook, 0.05f, ShadowMode.Off, false));
        Live.Add(made);
        return made;
    }

    /// <summary>Another one hovers so near to this place, or is on its way there, that their rotors would meet.</summary>
    public static bool Crowded(Vector3 land)
    {
        foreach (var one in Live)
            if (!one.IsLeaving && Maths.FlatDistance(one._land, land) < Apart) return true;
        return false;
    }

    /// <summary>For a film that begins elsewhere: whoever they bring comes no more.</summary>
    internal static void ClearSky()
    {
        foreach (var one in Live) one.Object.Destroy();
    }

    /// <summary>Where somebody lands: even numbers on the left, odd ones on the right.</summary>
    public static Vector3 Foot(Vector3 land, Vector3 heading, int slot)
    {
        var below = Below(land + Vector3.UnitY * HoverHeight, heading.Flat().Direction(), slot);
        return Physics.Ray(below + Vector3.UnitY * 4f, -Vector3.UnitY, 10f, Combatant.EnvMask, out var ground) ? ground.Point : below;
    }

    /// <summary>Where somebody hangs who has just stepped off while it hovers there.</summary>
    public static Vector3 RopeTop(Vector3 land, Vector3 heading, int slot) => Top(land + Vector3.UnitY * HoverHeight, heading.Flat().Direction(), slot) - Vector3.UnitY * StepsOff;

    /// <summary>Straight below a rope, as high as the place over which it hovers.</summary>
    internal static Vector3 Below(Vector3 hover, Vector3 heading, int slot) => Top(hover, heading, slot) with { Y = hover.Y - HoverHeight };

    /// <summary>On its way to where it hovers.</summary>
    /// <param name="left">Share of the time that is left.</param>
    internal static Vector3 WayIn(Vector3 hover, Vector3 heading, float left) =>
        hover - heading * (FarOff * left * left * left) + Vector3.UnitY * ((HighUp - HoverHeight) * left * left);

    /// <summary>And away from there.</summary>
    /// <param name="away">Share of the time that has passed.</param>
    internal static Vector3 WayOut(Vector3 hover, Vector3 heading, float away) => hover + heading * (220f * away * away) + Vector3.UnitY * (40f * Risen(away));

    private static float Risen(float away) => Math.Min(1.4f * away, 1f);

    private static (float In, float Out) LiftOf(Vector3 hover, Vector3 heading) =>
        (AirSpace.Lift(left => (WayIn(hover, heading, left), left * left)), AirSpace.Lift(away => (WayOut(hover, heading, away), Risen(away))));

    /// <summary>Metres by which slopes around the map would make it fly higher than usual.</summary>
    internal static float Detour(Vector3 land, Vector3 heading) => LiftOf(land + Vector3.UnitY * HoverHeight, heading) is var (before, after) ? before + after : 0f;

    protected override void ShowTo(ulong newcomer) => Flies.Send((_id, _land, _heading, _black, _flyIn, _age, _leavesAt), newcomer);

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        _age += delta;
        var away = (_age - Math.Max(_leavesAt, _flyIn)) / FliesOff;
        if (away >= 1f)
        {
            Object.Destroy();
            return;
        }

        _craft.Fly(Place(away), Look.Along(_heading), delta);
        _craft.Pitch = _age < _flyIn ? 1.05f : away > 0f ? 1.12f : 0.96f;
        _craft.Loudness = 0.85f * Maths.Clamp01(_age * 0.5f) * (1f - Maths.Clamp01((away - 0.6f) / 0.4f));
        ShowRopes(away);
        for (var i = _sliding.Count - 1; i >= 0; i--) SlideOn(i);
    }

    protected override void OnDestroyed()
    {
        Live.Remove(this);
        if (RunEndRules.RunLostNow) return;
        foreach (var (body, _, _) in _sliding)
            if (body.Exists()) body.Destroy();
    }

    /// <summary>
    /// The one nearest to this in which it can fly in and on without flying into anything, best with both ropes over open ground and past the slopes around the
    /// map; the same when there is none.
    /// </summary>
    /// <param name="yaw">Degrees.</param>
    public static float FreeYaw(Vector3 land, float yaw)
    {
        var (free, onGround, least) = ((float?)null, false, float.MaxValue);
        for (var i = 0; i < Headings; i++)
        {
            var turned = yaw + (i + 1) / 2 * (i % 2 == 0 ? -360f : 360f) / Headings;
            var heading = Look.Yaw(turned).Forward();
            var ends = EndsOnGround(land, heading, 0) && EndsOnGround(land, heading, 1);
            if ((!ends && (onGround || least <= 0f)) || !FliesFree(land, heading)) continue;
            var detour = Detour(land, heading);
            if (ends == onGround && detour >= least) continue;
            (free, onGround, least) = (turned, ends, detour);
            if (ends && detour <= 0f) break;
        }

        return free ?? yaw;
    }

    /// <summary>Whoever slid down onto a container, or past an edge, would be seen somewhere else a moment later.</summary>
    private static bool EndsOnGround(Vector3 land, Vector3 heading, int slot) =>
        Foot(land, heading, slot) is var foot && !SkyCheck.Covered(foot) && Navigation.Sample(foot, StandsWithin, out _);

    /// <summary>Nothing stands in its way, there and back.</summary>
    public static bool FliesFree(Vector3 land, Vector3 heading)
    {
        var hover = land + Vector3.UnitY * HoverHeight;
        var (before, after) = (hover, hover);
        for (var part = 1f / WaySteps; part < 1f; part += 1f / WaySteps)
        {
            var (from, to) = (WayIn(hover, heading, part), WayOut(hover, heading, part));
            if (Blocked(before, from) || Blocked(after, to)) return false;
            (before, after) = (from, to);
        }

        return true;

        static bool Blocked(Vector3 from, Vector3 to) => Physics.SphereCast(from, AirRoom, to - from, Vector3.Distance(from, to), Combatant.ShownMask, out _);
    }

    /// <summary>A cable hangs where a helicopter would land, or its men would come down.</summary>
    /// <param name="radius">Metres that it has to be away.</param>
    public static bool MeetsCable(Vector3 land, float radius = CableRadius) => SkyCheck.HasCable(land, radius, CableHeight);

    private static Vector3 Top(Vector3 craft, Vector3 heading, int slot) =>
        craft + Vector3.UnitY * RopeUp + heading * RopeAhead + new Vector3(heading.Z, 0f, -heading.X) * (slot % 2 == 0 ? -RopeAside : RopeAside);

    /// <summary>Where somebody hangs who has just stepped off.</summary>
    public Vector3 RopeTop(int slot) => Top(Transform.Position, _heading, slot) - Vector3.UnitY * StepsOff;

    /// <summary>Nobody is left on board. It still waits for who is on a rope.</summary>
    public void Depart() => _leavesAt = Math.Min(_leavesAt, Math.Max(_sliding.Count > 0 ? _age + Slide : _age, _flyIn));

    /// <summary>For whoever knows beforehand when the last one will be down.</summary>
    /// <param name="seconds">Since it set out.</param>
    public void LeaveAfter(float seconds) => _leavesAt = seconds;

    /// <param name="away">Share of its way out.</param>
    private Vector3 Place(float away)
    {
        var sways = Maths.Clamp01(_age - _flyIn) * Maths.Clamp01(1f - FliesOff * away);
        var hover = _hover + sways * new Vector3(0.25f * MathF.Sin(0.9f * _age), 0.18f * MathF.Sin(1.3f * _age), 0.2f * MathF.Cos(0.7f * _age));
        if (away > 0f) return WayOut(hover, _heading, away) + Vector3.UnitY * (_lift.Out * Risen(away));
        if (_age >= _flyIn) return hover;
        var left = 1f - _age / _flyIn;
        return WayIn(_hover, _heading, left) + Vector3.UnitY * (_lift.In * left * left);
    }

    /// <summary>They fall once it hovers, and are drawn up as it leaves.</summary>
    private void ShowRopes(float away)
    {
        var down = Maths.Clamp01((_age - _flyIn - 0.3f) / RopeFalls) * Maths.Clamp01(1f - away * FliesOff / RopeFalls);
        for (var i = 0; i < _ropes.Length; i++)
        {
            _ropes[i].Enabled = down > 0f;
            if (!_ropes[i].Enabled) continue;
            var top = Top(Transform.Position, _heading, i);
            _ropes[i].Set(top, Vector3.Lerp(top, Foot(_land, _heading, i), down));
        }
    }

    /// <summary>Somebody takes the rope. He is only seen on it: from the ground on, he has to be there.</summary>
    public void Slides(EnemyArchetype? type, int slot)
    {
        if (type is null) return;
        var body = new SceneObject("On the rope");
        body.Transform.SetPose(RopeTop(slot) - _heading * BehindRope, Look.Along(_heading));
        var shown = new SoldierBody.PreviewSignals { engaged = true, aimPitch = 25f, seed = (ulong)slot, tier = EnemyLoadout.SpawnTier(), posture = Posture.OnRope };
        body.Add<SoldierBody>(soldier => soldier.Preview = shown).Build(type);
        _sliding.Add((body, slot, _age));
        AudioPlayer.Play3D(SoundBank.Named("Body/rope__slide"), body.Transform.Position, 0.7f, 1f, 40f, body.Transform);
    }

    private void SlideOn(int index)
    {
        var (body, slot, since) = _sliding[index];
        var (top, foot, slid) = (RopeTop(slot), Foot(_land, _heading, slot), _age - since);
        // Once the run is lost no soldier comes who would go on from there: he stays himself.
        if (!body.Exists() || (slid >= Slide + WaitsAtMost && !RunEndRules.RunLostNow) || (slid >= Slide && HasCome(foot)))
        {
            if (body.Exists()) body.Destroy();
            _sliding.RemoveAt(index);
            return;
        }

        // Quick at first, then he brakes.
        body.Transform.Position = Vector3.Lerp(top, foot, 1f - MathF.Pow(1f - Math.Min(slid / Slide, 1f), 1.5f)) - _heading * BehindRope;
        if (slid >= Slide && body.Get<SoldierBody>() is { Preview: { } shown } soldier) soldier.Preview = shown with { posture = default };
    }

    /// <summary>The looks of whoever has just been seen on the rope that ends here; null when nobody has.</summary>
    internal static ulong? SeedAt(Vector3 place)
    {
        foreach (var one in Live)
            foreach (var (_, slot, _) in one._sliding)
                if (Vector3.Distance(place, Foot(one._land, one._heading, slot)) < 2f * StandsWithin) return (ulong)slot;
        return null;
    }

    /// <summary>The soldier who goes on from there.</summary>
    private static bool HasCome(Vector3 foot)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (Vector3.Distance(enemy.Transform.Position, foot) < 2f * StandsWithin) return true;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Live.Clear();
        _ropeLook = null;
    }
}
