namespace Quellor.Content;

/// <summary>By what one knows the medic of a team, from before and from behind.</summary>
internal static partial class Gear
{
    private static readonly Color White = Color.Hex("#eeeee6"), CrossGreen = Color.Hex("#1f9e38");

    /// <summary>A white pack as broad as the back that stands up over both shoulders, with a green cross behind and a rolled stretcher on top.</summary>
    public static Mesh MedicPack(string name, GearColors colors)
    {
        var pack = new MeshBuilder().Painted(White.Times(0.86f), White);
        pack.BevelBox(new Vector3(0f, 1.29f, -0.255f), new Vector3(0.38f, 0.50f, 0.20f), 0.035f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) pack.BevelBox(new Vector3(0.222f * side, 1.21f, -0.235f), new Vector3(0.07f, 0.27f, 0.14f), 0.02f);
        pack.Painted(CrossGreen).BevelBox(new Vector3(0f, 1.29f, -0.358f), new Vector3(0.085f, 0.30f, 0.012f), 0.003f).BevelBox(new Vector3(0f, 1.29f, -0.358f), new Vector3(0.30f, 0.085f, 0.012f), 0.003f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            pack.BevelBox(new Vector3(0.260f * side, 1.21f, -0.235f), new Vector3(0.008f, 0.13f, 0.036f), 0.002f).BevelBox(new Vector3(0.260f * side, 1.21f, -0.235f), new Vector3(0.008f, 0.036f, 0.11f), 0.002f);
        pack.Painted(Color.Hex("#c9a24a"), Color.Hex("#e0bd6a")).Cylinder(new Vector3(-0.33f, 1.60f, -0.23f), new Vector3(0.33f, 1.60f, -0.23f), 0.062f, 12);
        pack.Painted(Color.Hex(colors.Dark));
        foreach (var x in (ReadOnlySpan<float>)[-0.13f, 0.13f]) pack.Cylinder(new Vector3(x - 0.015f, 1.60f, -0.23f), new Vector3(x + 0.015f, 1.60f, -0.23f), 0.067f, 12).BevelBox(new Vector3(x, 1.29f, -0.258f), new Vector3(0.028f, 0.512f, 0.212f), 0.006f);
        return OnBack(name, pack);
    }

    /// <summary>Green crosses on the sides and the front of a white helmet, and a large one on a white bib.</summary>
    public static Mesh MedicSigns(string name)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var crosses = new MeshBuilder().Painted(CrossGreen);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            crosses.Push(new Vector3(0.111f * side, 1.768f, -0.006f), Look.Euler(0f, 0f, 10f * side)).BevelBox(Vector3.Zero, new Vector3(0.014f, 0.085f, 0.030f), 0.003f).BevelBox(Vector3.Zero, new Vector3(0.014f, 0.030f, 0.085f), 0.003f).Pop();
        crosses.Push(new Vector3(0f, 1.800f, 0.117f), Look.Euler(-24f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.022f, 0.062f, 0.014f), 0.003f).BevelBox(Vector3.Zero, new Vector3(0.062f, 0.022f, 0.014f), 0.003f).Pop();
        worn.Append(crosses, _ => worn.On(HumanBone.Head));
        var bib = new MeshBuilder().Painted(White.Times(0.9f), White).BevelBox(new Vector3(0f, 1.345f, 0.172f), new Vector3(0.235f, 0.205f, 0.022f), 0.008f);
        bib.Painted(CrossGreen).BevelBox(new Vector3(0f, 1.345f, 0.185f), new Vector3(0.048f, 0.150f, 0.010f), 0.003f).BevelBox(new Vector3(0f, 1.345f, 0.185f), new Vector3(0.150f, 0.048f, 0.010f), 0.003f);
        worn.Append(bib, _ => worn.On(HumanBone.UpperChest));
        return worn.Build(name);
    }
}
