namespace Quellor.Content;

/// <summary>What a player throws, plants and blows: in the hand, in the air, standing, and going off, as its owner and as a partner sees it.</summary>
public sealed class GearBoard : Shot
{
    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);
    private const float StandYaw = 117.4f;

    /// <summary>Beside the thrower, where a partner would be.</summary>
    private Camera? _partner;

    public override string Name => "gear";

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.motor!.Teleport(Stand, StandYaw);
        gear.SetStartKit(2, 2, 2);
        gear.AddC4(3);
        Run(0.4f);

        // A grenade, held too long to be harmless.
        Hold("key/g", 0.6f);
        yield return "frag-arc";
        Run(1.2f);
        yield return "frag-cooking";
        Release(0.12f);
        yield return "frag-flying";
        Run(0.72f);
        yield return "frag-blast";
        Run(1.5f);
        Hold("key/q", 0.5f);
        yield return "flash-arc";
        Release(2.4f);

        // Charges on a wall and on the ground, and the remote.
        Hold("key/j", 0.5f);
        yield return "charge-arc";
        Release(1.4f);
        yield return "remote";
        player.motor.AddLook(5f, 3f);
        Press("key/j");
        Run(1.6f);
        player.motor.AddLook(-5f, -3f);
        foreach (var moment in Seen(new Vector3(-0.35f, 0.3f, 0.2f), Scenes.FindAll<C4Charge>()[0].Transform.Position)) yield return "charge-stands";
        Press("mouse/leftButton");
        Run(0.12f);
        yield return "charge-blast";
        Run(2f);

        player.motor.AddLook(0f, 25f);
        Press("key/h");
        Run(0.3f);
        yield return "claymore-ghost";
        Press("mouse/leftButton");
        Run(0.8f);
        yield return "claymore-planted";
        player.motor.AddLook(0f, -25f);

        // Smoke that calls a strike along the chosen line.
        gear.TryGiveSupport(SupportKind.AirStrike);
        Hold("key/4", 0.5f);
        Press("key/r", keep: "key/4");
        Run(0.2f);
        yield return "signal-arc";
        Release(4.4f);
        yield return "signal-smoke";

        foreach (var name in AsPartnerSees()) yield return name;
    }

    /// <summary>A partner with each thing in his hand.</summary>
    private IEnumerable<string> AsPartnerSees()
    {
        var bodies = new List<PlayerBody>();
        EquipmentUse[] uses = [EquipmentUse.Frag, EquipmentUse.Flashbang, EquipmentUse.StrikeMarker, EquipmentUse.C4, EquipmentUse.Detonate, EquipmentUse.Claymore];
        var (ahead, side) = (Look.Yaw(StandYaw).Forward(), Look.Yaw(StandYaw).Right());
        for (var i = 0; i < uses.Length; i++)
        {
            var body = new SceneObject($"Partner with {uses[i]}").Add<PlayerBody>();
            body.Preview = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")), Gear: uses[i]);
            body.Transform.SetPose(Stand + ahead * 5f + side * (i - 2.5f) * 1.05f, Look.Yaw(StandYaw + 180f));
            bodies.Add(body);
        }

        Run(0.8f);
        foreach (var _ in Seen(-ahead * 3.6f + Vector3.UnitY * 0.2f, Stand + ahead * 5f + Vector3.UnitY * 1.3f)) yield return "in-partners-hands";
        foreach (var body in bodies) body.Object.Destroy();
    }

    /// <summary>Looks from beside instead of through the player's eyes.</summary>
    private IEnumerable<int> Seen(Vector3 from, Vector3 at)
    {
        if (!_partner.Exists()) _partner = new SceneObject("Partner's eyes").Add<Camera>(eyes => (eyes.Order, eyes.Mask) = (10, ~(1 << GameLayers.ViewModel)));
        _partner.Object.SetActive(true);
        _partner.Transform.SetPose(at + from, Look.Along(-from));
        // Until nothing of the old view is left in the picture.
        Run(0.3f);
        yield return 0;
        _partner.Object.SetActive(false);
    }

    private void Hold(string key, float seconds)
    {
        InputDevices.Feed(key, 1f);
        Run(seconds);
    }

    private void Release(float seconds)
    {
        InputDevices.ReleaseAll();
        Run(seconds);
    }

    /// <param name="keep">Stays down.</param>
    private void Press(string key, string keep = "")
    {
        InputDevices.Feed(key, 1f);
        Run(0.1f);
        if (keep.Length > 0) InputDevices.Feed(key, 0f);
        else InputDevices.ReleaseAll();
    }
}
