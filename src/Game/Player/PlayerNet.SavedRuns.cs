namespace Quellor;

// The host keeps the run for both players, but each of them alone knows what he carries.
public sealed partial class PlayerNet
{
    private static readonly RemoteCall<PlayerNet, (byte[] kit, bool restored, bool fights)> CarriedKit =
        new(SendTo.Host, static (player, told) => RunSaveRuntime.I.Live()?.ServerPartnerKit(player, RunSaveCodec.DecodeKit(told.kit), told.restored, told.fights));

    private static readonly RemoteCall<PlayerNet, (byte[] kit, RunTotal lifetimeEarned, int firstWave, string title, string line, PrestigeNetBuild build)> GetsBack =
        new(SendTo.Owner, static (_, saved) => RunSaveRuntime.I.Live()?.TakeSavedKit(RunSaveCodec.DecodeKit(saved.kit), saved.lifetimeEarned, saved.firstWave, saved.title, saved.line, saved.build));

    /// <summary>Guest: tells the host what is to be saved.</summary>
    /// <param name="restored">What the host had kept has been put on.</param>
    /// <param name="fights">The wave is under way, and he has told before what he had when it began.</param>
    internal void TellKit(byte[] kit, bool restored, bool fights = false) => CarriedKit.Send(this, (kit, restored, fights));

    /// <summary>Host: gives the player back what he had.</summary>
    /// <param name="firstWave">From which on he has been there.</param>
    /// <param name="title">With the line below it, what he is told.</param>
    internal void ReturnKit(byte[] kit, int lifetimeEarned, int firstWave, string title, string line, PrestigeNetBuild build) =>
        GetsBack.Send(this, (kit, lifetimeEarned, firstWave, title, line, build));
}
