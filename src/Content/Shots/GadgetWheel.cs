/*
 * Holds the pad's shoulder button in a match and points the right stick at three gadgets in turn,
 * with a picture of each, then lets the stick go for a last one.
 */
namespace Quellor.Content;

/// <summary>The pad's wheel of gadgets over a fight: nothing chosen yet, something that is there, and something that isn't.</summary>
public sealed class GadgetWheel : Shot
{
    public override string Name => "wheel";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Profile.AddXP(Profile.XpForRank(20));
        Scenes.LoadNow("Redline");
        Run(1f);
        var pad = Gamepad.Connect("Pad");
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddClaymores(2);
        foreach (var (name, slot) in new[] { ("frag", GadgetSlot.Frag), ("claymore", GadgetSlot.Claymore), ("rocket", GadgetSlot.Rocket) })
        {
            // The stick wants a direction, the rules give degrees: 90 becomes (0, 1).
            var (sin, cos) = MathF.SinCos(GadgetWheelRules.SlotAngle((int)slot) * Maths.DegreesToRadians);
            // Not released anywhere in Play, so the wheel is still open for "nothing".
            pad.Feed("leftShoulder", 1f);
            pad.Feed("rightStick", new Vector2(cos, sin));
            Run(0.3f);
            yield return name;
        }

        pad.Feed("rightStick", Vector2.Zero);
        Run(0.5f);
        yield return "nothing";
    }
}
