namespace Quellor;

/// <summary>Mortar shells that an observer or a mortar team has called down. Killing the caller in time calls off what is still in the air.</summary>
public sealed class MortarBarrage : Shelling
{
    /// <summary>Metres around the middle in which anybody is hurt.</summary>
    public const float Radius = 5f;

    private const int MostShells = 8;

    /// <summary>Metres from the middle at which the first shell falls at most, and the others.</summary>
    private const float FirstSpread = 1.35f, Spread = 4.5f;

    /// <summary>Seconds from the end of one barrage to the next, at least.</summary>
    private const float Gap = 5f;

    private const float WhistlesBefore = 1.3f, FirstThump = 0.2f;

    /// <summary>Metres from the middle within which the player is told to run, and that he needn't any more.</summary>
    private const float WarnsWithin = 11f, RelievesWithin = 8f;

    private static readonly Charge Mortar = new(Radius: 4.5f, Damage: 85f, Edge: 0.15f);

    private static readonly Announcement<(int id, ulong caller, Vector3 centre, Tally shells, int seed, Factor scale, Seconds age)> Called =
        new(SendTo.Everyone, it => Create(it.id, it.caller, it.centre, it.shells, it.seed, it.scale, it.age));

    private static readonly Announcement<int> Stopped = new(SendTo.Everyone, id => Find(id)?.GiveUp());
    private static readonly List<MortarBarrage> Live = new(2);
    private static readonly SharedRest Rest = new();
    private static int _lastId;

    private int _id, _seed;
    private ulong _caller;
    private float _scale;
    private int _thumps;
    private MortarPit? _pit;

    /// <summary>One barrage at a time, and a pause after it.</summary>
    public static bool IsBusy => !Rest.IsOver;

    protected override float RingRadius => Radius;

    /// <summary>The man at the mortar who called; null when an observer did.</summary>
    private EnemyAI? Crewman => NetworkObject.Find(_caller)?.Object.Get<EnemyAI>() is { Archetype.role: EnemyRole.MortarCrew } man ? man : null;

    /// <summary>Host: for everybody.</summary>
    public static MortarBarrage Call(EnemyAI caller, Vector3 centre, int shells)
    {
        shells = Math.Clamp(shells, 1, MostShells);
        Rest.Begin(MortarRules.ShellTime(shells) + Gap);
        Called.Send((++_lastId, caller.ObjectId, centre, shells, Dice.Rules.Range(1, int.MaxValue), Math.Clamp(caller.Scaling.damage, 0.1f, 1f), 0f));
        return Find(_lastId)!;
    }

    /// <summary>Host: no further shell lands, on any peer.</summary>
    public void CallOff()
    {
        if (IsPending) Stopped.Send(_id);
    }

    protected override void ShowTo(ulong newcomer)
    {
        if (IsPending) Called.Send((_id, _caller, Transform.Position, Shells.Length, _seed, _scale, Age), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    private static MortarBarrage? Find(int id) => Live.Find(barrage => barrage._id == id);

    private static void Create(int id, ulong caller, Vector3 centre, int shells, int seed, float scale, float age)
    {
        if (Find(id) is not null) return;
        var place = new SceneObject("MortarBarrage");
        place.Transform.Position = centre;
        var barrage = place.Add<MortarBarrage>(made => (made._id, made._caller, made._seed, made._scale, made.Age) = (id, caller, seed, scale, age));
        barrage._thumps = (int)MathF.Ceiling(Math.Max(0f, age - FirstThump) / MortarTuning.ShellGap);
        barrage.Mark(Aim(centre, Math.Clamp(shells, 1, MostShells), new Dice(seed)));
        RadioVoice.Say(RadioLine.ArtilleryStrikeInbound);
        barrage.Tell(WarnsWithin, "MORTAR INBOUND - GET OUT OF THE RED SMOKE");
    }

    private static Shell[] Aim(Vector3 centre, int count, Dice chance)
    {
        var shells = new Shell[count];
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * chance.Value);
            var far = chance.Value;
            var point = centre + new Vector3(cos, 0f, sin) * (i == 0 ? FirstSpread * far : Spread * MathF.Sqrt(far));
            // What would fall through a roof lands on it.
            if (Physics.Ray(point + Vector3.UnitY * 30f, -Vector3.UnitY, 40f, Combatant.EnvMask, out var ground)) point = ground.Point;
            shells[i] = new Shell(point, MortarRules.ShellTime(i) + MortarTuning.ShellJitter * chance.Value);
        }

        return shells;
    }

    protected override void Fall(float before)
    {
        if (_thumps < Shells.Length) Thump(FirstThump + _thumps * MortarTuning.ShellGap - Age);
        foreach (var shell in Shells)
            if (before < shell.At - WhistlesBefore && Age >= shell.At - WhistlesBefore) Whistle(shell.Point, 90f);
        base.Fall(before);
    }

    /// <summary>Somewhere far away a tube fires. If a team does it, one finds it by the sound.</summary>
    /// <param name="seconds">Until the next shell leaves.</param>
    private void Thump(float seconds)
    {
        if (!_pit.Exists() && Crewman.Live() is { } man) _pit = MortarPit.Near(man.Transform.Position);
        var pit = _pit.Live();
        pit?.Load(seconds);
        if (seconds > 0f) return;
        _thumps++;
        AudioPlayer.Cue2D("Weapons/mortar__launch", Sfx.Explosion, 0.28f, Dice.Effects.Range(0.9f, 1.05f));
        pit?.Fire();
    }

    protected override void Land(in Shell shell)
    {
        Fx.Explosion(shell.Point, 1.15f);
        Burst(shell, NetworkObject.Find(_caller)?.Object, _scale, Mortar);
    }

    private void GiveUp()
    {
        if (!IsPending) return;
        Stop();
        Tell(RelievesWithin, Crewman.Exists() ? "MORTAR TEAM DOWN - BARRAGE CALLED OFF" : "OBSERVER DOWN - BARRAGE CALLED OFF");
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
