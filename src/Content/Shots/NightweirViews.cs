namespace Quellor.Content;

/// <summary>The dam in the rain.</summary>
public sealed class NightweirViews() : MapViews(new Nightweir())
{
    //                                                name        from                              towards                       field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(-40f, 27f, -34f),     new Vector3(22f, 5f, 3f),      50f),
        ("holdout",  new Vector3(20.4f, 7f, 10.6f),    new Vector3(31f, 4.4f, 4f),    62f),
        ("dam",      new Vector3(6f, 5f, -34f),        new Vector3(49.4f, 13f, -18f), 58f),
        ("road",     new Vector3(-47.5f, 4.2f, -39f), new Vector3(-51.5f, 2.4f, 4f), 58f),
        ("hall",     new Vector3(5.2f, 1.7f, 6.4f),    new Vector3(24f, 4.6f, 5f),    72f),
        ("apron",    new Vector3(-23f, 1.7f, 9f),      new Vector3(10f, 4.4f, 4f),    62f),
        ("balcony",  new Vector3(31.6f, 5f, 9.6f),     new Vector3(10f, 2.6f, 3f),    74f),
        ("canteen",  new Vector3(-25.9f, 1.7f, 8f),    new Vector3(-38f, 1.5f, 11.4f), 74f),
        ("workshop", new Vector3(-7.8f, 1.7f, 26f),    new Vector3(1f, 1.6f, 35f),    74f),
        ("pumps",    new Vector3(-4.9f, 1.7f, -33.9f), new Vector3(-8.6f, 1.5f, -39f), 76f),
        ("screens",  new Vector3(-23.9f, 1.7f, -25.8f), new Vector3(-31f, 1.6f, -30f), 74f),
        ("yard",     new Vector3(14f, 1.7f, 26f),      new Vector3(32f, 2.4f, 35f),   62f),
    ];
}
