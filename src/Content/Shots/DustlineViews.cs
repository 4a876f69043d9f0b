namespace Quellor.Content;

/// <summary>The desert border town.</summary>
public sealed class DustlineViews() : MapViews(new Dustline())
{
    //                                                name        from                           towards                         field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview",  new Vector3(-57f, 25f, -46f),  new Vector3(14f, 5f, 10f),      50f),
        ("holdout",   new Vector3(15.5f, 3f, -20f),  new Vector3(26f, 1.8f, -7f),    50f),
        ("flyover",   new Vector3(14.5f, 3.5f, 40f), new Vector3(32f, 2.5f, 27f),    55f),
        ("street",    new Vector3(-40f, 2.2f, 4.8f), new Vector3(12f, 2.2f, 5f),     50f),
        ("highway",   new Vector3(37.2f, 2.5f, -27f), new Vector3(45f, 4.6f, 8f),    60f),
        ("bazaar",    new Vector3(-11f, 1.75f, 13.6f), new Vector3(4f, 1.5f, 15.6f), 70f),
        ("riverbed",  new Vector3(-47.8f, -1.2f, -16f), new Vector3(-47f, 1.6f, 14f), 62f),
        ("storm",     new Vector3(-6.8f, 5.9f, 29f), new Vector3(34f, 10.4f, 39f), 62f),
    ];
}
