namespace Quellor.Content;

/// <summary>What a player throws and plants: the arc before the throw, the ghost before the mine, and both when they go off.</summary>
public sealed class GearBoard : Shot
{
    public override string Name => "gear";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(-29.3f, 0f, 10.2f), 117.4f);
        player.Object.Get<PlayerEquipment>()!.SetStartKit(2, 2, 2);
        Run(0.4f);
        InputDevices.Feed("key/g", 1f);
        Run(0.6f);
        yield return "frag-arc";
        Run(1.2f);
        yield return "frag-cooking";
        InputDevices.ReleaseAll();
        Run(0.12f);
        yield return "frag-flying";
        Run(0.8f);
        yield return "frag-blast";
        Run(1.5f);
        InputDevices.Feed("key/q", 1f);
        Run(0.5f);
        yield return "flash-arc";
        InputDevices.ReleaseAll();
        Run(2.4f);
        player.motor.AddLook(0f, 25f);
        Press("key/h");
        Run(0.3f);
        yield return "claymore-ghost";
        Press("mouse/leftButton");
        Run(0.8f);
        yield return "claymore-planted";
    }

    private void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        Run(0.1f);
        InputDevices.ReleaseAll();
    }
}
