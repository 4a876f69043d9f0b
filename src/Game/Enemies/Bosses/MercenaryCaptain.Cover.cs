/*
 * Puts up a wall for the time the captain kneels to load, and shows it to everyone. Load calls
 * TakeCover, which picks a man of the escort and a free spot, then sends Throws; whoever receives
 * it builds the wall on first use through the Wall getter. The server alone listens for hits on
 * the wall and for newcomers, and answers with Ends or another Throws.
 */
namespace Quellor;

// While he loads, one of his men throws a wall before him.
public sealed partial class MercenaryCaptain
{
    private const float ThrownFrom = 22f, Ahead = 1.15f, Nearer = 0.805f;

    /// <summary>Seconds that it stands on after he has loaded, and metres that it keeps from the players.</summary>
    private const float StandsOn = 1.2f, ClearOfPlayers = 1.95f;

    private static readonly RemoteCall<MercenaryCaptain, (Vector3 from, Vector3 spot, Degrees yaw, Seconds seconds)> Throws =
        new(SendTo.Everyone, static (captain, wall) => captain.Wall.Throw(wall.from, wall.spot, wall.yaw, wall.seconds));

    private static readonly RemoteCall<MercenaryCaptain, bool> Ends = new(SendTo.Everyone, static (captain, blown) =>
    {
        // Reads the field and not the getter, so a machine without a wall doesn't build one just
        // to end it.
        if (blown) captain._wall.Live()?.Burst();
        else captain._wall.Live()?.Fold();
    });

    private CaptainCover? _wall;

    private CaptainCover Wall
    {
        get
        {
            // A wall that still exists is used again, so its listeners are hooked up once and no
            // event is answered twice.
            if (_wall.Exists()) return _wall;
            _wall = new SceneObject("Captain's cover").Add<CaptainCover>();
            if (!IsServer) return _wall;
            _wall.Struck.Listen(this, () => Ends.Send(this, true));
            GameSession.Newcomer.Listen(_wall, ShowWall);
            StandingThing.Renewed.Listen(_wall, ShowWall);
            return _wall;
        }
    }

    protected override void ShowNothing()
    {
        if (_wall.Exists()) _wall.Object.Destroy();
    }

    private void TakeCover()
    {
        if (_wall.Live() is { Stands: true } || Thrower() is not { } man) return;
        var threat = Enemy.Target.Live()?.Transform.Position ?? Enemy.LastSeenPlace;
        var way = (threat - Transform.Position).Flat();
        // With the threat almost straight above or below him there is no level direction to take,
        // so his front serves.
        way = way.Length() < 0.2f ? Transform.Forward.Flat().Direction() : way.Direction();
        if ((SpotFor(way, Ahead) ?? SpotFor(way, Nearer)) is not { } spot) return;
        Throws.Send(this, (man.EyePoint - Vector3.UnitY * 0.3f, spot, Look.YawOf(way), LoadFor + StandsOn));
        man.Bark(EnemyVoice.Line.MovingUp);
    }

    /// <param name="client">He may see one that doesn't stand any more.</param>
    private void ShowWall(ulong client)
    {
        // A standing wall is sent from its own spot to that spot, with only the seconds it has
        // left. One still in flight is left alone.
        if (_wall is { Stands: true, StillWorth: > 0f and var seconds })
        {
            var spot = _wall.Transform.Position;
            Throws.Send(this, (spot, spot, Look.YawOf(_wall.Transform.Forward), seconds), client);
        }
        else if (_wall is { Flies: false }) Ends.Send(this, false, client);
    }

    private EnemyAI? Thrower()
    {
        EnemyAI? nearest = null;
        var least = ThrownFrom;
        foreach (var man in Enemy.BossEscort)
        {
            if (!man.Exists() || man.IsDead || man.WoundedActive) continue;
            var distance = Vector3.Distance(man.Transform.Position, Transform.Position);
            if (distance < least) (nearest, least) = (man, distance);
        }

        return nearest;
    }

    /// <summary>Level ground with room for the wall, and nobody in it.</summary>
    private Vector3? SpotFor(Vector3 way, float ahead)
    {
        var spot = Transform.Position + way * ahead;
        // The ray starts 1.2 m above his own height and runs 2.4 m, so it finds ground up to 1.2 m
        // higher or lower. Failing that, the navigation must offer a point within 1 m.
        if (Physics.Ray(spot + Vector3.UnitY * 1.2f, -Vector3.UnitY, 2.4f, Combatant.EnvMask, out var ground)) spot = ground.Point;
        else if (!Navigation.Sample(spot, 1f, out spot)) return null;
        var room = new Vector3(CaptainCover.Width / 2f, 0.45f * CaptainCover.Height, 0.08f);
        if (Physics.CheckBox(spot + Vector3.UnitY * 0.685f, room, Look.Along(way), Combatant.EnvMask)) return null;
        return EnemyAI.PlayerSideWithin(spot, ClearOfPlayers) ? null : spot;
    }
}
