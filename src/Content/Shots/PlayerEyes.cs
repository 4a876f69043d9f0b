namespace Quellor.Content;

/// <summary>The port through a player's own eyes, as a match begins.</summary>
public sealed class PlayerEyes : Shot
{
    public override string Name => "player";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return "start";
        var motor = PlayerCombat.Local!.motor!;
        motor.SetLook(motor.Yaw + 60f, 8f);
        InputDevices.Feed("key/w", 1f);
        Run(0.6f);
        yield return "walking";
        InputDevices.ReleaseAll();
    }
}
