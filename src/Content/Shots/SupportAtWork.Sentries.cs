/*
 * Sentries plays one continuous story through simulated keys: place two sentries, let them fire
 * until they vent, carry one, replace one, destroy one. Each step needs the sentries left by the
 * step before.
 */
namespace Quellor.Content;

// A player sets up both sentries, and they do their work.
public sealed partial class SupportAtWork
{
    private static IEnumerable<string> Sentries(PlayerEquipment gear)
    {
        Go(Stand, 8f);
        gear.AddSentries(1);
        Run(0.4f);
        yield return "sentry-pouch";
        Press("key/3", 0.5f);
        yield return "sentry-ghost";
        Press("mouse/leftButton", 1f);
        yield return "sentry-stands";
        // A step to the right, so that the second sentry gets a place beside the first.
        Go(Stand + Right * 1.6f, 8f);
        gear.AddGrenadeSentry();
        Press("key/3", 0.5f);
        Press("mouse/leftButton", 0.5f);
        gear.ServerFitArmor();
        Run(0.5f);
        yield return "sentry-both";

        // These soldiers can't be hurt, so the sentries keep their targets and fire long enough to
        // glow and then vent.
        foreach (var (ahead, aside) in (ReadOnlySpan<(float, float)>)[(17f, -2f), (19f, 1f), (21f, 3f)]) Soldier(ahead, aside);
        Go(Stand - Ahead * 1.5f - Right * 1.2f, 4f);
        Run(1.1f);
        yield return "sentry-firing";
        // From ahead of the sentries, turned by 125 degrees to look back at them.
        Go(Stand + Ahead * 3.4f - Right * 2.2f, 2f, Yaw + 125f);
        Run(2.6f);
        yield return "sentry-glowing";
        Run(0.9f);
        yield return "sentry-venting";

        Go(Stand + Ahead * 0.1f - Right * 0.2f, 18f);
        Run(0.3f);
        yield return "sentry-move";
        // Fed directly because the key has to stay down for 0.85 s, while Press lets go after 0.1
        // s.
        InputDevices.Feed("key/f", 1f);
        Run(0.85f);
        InputDevices.ReleaseAll();
        Run(0.3f);
        yield return "sentry-carried";
        Press("mouse/leftButton", 1f);
        Go(Stand - Ahead * 2f, 6f);
        gear.AddSentries(1);
        Press("key/3", 0.5f);
        yield return "sentry-replaces";
        Press("mouse/rightButton", 0.2f);
        gear.WeakestSentry!.Health.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        Run(0.12f);
        yield return "sentry-destroyed";
    }
}
