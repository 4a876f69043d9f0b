namespace Quellor.Content;

/// <summary>The white quarry.</summary>
public sealed class KilnscarViews() : MapViews(new Kilnscar())
{
    //                                                name        from                             towards                        field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(44f, 38f, -40f),      new Vector3(0f, 6f, 10f),      45f),
        ("holdout",  new Vector3(-14f, 10f, 14f),      new Vector3(-2f, 6.5f, 0f),    50f),
        ("dragline", new Vector3(-8f, 12f, 28.5f),     new Vector3(-30f, 13f, 33f),   60f),
        ("causeway", new Vector3(10f, 9.5f, 2f),       new Vector3(0f, 6.5f, 16f),    60f),
        ("yard",     new Vector3(-31f, 1.7f, -17f),    new Vector3(0f, 4f, 2f),       66f),
        ("kilns",    new Vector3(18f, 1.7f, -20f),     new Vector3(26f, 6f, -38f),    68f),
        ("sump",     new Vector3(47f, 1.7f, 22f),      new Vector3(54f, -3f, 4f),     70f),
        ("bench",    new Vector3(-24f, 9.7f, 29f),     new Vector3(10f, 11f, 36f),    66f),
        ("inside",   new Vector3(3.4f, 6.7f, -14.6f),    new Vector3(-3f, 6.4f, 2f),    76f),
        ("below",    new Vector3(-7.6f, 1.7f, -12f),   new Vector3(4f, 1.6f, -1f),    74f),
        ("tipping",  new Vector3(6.2f, 6.7f, -6.6f),   new Vector3(-6f, 6.5f, 1.6f),  76f),
        ("jackets",  new Vector3(-1f, 6.7f, -3.4f),    new Vector3(-8.7f, 6.6f, -0.4f), 66f),
        ("chamber",  new Vector3(-1.6f, 1.7f, -5f),    new Vector3(4f, 1.8f, -1.2f),   74f),
        ("magazine", new Vector3(-23.5f, 1.7f, -36.6f), new Vector3(-22.6f, 1.2f, -40.4f), 76f),
        ("office",   new Vector3(-12.3f, 1.7f, -30.9f), new Vector3(-8.6f, 1.3f, -35f), 76f),
        ("workshop", new Vector3(40.8f, 1.7f, -32f),   new Vector3(50f, 1.6f, -34f),  76f),
        ("rim",      new Vector3(-10f, 21.7f, 60f),    new Vector3(-26f, 22f, 51f),   70f),
    ];
}
