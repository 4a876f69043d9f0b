namespace Quellor;

// The host keeps the run for both players, but each of them alone knows what he carries.
public sealed partial class PlayerNet
{
    private static readonly RemoteCall<PlayerNet, (byte[] kit, bool restored)> CarriedKit =
        new(SendTo.Host, static (player, told) => RunSaveRuntime.I.Live()?.ServerPartnerKit(player, RunSaveCodec.DecodeKit(told.kit), told.restored));

    private static readonly RemoteCall<PlayerNet, (byte[] kit, int lifetimeEarned, int nextWave, string note, PrestigeNetBuild build)> GetsBack =
        new(SendTo.Owner, static (_, saved) => RunSaveRuntime.I.Live()?.TakeSavedKit(RunSaveCodec.DecodeKit(saved.kit), saved.lifetimeEarned, saved.nextWave, saved.note, saved.build));

    /// <summary>Guest: tells the host what is to be saved.</summary>
    /// <param name="restored">What the host had kept has been put on.</param>
    internal void TellKit(byte[] kit, bool restored) => CarriedKit.Send(this, (kit, restored));

    /// <summary>Host: gives the player back what he had.</summary>
    internal void ReturnKit(byte[] kit, int lifetimeEarned, int nextWave, string note, PrestigeNetBuild build) =>
        GetsBack.Send(this, (kit, lifetimeEarned, nextWave, note, build));
}
