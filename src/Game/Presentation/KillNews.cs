namespace Quellor;

/// <summary>What the feed says when somebody of note has fallen, and what the commander makes of it.</summary>
public static class KillNews
{
    private const string Down = " DOWN", ShotDown = " SHOT" + Down, Neutralised = " NEUTRALISED", Left = " LEFT";

    private static readonly string[] BossLines = ["{0} is down. Good effect on target.", "{0} is down. Outstanding work.", "{0} neutralised. Keep pushing."];

    /// <summary>The line for a fallen enemy, or null for the many who aren't worth one.</summary>
    /// <param name="name">As players call it.</param>
    /// <param name="standing">Others of the same name who still stand.</param>
    public static (string Title, CalloutStyle Style)? Of(EnemyRole role, string name, int standing)
    {
        var loud = name.ToUpperInvariant();
        return EnemyArchetype.Of(role).news switch
        {
            EnemyNews.Down => (loud + Down, CalloutStyle.Notable),
            EnemyNews.Neutralised => (loud + Neutralised, CalloutStyle.Objective),
            EnemyNews.ShotDown => (loud + ShotDown, CalloutStyle.Boss),
            EnemyNews.BigOneDown when standing > 0 => ($"{loud}: {Numbers.Of(standing)}{Left}", CalloutStyle.Notable),
            EnemyNews.BigOneDown => (loud + Down, CalloutStyle.Boss),
            _ => null,
        };
    }

    /// <summary>It tells of somebody who has fallen, not of somebody who comes or fires.</summary>
    public static bool IsKill(string title) => title.EndsWith(Down, StringComparison.Ordinal) || title.EndsWith(Neutralised, StringComparison.Ordinal) || title.EndsWith(Left, StringComparison.Ordinal);

    /// <summary>It came from the sky, where nobody counts as a man down.</summary>
    public static bool IsAircraft(string title) => title.EndsWith(ShotDown, StringComparison.Ordinal);

    /// <summary>The commander's word on the big one who fell, by his name.</summary>
    public static string Praise(string title)
    {
        var loud = title.Replace(ShotDown, "", StringComparison.Ordinal).Replace(Down, "", StringComparison.Ordinal);
        var boss = BossDefs.All.Concat(Bosses2.Rows).FirstOrDefault(boss => boss.name.Equals(loud, StringComparison.OrdinalIgnoreCase));
        var name = boss?.name ?? (loud.Length == 0 ? "" : loud[0] + loud[1..].ToLowerInvariant());
        // Of several nobody says that they "is" down.
        return (name.EndsWith('s') ? BossLines[^1] : Dice.Effects.Pick(BossLines)).Replace("{0}", name, StringComparison.Ordinal);
    }
}
