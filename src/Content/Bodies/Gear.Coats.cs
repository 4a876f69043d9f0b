namespace Quellor.Content;

/// <summary>Long cloth and thick plates.</summary>
internal static partial class Gear
{
    /// <summary>The skirt of a long coat, in folds, open in front below its belt. The sides follow the legs.</summary>
    /// <param name="girth">Of the one who wears it.</param>
    public static Mesh Coat(string name, GearColors colors, float hem = 0.42f, float girth = 1f)
    {
        var coat = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Cloth), Girth = girth };
        const int sides = 36;
        var hips = coat.On(HumanBone.Hips);
        var (trunk, left, right) = (hips.Bone0, coat.On(HumanBone.LeftUpperLeg).Bone0, coat.On(HumanBone.RightUpperLeg).Bone0);
        // From the waist to the hem: half of the gap in front in radians, how deep the folds are, and the legs' share in the pull.
        (float Gap, float Folds, float Legs)[] hangs = [(0f, 0f, 0f), (0.02f, 0.012f, 0f), (0.12f, 0.035f, 0.4f), (0.2f, 0.06f, 0.7f), (0.27f, 0.085f, 0.85f)];

        (float Angle, float Reach) Drape(int row, int side)
        {
            var (gap, folds, _) = hangs[row];
            var turn = side / (float)sides;
            var angle = MathF.PI / 2f + gap + turn * (MathF.Tau - 2f * gap);
            return (angle, 1f + folds * (0.75f * MathF.Sin(50f * turn + 0.8f) + 0.45f * MathF.Sin(31f * turn + 2f)));
        }

        // The lower, the more the cloth goes with the thighs; behind it hangs between both.
        BoneWeights? Pull(int row, int side)
        {
            var legs = hangs[row].Legs;
            if (legs <= 0f) return null;
            var toRight = 0.5f + 0.5f * Math.Clamp(MathF.Cos(Drape(row, side).Angle) * 1.6f, -1f, 1f);
            return new BoneWeights(trunk, left, right, 0, new Vector4(1f - legs, legs * (1f - toRight), legs * toRight, 0f));
        }

        Sculptor.Ring Fall(float part, float wide, float deep, float z, float square, float thinner) =>
            new(new(0f, Maths.Lerp(0.98f, hem, part), z), new(wide - thinner, 0f, 0f), new(0f, 0.02f * part, deep - thinner), hips, square);

        Sculptor.Ring[] Cloth(float thinner) =>
        [
            new(new(0f, 1.115f, -0.004f), new(0.176f - thinner, 0f, 0f), new(0f, 0f, 0.130f - thinner), coat.On(HumanBone.Spine), 0.25f), Fall(0f, 0.198f, 0.150f, -0.010f, 0.2f, thinner),
            Fall(0.33f, 0.230f, 0.192f, 0.002f, 0.15f, thinner), Fall(0.67f, 0.247f, 0.216f, 0.004f, 0.12f, thinner), Fall(1f, 0.258f, 0.232f, 0f, 0.1f, thinner) with { Paint = coat.Paint.Times(0.8f) },
        ];

        coat.Skin(Cloth(0f), sides, closeFirst: false, closeLast: false, pull: Pull, drape: Drape);
        // The lining, seen from below and through the gap. On weak machines bits of it show through the cloth from 8 m on: if it were black, they would look like holes.
        coat.Paint = Color.Hex(colors.Cloth).Times(0.65f);
        var lining = Cloth(0.009f);
        Array.Reverse(lining);
        coat.Skin(lining, sides, closeFirst: false, closeLast: false, pull: (row, side) => Pull(4 - row, side), drape: (row, side) => Drape(4 - row, side));
        coat.Paint = Color.Hex(colors.Dark);
        coat.Skin([new(new(0f, 1.045f, -0.006f), new(0.194f, 0f, 0f), new(0f, 0f, 0.146f), hips, 0.25f), new(new(0f, 1.090f, -0.006f), new(0.189f, 0f, 0f), new(0f, 0f, 0.142f), hips, 0.25f)], sides, closeFirst: false, closeLast: false);
        return coat.Build(name);
    }

    /// <summary>A band of grenades over the chest.</summary>
    /// <param name="girth">Of what it lies over.</param>
    /// <param name="high">Only the upper ones, clear of what is carried before the belly, and dark against a pale plate.</param>
    public static Mesh Bandolier(string name, GearColors colors, float girth = 1f, bool high = false)
    {
        var worn = new Sculptor(HumanLayout.Human) { Girth = girth };
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark));
        kit.Tube([new(-0.13f, 1.455f, -0.01f), new(-0.10f, 1.39f, 0.115f), new(0.02f, 1.25f, 0.145f), new(0.14f, 1.12f, 0.10f)], 0.018f, 5);
        var shells = Color.Hex(high ? "#3f4a33" : colors.Hard);
        for (var i = 0; i < (high ? 3 : 5); i++)
        {
            var at = Vector3.Lerp(new Vector3(-0.105f, 1.375f, 0.140f), new Vector3(0.125f, 1.135f, 0.135f), i / 4f) + Vector3.UnitZ * (0.022f * MathF.Sin(i * MathF.PI / 4f));
            kit.Painted(shells, null).Cylinder(at - Vector3.UnitY * 0.045f, at + Vector3.UnitY * 0.040f, 0.030f, 8).Painted(Color.Hex(colors.Accent)).Cylinder(at + Vector3.UnitY * 0.040f, at + Vector3.UnitY * 0.060f, 0.018f, 6);
            // A loop holds each, sewn to the plate if there is one.
            kit.Painted(Color.Hex(colors.Dark)).Cylinder(at - Vector3.UnitY * 0.014f, at + Vector3.UnitY * 0.010f, 0.0325f, 8, caps: false);
            if (high) kit.Box(new Vector3(at.X + 0.004f, at.Y - 0.002f, 0.144f), new Vector3(0.086f, 0.024f, 0.008f));
        }

        worn.Append(kit, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        return worn.Build(name);
    }

    /// <summary>Plates that make a man half as wide again: shoulders, upper arms, chest, thighs and shins.</summary>
    public static Mesh AssaultPlates(string name, GearColors colors, Physique build)
    {
        var suit = new Sculptor(HumanLayout.Human) { Girth = build.Trunk };
        Shell(suit, Color.Hex(colors.Dark).Times(1.4f));
        var plates = colors.Moulded();
        plates.Extruded(new Vector3(0f, 1.29f, 0.105f), [new(-0.12f, 0.14f), new(0.12f, 0.14f), new(0.195f, 0.05f), new(0.165f, -0.16f), new(-0.165f, -0.16f), new(-0.195f, 0.05f)], 0.065f, 0.02f);
        plates.Extruded(new Vector3(0f, 1.27f, -0.170f), [new(-0.10f, 0.17f), new(0.10f, 0.17f), new(0.165f, 0.09f), new(0.145f, -0.17f), new(-0.145f, -0.17f), new(-0.165f, 0.09f)], 0.06f, 0.02f);
        plates.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.395f, 0.166f), new Vector3(0.12f, 0.026f, 0.016f), 0.004f);
        suit.Append(plates, at => HumanSkin.TrunkPull(suit, Math.Clamp(at.Y, 1.13f, 1.40f)));
        var belt = colors.Sewn();
        belt.BevelBox(new Vector3(0f, 0.90f, 0.135f), new Vector3(0.17f, 0.20f, 0.035f), 0.014f);
        suit.Append(belt, _ => suit.On(HumanBone.Hips));
        Belt(suit, colors);

        suit.Girth = 1f;
        suit.Paint = Color.Hex(colors.Hard);
        var chest = suit.On(HumanBone.UpperChest);
        suit.Skin([new(new(0f, 1.470f, -0.012f), new(0.170f, 0f, 0f), new(0f, -0.01f, 0.140f), chest, 0.2f), new(new(0f, 1.570f, -0.020f), new(0.148f, 0f, 0f), new(0f, -0.045f, 0.140f), chest, 0.1f), new(new(0f, 1.480f, -0.020f), new(0.115f, 0f, 0f), new(0f, -0.030f, 0.105f), chest, 0.1f)], 12, closeFirst: false, closeLast: false);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // A plate lies on each shoulder, and two around the upper arm go along with it.
            var top = colors.Moulded().Push(new Vector3(0.172f * side, 1.506f, -0.035f), Look.Euler(0f, 0f, -35f * side)).BevelBox(Vector3.Zero, new Vector3(0.120f, 0.046f, 0.205f), 0.014f);
            top.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0.010f * side, 0.024f, 0f), new Vector3(0.045f, 0.010f, 0.165f), 0.004f).Pop();
            var arm = side < 0f ? HumanBone.LeftUpperArm : HumanBone.RightUpperArm;
            suit.Append(top, _ => suit.On(arm - 1));
            ArmGuard(suit, colors, arm, side, 0.08f, 0.36f, 0.083f * build.Arms);
            ArmGuard(suit, colors, arm, side, -0.10f, 0.20f, 0.092f * build.Arms);
        }

        Limbs(suit, colors, build);
        return suit.Build(name);
    }

    /// <summary>Bands on both upper arms. They lie close on the sleeves and move with them.</summary>
    /// <param name="arms">How thick the arms are; see <see cref="Physique"/>.</param>
    public static Mesh Armbands(string name, GearColors colors, float arms = 1f)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Accent) };
        var hem = worn.Paint.Times(0.45f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Sculptor.Ring Around(float along, float wider, Color? paint = null) => HumanSkin.AroundSleeve(worn, arms, side, along, wider) with { Paint = paint };
            worn.Skin([Around(0.082f, 0.90f, hem), Around(0.086f, 1.065f, hem), Around(0.099f, 1.07f), Around(0.153f, 1.07f), Around(0.166f, 1.065f, hem), Around(0.170f, 0.90f, hem)], HumanSkin.ArmSides, closeFirst: false, closeLast: false);
        }

        return worn.Build(name);
    }
}
