namespace Quellor;

/// <summary>One layer of a cloud that stands over a place: what its puffs look like, how they grow and fade. Whoever owns the cloud says each frame how many come.</summary>
internal readonly record struct CloudLayer(string Name, Material Material, float Height, Emitter From, int Max)
{
    public Between Life { get; init; }

    public Between Size { get; init; }

    public Between Speed { get; init; }

    /// <summary>The colours between which the puffs lie.</summary>
    public (Color One, Color Other) Colours { get; init; }

    /// <summary>Negative ones rise.</summary>
    public float Weight { get; init; }

    /// <summary>Share of its size at birth and at the end.</summary>
    public (float From, float To) Growth { get; init; }

    /// <summary>Colour and opacity over a puff's life.</summary>
    public required Gradient Fade { get; init; }

    public float Stir { get; init; }

    /// <summary>Metres by which it counts as nearer than the other layers.</summary>
    public float Before { get; init; }

    /// <summary>These layers are one cloud: it is bright where the light comes from and lies in its own shade behind.</summary>
    /// <param name="size">From its middle to its edges.</param>
    public static void Shade(Vector3 middle, Vector3 size, params ReadOnlySpan<Particles> layers)
    {
        foreach (var layer in layers) layer.Cloud = new Bounds(middle - size, middle + size);
    }

    public Particles Build(Transform cloud)
    {
        var place = new SceneObject(Name, cloud).Transform;
        place.LocalPosition = Vector3.UnitY * Height;
        var layer = this;
        return place.Object.Add<Particles>(puffs =>
        {
            (puffs.Material, puffs.SheetSide, puffs.Max, puffs.From, puffs.PlayOnStart) = (layer.Material, 2, FxQuality.Scaled(layer.Max, 1), layer.From, true);
            (puffs.Life, puffs.Size, puffs.Speed, puffs.RandomTurn, puffs.Spin) = (layer.Life, layer.Size, layer.Speed, true, (-14f, 14f));
            (puffs.Color, puffs.OtherColor, puffs.Gravity) = (layer.Colours.One, layer.Colours.Other, layer.Weight);
            puffs.SizeOverLife = Curve.EaseInOut(0f, layer.Growth.From, 1f, layer.Growth.To);
            (puffs.ColorOverLife, puffs.SortBias, puffs.Shadows) = (layer.Fade, layer.Before, ShadowMode.Off);
            puffs.Ground = cloud.Position.Y;
            if (FxQuality.Smoke > 0f) (puffs.Noise, puffs.NoiseScale, puffs.NoiseSpeed) = (layer.Stir, 0.3f, 0.2f);
        });
    }
}
