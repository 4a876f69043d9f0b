/*
 * Pays kills into the local player's wallet during a trial and checks what the HUD makes of them:
 * texts in the first test, the tick sound in the second. The first test is one long sequence, in
 * which later parts build on the texts and the kill count that earlier ones left, so its steps
 * can't be reordered.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class KillPopupTests : GameTest
{
    [Fact]
    public void Kills_in_quick_succession_add_up_and_are_counted()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        var wallet = PlayerCombat.Local!.wallet!;
        wallet.Add(40, PayKind.Kill);
        Loop.StepFor(0.2f, 1f / 30f);
        wallet.Add(40, PayKind.Kill);
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.Equal(["+$80", "DOUBLE KILL"], Shown());
        wallet.Add(60, PayKind.Headshot);
        wallet.Add(12, PayKind.Assist);
        Loop.StepFor(0.1f, 1f / 30f);
        // The headshot gets a line of its own, so the sum stays at 80, yet it counts as the third
        // kill. The assist gets a line and counts for nothing.
        Assert.Equal(["+$80", "HEADSHOT  +$60", "ASSIST  +$12", "TRIPLE KILL"], Shown());
        HudPrefs.SetMode(HudMode.Full);
        KillJuice.OnChallengeStep(ChallengeKind.Frenzy, 3, 4);
        KillJuice.OnChallengeStep(ChallengeKind.Headshots, 2, 4);
        Assert.Equal("QUICK KILLS  3/4", Shown()[^1]);
        Loop.StepFor(2f, 1f / 30f);
        Assert.Empty(Shown());
        // Told before the kill that made it.
        KillJuice.OnChallengeStep(ChallengeKind.CleanStreak, 1, 5);
        Assert.Empty(Shown());
        wallet.Add(40, PayKind.Kill);
        Assert.Equal("NO-DAMAGE KILLS  1/5", Shown()[^1]);
        KillJuice.OnChallengeStep(ChallengeKind.Frenzy, 2, 4);
        Assert.Equal("NO-DAMAGE KILLS  1/5\nQUICK KILLS  2/4", Shown()[^1]);
        // The same blast kills another one.
        KillJuice.OnChallengeStep(ChallengeKind.CleanStreak, 2, 5);
        KillJuice.OnChallengeStep(ChallengeKind.Frenzy, 3, 4);
        Assert.Equal("NO-DAMAGE KILLS  2/5\nQUICK KILLS  3/4", Shown()[^1]);

        // The name patterns are joined before && applies, so all of them need KillPopups as
        // parent. Callers read the challenge line with [^1] and so depend on the order in which
        // FindAll returns the texts.
        static List<string> Shown() =>
            [.. Scenes.FindAll<LocText>().Where(text => text.Enabled && text.Object.Name is ['P', 'o', 'p', ..] or "Multi" or "Streak" && text.Rect.Parent!.Object.Name == "KillPopups").Select(text => text.Text)];
    }

    [Fact]
    public void Kills_of_one_blast_tick_once()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        var wallet = PlayerCombat.Local!.wallet!;
        wallet.Add(40, PayKind.Kill);
        wallet.Add(40, PayKind.Kill);
        Loop.Step(1f / 30f);
        for (var i = 0; i < 6; i++) wallet.Add(40, PayKind.Kill);
        Assert.Single(Scenes.FindAll<SoundSource>(), static source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith("UI/tick__row", StringComparison.Ordinal));
    }
}
