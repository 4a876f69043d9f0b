namespace Quellor;

// The free reward after a wave. The player chooses, the host books it, and only then is it his.
public sealed partial class PlayerEquipment
{
    private static readonly RemoteCall<PlayerEquipment, WaveRewardKind> WaveRewardChosen = new(SendTo.Host, static (gear, kind) => gear.ServerWaveReward(kind));

    private static readonly RemoteCall<PlayerEquipment, (WaveRewardKind kind, bool given)> WaveRewardBooked =
        new(SendTo.Owner, static (gear, booked) => gear.TakeWaveReward(booked.kind, booked.given));

    private static readonly RemoteCall<PlayerEquipment, WaveNumber> WaveRewardWaits = new(SendTo.Owner, static (_, wave) => WaveRewardOffer.Again(wave));

    /// <summary>Host: the last wave that has paid this player. Kept for him while he is away.</summary>
    internal int RewardedWave { get; set; }

    public bool HasRoomFor(WaveRewardKind kind) => kind switch
    {
        WaveRewardKind.Claymore  => CanAddClaymores && MayPlantClaymore,
        WaveRewardKind.Frag      => CanAddFrags,
        WaveRewardKind.Flashbang => CanAddFlashbangs,
        WaveRewardKind.Sentry or WaveRewardKind.GrenadeSentry => CanAddSentry && MayDeploySentry,
        WaveRewardKind.RifleTeam or WaveRewardKind.ShieldTeam => AlliedTeams.Blocked(_combat, out _) is null,
        WaveRewardKind.AmmoRefill => true,
        _ => HasRoomForSupport,
    };

    /// <summary>How many a player gets of what is thrown and planted: no more than he has room for.</summary>
    public int CountOf(WaveRewardKind kind) => Math.Clamp(kind switch
    {
        WaveRewardKind.Claymore  => ClaymoreCap - Claymores,
        WaveRewardKind.Frag      => FragCap - Frags,
        WaveRewardKind.Flashbang => FlashCap - Flashbangs,
        _ => WaveRewards.Throwables,
    }, 1, WaveRewards.Throwables);

    public void ChooseWaveReward(WaveRewardKind kind) => WaveRewardChosen.Send(this, kind);

    /// <summary>Host: he is back in the same break, and hadn't chosen yet.</summary>
    internal void ServerAskAgain()
    {
        var cleared = WaveDirector.I.Live()?.WavesCleared ?? 0;
        if (cleared > RewardedWave && RunSaveRuntime.BetweenWaves) WaveRewardWaits.Send(this, cleared);
    }

    private void ServerWaveReward(WaveRewardKind kind)
    {
        var cleared = WaveDirector.I.Live()?.WavesCleared ?? 0;
        if (cleared <= RewardedWave || !AdRules.WaveRewardWave(cleared, AdTuningLoader.Current) || !Enum.IsDefined(kind))
        {
            Refuse("a reward that no wave has brought");
            return;
        }

        RewardedWave = cleared;
        var given = kind switch
        {
            WaveRewardKind.RifleTeam  => AlliedTeams.ServerCallIn(_combat, TeamKind.Rifle),
            WaveRewardKind.ShieldTeam => AlliedTeams.ServerCallIn(_combat, TeamKind.Shield),
            _ => true,
        };
        if (IsGuest) StockWaveReward(kind);
        WaveRewardBooked.Send(this, (kind, given));
    }

    /// <summary>Host: a guest may now use it, or the ammunition that he gets if he has no room for it any more.</summary>
    private void StockWaveReward(WaveRewardKind kind)
    {
        Object.Get<PlayerNet>()?.Guns.FillAll();
        switch (kind)
        {
            case WaveRewardKind.Claymore: ServerStock(EquipmentUse.Claymore, WaveRewards.Throwables); break;
            case WaveRewardKind.Frag: ServerStock(EquipmentUse.Frag, WaveRewards.Throwables); break;
            case WaveRewardKind.Flashbang: ServerStock(EquipmentUse.Flashbang, WaveRewards.Throwables); break;
            default:
                if (WaveRewards.SupportOf(kind) is { } support && !SupportStation.IsTeamItem(support)) ServerStock(support);
                break;
        }
    }

    /// <summary>Owner: what there is no room for any more is made good with ammunition.</summary>
    /// <param name="chosen">What the host has booked.</param>
    /// <param name="given">False when no team could come.</param>
    private void TakeWaveReward(WaveRewardKind chosen, bool given)
    {
        var isTeam = chosen is WaveRewardKind.RifleTeam or WaveRewardKind.ShieldTeam;
        var gets = given && (isTeam || HasRoomFor(chosen)) ? chosen : WaveRewardKind.AmmoRefill;
        _combat!.OwnerSound(Sfx.Buy, 0.7f);
        // The team's own arrival is told to everybody.
        if (gets != chosen || !isTeam)
        {
            var said = given ? Received(gets) : "Airspace busy: ammo refilled instead";
            PlayerHud.Local.Live()?.ShowReward(said, HudIcons.Get(WaveRewards.Icon(gets)));
        }

        if (!given) _combat.RefillAllAmmo();
        RunSaveRuntime.I.Live()?.KitChanged();
        Log.Info($"[WaveReward] delivered {gets}{(gets == chosen ? "" : $" (wanted {chosen})")}");
    }

    /// <summary>Puts it where it belongs, and says how it is used.</summary>
    private string Received(WaveRewardKind kind)
    {
        int before;
        switch (kind)
        {
            case WaveRewardKind.Sentry:
                AddSentries(1);
                return $"Reward: Sentry Gun - deploy with {GameSettings.ControlText("Sentry", "key/3")}";
            case WaveRewardKind.GrenadeSentry:
                AddGrenadeSentry();
                return $"Reward: Grenade Sentry - deploy with {GameSettings.ControlText("Sentry", "key/3")}";
            case WaveRewardKind.Claymore:
                before = Claymores;
                AddClaymores(WaveRewards.Throwables);
                return $"Reward: {EquipmentStation.Amount(EquipmentKind.Claymores, Claymores - before)} - plant with {GameSettings.ControlText("Claymore", "key/h")}";
            case WaveRewardKind.Frag:
                before = Frags;
                AddFrags(WaveRewards.Throwables);
                return $"Reward: {EquipmentStation.Amount(EquipmentKind.Frags, Frags - before)} - throw with {GameSettings.GrenadeControlText()}";
            case WaveRewardKind.Flashbang:
                before = Flashbangs;
                AddFlashbangs(WaveRewards.Throwables);
                return $"Reward: {EquipmentStation.Amount(EquipmentKind.Flashbang, Flashbangs - before)} - throw with {GameSettings.ControlText("Flashbang", "key/q")}";
            default:
                if (WaveRewards.SupportOf(kind) is { } support && TryGiveSupport(support))
                    return $"Reward: {SupportStation.NameOf(support)} - use it with {GameSettings.SupportControlText(support)}";
                _combat!.RefillAllAmmo();
                return "Reward: every gun's ammo refilled";
        }
    }
}
