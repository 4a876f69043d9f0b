namespace Quellor.Game.Tests;

/// <summary>A partner drops out of a running match and comes back into it.</summary>
public sealed class RejoinTests : GameTest
{
    /// <param name="how">He is when the line breaks.</param>
    /// <param name="cleared">A wave, until he is back.</param>
    [Theory]
    [InlineData("well", false, "Alive")]
    [InlineData("down", false, "Downed")]
    [InlineData("dead", true, "Alive")]
    public void Who_lost_the_line_has_his_own_back(string how, bool cleared, string now)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        var body = GameSession.I!.players[1];
        body.wallet!.SetMoney(7_777);
        partner.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        Partner.Play(4f);
        if (how == "down") body.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        if (how == "dead") body.health!.Kill(default);
        Partner.Play(0.5f);
        partner.Do(static () => ((LocalTransport)NetworkManager.Current!.Transport).Cut = true);
        if (cleared) WaveDirector.I.CompleteWave();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        body = GameSession.I.players[1];
        Assert.Equal(now, body.health!.IsDead ? "Dead" : body.health.IsDowned ? "Downed" : "Alive");
        Assert.InRange(body.wallet!.Money, 7_777, 7_777 + (cleared ? 5_000 : 0));
        if (now != "Alive") body.health.Revive(1f);
        Partner.Play(1f);
        Assert.Equal("Bandolier", again.Get(static () => string.Join(' ', PlayerCombat.Local!.perks!.Held)));
        Assert.Empty(Errors);

        // The token proves who he is, the other name that his old line may go.
        static void Ada()
        {
            Preferences.Set("quellor.coop.player", "Ada");
            Preferences.Set("zorvik.prestige.owner", "ada");
        }
    }
}
