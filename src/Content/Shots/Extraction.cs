/*
 * Plays a won run from the last wave to its end film and takes pictures on the way.
 * WinUntilBoarding brings a map to the boarding phase and returns the player; Play then follows
 * the helicopter with the player's eyes, waits until the director reports the squad as extracted,
 * and gathers the film in two strips. LiftOffs uses the same start on every map of the catalogue,
 * but looks only at the lift-off. The small classes at the end just choose a map.
 */
using System.Globalization;

namespace Quellor.Content;

/// <summary>How a run ends that was won: the helicopter comes, the squad boards, and the last film is told.</summary>
public abstract class Extraction(string map) : Shot
{
    public override string Name => "extraction-" + map.ToLowerInvariant();

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("");
        var player = WinUntilBoarding(map);
        var craft = Scenes.FindFirst<ExtractionHelicopter>()!.Transform;
        Watch(player, craft, 2f);
        yield return "comes";
        Watch(player, craft, 2.2f);
        yield return "lands";
        while (!WaveDirector.I!.Extracted) Run(1f / 30f);
        // The second strip starts its own clock when this one is done, so its 0.6 s is about 13 s
        // after the extraction. Clear comes between them, or the first strip would still be on the
        // screen.
        yield return Strip("film", [0.3f, 1.6f, 3.2f, 4.6f, 6.4f, 7.8f, 9.4f, 10.8f, 12.4f]);
        Clear();
        yield return Strip("ends", [0.6f, 1.9f, 2.6f, 3.6f, 5f, 6.8f, 8.4f, 10f, 13f]);
        Clear();
    }

    /// <summary>The last wave is won, and the player waits where the helicopter comes down.</summary>
    internal static PlayerCombat WinUntilBoarding(string map)
    {
        GameSession.SquadInstead = [CompanionKind.Shield, CompanionKind.Engineer, CompanionKind.Harrier];
        Scenes.LoadNow(map);
        Run(1f);
        var (player, director) = (PlayerCombat.Local!, WaveDirector.I!);
        // The hold keeps the player alive through the final wave, which is left to run until the
        // helicopter is called.
        player.health!.Invulnerable.Hold(player.Object);
        player.AddWeapon(EnemyLoadout.W("Osprey")!, equip: true);
        director.StartWave(ClimbTuning.FinalWave);
        while (director.Extraction == ExtractPhase.None) Run(0.1f);
        var (zone, heading) = (director.ExtractionZone, Look.Yaw(director.ExtractionHeading));
        // Four metres behind the zone's middle and four to its right, turned the way the zone is
        // headed.
        player.motor!.Teleport(zone - heading.Forward() * 4f + heading.Right() * 4f, director.ExtractionHeading);
        while (director.Extraction != ExtractPhase.Board)
        {
            Loop.StepFor(0.2f, 1f / 20f);
            // Enemies are killed after every 0.2 s, so that none holds up the landing. ToArray
            // makes a copy, because a kill may change the list while it is walked.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        return player;
    }

    private static void Watch(PlayerCombat player, Transform craft, float seconds)
    {
        for (; seconds > 0f; seconds -= 1f / 60f)
        {
            Run(1f / 60f);
            var way = craft.Position - player.rig!.cam!.Transform.Position;
            // Pitch is negative upwards: a craft 30 degrees above the camera has Y = 0.5 in its
            // direction and gives -30. The look is set after the step, so it shows from the next
            // one on.
            player.motor!.SetLook(Look.YawOf(way), -MathF.Asin(way.Direction().Y) * Maths.RadiansToDegrees);
        }
    }

    private static void Clear() => Scenes.FindObject("Filmstrip")?.DestroyNow();

    /// <summary>From now on.</summary>
    /// <param name="moments">Seconds, nine at most.</param>
    private static string Strip(string name, float[] moments)
    {
        var (strip, time) = (new Filmstrip(), 0f);
        foreach (var moment in moments)
        {
            // Moments must rise, as only the time since the last one is run.
            Run(moment - time);
            time = moment;
            strip.Take(moment.ToString("0.0# s", CultureInfo.InvariantCulture));
        }

        strip.Show();
        return name;
    }
}

/// <summary>The helicopter lifts off on each map, however narrow the place is.</summary>
public sealed class LiftOffs : Shot
{
    private static readonly float[] Moments = [7.1f, 7.8f, 8.4f, 9f, 9.5f, 9.9f];

    public override string Name => "lift-offs";

    public override int Width => 1920;

    public override int Height => 720;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("");
        foreach (var map in MapCatalog.All)
        {
            Extraction.WinUntilBoarding(map.sceneName);
            while (!WaveDirector.I!.Extracted) Run(1f / 30f);
            var (strip, time) = (new Filmstrip(), 0f);
            foreach (var moment in Moments)
            {
                Run(moment - time);
                time = moment;
                // Measured after the step and before the picture, so the distance in the caption
                // belongs to that very frame.
                var away = Vector3.Distance(Camera.Main!.Transform.Position, Scenes.FindFirst<ExtractionHelicopter>()!.Transform.Position);
                strip.Take(FormattableString.Invariant($"{map.id} {moment:0.0} s, {away:0.0} m"));
            }

            strip.Show();
            yield return map.id;
            Scenes.FindObject("Filmstrip")?.DestroyNow();
        }
    }
}

/// <summary>In the open, by day.</summary>
public sealed class ExtractionPort() : Extraction("Zirodidez");

/// <summary>At night, in the rain.</summary>
public sealed class ExtractionNight() : Extraction("Nightweir");

/// <summary>Where the helicopter can't land.</summary>
public sealed class ExtractionRoofs() : Extraction("Emberloft");
