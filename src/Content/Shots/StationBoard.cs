/*
 * Play stands the player on one spot of the built map and turns him, while it changes after which
 * wave the shelves open. Each picture depends on the state left by the one before, and the wave
 * begins last.
 */
namespace Quellor.Content;

/// <summary>The way to the shelves: from afar, behind one's back, after one has opened, and while a wave is fought.</summary>
public sealed class StationBoard : Shot
{
    public override string Name => "stations";

    public override void Build()
    {
        new Zirodidez().Build();
        new SceneObject("Presentation").Add<PresentationManager>();
    }

    public override IEnumerable<string> Play()
    {
        Run(1f);
        var player = PlayerCombat.Local!;
        var weapons = Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Weapons);
        var support = Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Support);
        // Only the weapons shelf is open from the start; the others wait for wave 3, so that
        // support can be opened by hand below.
        foreach (var shelf in Interactable.All.OfType<Armory>()) shelf.opensAfterWave = shelf == weapons ? 0 : 3;
        var from = player.Transform.Position;
        var towards = Look.YawOf(weapons.Transform.Position - from);
        Stand(towards);
        yield return "1-closed";
        Stand(towards + 180f);
        yield return "2-behind";
        support.opensAfterWave = 0;
        Run(0.6f);
        yield return "3-opens";
        Run(3f);
        Stand(towards + 25f);
        WaveDirector.I!.BeginWave();
        Run(1f);
        yield return "4-wave";

        // Goes back to the same starting point each time, so that only the angle differs between
        // pictures.
        void Stand(float yaw)
        {
            player.motor!.Teleport(from, yaw);
            Run(0.6f);
        }
    }
}
