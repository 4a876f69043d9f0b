/*
 * Checks how guns fire, reload, heat up, take attachments and get restored, then whether the
 * armory's prices, ranks and models hold together. Most gun tests make a fresh gun with Player,
 * drive it through Hold, Pull and Wait, and compare ammunition or shot counts. Two clocks matter
 * here: Pull hands the gun an absolute time, while Tick advances it by a step, and a test has to
 * move whichever one its subject depends on. The later tests go over the weapons in GameAssets or
 * build models through GunArt.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class WeaponTests : GameTest
{
    /// <summary>
    /// Each call makes a new instance, so heat, ammunition and trigger state don't leak from one
    /// gun to the next. An unknown name is not caught here, since the exclamation mark only quiets
    /// the compiler.
    /// </summary>
    private static WeaponInstance Player(string name) => new(EnemyLoadout.W(name)!) { realisticHandling = true };

    /// <summary>Holds the trigger for a while at this frame rate and counts the shots.</summary>
    private static int Hold(WeaponInstance gun, float seconds, float framesPerSecond, double from = 1)
    {
        // Fires until the gun refuses, then ticks once, so a long frame can yield several shots.
        // Nothing releases the trigger, neither between frames nor at the end; a test that wants a
        // second pull must call ReleaseTrigger itself.
        var shots = 0;
        for (var frame = 0; frame < seconds * framesPerSecond; frame++)
        {
            while (Pull(gun, from + frame / framesPerSecond)) shots++;
            gun.Tick(1f / framesPerSecond);
        }

        return shots;
    }

    /// <summary>
    /// Only whether a shot went off matters, so the aim is fixed and the out value is dropped. It
    /// doesn't advance the gun; without Tick only the time passed in changes.
    /// </summary>
    private static bool Pull(WeaponInstance gun, double time) =>
        gun.TryFire(time, ShotAim.Along(default, Vector3.UnitZ), null, Team.Players, out _);

    private static void Wait(WeaponInstance gun, float seconds)
    {
        // Goes in steps of 0.01 s and so may run up to about one step over, which is why the tests
        // keep clear of exact thresholds.
        for (var time = 0f; time < seconds; time += 0.01f) gun.Tick(0.01f);
    }

    /// <summary>
    /// At 30 frames a second, a gun that fired on every third frame would manage 20 shots in two
    /// seconds, below the range. The fraction of a frame by which a shot comes late must therefore
    /// count towards the next.
    /// </summary>
    [Theory]
    [InlineData(30f)]
    [InlineData(60f)]
    [InlineData(144f)]
    public void A_held_trigger_fires_as_fast_at_every_frame_rate(float framesPerSecond) =>
        Assert.InRange(Hold(Player("Kestrel"), 2f, framesPerSecond), 21, 22);

    /// <summary>Whoever never closes the game still has the gun that he bought.</summary>
    [Theory]
    [InlineData("Cicada")]
    [InlineData("Warthog")]
    public void A_gun_fires_as_fast_after_two_days(string name) =>
        Assert.Equal(Hold(Player(name), 2f, 60f), Hold(Player(name), 2f, 60f, from: 2 * 86_400));

    /// <summary>Several rounds fall into one long frame, and none into a pause.</summary>
    [Fact]
    public void The_fastest_gun_keeps_its_rhythm_at_ten_frames_a_second()
    {
        // Ten frames have to give 18 to 20 shots, about two each.
        var gun = Player("Cicada");
        Assert.InRange(Hold(gun, 1f, 10f), 18, 20);
        gun.ReleaseTrigger();
        // 0.05 s at 10 frames a second is half a frame, so the loop runs just once. The seconds
        // since the last burst must not be paid back as extra rounds.
        Assert.Equal(1, Hold(gun, 0.05f, 10f, from: 4));
    }

    /// <summary>However long he took his time before, the next round has to be worked into the chamber first.</summary>
    [Theory]
    [InlineData("Mauler", 1.9f)]
    [InlineData("Homestead", 1.5f)]
    public void Whoever_waits_between_two_shots_fires_the_third_no_sooner(string name, float intervals)
    {
        const float Frame = 1f / 60f, First = 10f;
        var gun = Player(name);
        var interval = gun.data.FireInterval;
        Assert.True(Pull(gun, First));
        gun.Tick(Frame);
        gun.ReleaseTrigger();
        // The second shot comes 1.9 or 1.5 intervals after the first, yet the gun has ticked for
        // one frame only. The third is measured from the second, so time left over from the wait
        // must not shorten it.
        var (second, third) = (First + interval * intervals, 0f);
        Assert.True(Pull(gun, second));
        for (; third < interval * 2f; third += Frame)
        {
            gun.Tick(Frame);
            // Letting go each frame makes every attempt a new pull, so a refusal comes from the
            // interval and not from a trigger still held.
            gun.ReleaseTrigger();
            if (Pull(gun, second + third)) break;
        }

        Assert.InRange(third, interval - 2f * Frame, interval + 2f * Frame);
    }

    /// <summary>A blow, a grenade or another gun ends a reload at any moment.</summary>
    [Theory]
    [InlineData(0.55f, 0, 90)]
    [InlineData(0.70f, 30, 60)]
    [InlineData(0.95f, 30, 60)]
    public void A_magazine_that_has_clicked_in_stays_in(float progress, int mag, int reserve)
    {
        var gun = Player("Kestrel");
        gun.SetAmmo(0, 90);
        gun.StartReload();
        // The rounds change over somewhere between 55 and 70 percent of the reload: before that a
        // cancel leaves 0 and 90, after it 30 and 60.
        Wait(gun, gun.CurrentReloadDuration * progress);
        gun.CancelReload();
        Assert.Equal((mag, reserve, false), (gun.Mag, gun.Reserve, gun.IsReloading));
        // A second cancel must neither take the rounds back nor add any.
        gun.CancelReload();
        Assert.Equal(mag, gun.Mag);
    }

    /// <summary>Whoever reloads walks over what the dead have left.</summary>
    [Fact]
    public void Rounds_from_the_ground_leave_a_reload_alone()
    {
        var gun = Player("Kestrel");
        gun.SetAmmo(5, 60);
        gun.StartReload();
        Wait(gun, 0.5f);
        Assert.Equal(10, gun.AddAmmo(10));
        Wait(gun, gun.CurrentReloadDuration);
        // 60 and the 10 picked up make 70. Filling from 5 to 31, one of them in the chamber, takes
        // 26 and leaves 44.
        Assert.Equal((31, 44), (gun.Mag, gun.Reserve));
    }

    [Fact]
    public void A_burst_gun_fires_three_rounds_a_pull_even_when_the_trigger_is_let_go()
    {
        var gun = Player("Harrier");
        Assert.Equal(3, Hold(gun, 1f, 60f));
        gun.ReleaseTrigger();
        Assert.True(Pull(gun, 3f));
        var shots = 1;
        // Starts at the time of the first shot and never ticks, so the rest of the burst has to
        // follow from the times passed in. The limit of 4 s ends the loop if the burst never does.
        for (var time = 3f; gun.BurstActive && time < 4f; time += 0.01f)
        {
            gun.ReleaseTrigger();
            if (Pull(gun, time)) shots++;
        }

        Assert.Equal(3, shots);
    }

    [Fact]
    public void Reloading_with_rounds_left_is_faster_and_keeps_one_in_the_chamber()
    {
        var gun = Player("Kestrel");
        Pull(gun, 1f);
        Assert.True(gun.StartReload());
        Assert.Equal(gun.data.reloadTime * 0.85f, gun.CurrentReloadDuration, 3);
        Wait(gun, 2f);
        // One shot leaves 29 of 30, and two rounds bring it to 31, so the reserve drops from 180
        // to 178.
        Assert.Equal((31, 178), (gun.Mag, gun.Reserve));

        // An empty gun has no round in the chamber and takes the full time: still busy after 2.3
        // s, done by 2.7 s. Only 20 rounds are there to load.
        gun.SetAmmo(0, 20);
        gun.StartReload();
        Wait(gun, 2.3f);
        Assert.True(gun.IsReloading);
        Wait(gun, 0.4f);
        Assert.Equal((20, 0), (gun.Mag, gun.Reserve));
    }

    [Fact]
    public void A_shotgun_takes_shell_after_shell_and_fires_in_between()
    {
        var gun = Player("Mauler");
        gun.SetAmmo(2, 10);
        gun.StartReload();
        // 2.6 shell times put two whole shells in, 2 + 2 = 4, with the third under way when the
        // shot breaks off the reload.
        Wait(gun, gun.ReloadTime * 2.6f);
        Assert.Equal(4, gun.Mag);
        Assert.True(Pull(gun, 5f));
        Assert.False(gun.IsReloading);
    }

    [Fact]
    public void An_empty_gun_clicks_once_a_pull()
    {
        var gun = Player("Kestrel");
        gun.SetAmmo(0, 0);
        var clicks = 0;
        gun.DryFire.ListenAlways(() => clicks++);
        Hold(gun, 2f, 60f);
        // Without this release the second Hold would count as the same pull and add no click.
        gun.ReleaseTrigger();
        Hold(gun, 1f, 60f, from: 4f);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_machine_gun_overheats_and_cools()
    {
        var gun = Player("Bison");
        var shots = Hold(gun, 5.5f, 100f);
        Assert.Equal(52, shots);
        Assert.True(gun.IsOverheated);
        // The lock lifts before the gun is cold: after 1.1 s it may fire again with about a third
        // of the heat left.
        Wait(gun, 1.1f);
        Assert.False(gun.IsOverheated);
        Assert.InRange(gun.Heat01, 0.3f, 0.4f);
    }

    [Fact]
    public void A_larger_magazine_is_filled_at_once_and_a_saved_gun_comes_back_as_it_was()
    {
        var gun = Player("Kestrel");
        gun.SetAmmo(10, 100);
        Assert.True(gun.Mount(Attachment.ExtendedMag, 800));
        // The 35 rounds that fill the larger magazine come out of the reserve, so the total stays
        // 110.
        Assert.Equal((45, 65), (gun.Mag, gun.Reserve));
        Assert.False(Player("Poleaxe44").Mount(Attachment.Suppressor, 0));

        var back = Player("Kestrel");
        // Saved values are brought into range: tier 7 becomes 4, nine loaded and nine spare
        // launcher rounds become 1 and 2, and rounds of kind 3 become None. The magazine keeps its
        // 45, which needs the extended one from the mask.
        back.RestoreSaved(7, 800, gun.AttachmentMask | 1 << (int)Attachment.Launcher | 1 << 14, 45, 65, 9, 9, false, (RoundsKind)3, 50);
        Assert.Equal((4, 46), (back.Tier, back.Mag + 1));
        Assert.Equal((1, 2, RoundsKind.None), (back.LauncherLoaded, back.LauncherReserve, back.Rounds));
    }

    /// <summary>Whoever pays more gets something for it: faster kills somewhere, more staying power, or lighter hands.</summary>
    [Fact]
    public void No_gun_is_worse_at_everything_than_a_cheaper_one_of_its_class()
    {
        var guns = GameAssets.I!.weapons;
        Assert.NotEmpty(guns);
        foreach (var dear in guns)
            foreach (var cheap in guns)
                if (cheap.weaponClass == dear.weaponClass && cheap.price < dear.price)
                    Assert.True(Worth(dear).Zip(Worth(cheap)).Any(pair => pair.First > pair.Second), $"{dear.displayName} has nothing over {cheap.displayName}");

        // Higher is better in each entry, so times are negated: 0.5 s beats 0.8 s because -0.5 is
        // greater than -0.8. Zip pairs entries by position, and one strict win is enough.
        static float[] Worth(WeaponData gun) =>
        [
            -GunBalance.SecondsToKill(gun, 100f, 10f), -GunBalance.SecondsToKill(gun, 100f, 25f), -GunBalance.SecondsToKill(gun, 100f, 50f),
            -GunBalance.SecondsToKill(gun, 210f, 20f), GunBalance.SustainedDamage(gun, 12f),
        ];
    }

    /// <summary>docs/guns.md names the fight that each is bought for.</summary>
    [Fact]
    public void Each_gun_wins_some_fight_against_all_that_cost_no_more()
    {
        foreach (var gun in GameAssets.I!.weapons) Assert.True(GunTrade.Of(gun) is not null, $"{gun.displayName} is never the best for its price");
    }

    /// <summary>A gun without a rank stays locked for ever.</summary>
    [Fact]
    public void Some_rank_opens_each_gun_of_the_armory() =>
        Assert.DoesNotContain(GameAssets.I!.weapons, static gun => Profile.UnlockRank($"weapon.{gun.Name}") > Profile.MaxRank);

    /// <summary>
    /// The box reaches from -0.4 to 1.2 along Z, so the muzzle lands 0.01 ahead of its front.
    /// Unknown_Magnum stands first among the parts to show that a name merely beginning with Mag
    /// isn't taken for the magazine.
    /// </summary>
    [Fact]
    public void What_a_model_does_not_name_is_guessed_from_its_size()
    {
        Templates.Define("Gun_Unknown", made =>
        {
            made.Add<MeshRenderer>().Mesh = new MeshBuilder().Box(new Vector3(0f, 0f, 0.4f), new Vector3(0.04f, 0.1f, 1.6f)).Build("Unknown");
            foreach (var part in (string[])["Unknown_Magnum", "Unknown_Mag_02", "Unknown_Mag", "Unknown_Charge", "Unknown_Loader"]) _ = new SceneObject(part, made.Transform);
        });
        var art = GunArt.Build(Templates.Find("Gun_Unknown")!, null, Layers.Default, castShadows: false, twoHanded: true, null);
        Assert.Equal(("Unknown_Mag_02", "Unknown_Charge", false), (art.magazine!.Object.Name, art.slide!.Object.Name, art.loader!.Object.ActiveSelf));
        Assert.Equal((1.21f, 0.42f), (art.muzzle.LocalPosition.Z, art.gripL.LocalPosition.Z));
        Assert.Equal(0.046f, art.SightPoint.Y, 4);
    }

    /// <summary>Hands, flashes and sights rely on where these points are.</summary>
    [Fact]
    public void Every_gun_has_a_model_that_can_be_held_and_aimed()
    {
        foreach (var gun in GameAssets.I!.weapons)
        {
            var twoHanded = gun.weaponClass != WeaponClass.Sidearm;
            var art = GunArt.Build(ArtRegistry.I!.Weapon(gun)!, null, Layers.Default, castShadows: false, twoHanded, gun);
            var size = GunArt.LocalBounds(art.root);
            Assert.True(Math.Abs(art.muzzle.LocalPosition.Z - size.Max.Z) < 0.02f, $"{gun.Name}: the muzzle isn't at the front");
            Assert.True(art.SightPoint.Y > art.muzzle.LocalPosition.Y + 0.01f && Math.Abs(art.SightPoint.X) < 1e-4f, $"{gun.Name}: no clear line of sight");
            Assert.True(art.SightTurn == Quaternion.Identity, $"{gun.Name}: the sights aren't level");
            Assert.True(art.gripR.LocalPosition.Y < art.muzzle.LocalPosition.Y, $"{gun.Name}: the grip is above the barrel");
            // A revolver needs its cylinder and other guns a magazine, except those loaded shell
            // by shell, which need neither.
            Assert.True(gun.revolver ? art.cylinder.Exists() : gun.reloadPerShell || art.magazine.Exists(), $"{gun.Name}: nothing to reload");
            if (twoHanded) Assert.True(art.gripL.LocalPosition.Z > art.gripR.LocalPosition.Z + 0.08f, $"{gun.Name}: the left hand is in the way");

            // Read before anything is mounted, since the suppressor moves the muzzle forward; an
            // empty mask must bring it back to exactly this point.
            var bare = art.muzzle.LocalPosition;
            art.ApplyAttachments(1 << (int)Attachment.Suppressor | 1 << (int)Attachment.RedDot);
            Assert.True(art.muzzle.LocalPosition.Z > bare.Z + 0.1f);
            art.ApplyAttachments(0);
            Assert.Equal(bare, art.muzzle.LocalPosition);
        }

        Assert.Empty(Errors);
    }
}
