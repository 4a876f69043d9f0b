/*
 * Shows the leaderboard page in its different states, against a simulated world and a simulated
 * line instead of a real service. Play changes the delay, scores or fault of that line, refreshes,
 * and opens the page through Page, which returns the picture's name once the page has settled.
 * Close has to follow before the page is opened again, except where the open page itself is meant
 * to change under a fault.
 */
using Quellor.Contract;

namespace Quellor.Content;

/// <summary>The boards of the best, in whatever state a service leaves them.</summary>
public sealed class Boards : Shot
{
    private static readonly string[] Names = ["RAVEN", "NIGHT-OWL 7", "MAPLE", "SIX.TWO", "DUNE_FOX", "WWWWWWWWWWWWWW", "OTTER", "HOLLOW", "KITE", "BRAMBLE"];

    public override string Name => "boards";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        GameSettings.SetCallsign("KESTREL");
        Profile.AddXP(Profile.XpForRank(31));
        // The answer takes 3 seconds while Page runs for 1, so the first picture still falls into
        // the wait. The 4 seconds run later let that answer arrive.
        var (world, line) = (new SimulatedWorld(), new SimulatedLine { Delay = 3f });
        var own = SimulatedServices.Make(world, "ann", line);
        Online.Use(own);
        Run(1f);
        yield return Page("loading");
        Close();
        line.Delay = 0f;
        Run(4f);
        yield return Page("empty");
        Close();

        // Scores fall with the index: p0 gets 308 and 3540, p1999 gets 1 and 41. Every eleventh
        // player has an empty name, while p12 becomes MAPLE#1012.
        for (var i = 0; i < 2_000; i++)
        {
            world.Rename($"p{i}", i % 11 == 10 ? "" : $"{Names[i % Names.Length]}#{1000 + i}");
            // Some have come as far as others.
            world.PutScore($"p{i}", BoardRules.Auto, StoreGamesRules.Score(1 + (2_000 - i) * (2_000 - i) / 13_000, 40 + 7 * (2_000 - i) / 4, 1f));
        }

        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
        Run(0.5f);
        yield return Page("no-rank");
        Close();
        world.PutScore("ann", BoardRules.Auto, StoreGamesRules.Score(214, 2_950, 1f));
        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
        Run(0.5f);
        yield return Page("near");
        Close();
        // p0 to p8 have at least 306 with a higher second number and p9 has 305, so this lands
        // around tenth place.
        world.PutScore("ann", BoardRules.Auto, StoreGamesRules.Score(306, 3_490, 1f));
        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
        Run(0.5f);
        yield return Page("first-ten");
        line.Fault = OnlineError.NetworkError;
        // The page stays open here: the picture shows what a failed refresh makes of a list that
        // was already there, five hours on.
        Clock.SetUtc(Clock.UtcNow.AddHours(5));
        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
        Run(0.5f);
        yield return "gone";
        MenuScreen.Find<LeaderboardScreen>()!.Close();
        // Chosen while the page is closed, so that it opens on a board not shown so far, with the
        // line still failing.
        LeaderboardService.Remember(BoardRules.Manual, BoardSpan.Week);
        yield return Page("failed");
        line.Fault = OnlineError.SignedOut;
        LeaderboardService.Refresh(BoardRules.Manual, BoardSpan.Week, force: true);
        Run(0.5f);
        yield return "signed-out";
        Close();
    }

    private static string Page(string state)
    {
        MenuScreen.Open<LeaderboardScreen>();
        Run(1f);
        return state;
    }

    private static void Close()
    {
        // Throws if no page is open, so it must be paired with an earlier Page.
        MenuScreen.Find<LeaderboardScreen>()!.Close();
        Run(0.3f);
    }
}
