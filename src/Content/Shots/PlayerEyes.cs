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
        motor.Teleport(new Vector3(-29.3f, 0f, 10.2f), 60f);
        Run(0.5f);
        yield return "shadow";
    }
}
