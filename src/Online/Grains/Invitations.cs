using System.Text.Json;

namespace Quellor.Service;

/// <summary>What is known of one player, machine or code as far as invitations go. <see cref="InviteDesk"/> lays together what a call needs.</summary>
public interface IInvitePage : IGrainWithStringKey
{
    Task<HeldPage> Read();

    /// <summary>False when somebody has written since.</summary>
    Task<bool> Write(InvitePage page, long version);

    /// <summary>From an earlier service. What is here already is newer.</summary>
    Task Adopt(InvitePage page);
}

/// <param name="Friends">Whom this player has invited.</param>
/// <param name="Owner">Whose code it is.</param>
[GenerateSerializer]
public sealed record InvitePage(
    [property: Id(0)] InviteServerSim.PlayerRec? Player = null, [property: Id(1)] Dictionary<string, InviteFriend>? Friends = null,
    [property: Id(2)] InviteServerSim.DeviceRec? Machine = null, [property: Id(3)] string? Owner = null)
{
    public InvitePage()
        : this(null, null, null, null) { }
}

[GenerateSerializer]
public sealed record HeldPage([property: Id(0)] InvitePage Page, [property: Id(1)] long Version);

internal sealed class InvitePageGrain([PersistentState("invites")] IPersistentState<InvitePage> kept) : AskedByName, IInvitePage
{
    private static readonly string Blank = Text(new InvitePage(new InviteServerSim.PlayerRec(), []));

    /// <summary>Never the same again after a pause.</summary>
    private long _version = Random.Shared.NextInt64();

    protected override bool IsNothing => !kept.RecordExists;

    public Task<HeldPage> Read() => Task.FromResult(new HeldPage(kept.State, _version));

    public async Task<bool> Write(InvitePage page, long version)
    {
        if (version != _version) return false;
        _version++;
        var (before, now) = (Text(kept.State), Text(page));
        kept.State = page;
        if (now == Blank || page is { Player: null, Friends: null, Machine: null, Owner: null })
        {
            if (kept.RecordExists) await kept.ClearStateAsync();
        }
        else if (now != before)
        {
            await kept.WriteStateAsync();
        }

        return true;
    }

    public Task Adopt(InvitePage page) => kept.RecordExists ? Task.CompletedTask : Write(page, _version);

    /// <summary>How often somebody has called isn't worth writing down.</summary>
    private static string Text(InvitePage page)
    {
        if (page.Player is not { } player) return JsonSerializer.Serialize(page, Json.Options);
        var (start, calls) = (player.rlStart, player.rlCalls);
        (player.rlStart, player.rlCalls) = (0, 0);
        var text = JsonSerializer.Serialize(page, Json.Options);
        (player.rlStart, player.rlCalls) = (start, calls);
        return text;
    }
}

/// <summary>Earlier services kept the invitations of all players as one text.</summary>
public interface IInvitations : IGrainWithIntegerKey
{
    /// <summary>Done when each has his own. Broken off, it can be asked again.</summary>
    Task Divide();
}

internal sealed class Invitations([PersistentState("invitations")] IPersistentState<InviteServerSim.State> kept) : Grain, IInvitations
{
    public async Task Divide()
    {
        if (!kept.RecordExists) return;
        var all = kept.State;
        IEnumerable<(string Key, InvitePage Page)> pages =
        [
            .. all.players.Keys.Union(all.friends.Keys).Where(Ids.Is).Select(id => (InviteDesk.OfPlayer(id), new InvitePage(all.players.GetValueOrDefault(id), all.friends.GetValueOrDefault(id)))),
            .. all.devices.Select(static one => (InviteDesk.OfMachine(one.Key), new InvitePage(Machine: one.Value))),
            .. all.codes.Select(static one => (InviteDesk.OfCode(one.Key), new InvitePage(Owner: one.Value))),
        ];
        foreach (var some in pages.Chunk(200)) await Task.WhenAll(some.Select(one => GrainFactory.GetGrain<IInvitePage>(one.Key).Adopt(one.Page)));
        await kept.ClearStateAsync();
    }
}
