namespace Quellor.Benchmarks;

/// <summary>Two players with a process each and a real service between them find one another without a code, and play.</summary>
internal static class CoopMeets
{
    /// <summary>Seconds until both are in one lobby: an answer takes a while, and a quick room is looked for before one is opened.</summary>
    private const double Soon = 90;

    /// <summary>Stands before what somebody does to find the other; see <see cref="Act"/>.</summary>
    private const string Prefix = "meet:";

    private const double Loads = 150;

    private static bool _done;

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using (var service = await ServiceProcess.Start($"--Data={folder}/online.db"))
        {
            var number = 101;
            foreach (var (way, host, guest) in new[] { ("asks to join", "waits:ANN", "asks:ANN"), ("is invited", "invites:CAT", "befriends:CAT"), ("quick match", "quick:EVE", "quick:FAY") })
            {
                using var hostCable = new Cable($"127.0.0.{number++}", service.Port);
                using var guestCable = new Cable($"127.0.0.{number++}", service.Port);
                using var one = new CoopPlayer(hostCable, service.Port, Prefix + host);
                // A friend is found by his code, which the service has to make first.
                using var other = new CoopPlayer(guestCable, service.Port, Prefix + (way == "is invited" ? $"befriends:{await one.RoomCode}" : guest));
                report.AtMost($"{way}: both in one lobby after", await Patience.Until(() => Both("menu with"), Soon), "s", Soon);
                one.LoadMap();
                other.LoadMap();
                report.AtMost($"{way}: both in the fight after", await Patience.Until(() => Both("fight with"), Loads), "s", Loads);
                if (!Both("fight with")) Console.WriteLine($"  {one.State} / {other.State}\n    {one.LogOfSession}\n  other\n    {other.LogOfSession}");

                bool Both(string state) => one.State.StartsWith(state, StringComparison.Ordinal) && other.State.StartsWith(state, StringComparison.Ordinal);
            }
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>In the process of a player: whether he finds the other without a room's code.</summary>
    public static bool Begins(string plan)
    {
        if (!plan.StartsWith(Prefix, StringComparison.Ordinal)) return false;
        var way = plan[Prefix.Length..].Split(':');
        // Who is asked by name has to bear it.
        GameSettings.SetCallsign(way[0] is "asks" or "befriends" ? "BO" : way[1]);
        Profile.AddXP(Profile.XpForRank(6));
        // What his rank has brought him would be told first, and nobody comes to the door meanwhile.
        foreach (var card in BriefingLedger.Due()) BriefingLedger.MarkSeen(card);
        GameSettings.SetFirstRunDone();
        FireModeChoice.MarkAsked();
        Scenes.LoadNow("MainMenu");
        SocialFriends.I.Refresh();
        return true;
    }

    /// <summary>What he does, a few times a second.</summary>
    public static void Act(string plan)
    {
        if (NetSession.InMatch || !plan.StartsWith(Prefix, StringComparison.Ordinal)) return;
        // Nobody comes to the door while the day's gift is told.
        MenuScreen.Find<LiveRuzLoginCard>()?.Close();
        if (MenuScreen.Find<JoinRequestPopup>() is { Ready: true }) Scenes.FindObject("ACCEPT")?.Get<UiButton>()?.Click();
        var way = plan[Prefix.Length..].Split(':');
        var friends = SocialFriends.I;
        if (friends.IncomingRequests is [var asks, ..]) friends.Accept(asks.PlayerId, static (_, _) => { });
        if (way[0] is "asks" or "quick" && !_done && MenuScreen.Find<FindCoopScreen>() is null) MenuScreen.Open<FindCoopScreen>();
        if (_done || FindCoop.I is not { } find) return;
        switch (way[0])
        {
            case "asks" when OnlinePresence.I.Listed.FirstOrDefault(one => one.Callsign == way[1]) is { Callsign: not null } who:
                find.AskTap(who);
                _done = true;
                break;
            case "quick" when MenuScreen.Find<FindCoopScreen>() is not null:
                find.QuickMatchTap();
                _done = true;
                break;
            case "befriends" when friends.MyFriendCode.Length > 0:
                friends.SendRequestByCode(way[1], static (_, _) => { });
                _done = true;
                break;
            case "invites" when friends.Friends is [{ CanInvite: true } friend]:
                find.InviteFriend(friend);
                _done = true;
                break;
        }
    }
}
