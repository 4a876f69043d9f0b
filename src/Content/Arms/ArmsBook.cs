namespace Quellor.Content;

/// <summary>Collects the arms, their clips and what they hold.</summary>
internal static class ArmsBook
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Assets.Define("FPArmsConfig", () => new FPArmsConfig
    {
        armsTemplate = Templates.Find("FPArms"),
        clips = [.. RifleArms.All().Concat(PistolArms.All()).Concat(HandyArms.For("rifle")).Concat(HandyArms.For("pistol")).Concat(ShieldArms.All()).Concat(RewardArms.All()).Select(clip => clip.Build())],
        mapGuns =
        [
            new("pump", ("fire", "fire_pump"), ("reload", "reload_shells")),
            new("shells", ("reload", "reload_shells")),
            new("bolt", ("fire", "fire_bolt")),
            new("top", ("reload", "reload_top")),
            new("revolver", ("reload", "reload_revolver")),
            new("rocket", ("reload", "reload_rocket")),
            new("crossbow", ("reload", "reload_crossbow")),
            new("drum", ("reload", "reload_drum")),
        ],
        rightGrip = ArmsLayout.Taken(HandHolds.RightGrip, right: true), rightFist = ArmsLayout.Taken(HandHolds.Fist, right: true), rightOpen = ArmsLayout.Taken(ArmsLayout.Opened, right: true),
        leftCup = ArmsLayout.Taken(HandHolds.LeftCup, right: false), leftWrap = ArmsLayout.Taken(HandHolds.LeftWrap, right: false), leftFist = ArmsLayout.Taken(HandHolds.Fist.Mirrored, right: false),
        leftGrip = ArmsLayout.Taken(HandHolds.RightGrip.Mirrored, right: false), akimboLPos = new Vector3(-0.330f, 0f, -0.020f), akimboLRot = Look.Euler(0f, 7f, 6f),
        leftPalm = ArmsLayout.Taken(HandHolds.LeftCup, right: false), leftOpen = ArmsLayout.Taken(ArmsLayout.Opened.Mirrored, right: false),
        heldGrenade = Templates.Find("FragGrenade"), heldClaymore = Templates.Find("Claymore"), heldDetonator = Templates.Find("C4Remote"),
        heldRound = Templates.Find("LauncherShell"), heldShell = Templates.Find("ShotShell"), heldKnife = Templates.Find("FieldKnife"),
        heldCharge = Templates.Find("C4Charge"), chargePos = new Vector3(0.037f, 0f, 0.045f), chargeRot = Look.Along(Vector3.UnitY, -Vector3.UnitZ),
        claymorePos = new Vector3(-0.080f, -0.045f, 0.012f), roundPos = new Vector3(0.004f, 0.030f, 0.034f), knifePos = new Vector3(0f, 0f, 0.004f),
        shieldTemplate = Templates.Find(RiotShield.Name), shieldPos = -RiotShield.Grip,
    });
}
