using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Particles: one instanced draw for each run with the same picture, far runs first.</summary>
public sealed unsafe partial class GlRenderer
{
    private readonly List<(float Distance, IParticleSource Source)> _sources = [];
    private ParticleInstance[] _particleData = new ParticleInstance[4096];
    private uint _particleArray, _particleCorners, _particleBuffer;

    private void PrepareParticles()
    {
        _particleArray = _gl.GenVertexArray();
        _particleCorners = _gl.GenBuffer();
        _particleBuffer = _gl.GenBuffer();
        _gl.BindVertexArray(_particleArray);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _particleCorners);
        ReadOnlySpan<Vector2> corners = [new(-0.5f, -0.5f), new(-0.5f, 0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f)];
        fixed (Vector2* data = corners) _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(4 * sizeof(Vector2)), data, BufferUsageARB.StaticDraw);
        _gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Vector2), (void*)0);
        _gl.EnableVertexAttribArray(0);
        for (uint row = 0; row < ParticleInstance.Rows; row++)
        {
            _gl.EnableVertexAttribArray(8 + row);
            _gl.VertexAttribDivisor(8 + row, 1);
        }
    }

    private void DrawParticles(Camera camera, Surface surface)
    {
        var eye = camera.Transform.Position;
        _sources.Clear();
        foreach (var source in ParticleSources.All)
            if (source.Count > 0 && ((1 << source.Layer) & camera.Mask) != 0) _sources.Add((Vector3.Distance(source.Center, eye) - source.Bias, source));
        if (_sources.Count == 0) return;
        _sources.Sort((a, b) => b.Distance.CompareTo(a.Distance));

        _particles.Use();
        _particles.Set("lens", new Vector2(camera.Near, camera.Far));
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        _gl.DepthMask(false);
        _gl.Disable(EnableCap.CullFace);
        _gl.BindVertexArray(_particleArray);
        // The shader reads the depth that it is tested against; nothing writes it meanwhile.
        BindPicture(7, surface.Depth);
        foreach (var (_, source) in _sources)
        {
            if (_particleData.Length < source.Count) _particleData = new ParticleInstance[source.Count * 2];
            var count = source.Write(_particleData, eye);
            if (count == 0) continue;
            _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _particleBuffer);
            fixed (ParticleInstance* data = _particleData)
                _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(ParticleInstance)), data, BufferUsageARB.StreamDraw);
            for (uint row = 0; row < ParticleInstance.Rows; row++)
                _gl.VertexAttribPointer(8 + row, 4, VertexAttribPointerType.Float, false, (uint)sizeof(ParticleInstance), (void*)(row * 16));
            _textures.Bind(source.Picture, 0);
            _gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)count);
            DrawCalls++;
        }

        _gl.DepthMask(true);
        _gl.Disable(EnableCap.Blend);
    }
}
