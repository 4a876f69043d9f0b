/*
 * Drives the game by key presses alone, apart from one forced death, and yields picture names
 * along the way. Play alternates between Press, Run and Step: the waits give each screen time to
 * appear, and Step pictures it in three window sizes. The steps build on each other, since every
 * key acts on whatever the one before has left open or selected. A change in the order of a menu's
 * entries or in its timing therefore shifts all that comes after.
 */
namespace Quellor.Content;

/// <summary>
/// The whole road of a player with a keyboard: from the splash into a match, to its end, and into the next one. Each step is seen on a small
/// window, a usual one and a very wide one.
/// </summary>
public sealed class MenuTour : Shot
{
    private static readonly (int Width, int Height)[] Sizes = [(1920, 1080), (3440, 1440), (1280, 720)];

    public override string Name => "tour";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start();
        Run(0.9f);
        foreach (var picture in Step("01-splash")) yield return picture;
        Run(3f);
        foreach (var picture in Step("02-welcome")) yield return picture;
        Press("key/enter");
        Run(1f);
        foreach (var picture in Step("02-menu")) yield return picture;
        Press("key/enter");
        Run(1.2f);
        foreach (var picture in Step("03-maps")) yield return picture;
        Press("key/enter");
        Run(0.3f);
        foreach (var picture in Step("04-loading")) yield return picture;
        Run(3f);
        foreach (var picture in Step("05-first-step")) yield return picture;
        Run(9f);
        foreach (var picture in Step("06-match")) yield return picture;
        Press("key/escape");
        Run(0.5f);
        foreach (var picture in Step("07-pause")) yield return picture;
        Press("key/downArrow");
        Press("key/enter");
        Run(0.4f);
        foreach (var picture in Step("08-settings")) yield return picture;
        Press("key/escape");
        Run(0.3f);
        Press("key/upArrow");
        Press("key/upArrow");
        Press("key/enter");
        Run(0.4f);
        foreach (var picture in Step("09-question")) yield return picture;
        Press("key/escape");
        Press("key/escape");
        Run(1f);
        foreach (var picture in Step("10-back-in-the-match")) yield return picture;
        Fall();
        Run(1.3f);
        foreach (var picture in Step("11-game-over")) yield return picture;
        Run(7f);
        foreach (var picture in Step("12-report")) yield return picture;
        Press("key/enter");
        Run(5f);
        foreach (var picture in Step("13-again")) yield return picture;
    }

    /// <summary>The first enemy of the wave is the better shot.</summary>
    private static void Fall()
    {
        // Waits in quarters of a second, 240 times at most, which is 60 s of play. The kill below
        // needs an enemy as its attacker, so it cannot come before the first one is alive.
        for (var i = 0; i < 240 && EnemyAI.Alive.Count == 0; i++) Run(0.25f);
        var enemy = EnemyAI.Alive[0];
        PlayerCombat.Local!.health!.Kill(new DamageInfo { amount = 999f, attacker = enemy.Object, attackerTeam = Team.Enemies, origin = enemy.Transform.Position });
    }

    private static IEnumerable<string> Step(string name)
    {
        // The height alone tells the pictures apart, as in 01-splash-1080, 01-splash-1440 and
        // 01-splash-720, so no two sizes may share one. One frame runs after each resize before
        // the picture. Play goes on in the last size, 1280 by 720.
        foreach (var (width, height) in Sizes)
        {
            Screen.Resize(width, height);
            Run(1f / 60f);
            yield return $"{name}-{height}";
        }
    }

    private static void Press(string key)
    {
        // Holds the key for 0.05 s and leaves it up for 0.15 s, so two presses of the same key
        // count as two. Each press costs 0.2 s of play.
        InputDevices.Feed(key, 1f);
        Run(0.05f);
        InputDevices.Feed(key, 0f);
        Run(0.15f);
    }
}
