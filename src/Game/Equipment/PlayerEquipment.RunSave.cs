namespace Quellor;

// What a saved run takes along. The owner knows what is in the pouch, the host what stands about.
public sealed partial class PlayerEquipment
{
    /// <summary>No kit that was saved holds more of anything.</summary>
    private const int MostSaved = 64, MostSavedStanding = 32;

    [Pending("Saved runs")]
    public void RunSaveCaptureOwner(RunSaveKit kit)
    {
        (kit.frags, kit.flashbangs) = (Math.Clamp(Frags, 0, MostSaved), Math.Clamp(Flashbangs, 0, MostSaved));
        (kit.claymores, kit.c4) = (Math.Clamp(Claymores, 0, MostSaved), Math.Clamp(C4, 0, MostSaved));
        kit.supportSlot = HeldSupport is { } kind ? (int)kind : -1;
    }

    /// <summary>Nobody gets more than he can carry, and what is no support he can hold is dropped.</summary>
    [Pending("Saved runs")]
    public void RunSaveRestoreOwner(RunSaveKit kit)
    {
        if (IsSpawned && !IsOwner) return;
        SetStartKit(kit.frags, kit.flashbangs, kit.claymores);
        C4 = Math.Clamp(kit.c4, 0, C4Cap);
        ClearSupportSlot();
        TryGiveSupport((SupportKind)kit.supportSlot);
    }

    [Pending("Saved runs")]
    public void RunSaveCaptureHost(RunSavePlayer player)
    {
        if (!IsSpawned || !IsServer) return;
        player.selfRevive = HasSelfRevive;
        (player.placedClaymores, player.liveC4) = (Math.Min(_placed.Count, MostSavedStanding), Math.Min(_liveC4.Count, MostSavedStanding));
    }
}
