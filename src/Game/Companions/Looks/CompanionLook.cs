namespace Quellor;

/// <summary>Gives a body the build, the walk and the things of one companion: on the field, on stages and in pictures.</summary>
public static class CompanionLook
{
    public static void Dress(SceneObject body, CompanionDef who)
    {
        body.Add<PlayerBody>(made => (made.model, made.figure) = ($"Body_Companion_{who.displayName}", Build(who.kind)));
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

    private static ArmedBody.Figure Build(CompanionKind who) => who switch
    {
        //                                                seed  size   weight
        CompanionKind.Shield    => new(GunHold.AtCheek, 2, 1.03f, 0.5f, LocomotionStyle.Shield),
        CompanionKind.Marksman  => new(GunHold.AtCheek, 3, 0.98f),
        CompanionKind.Grenadier => new(GunHold.AtCheek, 4, 1.07f, 0.85f),
        CompanionKind.Engineer  => new(GunHold.AtCheek, 5, 0.99f, 0.35f),
        CompanionKind.Harrier   => new(GunHold.AtCheek, 6, 0.95f),
        _                       => new(GunHold.AtCheek, 1),
    };
}
