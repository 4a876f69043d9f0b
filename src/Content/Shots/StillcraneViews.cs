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
        ("bay",      new Vector3(29f, 6.2f, -12f),     new Vector3(8f, 4.8f, -8f),   72f),
        ("silos",    new Vector3(-26f, 1.7f, 24f),     new Vector3(-8f, 4.6f, 20f),  64f),
        ("yard",     new Vector3(-46f, 1.7f, -24f),    new Vector3(-4f, 4f, -18f),   64f),
        ("below",    new Vector3(9.4f, 1.7f, -17f),    new Vector3(28f, 1.4f, -4f),  72f),
    ];
}
