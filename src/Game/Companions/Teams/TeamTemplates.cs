/*
 * Defines a template for each pair in Makes when the code has loaded, and Of finds one again by
 * its name. NameOf makes that name on both sides, so Register has to run before Of is asked. Build
 * gives a new soldier the shared components, then those of his job.
 */
namespace Quellor;

/// <summary>The templates that soldiers of a team are spawned from: one for each that looks or works differently.</summary>
public static class TeamTemplates
{
    /// <summary>
    /// A new kind or role needs its pair here, or nothing is defined under the name that Of looks
    /// for.
    /// </summary>
    private static readonly (TeamKind Kind, SupportRole Job)[] Makes = [(TeamKind.Rifle, default), (TeamKind.Shield, default), (TeamKind.Support, SupportRole.Assault), (TeamKind.Support, SupportRole.Medic), (TeamKind.Support, SupportRole.AntiAir)];

    /// <param name="slot">His number in the team.</param>
    public static Template Of(TeamKind kind, int slot) => Templates.Find(NameOf(kind, kind == TeamKind.Support ? SupportTeamRules.RoleOfSlot(slot) : default))!;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // Each turn of the loop has its own kind and job, so a stored lambda keeps the pair it was
        // defined with.
        foreach (var (kind, job) in Makes) Templates.Define(NameOf(kind, job), soldier => Build(soldier, kind, job));
    }

    private static void Build(SceneObject soldier, TeamKind kind, SupportRole job)
    {
        soldier.Layer = GameLayers.Ally;
        soldier.Add<NetworkObject>();
        soldier.Add<NetworkTransform>();
        soldier.Add<Health>(static health => health.team = Team.Players);
        soldier.Add<NetHealth>();
        soldier.Add<Combatant>(static body => body.isHired = true);
        soldier.Add<NavigationAgent>();
        SupportTeamLook.Dress(soldier, kind, job);
        soldier.Add<CompanionBody>();
        soldier.Add<CompanionAI>(mind => mind.Def = TeamDefs.Of(kind));
        soldier.Add<TeamSoldier>(one => (one.kind, one.job) = (kind, job));
        if (job == SupportRole.Medic) soldier.Add<TeamMedic>();
        if (job == SupportRole.AntiAir) soldier.Add<AirLauncher>(static launcher => (launcher.every, launcher.stays) = (SupportTeamRules.RocketInterval, SupportTeamRules.LauncherHold));
    }

    /// <summary>
    /// The job counts only for Support: a medic gives "Team Support Medic", a rifleman "Team Rifle"
    /// whatever job is passed.
    /// </summary>
    private static string NameOf(TeamKind kind, SupportRole job) => kind == TeamKind.Support ? $"Team {kind} {job}" : $"Team {kind}";
}
