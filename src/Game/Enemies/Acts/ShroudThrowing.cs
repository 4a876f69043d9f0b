namespace Quellor;

/// <summary>Lays smoke before whoever his squad storms, and drives people out of cover with flashes. He shares the arm, and the turn, of all who throw.</summary>
public sealed class ShroudThrowing : GrenadeThrowing
{
    /// <summary>Metres to the target, over the ground.</summary>
    private const float SmokeMinRange = 13f, SmokeMaxRange = 32f, FlashMinRange = 5f, FlashMaxRange = 14f;

    /// <summary>How far before the target the smoke stands: a share of the way, within limits.</summary>
    private const float ShareFromTarget = 0.4f, LeastFromTarget = 5f, MostFromTarget = 10f;

    private const float SmokeApart = 5f, FlashApart = 5f, FlashScatter = 0.8f;
    private const float Hidden = 1.5f, RemembersFor = 6f;

    protected override float ChecksEvery => 0.4f;

    protected override float TriesAgainAfter => 1.5f;

    protected override Plan? Choose(Combatant target, float flat)
    {
        // A sentry neither hides nor looks away.
        if (target.isStructure) return base.Choose(target, flat);
        var at = target.Transform.Position;
        if (Smokes > 0 && Enemy.SeesTarget && flat is >= SmokeMinRange and <= SmokeMaxRange)
        {
            var point = at - (at - Transform.Position).Flat().Direction() * Math.Clamp(ShareFromTarget * flat, LeastFromTarget, MostFromTarget);
            if (Navigation.Sample(point, 2.5f, out var onGround)) point = onGround;
            if (!SmokeScreen.Near(point, SmokeApart)) return new Plan(Load.Smoke, point);
            // Others see to the smoke.
            Smokes = 0;
            return null;
        }

        if (Stuns < 1 || flat is < FlashMinRange or > FlashMaxRange || !(CoverPoint.AnyNear(at) || HiddenFor > Hidden)) return null;
        if (!Enemy.SeesTarget)
        {
            // Whoever has been heard since may be far from where he was seen.
            if (!Enemy.KnowsPlaceSince(RemembersFor) || (HiddenFor <= 0f && Enemy.RecentlySeen(RemembersFor) is null)) return null;
            at = Enemy.LastSeenPlace;
        }

        var aim = OnGround(at, Enemy.Suppression + FlashScatter);
        return AnotherNear(aim, FlashApart) ? null : new Plan(Load.Stun, aim);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<ShroudThrowing>(EnemyRole.Shroud);
}
