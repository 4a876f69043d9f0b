/*
 * Plays the part of a phone's store inside the game: a request for a review and one for the store
 * page both open the same sheet. Build lays out the stars and a closing button, and a press on a
 * star goes to Rate, which only changes colours and words on the sheet.
 */
namespace Quellor;

/// <summary>A pretended phone's store: what it would show comes up within the game.</summary>
public sealed class SimulatedStore : IReviewService
{
    public bool Supported => true;

    public void Request() => MenuScreen.Open<StoreSheet>();

    public void OpenStorePage() => MenuScreen.Open<StoreSheet>();
}

/// <summary>Five stars, and whatever the player thinks. It tells nobody.</summary>
public sealed class StoreSheet : MenuScreen
{
    private const int Most = 5;

    private readonly UiButton[] _stars = new UiButton[Most];
    private LocText _said = null!;
    private UiButton _done = null!;

    protected override int Layer => 620;

    protected override bool HidesBelow => false;

    /// <summary>
    /// The fifth star; Build must have filled the array before this is read.
    /// </summary>
    protected override UiSelectable First => _stars[^1];

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var card = Safe.Card("SIMULATED STORE", gap: 18f).Place(middle, middle, Vector2.Zero, new Vector2(860f, 0f));
        _said = card.Text(UiTheme.TypeRole.Heading, "HOW DO YOU LIKE QUELLOR?", align: TextAlign.Center);
        var stars = card.Grid(Most, 14f);
        for (var i = 0; i < Most; i++)
        {
            // Each button needs its own copy: a lambda that captured i would see its final value,
            // 5, on every star.
            var count = i + 1;
            _stars[i] = stars.Button("", () => Rate(count));
            _stars[i].Object.Name = $"Star{count}";
            UiKit.Image("Star", _stars[i].Object.Get<UiRect>()!, middle, middle, Vector2.Zero, new Vector2(40f), UiTheme.InkFaint, Star);
        }

        _done = card.Button("NOT NOW", Back);
    }

    private static Sprite Star => UiKit.Paint("StoreStar", 64, 64, static (x, y) => PrestigeArt.InStar(64f * new Vector2(x - 0.5f, y - 0.5f), 30f));

    private void Rate(int count)
    {
        MenuSound.Confirm();
        // A count of 3 lights indexes 0 to 2 and dims 3 and 4, so a later press can also lower it.
        // The child is found by the name Build gave it.
        for (var i = 0; i < Most; i++) _stars[i].Transform.Find("Star")!.Object.Get<UiImage>()!.Color = i < count ? UiTheme.Accent : UiTheme.InkFaint;
        _said.Text = "THANK YOU, SOLDIER!";
        MenuKit.LabelOf(_done).Text = "CLOSE";
        Focus(_done);
    }
}
