namespace Quellor.Content;

/// <summary>The whole road of a player with a keyboard: from the splash into a match, to its end, and into the next one.</summary>
public sealed class MenuTour : Shot
{
    public override string Name => "tour";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("MainMenu");
        Run(1.2f);
        yield return "01-splash";
        Run(2f);
        yield return "02-menu";
        Press("key/enter");
        Run(0.5f);
        yield return "03-maps";
        Press("key/enter");
        Run(0.3f);
        yield return "04-loading";
        Run(3f);
        yield return "05-first-step";
        Run(9f);
        yield return "06-match";
        Press("key/escape");
        Run(0.5f);
        yield return "07-pause";
        Press("key/downArrow");
        Press("key/enter");
        Run(0.4f);
        yield return "08-settings";
        Press("key/escape");
        Press("key/escape");
        Run(1f);
        yield return "09-back-in-the-match";
        GameSession.I!.ServerEndRun();
        Run(5f);
        yield return "10-report";
        Press("key/enter");
        Run(5f);
        yield return "11-again";
    }

    private static void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        Run(0.05f);
        InputDevices.Feed(key, 0f);
        Run(0.15f);
    }
}
