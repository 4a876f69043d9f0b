namespace Quellor;

// What the player has earned between matches, as far as others must know: what his points bought, and what he wears.
public sealed partial class PlayerNet
{
    /// <summary>Proves who he is to the host that keeps a run for him. The other players never see it.</summary>
    private static readonly RemoteCall<PlayerNet, ulong> Owner = new(SendTo.Host, static (player, token) =>
    {
        // Said once: nobody turns into somebody else.
        if (player.OwnerToken == 0) player.OwnerToken = token;
    });

    private readonly Replicated<PrestigeNetBuild> _prestige = new(default, WrittenBy.Owner);
    private readonly Replicated<byte> _outfit = new(0, WrittenBy.Owner);

    private bool _prestigeCounts;

    /// <summary>Host: see <see cref="PrestigeWeb.OwnerToken"/>; 0 until it came.</summary>
    public ulong OwnerToken { get; private set; }

    internal void Tell(PrestigeNetBuild build) => _prestige.Value = build;

    /// <summary>See <see cref="OutfitDefs"/>.</summary>
    public byte Outfit => _outfit.Value;

    private void TellPrestige()
    {
        if (IsOwner)
        {
            PrestigeWeb.MatchBegins();
            Tell(PrestigeWeb.NetBuild);
            _outfit.Value = PlayerOutfits.Selected;
            Owner.Send(this, PrestigeWeb.OwnerToken);
        }

        _prestige.Changed += OnPrestige;
        OnPrestige(default, _prestige.Value);
    }

    private void ForgetPrestige()
    {
        _prestige.Changed -= OnPrestige;
        if (!IsOwner) PrestigeWeb.ClearRemoteBuild(OwnerId);
    }

    /// <summary>Counted once for each body, whenever it comes: whoever sends another in the middle of a match would be healed by it.</summary>
    private void OnPrestige(PrestigeNetBuild before, PrestigeNetBuild told)
    {
        if (_prestigeCounts || !told.WasSent) return;
        _prestigeCounts = true;
        if (!IsOwner) PrestigeWeb.SetRemoteBuild(OwnerId, told);
        if (IsServer && _combat.Exists()) PrestigeHooks.ServerApplySpawn(_combat);
        BringCompanion();
    }
}
