/*
 * Finds the point at which a leader's smoke should land, or null if no target will do, in which
 * case Think looks again later. FindAim gathers candidates from the human players he knows of and
 * then from structures in sight, and ChooseStrike picks one by index. Somebody under a roof is
 * represented by the exit that FindExit gives for him, and Reached adds the range and whether a
 * throw can get there.
 */
using static Quellor.LateEnemyRules;

namespace Quellor;

// Where the smoke should lie.
public sealed partial class StrikeCalling
{
    /// <summary>
    /// Sizes both stack buffers, so each loop must stop at it. Players are gathered first; eight of
    /// them leave no room for a sentry.
    /// </summary>
    private const int Most = 8;
    private const float RemembersFor = 4f;

    /// <summary>Metres to a way out that is in plain sight, and to one that has to be walked to.</summary>
    private const float StraightExit = 7f, WalkedExit = 10f;

    private const float ExitRise = 2f, EyeOverGround = 1.2f;
    private const int Directions = 12;

    private static readonly float[] ExitRings = [2.5f, 4.5f, 6.5f, 8.5f];

    private Vector3? FindAim()
    {
        Span<StrikeCandidate> candidates = stackalloc StrikeCandidate[Most];
        // Runs parallel to the candidates: the index that ChooseStrike returns is looked up here.
        Span<Vector3> places = stackalloc Vector3[Most];
        var count = 0;
        var (eye, hand) = (Enemy.EyePoint, Enemy.HandPoint());
        foreach (var body in Combatant.PlayerSide)
        {
            if (count == Most) break;
            if (body is not { isHuman: true, IsTargetable: true } || !Knows(body, eye)) continue;
            var at = body.Transform.Position;
            var open = !SkyCheck.Covered(at);
            var away = 0f;
            if (open) places[count] = Navigation.Sample(at, 2f, out var ground) ? ground : at;
            else if (FindExit(at) is var (exit, metres)) (places[count], away) = (exit, metres);
            else continue;
            candidates[count] = Reached(places[count], hand) with { openSky = open, exit = !open, exitDistance = away };
            count++;
        }

        foreach (var built in Combatant.Structures)
        {
            if (count == Most) break;
            // Unlike a player, a structure under a roof is dropped, with no search for an exit.
            if (!built.IsTargetable || SkyCheck.Covered(built.Transform.Position) || !Combatant.CanSee(eye, built.ChestPoint)) continue;
            places[count] = built.Transform.Position;
            candidates[count] = Reached(places[count], hand) with { sentry = true, openSky = true };
            count++;
        }

        return LateEnemyRules.ChooseStrike(candidates[..count], out var chosen) == StrikeAim.None ? null : places[chosen];
    }

    /// <summary>
    /// His own target stays known for 4 s after he last saw it; anybody else must be in sight now.
    /// </summary>
    private bool Knows(Combatant body, Vector3 eye) =>
        body == Enemy.Target ? Enemy.SeesTarget || Clock.Time - Enemy.LastSeenTime < RemembersFor : Combatant.CanSee(eye, body.ChestPoint);

    private StrikeCandidate Reached(Vector3 place, Vector3 hand)
    {
        var range = Maths.FlatDistance(place, Transform.Position);
        // Range and throw are judged for the place where the smoke would lie, not for the body,
        // which may be indoors.
        return new StrikeCandidate(false, known: true, false, false, 0f, range, range is >= LeaderThrowMin and <= LeaderThrowMax && EnemyAI.PlanThrow(hand, place, out _));
    }

    /// <summary>Where somebody under a roof comes out soonest, and how many metres he has to go.</summary>
    private static (Vector3 at, float metres)? FindExit(Vector3 from)
    {
        var home = Navigation.Sample(from, 2f, out var ground) ? ground : from;
        (Vector3, float)? best = null;
        var least = float.MaxValue;
        foreach (var ring in ExitRings)
        {
            for (var i = 0; i < Directions; i++)
            {
                if (!Navigation.Sample(home + Look.Yaw(i * 360f / Directions).Forward() * ring, 1f, out var at) || Math.Abs(at.Y - home.Y) > ExitRise || SkyCheck.Covered(at)) continue;
                var metres = Maths.FlatDistance(at, home);
                // A walk is never shorter than the straight line, so a point that is already too
                // far needs no path search.
                if (metres >= least) continue;
                // Up to 7 m with a clear line the straight distance counts. Otherwise the walked
                // path does, up to 10 m; a longer or missing one becomes MaxValue and can't win.
                if (metres > StraightExit || Physics.Line(home + Vector3.UnitY * EyeOverGround, at + Vector3.UnitY * EyeOverGround, Combatant.EnvMask, out _))
                    metres = LateSpots.PathLength(home, at) is >= 0f and <= WalkedExit and var walked ? walked : float.MaxValue;
                if (metres < least) (best, least) = ((at, metres), metres);
            }

            // The next ring lies 2 m further out and sampling may shift a point by 1 m, so nothing
            // there is nearer than this. An exit at 3 m on the 2.5 m ring ends the search.
            if (least <= ring + 1f) break;
        }

        return best;
    }
}
