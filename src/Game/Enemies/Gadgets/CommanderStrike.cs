namespace Quellor;

/// <summary>
/// Three shells that a commander has called: they walk in from the side of his mortar, up to the red smoke on somebody's place. Whoever runs away from
/// the mortar runs with them. When he falls, what is still in the air never lands.
/// </summary>
public sealed class CommanderStrike : Shelling
{
    private const float FirstAt = 2.6f, ShellGap = 0.8f, Jitter = 0.1f, WhistlesBefore = 2f, Spread = 0.6f;

    /// <summary>Share of a mortar shell's damage that each does.</summary>
    private const float Worth = 14f / 17f;

    private const float RadiusOfOne = 4.5f, LooksFrom = 30f, LooksDown = 40f, WarnsWithin = 11f, RelievesWithin = 9f;

    /// <summary>Metres before the smoke at which each shell falls.</summary>
    private static readonly float[] WalksIn = [5f, 2.5f, 0f];

    private static readonly Charge Round = new(RadiusOfOne, 85f, 0.15f);

    private static readonly Announcement<(ulong caller, Vector3 smoke, Vector3 back, int seed, Factor scale, Seconds age)> Called =
        new(SendTo.Everyone, it => Create(it.caller, it.smoke, it.back, it.seed, it.scale, it.age));

    private static readonly Announcement<ulong> Stopped = new(SendTo.Everyone, GiveUp);

    private static readonly List<CommanderStrike> Live = new(2);

    private ulong _caller;
    private Vector3 _back;
    private int _seed;
    private float _scale;

    protected override float RingRadius => 0.5f * WalksIn[0] + Spread + RadiusOfOne;

    /// <summary>The smoke marks the last shell, and the ring holds all of them.</summary>
    protected override Vector3 Middle => Transform.Position + _back * (0.5f * WalksIn[0]);

    /// <summary>Host: for everybody.</summary>
    /// <param name="back">Over the ground, the way to his mortar.</param>
    internal static void Call(EnemyAI caller, Vector3 smoke, Vector3 back) =>
        Called.Send((caller.ObjectId, smoke, back, Dice.Rules.Range(1, int.MaxValue), Math.Min(caller.Scaling.damage, 1f) * Worth, 0f));

    /// <summary>Host: none of his shells lands any more.</summary>
    internal static void CallOff(EnemyAI caller)
    {
        if (Live.Exists(strike => strike._caller == caller.ObjectId && strike.IsPending)) Stopped.Send(caller.ObjectId);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    protected override void ShowTo(ulong newcomer)
    {
        if (IsPending) Called.Send((_caller, Transform.Position, _back, _seed, _scale, Age), newcomer);
    }

    private static void Create(ulong caller, Vector3 smoke, Vector3 back, int seed, float scale, float age)
    {
        var place = new SceneObject("CommanderStrike");
        place.Transform.Position = smoke;
        var strike = place.Add<CommanderStrike>(made => (made._caller, made._back, made._seed, made._scale, made.Age) = (caller, back, seed, scale, age));
        strike.Mark(Aim(smoke, back, new Dice(seed)));
        AudioPlayer.Cue3D("Boss/mortarcommander__smoke", Sfx.GrenadeBounce, smoke, 1f, 0.8f, 60f);
        strike.Tell(WarnsWithin, "MORTAR INBOUND - GET OUT OF THE RED SMOKE");
    }

    /// <summary>The same on every peer.</summary>
    internal static Shell[] Aim(Vector3 smoke, Vector3 back, Dice chance)
    {
        var shells = new Shell[WalksIn.Length];
        for (var i = 0; i < shells.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * chance.Value);
            var point = smoke + back * WalksIn[i] + new Vector3(cos, 0f, sin) * (Spread * chance.Value);
            if (Physics.Ray(point with { Y = smoke.Y + LooksFrom }, -Vector3.UnitY, LooksDown, Combatant.EnvMask, out var ground)) point = ground.Point;
            shells[i] = new Shell(point, FirstAt + ShellGap * i + Jitter * chance.Value);
        }

        return shells;
    }

    protected override void Fall(float before)
    {
        foreach (var shell in Shells)
            if (before < shell.At - WhistlesBefore && Age >= shell.At - WhistlesBefore) Whistle(shell.Point, 95f);
        base.Fall(before);
    }

    protected override void Land(in Shell shell)
    {
        Fx.Explosion(shell.Point, 1.15f);
        Burst(shell, NetworkObject.Find(_caller)?.Object, _scale, Round);
    }

    private static void GiveUp(ulong caller)
    {
        foreach (var strike in Live)
        {
            if (strike._caller != caller || !strike.IsPending) continue;
            strike.Stop();
            strike.Tell(RelievesWithin, "COMMANDER DOWN - BARRAGE CALLED OFF");
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
