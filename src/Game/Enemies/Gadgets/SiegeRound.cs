namespace Quellor;

/// <summary>
/// A round that a siege shield lobs over his wall. A ring on the ground shows where it comes down, and one hears it fall. Each peer flies its
/// own copy, and the host's does the harm.
/// </summary>
public sealed class SiegeRound : StandingThing
{
    public const float Radius = 4f;

    private const float Damage = 50f, Edge = 0.2f, ToStructures = 75f, ToFriends = 25f;

    /// <summary>Metres a second over the ground, and the shortest and longest flight in seconds.</summary>
    private const float Speed = 17f, Least = 0.95f, Most = 1.7f;

    private const float RingFades = 0.25f, SmokeStays = 0.7f;

    private static readonly Announcement<(Vector3 from, Vector3 to, float flight, float age, ulong owner)> Fired = new(
        SendTo.Everyone, it => Create(it.from, it.to, it.flight, it.age, it.owner));

    private Vector3 _from, _to, _velocity;
    private float _flight, _age;
    private ulong _owner;
    private Transform? _shell;
    private GroundRing _ring = null!;
    private DangerZone _danger = null!;

    /// <summary>Seconds to somewhere this many metres away.</summary>
    public static float Flight(float distance) => Math.Clamp(distance / Speed, Least, Most);

    /// <summary>Host: for everybody.</summary>
    public static void Fire(Vector3 from, Vector3 to, EnemyAI owner) => Fired.Send((from, to, Flight((to - from).Flat().Length()), 0f, owner.ObjectId));

    protected override void ShowTo(ulong newcomer)
    {
        if (_shell.Exists()) Fired.Send((_from, _to, _flight, _age, _owner), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _shell = Templates.Find("SiegeShell")!.Spawn(_from, Quaternion.Identity, Transform).Transform;
        Object.Add<Trail>(trail =>
        {
            (trail.Material, trail.Life, trail.Step, trail.Width, trail.Shadows) = (FxMaterials.RocketTrail, FxQuality.Low ? 0.4f : 0.6f, 0.3f, 1f, ShadowMode.Off);
            trail.WidthCurve = Curve.Linear((0f, 0.08f), (0.35f, 0.2f), (1f, 0.34f));
            trail.Colors = new Gradient([(0f, new Color(0.85f, 0.83f, 0.78f)), (1f, new Color(0.6f, 0.6f, 0.6f))], [(0f, 0.7f), (0.35f, 0.4f), (1f, 0f)]);
        });
        _ring = GroundRing.Create("SiegeMark").SetDisc(Radius, 0.35f);
        (_ring.Tint, _ring.Fill, _ring.EdgeGlow, _ring.Glow, _ring.Opacity, _ring.Pulse) = (new Color(1f, 0.16f, 0.08f), 0.1f, 1.1f, 0.35f, 0.45f, (0.25f, 6f));
        _ring.Place(_to);
        _danger = DangerZone.Mark(this, Radius + DangerZone.Margin, _to);
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (!_shell.Exists())
        {
            if (_age > _flight + SmokeStays) Object.Destroy();
            return;
        }

        if (_age >= _flight)
        {
            Burst();
            return;
        }

        Transform.SetPose(_from + _velocity * _age + Physics.Gravity * (0.5f * _age * _age), Look.Along(_velocity + Physics.Gravity * _age));
        _ring.Opacity = 0.45f + 0.5f * _age / _flight;
    }

    protected override void OnDestroyed()
    {
        if (_ring.Exists()) _ring.Object.Destroy();
    }

    private static void Create(Vector3 from, Vector3 to, float flight, float age, ulong owner)
    {
        var body = new SceneObject("SiegeRound");
        body.Transform.Position = from;
        body.Add<SiegeRound>(round =>
        {
            (round._from, round._to, round._flight, round._age, round._owner) = (from, to, Math.Max(flight, 0.1f), age, owner);
            round._velocity = (to - from) / round._flight - Physics.Gravity * (0.5f * round._flight);
        });
        if (age > 0f) return;
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Land, from, 1f, 0.55f, 95f, 1.35f);
        AudioPlayer.Cue3D("Weapons/mortar__whistle", Sfx.Beep, to + Vector3.UnitY * 3f, 0.75f, 1.4f, 60f, Math.Clamp(1.9f / flight, 1.1f, 1.8f));
        Fx.WorldMuzzleFlash(from, (to - from).Direction(), null, false);
    }

    private void Burst()
    {
        _shell!.Object.Destroy();
        _shell = null;
        _danger.End();
        Transform.Position = _to;
        _ring.FadeTo(0f, RingFades, destroy: true);
        Fx.Explosion(_to, Fx.BlastKind.Grenade, 1f);
        AudioPlayer.Cue3D("Explosions/explosion__near", Sfx.Explosion, _to, 1f, 1f, 110f, Dice.Effects.Range(0.95f, 1.08f));
        CamShake.At(_to, 0.55f, 16f);
        if (!IsServer || EnemyAI.MatchOver) return;
        var at = _to + Vector3.UnitY * 0.25f;
        var owner = NetworkObject.Find(_owner)?.Object;
        if (EnemyAI.WaveLive)
        {
            var volley = owner?.Get<SiegeShield>();
            Explosions.ServerDamage(at, Radius, Damage, owner, Team.Enemies, out _, Edge, spares: static body => body.isStructure, eases: (body, amount) => volley.Live()?.Spares(body, amount) ?? amount);
            Explosions.ServerDamageStructures(at, Radius, ToStructures, owner, Edge);
        }

        EnemyAI.ServerDamageEnemies(at, Radius, ToFriends, Edge);
    }
}
