namespace Quellor.Content;

// What sets the players' outfits off from each other: marks on the helmet, and patches on the right sleeve.
internal static partial class Gear
{
    /// <summary>Letters of three by five points; their bits go from left to right and from top to bottom.</summary>
    private static readonly Dictionary<char, int> Letters = new()
    {
        ['R'] = 0b110_101_110_101_101, ['E'] = 0b111_100_110_100_111, ['C'] = 0b111_100_100_100_111, ['U'] = 0b101_101_101_101_111, ['I'] = 0b111_010_010_010_111, ['T'] = 0b111_010_010_010_010,
    };

    /// <summary>A band of cloth around the helmet, as marshals wear it.</summary>
    public static Mesh HelmetBand(string name, GearColors colors)
    {
        var band = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Accent) };
        var head = band.On(HumanBone.Head);
        Sculptor.Ring At(float y, float tilt, float width, float depth) => new(new(0f, y, -0.006f), new(width, 0f, 0f), new(0f, tilt, depth), head);
        band.Skin([At(1.708f, 0.027f, 0.1165f, 0.1395f), At(1.712f, 0.026f, 0.1180f, 0.1410f), At(1.752f, 0.016f, 0.1165f, 0.1385f), At(1.756f, 0.015f, 0.1145f, 0.1360f)], 12, closeFirst: false, closeLast: false);
        return band.Build(name);
    }

    /// <summary>From the brow over the top to the neck.</summary>
    public static Mesh HelmetStripe(string name, GearColors colors)
    {
        const int Pieces = 11;
        var stripe = new Sculptor(HumanLayout.Human);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Accent));
        for (var i = 0; i < Pieces; i++)
        {
            var angle = float.Lerp(0.16f, MathF.PI - 0.12f, i / (Pieces - 1f));
            var (sin, cos) = MathF.SinCos(angle);
            var outwards = new Vector3(0f, sin * 0.137f, cos * 0.124f).Direction();
            kit.Push(new Vector3(0f, 1.712f + 0.133f * sin, -0.006f + 0.140f * cos), Look.Along(outwards, Vector3.UnitX)).Box(Vector3.Zero, new Vector3(0.048f, 0.042f, 0.008f)).Pop();
        }

        stripe.Append(kit, _ => stripe.On(HumanBone.Head));
        return stripe.Build(name);
    }

    /// <summary>RECRUIT in dark letters on a light ground.</summary>
    public static Mesh RecruitPatch(string name, GearColors colors)
    {
        const string Word = "RECRUIT";
        const float Point = 0.0040f;
        var kit = OnSleeve(0.50f).Painted(Color.Hex(colors.Dark)).BevelBox(Vector3.Zero, new Vector3(0.128f, 0.046f, 0.008f), 0.003f)
            .Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 0f, 0.002f), new Vector3(0.120f, 0.038f, 0.008f), 0.002f).Painted(Color.Hex(colors.Dark));
        for (var letter = 0; letter < Word.Length; letter++)
            for (var bit = 0; bit < 15; bit++)
                if ((Letters[Word[letter]] & 1 << (14 - bit)) != 0)
                    kit.Box(new Vector3(((Word.Length * 4 - 2) * 0.5f - letter * 4 - bit % 3) * Point, (2 - bit / 3) * Point * 1.35f, 0.0062f), new Vector3(Point, Point * 1.35f, 0.0016f));
        return Sewn(name, kit);
    }

    /// <summary>A large shield with a star on it.</summary>
    public static Mesh FounderPatch(string name, GearColors colors)
    {
        Span<Vector2> star = stackalloc Vector2[10];
        for (var i = 0; i < star.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5f);
            star[i] = new Vector2(sin, cos) * (i % 2 == 0 ? 0.034f : 0.0145f) + new Vector2(0f, 0.006f);
        }

        ReadOnlySpan<Vector2> shield = [new(-0.050f, 0.055f), new(0.050f, 0.055f), new(0.050f, -0.022f), new(0f, -0.062f), new(-0.050f, -0.022f)];
        Span<Vector2> field = stackalloc Vector2[shield.Length];
        for (var i = 0; i < field.Length; i++) field[i] = shield[i] * 0.86f;
        var kit = OnSleeve(0.42f).Painted(Color.Hex(colors.Accent)).Extrude(shield, 0.008f, 0.002f)
            .Push(new Vector3(0f, 0f, 0.002f)).Painted(Color.Hex("#26364d")).Extrude(field, 0.008f, 0.001f).Pop()
            .Push(new Vector3(0f, 0f, 0.004f)).Painted(Color.Hex("#e8ecef")).Extrude(star, 0.008f).Pop();
        return Sewn(name, kit);
    }

    /// <summary>What is built from here on lies flat on the right upper arm, and is read from outside: x runs from right to left.</summary>
    /// <param name="part">From the shoulder to the elbow.</param>
    private static MeshBuilder OnSleeve(float part)
    {
        var layout = HumanLayout.Human;
        Vector3 shoulder = layout.Bones[layout.Index(HumanBone.RightUpperArm)].Position, elbow = layout.Bones[layout.Index(HumanBone.RightLowerArm)].Position;
        var down = (elbow - shoulder).Direction();
        var outwards = Vector3.Cross(Vector3.UnitZ, down).Direction();
        return new MeshBuilder().Push(Vector3.Lerp(shoulder, elbow, part) + outwards * (outwards.Y < 0f ? -0.074f : 0.074f), Look.Along(outwards.Y < 0f ? -outwards : outwards, -down));
    }

    private static Mesh Sewn(string name, MeshBuilder patch)
    {
        var worn = new Sculptor(HumanLayout.Human);
        worn.Append(patch.Pop(), _ => worn.On(HumanBone.RightUpperArm));
        return worn.Build(name);
    }
}
