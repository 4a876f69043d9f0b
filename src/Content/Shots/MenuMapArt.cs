namespace Quellor.Content;

/// <summary>The pictures of the maps that menus and loading screens show. Put what it makes into the folder MenuArt, as a JPEG.</summary>
public sealed class MenuMapArt : Shot
{
    //                                           map          from                          towards                   field of view
    private static readonly (string Map, Vector3 From, Vector3 To, float Field)[] Views =
    [
        ("Zirodidez", new Vector3(17f, 6.5f, -24f), new Vector3(-3f, 2.5f, 8f), 48f),
    ];

    public override string Name => "map-art";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var (map, from, to, field) in Views)
        {
            Scenes.LoadNow(map);
            // Nobody plays here: only the place is wanted.
            Scenes.FindFirst<GameSession>()?.Object.DestroyNow();
            var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
            eyes.FieldOfView = field;
            eyes.Transform.Position = from;
            eyes.Transform.LookAt(to);
            Run(0.3f);
            yield return map.ToLowerInvariant();
        }
    }
}
