namespace Quellor;

/// <summary>
/// Pictures of guns for menus, against nothing. Each gun as it is sold is photographed once, while the first map loads;
/// of those with attachments and paint the latest are kept.
/// </summary>
public static class WeaponThumbs
{
    private const int PictureWidth = 588, PictureHeight = 276;

    /// <summary>Width of a picture for its height.</summary>
    public const float Shape = (float)PictureWidth / PictureHeight;

    private const float Margin = 1.12f;
    private const int MaxVariants = 24;

    /// <summary>Far from any map, on a layer that no other camera there looks at.</summary>
    private static readonly Vector3 Studio = new(0f, -400f, 0f);

    /// <summary>The barrel to the right, a little raised and turned away.</summary>
    private static readonly Quaternion Posed = Look.Euler(0f, 90f) * Look.Euler(-6f, -24f);

    private static readonly Dictionary<WeaponData, RenderTarget?> Plain = [];

    /// <summary>The one that was asked for last stands in front.</summary>
    private static readonly List<(VariantKey Key, RenderTarget Picture)> Variants = new(MaxVariants);

    private readonly record struct VariantKey(WeaponData Gun, int Attachments, int Camo);

    /// <summary>The gun as it is sold; null when it has no looks.</summary>
    public static Texture? Get(WeaponData? gun)
    {
        if (!gun.Exists()) return null;
        if (Plain.TryGetValue(gun, out var known) && known?.Exists() != false) return known;
        return Plain[gun] = Photograph(new VariantKey(gun, 0, 0), null);
    }

    /// <summary>Ask anew whenever it is shown: after a while the same picture shows another gun.</summary>
    /// <param name="attachments">As <see cref="WeaponInstance.AttachmentMask"/> tells them.</param>
    /// <param name="camo">See <see cref="GunArt.ApplyCamo"/>.</param>
    public static Texture? Get(WeaponData? gun, int attachments, int camo)
    {
        if (!gun.Exists()) return null;
        if (attachments == 0 && camo == 0) return Get(gun);
        var key = new VariantKey(gun, attachments, camo);
        var at = Variants.FindIndex(one => one.Key == key);
        RenderTarget? picture = null;
        if (at >= 0 || Variants.Count >= MaxVariants)
        {
            var last = at >= 0 ? at : Variants.Count - 1;
            picture = Variants[last].Picture.Live();
            Variants.RemoveAt(last);
        }

        if (at < 0 || picture is null) picture = Photograph(key, picture);
        if (picture is not null) Variants.Insert(0, (key, picture));
        return picture;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Warm());

    /// <summary>Photographs all that the shelves sell, behind the picture of the map that loads.</summary>
    private static void Warm()
    {
        if (GameAssets.I is not { } assets) return;
        foreach (var gun in (ReadOnlySpan<WeaponData>)[.. assets.weapons, .. assets.mapRewardWeapons])
            if (!Plain.ContainsKey(gun)) WarmUp.Add(() => Get(gun));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var picture in Plain.Values) picture?.Destroy();
        foreach (var (_, picture) in Variants) picture.Destroy();
        Plain.Clear();
        Variants.Clear();
    }

    /// <param name="over">A picture that nobody needs any more, to take the new one.</param>
    private static RenderTarget? Photograph(in VariantKey wanted, RenderTarget? over)
    {
        var (gun, attachments, camo) = wanted;
        if (ArtRegistry.I?.Weapon(gun) is not { } model) return null;
        var stage = new SceneObject("[WeaponThumbs]");
        try
        {
            stage.Transform.Position = Studio;
            var art = GunArt.Build(model, stage.Transform, GameLayers.NoQuery, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
            art.ApplyAttachments(attachments);
            art.ApplyCamo(camo);
            art.root.LocalRotation = Posed;
            var size = Outline(art.root, stage.Transform.WorldToLocal);
            var picture = over ?? new RenderTarget(PictureWidth, PictureHeight, "GunPicture") { Samples = 4, Wrap = TextureWrap.Clamp, Mipmaps = false };
            var key = new SceneObject("Key", stage.Transform).Add<Light>();
            key.Transform.Angles = new Vector3(35f, 25f, 0f);
            (key.Kind, key.Color, key.Intensity) = (LightKind.Sun, new Color(1f, 0.97f, 0.92f), 2.2f);
            var eye = new SceneObject("Eye", stage.Transform);
            eye.Transform.LocalPosition = size.Center - 5f * Vector3.UnitZ;
            var aspect = (float)PictureWidth / PictureHeight;
            var camera = eye.Add<Camera>();
            (camera.Orthographic, camera.HalfHeight, camera.Near, camera.Far) = (true, Math.Max(size.Extents.Y, size.Extents.X / aspect) * Margin, 0.01f, 20f);
            (camera.Target, camera.Mask, camera.Background, camera.DrawsSky) = (picture, 1 << GameLayers.NoQuery, Color.Clear, false);
            (camera.Shadows, camera.Post, camera.Fog, camera.Ambient, camera.Studio) = (false, false, false, new Color(0.42f, 0.44f, 0.47f), stage.Transform);
            camera.Enabled = false;
            camera.RenderNow();
            return picture;
        }
        finally
        {
            stage.DestroyNow();
        }
    }

    /// <summary>The room that a model really takes: the box around a turned box would leave much air about it.</summary>
    internal static Bounds Outline(Transform model, in Matrix4x4 into)
    {
        var meshes = new List<MeshRenderer>();
        model.Object.GetInChildren(meshes, includeInactive: false);
        var box = Bounds.Empty;
        foreach (var part in meshes)
        {
            if (!part.Enabled || !part.Mesh.Exists()) continue;
            var matrix = part.Transform.LocalToWorld * into;
            foreach (var at in part.Mesh.Positions) box = box.With(Vector3.Transform(at, matrix));
        }

        return box;
    }
}
