namespace Quellor.Content;

/// <summary>Roofs over burning streets.</summary>
public sealed class EmberloftViews() : MapViews(new Emberloft())
{
    //                                                name        from                             towards                        field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(-40f, 32f, -38f),     new Vector3(4f, 2f, 10f),      45f),
        ("holdout",  new Vector3(9f, 8.5f, 19.2f),     new Vector3(-1f, 5.5f, 24f),   50f),
        ("tower",    new Vector3(22f, 6f, 22f),        new Vector3(35f, 13f, 31f),    60f),
        ("pad",      new Vector3(6f, 14f, -8f),        new Vector3(28f, 8.2f, -28f),  50f),
        ("alley",    new Vector3(13f, 5.7f, 27.5f),    new Vector3(16f, -9f, 6f),     74f),
        ("middle",   new Vector3(-26f, 1.7f, -4f),     new Vector3(4f, 3.6f, 14f),    68f),
        ("garden",   new Vector3(-45f, -1.6f, 30f),    new Vector3(-16f, 1f, 24f),    68f),
        ("inside",   new Vector3(-0.8f, 5.7f, 28.2f),  new Vector3(-9f, 5.2f, 23f),   74f),
        ("south",    new Vector3(13f, 0.5f, -37f),     new Vector3(-8f, 0.8f, -20f),  68f),
        ("across",   new Vector3(19f, 5.7f, 27.4f),    new Vector3(-4f, 5.4f, 25f),   60f),
    ];
}
