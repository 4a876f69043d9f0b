/*
 * Plays each map of the catalogue in turn: loads it without a squad and with full cinematics,
 * kills the player after 6 s and collects the moments that follow into one filmstrip a map.
 */
namespace Quellor.Content;

/// <summary>The film of a lost run on each map, with its report.</summary>
public sealed class EndFilms : Shot
{
    private static readonly float[] Moments = [3f, 3.8f, 4.6f, 6f, 8f, 12f];

    public override string Name => "end-films";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start("");
        foreach (var map in MapCatalog.All)
        {
            GameSession.SquadInstead = [];
            GameSettings.SetCinematics(GameSettings.CinematicsFull);
            Scenes.LoadNow(map.sceneName);
            Run(6f);
            PlayerCombat.Local!.health!.Kill(default);
            var (strip, time) = (new Filmstrip(), 0f);
            foreach (var moment in Moments)
            {
                // Moments count from the kill and must rise, since only the difference is run: 3
                // s, then 0.8 s.
                Run(moment - time);
                time = moment;
                strip.Take(FormattableString.Invariant($"{map.id} {moment:0.0}"));
            }

            strip.Show();
            yield return map.id;
            Scenes.FindObject("Filmstrip")?.DestroyNow();
        }
    }
}
