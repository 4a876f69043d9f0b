namespace Quellor.Content;

/// <summary>The arcade below the broken dome.</summary>
public sealed class PanefallViews() : MapViews(new Panefall())
{
    //                                                name        from                             towards                        field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview", new Vector3(30f, 34f, -84f),      new Vector3(0f, 6f, -10f),     45f),
        ("holdout",  new Vector3(0f, 3.4f, 5.4f),      new Vector3(0f, 1.6f, 18f),    55f),
        ("dome",     new Vector3(-7.4f, 1.7f, -9f),    new Vector3(3f, 10f, 0f),      65f),
        ("south",    new Vector3(0.3f, 6.6f, -38.5f),  new Vector3(0f, 1f, -14f),     55f),
        ("west",     new Vector3(-17f, 1.7f, 2f),      new Vector3(-50f, 3.4f, -1f),  66f),
        ("gallery",  new Vector3(-20f, 6.7f, 4.6f),    new Vector3(6f, 5.6f, 0f),     70f),
        ("store",    new Vector3(7.6f, 1.7f, 18.4f),   new Vector3(-6f, 1.4f, 25f),   74f),
        ("plant",    new Vector3(-44f, 12.2f, -46f),   new Vector3(-14f, 10f, -14f),  66f),
        ("camp",     new Vector3(-42f, 11.7f, -25f),   new Vector3(-52f, 10.6f, -31f), 70f),
        ("call",     new Vector3(-27f, 14.5f, -47f),   new Vector3(-26f, 10f, -33f),   66f),
        ("machines", new Vector3(-9.6f, 11.7f, -19f),  new Vector3(-32f, 10.6f, -36f),   70f),
        ("court",    new Vector3(-30f, 1.7f, -74f),    new Vector3(4f, 5f, -50f),     66f),
        ("dock",     new Vector3(48f, 0.6f, 36f),      new Vector3(24f, 0.6f, 48f),   70f),
    ];
}
