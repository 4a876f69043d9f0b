namespace Quellor.Engine;

/// <summary>Light and dirt painted into the vertices.</summary>
public sealed partial class MeshBuilder
{
    /// <summary>Darkens the colours of what has been there so far. Nobody does so before they are needed, see <see cref="Mesh.Paint"/>.</summary>
    private Action<Memory<uint>>? _shade;

    /// <summary>Repaints every vertex so far: position, normal and old colour to new colour. For dirt, gradients, painted patterns.</summary>
    public MeshBuilder Repaint(Func<Vector3, Vector3, Color, Color> paint)
    {
        Settle();
        for (var i = 0; i < _positions.Count; i++) _colors[i] = paint(_positions[i], _normals[i], Color.FromBytes(_colors[i])).ToBytes();
        return this;
    }

    /// <summary>Lays the texture anew: position, normal and old place in it to the new one, in metres.</summary>
    public MeshBuilder Lay(Func<Vector3, Vector3, Vector2, Vector2> place)
    {
        for (var i = 0; i < _positions.Count; i++) _coordinates[i] = place(_positions[i], _normals[i], _coordinates[i]);
        return this;
    }

    /// <summary>Faces that meet go over into one another, as bushes and heaps have no edges.</summary>
    public MeshBuilder Soften()
    {
        var sums = new Dictionary<Vector3, Vector3>();
        for (var i = 0; i < _positions.Count; i++) sums[_positions[i]] = sums.GetValueOrDefault(_positions[i]) + _normals[i];
        for (var i = 0; i < _positions.Count; i++) _normals[i] = sums[_positions[i]].Direction();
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
        var (positions, normals, parts) = (_positions.ToArray(), _normals.ToArray(), _parts.ConvertAll(static part => part.ToArray()));
        Shade(colors =>
        {
            using var shade = new VertexShade(positions, parts);
            Parallel.For(0, positions.Length, i =>
            {
                ref var color = ref colors.Span[i];
                color = Color.FromBytes(color).Times(Maths.Lerp(1f - strength, 1f, shade.OpenAt(positions[i], normals[i], reach, floor))).ToBytes();
            });
        }, 0);
        return this;
    }

    /// <summary>After what is to be done already.</summary>
    /// <param name="first">From this vertex on.</param>
    private void Shade(Action<Memory<uint>>? more, int first)
    {
        if (more is null) return;
        var before = _shade;
        _shade = colors =>
        {
            before?.Invoke(colors);
            more(colors[first..]);
        };
    }

    /// <summary>Whoever goes on from these colours needs them now.</summary>
    private void Settle()
    {
        if (_shade is not { } shade) return;
        uint[] shaded = [.. _colors];
        shade(shaded);
        _colors.Clear();
        _colors.AddRange(shaded);
        _shade = null;
    }
}
