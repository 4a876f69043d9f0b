/*
 * Plays the headless game through whole scenes with hired teams: the descent by rope, the fight
 * until the last has fallen, the purchase, the medic, the rocket gunner and matches with a
 * partner. Most tests enter the street, bring a team in through Call or AlliedTeams.ServerCallIn,
 * step simulated time and then read what is left in CompanionAI.All, Gear and the scene. That
 * state is static and shared, so a test that picks its own squad sets GameSession.SquadInstead
 * before the scene is entered. With a partner, Partner.Play passes the time in place of Loop, and
 * delegates handed to the partner read or change his side.
 */
namespace Quellor.Game.Tests;

/// <summary>A team of soldiers that a player calls in.</summary>
public sealed class TeamTests : GameTest
{
    /// <summary>
    /// Look.Yaw(Yaw).Forward() is the direction in which enemies and teleports are set out from
    /// Street. Adding 180 turns a spawned enemy back towards it.
    /// </summary>
    private const float Yaw = PortStreet.Yaw;

    private static readonly Vector3 Street = PortStreet.Place;

    /// <summary>
    /// Looked up at each use, so it follows whichever scene is loaded. It may only be used once a
    /// scene with a local player has been entered.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    /// <summary>
    /// FindAll builds a new list at each use. A loop over it can therefore kill soldiers without
    /// disturbing the list it walks, and two uses may see different members.
    /// </summary>
    private static List<CompanionAI> Team => CompanionAI.All.FindAll(one => one.IsTeam);

    /// <summary>However many come, nobody is left without a rope, and nobody on it is an easy kill.</summary>
    [Theory]
    [InlineData(TeamKind.Shield, 3)]
    [InlineData(TeamKind.Rifle, 5)]
    public void The_helicopter_waits_for_the_last_of_them(TeamKind kind, int size)
    {
        PortStreet.Enter();
        // Found before the call, so that the test knows above which ground the helicopter has to
        // stay.
        var landing = TeamLandings.Find(Street);
        AlliedTeam.Call(Player, Gear, kind, size, landing);
        var seen = new HashSet<CompanionAI>();
        // Ends as soon as all have been seen on a rope and none is on one any more. The 30 seconds
        // only bound the wait, so a helicopter that never delivers fails at the count below
        // instead of hanging.
        for (var seconds = 0f; seconds < 30f && !(seen.Count == size && Team.TrueForAll(one => !Ropes(one))); seconds += 0.1f)
        {
            Loop.StepFor(0.1f);
            foreach (var soldier in Team.Where(Ropes))
            {
                // Add is true only the first time, so each soldier takes 200 damage once, in the
                // first step in which he is seen roping.
                if (seen.Add(soldier)) Hurt(soldier.Health, 200f);
                // Height is dropped before measuring: while anybody is on a rope, the helicopter
                // may drift at most 1 m sideways from the landing.
                Assert.InRange((Scenes.FindFirst<RopeTransport>()!.Transform.Position - landing.Ground).Flat().Length(), 0f, 1f);
            }
        }

        // The first number proves that everybody used a rope, the second that nobody died of the
        // hit he took on it.
        Assert.Equal((size, size), (seen.Count, Gear.TeamAlive));
        // Time to step away from the landing, before each must stand on the walkable mesh within
        // 20 m of the street.
        Loop.StepFor(6f);
        Assert.All(Team, one => Assert.True(one.Walk.OnMesh && Vector3.Distance(one.Transform.Position, Street) < 20f, $"{one} at {one.Transform.Position}"));
        Loop.StepFor(6f);
        // Twelve seconds after the last one let go, the helicopter must have left the scene.
        Assert.Null(Scenes.FindFirst<RopeTransport>());
        Assert.Empty(Errors);
    }

    /// <summary>The helicopter sways, and the ropes with it.</summary>
    [Fact]
    public void Whoever_comes_down_a_rope_holds_on_to_it()
    {
        PortStreet.Enter();
        var landing = TeamLandings.Find(Street);
        AlliedTeam.Call(Player, Gear, TeamKind.Rifle, 3, landing);
        // seen counts samples, not soldiers: one man who ropes for two seconds adds about 20.
        var (farthest, seen) = (0f, 0);
        for (var left = 16f; left > 0f; left -= 0.1f)
        {
            Loop.StepFor(0.1f);
            foreach (var soldier in Team.Where(Ropes))
            {
                // The slot decides which rope is his, so both its ends are looked up with the same
                // number as the man.
                var (slot, fist) = (soldier.SquadSlot, soldier.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.LeftHand)!.Position);
                var (top, foot) = (Scenes.FindFirst<RopeTransport>()!.RopeTop(slot), RopeTransport.Foot(landing.Ground, landing.Heading, slot));
                // Takes the point of the rope at the height of the fist, so that only the sideways
                // gap is measured. With the foot at 0, the top at 10 and the fist at 4, the share
                // is 0.4. The top is read anew in each step because it sways with the helicopter.
                var rope = Vector3.Lerp(foot, top, (fist.Y - foot.Y) / (top.Y - foot.Y));
                (farthest, seen) = (Math.Max(farthest, Vector3.Distance(fist, rope)), seen + 1);
            }
        }

        // At ten samples a second this is 5 to 7 seconds of roping for three men together, about
        // two each. It also proves that the distance below was measured at all.
        Assert.InRange(seen, 50, 70);
        Assert.InRange(farthest, 0f, 0.12f);
    }

    /// <summary>There are two ropes, and whoever came before him would like to stay where he landed.</summary>
    [Theory]
    [InlineData(TeamKind.Rifle)]
    [InlineData(TeamKind.Support)]
    public void Nobody_comes_down_a_rope_onto_a_comrade(TeamKind kind)
    {
        PortStreet.Enter();
        AlliedTeam.Call(Player, Gear, kind, 5, TeamLandings.Find(Street));
        // Starts at the largest float so that the first measured pair replaces it.
        var nearest = float.MaxValue;
        // Lasts as long as a helicopter with five aboard stays. Thirty steps a second are finer
        // than the usual tenth, so a man sliding past a comrade isn't missed between two samples.
        for (var left = AlliedTeam.LeavesAfter(5); left > 0f; left -= 1f / 30f)
        {
            Loop.Step(1f / 30f);
            // Pairs whoever is on a rope with those who aren't, and only when their heights differ
            // by less than 1.6 m. Somebody still 3 m above a comrade doesn't count yet.
            foreach (var one in Team.Where(Ropes))
                foreach (var other in Team.Where(other => !Ropes(other) && Math.Abs(other.Transform.Position.Y - one.Transform.Position.Y) < 1.6f))
                    nearest = Math.Min(nearest, Maths.FlatDistance(one.Transform.Position, other.Transform.Position));
        }

        Assert.InRange(nearest, 0.8f, float.MaxValue);
    }

    /// <summary>No hand is left for it.</summary>
    [Fact]
    public void Whoever_comes_down_a_rope_has_his_shield_on_the_back()
    {
        PortStreet.Enter();
        Assert.True(AlliedTeams.ServerCallIn(Player, TeamKind.Shield));
        Assert.True(TrickYard.Until(static () => Team.Exists(Ropes), 15f));
        // The wait ends in the very step in which roping begins, so the shield gets another tenth
        // of a second to change its place.
        Loop.StepFor(0.1f);
        Assert.True(Ahead() < 0f);
        // Both must hold in the same step: he has let go, and the shield is before him again.
        Assert.True(TrickYard.Until(static () => !Ropes(Team[0]) && Ahead() > 0f, 5f));

        // Brings the shield into the soldier's own space, where a negative Z lies behind him and a
        // positive one before him, whichever way he faces.
        static float Ahead() => Team[0].Transform.InverseTransformPoint(Team[0].Transform.FindDeep("Shield")!.Position).Z;
    }

    /// <summary>The nearest ground under open sky may be the roof above him, from which a long way leads down, or the bank beside him.</summary>
    [Theory]
    [InlineData("Panefall",  -54f,  0f,    0.5f,   70f)]
    [InlineData("Panefall",  -3.2f, 5f,    -43.5f, 70f)]
    [InlineData("Panefall",  -6.2f, 5f,    -42.5f, 70f)]
    [InlineData("Chaffmoor", 51.6f, -1.4f, 4f,     20f)]
    public void Whoever_calls_from_deep_below_isnt_left_waiting(string map, float x, float y, float z, float most)
    {
        Loop.Start(map);
        var (caller, way) = (new Vector3(x, y, z), new NavigationPath());
        // The path leads from the landing to the caller, as the team would walk. The status is
        // checked as well, so that a path which ends short of him doesn't count.
        Assert.True(Navigation.FindPath(TeamLandings.Find(caller).Ground, caller, way) && way.Status == PathStatus.Complete);
        // Measures the walk and not the straight line, since a roof right above him is near and
        // yet a long way round.
        Assert.InRange(way.Length, 0f, most);
    }

    /// <summary>
    /// A sentry is put exactly at the foot of the first rope of the landing that was found. A
    /// second search must then choose ground with no sentry within 3.5 m.
    /// </summary>
    [Fact]
    public void Nobody_comes_down_inside_a_sentry()
    {
        PortStreet.Enter();
        var (land, heading) = TeamLandings.Find(Street);
        SentryView.Create(1, RopeTransport.Foot(land, heading, 0), 0f, decides: false, grenade: false);
        Assert.False(SentryView.Crowded(TeamLandings.Find(Street).Ground, 3.5f));
    }

    /// <summary>They earn for their buyer, don't come back after a wave, and only then may another team come.</summary>
    [Fact]
    public void A_team_fights_until_the_last_of_it_has_fallen()
    {
        PortStreet.Enter();
        Call(TeamKind.Rifle);
        // Refused although it is another kind: while one team lives, no second one comes.
        Assert.False(AlliedTeams.ServerCallIn(Player, TeamKind.Shield));
        var before = Player.wallet!.money;
        var enemy = Enemy(EnemyRole.Standard, 18f);
        // The squad is empty and nothing steers the player, so the kill and the money for it come
        // from the team.
        Assert.True(TrickYard.Until(() => enemy.IsDead, 20f));
        Assert.True(Player.wallet.money > before);

        Team[0].Health.Kill(default);
        // After ten seconds the fallen soldier has left the list of companions as well, and nobody
        // has come in his place.
        Loop.StepFor(10f);
        Assert.Equal((2, 2), (Team.Count, Gear.TeamAlive));
        // Blocked answers with the reason as text, and with null once a team may be called, as at
        // the end of this test.
        Assert.Equal("Rifle Team: 2 of 3 alive", AlliedTeams.Blocked(Player, out var owned));
        Assert.True(owned);
        foreach (var soldier in Team) soldier.Health.Kill(default);
        // The dead are kept for a while, so the team is only gone from the list some seconds after
        // its last man.
        Loop.StepFor(7f);
        Assert.Empty(AlliedTeam.All);
        Assert.Null(AlliedTeams.Blocked(Player, out _));
        Assert.Empty(Errors);
    }

    /// <summary>While the fallen still lie there.</summary>
    [Fact]
    public void A_saved_run_knows_what_the_team_cost_that_was_called_right_after_the_last()
    {
        PortStreet.Enter();
        Call(TeamKind.Shield);
        foreach (var soldier in Team) soldier.Health.Kill(default);
        // Deliberately short: the old team is dead but not yet cleared away, and the next call
        // must already be accepted.
        Loop.StepFor(0.5f);
        Assert.True(AlliedTeams.ServerCallIn(Player, TeamKind.Rifle, paid: 3_000));
        var saved = new RunSavePlayer();
        Gear.RunSaveCaptureHost(saved);
        // All three values must belong to the new team. The three fallen may neither raise the
        // count to six nor leave their kind behind.
        Assert.Equal(((int)TeamKind.Rifle, 3, 3_000), (saved.teamKind, saved.teamAlive, saved.teamPaid));
    }

    [Fact]
    public void A_team_whose_buyer_has_left_fights_on_and_keeps_nobody_from_calling_his_own()
    {
        // The block ends the partner's game before the rest runs, so from there on the host plays
        // alone and Loop passes the time.
        using (var partner = Coop.Match("Zirodidez"))
        {
            // No wave may start, or enemies could thin out the team whose soldiers are counted
            // below.
            WaveDirector.I!.Enabled = false;
            Partner.Play(0.5f);
            // Single picks the one player who isn't local and throws if there are more or fewer,
            // so the buyer is surely the partner.
            Assert.True(AlliedTeams.ServerCallIn(GameSession.I!.players.Single(static one => one != PlayerCombat.Local), TeamKind.Shield));
            Assert.False(AlliedTeams.ServerCallIn(Player, TeamKind.Rifle));
            partner.Do(static () => GameSession.I!.Leave());
            Partner.Play(2f);
        }

        Assert.Null(AlliedTeams.Blocked(Player, out _));
        // Six, because Call counts all team soldiers: three of the partner who left and three new
        // ones.
        Call(TeamKind.Rifle, soldiers: 6);
        // Gear counts only those whom this player has called, so the other three don't show here.
        Assert.Equal(3, Gear.TeamAlive);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Of_two_who_call_a_team_in_the_same_moment_one_reads_that_his_does_not_come()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        var (shelf, guest) = (AnOffer().menuOwner!, GameSession.I!.players[1]);
        // Waves are switched off, so the shelf has to be open before the first one.
        shelf.opensAfterWave = 0;
        // Puts the guest right in front of the shelf, so that he is near enough for his request to
        // be accepted.
        guest.Object.Get<PlayerNet>()!.ServerTeleport(shelf.Transform.Position + shelf.Transform.Forward, 0f);
        guest.wallet!.SetMoney(9_000);
        Partner.Play(1f);
        partner.Do(static () =>
        {
            var player = PlayerCombat.Local!;
            // What he reads is stored in his own preferences, because the delegate can't hand it
            // to a variable on this side. It is fetched from there below.
            player.Toast.Listen(player, static said => Preferences.Set("said", said));
            player.Object.Get<PlayerNet>()!.RequestInteract(AnOffer());
        });
        // No time passes between the guest's request and this call, so the host's team is on its
        // way before the request is handled.
        Assert.True(AlliedTeams.ServerCallIn(Player, TeamKind.Rifle));
        Partner.Play(0.5f);
        // The same 9,000 as at the start: whatever the guest was charged has come back in full.
        Assert.Equal(("Airspace busy - team call refunded", 9_000), (partner.Get(static () => Preferences.GetString("said")), guest.wallet.Money));
        Assert.Empty(Errors);

        static SupportStation AnOffer() => Scenes.FindAll<SupportStation>().First(static offer => offer.kind == SupportKind.RifleTeam);
    }

    /// <summary>Only one thinks in a frame, as long as frames are many.</summary>
    [Theory]
    [InlineData(20f)]
    [InlineData(5f)]
    public void In_slow_frames_too_everybody_of_squad_and_team_keeps_thinking(float frames)
    {
        // With the three of the team that makes six minds which have to share the frames.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];
        PortStreet.Enter();
        Call(TeamKind.Rifle);
        Player.motor!.Teleport(Street + Look.Yaw(Yaw).Forward() * 30f, Yaw);
        // Twelve seconds are 240 steps at 20 frames a second but only 60 at 5. With one mind to a
        // frame, each of the six would then get just ten turns.
        Loop.StepFor(12f, 1f / frames);
        // Whoever had stopped thinking would still stand about 30 m behind, beyond the distance at
        // which his kind follows.
        Assert.All(CompanionAI.All, one => Assert.InRange(Vector3.Distance(one.Transform.Position, Player.Transform.Position), 0f, one.Def.followMax + 1f));
    }

    /// <summary>The medic looks among the squad, however many others have come before his patient.</summary>
    [Fact]
    public void The_medic_finds_whoever_joined_last()
    {
        PortStreet.Enter();
        Call(TeamKind.Support);
        // Twenty hired bodies on the players' side come before the patient in the list that the
        // medic might search.
        for (var i = 0; i < 20; i++)
        {
            var crowd = new SceneObject("Crowd");
            crowd.Add<Health>(health => health.team = Quellor.Team.Players);
            crowd.Add<Combatant>(body => body.isHired = true);
        }

        // Switching him off and on again registers him anew, which puts him at the end of the
        // list. The check below makes sure of that.
        var late = Player.Object.Get<Combatant>()!;
        (late.Enabled, late.Enabled) = (false, true);
        Assert.Same(late, Combatant.PlayerSide[^1]);
        // The armour is added so that the hit goes through it and still costs about 60 health.
        Hurt(Player.health!, Player.health!.Armor + 60f);
        var medic = Scenes.FindFirst<TeamMedic>()!;
        Assert.True(TrickYard.Until(() => medic.IsTreating, 8f), $"{medic.Object.Get<CompanionAI>()} {Player.health.Current}");
        var before = Player.health.Current;
        Assert.True(TrickYard.Until(() => !medic.IsTreating, 4f));
        // The health is read when treatment has already begun, so a little may have been given
        // before. That is why nine tenths of the amount suffice.
        Assert.InRange(Player.health.Current - before, 0.9f * SupportTeamRules.HealAmount, 100f);
    }

    [Fact]
    public void The_medic_climbs_to_a_patient_on_the_floor_above()
    {
        TrickYard.Enter();
        var deck = TrickYard.Deck();
        Call(TeamKind.Support);
        var medic = Scenes.FindFirst<TeamMedic>()!;
        Player.motor!.Teleport(deck + 0.05f * Vector3.UnitY, 0f);
        // Same place as the deck but at height 0, so the medic starts right below his patient and
        // has to find the way up.
        Assert.True(medic.Object.Get<CompanionAI>()!.Walk.PutAt(deck with { Y = 0f }));
        // Otherwise the patient might recover by himself before the medic arrives.
        Player.Object.Get<PlayerVitals>()!.regenPerSecond = 0f;
        // Must come before the hit, which would take nothing while the player is held
        // invulnerable.
        Player.health!.Invulnerable.Release(Player);
        Hurt(Player.health, Player.health.Armor + 60f);
        Assert.True(TrickYard.Until(() => medic.IsTreating, 20f), $"{medic.Object.Get<CompanionAI>()} at {medic.Transform.Position:0.0}");
        // He has to be up on the deck himself, not treating through the floor from below.
        Assert.InRange(medic.Transform.Position.Y, 2f, 3.2f);
    }

    /// <summary>It would lie below his feet and heal nobody, and the next one comes after 40 seconds.</summary>
    [Fact]
    public void The_medic_puts_no_medkit_down_for_somebody_on_another_floor()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        Call(TeamKind.Support);
        // The slab is 0.2 m thick around a height of 3.4 m, so its top lies at 3.5 m. The player
        // is set down 5 cm above that.
        new SceneObject("Floor") { Transform = { Position = Street + 3.4f * Vector3.UnitY } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 0.2f, 3f));
        Player.motor!.Teleport(Street + 3.55f * Vector3.UnitY, Yaw);
        Player.Object.Get<PlayerVitals>()!.regenPerSecond = 0f;
        Hurt(Player.health!, Player.health!.Armor + 60f);
        Loop.StepFor(10f);
        Assert.Empty(Medkit.All);
        Player.motor.Teleport(Street, Yaw);
        // A medkit soon after he is back on the street shows that the medic had one ready, and
        // that only the floor held him back before.
        Assert.True(TrickYard.Until(static () => Medkit.All.Count > 0, 4f));
    }

    [Fact]
    public void The_medic_sets_out_however_long_something_else_has_kept_him()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        Call(TeamKind.Support);
        var medic = Scenes.FindFirst<TeamMedic>()!;
        var mind = medic.Object.Get<CompanionAI>()!;
        // Puts the medic on walkable ground some 10 m off, so that he has a way to go. The place
        // is only used if one was found within 2 m.
        Assert.True(Navigation.Sample(Street + Look.Yaw(Yaw).Forward() * 10f, 2f, out var away) && mind.Walk.PutAt(away));
        Player.Object.Get<PlayerVitals>()!.regenPerSecond = 0f;
        Hurt(Player.health!, Player.health!.Armor + 60f);
        // Without his mind he can't set out, though he still wishes to, as the next line checks.
        mind.Enabled = false;
        Assert.True(medic.Wish() > 0f);
        // One second longer than he would try for before giving up. Time in which he couldn't
        // start must not count against the patient.
        Loop.StepFor(SupportTeamRules.HealGiveUp + 1f);
        mind.Enabled = true;
        Loop.StepFor(1.5f);
        Assert.True(mind.IsAbout(CompanionGoal.Heal), $"{mind} {Player.health.Current}");
    }

    [Fact]
    public void The_medic_helps_one_up_each_wave()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        Call(TeamKind.Support);
        var wren = CompanionAI.All.Find(one => !one.IsTeam)!.Health;
        Down();
        Assert.True(TrickYard.Until(() => wren.IsAlive, 15f));
        Down();
        // Still the same wave, so the second fall has to go unanswered for the whole 12 seconds.
        Assert.False(TrickYard.Until(() => wren.IsAlive, 12f));

        void Down()
        {
            // Strikes twice, and reads the armour anew each time so that 90 get past whatever is
            // left of it. He must end up downed and not dead.
            foreach (var _ in (int[])[0, 1]) Hurt(wren, wren.Armor + 90f);
            Assert.True(wren.IsDowned);
        }
    }

    [Fact]
    public void The_medic_treats_whoever_he_has_helped_up_once_both_stand()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        Call(TeamKind.Support);
        var (medic, wren) = (Scenes.FindFirst<TeamMedic>()!, CompanionAI.All.Find(static one => !one.IsTeam)!.Health);
        wren.LieDown();
        Assert.True(TrickYard.Until(() => wren.IsAlive, 15f));
        // Stops a tenth of a second before he is back on his feet, when treatment may not have
        // begun yet.
        Loop.StepFor(AnimHookup.GetUpOnFeet - 0.1f);
        Assert.False(medic.IsTreating);
        Assert.True(TrickYard.Until(() => medic.IsTreating, 2f));
    }

    [Fact]
    public void Whoever_could_get_up_alone_reads_that_the_medic_helps_him()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        Call(TeamKind.Support);
        var medic = Scenes.FindFirst<TeamMedic>()!.Object.Get<CompanionAI>()!;
        // With his mind off he starts nothing by himself, so the revival below is surely the one
        // that the test begins.
        medic.Enabled = false;
        Assert.True(medic.Walk.PutAt(Player.Transform.Position));
        // Granted before the fall, so that the overlay has two things it could say.
        Gear.ServerGrantSelfRevive();
        Hurt(Player.health!, 900f);
        Assert.True(Player.Object.Get<Downable>()!.TryBeginRevive(medic));
        Loop.StepFor(0.1f);
        // Looks at the parent too, as other screens may also have a text called Sub.
        Assert.StartsWith("Being revived", Scenes.FindAll<UiText>().Find(static text => text.Object.Name == "Sub" && text.Object.Transform.Parent!.Object.Name == "DownOverlay")!.Text, StringComparison.Ordinal);
    }

    /// <summary>A rocket turns after its target from the start, and bursts within some metres of it.</summary>
    [Fact]
    public void The_gunner_hits_a_drone_that_dodges()
    {
        PortStreet.Enter();
        Call(TeamKind.Support);
        var drone = Enemy(EnemyRole.Hornet, 22f);
        // Enough health to survive, so the whole damage of the rocket can be read off.
        drone.Health!.ResetFull(10_000f);
        drone.Transform.Position += Vector3.UnitY * 4f;
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<RocketProjectile>() is not null, 12f));
        // The drone jumps 5 m aside when the rocket is already flying, so only one that turns
        // after it can still do harm.
        drone.Transform.Position += Look.Yaw(Yaw).Right() * 5f;
        var before = drone.Health.Current;
        Loop.StepFor(1.2f);
        // Half a rocket's damage is enough, as it may burst some metres off. The upper bound
        // leaves room for what the others shoot.
        Assert.InRange(before - drone.Health.Current, SupportTeamRules.RocketDamageOf(0) * 0.5f, 2000f);
    }

    //                 who is how hurt, and how far                     on his way to   picks
    [Theory]
    [InlineData(new[] { 86f, 100f, 5f },                                -1,             -1)]
    [InlineData(new[] { 85f, 100f, 5f },                                -1,              0)]
    [InlineData(new[] { 20f, 100f, 16f,    60f, 100f, 4f },             -1,              1)]
    [InlineData(new[] { 40f, 100f, 9f,     40.005f, 100f, 4f },         -1,              1)]
    [InlineData(new[] { 50f, 100f, 5f,     36f, 100f, 5f },              0,              0)]
    [InlineData(new[] { 50f, 100f, 5f,     34f, 100f, 5f },              0,              1)]
    public void The_medic_goes_to_whoever_is_worst_off(float[] rows, int kept, int picked) =>
        Assert.Equal(picked, SupportTeamRules.PickHealTarget([.. rows.Chunk(3).Select(row => new SupportTeamRules.Patient(row[0], row[1], row[2]))], kept));

    /// <summary>What flies there is hidden, or behind a friend, just as the next rocket is ready.</summary>
    [Fact]
    public void The_gunner_keeps_his_launcher_up_while_an_aircraft_is_out_of_his_line_for_a_moment()
    {
        PortStreet.Enter();
        Call(TeamKind.Support);
        var launcher = Scenes.FindFirst<AirLauncher>()!;
        var gunship = Enemy(EnemyRole.AttackHelicopter, 20f);
        // The gunship has to outlast the first rocket, or there would be no target left to wait
        // for.
        gunship.Health!.Invulnerable.Hold(gunship);
        var (rockets, lowered) = (0, 0);
        launcher.Fired.ListenAlways(() => rockets++);
        Assert.True(TrickYard.Until(() => rockets == 1, 15f));
        Loop.StepFor(3f);
        // Hidden only after three seconds, so that it vanishes about when the next rocket is
        // ready.
        gunship.Combatant!.Hidden.Hold(gunship);
        // Forty steps of a thirtieth are 1.33 seconds, and the launcher is looked at after every
        // one, so even a brief lowering is counted.
        for (var i = 0; i < 40; i++)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            if (!launcher.IsUp) lowered++;
        }

        Assert.Equal((1, 0), (rockets, lowered));
    }

    [Fact]
    public void With_a_partner_both_see_the_team_and_only_one_may_come()
    {
        // The partner's squad is emptied as well, so that only the team appears among the names
        // compared below.
        using var partner = Coop.Match("Zirodidez", static () => GameSession.SquadInstead = []);
        WaveDirector.I!.Enabled = false;
        Partner.Play(0.5f);
        Assert.Null(partner.Get(static () => AlliedTeams.Blocked(PlayerCombat.Local, out _)));
        Assert.True(AlliedTeams.ServerCallIn(Player, TeamKind.Support));
        Partner.Play(1f);
        // The limit holds for both together: the partner is refused although the host was the
        // buyer.
        Assert.Equal("Team limit: 1 squad", partner.Get(static () => AlliedTeams.Blocked(PlayerCombat.Local, out _)));
        Assert.NotNull(partner.Get(static () => Scenes.FindFirst<RopeTransport>()?.Name));
        Partner.Play(16f);
        const string team = "Atlas 1, Atlas AA, Atlas Medic";
        Assert.Equal((team, team), (Names(), partner.Get(Names)));

        // Sorted by character code, so the order in which each side lists its companions doesn't
        // matter. The digit in "Atlas 1" comes before the letters.
        static string Names() => string.Join(", ", CompanionAI.All.Select(one => one.Combatant.callsign).Order(StringComparer.Ordinal));
    }

    /// <summary>Whoever leads three already pays a quarter more, and gets his money back when nobody can come.</summary>
    [Fact]
    public void A_team_is_bought_at_the_support_armory()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];
        Profile.AddXP(Profile.XpForRank(60));
        PortStreet.Enter();
        var offer = Interactable.All.OfType<SupportStation>().Single(station => station.kind == SupportKind.RifleTeam);
        Player.wallet!.SetMoney(5000);
        // A quarter on top of 3,000 is 3,750. The brief checked next still names the price without
        // it.
        Assert.Equal((MenuRowState.Buyable, 3750), (offer.GetMenuQuote(Player).state, offer.GetMenuQuote(Player).price));
        Assert.Contains("FROM $3,000", UnlockBriefs.Build(UnlockKinds.Describe("support.RifleTeam")).where, StringComparison.Ordinal);
        offer.ServerApply(Player);
        Loop.StepFor(0.2f);
        Assert.Equal("RIFLE TEAM (3 OF 3 ALIVE)", offer.GetMenuQuote(Player).label);
        // ServerApply brings the team but takes no money, so the wallet is unchanged.
        Assert.Equal(5000, Player.wallet.money);
        // With the first team alive nobody can come, so the price is paid back: 5,000 + 3,750 =
        // 8,750. It was never taken here, which makes the refund visible.
        offer.ServerApply(Player);
        Assert.Equal(8750, Player.wallet.money);
    }

    /// <summary>
    /// Brings a team in and waits until its helicopter has left and three more seconds have passed,
    /// so everybody is on the ground. The scene must have been entered, and no team that blocks the
    /// call may live. The count covers every team's soldiers, hence the parameter.
    /// </summary>
    private static void Call(TeamKind kind, int soldiers = 3)
    {
        Assert.True(AlliedTeams.ServerCallIn(Player, kind));
        Loop.StepFor(AlliedTeam.LeavesAfter(3) + 3f);
        Assert.Equal(soldiers, Team.Count);
    }

    /// <summary>
    /// Only for soldiers of a team, as others needn't have a TeamSoldier. Team holds no others.
    /// </summary>
    private static bool Ropes(CompanionAI soldier) => soldier.Object.Get<TeamSoldier>()!.IsRoping;

    private static EnemyAI Enemy(EnemyRole role, float ahead) =>
        EnemyPool.Spawn(role, Street + Look.Yaw(Yaw).Forward() * ahead, Yaw + 180f);

    /// <summary>
    /// Marked as coming from the enemies, so that it counts as their fire and not as a friend's.
    /// </summary>
    private static void Hurt(Health body, float amount) => body.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Quellor.Team.Enemies });
}
