/*
 * Builds a plain lit ground, stands up every outfit twice and pictures the row from near and from
 * 20 m. Hands then renders the first-person view of each outfit into a texture of its own and lays
 * these side by side on a canvas. Last, a game for two is begun on a map, and the player looks
 * down a street at his partner between two more bodies. Build must run first, because it makes the
 * camera that Play moves.
 */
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
        Light.Sun(2.3f, 42f, -30f);
        Primitives.Block("Ground", Surfaces.Plain("#8d8478", 0.1f), new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f));
    }

    public override IEnumerable<string> Play()
    {
        var gun = Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel"));
        // Two bodies for each outfit, turned to 200 and 80 degrees: i = 0 and 1 wear outfit 0, i =
        // 2 and 3 outfit 1. The 2.5 centres a row of six, from -2.875 to 2.875.
        for (var i = 0; i < OutfitDefs.All.Length * 2; i++) Stand((byte)(i / 2), gun, new Vector3((i - 2.5f) * 1.15f, 0f, 0f), i % 2 == 0 ? 200f : 80f);

        Run(0.5f);
        _eyes.FieldOfView = 24f;
        _eyes.Transform.SetPose(new Vector3(0f, 1.35f, -8.6f), Look.Euler(2.5f, 0f));
        Run(0.1f);
        yield return "near";

        _eyes.FieldOfView = 60f;
        _eyes.Transform.SetPose(new Vector3(0f, 1.6f, -20f), Quaternion.Identity);
        Run(0.1f);
        yield return "20m";

        // Hands does its work before its name is handed out, so the canvas is complete when the
        // picture is due.
        yield return Hands();

        // A partner in the street, with the other two outfits beside him.
        using var partner = TwoPlayers.Begin("Zirodidez", static () => PlayerOutfits.Select(OutfitDefs.Founder));
        TwoPlayers.Only();
        PlayerCombat.Local!.motor!.Teleport(Street, Along);
        PlayerCombat.Local.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(There(0f), Along + 150f);
        foreach (var (outfit, aside) in (ReadOnlySpan<(byte, float)>)[(OutfitDefs.Standard, -5f), (OutfitDefs.Recruit, 5f)]) Stand(outfit, gun, There(aside), Along + 150f);
        Partner.Play(1.5f);
        yield return "partner";

        // A point 20 m from the street position, 20 degrees to one side of where the player looks.
        // An aside of 5 shifts it by another 5 degrees, about 1.7 m at that distance.
        static Vector3 There(float aside) => Street + Look.Yaw(Along - 20f + aside).Forward() * 20f;
    }

    private static void Stand(byte outfit, int gun, Vector3 at, float yaw)
    {
        var body = new SceneObject("Soldier").Add<PlayerBody>();
        (body.outfit, body.Preview) = (outfit, new PlayerBody.State(0, 0f, gun));
        body.Transform.SetPose(at, Look.Yaw(yaw));
    }

    /// <summary>What each outfit looks like to whoever wears it.</summary>
    private string Hands()
    {
        var canvas = Canvas.Create("Hands", 0);
        Scenes.FindObject("Sun")!.Get<Light>()!.Shadows = false;
        foreach (var outfit in OutfitDefs.All)
        {
            // Set before the rig and its view are made, so that they are built with this outfit
            // chosen. The loop leaves the last outfit behind, which is why Standard is selected
            // after it.
            Profile.OutfitKey = outfit.key;
            var eye = new SceneObject("Hands camera").Add<Camera>();
            (eye.Mask, eye.Background, eye.DrawsSky, eye.Fog, eye.Near, eye.Ambient) = (1 << GameLayers.ViewModel, Color.Hex("#9fa6a6"), false, false, 0.01f, Color.Hex("#6d747e"));
            eye.Target = new RenderTarget(Width / OutfitDefs.All.Length, Height, outfit.key) { Samples = 4 };
            var rig = new SceneObject("Rig").Add<CameraRig>(made => made.viewModelCam = eye);
            eye.Transform.SetParent(rig.Transform);
            rig.Transform.Position = new Vector3(0f, 4f, -30f);
            var view = eye.Object.Add<WeaponViewModel>();
            view.Show(new WeaponInstance(EnemyLoadout.W("Kestrel")!), 0.1f);
            // 40 frames, about 0.67 s, for the weapon to settle before the single render.
            for (var i = 0; i < 40; i++)
            {
                Run(1f / 60f);
                view.Pose(1f / 60f, 0f, Vector2.Zero, -1f);
            }

            eye.RenderNow();
            // All the rigs stand in the same place and on the same layer. One left active would be
            // seen by the next camera as well.
            rig.Object.SetActive(false);
            var picture = new SceneObject(outfit.key, canvas.Transform).Add<UiRawImage>();
            // Shows the finished texture in a slice given by the outfit's id: of three, id 1 spans
            // 0.33 to 0.67 of the width. The ids must run from 0 without gaps to fill the canvas.
            picture.Texture = eye.Target;
            (picture.Rect.AnchorMin, picture.Rect.AnchorMax) = (new Vector2(outfit.id / (float)OutfitDefs.All.Length, 0f), new Vector2((outfit.id + 1f) / OutfitDefs.All.Length, 1f));
            (picture.Rect.OffsetMin, picture.Rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
        }

        PlayerOutfits.Select(OutfitDefs.Standard);
        return "hands";
    }
}
