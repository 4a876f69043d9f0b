namespace Quellor;

/// <summary>Pictures of guns for menus, photographed once each, from the left and against nothing.</summary>
public static class WeaponThumbs
{
    private const int PictureWidth = 588, PictureHeight = 276;
    private const float Margin = 1.12f;

    /// <summary>Far from any map, on a layer that no other camera there looks at.</summary>
    private static readonly Vector3 Studio = new(0f, -400f, 0f);

    private static readonly Dictionary<(WeaponData Gun, int Attachments, int Camo), RenderTarget?> Known = [];

    /// <param name="attachments">As <see cref="WeaponInstance.AttachmentMask"/> tells them.</param>
    /// <param name="camo">See <see cref="GunArt.ApplyCamo"/>.</param>
    public static Texture? Get(WeaponData? gun, int attachments = 0, int camo = 0)
    {
        if (!gun.Exists()) return null;
        if (Known.TryGetValue((gun, attachments, camo), out var known) && known?.Exists() != false) return known;
        return Known[(gun, attachments, camo)] = Photograph(gun, attachments, camo);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var picture in Known.Values) picture?.Destroy();
        Known.Clear();
    }

    private static RenderTarget? Photograph(WeaponData gun, int attachments, int camo)
    {
        if (ArtRegistry.I?.Weapon(gun) is not { } model) return null;
        var stage = new SceneObject("[WeaponThumbs]");
        stage.Transform.Position = Studio;
        var art = GunArt.Build(model, stage.Transform, GameLayers.NoQuery, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
        art.ApplyAttachments(attachments);
        art.ApplyCamo(camo);
        var size = GunArt.LocalBounds(art.root);
        var picture = new RenderTarget(PictureWidth, PictureHeight, $"Thumb {gun.Name}") { Samples = 4, Wrap = TextureWrap.Clamp, Mipmaps = false };
        var eye = new SceneObject("Eye", stage.Transform);
        eye.Transform.SetPose(Studio + size.Center + new Vector3(-3f, 0.35f, 0f), Look.Along(new Vector3(3f, -0.35f, 0f)));
        var aspect = (float)PictureWidth / PictureHeight;
        var camera = eye.Add<Camera>();
        (camera.Orthographic, camera.HalfHeight, camera.Near, camera.Far) = (true, Math.Max(size.Extents.Y, size.Extents.Z / aspect) * Margin, 0.1f, 10f);
        (camera.Target, camera.Mask, camera.Background, camera.DrawsSky) = (picture, 1 << GameLayers.NoQuery, Color.Clear, false);
        (camera.Shadows, camera.Post, camera.Fog, camera.Ambient) = (false, false, false, new Color(0.42f, 0.44f, 0.47f));
        camera.Enabled = false;
        camera.RenderNow();
        stage.DestroyNow();
        return picture;
    }
}
