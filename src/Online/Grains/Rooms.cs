using System.Security.Cryptography;
using System.Text;

namespace Quellor.Service;

/// <summary>A room is known by its code. Its id tells the code, too, so that nothing else must be looked up or kept.</summary>
public interface IRoom : IGrainWithStringKey
{
    /// <summary>Null when the code is taken.</summary>
    Task<Room?> Open(string host, [Immutable] NewRoom wanted);

    Task<Outcome<Room>> Read(string id, string player);

    /// <param name="id">Empty for whoever typed the code.</param>
    Task<Outcome<Room>> Join(string id, string player, [Immutable] Dictionary<string, string>? own);

    Task<Outcome<Room>> Change(string id, string player, [Immutable] RoomChange change);

    Task<Outcome<bool>> Remove(string id, string by, string player);

    Task<Outcome<bool>> Close(string id, string by);
}

/// <summary>What rooms may be and hold.</summary>
internal static class RoomRules
{
    public const int MostMembers = 8, LongestData = 4096, CodeLength = 6;

    /// <summary>Nothing that is mistaken for another, so no word either.</summary>
    public const string Letters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    /// <summary>How long a member may be without a socket, and a card without a sign of life.</summary>
    public static readonly TimeSpan Absence = TimeSpan.FromSeconds(90), CardLife = TimeSpan.FromSeconds(60);

    public static string NewCode() => RandomNumberGenerator.GetString(Letters, CodeLength);

    public static string? Code(string typed) => typed.Trim().ToUpperInvariant() is { Length: CodeLength } code && code.All(letter => Letters.Contains(letter)) ? code : null;

    public static string NewId(string code) => Convert.ToHexStringLower([.. Encoding.ASCII.GetBytes(code), .. RandomNumberGenerator.GetBytes(6)]);

    public static string? CodeOf(string id)
    {
        if (id.Length != 2 * (CodeLength + 6)) return null;
        try
        {
            return Code(Encoding.ASCII.GetString(Convert.FromHexString(id.AsSpan(0, 2 * CodeLength))));
        }
        catch (FormatException)
        {
            return null;
        }
    }

    public static int Length(Dictionary<string, string>? data) => data?.Sum(pair => pair.Key.Length + pair.Value.Length) ?? 0;
}

public sealed class RoomState
{
    public string Id { get; set; } = "";
    public string Host { get; set; } = "";
    public int Most { get; set; }
    public bool Private { get; set; }
    public bool Locked { get; set; }

    /// <summary>In the order in which they came: the next host is the first.</summary>
    public List<string> Members { get; set; } = [];

    public Dictionary<string, Dictionary<string, string>> Own { get; set; } = [];
    public Dictionary<string, string> Data { get; set; } = [];
    public Dictionary<string, string> Inside { get; set; } = [];
    public long Change { get; set; }
}

/// <summary>
/// Members hear of each change after it is on disk, so nobody hears of what a restart would undo. Rooms that anybody may find are cards: they live
/// in memory only, for as long as their host gives signs of life.
/// </summary>
internal sealed class RoomGrain([PersistentState("room")] IPersistentState<RoomState> kept, ServiceClock clock) : Grain, IRoom
{
    private long _aliveAt;
    private IGrainTimer? _look;

    private RoomState State => kept.State;

    private string Code => this.GetPrimaryKeyString();

    private long Now => clock.GetUtcNow().ToUnixTimeMilliseconds();

    private bool Exists => State.Members.Count > 0;

    public override Task OnActivateAsync(CancellationToken stop)
    {
        if (Exists) Watch();
        return Task.CompletedTask;
    }

    public async Task<Room?> Open(string host, NewRoom wanted)
    {
        if (Exists) return null;
        kept.State = new RoomState
        {
            Id = RoomRules.NewId(Code), Host = host, Most = wanted.Most, Private = wanted.Private, Data = wanted.Data, Inside = wanted.Inside ?? [], Members = [host],
        };
        Watch();
        await Changed(tell: false);
        return View();
    }

    public Task<Outcome<Room>> Read(string id, string player) => Task.FromResult(Is(id) ? (Outcome<Room>)ViewFor(player) : OnlineError.LobbyNotFound);

    public async Task<Outcome<Room>> Join(string id, string player, Dictionary<string, string>? own)
    {
        if (!Exists || id.Length > 0 && !Is(id)) return OnlineError.LobbyNotFound;
        if (!State.Members.Contains(player))
        {
            if (State.Locked) return OnlineError.LobbyLocked;
            if (State.Members.Count >= State.Most) return OnlineError.LobbyFull;
            State.Members.Add(player);
        }
        else if (own is null) return View();

        if (own is not null) State.Own[player] = own;
        await Changed();
        return View();
    }

    public async Task<Outcome<Room>> Change(string id, string player, RoomChange change)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        if (!State.Members.Contains(player) || State.Host != player && (change.Data is not null || change.Inside is not null || change.Locked is not null)) return OnlineError.Forbidden;
        _aliveAt = Now;
        if (change is { Data: null, Inside: null, Own: null, Locked: null }) return View();
        Merge(State.Data, change.Data);
        Merge(State.Inside, change.Inside);
        if (change.Own is not null) Merge(State.Own.TryGetValue(player, out var own) ? own : State.Own[player] = [], change.Own);
        State.Locked = change.Locked ?? State.Locked;
        if (RoomRules.Length(State.Data) + RoomRules.Length(State.Inside) > RoomRules.LongestData || State.Own.Values.Any(each => RoomRules.Length(each) > RoomRules.LongestData))
        {
            // What doesn't fit was never said.
            if (State.Private) await kept.ReadStateAsync();
            return OnlineError.BadRequest;
        }

        await Changed();
        return View();
    }

    public async Task<Outcome<bool>> Remove(string id, string by, string player)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        if (by != player && by != State.Host) return OnlineError.Forbidden;
        if (!State.Members.Contains(player)) return OnlineError.PlayerNotFound;
        await Drop([player]);
        return true;
    }

    public async Task<Outcome<bool>> Close(string id, string by)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        if (by != State.Host) return OnlineError.Forbidden;
        await Drop([.. State.Members]);
        return true;
    }

    private bool Is(string id) => Exists && State.Id == id;

    private void Watch()
    {
        _aliveAt = Now;
        _look ??= this.RegisterGrainTimer(ForgetAbsent, new GrainTimerCreationOptions(TimeSpan.FromSeconds(15), TimeSpan.FromSeconds(15)) { KeepAlive = true });
    }

    private async Task ForgetAbsent()
    {
        if (!Exists) return;
        if (!State.Private && Now - _aliveAt > RoomRules.CardLife.TotalMilliseconds)
        {
            await Drop([.. State.Members]);
            return;
        }

        var gone = new List<string>();
        foreach (var member in State.Members.ToArray())
            if (Now - await GrainFactory.GetGrain<IPlayer>(member).SeenAt() > RoomRules.Absence.TotalMilliseconds) gone.Add(member);
        if (gone.Count > 0) await Drop(gone);
    }

    private async Task Drop(List<string> players)
    {
        var id = State.Id;
        foreach (var player in players)
        {
            State.Members.Remove(player);
            State.Own.Remove(player);
        }

        if (Exists)
        {
            if (!State.Members.Contains(State.Host)) State.Host = State.Members[0];
            await Changed();
        }
        else
        {
            if (!State.Private) await GrainFactory.GetGrain<ICards>(Cards.KeyOf(State.Data)).Remove(Code);
            if (kept.RecordExists) await kept.ClearStateAsync();
            kept.State = new RoomState();
            _look?.Dispose();
            _look = null;
            DeactivateOnIdle();
        }

        foreach (var player in players)
        {
            var grain = GrainFactory.GetGrain<IPlayer>(player);
            await grain.Leave(id);
            await grain.Tell(new OnlineEvent(Gone: id));
        }
    }

    private async Task Changed(bool tell = true)
    {
        State.Change++;
        if (State.Private) await kept.WriteStateAsync();
        else await GrainFactory.GetGrain<ICards>(Cards.KeyOf(State.Data)).Show(Code, ViewFor(""));
        if (!tell) return;
        var news = new OnlineEvent(View());
        foreach (var member in State.Members) await GrainFactory.GetGrain<IPlayer>(member).Tell(news);
    }

    private static void Merge(Dictionary<string, string> into, Dictionary<string, string>? said)
    {
        foreach (var (key, value) in said ?? []) into[key] = value;
    }

    private Room ViewFor(string player) => State.Members.Contains(player)
        ? View()
        : View() with { Code = null, Inside = null, Members = [.. State.Members.Select(member => new Member(member, null))] };

    /// <summary>A copy: what was said isn't changed by what comes next.</summary>
    private Room View() => new(
        State.Id, Code, State.Host, State.Most, State.Private, State.Locked,
        [.. State.Members.Select(member => new Member(member, State.Own.TryGetValue(member, out var own) ? new(own) : []))],
        new(State.Data), new(State.Inside), State.Change);
}
