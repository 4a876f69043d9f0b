/*
 * Builds a map, stops its waves and moves the local player from one place to the next, yielding a
 * name at each. Play begins at the first spawn and the farthest gate, then sets a soldier and a
 * comrade before the player in a direction that is clear. Plant looks for a plant one can stand
 * beside, and Walls fills the remaining places. Both choose from navigation data, ray casts and
 * object names, so what they find depends on how the map names and builds its things. See does
 * every move and makes the picture's name.
 */
namespace Quellor.Content;

/// <summary>
/// Eight places of a map through a player's own eyes: two views, a soldier, a comrade, and what one stands before most often: walls of different make, and a plant.
/// They are found by themselves, so a new map has them too. Derive one for each map.
/// </summary>
public abstract class PlayerEyes(SceneDefinition map) : Shot
{
    private const float Near = 1.5f, EyeHeight = 1.6f, Apart = 6f;
    private const int Places = 8;

    /// <summary>
    /// Matched anywhere in an object's name and with regard to case: "Tree_03" counts, "tree_03"
    /// does not.
    /// </summary>
    private static readonly string[] Plants = ["Tree", "Bush", "Hedge", "Palm", "Grass", "Shrub", "Sward"];

    /// <summary>
    /// Where the player has already stood before a wall. Walls adds to it, so that no later wall is
    /// chosen within 6 m of one of these.
    /// </summary>
    private readonly List<Vector3> _seen = [];

    public override string Name => "player-" + map.Name.ToLowerInvariant();

    public override IEnumerable<float> Prepare() => map.Prepare();

    public override void Build()
    {
        // Set before the map is built, so that the build already meets the empty squad.
        GameSession.SquadInstead = [];
        map.Build();
    }

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Enabled = false;
        var starts = GameSession.I!.playerSpawns;
        var (hold, yaw) = (starts[0].Position, Look.YawOf(starts[0].Forward));
        yield return See("1-start", hold, yaw, 0f);
        // The gate farthest from the start, seen from 2.5 m in front of it with the view back
        // towards the start.
        var gate = Scenes.FindAll<SpawnRegion>().OrderByDescending(region => Vector3.Distance(region.gate!.Position, hold)).First().gate!;
        yield return See("2-far", gate.TransformPoint(new Vector3(0f, 0f, 2.5f)), Look.YawOf(hold - gate.Position), 0f);

        // Tries 24 directions, 15 degrees apart, from the spawn's own onwards, and takes the first
        // where a sphere of 0.4 m meets nothing for 4 m. The map must offer at least one, as First
        // throws without a match. The figures then stand 1.8 m along it.
        var clear = Enumerable.Range(0, 24).Select(step => yaw + step * 15f)
            .First(way => !Physics.SphereCast(hold + Vector3.UnitY * 1.2f, 0.4f, Look.Yaw(way).Forward(), 4f, Combatant.EnvMask, out _));
        var before = hold + Look.Yaw(clear).Forward() * 1.8f;
        var soldier = new SceneObject("Soldier").Add<SoldierBody>();
        soldier.Preview = new SoldierBody.PreviewSignals { engaged = true };
        soldier.Build(GameAssets.I!.Enemy(EnemyRole.Standard));
        soldier.Transform.SetPose(before, Look.Yaw(clear + 180f));
        yield return See("3-soldier", hold, clear, 4f);
        soldier.Object.DestroyNow();
        // The length of the map's name picks the comrade, so maps can differ while one map gets
        // the same comrade each time. The soldier had to go first, as both use the same spot.
        var comrade = Companions.Stand(CompanionDefs.All[map.Name.Length % CompanionDefs.Count], before, clear + 205f);
        // Until whoever carries a shield looks over it.
        Run(4f);
        yield return See("4-comrade", hold, clear, 4f);
        comrade.Object.DestroyNow();

        // Four places remain. A plant takes one and leaves three walls, numbered 6 to 8; without
        // one there are up to four, numbered 5 to 8.
        var left = Places - 4;
        if (Plant() is var (at, towards))
        {
            left--;
            yield return See("5-plant", at, Look.YawOf(towards - at), 8f);
        }

        // ToArray finishes the search before See moves the player for the first of these.
        foreach (var (stand, face, what) in Walls().Take(left).ToArray())
            yield return See($"{Places - left-- + 1}-{what}", stand, face, 6f);
    }

    /// <summary>
    /// Turns the player's body and his look, then plays 0.4 s before the picture. In the name,
    /// spaces become underscores.
    /// </summary>
    private string See(string name, Vector3 at, float yaw, float down)
    {
        var motor = PlayerCombat.Local!.motor!;
        motor.Teleport(at, yaw);
        motor.SetLook(yaw, down);
        Run(0.4f);
        return name.ToLowerInvariant().Replace(' ', '_');
    }

    /// <summary>Beside the tallest plant that one can stand before.</summary>
    private static (Vector3 At, Vector3 Towards)? Plant()
    {
        foreach (var renderer in Scenes.FindAll<MeshRenderer>()
            .Where(one => Plants.Any(word => one.Object.Name.Contains(word, StringComparison.Ordinal)) && one.Bounds.Size is { X: < 12f, Z: < 12f })
            .OrderByDescending(one => one.Bounds.Size.Y))
        {
            var bounds = renderer.Bounds;
            var foot = bounds.Center with { Y = bounds.Min.Y };
            for (var yaw = 0f; yaw < 360f; yaw += 45f)
            {
                // Half the plant's wider side, 2.5 m at most, and 0.8 m more: 1.8 m from a bush 2
                // m wide, but 3.3 m from a tree 8 m wide, which is beneath its crown.
                var away = MathF.Min(MathF.Max(bounds.Size.X, bounds.Size.Z) * 0.5f, 2.5f) + 0.8f;
                if (!Navigation.Sample(foot + Look.Yaw(yaw).Forward() * away, 0.5f, out var ground)) continue;
                var eyes = ground + Vector3.UnitY * EyeHeight;
                // The ray runs level at eye height and stops 0.8 m short of the distance asked
                // for, so that the plant's own middle does not count as an obstacle.
                if (!Physics.Ray(eyes, (foot with { Y = eyes.Y } - eyes).Direction(), away - 0.8f, Combatant.EnvMask, out _)) return (ground, foot);
            }
        }

        return null;
    }

    /// <summary>Enemies' rooms behind a gate: players never stand in one.</summary>
    private static bool IsIn(Transform gate, Vector3 at)
    {
        // A gate's forward side is the map, so a negative dot product means behind it. The limits
        // of 3 m in height and 10 m in distance keep other parts of the map behind the gate from
        // counting as its room.
        var off = at - gate.Position;
        // Entrances look into the map.
        return Vector3.Dot(off, gate.Forward) < 0f && MathF.Abs(off.Y) < 3f && off.Length() < 10f;
    }

    /// <summary>Before walls of different make, the commonest first, and not twice at the same place.</summary>
    private IEnumerable<(Vector3 At, float Yaw, string What)> Walls()
    {
        var found = new Dictionary<string, List<(Vector3 At, float Yaw)>>();
        var ground = Navigation.Triangles();
        var rooms = Scenes.FindAll<SpawnRegion>().Select(static region => region.gate!).ToList();
        for (var i = 0; i < ground.Count; i++)
            for (var yaw = 0f; yaw < 360f; yaw += 90f)
            {
                var (at, way) = (ground.Center(i), Look.Yaw(yaw).Forward());
                // Drops directions with nothing within 9 m, and walls met at a slant: below 0.8
                // the view is more than about 37 degrees off straight.
                if (!Physics.Ray(at + Vector3.UnitY * EyeHeight, way, 9f, Combatant.EnvMask, out var wall) || MathF.Abs(Vector3.Dot(wall.Normal, way)) < 0.8f) continue;
                // Walls are of one make if material and first part of the object's name agree:
                // "Brick" on "Wall_12" gives "Brick Wall". Without a material only the object's
                // part counts.
                var what = (wall.Collider.Object.Get<MeshRenderer>().Live()?.Material.Live()?.Name ?? "") + " " + wall.Collider.Object.Name.Split('_', ' ')[0];
                // Brings the viewer to 1.5 m from the wall: 3.5 m forward if it is 5 m away, 0.5 m
                // back if it is 1 m away. Sample then puts the point on walkable ground or rejects
                // it.
                var stand = at + way * (wall.Distance - Near);
                if (!Navigation.Sample(stand, 0.3f, out stand) || rooms.Exists(room => IsIn(room, stand))) continue;
                if (!found.TryGetValue(what, out var places)) found[what] = places = [];
                places.Add((stand, yaw));
            }

        // The commonest is the make met from the most pairs of ground triangle and direction. Ties
        // go by name, which keeps the order the same from run to run.
        foreach (var (what, places) in found.OrderByDescending(one => one.Value.Count).ThenBy(one => one.Key, StringComparer.Ordinal))
        {
            // The first place more than 6 m from all used ones. Find gives the default when there
            // is none, and that make is then skipped.
            var place = places.Find(one => _seen.TrueForAll(other => Vector3.Distance(one.At, other) > Apart));
            if (place == default) continue;
            _seen.Add(place.At);
            yield return (place.At, place.Yaw, what);
        }
    }
}

/// <summary>
/// Name, preparation and scene all come from the map handed to the base, so these classes need no
/// body.
/// </summary>
public sealed class ZirodidezEyes() : PlayerEyes(new Zirodidez());

public sealed class RedlineEyes() : PlayerEyes(new Redline());

public sealed class DustlineEyes() : PlayerEyes(new Dustline());

public sealed class RimeyardEyes() : PlayerEyes(new Rimeyard());

public sealed class ChaffmoorEyes() : PlayerEyes(new Chaffmoor());

public sealed class NightweirEyes() : PlayerEyes(new Nightweir());

public sealed class StillcraneEyes() : PlayerEyes(new Stillcrane());

public sealed class PanefallEyes() : PlayerEyes(new Panefall());

public sealed class EmberloftEyes() : PlayerEyes(new Emberloft());

public sealed class KilnscarEyes() : PlayerEyes(new Kilnscar());
