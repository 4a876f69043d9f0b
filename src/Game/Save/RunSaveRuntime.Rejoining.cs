namespace Quellor;

// Who drops out of a running match finds his place kept until it is over. Nobody else gets it.
public sealed partial class RunSaveRuntime
{
    /// <summary>Host, by who he is at the online service, on whichever machine of his. Others who have hosted him know his owner token, so that counts only without a service.</summary>
    private readonly Dictionary<(ulong Token, string Player), Leaver> _leavers = [];

    /// <summary>Host: the wave from which on the partner has been there.</summary>
    private int _partnerSince = 1;

    /// <summary>Host: what everybody had who went, by where he came from. Start money is given once.</summary>
    private readonly Dictionary<string, int> _purses = [];

    private string _partnerFrom = "", _partnerId = "";

    /// <summary>How somebody was when he went.</summary>
    /// <param name="Cleared">Waves until then: with the next one, whoever was down stands again.</param>
    /// <param name="Since">The wave with which he first came.</param>
    /// <param name="Team">Soldiers that he has called. They fight on without him, and are his again when he is back.</param>
    /// <param name="RewardedWave">The last one whose free reward he has had.</param>
    /// <param name="Fought">For the report of the wave in which he went.</param>
    /// <param name="Wallet">For whom he had hurt in it.</param>
    /// <param name="Supply">His supply crate went with him.</param>
    private sealed record Leaver(RunSavePlayer Saved, bool Down, bool Dead, int Cleared, int Since, AlliedTeam? Team, int RewardedWave, Economy.WaveStats? Fought, Wallet? Wallet, bool Supply)
    {
        /// <summary>When the run is saved without him, his soldiers are worth to him what they are to anybody: by how many still stand.</summary>
        public void CountTeam() =>
            (Saved.teamKind, Saved.teamAlive, Saved.teamSize, Saved.teamPaid) = Team.Live() is { Alive: > 0 and var alive } team ? ((int)team.Kind, alive, team.Size, team.Paid) : (-1, 0, 0, 0);
    }

    private static int WavesCleared => WaveDirector.I.Live()?.WavesCleared ?? 0;

    private void OnLeft(PlayerCombat player)
    {
        if (_partnerFrom.Length > 0) _purses[_partnerFrom] = player.wallet.Live()?.Money ?? 0;
        if (_ended || player == _unproven || player.health.Live() is not { } health || player.Object.Get<PlayerNet>() is not { OwnerToken: not 0 and var token }) return;
        var saved = CapturePartner(player);
        PayBack(saved, player);
        if (health.IsDead)
        {
            // Lost, whether he comes back to this match or another day.
            saved.selfRevive = false;
            if (saved.kit is { } carried) RejoinRules.StripCarried(carried);
            // Another day the wave is over, and he stands again: with all of his health, also if he has taken his perks back meanwhile and only gets them again later.
            (saved.health, saved.armor) = (RunSaveFormat.MaxHealth, PrestigeHooks.StartArmor(player));
        }

        (_partner, _partnerCounts) = (saved, _partnerSince);
        var gear = player.Object.Get<PlayerEquipment>();
        _leavers[PlaceOf(token)] = new Leaver(saved, health.IsDowned, health.IsDead, WavesCleared, _partnerSince, AlliedTeam.LatestOf(player),
            gear?.RewardedWave ?? 0, Economy.I.Live()?.FoughtBy(player), player.wallet, gear is { HasSupply: true });
    }

    private (ulong Token, string Player) PlaceOf(ulong token) => _partnerId.Length > 0 ? (0ul, _partnerId) : (token, "");

    private void TakeBack(PlayerCombat player, Leaver left)
    {
        var saved = left.Saved;
        var isOver = WavesCleared > left.Cleared;
        var falls = !isOver && (left.Down || left.Dead);
        // He gets it below, or with the end of the wave.
        if (left.Dead) saved.armor = 0f;
        // He has his soldiers back, not what they cost.
        (saved.teamKind, saved.teamAlive, saved.teamSize) = (-1, 0, 0);
        PutBack(player, saved, falls);
        left.Team.Live()?.BelongTo(player);
        _partnerSince = left.Since;
        SendSavedKit(player, saved, "WELCOME BACK", RejoinRules.BackLine(left.Down && !isOver, left.Dead && !isOver, IsLastWave));
        if (player.Object.Get<PlayerEquipment>() is { } gear)
        {
            gear.RewardedWave = left.RewardedWave;
            gear.ServerAskAgain();
        }

        if (isOver)
        {
            if (left.Dead) PrestigeHooks.ServerRespawned(player);
            return;
        }

        if (falls) FallAgain(player, left);
        Economy.I.Live()?.GoOnFor(player, left.Wallet, left.Fought);
        if (left.Supply) player.Object.Get<PlayerEquipment>()?.ServerSupply();
    }

    /// <summary>To leave is no way to get up again, and to fall a second time is no second fall.</summary>
    private static void FallAgain(PlayerCombat player, Leaver left)
    {
        var (saved, at) = (left.Saved, player.Transform.Position);
        if (left.Dead) player.health!.Kill(new DamageInfo { attackerTeam = Team.Enemies, point = at, origin = at });
        else player.health!.LieDown();
        player.Object.Get<PlayerNet>()?.ServerRestoreStats(saved.kills, saved.headshots, saved.downs, saved.revives);
    }
}
