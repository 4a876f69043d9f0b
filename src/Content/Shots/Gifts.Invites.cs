using Quellor.Contract;

namespace Quellor.Content;

// The page of invited friends: without a service, new, with a refused code, with three of them, and complete.
public sealed partial class Gifts
{
    private static readonly (string Name, int Rank)[] Friends = [("RAVEN", 15), ("NIGHT-OWL7", 9), ("WWWWWWWWWWWW", 3), ("MAPLE", 15), ("SIX.TWO", 15), ("DUNE_FOX", 15), ("ASH", 15), ("BIRCH", 15)];

    private static IEnumerable<string> Invites()
    {
        yield return Open("invites-no-service");
        var world = new SimulatedWorld();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        yield return Open("invites-new");
        InputDevices.Paste(InviteService.MyCode);
        Run(0.5f);
        yield return "invites-refused";
        Invite(world, Friends[..3]);
        yield return Open("invites-three");
        Invite(world, Friends[3..]);
        // It is told at the next visit.
        Open("");
        yield return Open("invites-complete");
        MenuScreen.Find<InvitePage>()!.Close();
        HubPopups.NewVisit(continueDue: false);
        Run(2.5f);
        yield return "invites-told";
    }

    private static string Open(string name)
    {
        MenuScreen.Find<InvitePage>()?.Close();
        // The service isn't asked at once again.
        Run(9f);
        ConfirmDialog.CloseAll();
        MenuScreen.Open<InvitePage>();
        Run(1f);
        return name;
    }

    /// <summary>They come to the game, play for an hour, and are as far as they are.</summary>
    private static void Invite(SimulatedWorld world, ReadOnlySpan<(string Name, int Rank)> friends)
    {
        var now = new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeMilliseconds();
        foreach (var (name, rank) in friends)
        {
            world.Call(name, ScriptDesk.Invite, "link", $$"""{"code":"{{InviteService.MyCode}}","dev":"{{name}}","name":"{{name}}","rank":1}""", now - 3_600_000);
            world.Call(name, ScriptDesk.Invite, "report", $$"""{"rank":{{rank}},"name":"{{name}}"}""", now);
        }
    }
}
