/*
 * Takes a row of still pictures of the port through a ZirodidezViews that it owns. Prepare, Build
 * and View all go to that same object, so the pictures are taken of the scene it has built. Only
 * its View is used for pictures: its own Play, with the wide views and the burning drum, isn't
 * called, and the list here is separate from the one it has.
 */
namespace Quellor.Content;

/// <summary>Things of the port from close by, where poor work shows.</summary>
public sealed class ZirodidezDetails : Shot
{
    //                                                name        from                          towards                      field of view
    private static readonly (string Name, Vector3 From, Vector3 To, float Field)[] Stills =
    [
        ("frames",   new Vector3(-6.6f, 1.65f, -1.2f), new Vector3(-8f, 1.5f, -5.2f), 66f),
        ("window",   new Vector3(1.2f, 1.65f, 4.6f), new Vector3(0f, 1.5f, 1.4f), 56f),
        ("puddle",   new Vector3(-15.5f, 1.65f, -4.6f), new Vector3(-13.3f, 0f, -9.4f), 66f),
        ("salt",     new Vector3(-22f, 1.65f, -17f), new Vector3(-26f, 0.1f, -19.5f), 60f),
        ("oil",      new Vector3(4.8f, 1.65f, -27f), new Vector3(8f, 0.2f, -23.7f), 60f),
        ("crane",    new Vector3(-12f, 2.9f, -36f), new Vector3(-20.25f, 5.4f, -39.75f), 70f),
        ("crane-far", new Vector3(2f, 2.9f, -43f), new Vector3(-18f, 7f, -40f), 60f),
        ("cables",   new Vector3(-5f, 1.65f, -14f), new Vector3(-26f, 7f, 16f), 60f),
        ("letters",  new Vector3(8.6f, 1.65f, 8f), new Vector3(8.6f, 6f, 18f), 60f),
        ("sacks",    new Vector3(11.2f, 1.65f, -5.6f), new Vector3(8.5f, 0.6f, -2.5f), 55f),
    ];

    private readonly ZirodidezViews _port = new();

    public override string Name => "zirodidez-details";

    public override IEnumerable<float> Prepare() => _port.Prepare();

    public override void Build() => _port.Build();

    public override IEnumerable<string> Play()
    {
        Run(0.5f);
        // Each view is taken only when the caller asks for the next name, in the order of the
        // list.
        foreach (var (name, from, to, field) in Stills) yield return _port.View(name, from, to, field);
    }
}
