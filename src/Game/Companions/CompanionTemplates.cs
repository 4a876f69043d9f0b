/*
 * Defines one template per entry of CompanionDefs.All at the CodeLoaded phase and hands it out
 * again by kind. Register and Of both take their key from NameOf, so Of finds a kind only after
 * Register has run and only if the kind has a definition.
 */
namespace Quellor;

/// <summary>The templates that companions are spawned from, one a kind.</summary>
public static class CompanionTemplates
{
    public static Template Of(CompanionKind kind) => Templates.Find(NameOf(kind))!;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var def in CompanionDefs.All) Templates.Define(NameOf(def.kind), companion => Build(companion, def));
    }

    private static void Build(SceneObject companion, CompanionDef def)
    {
        companion.Layer = GameLayers.Ally;
        companion.Add<NetworkObject>();
        companion.Add<NetworkTransform>();
        companion.Add<Health>(health => (health.team, health.canBeDowned) = (Team.Players, true));
        companion.Add<NetHealth>();
        companion.Add<Combatant>();
        companion.Add<Downable>();
        companion.Add<ReviveInteractable>();
        companion.Add<NavigationAgent>();
        CompanionLook.Dress(companion, def);
        companion.Add<CompanionBody>();
        companion.Add<CompanionAI>(mind => mind.Def = def);
        companion.Add<CompanionVoice>();
        // Everything above is added for each kind. The definition alone decides on these four
        // parts, so a kind without the flag, or with zero medkits a wave, carries no such
        // component.
        if (def.launcher) companion.Add<CompanionLauncher>();
        if (def.repairsSentries) companion.Add<CompanionTools>();
        if (def.antiAir) companion.Add<AirLauncher>();
        if (def.medkitsPerWave > 0) companion.Add<CompanionMedkits>();
    }

    private static string NameOf(CompanionKind kind) => $"Companion {kind}";
}
