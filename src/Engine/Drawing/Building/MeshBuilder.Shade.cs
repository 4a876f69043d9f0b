namespace Quellor.Engine;

/// <summary>Light and dirt painted into the vertices.</summary>
public sealed partial class MeshBuilder
{
    /// <summary>Repaints every vertex so far: position, normal and old colour to new colour. For dirt, gradients, painted patterns.</summary>
    public MeshBuilder Repaint(Func<Vector3, Vector3, Color, Color> paint)
    {
        for (var i = 0; i < _positions.Count; i++) _colors[i] = paint(_positions[i], _normals[i], Color.FromBytes(_colors[i])).ToBytes();
        return this;
    }

    /// <summary>Lays the texture anew: position, normal and old place in it to the new one, in metres.</summary>
    public MeshBuilder Lay(Func<Vector3, Vector3, Vector2, Vector2> place)
    {
        for (var i = 0; i < _positions.Count; i++) _coordinates[i] = place(_positions[i], _normals[i], _coordinates[i]);
        return this;
    }

    /// <summary>
    /// Darkens vertices that little light reaches because other parts of the mesh stand around them. Takes about a millisecond
    /// for a thousand vertices; wide flat faces need vertices in their middle to show it.
    /// </summary>
    /// <param name="reach">Metres within which parts take light from each other.</param>
    /// <param name="floor">Height of a ground that takes light from below, if the thing stands on one.</param>
    public MeshBuilder Occlude(float reach = 0.3f, float strength = 0.75f, float? floor = null)
    {
        using var shade = new VertexShade(_positions, _parts);
        Parallel.For(0, _positions.Count, i =>
        {
            var open = shade.OpenAt(_positions[i], _normals[i], reach, floor);
            _colors[i] = Color.FromBytes(_colors[i]).Times(Maths.Lerp(1f - strength, 1f, open)).ToBytes();
        });
        return this;
    }
}
