using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Draws what a <see cref="DrawList"/> holds: solid groups from near to far, then see-through things from far to near.</summary>
internal sealed unsafe class WorldPass : IDisposable
{
    private const int MostNumbers = 16;

    /// <summary>
    /// Without a graphics processor, this thread prepares triangles and others paint them, but only once they are told to. After so many
    /// they begin, while this one goes on.
    /// </summary>
    private const int TrianglesAhead = 5_000;

    private readonly Gpu _gpu;
    private readonly GL _gl;
    private readonly NumberTexture _bones;
    private readonly bool _paintsBeside = Device.DrawsInSoftware;
    private readonly bool _startsAnywhere;
    private readonly QuadCorners _quads;
    private readonly TriangleSieve _sieve = new();
    private readonly uint _kept, _instances, _particles, _particleArray, _ribbons, _ribbonArray;
    private Instance[] _packed = new Instance[1024];
    private ParticleInstance[] _corners = new ParticleInstance[1024];
    private (int Moment, int Bones) _posed;
    private int _ahead;
    private bool _isSifting;

    public WorldPass(Gpu gpu)
    {
        _gpu = gpu;
        _gl = gpu.Gl;
        _startsAnywhere = _gl.IsExtensionPresent("GL_ARB_base_instance");
        _bones = new NumberTexture(_gl, SizedInternalFormat.Rgba32f);
        _kept = _gl.GenBuffer();
        _instances = _gl.GenBuffer();
        _quads = new QuadCorners(_gl);
        _particles = _gl.GenBuffer();
        _ribbons = _gl.GenBuffer();
        _particleArray = _gl.GenVertexArray();
        _ribbonArray = _gl.GenVertexArray();
        PrepareParticles();
        PrepareRibbons();
    }

    /// <summary>
    /// Where triangles are dear, begins to leave out those of a list's solid things that would paint nothing. The list stays as it is until it is drawn next.
    /// </summary>
    /// <param name="view">From the world to the picture.</param>
    /// <param name="size">Of the picture, in pixels.</param>
    /// <param name="walls">What hides things from it, if known.</param>
    public void Sift(DrawList list, in Matrix4x4 view, Vector2 size, WallMap? walls)
    {
        _isSifting = RenderQuality.Fast && _paintsBeside && _startsAnywhere;
        if (_isSifting) _sieve.Begin(list, view, size, walls);
    }

    public void DrawShadows(DrawList list)
    {
        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(true);
        _gl.Disable(EnableCap.Blend);
        _gl.Disable(EnableCap.CullFace);
        // At fast quality, shaders know how deep a surface lies in each texel, and need no room for its slope.
        if (!RenderQuality.Fast) _gl.Enable(EnableCap.PolygonOffsetFill);
        _gl.PolygonOffset(1.5f, 2f);
        DrawSolid(list, null);
        _gl.Disable(EnableCap.PolygonOffsetFill);
    }

    /// <param name="light">What lights them; null for shadows.</param>
    public void DrawSolid(DrawList list, Lighting? light)
    {
        if (_isSifting)
        {
            _isSifting = false;
            _sieve.Finish();
            _gpu.Fill(_kept, _sieve.Corners);
        }

        var total = 0;
        foreach (var group in list.Groups)
        {
            group.First = total;
            total += group.Count;
        }

        if (total == 0) return;
        if (_packed.Length < total) _packed = new Instance[total * 2];
        foreach (var group in list.Groups) group.Pack(_packed.AsSpan(group.First, group.Count));
        _gpu.Fill<Instance>(_instances, _packed.AsSpan(0, total));
        BindBones(list);
        foreach (var group in list.Groups)
            if (!group.IsGone) Draw(group, group.First, group.Count, light);
    }

    public void DrawSeeThrough(DrawList list, Lighting light)
    {
        var things = list.SeeThrough;
        if (things.IsEmpty) return;
        PackInOrder(list);
        if (list.Particles.Length > 0) FillParticles(list.Particles);
        if (list.Ribbons.Length > 0) _gpu.Fill(_ribbons, list.Ribbons);
        BindBones(list);
        _gl.Enable(EnableCap.Blend);
        _gl.DepthMask(false);
        var meshes = 0;
        for (var i = 0; i < things.Length; i++)
        {
            ref readonly var thing = ref things[i];
            SetBlend(thing.Look);
            switch (thing.Kind)
            {
                case SeeThroughKind.Particles: DrawParticles(thing, (int)list.Particles[thing.First].Across.W, light); break;
                case SeeThroughKind.Ribbon: DrawRibbon(thing); break;
                default:
                    var first = meshes++;
                    while (i + 1 < things.Length && ReferenceEquals(things[i + 1].Group, thing.Group))
                    {
                        i++;
                        meshes++;
                    }

                    Draw(thing.Group!, first, meshes - first, light);
                    break;
            }
        }

        _gl.Enable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.PolygonOffsetFill);
        _gl.DepthMask(true);
        _gl.Disable(EnableCap.Blend);
    }

    public void Dispose()
    {
        _bones.Dispose();
        _gl.DeleteBuffer(_kept);
        _gl.DeleteBuffer(_instances);
        _quads.Dispose();
        _gl.DeleteBuffer(_particles);
        _gl.DeleteBuffer(_ribbons);
        _gl.DeleteVertexArray(_particleArray);
        _gl.DeleteVertexArray(_ribbonArray);
    }

    /// <summary>See-through meshes stand in the buffer as they are drawn, so that equal neighbours go in one draw.</summary>
    private void PackInOrder(DrawList list)
    {
        if (list.Instances.Length == 0) return;
        if (_packed.Length < list.Instances.Length) _packed = new Instance[list.Instances.Length * 2];
        var count = 0;
        foreach (ref readonly var thing in list.SeeThrough)
            if (thing.Kind == SeeThroughKind.Mesh) _packed[count++] = list.Instances[thing.First];
        _gpu.Fill<Instance>(_instances, _packed.AsSpan(0, count));
    }

    private void BindBones(DrawList list)
    {
        if (list.Bones.Length > 0 && _posed != (list.Moment, list.Bones.Length))
        {
            _posed = (list.Moment, list.Bones.Length);
            _bones.Fill(list.Bones);
        }

        _bones.Bind(Units.Bones);
    }

    private void Draw(DrawGroup group, int first, int count, Lighting? light)
    {
        var look = group.Look;
        var shader = _gpu.Shaders.World(look, group.Skinned, group.Gloss, shadow: light is null, lamps: RenderQuality.Fast ? group.Lamps.Source : LampSource.Grid);
        shader.Use();
        if (light is not null)
        {
            shader.Set("layer", group.Layer);
            shader.Set("sunsOnLayer", light.SunsOn(group.Layer));
            shader.Set("relief", group.Texture.Relief);
            shader.Set("grain", RenderQuality.Grain);
            shader.Set("loose", group.Texture.Loose ? 1f : 0f);
            if (RenderQuality.Fast && group.Lamps.Source == LampSource.Few)
            {
                Span<Vector4> lamps = stackalloc Vector4[NearLamps.Most * 3];
                light.Lamps.Write(group.Lamps, lamps);
                shader.Set("nearLamps", lamps);
            }

            if (look.SeeThrough) shader.Set("softness", RenderQuality.SoftParticles ? look.Softness : 0f);
            Cull(look);
        }

        if (look.ShownEffect is { } effect) SetNumbers(shader, look, effect);
        if (look.Outline > 0f) shader.Set("outline", look.Outline);
        var mesh = _gpu.Meshes.Get(group.Mesh);
        _gl.BindVertexArray(mesh.VertexArray);
        PointAt(_instances, Instance.Rows, sizeof(Instance), first, ref mesh.KnowsInstances);
        _gpu.Textures.Bind(group.Texture, Units.Surface);
        var corners = group.Kept.Count > 0 ? _kept : mesh.Indices;
        if (mesh.BoundIndices != corners) _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, corners);
        mesh.BoundIndices = corners;
        if (group.Kept.Count > 0) DrawKept(group, first);
        else if (group.Runs.Count == 0) Draw(group.Part < 0 ? new SubMesh(0, group.Mesh.Indices.Length) : group.Mesh.Parts[group.Part], first, count);
        else foreach (var run in group.Runs) Draw(run, first, count);
    }

    private void DrawKept(DrawGroup group, int first)
    {
        foreach (var kept in group.Kept)
        {
            if (kept.Count > 0) Draw(kept with { Start = group.KeptBy!.First + kept.Start }, first, 1);
            first++;
        }
    }

    private void Draw(SubMesh part, int first, int count)
    {
        var corners = (void*)(part.Start * sizeof(int));
        if (_startsAnywhere) _gl.DrawElementsInstancedBaseInstance(PrimitiveType.Triangles, (uint)part.Count, DrawElementsType.UnsignedInt, corners, (uint)count, (uint)first);
        else _gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)part.Count, DrawElementsType.UnsignedInt, corners, (uint)count);
        _gpu.DrawCalls++;
        _gpu.Triangles += part.Count / 3 * count;
        _ahead += part.Count / 3 * count;
        if (!_paintsBeside || _ahead < TrianglesAhead) return;
        _ahead = 0;
        _gl.Flush();
    }

    private void SetNumbers(ShaderProgram shader, Material look, SurfaceEffect effect)
    {
        if (look.Detail.Exists()) _gpu.Textures.Bind(look.Detail, Units.Detail);
        if (effect.Values.Length == 0) return;
        Span<Vector4> numbers = stackalloc Vector4[Math.Min(effect.Values.Length, MostNumbers)];
        for (var i = 0; i < numbers.Length; i++) numbers[i] = effect.Resolve(i, look.Values[i]);
        shader.Set("numbers", numbers);
    }

    private void Cull(Material look)
    {
        if (look.TwoSided)
        {
            _gl.Disable(EnableCap.CullFace);
            return;
        }

        _gl.Enable(EnableCap.CullFace);
        // Of an outline only the far side shows, beyond the edge of the thing itself.
        _gl.CullFace(look.Outline > 0f ? TriangleFace.Front : TriangleFace.Back);
    }

    private void SetBlend(Material look)
    {
        if (look.DepthTest) _gl.Enable(EnableCap.DepthTest);
        else _gl.Disable(EnableCap.DepthTest);
        if (look.Blend == Blend.Multiply)
        {
            // Marks lie on surfaces: they are drawn as if a little nearer.
            _gl.Enable(EnableCap.PolygonOffsetFill);
            _gl.PolygonOffset(-2f, -4f);
            _gl.BlendFuncSeparate(BlendingFactor.DstColor, BlendingFactor.SrcColor, BlendingFactor.Zero, BlendingFactor.One);
            return;
        }

        _gl.Disable(EnableCap.PolygonOffsetFill);
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    /// <param name="sheet">Pictures a side of its texture.</param>
    private void DrawParticles(in SeeThrough thing, int sheet, Lighting light)
    {
        var look = thing.Look;
        var picture = look.Texture.Live() ?? Texture.White;
        var shader = _gpu.Shaders.Particles(look.Shading, look.Blend);
        shader.Use();
        shader.Set("softness", RenderQuality.SoftParticles ? look.Softness : 0f);
        shader.Set("filled", picture.FilledParts(sheet));
        if (look.Shading == Shading.Smoke)
        {
            shader.Set("smoke", new Vector4(look.Smoke.Wrap, look.Smoke.Sun, look.Smoke.Ambient, look.Smoke.Glow));
            shader.Set("layer", thing.Layer);
            shader.Set("sunsOnLayer", light.SunsOn(thing.Layer));
        }

        _gl.Disable(EnableCap.CullFace);
        _gl.BindVertexArray(_particleArray);
        _gpu.Textures.Bind(picture, Units.Surface);
        const int quad = QuadCorners.PerQuad;
        _gl.DrawElements(PrimitiveType.Triangles, (uint)(thing.Count * quad), DrawElementsType.UnsignedInt, (void*)(thing.First * quad * sizeof(uint)));
        _gpu.DrawCalls++;
    }

    /// <summary>
    /// Each stands there four times, once for each corner. Drawn as instances of one quad, every single one would cost drivers without a graphics
    /// processor nearly as much as a draw.
    /// </summary>
    private void FillParticles(ReadOnlySpan<ParticleInstance> particles)
    {
        if (_corners.Length < particles.Length * 4) _corners = new ParticleInstance[particles.Length * 8];
        for (var i = 0; i < particles.Length; i++) _corners.AsSpan(i * 4, 4).Fill(particles[i]);
        _gpu.Fill<ParticleInstance>(_particles, _corners.AsSpan(0, particles.Length * 4));
        _quads.Count(particles.Length);
    }

    private void DrawRibbon(in SeeThrough thing)
    {
        var shader = _gpu.Shaders.Ribbon(thing.Look.Blend);
        shader.Use();
        shader.Set("softness", RenderQuality.SoftParticles ? thing.Look.Softness : 0f);
        _gl.Disable(EnableCap.CullFace);
        _gl.BindVertexArray(_ribbonArray);
        _gpu.Textures.Bind(thing.Look.Texture.Live() ?? Texture.White, Units.Surface);
        _gl.DrawArrays(PrimitiveType.Triangles, thing.First, (uint)thing.Count);
        _gpu.DrawCalls++;
    }

    /// <summary>
    /// OpenGL 3.3 knows no first instance: where the driver doesn't either, the attributes are pointed at it for each draw. Elsewhere once is enough,
    /// which spares drivers from looking at the whole array of vertices anew.
    /// </summary>
    private void PointAt(uint buffer, int rows, int stride, int first, ref bool known)
    {
        if (known) return;
        known = _startsAnywhere;
        if (_startsAnywhere) first = 0;
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        for (uint row = 0; row < rows; row++)
            _gl.VertexAttribPointer(8 + row, 4, VertexAttribPointerType.Float, false, (uint)stride, (void*)(first * stride + row * 16));
    }

    private void PrepareParticles()
    {
        _gl.BindVertexArray(_particleArray);
        _quads.Bind();
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _particles);
        for (uint row = 0; row < ParticleInstance.Rows; row++)
        {
            _gl.VertexAttribPointer(row, 4, VertexAttribPointerType.Float, false, (uint)sizeof(ParticleInstance), (void*)(row * sizeof(Vector4)));
            _gl.EnableVertexAttribArray(row);
        }
    }

    private void PrepareRibbons()
    {
        _gl.BindVertexArray(_ribbonArray);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _ribbons);
        var stride = (uint)sizeof(RibbonVertex);
        _gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, stride, (void*)0);
        _gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, stride, (void*)12);
        _gl.VertexAttribPointer(2, 4, VertexAttribPointerType.Float, false, stride, (void*)20);
        for (uint i = 0; i < 3; i++) _gl.EnableVertexAttribArray(i);
    }
}
