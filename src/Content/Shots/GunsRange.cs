/*
 * Fires up to one magazine from each weapon in the asset list and plots every shot as dots on a
 * tile of a flat page. Play sets up the scene and the page, then calls Plot once per gun; Plot
 * draws the tile, holds the aim button and works the trigger while its local Mark listens for
 * resolved shots. Mark passes directions to Dot, which turns them into pixels, and all drawing
 * ends in Box or Label. Guns are tested one after another with the same player, so each run must
 * clean up its listener and inputs.
 */
namespace Quellor.Content;

/// <summary>
/// What each gun does to the aim of a player who just holds the trigger: one target a gun, seen under the same angle.
/// Pale dots are where the barrel points for each shot of a magazine, orange ones where the bullets go.
/// </summary>
public sealed class GunsRange : Shot
{
    private const int Columns = 8, MostShots = 40;
    private const float TileWidth = 238f, TileHeight = 264f;

    /// <summary>Pixels of one degree.</summary>
    private const float Scale = 17f;

    /// <summary>Along an empty street.</summary>
    private const float Yaw = 117.4f;

    private static readonly Color Paper = Color.Hex("#20262b"), Line = Color.Hex("#39434b"), Barrel = Color.Hex("#aebcc6"), Bullet = Color.Hex("#f0893a");

    private Canvas _page = null!;

    public override string Name => "range";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        WaveDirector.I!.Object.DestroyNow();
        _page = Canvas.Create("Page", 30_000);
        Box(Vector2.Zero, new Vector2(Width, Height), Color.Hex("#14181b"));
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(-29.3f, 0f, 10.2f), Yaw);
        var guns = GameAssets.I!.weapons;
        // Tiles fill rows of eight: gun 9 lands in column 1, row 1, with its corner at 247, 274.
        for (var i = 0; i < guns.Length; i++)
            Plot(player, guns[i], new Vector2(8f + i % Columns * (TileWidth + 1f), 8f + i / Columns * (TileHeight + 2f)));
        yield return "";
    }

    private void Plot(PlayerCombat player, WeaponData gun, Vector2 corner)
    {
        Box(corner, new Vector2(TileWidth - 4f, TileHeight - 4f), Paper);
        var origin = corner + new Vector2(TileWidth * 0.5f, 46f);
        // Lines at 0, 5 and 10 degrees, which is 0, 85 and 170 pixels from the origin.
        for (var degrees = 0; degrees <= 10; degrees += 5) Box(new Vector2(corner.X, origin.Y + degrees * Scale), new Vector2(TileWidth - 4f, 1f), Line);
        Box(new Vector2(origin.X, corner.Y), new Vector2(1f, TileHeight - 4f), Line);
        Label($"{gun.displayName}   {gun.FireModeName.ToLowerInvariant()} {gun.SustainedRpm:0}", corner + new Vector2(8f, TileHeight - 26f));

        player.AddWeapon(gun, equip: true);
        player.motor!.SetLook(Yaw, 0f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Run(1.5f);
        var shots = 0;
        Ballistics.ServerShotResolved.ListenAlways(Mark);
        // Who has to pull for each shot does so as soon as the gun is ready.
        for (var frame = 0; frame < 900 && !player.Current!.IsEmpty && shots < MostShots; frame++)
        {
            InputDevices.Feed("mouse/leftButton", gun.automatic || frame % 2 == 0 ? 1f : 0f);
            Run(1f / 60f);
        }

        // Mark holds on to this gun and this tile; left listening, it would also draw the next
        // gun's shots here.
        Ballistics.ServerShotResolved.Forget(Mark);
        InputDevices.ReleaseAll();
        Run(0.1f);

        void Mark(SceneObject? shooter, Team team, bool hit)
        {
            Span<Vector3> pellets = stackalloc Vector3[Ballistics.MaxPellets];
            // The spread is worked out again from the aim at the moment of the event. The shot
            // number starts at 1, and the same counter ends the firing loop.
            var count = Ballistics.Scatter(gun, player.rig!.AimForward, player.rig.AimUp, player.CurrentSpread, ++shots, pellets);
            foreach (var pellet in pellets[..count]) Dot(origin, pellet, 3f, Bullet);
            Dot(origin, player.rig.AimForward, 2f, Barrel);
        }
    }

    private void Dot(Vector2 origin, Vector3 direction, float size, Color color)
    {
        // Turning back by Yaw makes the street the zero direction, so the angles to the side and
        // upwards can be read off directly. An aim 2 degrees up lands 34 pixels above the origin.
        var seen = Vector3.Transform(direction, Look.Yaw(-Yaw));
        var at = new Vector2(MathF.Atan2(seen.X, seen.Z), MathF.Asin(seen.Y)) * (Maths.RadiansToDegrees * Scale);
        // Dots more than about 6.7 degrees to the side, 2.6 down or 10.8 up are dropped, which
        // keeps them off the neighbouring tiles and the label.
        if (Math.Abs(at.X) < TileWidth * 0.48f && at.Y is > -44f and < TileHeight - 80f) Box(origin + at - new Vector2(size * 0.5f), new Vector2(size), color);
    }

    private void Box(Vector2 at, Vector2 size, Color color)
    {
        var image = new SceneObject("Box", _page.Transform).Add<UiImage>();
        image.Rect.Place(Vector2.Zero, Vector2.Zero, at, size);
        image.Color = color;
    }

    private void Label(string text, Vector2 at)
    {
        var label = new SceneObject("Label", _page.Transform).Add<UiText>();
        label.Rect.Place(Vector2.Zero, Vector2.Zero, at, new Vector2(TileWidth - 16f, 20f));
        (label.FontSize, label.Color, label.Text) = (14f, Color.Hex("#dbe3e8"), text);
    }
}
