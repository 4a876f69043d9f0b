namespace Quellor;

// A dark helicopter lets them down on ropes, one after the other.
public sealed partial class ShadowCell
{
    /// <summary>Seconds until it hovers, and from then on until the ropes hang; then until each steps off, slides down and stands firmly.</summary>
    private const float FlyIn = 6.5f, RopesOut = 0.3f, SlideFor = 2.2f, SteadyFor = 0.8f;

    private const float ClearOfCabin = 0.9f;

    /// <summary>Metres: nobody has them come down on his head.</summary>
    private const float LandsFrom = 22f;

    private static readonly float[] StepsOff = [0.5f, 0.9f, 2.9f];

    /// <summary>Seconds after which it leaves, whoever of them has fallen by then: a moment after the last is down.</summary>
    private static readonly float Stays = FlyIn + RopesOut + StepsOff[^1] + SlideFor + 1f;

    private static readonly RemoteCall<ShadowCell, (Vector3 land, Vector3 heading)> Comes =
        new(SendTo.Everyone, static (cell, said) => RopeTransport.Create(cell.Helicopter, said.land, said.heading, FlyIn, black: true)?.LeaveAfter(Stays));

    private Vector3 _land, _heading, _ropeTop;
    private float _cameAt = -1f;

    /// <summary>The one that brings his cell: it goes by the first of them.</summary>
    private int Helicopter => -(int)Enemy.ObjectId;

    private ShadowCell First => Squad.Operators[0];

    public override bool ComesUnseen => Phase == Rides || (Phase == Slides && PhaseTime < ClearOfCabin);

    /// <summary>He has nothing to stand on.</summary>
    public bool IsOnRope => Phase == Slides;

    /// <summary>Seconds since the helicopter set out.</summary>
    private float SinceCalled => Clock.Time - First._cameAt;

    /// <summary>Everybody stands on the ground.</summary>
    private bool AllAreDown => First._cameAt < 0f || SinceCalled >= FlyIn + RopesOut + StepsOff[^1] + SlideFor + SteadyFor;

    public override bool Holds(float delta)
    {
        if (this == First && _cameAt < 0f) CallHelicopter();
        switch (Phase)
        {
            case Rides:
                Ride();
                return true;
            case Slides:
                Slide();
                return true;
            case Steadies:
                if (PhaseTime >= SteadyFor) (Phase, _nextLock) = (0, Clock.Time + 0.5f + 0.3f * Slot);
                return true;
            default:
                return false;
        }
    }

    protected override void OnUpdate()
    {
        // When the match is over nobody asks him any more, and he still has to come down.
        if (IsSpawned && IsServer && EnemyAI.MatchOver && !Enemy.IsDead && Phase is Slides or Steadies) Holds(Clock.Delta);
    }

    private void BeginRide()
    {
        _cameAt = -1f;
        Enemy.Walk.Enabled = false;
        Phase = Rides;
    }

    /// <summary>Host, the first of them.</summary>
    private void CallHelicopter()
    {
        var place = LateSpots.InsertionPoint([.. Scenes.FindAll<SpawnRegion>()], Transform.Position, LandsFrom);
        (_land, _heading, _cameAt) = (place.position, Look.Yaw(place.yaw).Forward(), Clock.Time);
        Comes.Send(this, (_land, _heading));
    }

    private void Ride()
    {
        if (First._cameAt < 0f)
        {
            if (!First.Stands) StandAt(Transform.Position);
            return;
        }

        if (RopeTransport.Find(First.Helicopter) is not { } craft)
        {
            StandAt(First._land);
            return;
        }

        Transform.SetPose(craft.Transform.Position, Look.Along(First._heading));
        if (SinceCalled < FlyIn + RopesOut + StepsOff[Math.Min(Slot, 2)]) return;
        _ropeTop = craft.RopeTop(Slot);
        Transform.Position = _ropeTop;
        Phase = Slides;
    }

    /// <summary>Quick at first, then he brakes.</summary>
    private void Slide()
    {
        // The rope sways with the helicopter.
        if (RopeTransport.Find(First.Helicopter) is { } craft) _ropeTop = craft.RopeTop(Slot);
        var part = Maths.Clamp01(PhaseTime / SlideFor);
        var (foot, behind) = (RopeTransport.Foot(First._land, First._heading, Slot), First._heading * RopeTransport.BehindRope);
        Transform.Position = Vector3.Lerp(_ropeTop, foot, part < 0.8f ? part * 1.125f : 0.9f + (part - 0.8f) * 0.5f) - behind;
        if (part >= 1f) StandAt(foot - behind);
    }

    private void StandAt(Vector3 place)
    {
        Enemy.Walk.Enabled = true;
        if (Navigation.Sample(place, 4f, out var ground) || Navigation.Sample(Transform.Position, 10f, out ground)) Enemy.Walk.PutAt(ground);
        Enemy.Walk.Halt();
        Phase = Steadies;
    }
}
