/*
 * Fires a lobbed shell that each peer flies for itself from one solved Lob. Fire sends it, the
 * handler of Fired launches the round, and OnCreated marks the landing place with a ring and a
 * danger zone, which OnLanded ends. Sound and light play on each peer, but damage is dealt on the
 * server alone. ShowTo sends a round that is still on its way to a newcomer.
 */
namespace Quellor;

/// <summary>A round that a siege shield lobs over his wall. A ring on the ground shows where it comes down, and one hears it fall.</summary>
public sealed class SiegeRound : LobbedRound
{
    public const float Radius = 4f;

    /// <summary>
    /// Edge leaves a fifth at the rim: 10 of 50, 15 of 75, 5 of 25.
    /// </summary>
    private const float Damage = 50f, Edge = 0.2f, ToStructures = 75f, ToFriends = 25f;

    /// <summary>Metres a second over the ground, and the shortest and longest flight in seconds.</summary>
    private const float Speed = 17f, Least = 0.95f, Most = 1.7f;

    private const float RingFades = 0.25f;

    private static readonly Announcement<Lob> Fired = new(SendTo.Everyone, static lob =>
    {
        Launch<SiegeRound>(lob);
        // A lob that has already aged was fired earlier, so its launch sounds and flash are left
        // out.
        if (lob.Age > 0f) return;
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Land, lob.From, 1f, 0.55f, 95f, 1.35f);
        // Shorter flights raise the last factor: 0.95 seconds gives 2, cut to 1.8, and 1.7 seconds
        // gives about 1.12.
        AudioPlayer.Cue3D("Weapons/mortar__whistle", Sfx.Beep, lob.Landing + Vector3.UnitY * 3f, 0.75f, 1.4f, 60f, Math.Clamp(1.9f / lob.Seconds, 1.1f, 1.8f));
        Fx.WorldMuzzleFlash(lob.From, lob.Velocity.Direction(), null, false);
    });

    private GroundRing _ring = null!;
    private DangerZone _danger = null!;

    protected override string Model => "SiegeShell";

    /// <summary>Seconds to somewhere this many metres away.</summary>
    public static float Flight(float distance) => Math.Clamp(distance / Speed, Least, Most);

    /// <summary>Host: for everybody.</summary>
    public static void Fire(Vector3 from, Vector3 to, EnemyAI owner) => Fired.Send(Lob.Solve(from, to, Flight(Maths.FlatDistance(to, from)), owner.ObjectId));

    protected override void ShowTo(ulong newcomer)
    {
        if (Now is { } now) Fired.Send(now, newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add<Trail>(static trail =>
        {
            (trail.Material, trail.Life, trail.Step, trail.Width, trail.Shadows) = (FxMaterials.RocketTrail, Maths.Lerp(0.4f, 0.6f, FxQuality.Smoke), 0.3f, 1f, ShadowMode.Off);
            trail.WidthCurve = Curve.Linear((0f, 0.34f), (0.65f, 0.2f), (1f, 0.08f));
            trail.Colors = new Gradient([(0f, new Color(0.6f, 0.6f, 0.6f)), (1f, new Color(0.85f, 0.83f, 0.78f))], [(0f, 0f), (0.65f, 0.4f), (1f, 0.7f)]);
        });
        // The ring isn't made a child of the round, so OnDestroyed has to clear it if it is still
        // there.
        _ring = GroundRing.Create("SiegeMark").SetDisc(Radius, 0.35f);
        (_ring.Tint, _ring.Fill, _ring.EdgeGlow, _ring.Glow, _ring.Opacity, _ring.Pulse) = (new Color(1f, 0.16f, 0.08f), 0.1f, 1.1f, 0.35f, 0.45f, (0.25f, 6f));
        _ring.Place(Lob.Landing);
        _danger = DangerZone.Mark(this, Radius + DangerZone.Margin, Lob.Landing);
    }

    protected override void OnFlying() => _ring.Opacity = 0.45f + 0.5f * Part;

    protected override void OnDestroyed()
    {
        if (_ring.Exists()) _ring.Object.Destroy();
    }

    protected override void OnLanded()
    {
        _danger.End();
        _ring.FadeTo(0f, RingFades, destroy: true);
        Fx.Explosion(Lob.Landing, Fx.BlastKind.Grenade, 1f);
        AudioPlayer.Cue3D("Explosions/explosion__near", Sfx.Explosion, Lob.Landing, 1f, 1f, 110f, Dice.Effects.Range(0.95f, 1.08f));
        CamShake.At(Lob.Landing, 0.55f, 16f);
        if (IsServer && !EnemyAI.MatchOver) Harm(Lob.Landing + Vector3.UnitY * 0.25f, Owner);
    }

    private static void Harm(Vector3 at, SceneObject? owner)
    {
        // Outside a live wave players and structures are left alone, while the enemies below are
        // still hurt.
        if (EnemyAI.WaveLive)
        {
            var volley = owner?.Get<SiegeShield>();
            // Structures are spared here because the next call hurts them by their own amount;
            // otherwise they could be hit twice. Without a living SiegeShield on the owner, the
            // amount stays as it is.
            Explosions.ServerDamage(at, Radius, Damage, owner, Team.Enemies, out _, Edge, spares: static body => body.isStructure, eases: (body, amount) => volley.Live()?.Spares(body, amount) ?? amount);
            Explosions.ServerDamageStructures(at, Radius, ToStructures, owner, Edge);
        }

        EnemyAI.ServerDamageEnemies(at, Radius, ToFriends, Edge);
    }
}
