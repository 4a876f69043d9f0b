namespace Quellor;

/// <summary>
/// Mortar shells that somebody has called down. Red smoke and a red ring show where, and nobody outside the ring is hurt. Each peer works out
/// the same places and times from one seed; the host's shells hurt. Killing the caller in time calls off what is still in the air.
/// </summary>
public sealed class MortarBarrage : StandingThing
{
    /// <summary>Metres around the middle in which anybody is hurt.</summary>
    public const float Radius = 5f;

    private const int MostShells = 8;

    /// <summary>Metres from the middle at which the first shell falls at most, and the others.</summary>
    private const float FirstSpread = 1.35f, Spread = 4.5f;

    private const float ShellRadius = 4.5f, ShellDamage = 85f, ShellEdge = 0.15f;

    /// <summary>Share of its damage that the enemy's own people take.</summary>
    private const float FriendsShare = 0.5f;

    /// <summary>Seconds from the end of one barrage to the next, at least.</summary>
    private const float Gap = 5f;

    private const float WhistlesBefore = 1.3f, FirstThump = 0.2f, SmokeOutlasts = 0.3f, RingFades = 0.8f, StaysFor = 3f;

    /// <summary>Metres from the middle within which the player is told to run, and that he needn't any more.</summary>
    private const float WarnsWithin = 11f, RelievesWithin = 8f;

    private static readonly Announcement<(int id, ulong caller, Vector3 centre, int shells, int seed, float scale, float age)> Called =
        new(SendTo.Everyone, it => Create(it.id, it.caller, it.centre, it.shells, it.seed, it.scale, it.age));

    private static readonly Announcement<int> Stopped = new(SendTo.Everyone, id => Find(id)?.Stop());
    private static readonly List<MortarBarrage> Live = new(2);
    private static readonly SharedRest Rest = new();
    private static int _lastId;

    private int _id, _seed;
    private ulong _caller;
    private float _scale, _age, _endedAt = -1f;
    private Shell[] _shells = [];
    private int _thumps;
    private MortarPit? _pit;
    private SignalSmoke _smoke = null!;
    private GroundRing _ring = null!;

    /// <param name="At">Seconds after the call.</param>
    private readonly record struct Shell(Vector3 Point, float At);

    /// <summary>One barrage at a time, and a pause after it.</summary>
    public static bool IsBusy => !Rest.IsOver;

    /// <summary>Shells are still to land.</summary>
    public bool IsPending => _endedAt < 0f;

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
        if (IsPending) Called.Send((_id, _caller, Transform.Position, _shells.Length, _seed, _scale, _age), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
    }

    protected override void OnDestroyed() => Live.Remove(this);

    protected override void OnUpdate()
    {
        var before = _age;
        _age += Clock.Delta;
        if (IsPending) Fall(before);
        Pulse();
        if (!IsPending && _age > _endedAt + StaysFor) Object.Destroy();
    }

    private static MortarBarrage? Find(int id) => Live.Find(barrage => barrage._id == id);

    private static void Create(int id, ulong caller, Vector3 centre, int shells, int seed, float scale, float age)
    {
        if (Find(id) is not null) return;
        var place = new SceneObject("MortarBarrage");
        place.Transform.Position = centre;
        var barrage = place.Add<MortarBarrage>(made => (made._id, made._caller, made._seed, made._scale, made._age) = (id, caller, seed, scale, age));
        barrage._shells = Aim(centre, shells, new Dice(seed));
        barrage._thumps = (int)MathF.Ceiling(Math.Max(0f, age - FirstThump) / MortarTuning.ShellGap);
        barrage.Mark();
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

    private void Mark()
    {
        var centre = Transform.Position;
        _smoke = SignalSmoke.Create(centre, _shells[^1].At + SmokeOutlasts - _age);
        _smoke.FadeFast = true;
        _ring = GroundRing.Create("BarrageRing", Transform).SetDisc(Radius);
        (_ring.Tint, _ring.Fill, _ring.Glow) = (new Color(1f, 0.16f, 0.08f), 0.12f, 0.45f);
        _ring.Place(centre);
        RadioVoice.Say(RadioLine.ArtilleryStrikeInbound);
        Tell(WarnsWithin, "MORTAR INBOUND - GET OUT OF THE RED SMOKE");
    }

    private void Tell(float within, string text)
    {
        if (PlayerCombat.Local.Live() is { } player && (player.Transform.Position - Transform.Position).Flat().Length() < within) PlayerHud.Local.Live()?.ShowToast(text);
    }

    private void Fall(float before)
    {
        if (_thumps < _shells.Length) Thump(FirstThump + _thumps * MortarTuning.ShellGap - _age);

        foreach (var shell in _shells)
        {
            if (Passes(shell.At - WhistlesBefore))
                AudioPlayer.Play3D(SoundBank.Named("Weapons/mortar__whistle"), shell.Point + Vector3.UnitY * 5f, 1f, Dice.Effects.Range(0.96f, 1.04f), 90f);
            if (Passes(shell.At)) Land(shell.Point);
        }

        if (_age >= _shells[^1].At) _endedAt = _age;

        bool Passes(float time) => before < time && _age >= time;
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

    private void Land(Vector3 at)
    {
        Fx.Explosion(at, 1.15f);
        AudioPlayer.Play3D(Sfx.Explosion, at, 1f, Dice.Effects.Range(0.8f, 0.92f), 140f);
        CamShake.At(at, 0.5f, 16f);
        if (!IsServer || EnemyAI.MatchOver || !EnemyAI.WaveLive) return;
        var caller = NetworkObject.Find(_caller)?.Object;
        Explosions.ServerDamage(at, ShellRadius, ShellDamage * _scale, caller, Team.Enemies, out _, ShellEdge, spares: IsOutside);
        EnemyAI.ServerDamageEnemies(at, ShellRadius, FriendsShare * ShellDamage * _scale, ShellEdge, IsOutside);
    }

    private bool IsOutside(Combatant body) => (body.Transform.Position - Transform.Position).Flat().LengthSquared() > Radius * Radius;

    private void Stop()
    {
        if (!IsPending) return;
        _endedAt = _age;
        _smoke.Live()?.Stop();
        Tell(RelievesWithin, Crewman.Exists() ? "MORTAR TEAM DOWN - BARRAGE CALLED OFF" : "OBSERVER DOWN - BARRAGE CALLED OFF");
    }

    /// <summary>The ring flickers faster until the first shell lands, and another closes in it again and again.</summary>
    private void Pulse()
    {
        var nears = Maths.Clamp01(_age / _shells[0].At);
        _ring.Opacity = IsPending ? 0.95f : 0.95f * Maths.Clamp01(1f - (_age - _endedAt) / RingFades);
        _ring.EdgeGlow = 1.1f * (0.7f + 0.3f * MathF.Sin(_age * (10f + 16f * nears)));
        _ring.SecondRing = (Radius * (1f - 0.85f * Maths.Repeat(0.9f * _age, 1f)), 0.6f, 0, 0f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
