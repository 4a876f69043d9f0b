namespace Quellor.Content;

/// <summary>The desert border town.</summary>
public sealed class DustlineViews() : MapViews(new Dustline())
{
    //                                                name        from                           towards                         field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview",  new Vector3(70f, 50f, -62f),   new Vector3(0f, 0f, 6f),        45f),
        ("holdout",   new Vector3(15.5f, 3f, -20f),  new Vector3(26f, 1.8f, -7f),    50f),
        ("flyover",   new Vector3(14.5f, 3.5f, 40f), new Vector3(32f, 2.5f, 27f),    55f),
        ("street",    new Vector3(-40f, 2.2f, 4.8f), new Vector3(12f, 2.2f, 5f),     50f),
        ("highway",   new Vector3(40f, 2.2f, -36f),  new Vector3(43f, 3.4f, 12f),    58f),
        ("bazaar",    new Vector3(-10.6f, 1.7f, 18.4f), new Vector3(6f, 1.6f, 13f),  68f),
        ("riverbed",  new Vector3(-50f, -1.2f, -20f), new Vector3(-46f, 2.6f, 14f),  60f),
        ("roofs",     new Vector3(9.6f, 5.5f, -8f),  new Vector3(-24f, 5f, 34f),     58f),
    ];
}
