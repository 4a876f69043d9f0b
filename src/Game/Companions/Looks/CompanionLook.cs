/*
 * Adds to a body its PlayerBody, then the props that its kind carries; a kind without a case gets
 * none. Launcher, torch and tube look up their kit on the same object and, where there is none,
 * follow a public flag.
 */
namespace Quellor;

/// <summary>Gives a body the build, the walk and the things of one companion: on the field, on stages and in pictures.</summary>
public static class CompanionLook
{
    public static void Dress(SceneObject body, CompanionDef who)
    {
        // The last rung of the ladder is what gets mounted, so an empty ladder throws here.
        body.Add<PlayerBody>(made => (made.model, made.figure, made.mounted) = ($"Body_Companion_{who.displayName}", Build(who.kind), (who.ladder[^1], who.mounted)));
        switch (who.kind)
        {
            case CompanionKind.Shield:
                body.Add<FrontShield>();
                break;
            case CompanionKind.Grenadier:
                body.Add<ShoulderedLauncher>();
                break;
            case CompanionKind.Engineer:
                body.Add<RepairTool>();
                break;
            case CompanionKind.Harrier:
                body.Add<AirTube>();
                body.Add<MedkitToss>();
                break;
        }
    }

    /// <summary>
    /// Adding one keeps a kind of value 0 apart from the 0 that SupportTeamLook passes. FrontShield
    /// sets the style anew in each pose.
    /// </summary>
    private static ArmedBody.Figure Build(CompanionKind who) => new(GunHold.AtCheek, 1ul + (byte)who, who switch
    {
        CompanionKind.Shield => 1.03f,
        CompanionKind.Marksman => 0.98f,
        CompanionKind.Grenadier => 1.07f,
        CompanionKind.Engineer => 0.99f,
        CompanionKind.Harrier => 0.95f,
        _ => 1f,
    }, Style: who == CompanionKind.Shield ? LocomotionStyle.Shield : LocomotionStyle.Rifle, Manner: CompanionManners.Of(who));
}
