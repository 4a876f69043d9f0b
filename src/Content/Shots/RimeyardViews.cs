namespace Quellor.Content;

/// <summary>The railhead in the snow.</summary>
public sealed class RimeyardViews() : MapViews(new Rimeyard())
{
    //                                                name        from                           towards                      field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview",  new Vector3(-50f, 24f, -38f),  new Vector3(14f, 4f, 6f),      52f),
        ("holdout",   new Vector3(21.5f, 2.4f, -3f), new Vector3(39f, 1.6f, 6f),   50f),
        ("turntable", new Vector3(-8f, 5f, -21f),    new Vector3(-24f, 0.5f, -27f), 50f),
        ("line",      new Vector3(-43.6f, 2.8f, -3.2f), new Vector3(20f, 4f, 1.4f), 50f),
        ("train",     new Vector3(21f, 1.7f, -1f),   new Vector3(6f, 2.2f, 4f),    62f),
        ("shed",      new Vector3(47.5f, 2.2f, 3f),  new Vector3(26f, 4f, 5f),     72f),
        ("road",      new Vector3(-20f, 7.7f, 34f),  new Vector3(14f, 2f, 8f),     66f),
        ("forecourt", new Vector3(43.6f, 2.2f, 38.6f), new Vector3(37f, 4.6f, 20f),   68f),
    ];
}
