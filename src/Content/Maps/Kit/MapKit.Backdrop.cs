namespace Quellor.Content;

/// <summary>What is only looked at: the world beyond the edges, marks on the ground, letters on walls.</summary>
internal sealed partial class MapKit
{
    /// <summary>Something far away, or something that nothing should ever bump into.</summary>
    public SceneObject Backdrop(string name, Mesh mesh, Material material, Vector3 at = default, float yaw = 0f, bool shadows = false)
    {
        var made = Put(name, mesh, material, at, yaw);
        made.Layer = GameLayers.NoQuery;
        if (!shadows) made.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        return made;
    }

    /// <summary>What lies on walls, or stands where nobody gets: it is in nobody's way, but shots leave their marks on it, not out of sight on the wall behind.</summary>
    /// <param name="felt">What shots meet, if much of the mesh is too fine.</param>
    public SceneObject Cladding(string name, Mesh mesh, Material material, Vector3 at = default, float yaw = 0f, bool shadows = false, Mesh? felt = null)
    {
        var made = Backdrop(name, mesh, material, at, yaw, shadows);
        made.Layer = GameLayers.Planted;
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (felt ?? mesh, false));
        return made;
    }

    /// <summary>People and shots go through it, but small things lie on it.</summary>
    public static void Bed(SceneObject seen) =>
        new SceneObject(seen.Name, seen.Transform) { Layer = GameLayers.Planted }.Add<MeshCollider>(hull => (hull.Mesh, hull.IsTrigger) = (seen.Get<MeshRenderer>()!.Mesh, true));

    /// <summary>Ground beyond the edges. The rooms behind gates, which come after it, stay free of it.</summary>
    public void FarLand(string name, Mesh mesh, Material material, bool shadows = false) => _farLand.Add(Backdrop(name, mesh, material, shadows: shadows).Get<MeshRenderer>()!);

    private readonly List<MeshRenderer> _farLand = [];

    /// <summary>The felt of a far flat roof, inside its parapet.</summary>
    public static MeshBuilder FarRoof(MeshBuilder shape, float wide, float deep, float up)
    {
        float x = wide * 0.5f - 0.7f, z = deep * 0.5f - 0.7f;
        return shape.Quad(new(-x, up, -z), new(-x, up, z), new(x, up, z), new(x, up, -z), Vector3.UnitY);
    }

    /// <summary>The edge of a wood all along the horizon, or a part of it: hills with crowns on them.</summary>
    /// <param name="yaw">From and to, clockwise as seen from above.</param>
    public static void FarWoods(MeshBuilder shape, float away, (float From, float To) yaw, float high, Color tone)
    {
        const float Step = 0.9f;
        for (var at = yaw.From; at < yaw.To; at += Step)
        {
            var lit = (Vector3.UnitY - Look.Yaw(at).Forward() * 0.6f).Direction();
            shape.Paint = tone.Times(0.75f + 0.5f * Noise.At(at * 0.8f, away));
            shape.Quad(Foot(at), Top(at), Top(at + Step), Foot(at + Step), lit);
        }

        Vector3 Foot(float way) => Look.Yaw(way).Forward() * (away - 8f) - Vector3.UnitY;
        Vector3 Top(float way) => Look.Yaw(way).Forward() * away + Vector3.UnitY * (high * (0.15f + 1.2f * Noise.Layered(way * 0.06f + 200f, away, 2)) + 4f * Noise.At(way * 1.3f + 500f, away));
    }

    /// <summary>A part of a machine that moves: it hangs below its parent, and nobody bumps into it.</summary>
    public SceneObject MovingPart(string name, Transform parent, Mesh mesh, Material material, Vector3 at = default, bool shadows = true)
    {
        var made = Backdrop(name, mesh, material, shadows: shadows);
        made.Transform.SetParent(parent, keepWorld: false);
        made.Transform.LocalPosition = at;
        made.Get<MeshRenderer>()!.Static = false;
        return made;
    }

    /// <summary>Painted lines on the ground, worn where wheels run. Each is given by its ends; a width, and metres of paint and gap for a broken one.</summary>
    public void Lines(string name, Color paint, float y, params ReadOnlySpan<(Vector2 From, Vector2 To, float Width, float Dash)> lines)
    {
        const float Step = 0.9f;
        var shape = new MeshBuilder();
        foreach (var (from, to, width, dash) in lines)
        {
            var along = Vector2.Normalize(to - from);
            var aside = new Vector2(along.Y, -along.X) * width * 0.5f;
            var length = Vector2.Distance(from, to);
            for (var at = 0f; at < length - 0.05f; at += Step)
            {
                if (dash > 0f && (int)(at / dash) % 2 == 1) continue;
                var wear = Noise.Layered((from.X + along.X * at) * 0.35f + 50f, (from.Y + along.Y * at) * 0.35f + 50f, 3);
                if (wear < 0.36f) continue;
                Vector2 a = from + along * at, b = from + along * Math.Min(at + Step, length);
                shape.Paint = paint.Times(0.6f + 0.5f * wear);
                shape.Quad(Flat(a - aside), Flat(b - aside), Flat(b + aside), Flat(a + aside), Vector3.UnitY);
            }
        }

        Backdrop(name, shape.Build(name), Palette.Marking);

        Vector3 Flat(Vector2 point) => new(point.X, y + 0.007f, point.Y);
    }

    /// <summary>A word on a wall. It is read by whoever looks along the yaw.</summary>
    /// <param name="round">Radius of the letters' backs on a round wall, whose middle lies so far behind them.</param>
    public void Sign(string text, Vector3 at, float yaw, float height, Color paint, float round = 0f)
    {
        var shape = new MeshBuilder { Paint = paint };
        var word = Lettering.Word(text, height);
        for (var i = 0; i < word.Positions.Length && round > 0f; i++)
        {
            var (place, turn) = (word.Positions[i], Look.Yaw(-word.Positions[i].X / round * Maths.RadiansToDegrees));
            word.Positions[i] = new Vector3(0f, place.Y, round) + Vector3.Transform(new Vector3(0f, 0f, place.Z - round), turn);
            word.Normals[i] = Vector3.Transform(word.Normals[i], turn);
        }

        shape.Append(word);
        Backdrop("Lettering", shape.Build(text), Palette.Painted, at, yaw);
    }

    /// <summary>What weather throws into the air: a round grain that fades towards its rim.</summary>
    public static Material Grain(string name, Color light, float softness) => new(name)
    {
        Texture = Texture.Paint(64, 64, static (u, v) => Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, 1.1f - new Vector2(u * 2f - 1f, v * 2f - 1f).Length() * 1.1f)), name),
        Shading = Shading.Unlit, Blend = Blend.Alpha, Color = light, Softness = softness,
    };
}
