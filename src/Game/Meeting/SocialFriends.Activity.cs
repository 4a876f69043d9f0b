using System.Globalization;

namespace Quellor;

// What friends see of this player: his code, and what he does.
public sealed partial class SocialFriends
{
    /// <summary>Null while the service has heard of none.</summary>
    private PresenceActivity? _toldActivity;
    private bool _naming;
    private double _toldAt = double.NegativeInfinity, _activityAt, _renameAt;

    /// <summary>The same by the calendar, which goes on while the machine sleeps.</summary>
    private DateTime _toldOn;

    private void TellActivity(double now)
    {
        if (now < _activityAt) return;
        _activityAt = now + 1;
        // The boards may have renamed him already. Nobody finds him by the earlier code then.
        var mayRename = now >= _renameAt || Online.Games.Player is { } known && StoreGamesServices.HasName(known);
        if (!_naming && mayRename && MustRename(MyFriendCode)) KeepCode(MyFriendCode);
        var activity = Activity();
        var gap = activity == _toldActivity ? SocialFriendsRules.Heartbeat : activity.im ? SocialFriendsRules.MatchGap : SocialFriendsRules.MenuGap;
        if (now - _toldAt < gap && (Clock.UtcNow - _toldOn).TotalSeconds < SocialFriendsRules.Heartbeat) return;
        (_toldAt, _toldOn) = (now, Clock.UtcNow);
        Tell(activity);
    }

    private async void Tell(PresenceActivity activity)
    {
        var told = await Wait.For(this, Online.Friends.Show(true, SocialFriendsRules.Write(activity)), Patience);
        _toldActivity = told.Ok ? activity : null;
    }

    /// <summary>The service knows him by an earlier name. Until this machine has heard what he calls himself on his other one, that may be the newer.</summary>
    internal static bool MustRename(string name) => !CloudSync.LooksElsewhere && !CloudSync.IsLeft && !CloudSync.Restarts && SocialFriendsRules.NeedsRename(name, GameSettings.Callsign);

    /// <summary>The code follows the callsign.</summary>
    /// <param name="known">As the service has it.</param>
    private async void KeepCode(string known)
    {
        _naming = true;
        try
        {
            if (MustRename(known))
            {
                _renameAt = Clock.RealTime + SocialFriendsRules.RenameGap;
                var renamed = await Wait.For(this, Online.Accounts.Rename(SocialFriendsRules.NameBase(GameSettings.Callsign)), Patience);
                if (renamed.Ok) known = renamed.Value.Name;
            }

            if (known == MyFriendCode) return;
            MyFriendCode = known;
            Changed.Raise();
        }
        finally
        {
            _naming = false;
        }
    }

    private static PresenceActivity Activity()
    {
        var match = NetSession.InMatch;
        return new PresenceActivity(GameSettings.Callsign, Profile.Level, match ? MatchLine() : NetSession.I.Live() is { Kind: not (SessionKind.None or SessionKind.Solo) } ? "IN CO-OP LOBBY" : "IN MENU", match);
    }

    private static string MatchLine()
    {
        var wave = WaveDirector.I.Live()?.CurrentWave ?? 0;
        var place = $"{MapCatalog.Current?.displayName.ToUpperInvariant()}{(wave > 0 ? string.Create(CultureInfo.InvariantCulture, $" WAVE {wave}") : "")}".Trim();
        return SocialFriendsRules.CleanStatus($"{(MatchConfig.mode == MatchMode.Coop ? "PLAYING CO-OP" : "PLAYING SOLO")}{(place.Length > 0 ? $" · {place}" : "")}");
    }
}
