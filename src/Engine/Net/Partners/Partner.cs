namespace Quellor.Engine;

/// <summary>
/// Plays a co-op partner in this process: a second copy of the game with statics of its own, headless and stepped by hand.
/// This copy is the host.
/// <code>
/// using var partner = Partner.Join();                        // a session runs here; the partner is in it
/// door.Open();
/// Partner.Play(seconds: 1f);                                 // both copies, frame by frame
/// Assert.True(partner.Get(() => Scenes.FindFirst&lt;Door&gt;()!.IsOpen));
/// </code>
/// Code given to <see cref="Do"/> and <see cref="Get{T}"/> runs in the partner's copy. It may use and change local variables that
/// hold numbers, texts or vectors; objects of the game belong to one copy and stay there.
/// </summary>
public sealed class Partner : IDisposable
{
    private const float FrameTime = 1f / 60f;

    private static readonly Stack<GameCopy> Idle = new();
    private static readonly List<Partner> Playing = [];
    private static int _copies;

    /// <summary>Set in a partner's copy only.</summary>
    private static List<string>? _lines;

    private readonly GameCopy _copy;
    private readonly Action<float> _step;

    /// <summary>A partner whose game has started, without a scene and without a session.</summary>
    public Partner()
    {
        // The first use of a copy compiles everything anew, so copies are kept for the next partner.
        _copy = Idle.Count > 0 ? Idle.Pop() : new GameCopy($"Partner {++_copies}");
        var code = LoadHooks.Assemblies.Select(assembly => assembly.Location).ToArray();
        var lines = Lines;
        Do(() => Begin(code, lines));
        _step = Get(() => (Action<float>)(delta => Loop.Step(delta)));
        Playing.Add(this);
    }

    /// <summary>What the partner's copy has logged: "Error: [Tag] ...".</summary>
    public List<string> Lines { get; } = [];

    /// <summary>
    /// A partner in the session that this copy hosts, in the same scene and with all its objects. Without a session, one begins.
    /// </summary>
    /// <param name="prepare">Runs in the partner's copy first, to define there what the test has defined here.</param>
    /// <param name="delay">Seconds that a packet takes, either way.</param>
    /// <param name="jitter">Up to this many seconds more.</param>
    /// <param name="loss">The share of packets that get lost.</param>
    public static Partner Join(Action? prepare = null, float delay = 0f, float jitter = 0f, float loss = 0f)
    {
        var host = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        if (!host.IsListening && !host.StartHost()) throw new InvalidOperationException("No session can be started here.");
        var partner = new Partner();
        if (prepare is not null) partner.Do(prepare);
        partner.Link();
        partner.Do(() => NetworkManager.Current!.StartClient());
        partner.Spoil(delay, jitter, loss);
        for (var left = 600; left > 0 && !partner.IsSynchronised; left--) Step(FrameTime);
        if (partner.IsSynchronised) return partner;
        var reason = partner.Get(() => NetworkManager.Current!.DisconnectReason);
        throw new InvalidOperationException($"The partner didn't get in ({reason}).\n{string.Join('\n', partner.Lines)}");
    }

    /// <summary>The partner is in the host's scene and knows every object in it.</summary>
    public bool IsSynchronised => Get(() => NetworkManager.Current is { IsSynchronised: true });

    /// <summary>Steps this copy of the game and every partner in turn.</summary>
    public static void Play(float seconds, float frameTime = FrameTime)
    {
        for (var left = (int)MathF.Round(seconds / frameTime); left > 0; left--) Step(frameTime);
    }

    /// <summary>One frame of everyone.</summary>
    public static void Step(float frameTime)
    {
        Loop.Step(frameTime);
        foreach (var partner in Playing.ToArray()) partner.StepAlone(frameTime);
    }

    /// <summary>One frame of this partner only, as on a machine that is faster than the host's.</summary>
    public void StepAlone(float frameTime) => _copy.Run(_step, frameTime);

    public void Do(Action code) => _copy.Run(code);

    public T Get<T>(Func<T> code) => (T)_copy.Run(code)!;

    /// <summary>Lays a line to the host: a client session that starts in the partner's copy from now on ends up here.</summary>
    public void Link()
    {
        if (NetworkManager.Current?.Transport is not LocalTransport host) throw new InvalidOperationException($"The host here must use a {nameof(LocalTransport)}.");
        Func<Action<int, byte[], int>, Action<int, byte[], int>?> door = host.Accept;
        Do(() => ((LocalTransport)(NetworkManager.Current ?? new NetworkManager(new LocalTransport())).Transport).Door = door);
    }

    /// <summary>Makes the line between the partner and the host this bad, both ways.</summary>
    public void Spoil(float delay = 0f, float jitter = 0f, float loss = 0f, bool cut = false)
    {
        Set(delay, jitter, loss, cut);
        Do(() => Set(delay, jitter, loss, cut));
    }

    /// <summary>The partner alone hears nothing any more, or hears again: others still get in to the host.</summary>
    public void Cut(bool cut = true) => Do(() => ((LocalTransport)NetworkManager.Current!.Transport).Cut = cut);

    public void Dispose()
    {
        if (!Playing.Remove(this)) return;
        Do(() => LoadHooks.Run(LoadPhase.StaticReset));
        Idle.Push(_copy);
    }

    /// <summary>Ends whoever still plays. A partner that a test forgets would be stepped in all that follow, and his copy of the game be used only once.</summary>
    public static void EndAll()
    {
        foreach (var partner in Playing.ToArray()) partner.Dispose();
    }

    private static void Set(float delay, float jitter, float loss, bool cut)
    {
        var line = (LocalTransport)NetworkManager.Current!.Transport;
        (line.Delay, line.Jitter, line.Loss, line.Cut) = (delay, jitter, loss, cut);
    }

    /// <summary>Runs in the copy: starts it with the same code as here.</summary>
    private static void Begin(string[] code, List<string> lines)
    {
        var here = System.Runtime.Loader.AssemblyLoadContext.GetLoadContext(typeof(Partner).Assembly)!;
        foreach (var path in code) LoadHooks.AddAssembly(here.LoadFromAssemblyPath(path));
        Log.ToConsole = false;
        if (_lines is null) Log.Written += (level, line) => _lines!.Add($"{level}: {line}");
        _lines = lines;
        Loop.Begin();
    }
}
