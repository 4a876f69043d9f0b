namespace Quellor.Engine;

internal enum DrawPurpose
{
    /// <summary>A picture.</summary>
    Picture,

    /// <summary>Shadows of what stands, kept for many frames.</summary>
    StandingCasters,

    /// <summary>Shadows of everything else, made anew each frame.</summary>
    MovingCasters,
}

/// <summary>Who looks, from where, and what for.</summary>
internal readonly record struct DrawView(DrawPurpose Purpose, Frustum Frustum, int Mask, Vector3 Eye, Quaternion Turn)
{
    /// <summary>Height of the picture in metres, a metre ahead; 0 when it is the same everywhere.</summary>
    public float Spread { get; init; }

    /// <summary>Size of a pixel in metres, a metre ahead.</summary>
    public float Pixel { get; init; }

    /// <summary>Size of a pixel in metres where it is the same everywhere, as in shadow maps.</summary>
    public float Grain { get; init; }

    /// <summary>It shows nothing but what whoever looks wears and carries.</summary>
    public bool IsOwn { get; init; }

    /// <summary>What hides things from it, if known.</summary>
    public WallMap? Walls { get; init; }

    /// <summary>Where most light comes from: between the sun and the sky above.</summary>
    public Vector3 Lightwards { get; init; }

    /// <summary>Who knows what they reach, where that spares work.</summary>
    public LampGrid? Lamps { get; init; }

    /// <summary>Metres that nothing comes nearer than, but for the arms of whoever looks, whose ends are out of the picture.</summary>
    private const float ArmsLength = 0.4f;

    public Vector3 Right { get; } = Turn.Right();

    public Vector3 Up { get; } = Turn.Up();

    public bool ForShadows => Purpose != DrawPurpose.Picture;

    /// <summary>Whether it sees any of a box.</summary>
    public bool Sees(Vector3 center, Vector3 extents) => Frustum.Sees(center, extents) && Walls?.Hides(center, extents) != true;

    /// <summary>The lamps that may light any of a box, as far as that matters to the view.</summary>
    public NearLamps LampsNear(Vector3 center, Vector3 extents) => Lamps?.Around(center, extents) ?? default;

    /// <summary>Metres that nobody can tell at this distance.</summary>
    /// <param name="leastDetail">For what has to be recognised at every quality.</param>
    public float Unnoticed(float distance, float leastDetail = 0f) => Grain > 0f ? Grain : Pixel * Math.Max(distance, ArmsLength) / Math.Max(IsOwn ? RenderQuality.OwnDetail : RenderQuality.Detail, leastDetail);

    /// <param name="rows">Pixels from bottom to top.</param>
    public static DrawView Of(Camera camera, int rows)
    {
        var spread = camera.Orthographic ? 0f : 2f * MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        var frustum = new Frustum(camera.View * camera.Projection);
        return new DrawView(DrawPurpose.Picture, frustum, camera.Mask, camera.Transform.Position, camera.Transform.Rotation)
        {
            Spread = spread, Pixel = spread / rows, Grain = camera.Orthographic ? 2f * camera.HalfHeight / rows : 0f,
        };
    }
}
