/*
 * Plays out the special moves of enemy soldiers (grenades, smoke, gas, shield pushes) and the
 * player's poison in a stepped game loop, then checks what is live in the scene and what it did to
 * health, sight and position. Most tests enter the yard, place soldiers at a distance, and step
 * the loop for a fixed time or until a condition holds. The results come largely from shared
 * static lists such as EnemyGrenade.Live, SmokeScreen.Active and GasCloud.Active, so reading index
 * 0 or a bare count works only if nothing from elsewhere is in them. Clouds that need no thrower
 * are created directly.
 */
namespace Quellor.Game.Tests;

/// <summary>Which soldier does what to whom, and where it ends.</summary>
public sealed class TrickTests : GameTest
{
    public enum Thrown { Nothing, Frag, Stun, Smoke, Gas }

    public enum Between { Nothing, LowWall, HighWall, Friend }

    /// <summary>
    /// Looks the local player up on each read, so the same name means the partner's own player when
    /// it is used inside partner.Do or partner.Get.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Canisters are looked for before grenades, so smoke wins over gas and gas over a grenade if
    /// several are about. Only the first live grenade is asked for its kind, and whatever is not a
    /// stun counts as a frag.
    /// </summary>
    private static Thrown InTheAir => Scenes.FindFirst<SmokeCanister>() is not null ? Thrown.Smoke
        : Scenes.FindFirst<GasCanister>() is not null ? Thrown.Gas
        : EnemyGrenade.Live.Count == 0 ? Thrown.Nothing
        : EnemyGrenade.Live[0].Kind == EnemyGrenadeKind.Stun ? Thrown.Stun : Thrown.Frag;

    /// <summary>
    /// Neighbouring rows mostly differ in one thing, so a failing row points at one rule. A
    /// standard soldier throws at 16 m over a low wall but not at 7 or 30 m, and not at 16 m
    /// without the wall. A shroud at 11 m needs the wall for his stun, while at 20 m he throws
    /// smoke in the open.
    /// </summary>
    [Theory]
    //          who                    metres what stands there  what he throws
    [InlineData(EnemyRole.Standard,      16f, Between.Nothing,   Thrown.Nothing)]
    [InlineData(EnemyRole.Standard,      16f, Between.LowWall,   Thrown.Frag)]
    [InlineData(EnemyRole.Standard,      16f, Between.Friend,    Thrown.Nothing)]
    [InlineData(EnemyRole.Standard,      16f, Between.HighWall,  Thrown.Nothing)]
    [InlineData(EnemyRole.Standard,       7f, Between.LowWall,   Thrown.Nothing)]
    [InlineData(EnemyRole.Standard,      30f, Between.LowWall,   Thrown.Nothing)]
    [InlineData(EnemyRole.Flanker,       16f, Between.LowWall,   Thrown.Stun)]
    [InlineData(EnemyRole.Marksman,      16f, Between.LowWall,   Thrown.Nothing)]
    [InlineData(EnemyRole.Shroud,        20f, Between.Nothing,   Thrown.Smoke)]
    [InlineData(EnemyRole.Shroud,        11f, Between.Nothing,   Thrown.Nothing)]
    [InlineData(EnemyRole.Shroud,        11f, Between.LowWall,   Thrown.Stun)]
    [InlineData(EnemyRole.Censer,         7f, Between.Nothing,   Thrown.Nothing)]
    [InlineData(EnemyRole.Censer,        20f, Between.Nothing,   Thrown.Gas)]
    [InlineData(EnemyRole.Censer,        36f, Between.Nothing,   Thrown.Nothing)]
    public void A_soldier_throws_when_there_is_a_reason_and_a_way(EnemyRole role, float ahead, Between between, Thrown expected)
    {
        TrickYard.Enter();
        var soldier = TrickYard.Meet(role, ahead);
        Assert.True(TrickYard.Until(() => soldier.SeesTarget, 3f));
        // The wall goes up only after he has seen the player, because a target he never saw is a
        // different case. A friend comes with the low wall too, so the friend is then the only
        // thing that can stop the throw; he is disabled to stand there without acting.
        if (between is Between.LowWall or Between.Friend) TrickYard.Wall(2.5f, 2f);
        if (between is Between.HighWall) TrickYard.Wall(2.5f, 12f);
        if (between is Between.Friend) TrickYard.Meet(EnemyRole.Marksman, 1f, 2f).Enabled = false;

        // Minus one means no warning seen yet, and the check on it keeps the first moment of the
        // wind-up instead of the latest. The result of the wait is dropped on purpose: rows that
        // expect nothing have to run the full 12 seconds.
        var warned = -1f;
        TrickYard.Until(() =>
        {
            if (soldier.SpecialWindingUp && warned < 0f) warned = Clock.Time;
            return InTheAir != Thrown.Nothing;
        }, 12f);
        Assert.Equal(expected, InTheAir);
        if (expected != Thrown.Nothing) Assert.True(warned >= 0f && Clock.Time - warned > 0.5f, "one sees the arm go back");
        Assert.Empty(Errors);
    }

    /// <summary>He has only heard of him, and would throw it behind himself, into the middle of the map.</summary>
    [Fact]
    public void A_shroud_throws_no_flash_for_somebody_whom_he_has_never_seen()
    {
        TrickYard.Enter();
        Player.motor!.Teleport(new Vector3(0f, 0f, -22f), 0f);
        Loop.StepFor(0.1f);
        // Here the wall stands before the shroud arrives, the reverse of the other tests, so he
        // gets no look at the player first. At the same 11 m with a sighting beforehand he does
        // throw a stun.
        TrickYard.Wall(2.5f, 2f);
        new SceneObject("Cover") { Transform = { Position = Player.Transform.Position } }.Add<CoverPoint>();
        TrickYard.Meet(EnemyRole.Shroud, 11f);
        Assert.False(TrickYard.Until(static () => InTheAir != Thrown.Nothing, 7f));
    }

    /// <summary>
    /// The share is multiplied by his full health: 2 is twice what he has and kills him, 0.3 leaves
    /// him alive with the throw broken off.
    /// </summary>
    [Theory]
    //          of his health
    [InlineData(2f,   1)]
    [InlineData(0.3f, 0)]
    public void A_grenade_falls_from_a_dying_hand_and_a_hard_hit_only_stops_the_throw(float share, int falls)
    {
        TrickYard.Enter();
        var soldier = TrickYard.Meet(EnemyRole.Standard, 16f);
        Assert.True(TrickYard.Until(() => soldier.SeesTarget, 3f));
        TrickYard.Wall(2.5f, 2f);
        Assert.True(TrickYard.Until(() => soldier.GrenadeWindingUp, 12f));
        // Long enough to be well into the wind-up, yet under the half second that passes at least
        // before a throw, so the grenade is still in his hand when he is hit.
        Loop.StepFor(0.3f);
        soldier.Health!.ApplyDamage(new DamageInfo { amount = share * soldier.Health.max, kind = DamageKind.Bullet, attacker = Player.Object, attackerTeam = Team.Players });
        Loop.StepFor(0.4f);
        Assert.Equal(falls, EnemyGrenade.Live.Count);
        Assert.False(soldier.GrenadeWindingUp);
    }

    [Fact]
    public void Who_lost_his_only_grenade_when_he_was_wounded_has_none_once_he_is_helped_up()
    {
        TrickYard.Enter();
        var soldier = TrickYard.Meet(EnemyRole.Standard, 16f);
        Assert.True(TrickYard.Until(() => soldier.SeesTarget, 3f));
        TrickYard.Wall(2.5f, 2f);
        Assert.True(TrickYard.Until(() => soldier.GrenadeWindingUp, 12f));
        Loop.StepFor(0.3f);
        var wounds = soldier.Object.Get<Wounds>()!;
        wounds.GoDown(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players });
        Loop.StepFor(0.1f);
        Assert.Single(EnemyGrenade.Live);
        // The dropped grenade is still live at this point. Were he to die of it, the wait below
        // would pass for the wrong reason.
        soldier.Health!.Invulnerable.Hold(soldier);
        wounds.Revive();
        // Twenty seconds is well beyond the 12 within which his first wind-up had to come, so a
        // second grenade would show.
        Assert.False(TrickYard.Until(() => soldier.GrenadeWindingUp, 20f));
        // Proves that he is up again; a soldier still on the ground would not throw either.
        Assert.False(soldier.IsWounded);
    }

    [Fact]
    public void Smoke_stands_before_the_target_and_hides_him_until_it_thins()
    {
        TrickYard.Enter();
        var shroud = TrickYard.Meet(EnemyRole.Shroud, 20f);
        Assert.True(TrickYard.Until(() => SmokeScreen.Count == 1, 10f));
        // The cloud belongs 8 m from the player on the soldier's side, with 1.5 m allowed for the
        // scatter of the throw.
        Assert.InRange(Vector3.Distance(Player.Transform.Position + Vector3.UnitZ * 8f, SmokeScreen.Active[0].Transform.Position), 0f, 1.5f);
        Loop.StepFor(1.5f);
        Assert.False(shroud.SeesTarget);
        Assert.Null(Scenes.FindFirst<SmokeCanister>());
        // Disabled, he can add no second cloud, so the times below belong to the first: sight is
        // free 15 s after it opened (1.5 + 13.5), and the cloud is gone by 23 s.
        shroud.Enabled = false;
        Loop.StepFor(13.5f);
        Assert.True(Combatant.CanSee(shroud.EyePoint, Player.Object.Get<Combatant>()!.ChestPoint));
        Loop.StepFor(8f);
        Assert.Equal(0, SmokeScreen.Count);
    }

    /// <summary>
    /// The first row starts just before the cloud's 9 seconds run out, the second cuts it short at
    /// 5.
    /// </summary>
    [Theory]
    [InlineData(8.9f, false)]
    [InlineData(5f, true)]
    public void Smoke_that_clears_only_grows_thinner(float after, bool dispersed)
    {
        var screen = SmokeScreen.Create(default, 4.6f, 9f);
        Loop.StepFor(after, 1f / 30f);
        if (dispersed) screen.Disperse(1f);
        var body = Scenes.FindAll<Particles>().First(puffs => puffs.Object.Name == "SmokeBody");
        // Twenty samples over two seconds, each held against the one before. The count may stand
        // still but not rise, so a late puff fails the test even if the total is falling.
        for (var i = 0; i < 20; i++)
        {
            var before = body.Count;
            Loop.StepFor(0.1f, 1f / 30f);
            Assert.InRange(body.Count, 0, before);
        }
    }

    /// <summary>Soldiers fired out of smoke that still hid them.</summary>
    [Fact]
    public void Smoke_is_nearly_gone_when_it_hides_nobody_any_more()
    {
        SmokeScreen.Create(default, SmokeScreen.DefaultRadius, SmokeScreen.DefaultSeconds);
        Loop.StepFor(10f, 1f / 30f);
        var body = Scenes.FindAll<Particles>().First(static puffs => puffs.Object.Name == "SmokeBody");
        // The count at 10 s is the yardstick. The division drops the remainder, so 30 puffs would
        // allow 7 once the line through the middle is clear.
        var most = body.Count;
        Assert.True(TrickYard.Until(static () => !SmokeScreen.Blocks(new Vector3(0f, 1.6f, -9f), new Vector3(0f, 1.6f, 9f)), 8f));
        Assert.InRange(body.Count, 0, most / 4);
    }

    /// <summary>Opens in the middle of a frame.</summary>
    private sealed class Can : Component
    {
        protected override void OnUpdate()
        {
            GasCloud.Open(Transform.Position, 5f, 8f, 1f, hurtsEnemies: false);
            // Removes itself after one update, otherwise each further frame would open another
            // cloud.
            Object.Destroy();
        }
    }

    [Fact]
    public void The_first_picture_of_gas_is_a_thin_rim()
    {
        TrickYard.Enter();
        new SceneObject("Can").Add<Can>();
        // A single frame, in which the can updates and the cloud opens. The ring may then be at
        // most half a metre wide, although the cloud is opened with 5.
        Loop.Step(1f / 60f);
        Assert.InRange(GasCloud.Active[0].Object.GetInChildren<GroundRing>()!.Edge, 0f, 0.5f);
    }

    [Fact]
    public void Gas_warns_for_a_second_then_hurts_whoever_stays()
    {
        TrickYard.Enter();
        // With an invulnerability hold or armour in the way, the health read below would not
        // measure the gas.
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        GasCloud.Open(Player.Transform.Position + Vector3.UnitX * 3f, 5f, 8f, 1f, hurtsEnemies: false);
        var soldier = TrickYard.Meet(EnemyRole.Standard, 2f);
        // He stands in the gas as well, about 3.6 m from its middle, to show that hurtsEnemies:
        // false spares him. Disabled, he cannot shoot and spoil the player's figure.
        soldier.Enabled = false;
        Loop.StepFor(0.9f);
        Assert.Equal(100f, Player.health.Current);
        Loop.StepFor(2f);
        Assert.InRange(Player.health.Current, 82f, 88f);
        Assert.Equal(1f, soldier.Health!.Fraction);
        Assert.Equal(DeathCause.Gas, KillerTracker.Local!.Killer.cause);
        // From 3 m on one side of the middle to 6 m, which is beyond the 5 the cloud was opened
        // with. Health may rise afterwards, hence the "at least" below.
        Player.motor!.Teleport(Player.Transform.Position - Vector3.UnitX * 3f, 0f);
        var left = Player.health.Current;
        Loop.StepFor(1f);
        Assert.True(Player.health.Current >= left, "one walks out of it");
    }

    [Fact]
    public void A_gas_grenadier_who_dies_bursts_over_friend_and_foe()
    {
        TrickYard.Enter();
        var censer = TrickYard.Meet(EnemyRole.Censer, 15f);
        var friend = TrickYard.Meet(EnemyRole.Standard, 16.5f);
        // Placed 1.5 m behind the censer and kept idle, he can lose health only through what the
        // death sets free.
        friend.Enabled = false;
        censer.Health!.Kill(default);
        Loop.StepFor(3f);
        Assert.True(friend.Health!.Fraction < 1f);
    }

    [Fact]
    public void A_shield_bearer_shows_his_blow_for_a_second_then_pushes()
    {
        TrickYard.Enter();
        // He has to walk, since he starts 5 m away and strikes only from close by.
        var bearer = TrickYard.Meet(EnemyRole.Bastion, 5f, walks: true);
        var at = Player.Transform.Position;
        Assert.True(TrickYard.Until(() => bearer.MeleeWindingUp, 8f));
        var drawn = Clock.Time;
        Assert.True(TrickYard.Until(() => !bearer.MeleeWindingUp, 2f));
        Assert.InRange(Clock.Time - drawn, 0.95f, 1.1f);
        // Gives the push time to play out. The distance is measured from where the player stood
        // before the blow was drawn.
        Loop.StepFor(0.3f);
        Assert.InRange(Vector3.Distance(at, Player.Transform.Position), 1.4f, 1.7f);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(3f)]
    [InlineData(5f)]
    public void Whoever_walks_around_a_shield_bearer_gets_to_his_side(float away)
    {
        // Step must match the time between two calls of the condition below, or Pace is no longer
        // metres per second. At 3 m, 4.2 m/s is 1.4 radians or about 80 degrees a second, some 2.7
        // degrees a call; at 5 m it is about 1.6.
        const float Step = 1f / 30f, Pace = 4.2f, Beside = 60f;
        TrickYard.Enter();
        var bearer = TrickYard.Meet(EnemyRole.Bastion, away, walks: true);
        var angle = 180f;
        // The condition also moves the player: each call puts him a little further round the
        // circle, measured from where the bearer is now. It holds once he is more than 60 degrees
        // off the way the bearer faces, so a bearer who turns fast enough fails the test.
        Assert.True(TrickYard.Until(() =>
        {
            angle += Pace / away * Maths.RadiansToDegrees * Step;
            Player.motor!.Teleport(bearer.Transform.Position + Look.Yaw(angle).Forward() * away, 0f);
            return Look.Angle(bearer.Transform.Forward, (Player.Transform.Position - bearer.Transform.Position).Flat()) > Beside;
        }, 6f));
    }

    [Fact]
    public void A_partner_who_is_pushed_moves_once_and_everybody_sees_it()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var other = GameSession.I!.players[1].Object.Get<Combatant>()!;
        partner.Do(() => Player.motor!.Teleport(PortStreet.Place, 0f));
        // Lets the teleport reach this side before the starting place is read, or it would be
        // counted into the push.
        Partner.Play(0.5f);
        var before = other.Transform.Position;
        EnemyAI.Push(other, Look.Yaw(PortStreet.Yaw).Forward() * 1.6f);
        Partner.Play(0.6f);
        // The push is 1.6 m, so a push applied twice would show as about 3.2. The same start
        // serves for the partner's own view, which also checks that both sides agree.
        Assert.InRange(Vector3.Distance(before, other.Transform.Position), 1.5f, 1.7f);
        Assert.InRange(Vector3.Distance(before, partner.Get(() => Player.Transform.Position)), 1.5f, 1.7f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Poison_hurts_and_slows_soldiers_and_spares_people()
    {
        TrickYard.Enter();
        // Full health at the end says something about the poison only if the player could have
        // been hurt.
        Player.health!.Invulnerable.Release(Player);
        var soldier = TrickYard.Meet(EnemyRole.Standard, 6f);
        soldier.Enabled = false;
        PoisonCloud.Throw(Player.Object, Player.rig!.AimOrigin, EnemyAI.ArcVelocity(Player.rig.AimOrigin, new Vector3(0f, 0f, 3f), 0.8f));
        Loop.StepFor(2.9f);
        Assert.InRange(soldier.Health!.Current, 50f, 80f);
        Assert.Equal(0.8f, PoisonCloud.SpeedScale(soldier));
        Assert.Equal((100f, Player.Object), (Player.health.Current, soldier.Health.LastDamage.attacker));
        Loop.StepFor(9f);
        Assert.Equal((1f, 0), (PoisonCloud.SpeedScale(soldier), PoisonCloud.Active.Count));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Places are written as text because attribute arguments must be constants, which a Vector3
    /// cannot be. At x = 3.85 the line cuts too little of one cloud, but two clouds in a row add up
    /// and hide.
    /// </summary>
    [Theory]
    //          at seconds from              to                through how many clouds, 6 m apart  hidden
    [InlineData(2f,   "0 1.5 -20",  "0 1.5 20",   1, true)]
    [InlineData(0.3f, "0 1.5 -20",  "0 1.5 20",   1, false)]
    [InlineData(15f,  "0 1.5 -20",  "0 1.5 20",   1, false)]
    [InlineData(2f,   "3.85 1 -20", "3.85 1 20",  1, false)]
    [InlineData(2f,   "3.85 1 -20", "3.85 1 20",  2, true)]
    [InlineData(2f,   "0 3.5 -20",  "0 3.5 20",   1, false)]
    [InlineData(2f,   "0 9 0",      "0 1 0",      1, true)]
    [InlineData(2f,   "0 9 0",      "0 2 0",      1, false)]
    [InlineData(2f,   "0 1.5 -20",  "0 1.5 -4.5", 1, false)]
    public void Two_metres_of_thick_smoke_hide(float age, string from, string to, int clouds, bool hidden)
    {
        // The last argument starts the cloud at the given age, so no time has to be stepped.
        for (var i = 0; i < clouds; i++) SmokeScreen.Create(Vector3.UnitZ * (i * 6f), SmokeScreen.DefaultRadius, SmokeScreen.DefaultSeconds, age);
        Assert.Equal(hidden, SmokeScreen.Blocks(Read(from), Read(to)));
        // Dispersing opens the view at once, with no step in between. With two clouds only the
        // first is dispersed, so the check is left to the rows with one.
        SmokeScreen.Active[0].Disperse(1f);
        if (clouds == 1) Assert.False(SmokeScreen.Blocks(Read(from), Read(to)));

        static Vector3 Read(string place)
        {
            // The invariant culture keeps "1.5" the same number on machines that write decimals
            // with a comma.
            var parts = Array.ConvertAll(place.Split(' '), part => float.Parse(part, System.Globalization.CultureInfo.InvariantCulture));
            return new Vector3(parts[0], parts[1], parts[2]);
        }
    }
}
