namespace Quellor.Content;

/// <summary>
/// What people hang on walls and leave there. Each piece has its middle on the wall and is read by whoever looks along z; none stands out more than
/// some 0.3 m, so that nobody bumps into it. Add all of a room to one mesh.
/// </summary>
internal static class Fittings
{
    private static readonly Color Iron = Color.Hex("#50585a"), Bright = Color.Hex("#a9b2b2"), Grey = Color.Hex("#8c9692"), Pale = Color.Hex("#c6cdc8"), Red = Color.Hex("#b03526"), Wood = Color.Hex("#8a6a48"), WoodEdge = Color.Hex("#bd9a70"), Paper = Color.Hex("#ddd6c2"), Yellow = Color.Hex("#d9a92f");

    private static readonly Color[] Papers = [Paper, Paper, Color.Hex("#cfd8d8"), Paper, Yellow, Color.Hex("#c96a50")];

    /// <summary>A steel box with a handle, a warning, and the pipe that its cables come through.</summary>
    /// <param name="pipe">How far up the pipe goes.</param>
    public static MeshBuilder FuseBox(this MeshBuilder shape, Vector3 at, float yaw, float pipe = 1f, float size = 1f)
    {
        shape.Push(at, Look.Yaw(yaw)).Painted(Grey, Pale).BevelBox(new Vector3(0f, 0f, -0.08f * size), new Vector3(0.52f, 0.72f, 0.16f) * size, 0.015f);
        shape.Box(new Vector3(0f, 0.36f * size + pipe * 0.5f, -0.05f), new Vector3(0.05f, pipe, 0.05f)).Painted(Iron, Bright).BevelBox(new Vector3(0.2f, 0f, -0.175f) * size, new Vector3(0.03f, 0.14f, 0.03f), 0.006f);
        var face = -0.163f * size;
        shape.Painted(Yellow).Triangle(new Vector3(-0.09f * size, 0.1f * size, face), new Vector3(0f, 0.27f * size, face), new Vector3(0.09f * size, 0.1f * size, face), -Vector3.UnitZ);
        shape.Painted(Color.Hex("#26292a")).Box(new Vector3(0f, 0.17f * size, face - 0.002f), new Vector3(0.018f, 0.08f, 0.004f) * size);
        return shape.Pop();
    }

    public static MeshBuilder Extinguisher(this MeshBuilder shape, Vector3 at, float yaw)
    {
        shape.Push(at, Look.Yaw(yaw)).Painted(Red, Color.Hex("#e0705c")).Push(new Vector3(0f, -0.28f, -0.1f)).Lathe([new(0f, 0f), new(0.08f, 0.01f), new(0.085f, 0.04f), new(0.085f, 0.42f), new(0.03f, 0.52f), new(0f, 0.53f)], 10).Pop();
        shape.Painted(Color.Hex("#24272a")).Tube([new(0.02f, 0.27f, -0.1f), new(0.12f, 0.2f, -0.12f), new(0.115f, -0.12f, -0.12f)], 0.013f, 5).Box(new Vector3(0f, 0.27f, -0.12f), new Vector3(0.03f, 0.03f, 0.14f));
        return shape.Painted(Red).Box(new Vector3(0f, 0.62f, -0.008f), new Vector3(0.24f, 0.24f, 0.012f)).Painted(Color.White).Box(new Vector3(0f, 0.61f, -0.016f), new Vector3(0.05f, 0.14f, 0.004f)).Pop();
    }

    /// <summary>Papers on a board: orders, lists, somebody's postcard.</summary>
    public static MeshBuilder Notices(this MeshBuilder shape, Vector3 at, float yaw, float wide = 1.5f, float tall = 0.9f)
    {
        var dice = new Dice((int)(at.X * 7f + at.Z * 13f));
        shape.Push(at, Look.Yaw(yaw)).Painted(Wood, WoodEdge).BevelBox(new Vector3(0f, 0f, -0.02f), new Vector3(wide, tall, 0.04f), 0.01f).Painted(Color.Hex("#a9865a")).Box(new Vector3(0f, 0f, -0.042f), new Vector3(wide - 0.1f, tall - 0.1f, 0.006f));
        for (var x = -wide * 0.5f + 0.2f; x < wide * 0.5f - 0.14f; x += 0.27f)
            for (var y = -tall * 0.5f + 0.24f; y < tall * 0.5f - 0.1f; y += 0.36f)
            {
                if (dice.Chance(0.2f)) continue;
                shape.Push(new Vector3(x + dice.Range(-0.02f, 0.02f), y + dice.Range(-0.03f, 0.03f), -0.047f), Look.Euler(0f, 0f, dice.Range(-5f, 5f)));
                shape.Painted(dice.Pick(Papers)).Box(Vector3.Zero, new Vector3(dice.Range(0.17f, 0.22f), dice.Range(0.22f, 0.3f), 0.003f));
                for (var line = 0; line < 3; line++) shape.Painted(Color.Hex("#7f7a70")).Box(new Vector3(-0.01f, 0.05f - line * 0.045f, -0.003f), new Vector3(dice.Range(0.06f, 0.13f), 0.012f, 0.002f));
                shape.Pop();
            }

        return shape.Pop();
    }

    /// <summary>Chalk on slate: a heading, and how many of something in each row. The last row was never filled.</summary>
    public static MeshBuilder Tally(this MeshBuilder shape, Vector3 at, float yaw, string heading, params ReadOnlySpan<(string Name, int Count)> rows)
    {
        const float Wide = 1.7f, Line = 0.19f;
        var tall = 0.42f + Line * rows.Length;
        shape.Push(at, Look.Yaw(yaw)).Painted(Wood, WoodEdge).BevelBox(new Vector3(0f, 0f, -0.02f), new Vector3(Wide, tall, 0.04f), 0.01f).Painted(Color.Hex("#2c3634")).Box(new Vector3(0f, 0f, -0.042f), new Vector3(Wide - 0.1f, tall - 0.1f, 0.006f));
        var chalk = Color.Hex("#dcdccf");
        shape.Painted(chalk).Push(new Vector3(0f, tall * 0.5f - 0.17f, -0.047f)).Append(Lettering.Word(heading, 0.13f, 0.004f)).Pop();
        // As far apart as the longest row allows.
        var most = 0;
        foreach (var (_, count) in rows) most = Math.Max(most, count);
        var apart = Math.Min(0.96f / (most / 5 * 5.6f + Math.Max(most % 5, 1)), 0.05f);
        for (var row = 0; row < rows.Length; row++)
        {
            var y = tall * 0.5f - 0.38f - row * Line;
            var (name, count) = rows[row];
            // Names begin on one line.
            var word = Lettering.Word(name, 0.1f, 0.004f);
            shape.Painted(chalk).Push(new Vector3(-0.74f - word.Bounds.Min.X, y, -0.047f)).Append(word).Pop();
            // Four strokes, and the fifth across them, drawn by hand.
            for (var i = 0; i < count; i++)
            {
                float lean = (i * 7 + row * 3) % 5 * 1.6f - 3f, x = -0.2f + (i / 5 * 5.6f + (i % 5 == 4 ? 1.5f : i % 5)) * apart;
                shape.Push(new Vector3(x, y + lean * 0.001f, -0.047f), Look.Euler(0f, 0f, i % 5 == 4 ? -57f + lean : lean)).Box(Vector3.Zero, new Vector3(0.013f, i % 5 == 4 ? 5f * apart : 0.115f, 0.004f)).Pop();
            }
        }

        return shape.Pop();
    }

    /// <summary>Hooks with jackets and helmets of those who left without them.</summary>
    public static MeshBuilder Hooks(this MeshBuilder shape, Vector3 at, float yaw, int count, Color jackets, Color helmets)
    {
        const float Step = 0.42f;
        var dice = new Dice((int)(at.X * 5f + at.Z * 11f));
        shape.Push(at, Look.Yaw(yaw)).Painted(Wood, WoodEdge).BevelBox(new Vector3(0f, 0f, -0.015f), new Vector3(count * Step, 0.12f, 0.03f), 0.008f);
        for (var i = 0; i < count; i++)
        {
            var x = (i - (count - 1) * 0.5f) * Step;
            shape.Painted(Iron).Box(new Vector3(x, 0f, -0.06f), new Vector3(0.02f, 0.02f, 0.08f));
            var left = dice.Range(0, 4);
            if (left is 0 or 3)
            {
                var tone = jackets.Times(dice.Range(0.8f, 1.1f));
                shape.Painted(tone, Color.Lerp(tone, Color.White, 0.25f)).Push(new Vector3(x, -0.02f, -0.13f), Look.Euler(0f, 0f, dice.Range(-3f, 3f)));
                shape.Extrude([new(-0.05f, 0f), new(-0.17f, -0.09f), new(-0.22f, -0.58f), new(-0.15f, -0.6f), new(-0.14f, -0.76f), new(0.13f, -0.74f), new(0.14f, -0.57f), new(0.21f, -0.6f), new(0.17f, -0.09f), new(0.05f, 0f)], 0.11f, 0.03f);
                shape.Painted(Color.Hex("#d8dccb")).Box(new Vector3(0f, -0.44f, -0.002f), new Vector3(0.27f, 0.045f, 0.006f)).Pop();
            }

            if (left is 1 or 3) shape.Painted(helmets).Push(new Vector3(x, 0.03f, -0.11f), Look.Euler(-68f, 0f)).Lathe([new(0.17f, -0.01f), new(0.135f, 0f), new(0.125f, 0.06f), new(0.08f, 0.12f), new(0f, 0.14f)], 10, 50f).Pop();
        }

        return shape.Pop();
    }

    /// <summary>Shovels, picks, bars and brooms on nails, heads up.</summary>
    public static MeshBuilder Tools(this MeshBuilder shape, Vector3 at, float yaw, int count)
    {
        const float Step = 0.3f;
        var dice = new Dice((int)(at.X * 3f + at.Z * 17f));
        shape.Push(at, Look.Yaw(yaw)).Painted(Wood, WoodEdge).BevelBox(new Vector3(0f, 0.42f, -0.015f), new Vector3(count * Step + 0.1f, 0.1f, 0.03f), 0.008f);
        for (var i = 0; i < count; i++)
        {
            var kind = dice.Range(0, 5);
            if (kind == 4) continue;
            shape.Push(new Vector3((i - (count - 1) * 0.5f) * Step, 0f, -0.07f), Look.Euler(0f, 0f, dice.Range(-2.5f, 2.5f)));
            if (kind == 3) shape.Painted(Iron, Bright).Box(new Vector3(0f, -0.1f, 0f), new Vector3(0.03f, 1.3f, 0.03f)).Box(new Vector3(0.03f, 0.54f, 0f), new Vector3(0.09f, 0.03f, 0.03f));
            else shape.Painted(WoodEdge).Cylinder(new Vector3(0f, -0.75f, 0f), new Vector3(0f, 0.5f, 0f), 0.018f, 5, caps: false).Painted(Iron, Bright);
            if (kind == 0) shape.Extrude([new(-0.12f, 0.46f), new(-0.13f, 0.66f), new(0f, 0.82f), new(0.13f, 0.66f), new(0.12f, 0.46f)], 0.02f);
            else if (kind == 1) shape.Extrude([new(-0.3f, 0.4f), new(-0.02f, 0.54f), new(0.06f, 0.54f), new(0.3f, 0.42f), new(0.06f, 0.48f), new(-0.02f, 0.48f)], 0.04f);
            else if (kind == 2) shape.Painted(Color.Hex("#9a7a4c")).Box(new Vector3(0f, 0.56f, 0f), new Vector3(0.3f, 0.13f, 0.06f));
            shape.Pop();
        }

        return shape.Pop();
    }

    /// <summary>Narrow boards with boxes in rows and gaps where somebody has taken some.</summary>
    /// <param name="at">Its foot.</param>
    public static MeshBuilder Rack(this MeshBuilder shape, Vector3 at, float yaw, float wide, int rows, params ReadOnlySpan<Color> boxes)
    {
        const float Deep = 0.28f, Storey = 0.46f;
        var dice = new Dice((int)(at.X * 9f + at.Z * 5f));
        shape.Push(at, Look.Yaw(yaw)).Painted(Wood, WoodEdge);
        foreach (var x in (ReadOnlySpan<float>)[-wide * 0.5f, wide * 0.5f]) shape.Box(new Vector3(x, rows * Storey * 0.5f, -Deep * 0.5f), new Vector3(0.05f, rows * Storey, Deep));
        for (var row = 0; row < rows; row++)
        {
            var y = 0.1f + row * Storey;
            shape.Painted(Wood, WoodEdge).Box(new Vector3(0f, y - 0.02f, -Deep * 0.5f), new Vector3(wide, 0.04f, Deep));
            for (var x = -wide * 0.5f + 0.06f; x < wide * 0.5f - 0.3f;)
            {
                float length = dice.Range(0.24f, 0.42f), tall = dice.Range(0.18f, 0.34f);
                if (x + length > wide * 0.5f - 0.04f) break;
                var tone = boxes[dice.Range(0, boxes.Length)].Times(dice.Range(0.85f, 1.1f));
                if (!dice.Chance(0.25f)) shape.Painted(tone, Color.Lerp(tone, Color.White, 0.3f)).BevelBox(new Vector3(x + length * 0.5f, y + tall * 0.5f, -0.13f), new Vector3(length, tall, 0.22f), 0.012f).Painted(Paper).Box(new Vector3(x + length * 0.5f, y + tall * 0.55f, -0.242f), new Vector3(length * 0.5f, tall * 0.3f, 0.004f));
                x += length + 0.03f;
            }
        }

        return shape.Pop();
    }

    /// <summary>It has stopped.</summary>
    public static MeshBuilder Clock(this MeshBuilder shape, Vector3 at, float yaw, float radius = 0.22f)
    {
        shape.Push(at, Look.Yaw(yaw)).Painted(Iron, Bright).Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, 0f, -0.07f), radius, 16).Painted(Paper).Cylinder(new Vector3(0f, 0f, -0.071f), new Vector3(0f, 0f, -0.074f), radius * 0.88f, 16);
        for (var hour = 0; hour < 12; hour++) Hand(hour * 30f, radius * 0.72f, radius * 0.16f, radius * (hour % 3 == 0 ? 0.1f : 0.06f));
        Hand(244f, radius * 0.2f, radius * 0.44f, radius * 0.12f);
        Hand(48f, radius * 0.28f, radius * 0.62f, radius * 0.08f);
        return shape.Pop();

        void Hand(float turn, float middle, float length, float wide) => shape.Painted(Color.Hex("#232627")).Push(new Vector3(0f, 0f, -0.08f), Look.Euler(0f, 0f, turn)).Box(new Vector3(0f, middle, 0f), new Vector3(wide, length, 0.012f)).Pop();
    }

    /// <summary>A pipe along walls, held by clamps.</summary>
    public static MeshBuilder Pipe(this MeshBuilder shape, Color paint, float radius, params ReadOnlySpan<Vector3> path)
    {
        shape.Painted(paint, Color.Lerp(paint, Color.White, 0.4f)).Tube(path, radius, 7);
        for (var i = 1; i < path.Length; i++)
        {
            var length = Vector3.Distance(path[i - 1], path[i]);
            for (var at = 0.5f; at < length - 0.2f; at += 1.9f) shape.Painted(Iron, Bright).Push(Vector3.Lerp(path[i - 1], path[i], at / length), Look.Along(path[i] - path[i - 1])).Box(Vector3.Zero, new Vector3(radius * 2.4f, radius * 2.4f, 0.05f)).Pop();
        }

        return shape;
    }

    /// <summary>Yellow and black, where one shouldn't go.</summary>
    /// <param name="size">Wide, high.</param>
    public static MeshBuilder Stripes(this MeshBuilder shape, Vector3 at, float yaw, Vector2 size, float pitch = 0f)
    {
        const float Field = 0.28f;
        shape.Push(at, Look.Euler(pitch, yaw)).Painted(Yellow).Quad(new(-size.X * 0.5f, -size.Y * 0.5f, 0f), new(-size.X * 0.5f, size.Y * 0.5f, 0f), new(size.X * 0.5f, size.Y * 0.5f, 0f), new(size.X * 0.5f, -size.Y * 0.5f, 0f), -Vector3.UnitZ);
        var lean = size.Y * 0.7f;
        for (var x = -size.X * 0.5f; x + Field * 0.5f + lean <= size.X * 0.5f + 0.01f; x += Field)
            shape.Painted(Color.Hex("#25282a")).Quad(new(x, -size.Y * 0.5f, -0.002f), new(x + lean, size.Y * 0.5f, -0.002f), new(x + lean + Field * 0.5f, size.Y * 0.5f, -0.002f), new(x + Field * 0.5f, -size.Y * 0.5f, -0.002f), -Vector3.UnitZ);
        return shape.Pop();
    }
}
