using System.Globalization;

namespace Quellor.Content;

/// <summary>
/// Watches companions through a match as a critical player would: who shoots past a friend, stands before the leader's gun or in a doorway, runs
/// on the spot, or lets somebody lie.
/// </summary>
public sealed class SquadWatch
{
    private const float Line = 0.5f, Patience = 4f, Step = 0.4f, SameBurst = 0.3f;

    /// <summary>Somebody this near, who goes that way, would have to push past.</summary>
    private const float InTheWay = 1.5f, ThatWay = 0.7f, Walks = 0.5f, Stands = 0.3f;

    private readonly Dictionary<CompanionAI, (Vector3 Place, float Since, float LastShot, bool Walks)> _seen = [];

    /// <summary>Each match begins with nobody listening.</summary>
    private void Listen()
    {
        CompanionAI.Fired.ListenAlways(OnFired);
        PlayerCombat.GunshotHeard.ListenAlways(OnLeaderFired);
        Downable.AnyDowned.ListenAlways(OnDowned);
        Downable.AnyRevived.ListenAlways(OnRevived);
        Downable.AnyBledOut.ListenAlways(OnBledOut);
    }

    /// <summary>One line each: who did what he shouldn't, and where.</summary>
    public List<string> Findings { get; } = [];

    public int Shots { get; private set; }

    public int Bursts { get; private set; }

    public int LeaderShots { get; private set; }

    /// <summary>Shots of the leader with a companion before his gun.</summary>
    public int LeaderBlocked { get; private set; }

    public int Downs { get; private set; }

    public int Revived { get; private set; }

    public int BledOut { get; private set; }

    /// <summary>Seconds with somebody to shoot at, and how many of them behind something.</summary>
    public int Fighting { get; private set; }

    public int Covered { get; private set; }

    /// <summary>Seconds in which a companion stood in a doorway through which somebody else wanted to go.</summary>
    public int DoorsBlocked { get; private set; }

    /// <summary>Once a second.</summary>
    public void Look()
    {
        Listen();
        foreach (var one in CompanionAI.All)
        {
            var place = one.Transform.Position;
            if (BlocksDoor(one)) DoorsBlocked++;
            if (one.Health.IsAlive && one.Target is not null)
            {
                Fighting++;
                if (one.IsInCover) Covered++;
            }

            var known = _seen.TryGetValue(one, out var last);
            if (!known || Vector3.Distance(place, last.Place) > Step || !one.Health.IsAlive || one.IsReviving || one.Target is not null || one.IsUnderway != last.Walks)
            {
                _seen[one] = (place, Clock.Time, last.LastShot, one.IsUnderway);
                continue;
            }

            if (Clock.Time - last.Since < Patience) continue;
            if (one.IsUnderway) Find(one, "ran on the spot");
            else if (CompanionAI.IsDoorway(place) && one.StandingOrder == CompanionCommand.Follow) Find(one, "stood in a doorway");
            _seen[one] = (place, Clock.Time, last.LastShot, one.IsUnderway);
        }
    }

    /// <summary>Whoever helps somebody up can't make room.</summary>
    private static bool BlocksDoor(CompanionAI one)
    {
        var place = one.Transform.Position;
        if (!one.Health.IsAlive || one.IsReviving || one.Walk.Velocity.Length() > Stands || !CompanionAI.IsDoorway(place)) return false;
        foreach (var other in CompanionAI.All)
            if (other != one && other.Health.IsAlive && other.IsUnderway && GoesPast(other.Transform.Position, other.Walk.Ahead)) return true;
        foreach (var player in GameSession.I!.players)
            if (player.health.Live() is { IsAlive: true } && player.motor!.Velocity.Flat() is var way && way.Length() > Walks && GoesPast(player.Transform.Position, way.Direction())) return true;
        return false;

        bool GoesPast(Vector3 from, Vector3 way) => Vector3.Distance(from, place) < InTheWay && Vector3.Dot((place - from).Flat().Direction(), way) > ThatWay;
    }

    private void OnFired(CompanionAI one)
    {
        Shots++;
        _seen.TryGetValue(one, out var last);
        if (Clock.Time - last.LastShot > SameBurst) Bursts++;
        _seen[one] = last with { LastShot = Clock.Time };
        if (InWay(one.Combatant, one.Eye, one.FiredAt)) Find(one, "fired past a friend");
    }

    private void OnLeaderFired(PlayerCombat leader)
    {
        LeaderShots++;
        var eye = leader.rig!.AimOrigin;
        if (InWay(leader.Object.Get<Combatant>()!, eye, eye + leader.rig.AimForward * 15f)) LeaderBlocked++;
    }

    private static bool InWay(Combatant shooter, Vector3 from, Vector3 to)
    {
        var (way, length) = ((to - from).Direction(), Vector3.Distance(from, to));
        foreach (var friend in Combatant.PlayerSide)
        {
            if (friend == shooter || !friend.IsActive) continue;
            var along = Vector3.Dot(friend.ChestPoint - from, way);
            if (along > 0f && along < length && Vector3.Distance(friend.ChestPoint, from + way * along) < Line) return true;
        }

        return false;
    }

    private void OnDowned(Downable body) => Downs++;

    private void OnRevived(Downable body) => Revived++;

    private void OnBledOut(Downable body) => BledOut++;

    private void Find(CompanionAI one, string what) => Findings.Add(string.Create(CultureInfo.InvariantCulture,
        $"{one.Def.displayName} {what} at ({one.Transform.Position.X:0.0}, {one.Transform.Position.Y:0.0}, {one.Transform.Position.Z:0.0}) in wave {WaveDirector.I!.CurrentWave}, while {one.Goal}"));
}
