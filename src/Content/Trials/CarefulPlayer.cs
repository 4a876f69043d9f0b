namespace Quellor.Content;

/// <summary>Plays with its head: fights from behind cover, hides to recover and to load, runs from charges, steps out of gas and fire, gets new plates from the armory,
/// and goes after the last of a wave.</summary>
public class CarefulPlayer : ScriptedPlayer
{
    private const float HidesBelow = 0.6f, ComesOutAbove = 0.95f;
    private const float Roams = 14f;
    private const float Bored = 6f;
    private const int FewLeft = 4;
    private const float PlatesBelow = 40f, MostPlates = 250f, ShopReach = 2f;

    /// <summary>Soldiers fall within a second, a boss fights on for a minute: he counts as so much further away.</summary>
    private const float BossesLast = 2.5f;

    private static readonly float[] Steps = [2f, 3.5f, 5f, 7f, 10f];

    private Vector3 _home;
    private bool _hides;
    private float _lastFight;

    /// <summary>Something is coming that one had better not stand before.</summary>
    protected virtual bool IsWarned => false;

    /// <summary>Out of sight until he is well again.</summary>
    protected bool IsHiding => _hides;

    protected override void OnCreated()
    {
        base.OnCreated();
        _home = Post;
    }

    protected override void Decide()
    {
        if (AboutToBlow() is { } charge)
        {
            (Post, Crouches) = (AwayFrom(charge), false);
            return;
        }

        var gun = Hands.Current!;
        var health = Hands.health!.Fraction;
        if (Target is not null || _hides) _lastFight = Clock.Time;
        UsesSights = TargetIsFar;
        if (health < HidesBelow || gun.IsEmpty || IsWarned) _hides = true;
        else if (health > ComesOutAbove && !gun.IsReloading) _hides = false;
        Crouches = _hides && !IsSeen(Transform.Position, 0.9f);
        // Not on through the open either, to where he was going.
        if (_hides) Post = IsSeen(Post, 0.9f) || Maths.FlatDistance(Post, Transform.Position) > Steps[^1] + 1f ? Shelter() ?? _home : Post;
        else if (Target is { } enemy) Post = CoverFrom(enemy.Transform.Position);
        else if (Clock.Time - _lastFight > Bored) Post = EnemyAI.Alive.Count > 0 && WaveDirector.I!.EnemiesRemaining <= FewLeft ? PlaceToMeet(EnemyAI.Alive[0]) : _home;
        if (!_hides && Hands.health!.Armor < PlatesBelow && (HasCredit || Shopping.CanBuyPlates(Hands)) && ShopFor(ArmoryKind.Equipment) is { } shop) GetPlates(shop);
        if (DangerZone.At(Transform.Position) is not null) Post = NearestSafe(static _ => true) ?? Post;
    }

    private void GetPlates(Vector3 shop)
    {
        Post = shop;
        if (Maths.FlatDistance(shop, Transform.Position) >= ShopReach) return;
        if (HasCredit) Hands.health!.AddArmor(MostPlates, MostPlates);
        else Shopping.BuyPlates(Hands);
    }

    protected override float Nearness(EnemyAI enemy) => base.Nearness(enemy) * (enemy.IsBoss ? BossesLast : 1f);

    protected static bool IsSeen(Vector3 feet, float height)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (Combatant.CanSee(enemy.EyePoint, feet + Vector3.UnitY * height)) return true;
        return false;
    }

    /// <summary>The nearest ground that nobody looks at.</summary>
    protected Vector3? Shelter() => NearestSafe(static spot => !IsSeen(spot, 0.9f));

    /// <summary>The nearest ground of this kind outside of everything that one sees burn, smoke or come down.</summary>
    private Vector3? NearestSafe(Predicate<Vector3> suits)
    {
        foreach (var step in Steps)
            for (var angle = 0f; angle < 360f; angle += 30f)
                if (Navigation.Sample(Transform.Position + Look.Yaw(angle).Forward() * step, 1f, out var spot) && DangerZone.At(spot) is null && suits(spot)) return spot;
        return null;
    }

    private Vector3 CoverFrom(Vector3 threat)
    {
        var (best, least) = (Post, Roams);
        foreach (var point in CoverPoint.All)
        {
            var at = point.Transform.Position;
            var distance = Vector3.Distance(at, Transform.Position);
            if (distance >= least || !point.low || Vector3.Distance(at, _home) > Roams || !point.Protects(threat) || DangerZone.At(at) is not null) continue;
            (best, least) = (at, distance);
        }

        return best;
    }
}
