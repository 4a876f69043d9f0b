using Quellor.Contract;

namespace Quellor.Content;

/// <summary>The first page of somebody new, and of somebody who has everything, with all entries that there will ever be. Phones also show it without a hole in the glass.</summary>
public sealed class MenuHub : Shot
{
    public override string Name => "menu-hub";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1.5f);
        yield return "newcomer";
        GameSettings.SetCallsign("NIGHTOWL");
        Profile.AddXP(Profile.XpForRank(96) + 900);
        Preferences.Set("zorvik.best.Zirodidez", 71);
        SamplePage.AddEntries();
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine()));
        Scenes.LoadNow(Name);
        Run(1.5f);
        // Whatever opens by itself is put off, one after another.
        for (var most = 10; most > 0 && MenuScreen.Top is not MainMenu; most--)
        {
            if (ConfirmDialog.IsOpen) (Scenes.FindObject("No") ?? Scenes.FindObject("Yes"))!.Get<UiButton>()!.Click();
            else MenuScreen.Top!.Close();
            Run(1.2f);
        }

        yield return "veteran";
        if (!Device.IsMobile) yield break;
        Device.Profile = Device.Profile with { SafeArea = new Rect(0f, 0f, 1f, 1f), CutOuts = [] };
        Run(1.5f);
        yield return "veteran-whole-glass";
    }
}
