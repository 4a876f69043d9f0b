/*
 * Makes the pictures of the maps, two for each: one for the card and one with "_grade" in its
 * name. Build has nothing to do, because Play loads a different scene for each map. For each entry
 * of Views it loads the map, removes the session, sets the raiders in their places, adds a camera
 * and lets a moment pass before the picture is taken. Nothing is handed on from one view to the
 * next.
 */
namespace Quellor.Content;

/// <summary>The pictures of the maps that menus and loading screens show. Put what it makes into the folder MenuArt, as a JPEG with "map_" before the name.</summary>
public sealed class MenuMapArt : Shot
{
    /// <param name="Name">After the map's id: one picture is for its card, and "_grade" for the way there.</param>
    /// <param name="Raiders">Where they stand, and which way they look.</param>
    private sealed record View(string Map, string Name, Vector3 From, Vector3 To, float Field, params (Vector3 At, float Yaw)[] Raiders);

    /// <summary>Streets lie a little above the sand.</summary>
    private const float Paved = 0.03f;

    /// <summary>
    /// Positions are in the map's own coordinates, with the raiders' y at the ground under their
    /// feet. That ground is not 0 everywhere: in Emberloft's card they stand at 4 with the camera
    /// at 5.5, and in Chaffmoor's "_grade" at -1.4 with the camera at -0.1. When a map's ground
    /// changes here, both heights have to move.
    /// </summary>
    private static readonly View[] Views =
    [
        new("Zirodidez", "", new(-4f, 2.2f, -31f), new(-17.4f, 5.0f, -43.4f), 55f, (new(-9f, 1.2f, -36.9f), 58f), (new(-11.8f, 1.2f, -35.2f), 66f), (new(-13f, 1.2f, -38.9f), 50f)),
        new("Zirodidez", "_grade", new(12.4f, 1.7f, -17.6f), new(-4f, 2.9f, -7.2f), 56f, (new(7.6f, 0f, -15.6f), 318f), (new(3.4f, 0f, -13.2f), 322f), (new(9.2f, 0f, -10.8f), 300f)),
        new("Redline", "", new(26.6f, 1.5f, -25.4f), new(10f, 4.4f, -13f), 56f, (new(21.4f, 0f, -19.8f), 130f), (new(17.6f, 0f, -20.8f), 122f), (new(14.4f, 0f, -21.6f), 116f)),
        new("Redline", "_grade", new(-2.5f, 1.6f, 14.4f), new(-16f, 5.6f, 34f), 58f, (new(-6.8f, 0f, 19.6f), 155f), (new(-10.6f, 0f, 20.6f), 142f), (new(-4.2f, 0f, 22.4f), 172f)),
        new("Dustline", "", new(-25f, 2f, 6.6f), new(-8f, 3.7f, 3.6f), 56f, (new(-17.8f, Paved, 3.6f), 262f), (new(-14.6f, Paved, 6.6f), 255f), (new(-12.2f, Paved, 2.8f), 268f)),
        new("Dustline", "_grade", new(36.9f, 2f, -28.6f), new(43f, 4.9f, 4f), 60f, (new(39.2f, Paved, -20.4f), 195f), (new(37f, Paved, -16.2f), 186f), (new(40.6f, Paved, -13f), 200f)),
        new("Rimeyard", "", new(20.9f, 1.2f, 1.3f), new(10f, 3.3f, 3.6f), 58f, (new(13.6f, 0f, 5.2f), 96f), (new(12.8f, 0f, 0.4f), 84f), (new(16.4f, 0f, 5.5f), 104f)),
        new("Rimeyard", "_grade", new(-43.6f, 2.8f, -3.2f), new(20f, 5f, 1.4f), 50f, (new(-33f, 0f, -1.6f), 262f), (new(-29f, 0f, -4f), 270f), (new(-24f, 0f, -0.4f), 266f)),
        new("Chaffmoor", "", new(13.4f, 1.5f, 4.6f), new(-3f, 5.4f, -9f), 58f, (new(8f, 0f, 2.6f), 62f), (new(5f, 0f, 4.4f), 70f), (new(7.6f, 0f, -1.4f), 44f)),
        new("Chaffmoor", "_grade", new(11.3f, -0.1f, 39f), new(10.6f, 1.2f, 12f), 56f, (new(10.2f, -1.4f, 31.4f), 4f), (new(11.8f, -1.4f, 28f), 0f), (new(10.6f, -1.4f, 23.4f), 2f)),
        new("Nightweir", "", new(-19f, 1.5f, 8.4f), new(6f, 6f, 4f), 58f, (new(-12.4f, 0f, 6f), 276f), (new(-9f, 0f, 8.6f), 268f), (new(-8f, 0f, 3f), 284f)),
        new("Nightweir", "_grade", new(9f, 1.8f, -35f), new(47f, 11f, -18f), 60f, (new(15.4f, 0f, -31.4f), 246f), (new(19.6f, 0f, -33.6f), 262f), (new(22f, 0f, -29.8f), 250f)),
        new("Stillcrane", "", new(-2.4f, 1.5f, -23f), new(20f, 9f, -6f), 60f, (new(3.4f, 0f, -17.6f), 228f), (new(6.6f, 0f, -21f), 246f), (new(2f, 0f, -12.6f), 212f)),
        new("Stillcrane", "_grade", new(-15f, 1.6f, -22f), new(14f, 8f, -9f), 60f, (new(-9.4f, 0f, -19.4f), 250f), (new(-5.6f, 0f, -17.4f), 244f), (new(-10.4f, 0f, -15.4f), 224f)),
        new("Panefall", "", new(-10.6f, 1.5f, -4.4f), new(3f, 4.9f, 5f), 62f, (new(-5.2f, 0f, -1.4f), 240f), (new(-3f, 0f, -3.6f), 262f), (new(-6.4f, 0f, 2.4f), 206f)),
        new("Panefall", "_grade", new(0.6f, 1.7f, -46f), new(0f, 5.2f, -20f), 62f, (new(-1.4f, 0f, -39f), 180f), (new(1.6f, 0f, -35.6f), 176f), (new(-0.4f, 0f, -31f), 182f)),
        new("Emberloft", "", new(9.4f, 5.5f, 19.4f), new(-4f, 5.9f, 26f), 62f, (new(4.6f, 4f, 22.4f), 118f), (new(2.6f, 4f, 25.6f), 128f), (new(6f, 4f, 25.8f), 150f)),
        new("Emberloft", "_grade", new(-11f, 1.7f, -2f), new(2f, 4.4f, 18f), 62f, (new(-6.4f, 0f, 2.4f), 214f), (new(-2.4f, 0f, 6.4f), 216f), (new(-7.2f, 0f, 7f), 196f)),
        new("Kilnscar", "", new(-13.4f, 1.6f, 17f), new(2f, 5.8f, 2f), 60f, (new(-9.4f, 0f, 11.4f), 322f), (new(-6.4f, 0f, 8.8f), 316f), (new(-11.6f, 0f, 8f), 340f)),
        new("Kilnscar", "_grade", new(-34f, 1.7f, 8f), new(-16f, 9f, 30f), 62f, (new(-28.4f, 0f, 17.6f), 208f), (new(-24.6f, 0f, 16.8f), 220f), (new(-21.4f, 0f, 21f), 222f)),
    ];

    public override string Name => "map-art";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var view in Views)
        {
            // Loads the map for each view, even when the view before showed the same one. Play
            // does not remove its raiders or its camera afterwards, so it counts on this load for
            // an empty place.
            Scenes.LoadNow(view.Map);
            // Nobody plays here: only the place is wanted.
            Scenes.FindFirst<GameSession>()?.Object.DestroyNow();
            foreach (var (at, yaw) in view.Raiders) Raider(at, yaw);
            // Made after the load, so that it belongs to the scene just loaded. It gets its place
            // before LookAt, which reckons from there.
            var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
            eyes.FieldOfView = view.Field;
            eyes.Transform.Position = view.From;
            eyes.Transform.LookAt(view.To);
            // The raiders have only just been spawned and given their speed; this time lets their
            // animation get under way before the picture.
            Run(0.7f);
            // The map's id in small letters, then the ending as it stands: "Zirodidez" with ""
            // gives "zirodidez", and with "_grade" gives "zirodidez_grade". Two entries with the
            // same map and ending would share a name.
            yield return view.Map.ToLowerInvariant() + view.Name;
        }
    }

    /// <summary>
    /// Spawns a soldier's body that walks on the spot: it gets an animation controller, a forward
    /// speed for the animation and a gun in its hands, but nothing here moves it or lets it think.
    /// </summary>
    private static void Raider(Vector3 at, float yaw)
    {
        var body = Templates.Find("Body_Soldier_02")!.Spawn(at, Look.Yaw(yaw)).Get<Animator>()!;
        body.Controller = Assets.Load<AnimationController>("Human");
        // This feeds the animation only. The controller goes in first, because the parameter
        // belongs to it.
        body.Set(Animator.Hash("VelZ"), 1.5f);
        // GiveGun can be null, and the mark after it only quiets the compiler. It has to be set
        // before this runs, or the call throws.
        EnemyLooks.GiveGun!(body.Skeleton!, EnemyLoadout.W("Kestrel"));
    }
}
