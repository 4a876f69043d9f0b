namespace Quellor.Content;

/// <summary>Everything a canvas can show, page by page: pictures, masks, texts, languages, and a walk through a menu with the keys.</summary>
public sealed class CanvasPages : Shot
{
    private static readonly (string Name, Action<UiRect> Build)[] Pages =
    [
        ("images", ImagesPage.Build), ("masks", MasksPage.Build), ("texts", TextsPage.Build), ("languages", LanguagesPage.Build),
    ];

    private UiRect _safe = null!;
    private UiRect? _page;

    public override string Name => "canvas";

    public override void Build()
    {
        var canvas = Canvas.Create("Pages", 0);
        var ground = canvas.Rect.AddChild<UiImage>("Ground");
        ground.Rect.Stretch();
        ground.Color = Paper.Ground;
        _safe = canvas.Rect.AddChild<UiSafeArea>("Safe").Object.Get<UiRect>()!;
        Open(ImagesPage.Build);
    }

    public override IEnumerable<string> Play()
    {
        foreach (var (name, build) in Pages)
        {
            Open(build);
            Run(0.1f);
            yield return name;
        }
    }

    private void Open(Action<UiRect> build)
    {
        _page.Live()?.Object.DestroyNow();
        _page = _safe.AddChild("Page").Stretch();
        build(_page);
    }
}
