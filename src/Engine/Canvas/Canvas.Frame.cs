namespace Quellor.Engine;

/// <summary>All canvases together: their order, and their place in the frame.</summary>
public sealed partial class Canvas
{
    private static readonly List<Canvas> All = [];
    private static readonly List<Canvas> Moving = [];
    private static readonly CanvasComposer Composer = new();
    private static bool _sorted;
    private static int _atlasRestarts;

    /// <summary>Just before canvases are put together and drawn: the last moment for changes that this picture is to show.</summary>
    public static event Action? WillRender;

    /// <summary>All canvases that are switched on, from bottom to top. Not each has a picture of its own, see <see cref="IsLayer"/>.</summary>
    internal static List<Canvas> Layered
    {
        get
        {
            if (_sorted) return All;
            _sorted = true;
            All.Sort(static (a, b) => (a.Order ?? 0) != (b.Order ?? 0) ? (a.Order ?? 0).CompareTo(b.Order ?? 0) : a.Id.CompareTo(b.Id));
            return All;
        }
    }

    /// <summary>Puts every canvas that has changed together. Happens by itself before each picture.</summary>
    public static void UpdateAll()
    {
        PictureStore.Refresh();
        foreach (var canvas in Layered)
        {
            if (!canvas.IsLayer) continue;
            // Its camera may draw into another texture now.
            if (canvas._batch.Size != canvas.Size) canvas.Rect.NoteShape();
            canvas.Compose();
        }
    }

    private static void Add(Canvas canvas) => All.Add(canvas);

    private static void Remove(Canvas canvas) => All.Remove(canvas);

    private static void Resort() => _sorted = false;

    /// <summary>Something on it is on its way. When it stands still, its letters are put on whole pixels.</summary>
    private static void NoteMoving(Canvas canvas) => Moving.Add(canvas);

    private static void Prepare()
    {
        foreach (var canvas in Moving) canvas._stale = true;
        Moving.Clear();
        if (_atlasRestarts != CanvasAtlas.Restarts)
        {
            // What was painted from an earlier atlas is still right, but keeps that in memory.
            _atlasRestarts = CanvasAtlas.Restarts;
            foreach (var canvas in All) canvas._stale = true;
        }

        Event.Raise(WillRender, nameof(WillRender));
        UpdateAll();
    }

    private static void ResizeAll()
    {
        foreach (var canvas in All) canvas.Rect.NoteShape();
    }

    [LoadHook(LoadPhase.CodeLoaded, -80)]
    internal static void HookLoop()
    {
        Loop.On(FramePhase.BeforeDraw, "Canvases", Prepare);
        Screen.Resized += ResizeAll;
    }

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics()
    {
        All.Clear();
        Moving.Clear();
        WillRender = null;
    }
}
