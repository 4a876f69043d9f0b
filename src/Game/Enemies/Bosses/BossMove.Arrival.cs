namespace Quellor;

// His entrance: out of the room he came from, then a moment for the players to see whom they have before them.
public abstract partial class BossMove
{
    private const float LeavesAtMost = 8f, IsOut = 1.5f;

    /// <summary>The gun across the chest, a fist in the air.</summary>
    private static readonly Posture FistUp = new() { GunUp = 25f, Bend = -6f, LeftHand = new Vector3(-0.32f, 1.08f, 0.12f) };

    private readonly Replicated<bool> _arrives = new();
    private float _arrivedAt = -1f;
    private float _greetsSince;
    private Vector3? _wayOut;
    private float _leavesUntil;

    /// <summary>He has just seen somebody for the first time, and lets them know. He neither walks nor fires meanwhile.</summary>
    public bool IsArriving => _arrives.Value && !Enemy.IsDead;

    /// <summary>Seconds since it began, as this peer saw it.</summary>
    protected float ArrivedFor => Clock.Time - _greetsSince;

    /// <summary>Seconds that it takes; 0 for whoever would rather not be seen.</summary>
    protected virtual float ArrivesFor => 1.6f;

    /// <summary>Metres within which he greets anybody.</summary>
    protected virtual float GreetsWithin => float.MaxValue;

    /// <summary>How he holds himself meanwhile. Each has his own way, so that one knows him before he does anything.</summary>
    protected virtual Posture Greeting => FistUp;

    public override bool ThinkFirst()
    {
        if (LeavesRoom()) return true;
        // Some are at work before they see anybody: they finish that first.
        if (_arrivedAt < 0f && !IsBusy && Enemy.SeesTarget && Vector3.Distance(Enemy.Target!.Transform.Position, Transform.Position) <= GreetsWithin)
        {
            _arrivedAt = Clock.Time;
            _arrives.Value = ArrivesFor > 0f;
        }

        return _arrives.Value;
    }

    public override bool ActAlone(float delta)
    {
        if (!_arrives.Value) return false;
        _arrives.Value = Clock.Time - _arrivedAt < ArrivesFor;
        if (!_arrives.Value) Greeted();
        Enemy.Walk.Halt();
        if (Enemy.Target.Live() is { } target) Enemy.Walk.TurnTo(target.Transform.Position - Transform.Position, Enemy.Archetype!.turnRate * delta);
        return true;
    }

    /// <summary>Host: his greeting is over. Whoever strikes hard takes a breath first.</summary>
    protected virtual void Greeted() { }

    /// <summary>Every peer.</summary>
    protected virtual void ShowArrival()
    {
        Shout(Cry.Call);
        AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 0.8f, 1f, 60f);
    }

    private void OnArrival(bool before, bool now)
    {
        if (!now) return;
        _greetsSince = Clock.Time;
        ShowArrival();
    }

    /// <summary>Nobody fights a boss through the door of the room that he comes from.</summary>
    private bool LeavesRoom()
    {
        if (SpawnPockets.TryExit(Transform.Position, out var exit)) (_wayOut, _leavesUntil) = (exit, Clock.Time + LeavesAtMost);
        if (_wayOut is not { } way) return false;
        if (Clock.Time >= _leavesUntil || Maths.FlatDistance(way, Transform.Position) < IsOut)
        {
            _wayOut = null;
            return false;
        }

        Enemy.ReleaseCover();
        Enemy.Walk.Go(way, run: true);
        Enemy.Doing = EnemyAI.State.Advance;
        return true;
    }
}
