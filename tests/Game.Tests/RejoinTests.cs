/*
 * Plays two-player matches in which the partner's line is cut or he leaves, brings him back, and
 * checks what the host gives him again and what both of them read. The host's game is the one the
 * test itself runs in: GameSession.I and the other statics mean his, while the same names inside
 * Do or Get mean the partner's. Partner.Play and Partner.Step advance both games, Loop outside of
 * Do the host's alone, and StepAlone one partner's alone. Cut breaks a line without a farewell,
 * after which Coop.Guest brings a fresh game with the same setup, whereas Leave and Coop.Join take
 * the same game out and in again. What is to be kept needs some play before the line goes, which
 * is why seconds pass ahead of a Cut.
 */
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
        // Ada runs in the partner's game. The second game below is given the same setup, and by
        // that he is known again.
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        // With the director disabled the wave doesn't go on by itself: it ends where the test
        // calls CompleteWave.
        WaveDirector.I.Enabled = false;
        var body = GameSession.I!.players[1];
        body.wallet!.SetMoney(7_777);
        // The perk is granted in the partner's game alone, so the 4 s that follow are needed for
        // it to become known beyond that game before the line is cut.
        partner.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        Partner.Play(4f);
        DamageShare.Record(new DamageInfo { attacker = body.Object, attackerTeam = Team.Players }, applied: 300f);
        if (how == "down") body.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        // He has to be down or dead before the line breaks, for it is this state that he must find
        // again.
        if (how == "dead") body.health!.Kill(default);
        Partner.Play(0.5f);
        partner.Cut();
        // The wave ends while he is away, so the one who left dead is due to stand when he
        // returns.
        if (cleared) WaveDirector.I.CompleteWave();

        using var again = Coop.Guest(Ada);
        // The old body may still be in the list for a while after the cut. The wait ends when a
        // second player is there who isn't that body, or after 900 steps, which are 15 s.
        for (var left = 900; left > 0 && (GameSession.I.players.Count < 2 || GameSession.I.players[1] == body); left--) Partner.Step(1f / 60f);
        // Before he has said who he is.
        Economy.I!.Award(GameSession.I.players[1], 300, PayKind.Other);
        Partner.Play(4f);
        body = GameSession.I.players[1];
        Assert.Equal(now, body.health!.IsDead ? "Dead" : body.health.IsDowned ? "Downed" : "Alive");
        // The 7,777 that he had and the 300 paid to the new body must add up to 8,077: giving back
        // the old sum may not wipe out what came in meanwhile. A cleared wave pays too, so that
        // case allows up to 5,000 more.
        Assert.InRange(body.wallet!.Money, 8_077, 8_077 + (cleared ? 5_000 : 0));
        // This 300 is the damage recorded before the cut, not the award of the same size.
        Assert.Equal(300, body.Object.Get<PlayerNet>()!.ServerStats.dKit);
        // His perks are read once he stands, so the one who is back down is helped up first.
        if (now != "Alive") body.health.Revive(1f);
        Partner.Play(1f);
        Assert.Equal("Bandolier", again.Get(static () => string.Join(' ', PlayerCombat.Local!.perks!.Held)));
        Assert.Empty(Errors);
    }

    /// <summary>Nobody who has kept clear of harm meanwhile loses by it, and whoever helps him up is paid.</summary>
    [Fact]
    public void Who_is_back_down_has_not_been_hit_again()
    {
        // An empty squad leaves no companion who could help him up in the meantime. The tests
        // about companions set null instead.
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(5f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        GameSession.I!.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.5f);
        partner.Cut();
        // Counting starts after the blow that put him down, so whatever is counted here would come
        // from his return.
        var hits = 0;
        GameEvents.Damaged.ListenAlways((body, _) => hits += body.IsPlayerBody ? 1 : 0);

        using var again = Coop.Guest(Ada);
        // Waits until his own game has a body for him, for at most 15 s; the 4 s after it let his
        // old state arrive.
        for (var left = 900; left > 0 && !again.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        Partner.Play(4f);
        var (host, guest) = (GameSession.I.players[0], GameSession.I.players[1]);
        // He must be down again without a Damaged event for any player: the state is put back, not
        // reached by a second blow.
        Assert.Equal((true, 0), (guest.health!.IsDowned, hits));
        var money = host.wallet!.Money;
        Economy.I!.AwardRevive(host, guest.health);
        // The host's wallet must grow by the whole bonus, as for anybody else who is helped up.
        Assert.Equal(money + EconomyTuning.ReviveBonus, host.wallet.Money);
        Assert.Empty(Errors);
    }

    /// <summary>The host would refuse each thing that he still seems to carry.</summary>
    [Fact]
    public void Who_is_back_down_and_bleeds_out_has_lost_what_the_dead_lose()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        var body = GameSession.I!.players[1];
        // Mines are counted twice, in the host's books here and in the partner's own pouch below.
        // Both have to be filled, or the two games would disagree from the start.
        body.Object.Get<PlayerEquipment>()!.ServerStock(EquipmentUse.Claymore, 3);
        partner.Do(static () =>
        {
            PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddClaymores(3);
            PlayerCombat.Local.perks!.Grant(Perk.QuickDraw, Perk.None, out _);
        });
        Partner.Play(4f);
        body.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        // In each of the 60 rounds the host takes nine frames and the guest one: 9 s pass for the
        // host, 1 s for the guest, and the host's messages reach him in heaps.
        for (var left = 60; left > 0; left--)
        {
            // His machine is slow after loading: he hears what he had and that he is down in one frame.
            for (var more = 8; more > 0; more--) Loop.Step(1f / 60f);
            Partner.Step(1f / 60f);
        }

        // Makes sure that he did come back down, since otherwise the death below would test
        // something else.
        Assert.True(GameSession.I.players[1].health!.IsDowned);
        GameSession.I.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        // The end of the wave brings the dead back, and only then can be read what he still has.
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        // Alive, with one frag, but without the three claymores and the perk. The values are read
        // in his own game, because it is there that he would seem to carry them.
        Assert.Equal((true, 1, 0, 0), again.Get(static () =>
            (PlayerCombat.Local!.health!.IsAlive, PlayerCombat.Local.Object.Get<PlayerEquipment>()!.Frags, PlayerCombat.Local.Object.Get<PlayerEquipment>()!.Claymores, PlayerCombat.Local.perks!.Count)));
        Assert.Empty(Errors);
    }

    /// <summary>Had he stayed, they would still stand there. In his pouch he would lose them.</summary>
    [Fact]
    public void Who_is_back_dead_is_paid_for_his_mines()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        var body = GameSession.I!.players[1];
        // He is put at a known place and yaw, from which the mine can be laid.
        body.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        body.wallet!.SetMoney(7_000);
        body.Object.Get<PlayerEquipment>()!.ServerStock(EquipmentUse.Claymore, 1);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddClaymores(1));
        Partner.Play(4f);
        // The key takes the mine in hand and the button lays it. They go through his input, so the
        // host learns of it as in play.
        partner.Do(static () => InputDevices.Tap("key/h"));
        Partner.Play(0.5f);
        partner.Do(static () => InputDevices.Tap("mouse/leftButton"));
        Partner.Play(1f);
        // The mine must stand before he dies, or there would be nothing to pay for.
        Assert.Equal(1, body.Object.Get<PlayerEquipment>()!.PlacedClaymores);
        body.health!.Kill(default);
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        body = GameSession.I.players[1];
        // For the one mine laid he gets half of the station's price on top of his 7,000. He is
        // still dead, so the money doesn't wait for the next wave.
        Assert.Equal((true, 7_000 + EquipmentStation.PriceOf(EquipmentKind.Claymores) / 2), (body.health!.IsDead, body.wallet!.Money));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_left_while_he_helped_somebody_up_finds_his_pay()
    {
        // Without companions nobody but the partner can help the host up.
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        guest.wallet!.SetMoney(7_000);
        host.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        // One unit beside the host, so that he is near enough to help.
        guest.Object.Get<PlayerNet>()!.ServerTeleport(host.Transform.Position + Vector3.UnitX, 0f);
        Partner.Play(0.3f);
        // The hold is set on the host's side directly, with no key pressed in the partner's game.
        host.Object.Get<Downable>()!.ServerHumanHold(guest, holding: true);
        Partner.Play(0.5f);
        // Half a second into the hold he goes, with a proper farewell this time and not by a cut.
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        Coop.Join(partner);
        Partner.Play(4f);
        guest = GameSession.I.players[1];
        // Both the bonus and the count of one revive must be found on the body that he gets on his
        // return, not only on the one that he left behind.
        Assert.Equal((7_000 + EconomyTuning.ReviveBonus, 1), (guest.wallet!.Money, guest.Object.Get<PlayerNet>()!.ServerStats.revives));
        Assert.Empty(Errors);
    }

    /// <summary>The host hears who he is and that he goes in one frame.</summary>
    [Fact]
    public void Who_is_back_for_a_moment_only_can_come_once_more()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        GameSession.I!.players[1].wallet!.SetMoney(7_777);
        // A shot report with three kills, raised in his own game, counts for his record without
        // any enemy having to die.
        partner.Do(static () => PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = 3 }, confirmed: true));
        Partner.Play(4f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);

        Coop.Join(partner);
        // Both games step until the host has a second player again. From there on the host stands
        // still.
        for (var left = 900; left > 0 && GameSession.I.players.Count == 1; left--) Partner.Step(1f / 60f);
        // Only the partner's game runs now, so what he says of himself stays unread at the host's
        // end.
        for (var left = 60; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) partner.StepAlone(1f / 60f);
        partner.Do(static () => GameSession.I!.Leave());
        // Ten more frames of his alone send off the farewell as well. The host then finds both in
        // his next frame.
        for (var left = 10; left > 0; left--) partner.StepAlone(1f / 60f);
        Partner.Play(1f);
        // The short visit must leave no second player behind, or the next return would be mistaken
        // for a third man.
        Assert.Single(GameSession.I.players);

        Coop.Join(partner);
        Partner.Play(4f);
        // The sum set before the first farewell is still there: the visit of a moment neither used
        // it up nor put an empty one in its place.
        Assert.Equal(7_777, GameSession.I.players[1].wallet!.Money);
        // His own record goes on, too, with the three kills and with wave 1 as the one he began
        // in.
        Assert.Equal((3, 1), partner.Get(static () => (ProgressionTracker.I!.Kills, ProgressionTracker.I.FirstWave)));
        Assert.Empty(Errors);
    }

    /// <param name="dead">He comes back dead, and his companion with the next wave.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void His_companion_still_has_the_kit_that_he_bought(bool dead)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        // Null brings the usual companions, unlike the empty list in the tests that want none. It
        // is set before the first frames are played.
        GameSession.SquadInstead = null;
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(1f);
        var brant = CompanionAI.For(GameSession.I!.players[1])!;
        // Tier 2 is what he has bought. It is set on the host's side, which keeps the companion.
        brant.ServerSetUpgradeTier(2);
        // His armour is soon shot off in every wave.
        brant.Health.LoseArmor();
        if (dead) GameSession.I.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(dead ? 25f : 4f);
        if (dead)
        {
            WaveDirector.I.CompleteWave();
            // Writes the save and reads it back while he is dead, to see that the tier is in the
            // file and not only in a companion who may be absent just then.
            RunSaveRuntime.I!.OnLeaving();
            RunSave.LoadChecked("zirodidez", out var file);
            Assert.Equal(2, file!.Player(1)!.companionTier);
            // The next wave has to begin before the companion is looked for again.
            WaveDirector.I.BeginWave();
            Partner.Play(0.5f);
        }

        brant = CompanionAI.For(GameSession.I.players[1])!;
        // The armour was shot off before the cut, so finding it whole shows that the companion was
        // fitted out anew and at his old tier.
        Assert.Equal((2, CompanionDefs.Grenadier.armor), (brant.UpgradeTier, brant.Health.Armor));
        Assert.Empty(Errors);
    }

    [Fact]
    public void His_companion_has_a_rifle_again_before_the_wave_is_over()
    {
        using var partner = Coop.Match("Zirodidez", WithWren);
        GameSession.SquadInstead = null;
        Partner.Play(1f);
        // The gun goes into the host's books as well as into the partner's hands, because each
        // side keeps its own account of it.
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.Guns.Fill(Rifle());
        partner.Do(static () => PlayerCombat.Local!.AddWeapon(Rifle(), equip: true));
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        partner.Cut();

        using var again = Coop.Guest(WithWren);
        Partner.Play(4f);
        // Without a gun Primary is null and the comparison fails with a readable message, where a
        // plain member access would throw.
        Assert.Equal(Rifle(), CompanionAI.For(GameSession.I.players[1])!.Primary?.data);
        Assert.Empty(Errors);
    }

    /// <summary>The rifle that had paid for it lies on the ground, and his pistol pays for none.</summary>
    /// <param name="anotherDay">The host has left, too, and they go on with the saved run.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void His_companion_still_has_a_rifle_when_he_comes_back_with_a_shield(bool anotherDay)
    {
        using var partner = Coop.Match("Zirodidez", WithWren);
        GameSession.SquadInstead = null;
        Partner.Play(1f);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.Guns.Fill(Rifle());
        partner.Do(static () => PlayerCombat.Local!.AddWeapon(Rifle(), equip: true));
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(2f);
        // The companion must have his rifle before the shield is taken. Only then does the last
        // check show that he has kept it.
        Assert.Equal(Rifle(), CompanionAI.For(GameSession.I.players[1])!.Primary?.data);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerTakeShield());
        Partner.Play(4f);
        // On another day the line is never cut. The host ends the wave, saves, and loads the same
        // map from that save, with the partner still connected.
        if (anotherDay)
        {
            WaveDirector.I.CompleteWave();
            Partner.Play(1f);
            RunSaveRuntime.I!.OnLeaving();
            Assert.True(RunSave.BeginResume("zirodidez"));
            NetSession.I!.LoadMatch("Zirodidez");
        }
        else partner.Cut();

        // No second game is needed when the run was resumed. A using on null does nothing, and the
        // checks then fall back on the first partner.
        using var again = anotherDay ? null : Coop.Guest(WithWren);
        Partner.Play(6f);
        // The shield must have come back with him, or the companion's rifle would prove nothing
        // about this case.
        Assert.True((again ?? partner).Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.HasShield));
        Assert.Equal(Rifle(), CompanionAI.For(GameSession.I.players[1])!.Primary?.data);
        Assert.Empty(Errors);
    }

    /// <summary>Whoever went down in it reads nothing of a wave without a fall.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_report_of_a_wave_tells_him_of_all_that_he_did_in_it(bool down)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        var player = GameSession.I!.players[1];
        // A million points kill at once, and with him as the attacker the kill is his: the KILLS 1
        // of the report.
        EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + Vector3.UnitX * 5f).Health!.ApplyDamage(new DamageInfo { amount = 1e6f, attacker = player.Object, attackerTeam = Team.Players });
        player.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        // He goes down in both cases, so in neither may the report speak of a wave without a fall,
        // even if he is standing when it ends.
        if (!down) player.health.Revive(1f);
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        var told = new List<string>();
        // The listener is put on the new body's wallet, and before the wave ends, since the lines
        // of the report come as reasons for pay.
        GameSession.I.players[1].wallet!.Earned.ListenAlways((_, reason) => told.Add(reason.ToString()));
        WaveDirector.I.CompleteWave();
        // The blow of 900 is reported as 200. The line with the time is left out because it
        // depends on the frames played.
        Assert.Equal("WAVE 12, KILLS 1, DAMAGE TAKEN 200", string.Join(", ", told.Where(static line => !line.StartsWith("TIME"))));
        Assert.Empty(Errors);
    }

    /// <summary>His line is slow, and he hears of the wave before he hears what he had done until he lost it.</summary>
    [Fact]
    public void A_wave_that_ends_as_he_comes_back_is_added_to_his_record()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(2);
        WaveDirector.I.Enabled = false;
        // Three kills in the record of his own game, which he must still have after leaving and
        // coming back.
        partner.Do(static () => PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = 3 }, confirmed: true));
        Partner.Play(4f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);

        Coop.Join(partner);
        // The delay keeps his old record on its way for a while after he is in.
        partner.Spoil(delay: 0.1f);
        // Stops as soon as his game has a tracker. Playing any longer might let the old record
        // arrive first, and the order under test would be gone.
        for (var left = 900; left > 0 && !partner.Get(static () => ProgressionTracker.I.Exists()); left--) Partner.Step(1f / 60f);
        WaveDirector.I.CompleteWave();
        Partner.Play(2f);
        // Old kills and the new wave stand side by side. The difference of 0 says that his profile
        // holds just the XP that this run has gained, with none booked twice.
        Assert.Equal((3, 1, 0), partner.Get(static () => (ProgressionTracker.I!.Kills, ProgressionTracker.I.WavesCleared, Profile.XP - ProgressionTracker.I.XpGained)));
        Assert.Empty(Errors);
    }

    /// <summary>A boss outlives many a broken line.</summary>
    [Fact]
    public void Whom_he_had_hurt_before_still_pays_him()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(1f);
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, GameSession.I!.players[1].Transform.Position + Vector3.UnitX * 5f);
        // The enemy is switched off so that it neither moves nor strikes; it can still be hurt.
        enemy.Enabled = false;
        // Half its health, dealt by the body that he is about to lose. The host deals the rest
        // after his return.
        Hit(GameSession.I.players[1], 0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        var told = new List<string>();
        GameSession.I.players[1].wallet!.Earned.ListenAlways((_, reason) => told.Add(reason.ToString()));
        // Fifty times its health kills it for certain, and the kill is the host's.
        Hit(GameSession.I.players[0], 50f);
        // One reason only: the share he had before the cut now belongs to his new body, and it
        // pays as an assist, not as a kill.
        Assert.Equal(["ASSIST"], told);
        Assert.Empty(Errors);

        void Hit(PlayerCombat by, float share) =>
            enemy.Health!.ApplyDamage(new DamageInfo { amount = enemy.Health.max * share, attacker = by.Object, attackerTeam = Team.Players });
    }

    /// <summary>Those against whom it was to help still come.</summary>
    [Fact]
    public void His_supply_crate_comes_again_if_nobody_had_opened_it()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        // One crate comes down for each of the two players, and neither is opened before the cut.
        PlayerEquipment.ServerSupplyEverybody();
        Partner.Play(1f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(5f);
        // Two in each game. The host has a crate for him again, and the fresh game of the guest
        // has learned of the host's crate as well as of his own.
        Assert.Equal([2, 2], new[] { CarePackage.Dropped.Count, again.Get(static () => CarePackage.Dropped.Count) });
        Assert.Empty(Errors);
    }

    /// <summary>News waits for the end of the wave, and by then he stands.</summary>
    [Fact]
    public void Nobody_who_came_back_down_is_told_after_the_wave_to_hold_on()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        GameSession.I!.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        // The notice is already waiting while the wave runs, so the test has something that could
        // come too late.
        Assert.True(again.Get(static () => SideNotice.Showing));
        WaveDirector.I.CompleteWave();
        // Forty looks, 0.5 s apart, cover the 20 s after the wave. The coarser step of 1/30 s only
        // saves frames.
        for (var left = 40; left > 0; left--)
        {
            Partner.Play(0.5f, 1f / 30f);
            // The words must not be on the screen at any look. A visible notice with another text
            // is allowed.
            Assert.False(again.Get(static () => SideNotice.Visible && Scenes.FindAll<UiText>().Exists(static text => text.Text == RejoinRules.BackLine(down: true, dead: false))));
        }
    }

    /// <summary>
    /// Wave 12 has another behind it in which he can stand again. Wave 100 is the last, so the
    /// second half of the sentence is left out.
    /// </summary>
    [Theory]
    [InlineData(12, "You were down and out when you left: back in when the wave is cleared.")]
    [InlineData(100, "You were down and out when you left.")]
    public void Who_is_back_dead_is_promised_no_wave_behind_the_last(int wave, string said)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(wave);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        GameSession.I!.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        // The full display is chosen in his game so that the line isn't hidden by a smaller one.
        again.Do(static () => HudPrefs.SetMode(HudMode.Full));
        var read = "";
        // Looks every 0.1 s, for 30 s at most, and stops at the first find, since the line may be
        // gone again later. If it never comes, read stays empty and the comparison fails.
        for (var left = 300; left > 0 && read.Length == 0; left--)
        {
            Partner.Play(0.1f);
            read = again.Get(static () => Scenes.FindAll<UiText>().Find(static text => text.Text.StartsWith("You were down and out", StringComparison.Ordinal))?.Text ?? "");
        }

        Assert.Equal(said, read);
    }

    /// <summary>Until he has the map, nobody stands.</summary>
    /// <param name="loads">He gets it; otherwise he is never heard of again.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_run_goes_on_for_a_partner_on_his_way_back_while_his_host_lies_dead(bool loads)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(1f);
        partner.Cut();
        // With the partner cut off and the host dead, only the hope of a return keeps the run
        // going.
        PlayerCombat.Local!.health!.Kill(default);

        using var again = Coop.Guest(Ada);
        // Waits until the old body is gone. From then until he has the map, the list holds the
        // dead host alone.
        for (var left = 900; left > 0 && GameSession.I!.players.Count > 1; left--) Partner.Step(1f / 60f);
        // Playing both lets him load and come in. Stepping Loop alone moves only the host, so the
        // newcomer stays silent for 70 s, in steps of 0.05 s.
        if (loads) Partner.Play(4f);
        else Loop.StepFor(70f, 0.05f);
        // If he loads, the run goes on with two players. If not, it is over with one: the wait for
        // him has an end.
        Assert.Equal((!loads, loads ? 2 : 1), (GameSession.I!.IsGameOver, GameSession.I.players.Count));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dead_host_reads_that_the_partner_he_followed_is_away()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        // The director has to be there before the host dies, since the captions that a dead player
        // reads are checked here.
        CinematicDirector.Boot();
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        PlayerCombat.Local!.health!.Kill(default);
        Partner.Play(4f);
        // First the usual view, with the partner still there to be followed. Without it the change
        // to "AWAY" would show nothing.
        Assert.Equal(("SPECTATING", true), (Caption(), Scenes.FindObject("SpectateSub")!.Get<LocText>()!.Enabled));
        partner.Cut();

        using var again = Coop.Guest(Ada);
        for (var left = 900; left > 0 && GameSession.I!.players.Count > 1; left--) Partner.Step(1f / 60f);
        // One more frame of the host's, in which the caption can follow the change in the list of
        // players.
        Loop.Step(1f / 60f);
        Assert.Equal("AWAY", Caption());
        // Once he has the map and a body again, the caption must turn back without anything being
        // pressed.
        Partner.Play(4f);
        Assert.Equal("SPECTATING", Caption());
        Assert.Empty(Errors);
    }

    /// <summary>There is nobody whom he could have followed.</summary>
    [Theory]
    [InlineData(GameSettings.CinematicsReduced)]
    [InlineData(GameSettings.CinematicsOff)]
    public void A_host_who_dies_while_his_partner_loads_the_map_again_reads_that_he_is_away(int films)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        // The choice is made before the director starts, so that it holds from its first frame.
        GameSettings.SetCinematics(films);
        CinematicDirector.Boot();
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        Partner.Play(1f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        for (var left = 900; left > 0 && GameSession.I!.players.Count > 1; left--) Partner.Step(1f / 60f);
        // Here the host dies after the old body has gone, so there was no moment at which he could
        // have begun to follow him.
        PlayerCombat.Local!.health!.Kill(default);
        // Only the host's time runs. The newcomer gets no frame and can't finish loading before
        // the caption is read.
        Loop.StepFor(3f);
        // The plain word "PARTNER" stands where otherwise a name would, as there is no body to
        // take one from.
        Assert.Equal(("AWAY", "PARTNER"), (Caption(), Scenes.FindObject("SpectateName")!.Get<LocText>()!.Text));
        Partner.Play(4f);
        Assert.Equal("SPECTATING", Caption());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_host_reads_that_he_is_gone_when_the_line_breaks_again_before_he_has_the_map()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        partner.Cut();
        using var again = Coop.Guest(Ada);
        for (var left = 900; left > 0 && GameSession.I!.players.Count > 1; left--) Partner.Step(1f / 60f);
        // While he is on his way back the host is shown no notice. The news must wait until it is
        // certain.
        Assert.False(SideNotice.Showing);
        // The line breaks from his end, in the middle of loading and before he has a body.
        again.Do(static () => NetworkManager.Current!.Shutdown());
        Partner.Play(2f);
        Assert.Single(GameSession.I!.players);
        // The name of the object is checked with the text, so that the same words elsewhere on the
        // screen don't count.
        Assert.Contains(Scenes.FindAll<UiText>(), static text => text.Text == "PARTNER LEFT" && text.Object.Name == "Title");
        Assert.Empty(Errors);
    }

    /// <summary>Nobody has told his host that he was away, who would begin the next match for both.</summary>
    [Fact]
    public void The_host_reads_in_his_report_that_he_is_gone_when_the_run_ends_before_he_has_the_map()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        partner.Cut();
        using var again = Coop.Guest(Ada);
        for (var left = 900; left > 0 && GameSession.I!.players.Count > 1; left--) Partner.Step(1f / 60f);
        // The run ends while he has a connection but no body, so the list of players can't tell
        // the host about him.
        GameSession.I!.ServerEndRun();
        Partner.Play(5f);
        Assert.Single(GameSession.I.players);
        // The name "Sub" alone isn't enough to find the line: the text has to lie inside the panel
        // of the report. Single fails if there is none or more than one.
        Assert.Contains("PARTNER LEFT", Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Sub" && text.Object.GetInParents<GameOverPanel>() is not null).Text);
        Assert.Empty(Errors);
    }

    /// <summary>On the own network nobody has a code. His friend still plays.</summary>
    [Fact]
    public void Whose_line_breaks_on_the_own_network_goes_back_with_one_press()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(2f);
        WaveDirector.I!.Enabled = false;
        // The line is dead in both directions until it is mended below. In the 12 s that follow
        // his own game has to notice and ask him.
        partner.Cut();
        Partner.Play(12f);
        Assert.Equal("CONNECTION LOST", partner.Get(static () => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text));
        // Mends the line before he presses. The press itself must do the rest, with no code typed
        // in.
        partner.Cut(cut: false);
        partner.Do(static () => Scenes.FindObject("Yes")!.Get<UiButton>()!.Click());
        for (var left = 900; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        Assert.True(partner.Get(static () => PlayerCombat.Local.Exists()));
        // Two and not three: his old body mustn't be left standing beside the new one.
        Assert.Equal(2, GameSession.I!.players.Count);
        Assert.Empty(Errors);
    }

    /// <summary>His next game knows only what lay on his disk by then.</summary>
    /// <param name="dead">He comes back dead, and the run ends before he stands again.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void His_record_counts_the_whole_run_though_his_game_was_killed(bool dead)
    {
        // The first folder is the disk of the game that is killed, the second the disk as it was
        // at that moment.
        var (disk, later) = (Directory.CreateTempSubdirectory("quellor").FullName, Directory.CreateTempSubdirectory("quellor").FullName);
        using var partner = Coop.Match("Zirodidez", () => Begin(disk));
        // Created outside the try, so that the finally block can close its preferences even if the
        // test fails early.
        using var again = new Partner();
        try
        {
            Partner.Play(1f);
            WaveDirector.I!.StartWave(25);
            WaveDirector.I.Enabled = false;
            partner.Do(static () => PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = 3 }, confirmed: true));
            Partner.Play(4f);
            if (dead) GameSession.I!.players[1].health!.Kill(default);
            Partner.Play(0.5f);
            // The files are copied while the first game still runs. Whatever it writes later, on
            // losing its line or on closing, is missing from the copy, just as after a kill.
            foreach (var file in Directory.GetFiles(disk)) File.Copy(file, Path.Combine(later, Path.GetFileName(file)));
            partner.Cut();

            // The second game starts from the copied folder before it joins, because what it says
            // of its old deeds is read from there.
            again.Do(() => Begin(later));
            Coop.Join(again);
            Partner.Play(5f);
            // The dead one must still be dead when the run ends, or the second case would be the
            // same as the first.
            Assert.Equal(dead, GameSession.I!.players[1].health!.IsDead);
            GameSession.I.ServerEndRun();
            Partner.Play(1f);
            // The kills were made in the first game and are counted in the second; the best wave
            // is written to the profile of the second.
            Assert.Equal((3, 25), again.Get(static () => (ProgressionTracker.I!.Kills, Profile.BestWave("Zirodidez"))));
        }
        finally
        {
            // The preferences are closed in both games before their folders are deleted, as open
            // files could keep the folders from going.
            partner.Do(Preferences.Close);
            again.Do(Preferences.Close);
            Directory.Delete(disk, recursive: true);
            Directory.Delete(later, recursive: true);
        }

        static void Begin(string folder)
        {
            // The folder is opened first, so that what Ada sets is stored in it and not in the
            // preferences that were open before.
            Preferences.Open(folder);
            Ada();
        }
    }

    /// <summary>There is room for few, and he may want to go on with an older one.</summary>
    [Fact]
    public void A_run_that_is_booked_takes_no_place_among_those_that_he_may_come_back_to()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(4f);
        // There must be an entry while the run lasts, or finding none at the end would prove
        // nothing.
        Assert.NotEqual("", Kept());
        GameSession.I!.ServerEndRun();
        Partner.Play(5f);
        Assert.Equal("", Kept());

        // Reads the entry from the partner's own preferences; the host's are of no concern here.
        string Kept() => partner.Get(static () => Preferences.GetString("quellor.coop.deeds"));
    }

    [Fact]
    public void He_may_come_back_to_a_run_on_each_of_ten_maps()
    {
        // Ten runs are kept one after another, and the first is the oldest by the end. A store
        // that had dropped it for want of room could no longer give back its first wave, 1.
        for (var run = 1ul; run <= 10; run++) ToldDeeds.Keep(run, firstWave: 1, new RunSaveKit());
        Assert.Equal(1, ToldDeeds.Believe(1, new RunSaveKit()));
    }

    /// <summary>The card that he was still looking at is there again; what he has taken isn't.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_reward_of_a_wave_waits_for_him_and_comes_once(bool taken)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.5f);
        // The enemies are taken away and the wave is ended by hand. The director stays enabled in
        // this test, since the break and its offer are wanted.
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Assert.True(IsAsked(partner));
        // The break is stretched to 60 s so that no new wave begins while he is away or while
        // IsAsked waits in vain.
        WaveDirector.I.ServerSetBreak(60f);
        // He takes the card before the cut, and the 4 s afterwards let the host learn of it.
        if (taken) partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ChooseWaveReward(WaveRewardKind.Sentry));
        Partner.Play(4f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Assert.Equal(!taken, IsAsked(again));
        // Chosen again in both cases. For the one who had taken it already, this second choice
        // must give nothing.
        again.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ChooseWaveReward(WaveRewardKind.Sentry));
        Partner.Play(1f);
        // One sentry either way: brought back with him if he had taken it, fresh from the card if
        // not.
        Assert.Equal(1, again.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Sentries));
        Assert.Empty(Errors);

        static bool IsAsked(Partner player)
        {
            // Looks every 0.5 s for up to 20 s. It returns early when a card is there, so a "no"
            // costs the whole 20 s.
            for (var left = 40; left > 0 && !player.Get(static () => WaveRewardOffer.Choices.Count > 0); left--) Partner.Play(0.5f);
            return player.Get(static () => WaveRewardOffer.Choices.Count > 0);
        }
    }

    /// <summary>The run is saved while somebody still loads the map. What he says first is no news of the one whose place was kept.</summary>
    /// <param name="stranger">It is somebody else, who soon goes again.</param>
    /// <param name="frames">Of the newcomer, for each of the host's.</param>
    [Theory]
    [InlineData(false, 6)]
    [InlineData(true, 1)]
    public void Who_comes_in_as_a_wave_begins_changes_nothing_that_was_kept(bool stranger, int frames)
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        Partner.Play(0.2f);
        partner.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        WaveDirector.I.CompleteWave();
        Partner.Play(4f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);

        using var newcomer = Coop.Guest(stranger ? null : Ada);
        // Stops when the newcomer is connected but has yet to load the map. The wave has to begin
        // inside this gap.
        for (var left = 300; left > 0 && !Net.HasRemotePeers; left--) Partner.Step(1f / 60f);
        WaveDirector.I.StartWave(13);
        for (var left = 180; left > 0; left--)
        {
            // With 6 frames he takes five here and one in the step below, so the host's 180 frames
            // meet 1,080 of his. With 1 the inner loop does nothing.
            newcomer.Do(() =>
            {
                for (var more = frames; more > 1; more--) Loop.Step(1f / 60f);
            });
            Partner.Step(1f / 60f);
        }

        Assert.Equal(2, GameSession.I!.players.Count);
        // The stranger goes before the partner comes, which frees the second place for him.
        if (stranger) newcomer.Do(static () => GameSession.I!.Leave());
        Partner.Play(0.2f);
        using var again = stranger ? Coop.Guest(Ada) : null;
        Partner.Play(4f);
        // The perk must be his in either case: neither his own first words nor those of a stranger
        // may replace what was kept for him.
        Assert.Equal("Bandolier", (again ?? newcomer).Get(static () => string.Join(' ', PlayerCombat.Local!.perks!.Held)));
        Assert.Empty(Errors);
    }

    /// <summary>Somebody else had his place meanwhile, and the run was saved with that one.</summary>
    [Fact]
    public void Who_was_there_from_the_start_and_is_back_for_a_moment_has_been_there_from_the_start()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        // He leaves during wave 12, so the place is empty when the next player comes.
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        WaveDirector.I.CompleteWave();
        using var other = Coop.Guest();
        Partner.Play(4f);
        // The other one came after wave 12 was cleared, so the save counts him from 13. This is
        // the value that could wrongly stick to the partner.
        Assert.Equal(13, SavedSince());
        other.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);

        // The next wave runs while the partner is back, and it is completed only after he has gone
        // again.
        WaveDirector.I.BeginWave();
        Coop.Join(partner);
        Partner.Play(4f);
        Assert.Equal(2, GameSession.I!.players.Count);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        WaveDirector.I.CompleteWave();
        // The save must now hold his own first wave, 1, and not the 13 of the player who had his
        // place between.
        Assert.Equal(1, SavedSince());
        Assert.Empty(Errors);

        static int SavedSince()
        {
            // Writes the save first and then reads it from the file, so the check covers what a
            // later game would load.
            RunSaveRuntime.I!.OnLeaving();
            RunSave.LoadChecked("zirodidez", out var file);
            return RunSaveRules.DecodeJoin(file!.Section(RunSaveRules.JoinSectionKey));
        }
    }

    [Fact]
    public void In_the_next_run_a_partner_has_nothing_of_the_last()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        GameSession.I!.players[1].wallet!.SetMoney(7_777);
        partner.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        Partner.Play(4f);
        partner.Cut();
        // A new run starts while he is away. What was kept for him belongs to the old one.
        GameSession.I.Restart();
        Partner.Play(3f);

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        // He gets the start money of any newcomer, not his 7,777, and the perk is gone with the
        // money.
        Assert.Equal(GameSession.I!.startingMoney, GameSession.I.players[1].wallet!.Money);
        Assert.Equal("", again.Get(static () => string.Join(' ', PlayerCombat.Local!.perks!.Held)));
    }

    [Fact]
    public void What_was_paid_for_and_never_came_is_paid_back()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var (rack, body) = (ARack(), GameSession.I!.players[1]);
        body.Object.Get<PlayerNet>()!.ServerTeleport(rack.Transform.Position + rack.Transform.Forward, 0f);
        body.wallet!.SetMoney(9_000);
        Partner.Play(1f);
        // The delay of 0.2 s opens the gap that the test needs: the host has taken the money while
        // his answer is still under way.
        partner.Spoil(delay: 0.2f);
        // The rack is looked up again inside the partner's game, since the host's object means
        // nothing there.
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerNet>()!.RequestInteract(ARack()));
        // Goes on a frame at a time and stops with the first change of the money, so that the cut
        // comes before the gun can reach him.
        for (var left = 100; left > 0 && body.wallet.Money == 9_000; left--) Partner.Step(1f / 60f);
        Assert.Equal(9_000 - rack.weapon!.price, body.wallet.Money);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        // He never had the gun, so the whole price must be back in his wallet.
        Assert.Equal(9_000, GameSession.I.players[1].wallet!.Money);
        Assert.Empty(Errors);

        // Picks the first rack with a price above 0 whose gun is unlocked. A free one wouldn't
        // change the wallet and the wait above would run out.
        static WeaponRack ARack() => Scenes.FindAll<WeaponRack>().First(rack => rack.weapon is { price: > 0 } && Profile.IsUnlocked(rack.UnlockId));
    }

    [Fact]
    public void Who_comes_again_under_another_name_gets_no_start_money_again()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        ((LocalTransport)NetworkManager.Current!.Transport).From = "203.0.113.7";
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(0.5f);
        // This guest comes without Ada's setup, so there is no token by which he could be known.
        using var first = Coop.Guest();
        Partner.Play(3f);
        Assert.Equal(GameSession.I!.startingMoney, GameSession.I.players[1].wallet!.Money);
        // 20 differs from the start money, so the next check can tell a kept sum from a new one.
        GameSession.I.players[1].wallet!.SetMoney(20);
        first.Do(static () => GameSession.I!.Leave());
        Partner.Play(0.5f);
        using var second = Coop.Guest();
        Partner.Play(3f);
        // The second guest has no token either, but he comes from the same place, and he gets what
        // the first had left.
        Assert.Equal(20, GameSession.I.players[1].wallet!.Money);
    }

    /// <summary>It is paid back, and no longer in his pouch.</summary>
    [Fact]
    public void Who_sets_up_a_sentry_and_leaves_at_once_has_it_only_once()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        GameSession.I.players[1].wallet!.SetMoney(1_000);
        // As with the mines, the sentry goes into the host's books here and into the partner's
        // pouch below.
        GameSession.I.players[1].Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.Sentry);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddSentries(1));
        Partner.Play(4f);
        partner.Do(static () => InputDevices.Tap("key/3"));
        Partner.Play(0.3f);
        // The key took the sentry in hand, the button sets it up. Only 0.3 s later he leaves.
        partner.Do(static () => InputDevices.Tap("mouse/leftButton"));
        Partner.Play(0.3f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(0.5f);

        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        // He gets the full price on top of his 1,000 and has no sentry left. Having both would
        // mean that it was counted twice.
        Assert.Equal((0, 1_000 + SupportStation.PriceOf(SupportKind.Sentry)), (again.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Sentries), GameSession.I.players[1].wallet!.Money));
        Assert.Empty(Errors);
    }

    /// <summary>He has earned a map's gun, and never fired it.</summary>
    [Fact]
    public void The_gun_that_he_brought_is_still_his()
    {
        using var partner = Coop.Match("Zirodidez", Owner);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.Guns.Fill(Rifle());
        // The rifle is bought, so to speak, during the match, whereas the other gun comes from his
        // own preferences.
        partner.Do(static () => PlayerCombat.Local!.AddWeapon(Rifle(), equip: true));
        Partner.Play(4f);
        partner.Cut();

        using var again = Coop.Guest(Owner);
        Partner.Play(5f);
        // Two names with a blank between: the rifle that he got in the match and the gun that he
        // brought with him.
        Assert.Equal("Kestrel MG_Akimbo_Zirodidez", again.Get(static () => string.Join(' ', PlayerCombat.Local!.slots.Select(static gun => gun.data.Name))));

        static void Owner()
        {
            Ada();
            Preferences.Set("quellor.mapguns.v1", MapRewardRules.Earned(0, 50));
            Preferences.Set("quellor.mapguns.secondary.v1", 1);
            // The guns read the preferences anew, so this has to come after both have been set.
            MapRewardGuns.Reload();
        }
    }

    [Fact]
    public void Nobody_gets_a_better_gun_by_saying_that_he_had_it()
    {
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        Partner.Play(4f);
        partner.Do(static () =>
        {
            var kit = RunSave.CaptureKit(PlayerCombat.Local)!;
            // The kit claims tier 4 and two attachments for every gun. Each attachment is one bit,
            // at the place of its number.
            foreach (var gun in kit.guns) (gun.tier, gun.attachmentMask) = (4, 1 << (int)Attachment.Launcher | 1 << (int)Attachment.Suppressor);
            // Sends the claim to the host in the same way as a true kit is told, so that it is
            // what the host has to judge on his return.
            PlayerCombat.Local!.Object.Get<PlayerNet>()!.TellKit(RunSaveCodec.EncodeKit(kit)!, false);
        });
        Partner.Play(0.3f);
        partner.Cut();

        using var again = Coop.Guest(Ada);
        Partner.Play(5f);
        // The tier falls back to 1 and the launcher is gone, while the suppressor is believed. The
        // pattern only gives the first slot a name; it matches whatever is there.
        Assert.Equal((1, false, true), again.Get(static () => PlayerCombat.Local!.slots[0] is var gun ? (gun.Tier, gun.Has(Attachment.Launcher), gun.Has(Attachment.Suppressor)) : default));
        var guns = GameSession.I!.players[1].Object.Get<PlayerNet>()!.Guns;
        // Passed by reference: the shot claims tier 4, and the host's books must set it to 1. The
        // shot itself is allowed, the launcher isn't.
        var tier = 4;
        Assert.Equal((true, 1, false), (guns.Fire(GameSession.I.players[1].startingWeapons[0], ref tier), tier, guns.Launch()));
    }

    /// <summary>What a dead player reads above the name of whom he follows.</summary>
    private static string Caption() =>
        Scenes.FindObject("Spectate")!.Get<CanvasGroup>()!.Alpha > 0f ? Scenes.FindObject("SpectateKicker")!.Get<LocText>()!.Text : "";

    /// <summary>
    /// Looked up in the game that asks, so the host and the partner can both call it, even from
    /// static lambdas.
    /// </summary>
    private static WeaponData Rifle() => GameAssets.I!.weapons.First(static gun => gun.Name == "Kestrel");

    /// <summary>The token proves who he is, the other name that his old line may go.</summary>
    private static void Ada()
    {
        Coop.Ada();
        Preferences.Set("zorvik.prestige.owner", "ada");
    }

    /// <summary>
    /// Ada's setup with Wren in the first slot, for the tests in which the companion must carry a
    /// rifle.
    /// </summary>
    private static void WithWren()
    {
        Ada();
        CompanionRoster.AssignSlot(0, CompanionKind.Wren);
    }
}
