/*
 * Plants proximity bombs that each peer builds for itself from an announcement. Plant checks the
 * limits and sends Planted, whose handler Create makes the bomb; then it ties the bomb to its
 * owner's death, which sends Disarmed the same way. The base class runs the update of a live
 * charge, while IsTripped and Harm answer what sets it off and what it does. Once disarmed, a
 * charge only lies there until _lies runs out.
 */
namespace Quellor;

/// <summary>A charge that waits for people and for what they have set up. It beeps before it blows, and dies with whoever planted it.</summary>
public sealed class SapperCharge : PlantedBomb
{
    public const int MostOfOne = 3, Most = 6;

    private const float Trigger = 2.5f, TriggerHeight = 2f, Damage = 80f, StructuresWorth = 3f, LeastScale = 0.1f;
    private const float BeepEvery = 0.12f, LiesOn = 1.5f;

    private static readonly Announcement<(int id, Vector3 at, Degrees yaw, Factor scale, bool stands)> Planted = new(SendTo.Everyone, it => Create(it.id, it.at, it.yaw, it.scale, it.stands));
    private static readonly Announcement<int> Disarmed = new(SendTo.Everyone, id => (Find(id) as SapperCharge)?.Disarm());

    private float _scale;
    private float _nextBeep;
    private float _lies;

    protected override float ArmsAfter => 1.5f;

    protected override float Fuse => 0.7f;

    protected override float Toughness => 10f;

    protected override (float, float) Blinks => (Fusing ? 0.12f : Armed ? 1f : 0.5f, 0.35f);

    /// <summary>Nothing comes of it where too many lie already.</summary>
    /// <param name="scale">Factor on its damage.</param>
    public static void Plant(EnemyAI owner, Vector3 at, float yaw, float scale)
    {
        if (!CanPlaceMore(owner)) return;
        var id = EnemyAI.NextGrenadeId();
        // The floor keeps a scale of zero or less from making it harmless: 0 becomes 0.1, thus 8
        // damage.
        Planted.Send((id, at, yaw, Math.Max(LeastScale, scale), false));
        // Create has to have run on this peer within Send, or there is no charge to tie to its
        // owner.
        if (Find(id) is not SapperCharge charge) return;
        charge.Owner = owner;
        if (owner.Health.Exists()) owner.Health.Died.Listen(charge, charge.OnOwnerDied);
    }

    /// <summary>Whether this soldier may plant one more.</summary>
    private static bool CanPlaceMore(EnemyAI owner)
    {
        // Two soldiers with three each reach the six, and a third can plant none.
        var (all, own) = (0, 0);
        foreach (var bomb in All)
        {
            if (bomb is not SapperCharge) continue;
            all++;
            if (bomb.Owner == owner) own++;
        }

        return all < Most && own < MostOfOne;
    }

    public static bool AnyNear(Vector3 point, float radius)
    {
        foreach (var bomb in All)
            if (bomb is SapperCharge && Vector3.DistanceSquared(bomb.Transform.Position, point) < radius * radius) return true;
        return false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Templates.Find("SapperCharge")?.Spawn(Transform.Position, Transform.Rotation, Transform);
    }

    protected override void OnUpdate()
    {
        // Returning here keeps the base update from running on a disarmed charge.
        if (_lies > 0f)
        {
            if ((_lies -= Clock.Delta) <= 0f) Object.Destroy();
            return;
        }

        base.OnUpdate();
        // At 0.12 seconds apart, a fuse of 0.7 has room for six beeps, at 0, 0.12 and on to 0.6.
        if (Done || !Fusing || Clock.Time < _nextBeep || EnemyAI.MatchOver) return;
        _nextBeep = Clock.Time + BeepEvery;
        AudioPlayer.Cue3D("Device/sapper__fuse", Sfx.Beep, Transform.Position, 0.8f, 1.7f, 40f);
    }

    protected override bool IsTripped() => StandsNear(Combatant.PlayerSide, Trigger, TriggerHeight) || StandsNear(Combatant.Structures, Trigger, TriggerHeight);

    protected override float Harm(Vector3 at, float radius, float edge, SceneObject attacker)
    {
        // At scale 0.5, people take 40 and structures 120; the caller gets the 40 back.
        var damage = Damage * _scale;
        Explosions.ServerDamage(at, radius, damage, attacker, Team.Enemies, edge);
        Explosions.ServerDamageStructures(at, radius, damage * StructuresWorth, attacker, edge);
        return damage;
    }

    protected override void ShowTo(ulong newcomer)
    {
        if (!Done) Planted.Send((BombId, Transform.Position, Look.YawOf(Transform.Forward), _scale, true), newcomer);
    }

    private static void Create(int id, Vector3 at, float yaw, float scale, bool stands)
    {
        if (Find(id) is not null) return;
        var body = new SceneObject($"SapperCharge_{id}");
        body.Transform.SetPose(at, Look.Yaw(yaw));
        // For a newcomer the age starts at 1.5, the same as ArmsAfter, so a charge that already
        // stands needn't arm anew; change both together.
        body.Add<SapperCharge>(charge => (charge.BombId, charge._scale, charge.Age) = (id, scale, stands ? 1.5f : 0f));
        if (!stands) AudioPlayer.Play3D(Sfx.MagIn, at, 0.6f, 0.8f, 30f);
    }

    private void OnOwnerDied(DamageInfo hit)
    {
        if (!Done) Disarmed.Send(BombId);
    }

    private void Disarm()
    {
        // A second call must not start the lying time again.
        if (Done) return;
        (Done, _lies) = (true, LiesOn);
        Defuse();
        Glow(0f);
        AudioPlayer.Cue3D("Device/sapper__disarm", Sfx.Beep, Transform.Position, 0.4f, 0.5f, 25f);
    }
}
