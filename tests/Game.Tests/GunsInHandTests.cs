/*
 * Watches the player's own guns and hands through changes, reloads, throws and a fall. Enter puts
 * a gun into his hands on a street without waves; then the tests tap keys and step the game,
 * mostly frame by frame, to catch faults that last only a moment. After Enter, key 1 brings that
 * gun and key 2 the sidearm. Movements are measured against the view or against the gun's own rest
 * position, so that walking or turning doesn't count.
 */
namespace Quellor.Game.Tests;

/// <summary>What a player sees of his own guns while he changes between them.</summary>
public sealed class GunsInHandTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Read afresh each time, because another gun in hand means other art.
    /// </summary>
    private static GunArt Shown => Player.viewModel!.Art!;

    /// <summary>Pump and bolt are worked after a shot of their own gun only.</summary>
    [Theory]
    [InlineData("Mauler")]
    [InlineData("Homestead")]
    public void Nobody_works_the_action_of_a_gun_for_the_shot_of_another(string gun)
    {
        Enter(gun);
        InputDevices.Tap("key/2");
        Loop.StepFor(1f);
        // The sidearm fires and the change back begins at once, so its shot is still recent when
        // the pump or bolt gun comes up.
        InputDevices.Tap("mouse/leftButton");
        InputDevices.Tap("key/1");
        Loop.StepFor(0.1f, 1f / 60f);
        Assert.InRange(FarthestFromRest(1.5f), 0f, 0.001f);

        // The counterpart: after a shot of its own the action must move by 5 to 10 cm. Without
        // this, a gun whose action never moved would pass.
        InputDevices.Tap("mouse/leftButton");
        Assert.InRange(FarthestFromRest(1f), 0.05f, 0.1f);
    }

    /// <summary>A pull that comes too early waits for the next burst, but not for the next click.</summary>
    [Fact]
    public void An_empty_burst_gun_clicks_once_a_pull()
    {
        Enter("Harrier");
        var (gun, clicks) = (Player.Current!, 0);
        // With nothing in the magazine or in reserve no reload can step in, and a pull can do
        // nothing but click.
        gun.SetAmmo(0, 0);
        gun.DryFire.ListenAlways(() => clicks++);
        InputDevices.Tap("mouse/leftButton");
        // One tap gets a whole second, in which a pull kept waiting for the next burst would click
        // again.
        Loop.StepFor(1f, 1f / 60f);
        Assert.Equal(("Harrier", 1), (gun.data.Name, clicks));
    }

    /// <summary>His own body is there for its shadow, whatever is mounted on the gun that it holds.</summary>
    [Theory]
    [InlineData("Kestrel", Attachment.Holo)]
    [InlineData("Osprey", Attachment.Launcher)]
    [InlineData("Pike9", Attachment.RedDot)]
    public void Nobody_sees_a_second_sight_beside_his_gun(string gun, Attachment mounted)
    {
        Enter(gun);
        Assert.True(Player.MountAttachment(Player.Current!, mounted, 0));
        Loop.StepFor(0.2f, 1f / 60f);
        OnlyItsShadowIsSeen($"Att_{mounted}");
    }

    [Fact]
    public void Nobody_sees_what_a_skin_has_tied_to_his_gun_a_second_time_beside_it()
    {
        // The skin is owned and worn before Enter, so the gun is built with it from the start.
        GunSkins.D.owned.Add("Kestrel");
        Assert.True(GunSkins.Equip(EnemyLoadout.W("Kestrel")));
        Enter("Kestrel");
        OnlyItsShadowIsSeen("HG_Skin_Kestrel");
    }

    [Fact]
    public void Who_thinks_better_of_a_change_keeps_his_gun_in_view()
    {
        Enter("Kestrel");
        InputDevices.Tap("key/2");
        // Three frames into the change he takes it back, while the first gun is still on its way
        // out.
        Loop.StepFor(0.05f, 1f / 60f);
        InputDevices.Tap("key/1");
        var (height, jump) = (Height(), 0f);
        for (var i = 0; i < 60; i++)
        {
            Loop.Step(1f / 60f);
            // The largest step between two frames counts, not the whole way: the gun may sink and
            // rise again, but by no more than 6 cm in a frame.
            jump = Math.Max(jump, Math.Abs(Height() - height));
            height = Height();
        }

        Assert.InRange(jump, 0f, 0.06f);
        Assert.Equal("Kestrel", Player.Current!.data.Name);

        static float Height() => Player.viewModel!.Transform.InverseTransformPoint(Shown.root.Position).Y;
    }

    /// <summary>Somebody falls while he takes a heavy gun in hand, and draws his pistol faster than that would have come up.</summary>
    [Fact]
    public void The_gun_that_fires_is_the_one_in_view()
    {
        Enter("Kestrel");
        Player.AddWeapon(EnemyLoadout.W("Mammoth"), equip: false, replace: Player.InLoadout(PlayerCombat.SecondarySlot));
        InputDevices.Tap("key/1");
        Loop.StepFor(1.5f);
        // The draw of the heavy gun has only just begun when he falls, so its end would still be
        // due after the pistol is up.
        InputDevices.Tap("key/2");
        Loop.StepFor(0.05f, 1f / 60f);
        // The fall has to end in a last stand, which is asserted below, and the means to revive
        // himself is given to him for that.
        Player.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        Player.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Loop.Step(1f / 60f);
        Assert.True(Player.OnLastStand);
        while (Player.IsSwapping) Loop.Step(1f / 60f);
        // Current is the gun that fires and Shown the one that is seen. If the late draw still
        // came through, the pistol would fire while Gun_Mammoth was in view.
        Assert.Equal($"Gun_{Player.Current!.data.Name}", Shown.root.Object.Name);
    }

    /// <summary>In the hand that was just on the gun, it would appear there out of nothing.</summary>
    [Theory]
    [InlineData("key/g")]
    [InlineData("key/j")]
    public void A_hand_has_left_the_gun_before_it_holds_anything_else(string key)
    {
        Enter("Kestrel");
        Player.Object.Get<PlayerEquipment>()!.AddC4(1);
        var (arms, eyes, fetched) = (Player.viewModel!.Arms!, Player.viewModel.Transform, false);
        // Where the left hand is while it holds the gun, seen from the eyes. Everything below is
        // measured from here.
        var rest = eyes.InverseTransformPoint(arms.HandL.Position);
        InputDevices.Tap(key);
        for (var i = 0; i < 20; i++)
        {
            Loop.Step(1f / 60f);
            var holds = false;
            // Any active child of the left support counts as something in the hand, whatever it
            // is.
            foreach (var thing in arms.lSupport.Children) holds |= thing.Object.ActiveSelf;
            if (holds) Assert.True(Vector3.Distance(rest, eyes.InverseTransformPoint(arms.HandL.Position)) > 0.15f);
            fetched |= holds;
        }

        // Without this the test would also pass if nothing had been taken in hand during the 20
        // frames.
        Assert.True(fetched);
    }

    /// <summary>To the remote and back, or to a magazine that is already being changed.</summary>
    [Theory]
    [InlineData("key/j", 1.2f, "mouse/leftButton")]
    [InlineData("key/j", 1.2f, "key/1")]
    [InlineData("key/g", 0.3f, "key/r")]
    public void After_a_throw_nothing_jumps(string throws, float wait, string then)
    {
        Enter("Kestrel");
        Player.Object.Get<PlayerEquipment>()!.AddC4(1);
        // With 5 rounds loaded and 90 in reserve, a reload has something to do.
        Player.Current!.SetAmmo(5, 90);
        var (arms, eyes) = (Player.viewModel!.Arms!, Player.viewModel.Transform);
        InputDevices.Tap(throws);
        var (before, most) = (Places(), 0f);
        for (var time = 0f; time < 2.2f; time += 1f / 60f)
        {
            // The second key is tapped in the first frame at or after the wait, and then cleared
            // so that it is pressed only once.
            if (time >= wait && then.Length > 0)
            {
                InputDevices.Tap(then);
                then = "";
            }

            Loop.Step(1f / 60f);
            var now = Places();
            // The first 0.45 s are left out, and so are steps of a part that is out of view both
            // before and after. Out of view means more than a fifth of the screen below its lower
            // edge.
            for (var i = 0; i < now.Length; i++)
                if (time > 0.45f && (before[i].Seen || now[i].Seen)) most = Math.Max(most, Vector3.Distance(before[i].At, now[i].At));
            before = now;
        }

        // The lower limit makes sure that something did move while it was watched.
        Assert.InRange(most, 0.01f, 0.1f);

        (Vector3 At, bool Seen)[] Places() =>
            Array.ConvertAll([arms.HandL, Shown.root, Shown.magazine!], one => (eyes.InverseTransformPoint(one.Position), Player.rig!.viewModelCam!.WorldToViewport(one.Position).Y > -0.2f));
    }

    /// <summary>A frame that is longer than the change itself must not leave anything open.</summary>
    [Fact]
    public void A_drum_swings_back_into_its_frame_whatever_interrupts_the_reload()
    {
        Enter("Poleaxe44");
        var closed = Shown.cylinder!.LocalPosition;
        // The second time shows that the first interruption left nothing behind that would spoil
        // the next reload.
        for (var i = 0; i < 2; i++)
        {
            Player.Current!.SetAmmo(1, 60);
            InputDevices.Tap("key/r");
            Loop.Step(1f / 60f);
            Loop.StepFor(Player.Current.CurrentReloadDuration * 0.5f, 1f / 60f);
            // Halfway through the reload the drum must really be open, or the check at the end
            // would prove nothing.
            Assert.True(Vector3.Distance(closed, Shown.cylinder!.LocalPosition) > 0.02f);
            InputDevices.Tap("key/2");
            // A single frame of 0.33 s swallows the whole change, so closing the drum can't depend
            // on a frame in the middle of it.
            Loop.Step(0.33f);
            Loop.StepFor(1f);
            InputDevices.Tap("key/1");
            Loop.StepFor(1f);
            Assert.Equal("Poleaxe44", Player.Current.data.Name);
            Assert.InRange(Vector3.Distance(closed, Shown.cylinder!.LocalPosition), 0f, 0.001f);
        }
    }

    /// <param name="part">Of the gun that his own body holds.</param>
    private static void OnlyItsShadowIsSeen(string part)
    {
        var held = Player.Object.Get<PlayerBody>()!.Muzzle!.Parent!;
        var parts = new List<Renderer>();
        held.Object.GetInChildren(parts, includeInactive: true);
        // Looking only at the shadows would also pass if the part weren't on the gun, so its
        // presence is checked first. Inactive renderers are included, because they too must not
        // show once they are switched on.
        Assert.NotNull(held.FindDeep(part));
        Assert.All(parts, static one => Assert.Equal(ShadowMode.Only, one.Shadows));
    }

    /// <summary>
    /// Loads the scene, gives the player half a second to be there and equips the gun of that name.
    /// The last 1.5 s let it come all the way up, so tests start from a gun at rest.
    /// </summary>
    private static void Enter(string gun)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.AddWeapon(Array.Find(GameAssets.I!.weapons, known => known.Name == gun), equip: true);
        Loop.StepFor(1.5f);
    }

    /// <summary>
    /// Steps the game itself, at 60 frames a second, and returns the greatest distance of the slide
    /// from its rest. For 1.5 s that is 90 frames, so a call also uses up game time.
    /// </summary>
    private static float FarthestFromRest(float seconds)
    {
        var most = 0f;
        for (var i = 0; i < seconds * 60f; i++)
        {
            Loop.Step(1f / 60f);
            most = Math.Max(most, Vector3.Distance(Shown.slide!.LocalPosition, Shown.slideRest));
        }

        return most;
    }
}
