namespace Quellor;

/// <summary>A small studio far from everything, in which something new turns before the player's eyes. Its picture has no background.</summary>
[Order(late: 9500)]
public sealed class UnlockBriefingStage : Component
{
    /// <summary>Degrees a second.</summary>
    private const float GunSpin = 24f, ThingSpin = 32f;

    private const float Field = 22f, Above = 11f, Air = 1.08f;

    /// <summary>Of the lamps, in sizes of what is shown.</summary>
    private const float LampsAt = 8f;

    /// <summary>Seconds between two pictures where a processor has to draw them.</summary>
    private const double SlowEvery = 0.12;

    /// <summary>Canvas units are that many pixels, at least.</summary>
    private const float Sharpness = 1.1f;

    private static readonly Vector3 Place = new(400f, -400f, 0f);

    /// <summary>Of a person who stands.</summary>
    private static readonly Bounds Person = new(new Vector3(-0.4f, 0.02f, -0.4f), new Vector3(0.4f, 1.92f, 0.4f));

    private readonly List<(Light Lamp, float Strength)> _lamps = [];
    private Transform _pivot = null!;
    private Transform _holder = null!;
    private Camera _eye = null!;
    private float _yaw;
    private float _spin;
    private double _drawnAt = -10;

    public RenderTarget Picture => _eye.Target!;

    /// <param name="size">Of the place that shows the picture, in canvas units.</param>
    public static UnlockBriefingStage Create(Transform parent, Vector2 size)
    {
        var pixels = size * (Math.Max(1f, Screen.Height / 1080f) * Sharpness);
        var root = new SceneObject("BriefingStage", parent);
        root.Transform.SetPose(Place, Quaternion.Identity);
        var stage = root.Add<UnlockBriefingStage>();
        stage._pivot = new SceneObject("Pivot", root.Transform).Transform;
        stage._holder = new SceneObject("Holder", stage._pivot).Transform;
        stage._eye = new SceneObject("Eye", root.Transform).Add<Camera>();
        var eye = stage._eye;
        eye.Enabled = false;
        eye.Target = new RenderTarget((int)pixels.X, (int)pixels.Y, "BriefingStage") { Samples = 4, Wrap = TextureWrap.Clamp, Mipmaps = false };
        (eye.FieldOfView, eye.Background, eye.DrawsSky, eye.Shadows, eye.Post, eye.Fog) = (Field, Color.Clear, false, false, false, false);
        (eye.Ambient, eye.Studio) = (new Color(0.30f, 0.31f, 0.34f), root.Transform);
        stage.Lamp(34f, 28f, 2.6f, new Color(1f, 0.96f, 0.9f));
        stage.Lamp(8f, -52f, 1.25f, new Color(0.86f, 0.9f, 1f));
        stage.Lamp(28f, 200f, 1.7f, new Color(0.8f, 0.87f, 1f));
        stage.Lamp(-40f, 10f, 0.45f, new Color(1f, 0.85f, 0.62f));
        return stage;
    }

    /// <summary>Puts up what a card is about. False when it has nothing to show.</summary>
    public bool Show(Brief brief)
    {
        foreach (var old in _holder.Children.ToArray()) old.Object.DestroyNow();
        (_holder.LocalPosition, _pivot.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        if (brief.companion is { } who) Stand(who);
        else if (brief.gun.Live() is { } gun && ArtRegistry.I?.Weapon(gun) is { } art)
        {
            var made = GunArt.Build(art, _holder, GameLayers.NoQuery, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
            made.ApplyAttachments(brief.attachments);
            made.ApplyCamo(0);
            // Its whole length shows when everything about it has been said.
            (_yaw, _spin) = (20f, GunSpin);
        }
        else if (brief.model?.Spawn(parent: _holder) is { } thing)
        {
            thing.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            (_yaw, _spin) = (35f, ThingSpin);
        }
        else return false;

        var box = brief.companion is null ? WeaponThumbs.Outline(_holder, _holder.WorldToLocal) : Person;
        if (box.IsEmpty) return false;
        Frame(box);
        return true;
    }

    protected override void OnLateUpdate()
    {
        if (_holder.Children.Count == 0) return;
        _yaw += _spin * Clock.UnscaledDelta;
        if (RenderQuality.Level == QualityLevel.Software && Clock.RealTime - _drawnAt < SlowEvery) return;
        _drawnAt = Clock.RealTime;
        _pivot.LocalRotation = Look.Yaw(_yaw);
        _eye.RenderOnce();
    }

    protected override void OnDestroyed() => _eye.Target.Live()?.Destroy();

    private void Lamp(float height, float yaw, float intensity, Color color)
    {
        var lamp = new SceneObject("Lamp", Transform).Add<Light>();
        lamp.Transform.Angles = new Vector3(height, yaw, 0f);
        lamp.Color = color;
        _lamps.Add((lamp, intensity));
    }

    private void Stand(CompanionDef who)
    {
        var one = new SceneObject(who.displayName, _holder);
        CompanionLook.Dress(one, who);
        one.Get<PlayerBody>()!.Preview = new(0, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(who.ladder[^1])));
        // A shield is seen from its side first, else it hides whoever carries it.
        (_yaw, _spin) = (who.kind == CompanionKind.Shield ? 75f : 150f, GunSpin);
    }

    /// <summary>So near that it never leaves the picture while it turns.</summary>
    private void Frame(Bounds box)
    {
        _holder.LocalPosition = -box.Center;
        var radius = new Vector2(box.Extents.X, box.Extents.Z).Length();
        var slope = MathF.Tan(0.5f * Field * Maths.DegreesToRadians);
        // What is low is as wide as the picture; what is high must fit in where it comes nearest.
        var distance = Math.Max(0.45f * radius + Air * radius / (_eye.Aspect * slope), radius + Air * (box.Extents.Y + 0.2f * radius) / slope);
        _eye.Transform.LocalPosition = Vector3.Transform(new Vector3(0f, 0f, -distance), Look.Euler(Above, 0f));
        _eye.Transform.LookAt(_pivot.Position);
        (_eye.Near, _eye.Far) = (Math.Max(distance - 2f * radius - 0.5f, 0.02f), distance + 2f * radius + 5f);
        // Lamps with a short reach, not suns: those would light maps, too.
        var away = LampsAt * Math.Max(radius, box.Extents.Y);
        foreach (var (lamp, strength) in _lamps)
        {
            lamp.Transform.LocalPosition = -away * lamp.Transform.Forward;
            (lamp.Intensity, lamp.Range) = (strength * away * away, 5f * away);
        }
    }
}
