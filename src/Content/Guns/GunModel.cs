namespace Quellor.Content;

/// <summary>The finished shape of a gun: its parts, and the points where hands, sights and attachments go.</summary>
internal sealed class GunModel(List<GunModel.Part> parts, List<(string Name, Vector3 At)> points)
{
    /// <summary>Fills a scene object with the gun.</summary>
    public void Fill(SceneObject onto)
    {
        foreach (var part in parts)
        {
            var made = part.Name.Length == 0 ? onto : new SceneObject(part.Name, onto.Transform);
            if (part.Name.Length > 0) made.Transform.LocalPosition = part.Pivot;
            var renderer = made.Add<MeshRenderer>();
            renderer.Mesh = part.Mesh;
            renderer.Materials = part.Materials;
        }

        foreach (var (name, at) in points) new SceneObject(name, onto.Transform).Transform.LocalPosition = at;
    }

    /// <param name="Name">Empty for the gun itself.</param>
    internal readonly record struct Part(string Name, Vector3 Pivot, Mesh Mesh, Material[] Materials);
}
