namespace Quellor.Content;

/// <summary>What every map holds once, so that a match can be played on it.</summary>
internal static class MatchObjects
{
    /// <param name="spawns">Where players start: the place, and the yaw they look along. The first is the place to hold.</param>
    public static void Place(MapKit kit, params ReadOnlySpan<(Vector3 At, float Yaw)> spawns)
    {
        kit.Group("Match");
        var points = new Transform[spawns.Length];
        for (var i = 0; i < spawns.Length; i++) points[i] = kit.Spawn(i, spawns[i].At, spawns[i].Yaw);
        var session = new SceneObject("GameSession");
        session.Add<NetworkObject>();
        session.Add<GameSession>(match => match.playerSpawns = points);
        session.Add<NetFxRelay>();
        var director = new SceneObject("WaveDirector");
        director.Add<NetworkObject>();
        director.Add<WaveDirector>();
        director.Add<BossTopLive>();
        var breakables = new SceneObject("Destructibles");
        breakables.Add<NetworkObject>();
        breakables.Add<DestructibleManager>(manager => manager.items = kit.Breakables);
        new SceneObject("Economy").Add<Economy>();
        new SceneObject("Warning lights").Add<BeaconBlink>();
    }
}
