namespace Quellor.Content;

/// <summary>The player's hands on a pistol and on a rifle, from where their owner sees them and from both sides.</summary>
public sealed class Hands : Shot
{
    public override string Name => "hands";

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.Background, eyes.DrawsSky, eyes.Fog, eyes.Near, eyes.FieldOfView, eyes.Ambient) = (Color.Hex("#8b8f92"), false, false, 0.02f, 30f, Color.Hex("#7c828b"));
        foreach (var (angles, strength) in (ReadOnlySpan<(Vector3, float)>)[(new(48f, -40f, 0f), 2f), (new(30f, 150f, 0f), 1.2f)])
        {
            var light = new SceneObject("Light").Add<Light>();
            light.Transform.Angles = angles;
            (light.Kind, light.Intensity, light.Shadows) = (LightKind.Sun, strength, strength > 1.5f);
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var name in (string[])["Pike9", "Kestrel"])
        {
            var gun = Array.Find(GameAssets.I!.weapons, one => one.Name == name)!;
            var held = new SceneObject("Held").Transform;
            var art = GunArt.Build(ArtRegistry.I!.Weapon(gun)!, held, Layers.Default, castShadows: true, gun.weaponClass != WeaponClass.Sidearm, gun);
            var arms = ViewArms.Create(held)!;
            foreach (var child in held.Children) child.Object.SetLayer(Layers.Default);
            // As the eyes would see it, with the elbows where they hang.
            art.root.SetLocalPose(new Vector3(0f, -0.14f, 0.44f), Quaternion.Identity);
            arms.Pose(art, art.root, default);
            var middle = art.root.Position + new Vector3(0f, -0.03f, art.TwoHanded ? 0.1f : 0f);
            foreach (var (side, from) in ((string, Vector3)[])[("behind", new(0.05f, 0.35f, -1f)), ("left", new(-1f, 0.25f, -0.25f)), ("right", new(1f, 0.2f, 0f)), ("front", new(-0.4f, 0.2f, 1f)), ("above", new(-0.1f, 1f, -0.3f))])
            {
                var eyes = Camera.Main!;
                eyes.Transform.Position = middle + from.Direction() * (art.TwoHanded ? 0.9f : 0.55f);
                eyes.Transform.LookAt(middle);
                Run(0.05f);
                yield return $"{name}-{side}";
            }

            held.Object.DestroyNow();
        }
    }
}
