namespace Quellor;

/// <summary>Nobody is let into a match that is over. Who came from the menu waits there and knocks until the next one begins.</summary>
public sealed partial class NetSession
{
    private const double KnockSeconds = 2;

    private readonly List<ulong> _refusedJoiners = [];
    private readonly List<ulong> _refuseToDrop = [];
    private double? _matchOverShownAt;

    /// <summary>The way to the host outside of whose match we wait.</summary>
    private (IMatchLink Link, SessionKind Kind)? _waitsAt;
    private double _knockAt;

    /// <summary>The host still reads the report of its last match. We get in with the next one, unless the player turns away.</summary>
    public bool WaitsForNextMatch => _waitsAt is not null;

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

    private void WaitOutside(IMatchLink link, SessionKind kind)
    {
        (_waitsAt, _knockAt) = ((link, kind), Clock.RealTime + KnockSeconds);
        SetStatus("WAITING FOR THE NEXT MATCH");
    }

    private void KnockTick()
    {
        if (_waitsAt is not { } door) return;
        if (HostMapId.Length > 0 || InMatch) _waitsAt = null;
        else if (Kind == SessionKind.None && Clock.RealTime >= _knockAt)
        {
            _knockAt = Clock.RealTime + KnockSeconds;
            Join(door.Link, door.Kind);
        }
    }

    private void ForgetRefused()
    {
        _refusedJoiners.Clear();
        _refuseToDrop.Clear();
    }
}
