namespace Quellor.Content;

/// <summary>The flyover that carried the ring road over the highway. Its western span has come down.</summary>
public sealed partial class Dustline
{
    private const float DeckTop = 5.4f;

    private static readonly (float From, float To) DeckZ = (24f, 31f);

    private void BuildFlyover()
    {
        _kit.Group("Bridge");
        // Solid where it lies on its own rubble; one walks under its upper half.
        _kit.Ramp("Concrete span foot", (16f, 24f), DeckZ, DeckTop * 0.5f, towards: 90f);
        _kit.Ramp("Concrete span", (24f, 32f), DeckZ, (DeckTop * 0.5f, DeckTop), towards: 90f, open: true);
        _kit.Block("Concrete deck", (32f, 46f), DeckZ, (DeckTop - 0.9f, DeckTop), _kit.Palette.Concrete);
        foreach (var x in (ReadOnlySpan<float>)[33.5f, 43.5f])
            foreach (var z in (ReadOnlySpan<float>)[25.6f, 29.4f]) _kit.Block("Concrete pier", (x - 0.5f, x + 0.5f), (z - 0.6f, z + 0.6f), DeckTop - 0.9f, _kit.Palette.Concrete);
        _kit.Rails((32f, 46f), DeckZ, DeckTop, "N, S, E");
        _kit.Mound("Concrete rubble", (46.5f, 51f), (24f, 30f), 2.2f, _kit.Palette.Concrete);
        _kit.Costly(new Vector3(16f, 0.4f, 24f), new Vector3(46f, 6f, 31f));
    }
}
