namespace Quellor;

/// <summary>The helicopter that lets enemy soldiers down on ropes. Red smoke shows where.</summary>
public static class EnemyHeliDrop
{
    private const float SmokeSeconds = 15f, SmokeBeside = 6f;

    /// <summary>Metres over the place to which the ropes lead: the middle of a picture of it.</summary>
    private const float Shown = 2f;

    /// <param name="id">The same on every peer.</param>
    /// <param name="heading">Level; where it comes from lies behind it.</param>
    public static void Create(int id, Vector3 land, Vector3 heading)
    {
        if (RopeTransport.Find(id).Exists() || RopeTransport.Create(id, land, heading) is not { } craft) return;
        // One must see who comes down. Past an edge or behind a wall, it would burn in the air or in a house.
        Navigation.Ray(land, land - heading * SmokeBeside, out var beside);
        SignalSmoke.Create(beside.Position, SmokeSeconds).StandsAlone = true;
        RadioVoice.Say(RadioLine.EnemyHelicopterInbound);
        // The ground itself would hide nothing from a camera that looks for its place from there, and it would end up below.
        MatchCuts.Announce("helidrop", land + Vector3.UnitY * Shown);
        PlayerHud.Local.Live()?.ShowToast("ENEMY HELICOPTER - WATCH THE RED SMOKE", outdated: () => !craft.Exists() || craft.IsLeaving);
    }

    /// <summary>A soldier takes the rope; he stands on the ground after <see cref="RopeTransport.Slide"/> seconds.</summary>
    public static void Slide(int id, EnemyRole role, int slot) => RopeTransport.Find(id)?.Slides(GameAssets.I?.Enemy(role), slot);

    public static void Leave(int id) => RopeTransport.Find(id)?.Depart();

    /// <summary>Where a soldier touches the ground.</summary>
    /// <param name="slot">His number; the ropes take turns.</param>
    public static Vector3 RopeBottom(Vector3 land, Vector3 heading, int slot) => RopeTransport.Foot(land, heading, slot) - heading * RopeTransport.BehindRope;
}
