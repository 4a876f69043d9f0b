namespace Quellor;

/// <summary>Nobody is let into a match that is over. Who came from the menu waits there and knocks until the next one begins.</summary>
public sealed partial class NetSession
{
    private const double KnockSeconds = 2;

    private readonly List<ulong> _refusedJoiners = [];
    private readonly List<ulong> _refuseToDrop = [];
    private double? _matchOverShownAt;

    /// <summary>Tries once more to get in, while we wait outside of a host's match.</summary>
    private Action? _knock;
    private double _knockAt, _outsideAt;

    /// <summary>Whoever waits outside was told that there is nothing to do. When his line breaks, he holds out there for as long as in a match.</summary>
    private bool HoldsOutOutside => _knock is not null && Clock.RealTime - _outsideAt < LongestSilenceMs / 1000.0;

    /// <summary>The host still reads the report of its last match. We get in with the next one, unless the player turns away.</summary>
    public bool WaitsForNextMatch => _knock is not null;

    /// <summary>Host: remembers a client that came too late. It is told so with the next frame.</summary>
    public void RefuseLateJoiner(ulong client)
    {
        if (_refusedJoiners.Contains(client)) return;
        _refusedJoiners.Add(client);
        _refuseToDrop.Add(client);
        Log.Info($"{Diag}ev=LATE_JOIN_REFUSED id={client} why=match_over");
    }

    public bool WasRefused(ulong client) => _refusedJoiners.Contains(client);

    /// <summary>Tells a player that the match is over, with the menu as the only way on.</summary>
    public void ShowMatchOver()
    {
        var since = Clock.RealTime - _matchOverShownAt ?? -1;
        if (!CoopFix3Rules.ShowMatchOverNow(since, ConfirmDialog.IsOpen)) return;
        _matchOverShownAt = Clock.RealTime;
        ShowNotice(CoopFix2Rules.MatchOverTitle);
    }

    private bool RefuseIfMatchOver(ulong client)
    {
        var decided = GameSession.I.Live() is { IsDecided: true };
        if (!CoopFix2Rules.RefuseLateJoin(HostsRoom(Kind), client != 0, decided)) return false;
        RefuseLateJoiner(client);
        return true;
    }

    private void RefuseTick()
    {
        if (_refuseToDrop.Count == 0) return;
        foreach (var client in _refuseToDrop) NetworkManager.Current?.Disconnect(client, CoopFix2Rules.ReasonMatchOver);
        _refuseToDrop.Clear();
    }

    private void WaitOutside(Action knock)
    {
        (_knock, _knockAt, _outsideAt) = (knock, Clock.RealTime + KnockSeconds, Clock.RealTime);
        SetStatus("WAITING FOR THE NEXT MATCH");
    }

    private void KnockTick()
    {
        if (_knock is not { } knock) return;
        if (HostMapId.Length > 0 || InMatch) _knock = null;
        else if (Kind == SessionKind.None && !Busy && Clock.RealTime >= _knockAt)
        {
            _knockAt = Clock.RealTime + KnockSeconds;
            knock();
        }
    }

    private void ForgetRefused()
    {
        _refusedJoiners.Clear();
        _refuseToDrop.Clear();
    }
}
