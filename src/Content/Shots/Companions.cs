/*
 * Shows the companions first on an empty stage and then in a loaded match. Build lines them up,
 * and Play photographs that row, clears it, lets Work act out their skills, and then loads the map
 * and leads player and squad through orders, a wave, a medkit and a revival. The steps build on
 * each other: positions, wounds and the player's invulnerability carry over from one picture to
 * the next. Stand, Standing and Blacken also serve other shots.
 */
namespace Quellor.Content;

/// <summary>Who may come along, side by side, and all of them in a match: on the way, in a fight, under orders, and beside somebody who is down.</summary>
public sealed class Companions : Shot
{
    private const float Apart = 1.35f;

    private static readonly Vector3 Yard = new(9f, 0.1f, 11f);

    public override string Name => "companions";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.FieldOfView = 28f);
        eyes.Transform.SetPose(new Vector3(0f, 1.5f, -10f), Look.Euler(2f, 0f));
        Light.Sun(2.6f, 44f, -35f);
        Primitives.Block("Ground", Surfaces.Plain("#8d8573", 0.05f), new Vector3(0f, -0.5f, 0f), new Vector3(400f, 1f, 400f));
        // Centres the row on zero whatever the count: five would stand at -2.7, -1.35, 0, 1.35 and
        // 2.7.
        for (var i = 0; i < CompanionDefs.Count; i++) Stand(CompanionDefs.All[i], new Vector3((i - (CompanionDefs.Count - 1) * 0.5f) * Apart, 0f, 0f), 180f + 24f);
    }

    /// <summary>One of them on the stage, with his best gun.</summary>
    internal static PlayerBody Stand(CompanionDef who, Vector3 at, float yaw)
    {
        var one = new SceneObject(who.displayName);
        one.Transform.SetPose(at, Look.Yaw(yaw));
        // Dress has to come before the body is fetched, as the next line relies on a PlayerBody
        // being there.
        CompanionLook.Dress(one, who);
        var body = one.Get<PlayerBody>()!;
        body.Preview = Standing(who);
        return body;
    }

    /// <summary>
    /// The best gun is the last on his ladder, so the ladder must not be empty and the game's
    /// assets must be loaded.
    /// </summary>
    internal static PlayerBody.State Standing(CompanionDef who) => new(0, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(who.ladder[^1])));

    public override IEnumerable<string> Play()
    {
        // Until nobody expects an enemy any more.
        Run(5f);
        yield return "all";
        var eyes = Camera.Main!;
        // As players see them.
        eyes.FieldOfView = 52f;
        foreach (var metres in (int[])[5, 20, 40])
        {
            eyes.Transform.SetPose(new Vector3(0f, 1.65f, -metres), Quaternion.Identity);
            Run(0.1f);
            yield return $"{metres}m";
        }

        // The camera still stands 40 metres off from the last picture, and nine degrees from there
        // take in a height of about 6.3 metres.
        eyes.FieldOfView = 9f;
        foreach (var body in Scenes.FindAll<PlayerBody>()) Blacken(body);
        yield return "outlines";
        // Work puts its own people on the same stage, so the row must go first. The array is
        // complete before the first body is destroyed, which keeps the search apart from the
        // destroying.
        foreach (var body in Scenes.FindAll<PlayerBody>().ToArray()) body.Object.DestroyNow();
        eyes.FieldOfView = 52f;
        eyes.Transform.SetPose(new Vector3(0f, 1.1f, -7.2f), Quaternion.Identity);
        foreach (var moment in Work()) yield return moment;
        // Filled before the map loads, so that the squad is settled when the match begins. The
        // steps below take companions 1 and 2 by index and need at least three.
        GameSession.SquadInstead = Enum.GetValues<CompanionKind>();
        Scenes.LoadNow("Zirodidez");
        Run(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        while (WaveDirector.I!.Phase != WavePhase.Active) Run(1f);
        // The director is stopped before the field is cleared, or it could send new enemies into
        // the quiet pictures.
        WaveDirector.I.Enabled = false;
        EnemyPool.DespawnAll();
        player.motor!.Teleport(Yard, 90f);
        player.motor.SetLook(90f, 4f);
        // A second camera for views from outside, which leaves out the layer of the gun in the
        // player's hands. It stays off at first, so that \"order\" and \"hit\" are seen through
        // the player's eyes.
        var watch = new SceneObject("Watch").Add<Camera>(camera => (camera.Order, camera.FieldOfView, camera.Mask) = (10, 50f, ~(1 << GameLayers.ViewModel)));
        watch.Object.SetActive(false);
        Run(5f);
        player.motor.SetLook(Look.YawOf(Middle() - player.Transform.Position), 4f);
        InputDevices.Tap("key/x");
        Run(0.4f);
        yield return "order";
        InputDevices.Tap("key/z");
        CompanionAI.All[1].Health.ApplyDamage(new DamageInfo { amount = 90f, attackerTeam = Team.Enemies });
        Run(0.06f);
        yield return "hit";
        watch.Object.SetActive(true);
        // They walk after him.
        player.motor.Teleport(Yard + new Vector3(14f, 0f, 0f), 90f);
        Run(1.6f);
        See(watch, 55f, 8f);
        yield return "follow";

        // Each place is moved to walkable ground within reach, and an enemy for whom none is found
        // is left out.
        foreach (var (role, at) in ((EnemyRole, Vector3)[])[(EnemyRole.Standard, new(5f, 0f, 8f)), (EnemyRole.Standard, new(4f, 0f, 12f)), (EnemyRole.Armored, new(6f, 0f, 10f)), (EnemyRole.Standard, new(3f, 0f, 14f))])
            if (Navigation.Sample(at, 6f, out var spot)) EnemyPool.Spawn(role, spot, 270f);
        for (var i = 0; i < 3; i++)
        {
            Run(1f);
            // Aimed anew for each picture, because the squad's middle moves as they fight.
            See(watch, 60f, 7f);
            yield return $"fight-{i + 1}";
        }

        EnemyPool.DespawnAll();
        // The hold must be let go before the blow, or the player would take no harm and nobody
        // would have a reason to throw a medkit.
        player.health.Invulnerable.Release(player);
        Hurt(player.health.Armor + 60f);
        // Waits five seconds at most, then goes on with or without a medkit.
        for (var i = 0; i < 50 && Medkit.All.Count == 0; i++) Run(0.1f);
        Run(0.6f);
        See(watch, 30f, 7f);
        yield return "medkit";
        player.health.Invulnerable.Hold(player);
        player.motor.Teleport(Yard, 90f);
        Run(6f);
        var wounded = CompanionAI.All[2];
        // Both amounts are worked out before the first blow falls: with armour 50 and health 100
        // they are 100 and then 500.
        foreach (var amount in (float[])[wounded.Health.Armor + wounded.Health.Current * 0.5f, 500f]) wounded.Health.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        for (var i = 0; i < 150 && !wounded.Downable.IsBeingRevived; i++) Run(0.1f);
        Run(1f);
        var helper = player.Transform;
        for (var i = 0; i < 4; i++)
        {
            // The helper is looked up once, while the revival is under way, and kept for the later
            // pictures, when there may be no reviver to ask for. Without one the player takes his
            // place.
            if (i == 0) helper = wounded.Downable.Reviver.Live()?.Transform ?? player.Transform;
            See(watch, wounded.Transform, helper);
            yield return $"revive-{i + 1}";
            // Only after the first picture does this wait, up to ten seconds, until the wounded
            // man is up. The other three then show him rising, 0.4 seconds apart.
            for (var j = 0; i == 0 && j < 200 && wounded.Health.IsDowned; j++) Run(0.05f);
            Run(0.4f);
        }

        void Hurt(float amount) => player.health!.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
    }

    /// <summary>What is left of somebody against the light.</summary>
    internal static void Blacken(Component body)
    {
        var parts = new List<Renderer>();
        body.Object.GetInChildren(parts);
        BodyTint.Rest(parts, Color.Black);
    }

    /// <summary>Each at what he does best, and one who falls.</summary>
    private static IEnumerable<string> Work()
    {
        var engineer = Stand(CompanionDefs.Engineer, new Vector3(-5f, 0f, 0f), 100f);
        engineer.Object.Get<RepairTool>()!.shown = true;
        var box = Primitives.Make("Job", Primitives.Cube, Surfaces.Plain("#5a6258", 0.3f));
        (box.Transform.Position, box.Transform.LocalScale) = (new Vector3(-3.95f, 0.4f, -0.2f), new Vector3(0.4f, 0.8f, 0.7f));
        var brant = Stand(CompanionDefs.Grenadier, new Vector3(-2.4f, 0f, 0f), 205f);
        // The preview is a value, so a changed copy has to be written back.
        brant.Preview = brant.Preview!.Value with { Stance = PlayerNet.StanceAds };
        Stand(CompanionDefs.Harrier, new Vector3(-0.8f, 0f, 0f), 235f).Object.Get<AirTube>()!.shown = true;
        var medic = Stand(CompanionDefs.Harrier, new Vector3(1.0f, 0f, 0f), 150f);
        var helper = Stand(CompanionDefs.Wren, new Vector3(2.4f, 0f, 0f), 90f);
        helper.Preview = helper.Preview!.Value with { Stance = PlayerNet.StanceReviving };
        var wounded = Stand(CompanionDefs.Marksman, new Vector3(3.3f, 0f, 0f), 270f);
        wounded.Preview = wounded.Preview!.Value with { Downed = true };
        // Built by hand and not through Stand, as his Health with its team goes on before he is
        // dressed.
        var dead = new SceneObject("Rook");
        dead.Transform.SetPose(new Vector3(5.1f, 0f, 0f), Look.Yaw(205f));
        var life = dead.Add<Health>(health => health.team = Team.Players);
        CompanionLook.Dress(dead, CompanionDefs.Shield);
        dead.Get<PlayerBody>()!.Preview = Standing(CompanionDefs.Shield);
        // The three actions are timed to share pictures. The toss has run for 0.31, 0.56 and 1.36
        // seconds in them, the fall and the kick for 0.06, 0.31 and 1.11.
        Run(1.6f);
        medic.Object.Get<MedkitToss>()!.Begin(new Vector3(1f, 0f, -3f));
        Run(0.25f);
        life.ApplyDamage(new DamageInfo { amount = 1000f, direction = Vector3.UnitZ, point = dead.Transform.Position + Vector3.UnitY * 1.3f, attackerTeam = Team.Enemies });
        brant.Object.Get<ShoulderedLauncher>()!.Kick();
        Run(0.06f);
        yield return "work-1";
        Run(0.25f);
        yield return "work-2";
        Run(0.8f);
        yield return "work-3";
    }

    /// <summary>
    /// The mean of their positions, which needs at least one companion: with none it divides by
    /// zero.
    /// </summary>
    private static Vector3 Middle() => CompanionAI.All.Aggregate(Vector3.Zero, (sum, one) => sum + one.Transform.Position) / CompanionAI.All.Count;

    /// <summary>All of them, as somebody sees them who looks that way.</summary>
    private static void See(Camera watch, float towards, float away)
    {
        // Aims a metre above their middle and backs off along the line of sight, so they stay in
        // the centre whatever the angle.
        var (at, turn) = (Middle() + Vector3.UnitY, Look.Euler(12f, towards));
        watch.Transform.SetPose(at - turn.Forward() * away, turn);
        Run(0.05f);
    }

    /// <summary>Two of them from the side.</summary>
    private static void See(Camera watch, Transform one, Transform other)
    {
        // The cross product of up and the level line between the two points sideways, so both are
        // seen in profile. They must not stand on the same spot.
        var (between, way) = ((one.Position + other.Position) * 0.5f + Vector3.UnitY * 0.8f, (one.Position - other.Position).Flat().Direction());
        watch.Transform.Position = between + Vector3.Cross(Vector3.UnitY, way) * 3.6f + Vector3.UnitY * 0.5f;
        watch.Transform.LookAt(between);
        Run(0.02f);
    }
}
