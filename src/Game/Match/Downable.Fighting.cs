namespace Quellor;

// Companions help up whoever fights. A player who leaves it all to them gets up a few times; then he has to fire, as he can where he lies.
public sealed partial class Downable
{
    private const int HelpedForNothing = 2;

    /// <summary>How often companions have helped him up since he last fought.</summary>
    private readonly Replicated<byte> _helped = new();

    /// <summary>Companions come for this body.</summary>
    public bool IsWorthHelp => _helped.Value < HelpedForNothing;

    private void FollowFight()
    {
        if (Object.Get<PlayerCombat>() is null) return;
        Ballistics.ServerShotResolved.Listen(this, OnShot);
        GameEvents.Damaged.Listen(this, OnHit);
    }

    private void CountHelp()
    {
        if (Object.Get<PlayerCombat>() is not null && LastReviver.Live()?.Object.Get<CompanionAI>() is not null) _helped.Value++;
        // Whoever gets others up does his part, too.
        if (LastReviverWasPlayer.Live()?.Object.Get<Downable>() is { } helper) helper._helped.Value = 0;
    }

    private void OnShot(SceneObject? shooter, Team team, bool struck)
    {
        if (shooter == Object) _helped.Value = 0;
    }

    /// <summary>Blades, grenades and whatever else he has set on them.</summary>
    private void OnHit(Health struck, DamageInfo hit)
    {
        if (_helped.Value > 0 && hit.attackerTeam == Team.Players && struck.team == Team.Enemies && hit.attacker.Live()?.GetInParents<Downable>() == this) _helped.Value = 0;
    }
}
