using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Keeps textures on the GPU, uploads what has changed and drops what was destroyed.</summary>
internal sealed unsafe class TextureStore(GL gl) : IDisposable
{
    private readonly Dictionary<int, Entry> _entries = [];
    private readonly List<int> _gone = [];
    private readonly float _slantedSamples = MostSlantedSamples(gl);

    private sealed class Entry
    {
        public required WeakReference<Texture> Owner;
        public uint Name;
        public int Version;
        public uint Framebuffer;

        /// <summary>Most samples of a pixel on a surface that one looks along.</summary>
        public float SlantedSamples = 1f;
    }

    public void Bind(Texture texture, int unit)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, NameOf(texture));
    }

    public uint NameOf(Texture texture)
    {
        if (texture.Destroyed) texture = Texture.White;
        if (!_entries.TryGetValue(texture.Id, out var entry))
            _entries[texture.Id] = entry = new Entry { Owner = new WeakReference<Texture>(texture), Name = gl.GenTexture() };
        if (entry.Version != texture.Version)
        {
            if (entry.Version >= texture.WholeVersion) UploadParts(texture, entry.Name);
            else Upload(texture, entry.Name);
            entry.Version = texture.Version;
            texture.ChangedParts.Clear();
        }

        // The player may choose another quality at any time.
        var samples = RenderQuality.Fast ? 1f : _slantedSamples;
        if (entry.SlantedSamples != samples) Sharpen(texture, entry, samples);
        return entry.Name;
    }

    /// <summary>A framebuffer that draws into a target.</summary>
    public uint FramebufferOf(RenderTarget target)
    {
        var name = NameOf(target);
        var entry = _entries[target.Id];
        if (entry.Framebuffer != 0) return entry.Framebuffer;
        entry.Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, entry.Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, name, 0);
        return entry.Framebuffer;
    }

    /// <summary>Frees what nobody holds any more. Call now and then.</summary>
    public void Sweep()
    {
        foreach (var (id, entry) in _entries)
            if (!entry.Owner.TryGetTarget(out var owner) || owner.Destroyed) _gone.Add(id);
        foreach (var id in _gone)
        {
            Free(_entries[id]);
            _entries.Remove(id);
        }

        _gone.Clear();
    }

    public void Dispose()
    {
        foreach (var entry in _entries.Values) Free(entry);
        _entries.Clear();
    }

    private void Free(Entry entry)
    {
        gl.DeleteTexture(entry.Name);
        if (entry.Framebuffer != 0) gl.DeleteFramebuffer(entry.Framebuffer);
    }

    private void UploadParts(Texture texture, uint name)
    {
        gl.BindTexture(TextureTarget.Texture2D, name);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, texture.Width);
        fixed (uint* pixels = texture.Pixels)
            foreach (var (x, y, width, height) in texture.ChangedParts)
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels + y * texture.Width + x);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        if (texture.Mipmaps) gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void Upload(Texture texture, uint name)
    {
        gl.BindTexture(TextureTarget.Texture2D, name);
        fixed (uint* pixels = texture.Pixels)
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        var mipmaps = texture.Mipmaps && texture.Pixels is not null;
        if (mipmaps) gl.GenerateMipmap(TextureTarget.Texture2D);
        var smooth = texture.Filter == TextureFilter.Smooth;
        var shrink = mipmaps ? (smooth ? TextureMinFilter.LinearMipmapLinear : TextureMinFilter.NearestMipmapNearest) : smooth ? TextureMinFilter.Linear : TextureMinFilter.Nearest;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)shrink);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)(smooth ? TextureMagFilter.Linear : TextureMagFilter.Nearest));
        var wrap = (int)(texture.Wrap == TextureWrap.Clamp ? TextureWrapMode.ClampToEdge : TextureWrapMode.Repeat);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
    }

    private void Sharpen(Texture texture, Entry entry, float samples)
    {
        entry.SlantedSamples = samples;
        if (!texture.Mipmaps || texture.Pixels is null || texture.Filter != TextureFilter.Smooth) return;
        gl.BindTexture(TextureTarget.Texture2D, entry.Name);
        gl.TexParameter(TextureTarget.Texture2D, (TextureParameterName)GLEnum.TextureMaxAnisotropy, samples);
    }

    /// <summary>More samples keep the ground sharp where one looks along it. Nearly every driver can, though OpenGL 3.3 doesn't ask for it.</summary>
    private static float MostSlantedSamples(GL gl)
    {
        const float enough = 8f;
        // Software drivers look once for each time that a texture repeats within a pixel. At the edge of a triangle that can be for minutes.
        if (Device.DrawsInSoftware) return 1f;
        var most = gl.GetFloat(GLEnum.MaxTextureMaxAnisotropy);
        return gl.GetError() == GLEnum.NoError ? Math.Min(most, enough) : 1f;
    }
}
