namespace Quellor;

/// <summary>Lets partners see and hear what happens on the host: shots with their marks, and blows. It sits beside the match itself.</summary>
public sealed class NetFxRelay : NetworkComponent
{
    private const float SoundRange = 70f;

    /// <summary>A lost effect isn't worth sending again.</summary>
    private static readonly RemoteCall<NetFxRelay, ((int weapon, ulong shooter) gun, Vector3 muzzle, Vector3 forward, Vector3[] ends, Vector3[] normals, byte[] kinds, bool suppressed, Vector3[] holes)> Shot = new(
        SendTo.Clients, (_, fx) => Ballistics.PlayRemoteFx(new ShotFx
        {
            weapon = fx.gun.weapon, shooter = fx.gun.shooter, muzzle = fx.muzzle, forward = fx.forward, ends = fx.ends, normals = fx.normals, kinds = fx.kinds, suppressed = fx.suppressed, holes = fx.holes,
        }), Delivery.Unreliable);

    private static readonly RemoteCall<NetFxRelay, (Sfx sound, Vector3 position, Factor volume, Factor pitch)> Sound = new(
        SendTo.Clients, (_, heard) => AudioPlayer.Play3D(heard.sound, heard.position, heard.volume, heard.pitch, SoundRange));

    /// <summary>Plays a sound in the world here and, on the host, for the partners.</summary>
    public static void PlayForAll(Sfx sound, Vector3 position, float volume, float pitch = 1f)
    {
        AudioPlayer.Play3D(sound, position, volume, pitch, SoundRange);
        if (Net.HasRemotePeers && GameSession.I.Live()?.Object.Get<NetFxRelay>() is { } relay) relay.BroadcastSound(sound, position, volume, pitch);
    }

    /// <summary>For code that has played the sound here already.</summary>
    public void BroadcastSound(Sfx sound, Vector3 position, float volume, float pitch)
    {
        if (IsServer && Net.HasRemotePeers) Sound.Send(this, (sound, position, volume, pitch));
    }

    protected override void OnSpawned()
    {
        if (IsServer) Ballistics.BroadcastFx = Broadcast;
    }

    protected override void OnDespawned()
    {
        if (Ballistics.BroadcastFx == Broadcast) Ballistics.BroadcastFx = null;
    }

    /// <param name="shooter">Has drawn its own shot already.</param>
    private void Broadcast(ShotFx fx, ulong shooter)
    {
        if (!Net.HasRemotePeers) return;
        Shot.Send(this, ((fx.weapon, fx.shooter), fx.muzzle, fx.forward, fx.ends, fx.normals, fx.kinds, fx.suppressed, fx.holes), except: shooter == Ballistics.NoClient ? null : shooter);
    }
}
