/*
 * Checks that what a guest aims at on his own screen is what the host counts as hit, though the
 * two see a runner at different places. Most tests play a match of two through Partner: they spoil
 * the line, then move a soldier by hand frame by frame, fire through simulated input and step both
 * sides together. The host's events and health then tell what landed. The tests in TrickYard with
 * a PlaceHistory need no partner: they write two places into it and shoot within LagRewind.To.
 * PlaceHistory is also tested by itself at the end.
 */
namespace Quellor.Game.Tests;

/// <summary>Over a bad line a guest hits what it sees.</summary>
public sealed class LagTests : GameTest
{
    private static readonly Vector3 Lane = PortStreet.Place;
    /// <summary>
    /// The runner crosses the lane Away metres ahead, HalfWay to either side of its middle. At
    /// RunSpeed one crossing of 5 m takes a second, and to and fro takes two.
    /// </summary>
    private const float LaneYaw = PortStreet.Yaw, Away = 11f, RunSpeed = 5f, HalfWay = 2.5f, Seconds = 12f;

    /// <summary>
    /// Filled by the host's ServerShotResolved alone, under "host" and "guest".
    /// </summary>
    private static readonly Dictionary<string, (int Fired, int Hit)> Shots = [];

    /// <summary>Metres.</summary>
    private static readonly List<float> OffGun = [], OffBody = [];

    /// <summary>On a slow machine, too, where a runner is far from his last picture by the time of the shot.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(20f)]
    public void A_guest_hits_a_running_soldier_as_often_as_the_host(float rate)
    {
        // The field is static and the theory runs twice, so the first run's shots would otherwise
        // count in the second. OffGun and OffBody are filled by one test each, which runs once;
        // another user would have to clear them.
        Shots.Clear();
        using var partner = Alone();
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        PlayerCombat.Local!.motor!.Teleport(Lane + Vector3.UnitX * 0.8f, LaneYaw);
        // At 5 m/s a delay of 0.12 s is worth 0.6 m of running, enough to put a shot at the seen
        // place beside the real one.
        partner.Spoil(delay: 0.12f, jitter: 0.03f, loss: 0.03f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Way(0f), LaneYaw + 90f);
        // With the soldier's own behaviour off, only SetPose moves him. He is held invulnerable as
        // well, because Fire needs a living target until the end.
        soldier.Enabled = false;
        soldier.Health!.Invulnerable.Hold(soldier);
        Partner.Play(1.5f);
        Ballistics.ServerShotResolved.ListenAlways((owner, _, hit) =>
        {
            var who = owner == guest.Object ? "guest" : "host";
            var (fired, hits) = Shots.GetValueOrDefault(who);
            Shots[who] = (fired + 1, hits + (hit ? 1 : 0));
        });

        // The step follows the frame rate: at 60 a runner moves about 0.08 m between pictures, at
        // 20 it is 0.25 m.
        for (var time = 0f; time < Seconds; time += 1f / rate)
        {
            soldier.Transform.SetPose(Way(time), Look.Yaw(LaneYaw + (Runs(time, out _) > 0f ? 90f : -90f)));
            Fire(time);
            // Run on the partner's side, where Local is the guest and the soldier stands where the
            // guest sees him. The host's Fire above aims at the place just set.
            partner.Do(() => Fire(Clock.Time));
            Partner.Step(1f / rate);
        }

        InputDevices.ReleaseAll();
        partner.Do(InputDevices.ReleaseAll);
        // Shots still under way when the triggers are released need this time to reach the host,
        // or they would be missing from the count.
        Partner.Play(0.6f);
        var (host, far) = (Shots["host"], Shots["guest"]);
        float near = host.Hit / (float)host.Fired, there = far.Hit / (float)far.Fired;
        // About three shots a second for 12 seconds make some 36 each. The floor of 25 keeps a
        // good rate from resting on a handful of shots.
        Assert.True(host.Fired > 25 && far.Fired > 25, $"{host} {far}");
        // The host's own rate is the measure, since even he misses at times. If he hits 30 of 36,
        // or 0.83, the guest must stay above 0.73.
        Assert.True(near > 0.7f && there > near - 0.1f, $"host {host}, guest {far}");
        Assert.Empty(Errors);
    }

    /// <summary>Blood in the air before or behind a runner would look like a miss.</summary>
    [Fact]
    public void Both_players_see_a_runner_bleed_where_they_see_him_when_the_other_hits_him()
    {
        using var partner = Alone();
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        PlayerCombat.Local!.motor!.Teleport(Lane + Vector3.UnitX * 0.8f, LaneYaw);
        partner.Spoil(delay: 0.05f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Way(0f), LaneYaw + 90f);
        soldier.Enabled = false;
        soldier.Health!.Invulnerable.Hold(soldier);
        Partner.Play(1.5f);
        // The host's own shots call Measure as well, with false: that throws their puffs away
        // before they can mix with those of the guest.
        Ballistics.ServerShotResolved.ListenAlways((owner, _, _) => Measure(owner == guest.Object));
        partner.Do(static () => Ballistics.RemoteShotSeen.ListenAlways(static _ => Measure(true)));
        for (var time = 0f; time < Seconds; time += 1f / 60f)
        {
            soldier.Transform.SetPose(Way(time), Look.Yaw(LaneYaw + (Runs(time, out _) > 0f ? 90f : -90f)));
            Fire(time);
            // The guest's own puffs from the last frame are cleared before he fires again, so that
            // RemoteShotSeen finds those of the host.
            partner.Do(static () =>
            {
                Measure(false);
                Fire(Clock.Time);
            });
            Partner.Step(1f / 60f);
        }

        Assert.True(IsNear(out var here), $"On the host's screen: {here}");
        // The same check is asked on the guest's side, with his view of puffs and soldier. Get
        // hands back one value, so the text takes a second call.
        Assert.True(partner.Get(static () => IsNear(out _)), $"On the guest's screen: {partner.Get(static () => IsNear(out var there) ? "" : there)}");

        // Only the other's shots count. Nothing of one is left for the next.
        static void Measure(bool counts)
        {
            // The middle of all puffs in the air stands for the place of the hit. That holds only
            // because each call ends with Clear, whether it counted or not.
            var puffs = Fx.I.Transform.Find("HitPuff")!.Object.Get<Particles>()!;
            if (counts && puffs.Count > 0) OffBody.Add(Maths.FlatDistance(puffs.Bounds.Center, EnemyAI.Alive[0].Transform.Position));
            puffs.Clear();
        }

        static bool IsNear(out string found)
        {
            // DefaultIfEmpty lets the text be built when nothing was hit. Below, the count is
            // asked first for the same reason: Average throws on an empty list.
            found = $"{OffBody.Count} hits, {OffBody.DefaultIfEmpty().Average():0.00} m from his middle, up to {OffBody.DefaultIfEmpty().Max():0.00}";
            return OffBody.Count > 20 && OffBody.Average() < 0.4f;
        }
    }

    [Fact]
    public void A_partner_on_his_way_is_seen_to_fire_from_the_gun_in_his_hands()
    {
        using var partner = Alone();
        partner.Spoil(delay: 0.1f);
        PlayerCombat.Local!.motor!.Teleport(Lane, LaneYaw);
        partner.Do(static () => Ballistics.RemoteShotSeen.ListenAlways(static muzzle =>
        {
            // On the guest's machine the player he doesn't own is the host. The shot's muzzle is
            // compared with the gun as it is drawn there at that moment, while the host walks on.
            var host = Scenes.FindAll<PlayerNet>().First(static player => !player.IsOwner);
            OffGun.Add(Vector3.Distance(muzzle, host.Object.Get<PlayerBody>()!.Muzzle!.Position));
        }));
        Coop.Uncover(partner);
        Partner.Play(1f);
        InputDevices.Feed("key/w", 1f);
        for (var shots = 0; shots < 4; shots++)
        {
            InputDevices.Feed("mouse/leftButton", 1f);
            Partner.Play(0.1f);
            InputDevices.Feed("mouse/leftButton", 0f);
            Partner.Play(0.3f);
        }

        InputDevices.ReleaseAll();
        var (seen, most) = partner.Get(static () => (OffGun.Count, OffGun.Max()));
        Assert.True(seen > 2 && most < 0.05f, $"{seen} shots, up to {most} m off the gun");
    }

    /// <summary>Nobody can know over a line that somebody fell a moment ago; once he does, the shots count as those of anybody else.</summary>
    [Fact]
    public void A_guest_hits_the_fallen_until_he_sees_them_fall()
    {
        using var partner = Alone();
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        PlayerCombat.Local!.motor!.Teleport(Lane + Vector3.UnitX * 3f, LaneYaw);
        partner.Spoil(delay: 0.15f, jitter: 0f, loss: 0f);
        // Way(0.5f) is the middle of the lane, 11 m straight ahead of the guest, and the soldier
        // faces him. This one stands still: only the news of his death is late.
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Way(0.5f), LaneYaw + 180f);
        soldier.Enabled = false;
        Partner.Play(1.5f);
        var (late, hits, fell) = (0, 0, 0f);
        Ballistics.ServerShotResolved.ListenAlways((_, _, hit) =>
        {
            // Zero means that he still stands. The fall is set only after 0.6 s, so a real time of
            // falling can't be mistaken for it.
            if (fell == 0f) return;
            late++;
            hits += hit ? 1 : 0;
        });

        var chest = partner.Get(static () => EnemyAI.Alive[0].Transform.FindDeep("ChestHit")!.Position);
        for (var time = 0f; time < 2f; time += 1f / 60f)
        {
            partner.Do(() =>
            {
                // Alive is the guest's list here. It empties once he has learned of the death, and
                // Fire would then find no first entry to aim at.
                if (EnemyAI.Alive.Count > 0) Fire(time);
                else InputDevices.ReleaseAll();
            });
            // The moment is chosen between two shots. Fire pulls the trigger at 0.33, 0.66 and
            // 0.99 s; the soldier falls just after 0.6, and word of it takes 0.15 s more. So the
            // shot at 0.66 is aimed at someone whom the guest still sees standing.
            if (time > 0.6f && fell == 0f)
            {
                fell = time;
                soldier.Health!.ApplyDamage(new DamageInfo { amount = 1e6f, attackerTeam = Team.Players, direction = Vector3.UnitX, point = chest });
            }

            Partner.Step(1f / 60f);
        }

        Assert.True(soldier.Health!.IsDead);
        // At least one shot must have come late, or the test would prove nothing, and all that did
        // must have hit.
        Assert.True(late >= 1 && hits == late, $"{hits} of {late}");
        Assert.Empty(Errors);
    }

    /// <summary>A magnum's round goes on behind the first one, to where the guest sees the second.</summary>
    [Fact]
    public void A_guest_pierces_two_who_run_one_behind_the_other()
    {
        using var partner = Alone();
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        PlayerCombat.Local!.motor!.Teleport(Lane + Vector3.UnitX * 0.8f, LaneYaw);
        partner.Spoil(delay: 0.12f, jitter: 0.03f, loss: 0f);
        partner.Do(static () => PlayerCombat.Local!.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, static gun => gun.Name == "MG_Magnum_Redline"), equip: true));
        var hits = new int[2];
        // ToArray spawns both at once and only once. Each handler keeps its own row, so hits[0]
        // belongs to the nearer soldier and hits[1] to the one behind.
        var soldiers = hits.Select((_, row) =>
        {
            var soldier = EnemyPool.Spawn(EnemyRole.Standard, Behind(0f, row), LaneYaw + 90f);
            soldier.Enabled = false;
            soldier.Health!.max = 1e6f;
            soldier.Health.Heal(1e6f);
            soldier.Health.Damaged.ListenAlways(_ => hits[row]++);
            return soldier;
        }).ToArray();
        Partner.Play(1.5f);
        for (var time = 0f; time < 5f; time += 1f / 60f)
        {
            for (var row = 0; row < soldiers.Length; row++) soldiers[row].Transform.SetPose(Behind(time, row), Look.Yaw(LaneYaw + 90f));
            partner.Do(() => Fire(Clock.Time));
            Partner.Step(1f / 60f);
        }

        // Rounds that strike the first must go on to the second, with one miss allowed. Six hits
        // in five seconds are asked for, out of some fifteen shots.
        Assert.True(hits[0] >= 6 && hits[1] >= hits[0] - 1, $"{hits[0]} {hits[1]}");

        // Stretches the way from the guest's place, so both soldiers stay on one line from him: 11
        // m and 12.1 m ahead, and 2.5 m and 2.75 m aside at the turn.
        static Vector3 Behind(float time, int row) => Lane + (Way(time) - Lane) * (1f + 0.1f * row);
    }

    /// <summary>A knife reaches no further than an arm, and while his word travels a runner is out of it.</summary>
    [Fact]
    public void A_guest_strikes_whoever_runs_past_him()
    {
        using var partner = Alone();
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        PlayerCombat.Local!.motor!.Teleport(Lane - Look.Yaw(LaneYaw).Forward() * 4f, LaneYaw);
        partner.Spoil(delay: 0.1f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Past(0f), LaneYaw + 90f);
        soldier.Enabled = false;
        soldier.Health!.max = 1e6f;
        soldier.Health.Heal(1e6f);
        var landed = 0;
        soldier.Health.Damaged.ListenAlways(_ => landed++);
        Partner.Play(1.5f);
        for (var time = 0f; time < 6f; time += 1f / 60f)
        {
            soldier.Transform.SetPose(Past(time), Look.Yaw(LaneYaw + 90f));
            partner.Do(static () =>
            {
                var player = PlayerCombat.Local!;
                player.motor!.SetLook(LaneYaw, 0f);
                // The distance is the one the guest sees. The runner passes 1.15 m ahead, so he is
                // nearer than 1.2 m only within about 0.34 m of the middle: some 0.14 s in each
                // crossing, one crossing a second. Outside that the key is up, ready for the next
                // press.
                InputDevices.Feed("key/v", Maths.FlatDistance(EnemyAI.Alive[0].Transform.Position, player.Transform.Position) < 1.2f ? 1f : 0f);
            });
            Partner.Step(1f / 60f);
        }

        partner.Do(InputDevices.ReleaseAll);
        Partner.Play(0.5f);
        var struck = partner.Get(static () => PlayerCombat.Local!.Blows);
        // Blows is read on the guest's side, landed is counted on the host's. They must be equal:
        // a blow that landed for the guest may neither be lost nor count twice.
        Assert.True(struck >= 4 && landed == struck, $"{landed} of {struck}");
        Assert.Empty(Errors);

        static Vector3 Past(float time) => Way(time) - Look.Yaw(LaneYaw).Forward() * (Away - 1.15f);
    }

    /// <summary>He leads a runner by the way that one goes while the round flies. On the host's machine the runner is further on by then.</summary>
    [Theory]
    //                                  damage of a hit
    [InlineData("MG_Crossbow_Dustline", 100f)]
    [InlineData("RocketLauncher",       500f)]
    public void What_a_guest_launches_strikes_the_runner_whom_it_strikes_for_him(string gun, float damage)
    {
        using var partner = Alone();
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher);
        PlayerCombat.Local!.motor!.Teleport(Lane - Look.Yaw(LaneYaw).Forward() * 4f, LaneYaw);
        partner.Spoil(delay: 0.06f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, Way(0f), LaneYaw + 90f);
        soldier.Enabled = false;
        soldier.Health!.ResetFull(1e5f);
        Partner.Play(1.5f);
        for (var frame = 0; frame < 180; frame++)
        {
            soldier.Transform.SetPose(Way(frame / 60f), Look.Yaw(LaneYaw + 90f));
            // The frames lie two seconds apart, one full round, so both launches meet the runner
            // at the same spot, about 0.4 m before the middle. He then has over half a second
            // until he turns, and the lead in Launch holds only while he runs towards LaneYaw +
            // 90.
            if (frame is 25 or 145) partner.Do(Launch);
            Partner.Step(1f / 60f);
        }

        // Both launches must do at least their full damage: 200 for the crossbow, 1,000 for the
        // rocket. He starts with 100,000, so he outlives them and the loss can be read from his
        // health.
        Assert.InRange(1e5f - soldier.Health.Current, 2f * damage, 2_000f);
        Assert.Empty(Errors);

        void Launch()
        {
            var (gear, eye, chest) = (PlayerCombat.Local!.Object.Get<PlayerEquipment>()!, PlayerCombat.Local.rig!.AimOrigin, EnemyAI.Alive[0].Combatant!.ChestPoint);
            // The rocket launcher is looked up here too. Finding no reward weapon of that name
            // gives null, which selects the rocket's speed and launch below.
            var bow = GameAssets.I!.mapRewardWeapons.FirstOrDefault(one => one.Name == gun);
            var speed = bow?.rewardProjectileSpeed ?? RocketProjectile.Speed;
            // Distance by speed is the time of flight, and RunSpeed times that is the lead. At 11
            // m and, say, 55 m/s the round flies 0.2 s, so it is aimed 1 m ahead of the chest.
            var way = (chest + Look.Yaw(LaneYaw + 90f).Forward() * (RunSpeed * Vector3.Distance(eye, chest) / speed) - eye).Direction();
            if (bow is null) gear.OwnerLaunchRocket(eye, way * speed, eye);
            else gear.OwnerLaunchReward(bow, eye, way, eye, explosive: false, null);
        }
    }

    /// <summary>Its tail is far from its middle, and the men in its doors are hurt by themselves. The shot had to be sent twice.</summary>
    [Theory]
    [InlineData("SeatBody")]
    [InlineData("HeliRotor_Tail")]
    public void A_guest_hits_the_part_of_a_helicopter_that_he_sees_fly_past(string part)
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.Militia);
        // The part's place and the craft's right are read before it moves. They are what a guest a
        // second behind would see, and the trace below aims by them.
        var (now, right, seen) = (Clock.RealTime, craft.Transform.Right, craft.Transform.FindDeep(part)!.Position);
        var past = craft.Past = new PlaceHistory();
        past.Add(now - 1, craft.Transform.Position);
        craft.Transform.Position += craft.Transform.Forward * 3f;
        past.Add(now, craft.Transform.Position);
        using (LagRewind.To(now - 1))
        {
            // Starts 20 m to the left of where the part was and goes 60 m to the right, across the
            // old place. Naming the collider matters: a hit on another part would pass the line
            // above.
            Assert.True(Ballistics.Trace(seen - right * 20f, right, 60f, null, Team.Players, out var hit));
            Assert.Equal(part, hit.Collider.Object.Name);
        }

        Assert.Empty(Errors);
    }

    /// <summary>What strikes beside the middle of a body counts as a hit on an arm, and he lowers his gun.</summary>
    [Fact]
    public void A_guest_who_shoots_a_sidestepping_soldier_in_the_chest_strikes_no_arm()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var soldier = TrickYard.Meet(EnemyRole.Standard, 12f);
        // Eye and chest are taken before the sidestep, so the shot goes to the old place while the
        // soldier already stands aside.
        var (now, eye, chest) = (Clock.RealTime, player.rig!.AimOrigin, soldier.Transform.FindDeep("ChestHit")!.Position);
        var past = soldier.Past = new PlaceHistory();
        past.Add(now - 1, soldier.Transform.Position);
        soldier.Transform.Position += soldier.Transform.Right;
        past.Add(now, soldier.Transform.Position);
        var struck = Vector3.Zero;
        // ClassifyHit is given the point in the soldier's own frame, so it is converted as the hit
        // arrives.
        soldier.Health!.Damaged.ListenAlways(hit => struck = soldier.Transform.InverseTransformPoint(hit.point));
        using (LagRewind.To(now - 1))
            Assert.Equal(1, Ballistics.FireShot(new Gunshot(player.Current!.data, ShotAim.Along(eye, (chest - eye).Direction()), ShotMake.Plain, player.Object, Team.Players, 1)).hits);
        Assert.Equal(EnemyAI.HitZone.Body, EnemyAI.ClassifyHit(struck, headshot: false));
        Assert.Empty(Errors);
    }

    /// <summary>The bar before him says how long he has.</summary>
    [Fact]
    public void A_guest_with_a_dog_upon_him_may_strike_back_until_his_time_is_over()
    {
        Scenes.Define<TrickYard>();
        using var partner = Coop.Match("TrickYard", static () => Scenes.Define<TrickYard>());
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        PlayerCombat.Local!.motor!.Teleport(new Vector3(-40f, 0f, -40f), 0f);
        partner.Spoil(delay: 0.25f);
        Partner.Play(1f);
        var guest = GameSession.I!.players[1];
        var armor = guest.health!.Armor;
        var dog = EnemyPool.Spawn(EnemyRole.Hound, guest.Transform.Position + Vector3.UnitZ * 12f, 180f);
        // Gives the dog 20 seconds to pin him, at 60 steps a second. The loop after it lets the
        // guest's bar run down to a tenth, so he answers late, and his word still needs 0.25 s to
        // the host.
        for (var left = 1200; left > 0 && !partner.Get(static () => PlayerCombat.Local!.DogPinned); left--) Partner.Step(1f / 60f);
        while (partner.Get(static () => PlayerCombat.Local!.DogPinLeft01) > 0.1f) Partner.Step(1f / 60f);
        partner.Do(static () => InputDevices.Tap("key/v"));
        Partner.Play(1f);
        // The dog must be dead by that late blow, and the armour as it was before the dog came:
        // the host may not have let it bite meanwhile.
        Assert.Equal((true, armor), (dog.IsDead, guest.health.Armor));
        Assert.Empty(Errors);
    }

    /// <summary>The number of what it has done rises there.</summary>
    [Fact]
    public void A_guest_who_strikes_a_soldier_that_has_run_on_strikes_his_body()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var soldier = TrickYard.Meet(EnemyRole.Standard, 1.5f);
        var (now, way) = (Clock.RealTime, (soldier.Transform.Position - player.Transform.Position).Flat().Direction());
        var past = soldier.Past = new PlaceHistory();
        past.Add(now - 1, soldier.Transform.Position);
        soldier.Transform.Position += soldier.Transform.Right * 2f;
        past.Add(now, soldier.Transform.Position);
        // Starts outside the range asked for at the end, so a blow that raises no Damaged can't
        // pass.
        var beside = -1f;
        soldier.Health!.Damaged.ListenAlways(hit => beside = Maths.FlatDistance(hit.point, soldier.Transform.Position));
        using (LagRewind.To(now - 1)) Assert.Equal(1, player.ServerMelee(player.rig!.AimOrigin, way).hits);
        Assert.InRange(beside, 0f, 1f);
        Assert.Empty(Errors);
    }

    /// <summary>Whoever looks back finds things where they were, on slow machines as on fast ones.</summary>
    [Theory]
    [InlineData(25)]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(400)]
    public void The_past_is_known_for_as_long_as_a_bad_line_needs(int frames)
    {
        // With nothing recorded, At gives back the place handed to it.
        var past = new PlaceHistory();
        Assert.Equal(Vector3.One, past.At(5, Vector3.One));
        const double end = 100;
        // Counts down so that times go in from oldest to newest, covering the two seconds before
        // end.
        for (var frame = 2 * frames; frame >= 0; frame--) past.Add(end - frame / (double)frames, At(end - frame / (double)frames));
        // The tolerance demands places between the entries. At 25 frames they lie 0.2 m apart, and
        // 0.1 s back falls midway between two, so the nearer one alone would be 0.1 m off.
        for (var back = 0f; back <= CoopGuardRules.RewindMax; back += 0.05f) Assert.Equal(At(end - back).X, past.At(end - back, At(end)).X, 0.09f);

        static Vector3 At(double time) => new((float)(time - end) * 5f, 0f, 0f);
    }

    /// <summary>Two players, and nobody else who could shoot.</summary>
    private static Partner Alone()
    {
        // The caller owns the partner and disposes of him. Director and companions go before a
        // test spawns its soldier, since Fire aims at the first of EnemyAI.Alive and the counts
        // allow for no other shooters.
        var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Object.DestroyNow();
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        return partner;
    }

    /// <summary>Aims at the chest that is seen here, and fires three times a second.</summary>
    private static void Fire(float time)
    {
        var player = PlayerCombat.Local!;
        // Needs somebody alive on the side where it runs. There the chest is where that player
        // sees it, so host and guest may aim at different places.
        var way = EnemyAI.Alive[0].Transform.FindDeep("ChestHit")!.Position - player.rig!.AimOrigin;
        player.motor!.SetLook(Look.YawOf(way), -MathF.Asin(way.Y / way.Length()) * Maths.RadiansToDegrees);
        InputDevices.Feed("mouse/rightButton", 1f);
        // The trigger is down for the first 0.1 s of each 0.33 s and up for the rest, so time must
        // go on between calls.
        InputDevices.Feed("mouse/leftButton", Maths.Repeat(time, 0.33f) < 0.1f ? 1f : 0f);
        if (player.Current is { IsEmpty: true }) player.Current.RefillAll();
    }

    private static Vector3 Way(float time)
    {
        Runs(time, out var aside);
        return Lane + Look.Yaw(LaneYaw).Forward() * Away + Look.Yaw(LaneYaw + 90f).Forward() * aside;
    }

    /// <summary>To and fro across the lane.</summary>
    private static float Runs(float time, out float aside)
    {
        // The way covered so far, folded into a round of 10 m. The first 5 m lead from -2.5 to 2.5
        // and give 1, the rest leads back and gives -1. At 0.5 s that is 2.5 m, so aside is 0 on
        // the way out; at 1.5 s it is 7.5 m, 0 again on the way back.
        var round = Maths.Repeat(time * RunSpeed, 4f * HalfWay);
        aside = round < 2f * HalfWay ? round - HalfWay : 3f * HalfWay - round;
        return round < 2f * HalfWay ? 1f : -1f;
    }
}
