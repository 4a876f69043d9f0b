/*
 * Hands MapViews the airfield and a table of camera places, and adds a picture of lightning. Play
 * passes on the pictures of the base first and strikes only after them, so the bolt can't appear
 * in the stills. Strike needs the RedlineWeather of the scene, which is looked up only then.
 */
namespace Quellor.Content;

/// <summary>The airfield.</summary>
public sealed class RedlineViews() : MapViews(new Redline())
{
    //                                                name        from                            towards                       field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview",  new Vector3(66f, 21f, -37f),   new Vector3(-12f, 4f, 10f),     48f),
        ("holdout",   new Vector3(-6f, 2.2f, 12.6f),  new Vector3(-18.5f, 6.2f, 36f), 52f),
        ("crash",     new Vector3(27f, 2.6f, -27.6f), new Vector3(12.6f, 3f, -13f),   50f),
        ("apron",     new Vector3(48f, 3f, 16f),     new Vector3(30f, 2f, -20f),    55f),
        ("cab",       new Vector3(-20.6f, 8.9f, 36f), new Vector3(0f, 5f, 33f),     74f),
        ("runway",    new Vector3(22f, 1.8f, -30f),  new Vector3(-60f, 4f, -33f),   60f),
        ("hangar",    new Vector3(-12f, 1.7f, -21f), new Vector3(-36f, 3.4f, -15f), 68f),
        ("mechanics", new Vector3(-24f, 1.7f, -15f), new Vector3(-38f, 2f, -27f),    70f),
        ("stores",    new Vector3(27f, 1.7f, 25f),   new Vector3(42f, 2f, 40f),      70f),
        ("storm",     new Vector3(-13.9f, 9.5f, 30.6f), new Vector3(30f, 6.5f, 10f), 68f),
    ];

    public override IEnumerable<string> Play()
    {
        foreach (var view in base.Play()) yield return view;
        // Within the first stroke, and above the eastern wall.
        Scenes.FindFirst<RedlineWeather>()!.Strike(104f, 0.2f, 1);
        // No Run stands between Strike and this view, because the flash is short. The camera looks
        // up as well as east, from 1.7 m to 9 m.
        yield return View("lightning", new Vector3(-9f, 1.7f, 19f), new Vector3(40f, 9f, 8f), 62f);
    }
}
