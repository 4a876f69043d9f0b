/*
 * Registers the human controller, its clips and a LocomotionConfig as assets, each by a function
 * that delivers it. Measure fills the config from the controller and clips in ClipBook, so speeds
 * and lengths follow the clips when these change. ProneEye adds the place of the eyes in the lying
 * pose.
 */
namespace Quellor.Content;

/// <summary>Tells the game what the clips of humans can do, in numbers taken from the clips.</summary>
internal static class HumanMovement
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Assets.Define("Human", () => ClipBook.Controller);
        Assets.Define("LocomotionConfig", Measure);
        // The game finds each clip under its movement's name, so renaming a movement also renames
        // its asset.
        foreach (var movement in ClipBook.All) Assets.Define(movement.Name, () => movement.Clip);
    }

    private static LocomotionConfig Measure()
    {
        float Length(string clip) => ClipBook.Find(clip).Length;
        var stand = GaitMeter.Measure(ClipBook.Controller, "Stand", WalkingClips.Sprint.Speed, 0.25f);
        var crouch = GaitMeter.Measure(ClipBook.Controller, "Crouch", WalkingClips.Crouch.Speed, 0.13f);
        // Heavy and shield are measured on the same Stand state, as they are styles within it and
        // not states of their own.
        var heavy = GaitMeter.Measure(ClipBook.Controller, "Stand", WalkingClips.Heavy.Speed, 0.15f, LocomotionStyle.Heavy);
        var shield = GaitMeter.Measure(ClipBook.Controller, "Stand", WalkingClips.ShieldTrot.Speed, 0.2f, LocomotionStyle.Shield);
        // The measured curves are keyed by ground speed, so the Time of a last key is the highest
        // speed that was reached, not a moment.
        return new LocomotionConfig
        {
            Controller = ClipBook.Controller,
            WalkSpeed = WalkingClips.Walk.Speed, ProneCrawlSpeed = LyingClips.CrawlSpeed,
            StandInput = stand, CrouchInput = crouch, HeavyInput = heavy, ShieldInput = shield,
            StandMaxGround = stand.Keys[^1].Time, CrouchMaxGround = crouch.Keys[^1].Time, RunMaxGround = WalkingClips.Run.Speed,
            TurnLength = Length("turn right"), CrouchTurnLength = Length("crouch turn right"),
            ReloadLength = Length("reload"), ProneReloadLength = Length("prone reload"), GetUpLength = Length("get up"),
            ProneEyeZ = ProneEye(),
            HasJump = true, HasHeavy = true, HasShield = true, HasCrouchTransitions = true, HasKneel = true, HasGetUp = true, HasHit = true, HasFlinch = true,
            HasShieldBlock = true, HasStagger = true, HasRevivePair = true, HasRepairClips = true,
            CineDeaths = [ClipBook.Find("death from back"), ClipBook.Find("death from right"), ClipBook.Find("death backward"), ClipBook.Find("death pitching")],
        };
    }

    private static float ProneEye()
    {
        var pose = new Pose(HumanLayout.Human);
        ClipBook.Find("prone idle").Show(0f, pose);
        // Place fills these with the place and turn of each bone, so both need room for the whole
        // layout.
        Span<Vector3> at = stackalloc Vector3[pose.Layout.Count];
        Span<Quaternion> turn = stackalloc Quaternion[pose.Layout.Count];
        pose.Place(at, turn);
        var head = pose.Layout.Index(HumanBone.Head);
        // The eyes lie 0.105 m up and 0.09 m ahead in the head's own axes, so the offset is turned
        // with the head. Only the distance ahead is kept.
        return (at[head] + Vector3.Transform(new Vector3(0f, 0.105f, 0.09f), turn[head])).Z;
    }
}
