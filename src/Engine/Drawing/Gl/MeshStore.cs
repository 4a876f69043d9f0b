using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Keeps meshes on the GPU, each with a vertex array of its own.</summary>
internal sealed unsafe class MeshStore(GL gl) : IDisposable
{
    private readonly Dictionary<int, GpuMesh> _meshes = [];
    private readonly List<int> _gone = [];
    private Vertex[] _vertices = [];

    public GpuMesh Get(Mesh mesh)
    {
        if (!_meshes.TryGetValue(mesh.Id, out var known)) _meshes[mesh.Id] = known = new GpuMesh(mesh, gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        if (known.Version != mesh.Version) Upload(mesh, known);
        return known;
    }

    public void Sweep()
    {
        foreach (var (id, mesh) in _meshes)
            if (!mesh.Owner.TryGetTarget(out var owner) || owner.Destroyed) _gone.Add(id);
        foreach (var id in _gone)
        {
            Free(_meshes[id]);
            _meshes.Remove(id);
        }

        _gone.Clear();
    }

    public void Dispose()
    {
        foreach (var mesh in _meshes.Values) Free(mesh);
        _meshes.Clear();
    }

    private void Free(GpuMesh mesh)
    {
        gl.DeleteVertexArray(mesh.VertexArray);
        gl.DeleteBuffer(mesh.Vertices);
        gl.DeleteBuffer(mesh.Indices);
    }

    private void Upload(Mesh mesh, GpuMesh gpu)
    {
        gpu.Version = mesh.Version;
        var count = mesh.Positions.Length;
        if (_vertices.Length < count) _vertices = new Vertex[count + count / 4];
        for (var i = 0; i < count; i++)
        {
            ref var vertex = ref _vertices[i];
            vertex = default;
            vertex.Position = mesh.Positions[i];
            vertex.Normal = i < mesh.Normals.Length ? Pack(mesh.Normals[i]) : 0;
            vertex.Coordinate = i < mesh.Coordinates.Length ? mesh.Coordinates[i] : default;
            vertex.Color = i < mesh.Colors.Length ? mesh.Colors[i] : uint.MaxValue;
            if (i >= mesh.Weights.Length) continue;
            var weights = mesh.Weights[i];
            vertex.Bones = (uint)(weights.Bone0 | weights.Bone1 << 8 | weights.Bone2 << 16 | weights.Bone3 << 24);
            vertex.Weights = new Color(weights.Weights.X, weights.Weights.Y, weights.Weights.Z, weights.Weights.W).ToBytes();
        }

        gl.BindVertexArray(gpu.VertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, gpu.Vertices);
        fixed (Vertex* data = _vertices)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(Vertex)), data, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, gpu.Indices);
        gpu.BoundIndices = gpu.Indices;
        fixed (int* data = mesh.Squares?.Indices ?? mesh.Indices)
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(mesh.Indices.Length * sizeof(int)), data, BufferUsageARB.StaticDraw);
        var stride = (uint)sizeof(Vertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, stride, (void*)0);
        gl.VertexAttribPointer(1, 4, (VertexAttribPointerType)GLEnum.Int2101010Rev, true, stride, (void*)12);
        gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, stride, (void*)16);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)24);
        gl.VertexAttribIPointer(4, 4, VertexAttribIType.UnsignedByte, stride, (void*)28);
        gl.VertexAttribPointer(5, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)32);
        for (uint i = 0; i < 6; i++) gl.EnableVertexAttribArray(i);
        for (uint i = 8; i < 8 + Instance.Rows; i++)
        {
            gl.EnableVertexAttribArray(i);
            gl.VertexAttribDivisor(i, 1);
        }
    }

    private static uint Pack(Vector3 normal)
    {
        static uint Part(float value) => (uint)((int)MathF.Round(Math.Clamp(value, -1f, 1f) * 511f) & 1023);
        return Part(normal.X) | Part(normal.Y) << 10 | Part(normal.Z) << 20;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Vertex
    {
        public Vector3 Position;
        public uint Normal;
        public Vector2 Coordinate;
        public uint Color;
        public uint Bones;
        public uint Weights;
    }
}

internal sealed class GpuMesh(Mesh owner, uint vertexArray, uint vertices, uint indices)
{
    public readonly WeakReference<Mesh> Owner = new(owner);
    public readonly uint VertexArray = vertexArray;
    public readonly uint Vertices = vertices;
    public readonly uint Indices = indices;
    public int Version;

    /// <summary>Where its vertex array finds the corners of triangles.</summary>
    public uint BoundIndices;

    /// <summary>Its vertex array already points at the instances.</summary>
    public bool KnowsInstances;
}
