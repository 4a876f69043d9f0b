using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>What a world shader is for; one program each.</summary>
internal readonly record struct ShaderKind(Shading Shading, Blend Blend, bool Skinned, bool Outline, bool Shadow, bool Fast, bool Highlights, bool Plain, bool Grain, LampSource Lamps, int Effect);

/// <summary>Makes each shader when it is first needed, or all at once while a game loads.</summary>
internal sealed class ShaderLibrary(GL gl) : IDisposable
{
    private readonly Dictionary<string, ShaderProgram> _named = [];
    private readonly Dictionary<(string, int), ShaderProgram> _full = [];
    private readonly Dictionary<ShaderKind, ShaderProgram> _world = [];
    private readonly Dictionary<(bool IsSmoke, Blend, bool), ShaderProgram> _particles = [];

    /// <summary>A shader over the whole picture.</summary>
    public ShaderProgram Full(string fragment) => Named(fragment, "full.vert", fragment);

    /// <summary>The same with some of its parts: bit by bit, which of the names are defined.</summary>
    public ShaderProgram Full(string fragment, int parts, params ReadOnlySpan<string> names)
    {
        if (_full.TryGetValue((fragment, parts), out var known)) return known;
        var defines = new List<string>();
        for (var i = 0; i < names.Length; i++)
            if ((parts & (1 << i)) != 0) defines.Add(names[i]);
        return _full[(fragment, parts)] = new ShaderProgram(gl, $"{fragment} {string.Join(' ', defines)}", "full.vert", fragment, null, defines.ToArray());
    }

    public ShaderProgram Named(string name, string vertex, string fragment)
    {
        if (!_named.TryGetValue(name, out var known)) _named[name] = known = new ShaderProgram(gl, name, vertex, fragment, null);
        return known;
    }

    /// <param name="lamps">That may reach what is drawn.</param>
    public ShaderProgram World(Material look, bool skinned, Gloss gloss, bool shadow, LampSource lamps)
    {
        // Only particles can be lit as smoke.
        var shading = look.Shading == Shading.Smoke ? Shading.Lit : look.Shading;
        var cutout = look.Blend == Blend.Cutout;
        var kind = shadow
            ? new ShaderKind(Shading.Lit, cutout ? Blend.Cutout : Blend.Opaque, skinned, false, true, false, false, false, false, LampSource.None, look.ShownEffect is { Move.Length: > 0 } mover ? mover.Id : 0)
            : new ShaderKind(shading, look.Blend, skinned, look.Outline > 0f, false, RenderQuality.Fast, HasHighlights(look, gloss), IsPlain(look, gloss), !skinned && !RenderQuality.Fast && RenderQuality.Grain > 0f, shading == Shading.Lit ? lamps : LampSource.None, look.ShownEffect?.Id ?? 0);
        if (_world.TryGetValue(kind, out var known)) return known;
        var defines = new List<string>();
        if (kind.Shading == Shading.Unlit) defines.Add("UNLIT");
        if (kind.Blend == Blend.Opaque) defines.Add("SOLID");
        AddBlend(defines, kind.Blend);
        if (kind.Skinned) defines.Add("SKINNED");
        if (kind.Outline) defines.Add("OUTLINE");
        if (kind.Shadow) defines.Add("SHADOW");
        if (kind.Fast) defines.Add("FAST");
        else if (Device.DrawsInSoftware) defines.Add("SLANTED");
        if (kind.Highlights) defines.Add("HIGHLIGHTS");
        if (kind.Plain) defines.Add("PLAIN");
        if (kind.Grain) defines.Add("GRAIN");
        if (kind.Lamps == LampSource.Few) defines.Add("FEW_LAMPS");
        if (kind.Lamps == LampSource.Grid) defines.Add("LAMPS");
        // The lightest level waits for corners, not for pixels.
        var byCorners = kind is { Fast: true, Plain: false } && kind.Shading == Shading.Lit && look.ShownEffect is { ByCorners: true };
        if (byCorners) defines.Add("BY_CORNERS");
        var name = $"world {string.Join(' ', defines)} {look.ShownEffect?.Name}";
        return _world[kind] = new ShaderProgram(gl, name, "world.vert", shadow ? "shadow.frag" : byCorners ? "leaves.frag" : "world.frag", kind.Effect == 0 ? null : look.ShownEffect, defines.ToArray());
    }

    public ShaderProgram Particles(Shading shading, Blend blend)
    {
        var kind = (shading == Shading.Smoke, blend, RenderQuality.Fast);
        if (_particles.TryGetValue(kind, out var known)) return known;
        var defines = new List<string>();
        if (shading == Shading.Smoke) defines.Add("SMOKE");
        if (RenderQuality.Fast) defines.Add("FAST");
        AddBlend(defines, blend);
        return _particles[kind] = new ShaderProgram(gl, "particles " + string.Join(' ', defines), "particle.vert", "particle.frag", null, defines.ToArray());
    }

    public ShaderProgram Ribbon(Blend blend)
    {
        var name = blend == Blend.Additive ? "bright ribbon" : "ribbon";
        if (_named.TryGetValue(name, out var known)) return known;
        var defines = new List<string>();
        AddBlend(defines, blend == Blend.Additive ? Blend.Additive : Blend.Alpha);
        return _named[name] = new ShaderProgram(gl, name, "ribbon.vert", "particle.frag", null, defines.ToArray());
    }

    public void Dispose()
    {
        foreach (var shader in _named.Values) shader.Dispose();
        foreach (var shader in _full.Values) shader.Dispose();
        foreach (var shader in _world.Values) shader.Dispose();
        foreach (var shader in _particles.Values) shader.Dispose();
    }

    private static bool HasHighlights(Material look, Gloss gloss) => RenderQuality.Highlights && look.Blend != Blend.Cutout && (!RenderQuality.Fast || gloss != Gloss.Dull || look.ShownEffect is not null);

    private static bool IsPlain(Material look, Gloss gloss) => RenderQuality.Fast && !RenderQuality.Highlights && gloss != Gloss.Shining && !look.SeeThrough && look.ShownEffect is not { SeesOwn: true };

    private static void AddBlend(List<string> defines, Blend blend)
    {
        if (blend == Blend.Cutout) defines.Add("CUTOUT");
        if (blend is Blend.Alpha or Blend.Additive or Blend.Multiply) defines.Add("BLENDED");
        if (blend == Blend.Additive) defines.Add("ADDITIVE");
        if (blend == Blend.Multiply) defines.Add("MULTIPLY");
    }
}
