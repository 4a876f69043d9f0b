namespace Quellor;

/// <summary>A gun in its skin, as large as its place allows.</summary>
public sealed class SkinPicture : Component
{
    private const float Shape = 588f / 276f;

    private UiRawImage _image = null!;

    /// <param name="height">0 takes what is left.</param>
    public static SkinPicture Create(UiRect parent, float height)
    {
        var place = parent.AddChild("Skin");
        (place.SizeDelta, place.Grow) = (new Vector2(0f, height), height > 0f ? 0f : 1f);
        var image = UiKit.Stretch("Picture", place).Object.Add<UiRawImage>();
        image.IsTarget = false;
        image.Object.Add<UiAspect>(static aspect => aspect.Aspect = Shape);
        return image.Object.Add<SkinPicture>(picture => picture._image = image);
    }

    public static void Prepare(WeaponData? gun) => WeaponThumbs.Get(gun, 0, GunSkinRules.SkinCode);

    /// <summary>To be asked anew whenever it is opened: pictures are lent.</summary>
    public void Show(WeaponData? gun, float alpha = 1f)
    {
        var texture = WeaponThumbs.Get(gun, 0, GunSkinRules.SkinCode);
        (_image.Texture, _image.Enabled, _image.Color) = (texture, texture is not null, Color.White.WithAlpha(alpha));
    }
}
