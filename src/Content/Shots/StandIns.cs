/*
 * Build takes models out of Templates, so that the later lookups of the same names have to be met
 * by substitutes, and sets up ground, sun and camera. Play then shows one group after another: Put
 * spawns a model and notes it in _shown, See aims the camera and gives the name to yield, and
 * Clear removes the group before the next is placed. A picture therefore holds just what was put
 * there since the last Clear.
 */
namespace Quellor.Content;

/// <summary>What takes the place of missing models: the dog in his movements, a helicopter, drones, people and gear.</summary>
public sealed class StandIns : Shot
{
    /// <summary>
    /// Everything Clear has to destroy. What is made without Put must be added by hand, as the
    /// soldiers are.
    /// </summary>
    private readonly List<SceneObject> _shown = [];
    private Camera _eyes = null!;

    public override string Name => "stand-ins";

    public override int Width => 1600;

    public override int Height => 900;

    public override void Build()
    {
        // ToArray finishes the search before the first removal, so that Templates.All is not
        // changed while it is being walked through.
        foreach (var model in Templates.All.Where(static model => model.Name.StartsWith("Enemy_", StringComparison.Ordinal)).ToArray()) Templates.Remove(model.Name);
        foreach (var name in (ReadOnlySpan<string>)[AircraftArt.Gunship, AircraftArt.MilitiaChopper, AircraftArt.Hornet, AircraftArt.Bomber, .. BlockGear.Names]) Templates.Remove(name);
        var ground = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true);
        (ground.Transform.Position, ground.Transform.LocalScale) = (new Vector3(0f, -0.5f, 0f), new Vector3(300f, 1f, 300f));
        Light.Sun(2.8f, 38f, -40f);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.FieldOfView = 36f);
    }

    public override IEnumerable<string> Play()
    {
        // In the poses below, Move is an index into these moves and Share the part of the clip's
        // length at which it is frozen: 0.2 is a fifth of the way through, 1 the end.
        var moves = BlockHoundMoves.All;
        (int Move, float Share)[] poses = [(0, 0.2f), (1, 0.3f), (2, 0.1f), (3, 0.1f), (3, 0.6f), (4, 0.8f), (5, 0.5f), (6, 0.1f), (8, 0.2f), (9, 1f)];
        for (var i = 0; i < poses.Length; i++)
        {
            var clip = moves[poses[i].Move].Clip;
            // Five dogs to a row, 2.1 apart, with the rows 2.2 apart. For i = 7 that is column 2
            // of row 1, so x = 0 and z = 8.2.
            var dog = Put(HoundModels.Hound, new Vector3(-4.2f + i % 5 * 2.1f, 0f, 6f + i / 5 * 2.2f), 115f);
            var pose = new Pose(BlockHound.Layout);
            // The clip writes into the pose, and only Take below brings it to the dog's skeleton.
            clip.Show(clip.Length * poses[i].Share, pose);
            dog.Get<Skeleton>()!.Take(pose);
            // Dogs 1, 4 and 7 show their bomb, which is hidden on the others.
            if (i % 3 == 1) dog.Transform.Find("Bomb")!.Object.Get<Renderer>()!.Hidden = false;
        }

        yield return See("dogs", new Vector3(0f, 2.6f, -3.5f), new Vector3(0f, 0.4f, 7f));
        yield return See("pack", new Vector3(-1.4f, 1.3f, 4.6f), new Vector3(-2.05f, 0.55f, 6f));
        Clear();
        Put(AircraftArt.Gunship, new Vector3(-7f, 6f, 24f), 150f);
        Put(AircraftArt.MilitiaChopper, new Vector3(8f, 6f, 24f), 130f);
        yield return See("helicopters", new Vector3(0f, 4f, -6f), new Vector3(0f, 5.5f, 24f));
        Clear();
        Put(AircraftArt.Hornet, new Vector3(-0.9f, 1.5f, 3f), 150f);
        Put(AircraftArt.Bomber, new Vector3(0.9f, 1.5f, 3f), 200f);
        yield return See("drones", new Vector3(0f, 1.7f, 0.4f), new Vector3(0f, 1.45f, 3f));
        Clear();
        for (var i = 0; i < 3; i++)
        {
            var soldier = new SceneObject("Soldier").Add<SoldierBody>();
            soldier.Transform.SetPose(new Vector3(-1.3f + i * 1.3f, 0f, 4f), Look.Yaw(150f + i * 60f));
            // The first soldier is at ease and the other two are engaged. The preview is set
            // before Build.
            soldier.Preview = new SoldierBody.PreviewSignals { engaged = i > 0 };
            soldier.Build(GameAssets.I!.Enemy(EnemyRole.Standard));
            _shown.Add(soldier.Object);
        }

        Run(1f);
        yield return See("people", new Vector3(0f, 1.5f, -0.6f), new Vector3(0f, 1f, 4f));
        Clear();
        foreach (var grenade in (ReadOnlySpan<bool>)[false, true])
            for (var worn = 0; worn < 2; worn++)
            {
                // Four places 1.1 apart, from x = -3.4 to -0.1: each kind of sentry bare, then the
                // same with armor.
                var at = new Vector3(-3.4f + (grenade ? 2.2f : 0f) + worn * 1.1f, 0f, 5f);
                Put(SentryView.ModelOf(grenade), at, 205f);
                // The armor is a model of its own, put at the same place and angle so that it sits
                // on the sentry.
                if (worn > 0) Put(SentryView.ArmorOf(grenade), at, 205f);
            }

        Put(SupportArt.Crate, new Vector3(1.6f, 0f, 5f), 200f);
        Put(SupportArt.Crate, new Vector3(6f, 3f, 16f), 30f);
        // Shares the place and angle of the crate above, so the two look like one load in the air.
        Put(SupportArt.Parachute, new Vector3(6f, 3f, 16f), 30f);
        Put(SupportArt.DropPlane, new Vector3(-14f, 22f, 60f), 70f);
        Put("MortarPit", new Vector3(-4f, 0f, 10f), 160f);
        Put("HeavyGun", new Vector3(0.8f, 0f, 9f), 200f);
        Put("TowerShield", new Vector3(3.2f, 0f, 5.4f), 200f);
        Put(RiotShield.Name, new Vector3(4.4f, 0.75f, 5.4f), 200f);
        yield return See("gear", new Vector3(0.4f, 2.6f, -4f), new Vector3(0.4f, 2.6f, 6f));
        Clear();
        string[] small =
        [
            "EnemyMine", "SapperCharge", "BossCharge", "C4Charge", "Claymore", "ArmorBox", "MedkitCase",
            "FragGrenade", "StunGrenade", "SignalGrenade", "SmokeCanister", "GasCanister", "SignalCanister", "BossBottle",
            "LauncherShell", "PlagueCan", "PlagueShell", "SiegeShell", "Rocket", AircraftArt.Rocket, SupportArt.Missile,
        ];
        // Seven to a row, with each row 0.55 nearer to the camera. For i = 16 that is column 2 of
        // row 2: x = -0.45, z = 1.5, turned by 60 degrees instead of 200. The first row lies lower
        // than the others.
        for (var i = 0; i < small.Length; i++) Put(small[i], new Vector3(-1.35f + i % 7 * 0.45f, i / 7 == 0 ? 0.02f : 0.12f, 2.6f - i / 7 * 0.55f), i / 7 == 2 ? 60f : 200f);
        yield return See("small-gear", new Vector3(0f, 2f, -0.2f), new Vector3(0f, 0f, 1.95f));
    }

    private SceneObject Put(string model, Vector3 at, float yaw)
    {
        // A name that Templates can't find ends in an exception here, so a missing substitute
        // stops the run instead of leaving a hole in the picture.
        _shown.Add(Templates.Find(model)!.Spawn(at, Look.Yaw(yaw)));
        return _shown[^1];
    }

    /// <summary>
    /// Call it after the group is placed: it lets a moment pass with the camera in its new
    /// position, and the caller yields the returned name at once.
    /// </summary>
    private string See(string name, Vector3 from, Vector3 at)
    {
        _eyes.Transform.Position = from;
        _eyes.Transform.LookAt(at);
        Run(0.1f);
        return name;
    }

    private void Clear()
    {
        foreach (var shown in _shown) shown.DestroyNow();
        _shown.Clear();
    }
}
