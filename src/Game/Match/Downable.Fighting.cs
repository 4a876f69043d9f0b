namespace Quellor;

// Companions help up whoever fights. A player who leaves it all to them gets up a few times; then he has to fire, as he can where he lies.
public sealed partial class Downable
{
    private const int HelpedForNothing = 2;

    /// <summary>Host: how often companions have helped him up since he last fought.</summary>
    private int _helped;

    /// <summary>Host: companions come for this body.</summary>
    public bool IsWorthHelp => _helped < HelpedForNothing;

    private void FollowFight()
    {
        if (Object.Get<PlayerCombat>() is null) return;
        Ballistics.ServerShotResolved.Listen(this, OnShot);
        GameEvents.Damaged.Listen(this, OnHit);
    }

    private void CountHelp()
    {
        if (Object.Get<PlayerCombat>() is not null && LastReviver.Live()?.Object.Get<CompanionAI>() is not null) _helped++;
        // Whoever gets others up does his part, too.
        if (LastReviverWasPlayer.Live()?.Object.Get<Downable>() is { } helper) helper._helped = 0;
    }

    private void OnShot(SceneObject? shooter, Team team, bool struck)
    {
        if (shooter == Object) _helped = 0;
    }

    /// <summary>Blades, grenades and whatever else he has set on them.</summary>
    private void OnHit(Health struck, DamageInfo hit)
    {
        if (_helped > 0 && hit.attackerTeam == Team.Players && struck.team == Team.Enemies && hit.attacker.Live()?.GetInParents<Downable>() == this) _helped = 0;
    }
}
