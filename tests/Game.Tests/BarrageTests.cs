/*
 * Tests artillery from the watching observer or mortar crew through to the damage, and that it
 * ends with those who called it. Most tests run on one machine: TrickYard sets up the yard and the
 * enemies, TrickYard.Until steps the game until a condition holds or its time is up, and Barrage
 * and Lost read the outcome from the scene. Meet has to come before Bare, which makes the player
 * vulnerable and full of health so that Lost starts at zero. One test pairs a host with a guest
 * and compares what is going on in both worlds.
 */
namespace Quellor.Game.Tests;

/// <summary>Observers and the shells that they call down.</summary>
public sealed class BarrageTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Looked up anew at each read, so a wait sees a barrage appear, and null means that there is
    /// none at that moment.
    /// </summary>
    private static MortarBarrage? Barrage => Scenes.FindFirst<MortarBarrage>();

    /// <summary>
    /// Counted from full health, so it measures a barrage only after Bare has healed the player.
    /// </summary>
    private static float Lost => Player.health!.max - Player.health.Current;

    [Theory]
    //          metres aside, roof, what it costs him at least, at most
    [InlineData(0f,   false, 40f, 100f)]
    [InlineData(5.2f, false, 0f,  0f)]
    [InlineData(0f,   true,  0f,  0f)]
    public void Shells_fall_after_four_seconds_of_watching_and_only_within_the_ring(float aside, bool roof, float least, float most)
    {
        var observer = Meet();
        Assert.True(TrickYard.Until(() => observer.ObserverObserving, 8f));
        var watches = Clock.Time;
        // The roof goes up only once the watching has begun. The barrage is still called, and the
        // test shows that the roof keeps its shells off.
        if (roof) new SceneObject("Roof") { Transform = { Position = Player.Transform.Position + Vector3.UnitY * 3f } }.Add<BoxCollider>(box => box.Size = new Vector3(16f, 0.3f, 16f));
        Assert.True(TrickYard.Until(() => Barrage.Exists(), 6f));
        Assert.InRange(Clock.Time - watches, 3.9f, 4.3f);
        // He is placed relative to the barrage's own centre rather than where he stood, so 5.2 is
        // the exact distance from it.
        Player.motor!.Teleport(Barrage!.Transform.Position + Vector3.UnitX * aside, 0f);
        observer.Enabled = false;
        Bare();
        Loop.StepFor(2.3f);
        // The first 2.3 seconds after the call must cost nothing, even at the centre.
        Assert.Equal(0f, Lost);
        var lost = 0f;
        // Keeps the highest loss seen, so health regained meanwhile can't hide a hit. With most at
        // 100 the wait ends early on a full loss; with most at 0 it runs the whole five seconds,
        // since it has to prove that nothing comes.
        TrickYard.Until(() => (lost = Math.Max(lost, Lost)) >= most && most > 0f, 5f);
        Assert.InRange(lost, least, most);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Killing_the_observer_stops_the_shells(bool afterCall)
    {
        var observer = Meet();
        // False kills him while he is still watching, true after the barrage has been called. The
        // 14 seconds leave room for finding the player and for the four seconds of watching.
        Assert.True(TrickYard.Until(() => afterCall ? Barrage.Exists() : observer.ObserverObserving, 14f));
        Bare();
        Loop.StepFor(1f);
        observer.Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ });
        Loop.StepFor(9f);
        Assert.Equal(0f, Lost);
        Assert.Null(Barrage);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Somebody_out_of_sight_is_not_shelled_and_a_barrage_does_not_outlive_its_match()
    {
        var observer = Meet();
        Assert.True(TrickYard.Until(() => observer.ObserverObserving, 8f));
        TrickYard.Wall(2.5f, 12f);
        Assert.True(TrickYard.Until(() => !observer.ObserverObserving, 2f));
        // Twice the four seconds that an observer needs, so a count that went on behind the wall
        // would show.
        Assert.False(TrickYard.Until(() => Barrage.Exists(), 8f));

        // Called directly because the wall keeps the observer from doing it. Entering the yard
        // again must clear both the object and the busy state.
        MortarBarrage.Call(observer, Player.Transform.Position, 3);
        Assert.True(MortarBarrage.IsBusy);
        TrickYard.Enter();
        Assert.Null(Barrage);
        Assert.False(MortarBarrage.IsBusy);
        Assert.Empty(Errors);
    }

    [Theory]
    //          what stood still, called meanwhile
    [InlineData("host",  false)]
    [InlineData("guest", false)]
    [InlineData("guest", true)]
    [InlineData("line",  true)]
    public void A_guest_sees_shells_gas_fire_and_crates_as_they_are_also_after_a_machine_or_the_line_stood_still(string what, bool meanwhile)
    {
        // Seconds of standstill, used both for the loop and for the one long step that follows it.
        const float Still = 3f;
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        var caller = EnemyPool.Spawn(EnemyRole.Standard, PortStreet.Place);
        // The caller only lends his identity to the calls below; switched off, he starts nothing
        // himself.
        caller.Enabled = false;
        var gunship = EnemyPool.Spawn(EnemyRole.Kite, PortStreet.Place);
        Partner.Play(0.5f);
        if (!meanwhile) CallAll();
        Partner.Play(1f);
        // For "line" both machines run on but are cut off from each other. For "host" or "guest"
        // the line holds and that machine simply isn't stepped.
        partner.Spoil(cut: what == "line");
        if (meanwhile) CallAll();
        for (var left = Still; left > 0f; left -= 1f / 60f)
        {
            if (what != "host") Loop.Step(1f / 60f);
            if (what != "guest") partner.StepAlone(1f / 60f);
        }

        partner.Spoil();
        // The machine that stood still gets its three seconds as one step, as after a hang, while
        // the other has already lived through them in frames.
        if (what == "host") Loop.Step(Still);
        else if (what == "guest") partner.StepAlone(Still);
        Partner.Play(0.2f);
        Assert.Contains("LeaderStrike", Going());
        var differs = 0f;
        for (var left = 8f; left > 0f; left -= 0.05f)
        {
            // Sampled every 0.05 seconds for eight seconds. Up to 0.6 seconds of difference, about
            // twelve samples, is allowed for things that begin or end slightly apart.
            if (Going() != partner.Get(Going)) differs += 0.05f;
            Partner.Play(0.05f);
        }

        // The longest-lived entries last six or seven seconds, so by now nothing may be left on
        // the host.
        Assert.Equal("", Going());
        Assert.InRange(differs, 0f, 0.6f);
        Assert.Empty(Errors);

        void CallAll()
        {
            MortarBarrage.Call(caller, PortStreet.Place, 3);
            CommanderStrike.Call(caller, PortStreet.Place, Vector3.UnitX);
            LeaderStrike.Landed(0, caller.ObjectId, PortStreet.Place, 1f);
            GasCloud.Open(PortStreet.Place, 5f, 6f, 1f, hurtsEnemies: false);
            PlagueCloud.OpenFog(PortStreet.Place, 9f, 6f, caller);
            SmokeScreen.Open(PortStreet.Place, seconds: 6f);
            BossFirePatches.ServerAdd(PortStreet.Place, 3f, 6f, 12f, by: null);
            BossC4.Throw(caller, ChargeArc.Plan(caller.EyePoint, PortStreet.Place + Look.Yaw(PortStreet.Yaw).Forward() * 8f)!.Value);
            PlayerEquipment.ServerSupplyEverybody();
            RocketSalvo.Fire(caller, [PortStreet.Place], 1f);
            caller.LaunchGrenade(EnemyGrenadeKind.Frag, caller.EyePoint, Vector3.UnitY, fuse: 7f);
            gunship.Health!.Kill(default);
        }

        // Describes as text what is still active, and runs unchanged on either machine through
        // partner.Get. Names from the scene are sorted, so the order in which objects are found
        // can't count as a difference. A grenade counts while more than one second of fuse is
        // left: with a fuse of 7 that is its first six seconds.
        static string Going() => (EnemyGrenade.Live.Exists(static grenade => grenade.FuseLeft > 1f) ? "Grenade " : "") + (Scenes.FindFirst<RocketSalvo>() is not null ? "Rocket " : "") + (Scenes.FindFirst<KiteFall>() is not null ? "Helicopter " : "") + (BossFirePatches.Burning(PortStreet.Place) ? "Fire " : "") + (CarePackage.Dropped.Any(static crate => !crate.Landed) ? "Crate " : "") + string.Join(' ', Scenes.FindAll<StandingThing>()
            .Where(static thing => thing is Shelling { IsPending: true } or GasCloud { Damaging: true } or PlagueCloud { Damaging: true } or SmokeScreen { Density: > 0f } or BossC4 { Armed: false })
            .Select(static thing => thing.GetType().Name).Order());
    }

    [Fact]
    public void A_mortar_team_shells_whoever_stays_in_the_open_until_both_are_dead()
    {
        // Meet readies the yard, and its observer dies at once so that a barrage found later can
        // only be the crew's.
        Meet().Health!.Kill(default);
        new SceneObject("Presentation").Add<PresentationManager>();
        EnemyAI[] men = [TrickYard.Meet(EnemyRole.MortarCrew, 35f), TrickYard.Meet(EnemyRole.MortarCrew, 35f, 1.1f)];
        var came = Clock.Time;
        Assert.True(TrickYard.Until(() => Barrage.Exists(), 12f));
        // Counted from the arrival of the men, not from a sighting.
        Assert.InRange(Clock.Time - came, 7.5f, 9f);
        // From now on one can find them.
        Assert.True(men[0].IsRevealed && men[1].IsRevealed);
        Loop.StepFor(0.1f);
        Assert.Contains("MORTAR TEAM FIRING", Feed);
        var shot = new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ };
        men[0].Health!.Kill(shot);
        Loop.StepFor(0.5f);
        // One man is enough to keep the shelling going; the death of the second ends it within a
        // tenth of a second.
        Assert.True(Barrage!.IsPending);
        men[1].Health!.Kill(shot);
        Loop.StepFor(0.1f);
        Assert.False(Barrage!.IsPending);
        Assert.Contains("MORTAR TEAM DOWN", Feed);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_comes_from_a_shelf_isnt_sent_to_a_mortar_team_that_is_dead()
    {
        Meet().Health!.Kill(default);
        new SceneObject("Presentation").Add<PresentationManager>();
        var man = TrickYard.Meet(EnemyRole.MortarCrew, 35f);
        // The HUD is silenced through both events, so the news of the firing is already out of
        // date when the display returns.
        PlayerHud.Silenced.Hold(this);
        Assert.True(TrickYard.Until(() => Barrage.Exists(), 25f));
        Loop.StepFor(1f);
        Assert.Contains("MORTAR TEAM FIRING", Feed);
        man.Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ });
        Loop.StepFor(1f);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.5f);
        Assert.Equal((false, true), (Reads("MORTAR TEAM FIRING"), Reads("MORTAR TEAM DOWN")));

        // Feed takes a text whether or not it can be seen. This also asks for a CanvasGroup above
        // it with an alpha over zero, so a hidden entry doesn't count.
        static bool Reads(string news) => Scenes.FindAll<UiText>().Any(text => text.Text == news && text.Object.GetInParents<CanvasGroup>() is { Alpha: > 0f });
    }

    /// <summary>Of two men.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void A_mortar_that_all_its_men_have_left_is_silent(int left, bool fires)
    {
        Meet().Health!.Kill(default);
        EnemyAI[] men = [TrickYard.Meet(EnemyRole.MortarCrew, 35f), TrickYard.Meet(EnemyRole.MortarCrew, 35f, 1.1f)];
        // Stalls the hunt of the first one or both men. With one stalled the other still fires;
        // with both, twelve seconds pass in silence.
        foreach (var man in men.Take(left)) man.ServerStallHunt(Player.Object.Get<Combatant>());
        Assert.Equal(fires, TrickYard.Until(() => Barrage.Exists(), 12f));
    }

    [Fact]
    public void Whoever_kills_a_bosss_crew_hears_nothing_of_a_team()
    {
        Meet().Health!.Kill(default);
        new SceneObject("Presentation").Add<PresentationManager>();
        var man = TrickYard.Meet(EnemyRole.MortarCrew, 35f);
        man.ServerSetBossMaster(TrickYard.Meet(EnemyRole.MortarCommander, 40f));
        // The commander dies first, so the man is already without a living master when the player
        // kills him.
        man.BossMaster!.Health!.Kill(default);
        man.Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ });
        Loop.StepFor(0.1f);
        Assert.DoesNotContain("MORTAR TEAM", Feed);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_commanders_crew_fires_nothing_of_its_own_not_even_after_his_death()
    {
        TrickYard.Enter();
        var man = TrickYard.Meet(EnemyRole.MortarCrew, 35f);
        man.ServerSetBossMaster(TrickYard.Meet(EnemyRole.MortarCommander, 40f));
        // Ten seconds is longer than the nine within which a free team has fired, so silence here
        // comes from his having a master.
        Assert.False(TrickYard.Until(() => Barrage.Exists(), 10f));
        man.BossMaster!.Health!.Kill(default);
        Assert.False(TrickYard.Until(() => Barrage.Exists(), 8f));
    }

    [Fact]
    public void A_mortar_team_shells_the_way_out_of_a_shelter()
    {
        Meet().Health!.Kill(default);
        var home = Player.Transform.Position;
        new SceneObject("Roof") { Transform = { Position = home + Vector3.UnitY * 3f } }.Add<BoxCollider>(box => box.Size = new Vector3(8f, 0.3f, 8f));
        SkyCheck.ResetStatics();
        TrickYard.Meet(EnemyRole.MortarCrew, 35f);
        Assert.True(TrickYard.Until(() => Barrage.Exists(), 12f));
        // The roof is 8 wide and centred on the player, so its edge is 4 away from him. The
        // barrage must land at least that far off, yet within 9.
        Assert.InRange((Barrage!.Transform.Position - home).Length(), 4f, 9f);
        Assert.Empty(Errors);
    }

    /// <summary>All that is said at the upper right.</summary>
    private static string[] Feed => [.. Scenes.FindAll<UiText>().Where(static text => text.Object.Name == "Title" && text.Object.Transform.Parent!.Parent!.Object.Name == "KillFeed").Select(static text => text.Text)];

    private static EnemyAI Meet()
    {
        // The yard is entered first and the wave director removed afterwards, since the removal
        // has to hit the director of the yard now in use.
        TrickYard.Enter();
        // Between waves shells hurt nobody.
        WaveDirector.I!.DestroyNow();
        return TrickYard.Meet(EnemyRole.Observer, 25f);
    }

    private static void Bare()
    {
        // Removes only the hold keyed by the player. Armour goes too, so that a hit shows in
        // health, and the large heal fills it to the maximum.
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Player.health.Heal(1000f);
    }
}
