namespace Quellor.Content;

/// <summary>The buy menu, from the first page of each shelf to the gunsmith.</summary>
public sealed class ArmoryBoard : Shot
{
    public override string Name => "armory";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.wallet!.SetMoney(2_400);
        foreach (var shelf in Interactable.All.OfType<Armory>().OrderBy(static shelf => shelf.kind).ToList())
        {
            player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
            Run(0.3f);
            if (shelf.kind == ArmoryKind.Weapons) yield return "shelf";
            InputDevices.Feed("key/f", 1f);
            Run(0.6f);
            InputDevices.ReleaseAll();
            Run(0.3f);
            yield return shelf.kind.ToString().ToLowerInvariant();
            if (shelf.kind == ArmoryKind.Weapons)
            {
                Press("key/downArrow", 3);
                yield return "categories";
                Press("key/downArrow", 2);
                Press("key/enter", 1);
                yield return "guns";
                Press("key/enter", 1);
                yield return "bought";
                Press("key/enter", 1);
                Press("key/downArrow", 2);
                yield return "gunsmith";
                Press("key/escape", 2);
                Press("key/downArrow", 5);
                Press("key/enter", 1);
                yield return "map-guns";
                Press("key/escape", 1);
            }

            Press("key/escape", 1);
        }
    }

    private void Press(string key, int times)
    {
        for (var i = 0; i < times; i++)
        {
            InputDevices.Feed(key, 1f);
            Run(0.05f);
            InputDevices.ReleaseAll();
            Run(0.35f);
        }
    }
}
