namespace Quellor.Content;

/// <summary>What players can wear: from near, from both sides, and at 20 m through a partner's eyes.</summary>
public sealed class Outfits : Shot
{
    private const float Along = 117.4f;

    private static readonly Vector3 Street = new(-29.3f, 0f, 10.2f);

    private Camera _eyes = null!;

    public override string Name => "outfits";

    public override int Width => 1800;

    public override int Height => 900;

    public override void Build()
    {
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (_eyes.DrawsSky, _eyes.Background, _eyes.Fog) = (false, Color.Hex("#aeb4b4"), false);
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, true, 2.3f);
        sun.Transform.Angles = new Vector3(42f, -30f, 0f);
        Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true).Transform.SetPose(new Vector3(0f, -0.5f, 0f), Quaternion.Identity);
        Scenes.FindObject("Ground")!.Transform.LocalScale = new Vector3(120f, 1f, 120f);
    }

    public override IEnumerable<string> Play()
    {
        var gun = Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel"));
        for (var i = 0; i < OutfitDefs.All.Length * 2; i++)
        {
            var body = new SceneObject("Soldier").Add<PlayerBody>();
            (body.outfit, body.Preview) = ((byte)(i / 2), new PlayerBody.State(0, 0f, gun));
            body.Transform.SetPose(new Vector3((i - 2.5f) * 1.15f, 0f, 0f), Look.Yaw(i % 2 == 0 ? 200f : 80f));
        }

        Run(0.5f);
        _eyes.FieldOfView = 24f;
        _eyes.Transform.SetPose(new Vector3(0f, 1.35f, -8.6f), Look.Euler(2.5f, 0f));
        Run(0.1f);
        yield return "near";

        _eyes.FieldOfView = 60f;
        _eyes.Transform.SetPose(new Vector3(0f, 1.6f, -20f), Quaternion.Identity);
        Run(0.1f);
        yield return "20m";

        // A player's own hands, and his partner at the end of the street.
        PlayerOutfits.Select(OutfitDefs.Recruit);
        using var partner = TwoPlayers.Begin("Zirodidez", static () => PlayerOutfits.Select(OutfitDefs.Founder));
        TwoPlayers.Only();
        PlayerCombat.Local!.motor!.Teleport(Street, Along);
        PlayerCombat.Local.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Street + Look.Yaw(Along - 9f).Forward() * 20f, Along + 150f);
        Partner.Play(1.5f);
        yield return "partner";
    }
}
