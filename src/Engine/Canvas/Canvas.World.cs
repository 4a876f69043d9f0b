namespace Quellor.Engine;

/// <summary>Canvases that stand in the world, such as the plates over people's heads.</summary>
public sealed partial class Canvas
{
    private float _worldSharpness = 2f;

    /// <summary>
    /// Stands in the world, upright before whoever looks the way its object does. Its size is that of its rectangle, and a unit is a metre
    /// times the object's scale. The main camera sees it; pointers don't find it.
    /// </summary>
    public bool InWorld { get; set => Set(ref field, value); }

    /// <summary>One in the world is seen through everything that stands before it.</summary>
    public bool ThroughWalls { get; set; }

    /// <summary>From its units to the world.</summary>
    internal Matrix4x4 ToWorld => Matrix4x4.CreateTranslation(new Vector3(-Rect.Pivot * Size, 0f)) * Transform.LocalToWorld;

    /// <summary>Paints its letters for the size at which a camera sees it; in few steps, so that walking towards it costs nothing.</summary>
    internal void SharpenFor(Camera camera, float pixelHeight)
    {
        var ahead = Math.Max(0.1f, Vector3.Transform(Transform.Position, camera.View).Z);
        var seen = Transform.Scale.Y * pixelHeight * 0.5f / (MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians) * ahead);
        seen = Math.Clamp(seen, 0.25f, 8f);
        if (seen > _worldSharpness * 0.5f && seen < _worldSharpness * 1.4f) return;
        _worldSharpness = MathF.Pow(2f, MathF.Ceiling(MathF.Log2(seen)));
        NoteChange();
    }
}
