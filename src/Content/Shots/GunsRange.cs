namespace Quellor.Content;

/// <summary>
/// What each gun does to the aim of somebody who just holds the trigger: one target a gun, seen under the same angle.
/// Pale dots are where the barrel points for each shot of a magazine, orange ones where the bullets go.
/// </summary>
public sealed class GunsRange : Shot
{
    private const int Columns = 8;
    private const float TileWidth = 238f, TileHeight = 264f;

    /// <summary>Pixels of one degree.</summary>
    private const float Scale = 13f;

    private static readonly Color Paper = Color.Hex("#20262b"), Line = Color.Hex("#39434b"), Barrel = Color.Hex("#aebcc6"), Bullet = Color.Hex("#f0893a");

    private Canvas _page = null!;

    public override string Name => "range";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.Background, eyes.DrawsSky) = (Color.Hex("#14181b"), false);
        _page = Canvas.Create("Page", 0);
        var guns = GameAssets.I!.weapons;
        for (var i = 0; i < guns.Length; i++)
            Plot(guns[i], new Vector2(8f + i % Columns * (TileWidth + 1f), 8f + i / Columns * (TileHeight + 2f)));
    }

    private void Plot(WeaponData gun, Vector2 corner)
    {
        Box(corner, new Vector2(TileWidth - 4f, TileHeight - 4f), Paper);
        var origin = corner + new Vector2(TileWidth * 0.5f, 46f);
        for (var degrees = 0; degrees <= 15; degrees += 5) Box(new Vector2(corner.X, origin.Y + degrees * Scale), new Vector2(TileWidth - 4f, 1f), Line);
        Box(new Vector2(origin.X, corner.Y), new Vector2(1f, TileHeight - 4f), Line);

        var aim = Vector2.Zero;
        var returning = Vector2.Zero;
        var bloom = 0f;
        var interval = 60f / gun.SustainedRpm;
        for (var shot = 1; shot <= Math.Min(gun.magSize, 40); shot++)
        {
            var chance = new Dice(shot);
            var spread = FeelV4Accuracy.AdsSpread(gun.Category, gun.adsSpread, feel: true) + bloom * FeelV4Accuracy.AdsBloomFactorNow;
            for (var pellet = 0; pellet < gun.pellets; pellet++) Dot(origin, aim + chance.InsideCircle() * spread, 3f, Bullet);
            Dot(origin, aim, 2f, Barrel);

            bloom = Math.Min(gun.maxBloom, bloom + gun.bloomPerShot);
            var number = interval < 0.25f ? shot : 1;
            var (up, aside, share) = FeelV4Recoil.Kick(gun, number, gun.recoilVertical, gun.recoilHorizontal);
            aim += new Vector2(aside, up);
            returning += new Vector2(aside, up) * share;
            for (var time = 0f; time < interval; time += 1f / 60f) Return(ref aim, ref returning, 1f / 60f, time);
            bloom = Math.Max(0f, bloom - FeelV4Accuracy.BloomRecovery(gun) * interval);
        }

        Label($"{gun.displayName}   {gun.FireModeName.ToLowerInvariant()} {gun.SustainedRpm:0}", corner + new Vector2(8f, TileHeight - 26f));
    }

    private static void Return(ref Vector2 aim, ref Vector2 returning, float delta, float sinceShot)
    {
        var length = returning.Length();
        if (length < 0.01f) return;
        var back = returning * (1f - FeelV4Recoil.RecoverStep(length, delta, sinceShot) / length);
        returning -= back;
        aim -= back;
    }

    private void Dot(Vector2 origin, Vector2 degrees, float size, Color color)
    {
        var at = degrees * Scale;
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
