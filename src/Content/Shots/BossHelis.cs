/*
 * Plays three helicopter fights one after another, each in an iterator of its own that begins with
 * Call and ends with Leave. A helicopter keeps moving, so a single look isn't enough: Follow turns
 * the player to it at every small step, and FollowUntil does so until a phase comes. Pictures of
 * the ground break away from that on purpose.
 */
namespace Quellor.Content;

/// <summary>The three that come from above, as the player looks up at them: their signs, their attacks, what they leave, and a fall.</summary>
public sealed class BossHelis : BossFight
{
    public override string Name => "bosses-helis";

    public override IEnumerable<string> Play()
    {
        Begin();
        foreach (var part in (Func<IEnumerable<string>>[])[Attack, DoorGuns, Rockets])
            foreach (var name in part()) yield return name;
    }

    private IEnumerable<string> Attack()
    {
        Call(EnemyRole.AttackHelicopter);
        Follow(4f);
        yield return "attack-1-arrives";
        FollowUntil(1);
        Follow(1.6f);
        yield return "attack-2-marks";
        // Keeps the direction but fixes the pitch, to show the marks instead of the helicopter.
        // Run is used next because Follow would turn the view back up.
        Player.motor!.SetLook(Look.YawOf(Boss.Transform.Position - Player.Transform.Position), 25f);
        Run(0.65f);
        yield return "attack-2-marks-ground";
        FollowUntil(2);
        Follow(1.1f);
        yield return "attack-3-strafes";
        FollowUntil(4);
        Follow(1f);
        yield return "attack-4-hammers";
        FollowUntil(6);
        Follow(0.8f);
        yield return "attack-5-missiles";
        // Remembered before time passes, so that the fire can be looked at from 9 away, around the
        // place the missiles were aimed at.
        var aimed = Player.Transform.Position;
        Follow(1.4f);
        SeeFrom(aimed, 9f);
        yield return "attack-6-fire";
        Kill();
        Follow(1.6f);
        yield return "attack-7-falls";
        Leave();
    }

    private IEnumerable<string> DoorGuns()
    {
        Call(EnemyRole.DoorGunChopper);
        Follow(11f);
        yield return "door-1-weaves";
        Zoom(20f);
        Follow(2f);
        yield return "door-1-near";
        // The zoom belongs to the player's camera and isn't reset by Leave, so it is put back
        // here.
        Zoom(75f);
        FollowUntil(2);
        SeeFrom(Boss.Transform.Position with { Y = 1f }, 20f);
        FollowUntil(3);
        Follow(1f);
        yield return "door-2-lands";
        Follow(2.6f);
        yield return "door-3-troops";
        FollowUntil(0);
        Leave();
    }

    private IEnumerable<string> Rockets()
    {
        Call(EnemyRole.RocketHeli);
        FollowUntil(1);
        Follow(1.6f);
        yield return "rocket-1-locks";
        Zoom(20f);
        Follow(0.3f);
        yield return "rocket-1-near";
        Zoom(75f);
        FollowUntil(3);
        Follow(1.1f);
        yield return "rocket-2-fires";
        Follow(1.5f);
        Player.motor!.SetLook(Look.YawOf(Boss.Transform.Position - Player.Transform.Position), 25f);
        Run(0.1f);
        yield return "rocket-3-burns";
        Leave();
    }

    /// <summary>From somewhere in the open.</summary>
    private static void SeeFrom(Vector3 place, float away)
    {
        // Tries twelve directions, 30 degrees apart, and takes the first spot that can be walked
        // on, has open sky and a clear line to the place from eye height. If none fits, the player
        // stays where he is.
        for (var angle = 0f; angle < 360f; angle += 30f)
        {
            if (!Navigation.Sample(place + Look.Yaw(angle).Forward() * away, 2f, out var spot) || SkyCheck.Covered(spot) || Physics.Line(spot + Vector3.UnitY * 1.6f, place + Vector3.UnitY, Combatant.EnvMask)) continue;
            GoTo(spot, place);
            Run(0.1f);
            return;
        }
    }

    private void Call(EnemyRole role)
    {
        Meet(role, 40f);
        // Held so that nothing hurts the helicopter before its attacks are through.
        Boss.Health!.Invulnerable.Hold(this);
    }

    private static void Zoom(float degrees) => Player.rig!.cam!.FieldOfView = degrees;

    private void FollowUntil(byte phase)
    {
        // Gives up silently after 60 seconds, so a phase that never comes spoils a picture but
        // doesn't hang the run. Each round is two steps of Follow.
        for (var left = 60f; left > 0f && Boss.BossMove!.Phase != phase; left -= 1f / 30f) Follow(1f / 30f);
    }

    private void Follow(float seconds)
    {
        for (; seconds > 0f; seconds -= 1f / 60f)
        {
            Run(1f / 60f);
            // A falling wreck goes before the boss, so after a kill the view follows it down.
            LookAt((Scenes.FindFirst<KiteFall>()?.Transform ?? Boss.Transform).Position);
        }
    }

    private static void Leave()
    {
        Run(4f);
        EnemyPool.DespawnAll();
        // Gives what is left over time to go before the next helicopter is called.
        Run(10f);
    }
}
