/*
 * Shows the canvas pages one at a time inside a safe area, then drives a menu with fed key
 * presses. Build makes the ground and the safe area that all pages share. Open swaps the page
 * beneath it, so _page holds the one page on show, and Play must come after Build.
 */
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

        foreach (var picture in WalkMenu()) yield return picture;
    }

    private IEnumerable<string> WalkMenu()
    {
        Open(page => new MenuPage(page));
        UiEvents.Open(this);
        Run(0.1f);
        yield return "menu-1";
        Press("key/downArrow", "key/downArrow", "key/rightArrow", "key/rightArrow");
        yield return "menu-2";
        Press("key/downArrow", "key/downArrow", "key/downArrow", "key/downArrow", "key/downArrow", "key/downArrow", "key/downArrow", "key/enter");
        yield return "menu-3";
    }

    /// <summary>
    /// Each key is held for 0.05 s and released for 0.05 s, so a repeated key counts as a new
    /// press. Eight keys take 0.8 s.
    /// </summary>
    private static void Press(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
        {
            InputDevices.Feed(key, 1f);
            Run(0.05f);
            InputDevices.Feed(key, 0f);
            Run(0.05f);
        }
    }

    private void Open(Action<UiRect> build)
    {
        // The first call finds no page to destroy. Later ones remove the old page at once, so that
        // two never overlap.
        _page.Live()?.Object.DestroyNow();
        _page = _safe.AddChild("Page").Stretch();
        build(_page);
    }
}
