using System.Security.Cryptography;
using System.Text;

namespace Quellor.Service;

/// <summary>
/// Invitations are kept for each player, machine and code, so that nobody's calls grow with the number of others. A call lays the few pages that it touches
/// together, has the common rules change them, and puts them back. Should somebody have changed one meanwhile, it begins again.
/// </summary>
internal sealed class InviteDesk(IGrainFactory grains, ServiceClock clock)
{
    private const int Tries = 20, LongestMachine = 64;

    private Task? _divided;

    public static string OfPlayer(string id) => $"player/{id}";

    /// <summary>Games name their machines as they like.</summary>
    public static string OfMachine(string name) => $"machine/{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name)).AsSpan(0, 16))}";

    public static string OfCode(string code) => $"code/{code}";

    /// <returns>The answer as JSON; null for an action that there isn't.</returns>
    public async Task<string?> Call(string player, string action, string args)
    {
        var said = ScriptArgs.Read(args);
        for (var (tries, taken) = (0, 0); tries < Tries; tries++)
        {
            var pages = await Begin();
            var me = await pages.Player(player);
            await pages.Player(me.inviter);
            if (said.Text("dev") is { Length: > 0 and <= LongestMachine } machine)
            {
                await pages.Machine(machine);
                if (me.machines.Count >= InviteServerSim.MostMachines) await pages.Machine(me.machines[0]);
            }

            if (action == "link" && InviteRules.NormaliseCode(said.Text("code")) is { Length: > 0 } typed) await pages.Player(await pages.Code(typed));
            if (action == "forget" && me.code.Length > 0) await pages.Code(me.code);
            // Broken off, the next call draws the same code again.
            var chance = new Random(BitConverter.ToInt32(SHA256.HashData(Encoding.ASCII.GetBytes($"{player}{taken}"))));
            var answer = ScriptDesk.CallInvite(new InviteServerSim(chance.NextDouble, pages.All), player, action, args, clock.GetUtcNow().ToUnixTimeMilliseconds());
            if (answer is null) return null;
            if (!await pages.Claim(player)) taken++;
            else if (await pages.Keep()) return answer;
        }

        throw new TimeoutException("Too many have changed the same invitations at once.");
    }

    /// <summary>He is deleted wherever his id stands.</summary>
    public Task Erase(string player) => Leave(player, "", all => all.Erase(player));

    /// <inheritdoc cref="InviteServerSim.Unite"/>
    public Task Unite(string player, string now) => Leave(player, now, all => all.Unite(player, now));

    private async Task Leave(string player, string heir, Action<InviteServerSim> how)
    {
        for (var tries = 0; tries < Tries; tries++)
        {
            var pages = await Begin();
            var me = await pages.Player(player);
            await pages.Player(heir);
            await pages.Player(me.inviter);
            foreach (var friend in pages.All.friends.GetValueOrDefault(player, []).Values.Select(static one => one.id).Union(me.once).ToArray()) await pages.Player(friend);
            foreach (var machine in me.machines) await pages.Machine(machine);
            if (me.code.Length > 0) await pages.Code(me.code);
            how(new InviteServerSim(static () => 0, pages.All));
            if (await pages.Keep()) return;
        }

        throw new TimeoutException("Too many have changed the same invitations at once.");
    }

    private async Task<Pages> Begin()
    {
        if (_divided is not { IsCompletedSuccessfully: true }) await (_divided = grains.GetGrain<IInvitations>(0).Divide());
        return new Pages(grains);
    }

    private sealed class Pages(IGrainFactory grains)
    {
        private readonly OrderedDictionary<string, (long Version, Func<InvitePage> Now)> _held = [];

        public InviteServerSim.State All { get; } = new();

        /// <summary>Nobody has a blank page, which isn't kept.</summary>
        public async Task<InviteServerSim.PlayerRec> Player(string id)
        {
            if (!Ids.Is(id)) return new InviteServerSim.PlayerRec();
            if (await Take(OfPlayer(id), () => new InvitePage(All.players.GetValueOrDefault(id), All.friends.GetValueOrDefault(id))) is { } page)
                (All.players[id], All.friends[id]) = (page.Player ?? new InviteServerSim.PlayerRec(), page.Friends ?? []);
            return All.players[id];
        }

        public async Task Machine(string name)
        {
            if (await Take(OfMachine(name), () => new InvitePage(Machine: All.devices.GetValueOrDefault(name) is { IsEmpty: false } machine ? machine : null)) is { Machine: { } known }) All.devices[name] = known;
        }

        /// <summary>Whose it is; empty for nobody's.</summary>
        public async Task<string> Code(string code)
        {
            if (await Take(OfCode(code), () => new InvitePage(Owner: All.codes.GetValueOrDefault(code))) is { Owner: { } owner }) All.codes[code] = owner;
            return All.codes.GetValueOrDefault(code, "");
        }

        /// <summary>The rules have drawn a code without knowing all others. False when it is somebody else's.</summary>
        public async Task<bool> Claim(string player)
        {
            var code = All.players[player].code;
            if (code.Length == 0 || All.codes.GetValueOrDefault(code) != player || _held.ContainsKey(OfCode(code))) return true;
            return await Code(code) == player;
        }

        /// <summary>The caller's own last: until then all can be done again.</summary>
        public async Task<bool> Keep()
        {
            foreach (var (key, (version, now)) in _held.Reverse())
                if (!await grains.GetGrain<IInvitePage>(key).Write(now(), version)) return false;
            return true;
        }

        /// <summary>Null when it lies here already.</summary>
        private async Task<InvitePage?> Take(string key, Func<InvitePage> now)
        {
            if (_held.ContainsKey(key)) return null;
            var held = await grains.GetGrain<IInvitePage>(key).Read();
            _held[key] = (held.Version, now);
            return held.Page;
        }
    }
}
