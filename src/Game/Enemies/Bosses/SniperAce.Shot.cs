namespace Quellor;

// One bullet, through two thin walls at most, and the places he shoots from.
public sealed partial class SniperAce
{
    private const float Damage = 55f, AfterWall = 0.7f, PlayerCap = 60f, Reach = 90f;
    private const int MostWalls = 2;
    private const float ThickestWall = 0.6f, Beyond = 0.01f, ShortBy = 1f;

    /// <summary>Metres from the target to a place that suits him, and to the next place at least.</summary>
    private const float PerchFrom = 18f, PerchTo = 40f, PerchAway = 6f;

    private const float NarrowDoor = 2.4f, SeenByOthers = 4f, LikesFar = 0.25f;
    private const int Tries = 12;

    private static readonly RemoteCall<SniperAce, (Vector3 from, Vector3 to, Vector3 wall, Tally walls)> Fired =
        new(SendTo.Everyone, static (ace, shot) => ace.ShowShot(shot.from, shot.to, shot.wall, shot.walls));

    private void Shoot()
    {
        var from = GunPoint;
        if (Vector3.DistanceSquared(from, _aim) < 0.01f) return;
        var way = (_aim - from).Direction();
        var (start, left, walls, first) = (from, Reach, 0, Vector3.Zero);
        var end = from + way * Reach;
        while (left > 0.05f && Ballistics.Trace(start, way, left, Object, Team.Enemies, out var hit))
        {
            end = hit.Point;
            if (Hitbox.Resolve(hit.Collider, out var worth, out _) is { team: Team.Players } body)
            {
                // Wherever it strikes him it does the same, but a shield stops it.
                if (worth > 0f) Strike(body, hit, way, from, walls);
                break;
            }

            if (walls == MostWalls || ExitOf(hit, way) is not { } exit) break;
            if (walls++ == 0) first = hit.Point;
            left -= Vector3.Distance(start, exit) + Beyond;
            start = exit + way * Beyond;
            end = start + way * Math.Max(left, 0f);
        }

        _endedInWall = Vector3.Distance(from, end) < Vector3.Distance(from, _aim) - ShortBy;
        Fired.Send(this, (from, end, first, walls));
    }

    private void Strike(Health body, in RayHit hit, Vector3 way, Vector3 from, int walls)
    {
        var damage = Damage * MathF.Pow(AfterWall, walls);
        body.ApplyDamage(new DamageInfo
        {
            amount = body.canBeDowned ? Math.Min(damage, PlayerCap) : damage, point = hit.Point, direction = way, origin = from,
            attacker = Object, attackerTeam = Team.Enemies, kind = DamageKind.Bullet, weapon = Enemy.FireWeapon,
        });
    }

    /// <summary>Where the bullet leaves what it has struck, or null when that is too thick for it.</summary>
    private static Vector3? ExitOf(in RayHit hit, Vector3 way)
    {
        const float look = ThickestWall + 0.02f;
        if (!hit.Collider.Exists() || hit.Collider.Body is { Kinematic: false }) return null;
        return hit.Collider.Ray(hit.Point + way * look, -way, look, out var back) && look - back.Distance <= ThickestWall ? back.Point : null;
    }

    /// <summary>High up and not too far to run. With the target in sight and as few others as possible, or best with nobody.</summary>
    private Vector3? FindPerch(bool outOfSight)
    {
        var target = Enemy.Target.Live();
        var feet = target?.Transform.Position ?? Enemy.LastSeenPlace;
        Vector3? best = null;
        var most = float.MinValue;
        var chosen = SniperPerches.For(Scenes.Active.Name);
        for (var i = 0; i + 2 < chosen.Length; i += 3) Consider(new Vector3(chosen[i], chosen[i + 1], chosen[i + 2]));
        for (var i = 0; i < Tries; i++)
            Consider(feet + Look.Yaw(Dice.Rules.Range(0f, 360f)).Forward() * Dice.Rules.Range(PerchFrom, PerchTo) + Vector3.UnitY * 3f);
        return best;

        void Consider(Vector3 at)
        {
            if (Maths.FlatDistance(at, feet) is < PerchFrom or > PerchTo || !Navigation.Sample(at, PerchAway, out at)) return;
            var away = Vector3.Distance(at, Transform.Position);
            var worth = at.Y - 0.1f * away + LikesFar * Maths.FlatDistance(at, feet);
            if (away < PerchAway || worth <= most || MineSpots.SpawnSide(at) || MineSpots.Door(at) < NarrowDoor) return;
            var eye = at + Vector3.UnitY * 1.6f;
            if (!outOfSight && (target is null || !Combatant.CanSee(eye, target.ChestPoint))) return;
            foreach (var body in Combatant.PlayerSide)
            {
                // One at a time: whoever has the others in sight is in theirs.
                if (body.IsTargetable && (outOfSight || body != target) && Combatant.CanSee(eye, body.ChestPoint)) worth -= SeenByOthers;
            }

            if (worth > most) (best, most) = (at, worth);
        }
    }
}
