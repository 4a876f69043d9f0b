namespace Quellor.Content;

/// <summary>What the Mortar Commander wears: rounds that stand up behind his head like the feathers of a bird, a radio below them, and a steel hat with a broad rim.</summary>
internal static class ShellFan
{
    private const int Rounds = 7;
    private const float Spread = 132f;

    private static readonly Color Olive = Color.Hex("#6a7040"), Brass = Color.Hex("#c79b45");

    public static Mesh Fan(string name, GearColors colors)
    {
        var (dark, accent) = (Color.Hex(colors.Dark), Color.Hex(colors.Accent));
        var load = colors.Moulded().BevelBox(new Vector3(0f, 1.27f, -0.235f), new Vector3(0.38f, 0.44f, 0.17f), 0.025f);
        load.Painted(dark, dark.Times(2f)).BevelBox(new Vector3(0f, 1.50f, -0.245f), new Vector3(0.46f, 0.07f, 0.17f), 0.015f);
        load.Painted(accent, accent.Times(1.3f)).BevelBox(new Vector3(-0.10f, 1.38f, -0.325f), new Vector3(0.10f, 0.05f, 0.014f), 0.004f);
        for (var dial = 0; dial < 3; dial++) load.Painted(dark).Cylinder(new Vector3(0.02f + dial * 0.055f, 1.38f, -0.318f), new Vector3(0.02f + dial * 0.055f, 1.38f, -0.338f), 0.017f, 10);
        for (var i = 0; i < Rounds; i++)
        {
            load.Push(new Vector3(0f, 1.44f, -0.265f), Look.Euler(0f, 0f, Spread * (0.5f - i / (Rounds - 1f))));
            Round(load, accent);
            load.Pop();
        }

        var worn = new Sculptor(HumanLayout.Human);
        worn.Append(load, _ => worn.On(HumanBone.UpperChest));
        return worn.Build(name);
    }

    /// <summary>Larger than life: its tip is half a metre from the hand that would hold it.</summary>
    private static void Round(MeshBuilder made, Color band)
    {
        made.Painted(Color.Hex("#2a2c2e"), Color.Hex("#2a2c2e").Times(2f)).Cylinder(new Vector3(0f, 0.12f, 0f), new Vector3(0f, 0.26f, 0f), 0.020f, 8);
        for (var fin = 0; fin < 4; fin++) made.Push(default, Look.Yaw(45f + fin * 90f)).BevelBox(new Vector3(0.036f, 0.19f, 0f), new Vector3(0.046f, 0.10f, 0.007f), 0.002f).Pop();
        made.Painted(Olive, Olive.Times(1.3f)).Lathe([new(0f, 0.25f), new(0.026f, 0.25f), new(0.058f, 0.34f), new(0.066f, 0.42f), new(0.060f, 0.50f), new(0.036f, 0.58f), new(0f, 0.585f)], 14);
        made.Painted(band).Cylinder(new Vector3(0f, 0.44f, 0f), new Vector3(0f, 0.465f, 0f), 0.0672f, 14);
        made.Painted(Brass, Brass.Times(1.4f)).Cylinder(new Vector3(0f, 0.57f, 0f), new Vector3(0f, 0.63f, 0f), 0.030f, 10, 0.010f);
    }

    public static Mesh SteelHat(string name, GearColors colors)
    {
        var (hard, dark) = (Color.Hex(colors.Hard), Color.Hex(colors.Dark));
        var worn = new Sculptor(HumanLayout.Human);
        var hat = new MeshBuilder().Painted(hard, hard.Times(1.4f)).Push(new Vector3(0f, 1.735f, -0.002f), Look.Euler(-5f, 0f), new Vector3(0.92f, 1f, 1.10f));
        hat.Lathe([new(0.196f, -0.022f), new(0.200f, -0.014f), new(0.122f, 0.016f), new(0.112f, 0.060f), new(0.088f, 0.105f), new(0.048f, 0.130f), new(0f, 0.136f)], 22).Pop();
        hat.Painted(dark).Tube([new(-0.088f, 1.725f, 0.02f), new(-0.078f, 1.640f, 0.050f), new(0f, 1.578f, 0.072f), new(0.078f, 1.640f, 0.050f), new(0.088f, 1.725f, 0.02f)], 0.008f, 6);
        hat.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.790f, 0.122f), new Vector3(0.070f, 0.044f, 0.012f), 0.004f);
        worn.Append(hat, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }
}
