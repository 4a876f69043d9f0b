/*
 * Builds the animation graph of a human body from clips that it gets by name through a function.
 * Build declares the parameters and three layers, which WholeBody, UpperBody and Blows then fill
 * with states. States lead to each other by name, either when a clip has run its course or when a
 * condition on the parameters holds. Some states have no way out in the graph and last until
 * something outside it starts another one.
 */
namespace Quellor.Content;

/// <summary>
/// Everything a human body can do, by the names of states and parameters that the game uses. Layers: the whole body, the upper
/// body, blows.
/// </summary>
internal static class HumanController
{
    /// <summary>
    /// These names must match the parameters declared in Build, as the conditions read them by
    /// hash.
    /// </summary>
    private static readonly int Crouching = Animator.Hash("Crouch"), Lying = Animator.Hash("Prone"), Sideways = Animator.Hash("VelX"), Forward = Animator.Hash("VelZ");

    public static AnimationController Build(Func<string, Clip> clip)
    {
        var human = new AnimationController("Human")
            .Parameter("VelX").Parameter("VelZ").Parameter("Aim").Parameter("Crouch").Parameter("Rate", 1f).Parameter("Mirror").Parameter("Phase")
            .Parameter("Prone").Parameter("ProneFire").Parameter("Style").Parameter("GetUpRate", 1f);
        WholeBody(human.Layer("Base"), clip);
        // The weights rise from the spine to the shoulders: the arms follow this layer fully,
        // while the trunk keeps most of what the legs' layer does with it.
        UpperBody(human.Layer("Upper", new BoneMask(("Spine", 0.25f), ("Neck", 0.5f), ("LeftShoulder", 1f), ("RightShoulder", 1f))), clip);
        // This layer adds to the pose beneath it instead of replacing it, so a blow shows during
        // walking, aiming or reloading alike.
        Blows(human.Layer("Hits", new BoneMask(("Spine", 1f)), adds: true), clip);
        return human;
    }

    private static void WholeBody(AnimationLayer layer, Func<string, Clip> clip)
    {
        // A ring holds one gait in its directions, with its speed as the radius. Straight back is
        // entered as -180 instead of 180, as in the ring of Prone, which runs upwards from -180 to
        // 90.
        Ring Ways(string gait, float speed) => new(speed, [.. WalkingClips.Ways.Select(way => (way.Way == 180f ? -180f : way.Way, (Motion)clip($"{gait} {way.Name}")))]);
        RingBlend Go(Motion standing, params Ring[] rings) => new("VelX", "VelZ", standing, rings);
        var standing = new LineBlend("Aim", (0f, clip("idle")), (1f, clip("idle aiming")));
        // Standing is the centre and each faster gait a wider ring, so VelX and VelZ choose
        // direction and gait together. An input between the speeds of walk and jog falls between
        // those two rings.
        var rifle = Go(standing, Ways("stroll", WalkingClips.Stroll.Speed), Ways("walk", WalkingClips.Walk.Speed), Ways("jog", WalkingClips.Jog.Speed), Ways("run", WalkingClips.Run.Speed), Ways("sprint", WalkingClips.Sprint.Speed));
        // Heavy shares the standing pose of the rifle, but its widest ring is the walk: there are
        // no clips for a faster heavy gait.
        var heavy = Go(standing, Ways("stroll heavy", WalkingClips.HeavySlow.Speed), Ways("walk heavy", WalkingClips.Heavy.Speed));
        var shield = Go(clip("idle shield"), Ways("stroll shield", WalkingClips.ShieldSlow.Speed), Ways("walk shield", WalkingClips.Shield.Speed), Ways("trot shield", WalkingClips.ShieldTrot.Speed));
        // Whole numbers pick one style alone: 0 rifle, 1 heavy, 2 shield. Values between them mix
        // two neighbours.
        var styles = new LineBlend("Style", (0f, rifle), (1f, heavy), (2f, shield));
        AnimationState Cycle(string state, Motion motion) => layer.State(state, motion).Follow(rate: "Rate", mirror: "Mirror", shift: "Phase");
        // The last number is a share of the clip, not seconds: "crouch to prone" lasts 0.55 s, so
        // 0.95 leaves it after about 0.52 s.
        AnimationState Once(string state, string name, string next, float fade, float after) => layer.State(state, clip(name)).Then(next, fade, after);

        // There is no clip straight from standing to lying. Stand enters the one that starts in a
        // crouch, with a longer fade (0.2) than Crouch needs (0.12), because the pose is further
        // away.
        Cycle("Stand", styles).When(body => body.Is(Lying), "CrouchToProne", 0.2f).When(body => body.Is(Crouching), "Crouch", 0.25f);
        Cycle("Crouch", Go(new LineBlend("Aim", (0f, clip("crouch idle")), (1f, clip("crouch aiming"))), Ways("crouch walk", WalkingClips.Crouch.Speed)))
            .When(body => body.Is(Lying), "CrouchToProne", 0.12f).When(body => !body.Is(Crouching), "Stand", 0.25f);
        // On the belly the inputs only say in which direction.
        Cycle("Prone", Go(new LineBlend("ProneFire", (0f, clip("prone idle")), (1f, clip("prone firing"))), new Ring(1f,
            (-180f, clip("crawl backward")), (-90f, clip("crawl left")), (0f, clip("crawl forward")), (90f, clip("crawl right"))))).When(body => !body.Is(Lying), "ProneToCrouch", 0.1f);
        // Both clips between crouching and lying can turn round halfway when the parameter
        // changes. Getting up always ends in Crouch, which goes on to Stand by itself if Crouch is
        // not set.
        Once("CrouchToProne", "crouch to prone", "Prone", 0.08f, 0.95f).When(body => !body.Is(Lying), "ProneToCrouch", 0.2f);
        Once("ProneToCrouch", "prone to crouch", "Crouch", 0.12f, 0.9f).When(body => body.Is(Lying), "CrouchToProne", 0.2f);

        Once("TurnL", "turn left", "Stand", 0.2f, 0.9f).Follow(rate: "Rate");
        Once("TurnR", "turn right", "Stand", 0.2f, 0.9f).Follow(rate: "Rate");
        Once("CrouchTurnL", "crouch turn left", "Crouch", 0.2f, 0.9f).Follow(rate: "Rate");
        Once("CrouchTurnR", "crouch turn right", "Crouch", 0.2f, 0.9f).Follow(rate: "Rate");
        // This clip and the next are made for standing still, so movement cuts them short and
        // hands over to the walking rings.
        Once("StandToCrouch", "stand to crouch", "Crouch", 0.12f, 0.85f).When(Moving, "Crouch", 0.2f);
        Once("CrouchToStand", "crouch to stand", "Stand", 0.12f, 0.85f).When(Moving, "Stand", 0.2f);
        Once("JumpUp", "jump up", "JumpLoop", 0.12f, 0.85f);
        // Nothing in the graph ends the loop, since its length depends on the jump; JumpDown has
        // to be started from outside.
        layer.State("JumpLoop", clip("jump loop"));
        Once("JumpDown", "jump down", "Stand", 0.2f, 0.7f).When(Moving, "Stand", 0.25f);
        layer.State("KneelDown", clip("kneel down"));
        // These states have neither a successor nor a condition, so each stays in force until
        // another state is started.
        foreach (var (state, name) in (ReadOnlySpan<(string, string)>)
        [
            ("BossSalute", "boss last salute"), ("BossSpin", "boss spin"), ("BossDrivenBack", "boss driven back"), ("BossCrumbles", "boss crumbles"), ("BossLeans", "boss leans"),
            ("BossChokes", "boss chokes"), ("BossRunsDown", "boss runs down"), ("BossCalls", "boss calls"), ("BossOverturns", "boss overturns"), ("BossLastOrder", "boss last order"),
        ]) layer.State(state, clip(name));
        Once("KneelUp", "kneel up", "Stand", 0.15f, 0.9f).When(Moving, "Stand", 0.3f);
        // Has a rate of its own, so that getting up can be sped up or slowed down without touching
        // the walking cycles that follow Rate.
        Once("GetUp", "get up", "Stand", 0.25f, 0.73f).Follow(rate: "GetUpRate");
        Once("StaggerHeavy", "stagger", "Stand", 0.12f, 0.9f);
        Once("ReadyCheck", "ready check", "Stand", 0.15f, 0.92f);
        // The share of 1 plays the clip to its very end before the loop takes over, as with
        // RepairEnter and DownedFall. The loop then waits to be left from outside.
        Once("ReviveEnter", "revive enter", "ReviveLoop", 0.08f, 1f);
        layer.State("ReviveLoop", clip("revive loop"));
        Once("HelpUp", "help up", "Stand", 0.15f, 0.95f);
        layer.State("DownedLoop", clip("downed loop"));
        layer.State("DownedAim", clip("downed aiming"));
        Once("DownedFall", "downed fall", "DownedAim", 0.05f, 1f);
        Once("DownedStandUp", "downed stand up", "Stand", 0.15f, 0.95f);
        Once("DownedGetUp", "downed get up", "Stand", 0.15f, 0.95f);
        Once("RepairEnter", "repair enter", "RepairLoop", 0.08f, 1f);
        layer.State("RepairLoop", clip("repair loop"));
        Once("RepairExit", "repair exit", "Stand", 0.12f, 0.95f);
    }

    private static void UpperBody(AnimationLayer layer, Func<string, Clip> clip)
    {
        // A state without a clip, to which the passing actions return so that the arms go back to
        // the whole body's layer.
        layer.State("Empty");
        layer.State("Toss", clip("toss")).Then("Empty", 0.1f);
        layer.State("Reload", clip("reload")).Then("Empty", 0.1f);
        layer.State("ProneReload", clip("prone reload")).Then("Empty", 0.1f);
        // Raising leads into a brace that holds by itself; only ShieldLower, started from outside,
        // leads back to Empty.
        layer.State("ShieldRaise", clip("shield raise")).Then("ShieldBrace", 0.05f);
        layer.State("ShieldBrace", clip("shield brace"));
        layer.State("ShieldLower", clip("shield lower")).Then("Empty", 0.1f);
        layer.State("LauncherIdle", clip("launcher idle"));
        layer.State("LauncherAim", clip("launcher aiming"));
        // The launcher's states stay among themselves: firing returns to aiming and swapping ends
        // in LauncherIdle. Another state must be started to free the arms.
        layer.State("LauncherFire", clip("launcher fire")).Then("LauncherAim", 0.1f);
        layer.State("SwapToSMG", clip("swap to small gun")).Then("Empty", 0.1f);
        layer.State("SwapToLauncher", clip("swap to launcher")).Then("LauncherIdle", 0.1f);
    }

    /// <summary>They end in an empty state by themselves: nobody fades this layer out.</summary>
    private static void Blows(AnimationLayer layer, Func<string, Clip> clip)
    {
        layer.State("Empty");
        foreach (var (state, name) in (ReadOnlySpan<(string, string)>)
        [
            ("HitFront", "hit large front"), ("HitBack", "hit large back"), ("HitLeft", "hit large left"), ("HitRight", "hit large right"),
            ("HitRifle", "hit rifle front"), ("HitCrouch", "hit crouching"), ("HitWalk", "hit rifle walking"),
            ("FlinchFront", "HR_Flinch_Front"), ("FlinchBack", "HR_Flinch_Back"), ("FlinchLeft", "HR_Flinch_Left"), ("FlinchRight", "HR_Flinch_Right"),
            ("ShieldBlock", "shield block"),
        ]) layer.State(state, clip(name)).Then("Empty", 0.05f);
    }

    /// <summary>
    /// Adds the two amounts instead of taking the length: 0.3 sideways and 0.3 forward make 0.6 and
    /// count as moving, though the length is only about 0.42.
    /// </summary>
    private static bool Moving(Animator body) => MathF.Abs(body.Get(Sideways)) + MathF.Abs(body.Get(Forward)) > 0.5f;
}
