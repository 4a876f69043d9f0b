namespace Quellor.Content;

/// <summary>Trees. One bumps into trunks only.</summary>
internal sealed partial class MapKit
{
    /// <summary>How much snow lies on trees and boulders that follow, 0 to 1.</summary>
    public float SnowOnThings { get; set; }

    /// <param name="leaves">Null for a bare tree.</param>
    public void Tree(float x, float z, float height, Color? leaves = null, float floor = 0f)
    {
        var kind = _dice.Range(0, 3);
        var (at, yaw) = (new Vector3(x, floor, z), _dice.Range(0f, 360f));
        Backdrop("Tree", Grown($"Tree {height} {kind}", () => Nature.Trunk(height, kind + 3, Color.Hex("#8a7662"))), Palette.Bark, at, yaw, shadows: true);
        if (leaves is { } green) Backdrop("Tree crown", Grown($"Crown {height} {kind} {green}", () => Nature.Crown(height, kind + 3, green)), Foliage.Leaves, at, yaw, shadows: true);
        TrunkAt(at, 0.4f);
    }

    /// <summary>One walks through it, and hides in it.</summary>
    public void Bush(float x, float z, float size, Color leaves, float floor = 0f)
    {
        var kind = _looks.Range(0, 3);
        var made = Backdrop("Bush", Grown($"Bush {kind} {leaves}", () => Nature.Bush(kind + 5, leaves)), Foliage.Leaves, new Vector3(x, floor, z), _looks.Range(0f, 360f), shadows: true);
        made.Transform.LocalScale = new Vector3(size, size * _looks.Range(0.7f, 1f), size);
        made.Add<Thicket>(leaves => leaves.size = made.Transform.LocalScale);
    }

    public void Conifer(float x, float z, float height, Color needles, float floor = 0f)
    {
        var kind = _dice.Range(0, 3);
        var at = new Vector3(x, floor, z);
        Backdrop("Tree", Grown($"Conifer {height} {kind} {needles}", () => Nature.Conifer(height, kind, needles)), Palette.Painted, at, _dice.Range(0f, 360f), shadows: true);
        TrunkAt(at, 0.5f);
    }

    private Mesh Grown(string name, Func<Mesh> build) => SnowOnThings > 0f ? Model($"{name} {SnowOnThings}", () => Nature.Snowed(build(), SnowOnThings)) : Model(name, build);

    private void TrunkAt(Vector3 foot, float wide)
    {
        const float High = 3f;
        var half = new Vector3(wide, 0f, wide) * 0.5f;
        new Piece("Tree trunk").Solid(foot - half, foot + half + Vector3.UnitY * High).Stand(_group);
    }
}
