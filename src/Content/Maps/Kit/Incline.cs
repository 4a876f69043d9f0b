namespace Quellor.Content;

/// <summary>A straight way up: the middle of its lower and of its upper edge, and how wide it is.</summary>
internal readonly record struct Incline(Vector3 Foot, Vector3 Head, float Width)
{
    /// <summary>One that fills a rectangle and rises towards a compass yaw.</summary>
    public static Incline Over((float From, float To) x, (float From, float To) z, Storey y, float towards)
    {
        var up = Look.Yaw(towards).Forward();
        var middle = new Vector3((x.From + x.To) * 0.5f, 0f, (z.From + z.To) * 0.5f);
        float alongX = x.To - x.From, alongZ = z.To - z.From;
        var isX = MathF.Abs(up.X) > 0.5f;
        var half = up * ((isX ? alongX : alongZ) * 0.5f);
        return new Incline(middle - half + Vector3.UnitY * y.Floor, middle + half + Vector3.UnitY * y.Top, isX ? alongZ : alongX);
    }

    public float Yaw => Look.YawOf((Head - Foot).Flat());

    public float Run => (Head - Foot with { Y = Head.Y }).Length();

    /// <summary>Points to the right of whoever walks up.</summary>
    public Vector3 Right => Look.Yaw(Yaw).Right();

    /// <summary>A slab that follows the slope, from so far below it to so far above. Its ends are upright.</summary>
    public MeshBuilder Slab(MeshBuilder shape, float low, float high)
    {
        var aside = Right * (Width * 0.5f);
        var along = Look.Yaw(Yaw).Forward();
        var slope = Vector3.Cross(Head - Foot, Right).Direction();
        if (slope.Y < 0f) slope = -slope;
        Vector3 a = Foot - aside, b = Foot + aside, c = Head + aside, d = Head - aside, down = Vector3.UnitY * low, up = Vector3.UnitY * high;
        return shape.Quad(a + up, b + up, c + up, d + up, slope).Quad(a + down, b + down, c + down, d + down, -slope)
            .Quad(a + down, a + up, d + up, d + down, -Right).Quad(b + down, b + up, c + up, c + down, Right)
            .Quad(a + down, a + up, b + up, b + down, -along).Quad(d + down, d + up, c + up, c + down, along);
    }
}
