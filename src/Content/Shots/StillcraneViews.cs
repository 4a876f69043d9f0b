namespace Quellor.Content;

/// <summary>The tower that nobody finished.</summary>
public sealed class StillcraneViews() : MapViews(new Stillcrane())
{
    //                                                name        from                              towards                       field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(-38f, 34f, -40f),     new Vector3(18f, 6f, -8f),    46f),
        ("holdout",  new Vector3(4f, 8.4f, -27f),      new Vector3(18f, 6f, -9f),    54f),
        ("crane",    new Vector3(14f, 3f, 36f),        new Vector3(38f, 23f, 15f),   62f),
        ("pit",      new Vector3(40.6f, 4f, -23f),     new Vector3(22f, -3f, -40f),  64f),
        ("bay",      new Vector3(24f, 6.2f, -2f),      new Vector3(13f, 5.6f, -16f),   72f),
        ("silos",    new Vector3(-26f, 1.7f, 24f),     new Vector3(-8f, 4.6f, 20f),  64f),
        ("yard",     new Vector3(-46f, 1.7f, -24f),    new Vector3(-4f, 4f, -18f),   64f),
        ("core",     new Vector3(22f, 6.2f, -6f),      new Vector3(31.1f, 5.9f, -5f), 66f),
        ("promises", new Vector3(-30f, 1.7f, 33f),     new Vector3(-12f, 2.2f, 44f),  66f),
        ("road",     new Vector3(-14f, 2.4f, -23.4f),  new Vector3(-44f, 0.6f, -23f),  66f),
        ("canteen",  new Vector3(-33.2f, 1.7f, 9f),    new Vector3(-26f, 1.3f, 11.4f), 76f),
        ("office",   new Vector3(21.2f, 1.7f, 26.9f),  new Vector3(13f, 1.3f, 32f),   76f),
        ("below",    new Vector3(9.4f, 1.7f, -17f),    new Vector3(28f, 1.4f, -4f),  72f),
    ];
}
