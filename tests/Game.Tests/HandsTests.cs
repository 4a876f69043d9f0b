/*
 * Drives a WeaponViewModel by hand, without the game's loop, and measures where hands, gun,
 * magazine and shells are in each picture. The constructor hangs the view on a camera below a
 * CameraRig, and each test shows a gun, poses it for some frames and then starts a switch, a move
 * or a reload. Where a weapon's own time matters, Tick comes before Pose in the same step, so that
 * the pose shows the state just reached. Limits on movement hold from one picture to the next and
 * so depend on the length of the step.
 */
namespace Quellor.Game.Tests;

/// <summary>The player's own hands, whatever gun they hold.</summary>
public sealed class HandsTests : GameTest
{
    /// <summary>
    /// One step at 60 pictures a second. The limits per picture are tied to it: 0.20 m in a frame
    /// is a speed of 12 m/s, so a longer step would need wider limits.
    /// </summary>
    private const float Frame = 1f / 60f;

    /// <summary>
    /// The first four are played on the arms by name; "reload" is the exception and is started on
    /// the weapon itself.
    /// </summary>
    private static readonly string[] Moves = ["melee", "grenade_throw", "claymore_plant", "interact_in", "reload"];

    private readonly WeaponViewModel _view;

    public HandsTests()
    {
        var hands = new SceneObject("Hands camera");
        hands.Add<Camera>();
        hands.Transform.SetParent(new SceneObject("Rig").Add<CameraRig>().Transform);
        _view = hands.Add<WeaponViewModel>();
    }

    /// <summary>A hand or a gun that jumps is seen at once, at 60 pictures a second; so is a wrist that no human has.</summary>
    [Fact]
    public void Nothing_jumps_and_no_wrist_breaks_in_any_move_with_any_gun()
    {
        // Faults are gathered instead of asserted on the spot, so one run names each gun and move
        // at fault. The set keeps a wrist that stays bent for many frames down to one entry.
        var wrong = new SortedSet<string>();
        foreach (var gun in GameAssets.I!.weapons)
        {
            var held = new WeaponInstance(gun) { realisticHandling = true };
            _view.Show(held, 0.01f);
            // One second of posing lets the gun come up first; otherwise its raising would be
            // measured as part of the first move.
            for (var i = 0; i < 60; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
            foreach (var move in Moves)
            {
                held.SetAmmo(0, 90);
                if (move == "reload") held.StartReload();
                else _view.Arms!.Play(move, 0f, 1f, 0.1f);
                // A reload of 2.5 s is watched for 2.8 s, so that the way back to the normal hold
                // is seen too. Reloads beyond 6 s are watched for 6.3 s.
                Play($"{gun.Name} {move}", held, move == "reload" ? Math.Min(held.CurrentReloadDuration, 6f) + 0.3f : 1.3f);
                held.CancelReload();
            }
        }

        Assert.True(wrong.Count == 0, string.Join(", ", wrong));

        void Play(string what, WeaponInstance held, float seconds)
        {
            var arms = _view.Arms!;
            var before = (arms.HandR.Position, arms.HandL.Position, arms.rGrip.Position);
            for (var time = 0f; time < seconds; time += Frame)
            {
                held.Tick(Frame);
                _view.Pose(Frame, 0f, Vector2.Zero, -1f);
                var now = (arms.HandR.Position, arms.HandL.Position, arms.rGrip.Position);
                // Right hand, left hand and grip are judged by whichever went farthest since the
                // last picture, as a jump of one alone is already visible.
                var farthest = Math.Max(Math.Max(Vector3.Distance(before.Item1, now.Item1), Vector3.Distance(before.Item2, now.Item2)), Vector3.Distance(before.Item3, now.Item3));
                if (farthest > 0.20f) wrong.Add($"{what} jumps {farthest * 100f:0} cm at {time:0.00} s");
                if (Math.Max(arms.WristBends.Right, arms.WristBends.Left) > 75f) wrong.Add($"{what} breaks a wrist");
                before = now;
            }
        }
    }

    [Fact]
    public void Who_wants_to_keep_the_gun_after_all_sees_it_come_back_from_where_it_is()
    {
        WeaponInstance rifle = new(EnemyLoadout.W("Kestrel")!), pistol = new(EnemyLoadout.W("Pike9")!);
        _view.Show(rifle, 1f);
        for (var i = 0; i < 60; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        _view.Show(pistol, 1f);
        for (var i = 0; i < 5; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        _view.Show(rifle, 1f);
        // The height is read after the change of mind and before the next pose, so the first
        // comparison spans the switch itself. It then follows the gun, which may rise by 3 cm in
        // each picture, however far it has to go in all.
        for (var (i, height) = (0, _view.Art!.root.Position.Y); i < 60; i++)
        {
            _view.Pose(Frame, 0f, Vector2.Zero, -1f);
            Assert.InRange(_view.Art.root.Position.Y, height - 0.03f, height + 0.03f);
            height = _view.Art.root.Position.Y;
        }
    }

    [Fact]
    public void A_gun_that_is_still_coming_up_goes_down_from_where_it_is()
    {
        WeaponInstance rifle = new(EnemyLoadout.W("Kestrel")!), pistol = new(EnemyLoadout.W("Pike9")!);
        _view.Show(rifle, 1f);
        for (var i = 0; i < 60; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        // TwoHanded tells which gun is in view: the loop after this ends when the pistol has taken
        // the rifle's place. Two guns that are held alike could not be told apart this way.
        _view.Show(pistol, 1f);
        while (_view.Art!.TwoHanded) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        // Three frames after the swap the pistol has only begun to rise, which is the moment the
        // test needs.
        for (var i = 0; i < 3; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        var height = _view.Art.root.Position.Y;
        _view.Show(rifle, 1f);
        while (!_view.Art.TwoHanded)
        {
            // The height stays that of the turn, unlike in the test above: the pistol may sink by
            // up to a metre but not first rise by more than 3 cm.
            Assert.InRange(_view.Art.root.Position.Y, height - 1f, height + 0.03f);
            _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        }
    }

    [Theory]
    [InlineData("Kestrel", 0)]
    [InlineData("Kestrel", 5)]
    [InlineData("Locust", 0)]
    [InlineData("Bison", 0)]
    [InlineData("Pike9", 5)]
    [InlineData("RocketLauncher", 0)]
    public void The_new_magazine_is_in_the_gun_when_it_clicks(string name, int rounds)
    {
        // A name for which W yields null stands for the rocket launcher.
        var gun = new WeaponInstance(EnemyLoadout.W(name) ?? RocketLauncherWeapon.Data) { realisticHandling = true };
        _view.Show(gun, 0.1f);
        for (var i = 0; i < 30; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        gun.SetAmmo(rounds, 90);
        var (clicked, farthest) = (false, 0f);
        gun.MagInserted.ListenAlways(() => clicked = true);
        gun.StartReload();
        // The frame in which the event comes is still posed to its end, so the last distance
        // belongs to the picture of the click.
        while (!clicked)
        {
            gun.Tick(Frame);
            _view.Pose(Frame, 0f, Vector2.Zero, -1f);
            farthest = Math.Max(farthest, Away());
        }

        // The magazine must have been well out of the gun, or one that never moved would pass the
        // next check.
        Assert.True(farthest > 0.2f);
        Assert.InRange(Away(), 0f, 0.012f);

        // Measured in the magazine's local space, so the movement of the whole gun does not count.
        float Away() => Vector3.Distance(_view.Art!.magazine!.LocalPosition, _view.Art.magRest);
    }

    /// <summary>At 30 pictures a second, none shows the moment itself.</summary>
    [Fact]
    public void A_shell_that_is_in_the_gun_has_left_the_hand()
    {
        const float slow = 2f * Frame;
        var gun = new WeaponInstance(EnemyLoadout.W("Mauler")!) { realisticHandling = true };
        _view.Show(gun, 0.1f);
        for (var i = 0; i < 30; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        gun.SetAmmo(0, 40);
        var shell = _view.Arms!.lSupport.Find("ShotShell")!.Object;
        var (loaded, carried, left) = (false, 0, 0);
        gun.ShellLoaded.ListenAlways(() => loaded = true);
        gun.StartReload();
        while (gun.IsReloading)
        {
            // Cleared before each step, so that it means "loaded within this step" when the
            // picture is judged.
            loaded = false;
            gun.Tick(slow);
            _view.Pose(slow, 0f, Vector2.Zero, -1f);
            if (shell.ActiveSelf && loaded) left++;
            else if (shell.ActiveSelf) carried++;
        }

        // A shell that was never shown would make the zero below worthless.
        Assert.True(carried > 0);
        Assert.Equal(0, left);
    }

    [Fact]
    public void A_launcher_is_loaded_with_grenades()
    {
        var gun = new WeaponInstance(GameAssets.I!.mapRewardWeapons.First(static one => one.rewardMech == RewardGunMech.GrenadeLauncher)) { realisticHandling = true };
        _view.Show(gun, 0.1f);
        for (var i = 0; i < 30; i++) _view.Pose(Frame, 0f, Vector2.Zero, -1f);
        gun.SetAmmo(0, 3);
        var (grenade, seen) = (_view.Arms!.lSupport.Find("LauncherShell")!.Object, false);
        gun.StartReload();
        while (gun.IsReloading)
        {
            gun.Tick(Frame);
            _view.Pose(Frame, 0f, Vector2.Zero, -1f);
            seen |= grenade.ActiveSelf;
        }

        Assert.True(seen);
    }

    [Fact]
    public void Hands_at_work_allocate_nothing()
    {
        var gun = new WeaponInstance(EnemyLoadout.W("Kestrel")!) { realisticHandling = true };
        _view.Show(gun, 0.1f);
        // The first three rounds warm up code and caches; only the fourth is measured, and it ends
        // the loop.
        for (var round = 0; ; round++)
        {
            gun.FinishReload();
            gun.SetAmmo(5, 90);
            gun.StartReload();
            // The counter belongs to this thread, so tests that run beside this one don't disturb
            // it. Starting the reload lies outside the measurement.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
            {
                gun.Tick(Frame);
                _view.Pose(Frame, 0f, Vector2.Zero, -1f);
            }

            var used = GC.GetAllocatedBytesForCurrentThread() - before;
            if (round < 3) continue;
            Assert.Equal(0, used);
            return;
        }
    }
}
