using System.Globalization;

namespace Quellor.Content;

/// <summary>What moves in the menu, picture by picture: the choice on its way down a column, and the camera on its way to another page.</summary>
public sealed class MenuFilms : Shot
{
    public override string Name => "menu-films";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1.5f);
        InputDevices.Tap("key/downArrow");
        Run(0.5f);
        var choice = new Filmstrip();
        for (var i = 0; i < 12; i++)
        {
            if (i % 4 == 0) InputDevices.Tap("key/downArrow");
            Run(0.05f);
            choice.Take(Seconds(i * 0.05f));
        }

        choice.Show();
        yield return "choice";
        Scenes.FindObject("Filmstrip")!.DestroyNow();
        var way = new Filmstrip();
        Run(0.1f);
        MenuScreen.Open<ProfilePage>();
        for (var i = 0; i < 12; i++)
        {
            Run(0.12f);
            way.Take(Seconds((i + 1) * 0.12f));
        }

        way.Show();
        yield return "way";

        static string Seconds(float time) => string.Create(CultureInfo.InvariantCulture, $"{time:0.00} s");
    }
}
