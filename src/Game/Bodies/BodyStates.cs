/*
 * Turns the names of animation states into integer hashes, once, when the class is initialized, so
 * that other code can name a state by number instead of by text. The fields hold no state of a
 * body and nothing here plays a movement. They are grouped by use: the body at large, the ends of
 * bosses, the upper body, and blows. The four sides of the hits and flinches are the same as those
 * of AnimHookup.Flinch, which PickFlinch chooses from the way of the shot.
 */
namespace Quellor;

/// <summary>States of the human animation controller, as <see cref="Animator.Hash"/>.</summary>
public static class BodyStates
{
    /// <summary>
    /// Each text has to match a state's name in the controller; the compiler checks the field's
    /// name but not the text, so a renamed state needs its text changed here too. Being readonly
    /// and not const, these can't serve as case labels. Some have their length in AnimHookup, which
    /// has to keep up with the movement: 3 s after kneeling down begins, LoopTime takes off 0.5 s
    /// for ReviveEnter and wraps the other 2.5 s at 2 s, which is 0.5 s into a round of ReviveLoop.
    /// </summary>
    public static readonly int
        Stand = Animator.Hash("Stand"), Crouch = Animator.Hash("Crouch"), Prone = Animator.Hash("Prone"),
        TurnL = Animator.Hash("TurnL"), TurnR = Animator.Hash("TurnR"), CrouchTurnL = Animator.Hash("CrouchTurnL"), CrouchTurnR = Animator.Hash("CrouchTurnR"),
        StandToCrouch = Animator.Hash("StandToCrouch"), CrouchToStand = Animator.Hash("CrouchToStand"),
        JumpUp = Animator.Hash("JumpUp"), JumpLoop = Animator.Hash("JumpLoop"), JumpDown = Animator.Hash("JumpDown"),
        KneelDown = Animator.Hash("KneelDown"), KneelUp = Animator.Hash("KneelUp"), GetUp = Animator.Hash("GetUp"), StaggerHeavy = Animator.Hash("StaggerHeavy"),
        ReadyCheck = Animator.Hash("ReadyCheck"),
        ReviveEnter = Animator.Hash("ReviveEnter"), ReviveLoop = Animator.Hash("ReviveLoop"), HelpUp = Animator.Hash("HelpUp"),
        DownedLoop = Animator.Hash("DownedLoop"), DownedAim = Animator.Hash("DownedAim"), DownedFall = Animator.Hash("DownedFall"), DownedGetUp = Animator.Hash("DownedGetUp"), DownedStandUp = Animator.Hash("DownedStandUp"),
        RepairEnter = Animator.Hash("RepairEnter"), RepairLoop = Animator.Hash("RepairLoop"), RepairExit = Animator.Hash("RepairExit");

    /// <summary>How bosses end.</summary>
    public static readonly int
        BossSalute = Animator.Hash("BossSalute"), BossSpin = Animator.Hash("BossSpin"), BossDrivenBack = Animator.Hash("BossDrivenBack"),
        BossCrumbles = Animator.Hash("BossCrumbles"), BossLeans = Animator.Hash("BossLeans"), BossChokes = Animator.Hash("BossChokes"),
        BossRunsDown = Animator.Hash("BossRunsDown"), BossCalls = Animator.Hash("BossCalls"), BossOverturns = Animator.Hash("BossOverturns"), BossLastOrder = Animator.Hash("BossLastOrder");

    /// <summary>Of the upper body.</summary>
    public static readonly int Toss = Animator.Hash("Toss"), Reload = Animator.Hash("Reload"), ProneReload = Animator.Hash("ProneReload");

    /// <summary>Of the upper body with a shield or a launcher.</summary>
    public static readonly int
        ShieldRaise = Animator.Hash("ShieldRaise"), ShieldBrace = Animator.Hash("ShieldBrace"), ShieldLower = Animator.Hash("ShieldLower"),
        LauncherIdle = Animator.Hash("LauncherIdle"), LauncherAim = Animator.Hash("LauncherAim"), LauncherFire = Animator.Hash("LauncherFire"),
        SwapToSMG = Animator.Hash("SwapToSMG"), SwapToLauncher = Animator.Hash("SwapToLauncher");

    /// <summary>Blows, which end by themselves.</summary>
    public static readonly int
        HitFront = Animator.Hash("HitFront"), HitBack = Animator.Hash("HitBack"), HitLeft = Animator.Hash("HitLeft"), HitRight = Animator.Hash("HitRight"),
        HitRifle = Animator.Hash("HitRifle"), HitCrouch = Animator.Hash("HitCrouch"), HitWalk = Animator.Hash("HitWalk"),
        FlinchFront = Animator.Hash("FlinchFront"), FlinchBack = Animator.Hash("FlinchBack"), FlinchLeft = Animator.Hash("FlinchLeft"), FlinchRight = Animator.Hash("FlinchRight"),
        ShieldBlock = Animator.Hash("ShieldBlock");
}
