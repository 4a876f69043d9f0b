using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>The colour that each light becomes, kept until the grading changes.</summary>
internal sealed class GradeTable(Gpu gpu) : IDisposable
{
    private Surface? _table;
    private (PostSettings Settings, InternalFormat Format) _made;

    public uint Texture => _table?.Color ?? 0;

    public void Update(in PostSettings settings)
    {
        // Without a graphics processor, a look into eight bits a colour takes a fraction of the time.
        var format = RenderQuality.Fast && Device.DrawsInSoftware ? Surface.Finished : InternalFormat.Rgba16f;
        if (_table is not null && _made == (settings, format)) return;
        if (_table is null || _made.Format != format)
        {
            _table?.Dispose();
            _table = new Surface(gpu.Gl, 1024, 32, format, depth: false);
        }

        _made = (settings, format);
        _table.Bind();
        var shader = gpu.Shaders.Full("grade.frag");
        shader.Use();
        shader.Set("grade", new Vector4(MathF.Pow(2f, settings.Exposure), 1f + settings.Contrast / 100f, 1f + settings.Saturation / 100f, settings.SplitBalance / 100f));
        shader.Set("balance", new Vector4(settings.Balance, 0f));
        shader.Set("lift", new Vector4((settings.Lift.AsVector3() - Vector3.One) * 0.2f + new Vector3(settings.Lift.W), 0f));
        shader.Set("gamma", new Vector4(Vector3.One / Vector3.Max(settings.Gamma.AsVector3() + new Vector3(settings.Gamma.W), new Vector3(0.1f)), 0f));
        shader.Set("gain", new Vector4(settings.Gain.AsVector3() + new Vector3(settings.Gain.W), 0f));
        shader.Set("dark", new Vector4(settings.DarkTint, 0f));
        shader.Set("bright", new Vector4(settings.BrightTint, 0f));
        gpu.DrawFull();
    }

    public void Dispose() => _table?.Dispose();
}
