/*
 * Starts the final wave at once, steps until the extraction has begun, and shows the landing zone
 * from afar, from close by and from within.
 */
namespace Quellor.Content;

/// <summary>How a player is led to the landing zone at the end of the climb.</summary>
public sealed class WayOut : Shot
{
    public override string Name => "way-out";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Run(1f);
        var player = PlayerCombat.Local!;
        // Held before the wave starts, so that he lives through the wait.
        player.health!.Invulnerable.Hold(player.Object);
        var director = WaveDirector.I!;
        director.StartWave(ClimbTuning.FinalWave);
        while (director.Extraction == ExtractPhase.None) Run(0.1f);
        var motor = player.motor!;
        // Read only after the phase has left None, as all that follows is placed from it.
        var zone = director.ExtractionZone;
        motor.SetLook(Look.YawOf(zone - player.Transform.Position), 0f);
        Run(6f);
        yield return "called";
        // About 9 units from the middle; the yaw is reckoned from this place, not from where he
        // stood.
        var near = zone + new Vector3(4f, 0.1f, -8f);
        motor.Teleport(near, Look.YawOf(zone - near));
        Run(1f);
        yield return "near";
        motor.Teleport(zone, 180f);
        Run(2f);
        yield return "hold";
    }
}
