namespace Quellor.Engine;

/// <summary>
/// Draws every way of shading once, unseen, while a game loads. Drivers make a program ready when it first draws, which would
/// stall the game in the middle of its first explosion.
/// </summary>
public static class WarmUp
{
    private const float CatchUpMilliseconds = 1f;

    private static readonly List<Material> Waiting = [];
    private static readonly Queue<Action> Errands = [];
    private static readonly Queue<Mesh> Later = [];
    private static readonly Texture Spot = new(4, 4, new uint[16], "Spot") { Wrap = TextureWrap.Clamp };
    private static int _done, _errandsDone;

    /// <summary>All meshes of the scene itself have their simpler versions.</summary>
    private static bool _meshesDone;

    /// <summary>What the making of the scene has left behind is collected.</summary>
    private static bool _tidied;

    private static Scene? _scene;

    /// <summary>Ways of shading that would still have to be made when they are first seen.</summary>
    internal static int Undrawn => Waiting.Count - _done;

    /// <summary>Adds a material that scenes don't show from the start, such as an effect's. One of each name is enough.</summary>
    /// <returns>The material.</returns>
    public static Material Add(Material material)
    {
        if (!Waiting.Exists(one => one.Name == material.Name)) Waiting.Add(material);
        return material;
    }

    /// <summary>Adds anything else that would stall a game later, such as taking pictures for its menus. Headless nobody waits for it.</summary>
    public static void Add(Action errand)
    {
        if (GlRenderer.Current is not null) Errands.Enqueue(errand);
    }

    /// <summary>Has a picture on the graphics processor before anybody sees it: large ones take longer than a frame.</summary>
    public static void Add(Texture picture) => Add(() => GlRenderer.Current?.Prepare(picture));

    /// <summary>Begins the simpler versions of a mesh that comes later, when all else is done: nobody waits for them, and they are ready before it is seen.</summary>
    public static void Add(Mesh mesh)
    {
        if (GlRenderer.Current is not null) Later.Enqueue(mesh);
    }

    /// <summary>Works for about this long. Call it each frame until it returns 1; headless it does at once.</summary>
    /// <returns>Share of the work that is done.</returns>
    public static float Step(float milliseconds)
    {
        if (GlRenderer.Current is not { } renderer) return 1f;
        if (!ReferenceEquals(_scene, Scenes.Active))
        {
            AddLooks();
            renderer.PrepareMeshes();
            (_meshesDone, _tidied) = (false, false);
        }

        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        DrawSamples(renderer, start, milliseconds);
        while (System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds && Errands.TryDequeue(out var errand))
        {
            _errandsDone++;
            errand();
        }

        var meshes = _meshesDone ? 0 : CoarseMesh.Waiting();
        _meshesDone = meshes == 0;
        var left = Undrawn + Errands.Count + meshes;
        if (left > 0) return (_done + _errandsDone) / (float)(_done + _errandsDone + left);
        if (!_tidied) Tidying.Everything();
        _tidied = true;
        while (Later.TryDequeue(out var mesh)) CoarseMesh.Prepare(mesh, casts: true);
        return 1f;
    }

    private static void DrawSamples(GlRenderer renderer, long start, float milliseconds)
    {
        if (_done == 0) renderer.DrawFinishSamples();
        while (_done < Waiting.Count)
        {
            // At least one: without a graphics processor, the last picture alone may take all the time.
            renderer.DrawSample(Waiting[_done++]);
            if (System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds >= milliseconds) return;
        }
    }

    /// <summary>After a change of quality in the middle of a game, its programs are made in the next few pictures instead of all at the next explosion.</summary>
    private static void CatchUp()
    {
        if (Undrawn == 0 || !_tidied || !ReferenceEquals(_scene, Scenes.Active) || GlRenderer.Current is not { } renderer) return;
        renderer.Complete();
        DrawSamples(renderer, System.Diagnostics.Stopwatch.GetTimestamp(), CatchUpMilliseconds);
    }

    /// <summary>What bodies and effects are made of, which come later, and whatever else the scene holds, though nobody may see it yet.</summary>
    private static void AddLooks()
    {
        _scene = Scenes.Active;
        Add(LearnComponents);
        Add(static () => GlRenderer.Current?.DrawSkySample());
        foreach (var look in CommonLooks()) AddKind(look);
        var pictures = new HashSet<Texture>();
        foreach (var renderer in Renderer.All)
        {
            foreach (var look in renderer.Materials)
            {
                if (!look.Exists()) continue;
                AddKind(look);
                if (look.Texture.Live() is { } picture && pictures.Add(picture)) Add(picture);
                if (look.Detail.Live() is { } detail && pictures.Add(detail)) Add(detail);
            }
        }
    }

    /// <summary>What kinds of components do, and share with their twins, is found out once: for the first enemy of a match that would be a dozen of them in one frame.</summary>
    private static void LearnComponents()
    {
        foreach (var type in LoadHooks.Assemblies.SelectMany(static assembly => assembly.GetTypes()))
        {
            if (!type.IsSubclassOf(typeof(Component)) || type.IsAbstract || type.ContainsGenericParameters) continue;
            ComponentSteps.Of(type);
            if (type.IsSubclassOf(typeof(NetworkComponent))) NetworkType.Of(type);
        }
    }

    private static void AddKind(Material look)
    {
        if (Waiting.Exists(one => IsDrawnLike(one, look))) return;
        // A copy, as the scene's own textures should go with it.
        var sample = look.Copy("Sample");
        sample.Texture = Clamps(look) ? Spot : null;
        Waiting.Add(sample);
    }

    /// <summary>One program does for both. Without a graphics processor, each way of repeating textures has one of its own.</summary>
    private static bool IsDrawnLike(Material one, Material other) =>
        one.Shading == other.Shading && one.Blend == other.Blend && ReferenceEquals(one.Effect, other.Effect) && one.Outline > 0f == other.Outline > 0f
        && one.DepthTest == other.DepthTest && Clamps(one) == Clamps(other);

    private static bool Clamps(Material look) => look.Texture.Live() is { Wrap: TextureWrap.Clamp };

    private static IEnumerable<Material> CommonLooks()
    {
        foreach (var blend in Enum.GetValues<Blend>())
        {
            yield return new Material("Sample") { Shading = Shading.Unlit, Blend = blend };
            if (blend is Blend.Opaque or Blend.Cutout or Blend.Alpha) yield return new Material("Sample") { Blend = blend };
            if (blend is Blend.Alpha or Blend.Additive or Blend.Multiply) yield return new Material("Sample") { Shading = Shading.Unlit, Blend = blend, Texture = Spot };
        }

        yield return new Material("Sample") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = Spot };
        yield return new Material("Sample") { Shading = Shading.Unlit, Outline = 1f };
    }

    /// <summary>Another quality level has other programs.</summary>
    internal static void Restart() => _done = 0;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void HookLoop() => Loop.On(FramePhase.BeforeDraw, "Warm up", CatchUp);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Waiting.Clear();
        Errands.Clear();
        Later.Clear();
        _done = _errandsDone = 0;
        _scene = null;
    }
}
