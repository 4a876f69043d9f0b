namespace Quellor.Content;

/// <summary>The farm at dawn.</summary>
public sealed class ChaffmoorViews() : MapViews(new Chaffmoor())
{
    //                                                name        from                               towards                       field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(-47f, 23f, -41f),      new Vector3(6f, 3f, 6f),      54f),
        ("holdout",  new Vector3(13.6f, 2f, -2.4f),     new Vector3(25f, 2f, 1.1f),   56f),
        ("elevator", new Vector3(-21.5f, 2.2f, -31f),   new Vector3(-7f, 9f, -18f),   62f),
        ("hollow",   new Vector3(11.2f, 0.6f, 41.5f),   new Vector3(11f, -0.2f, 12f), 58f),
        ("mill",     new Vector3(-49.8f, 0.9f, 16.6f),  new Vector3(-45f, 3f, 27f),   66f),
        ("barn",     new Vector3(4.5f, 1.7f, 12f),      new Vector3(-6f, 4.6f, 26f),  66f),
        ("roof",     new Vector3(26f, 5.1f, 3f),        new Vector3(-20f, 2f, -4f),   66f),
        ("dump",     new Vector3(22.8f, 1.7f, 19f),     new Vector3(14f, 1.6f, -4f),  70f),
    ];
}
