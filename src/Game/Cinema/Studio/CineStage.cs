namespace Quellor;

/// <summary>
/// A studio of its own, far below the scene, whose picture stands cut out on a page. Whoever is on it is a body of the match, and the match's own effects
/// play there. Only the uppermost page has one that moves; what others show stands still meanwhile. Where nothing may move (<see cref="MenuCine.Live"/>),
/// a picture is taken after each change.
/// </summary>
[Order(late: 9500)]
public sealed class CineStage : Component
{
    /// <summary>Seconds of a step. All are alike, so that everything goes the same way each time.</summary>
    public const float Step = 1f / 60f;

    /// <summary>Seconds after which whoever has just come stands as he means to.</summary>
    private const float Settles = 1.2f;

    /// <summary>Seconds that a picture which moves begins later.</summary>
    private const float ComesToStand = 0.5f;

    /// <summary>Longer frames slow a scene down; nothing in it jumps.</summary>
    private const float LongestFrame = 0.05f;

    /// <summary>Steps in one frame towards a still, so that no page stalls for it.</summary>
    private const int StillSteps = 6;

    private const float Depth = -2_000f, Apart = 400f;

    private static readonly List<CineStage> Stages = [];

    private Diorama _world = null!;
    private Camera _eye = null!;
    private UiRawImage _image = null!;
    private MenuScreen? _page;
    private readonly List<Action> _sounds = [];
    private int _slot;
    private float _due;

    /// <summary>Somebody else has moved it in this frame.</summary>
    private bool _advanced;

    /// <summary>Camera, lamps and floor, which stay.</summary>
    private int _furniture;

    private (Vector3 From, Vector3 To, float Field, float Wide) _shot;

    /// <summary>Steps until a still is taken; below 0 when there is nothing new to show.</summary>
    private int _left;

    /// <summary>Everything on the stage hangs below this. Metres; y is up, and its floor lies at 0.</summary>
    public Transform Root => _world.Transform;

    /// <summary>It moves only by <see cref="Advance"/>, whatever its page does.</summary>
    public bool Held { get; set; }

    /// <summary>It goes on with each frame.</summary>
    public bool Moves => MenuCine.Live && !Held && IsSeen;

    /// <summary>The page is on top, and no other stage on it is newer.</summary>
    private bool IsSeen => IsUncovered && ReferenceEquals(Stages.FindLast(static stage => stage.Running && stage.IsUncovered), this);

    private bool IsUncovered => _page.Live() is not { OnTop: false };

    /// <param name="place">Filled by the picture.</param>
    public static CineStage Create(UiRect place) => place.Object.Add<CineStage>();

    /// <summary>Where the camera stands and looks, and how much it sees from top to bottom, in degrees.</summary>
    /// <param name="wide">Metres that have to fit in from left to right, at the point it looks at. Where the picture is too narrow, the camera sees more.</param>
    public void Watch(Vector3 from, Vector3 to, float field, float wide = 0f)
    {
        var least = 2f * MathF.Atan(0.5f * wide / (_eye.Aspect * Vector3.Distance(from, to))) * Maths.RadiansToDegrees;
        _eye.Watch(Root.TransformPoint(from), Root.TransformPoint(to), Math.Max(field, least));
        _shot = (from, to, field, wide);
    }

    /// <summary>What is built until the end of the block belongs to the stage, with its time and its chance.</summary>
    public Diorama.Visit Enter() => _world.Enter();

    /// <summary>Something is to be seen that wasn't there before. Where nothing moves, a new picture is taken.</summary>
    public void Changed() => _left = Maths.RoundToInt(Settles / Step);

    /// <summary>Goes on at once, unheard.</summary>
    public void Advance(int steps)
    {
        for (; steps > 0; steps--) _world.Advance(Step);
        _sounds.Clear();
        (_due, _advanced) = (0f, true);
        Show();
    }

    /// <summary>To be heard now, unless this moment is only passed on the way to another.</summary>
    /// <param name="play">Runs outside the stage: it takes its own chance.</param>
    public void Hear(Action play) => _sounds.Add(play);

    /// <summary>Takes away everybody and everything. What comes next goes as it always does after this seed.</summary>
    public void Clear(int seed)
    {
        for (var i = Root.Children.Count - 1; i >= _furniture; i--) Root.Children[i].Object.DestroyNow();
        _world.Rewind(seed);
        Changed();
        _due = ComesToStand;
    }

    /// <summary>Where a point of the stage shows, in units of the picture's place, from its lower left corner.</summary>
    public Vector2 PlaceOf(Vector3 point)
    {
        var seen = _eye.WorldToViewport(Root.TransformPoint(point));
        return new Vector2(seen.X, seen.Y) * _image.Rect.Size;
    }

    /// <summary>A patch of ground that fades out towards its rim.</summary>
    public void Ground(Vector3 middle, Vector2 size)
    {
        var patch = Primitives.Make("Ground", Primitives.Quad, StageLook.Ground, Root);
        patch.Transform.SetLocalPose(middle.Flat(), Look.Euler(90f, 0f));
        patch.Transform.LocalScale = new Vector3(size, 1f);
    }

    protected override void OnCreated()
    {
        _page = Object.GetInParents<MenuScreen>();
        _image = Object.GetOrAdd<UiRawImage>();
        while (Stages.Exists(stage => stage._slot == _slot)) _slot++;
        Stages.Add(this);
        _world = new SceneObject("Stage").Add<Diorama>();
        Root.Position = new Vector3(Apart * (_slot + 1), Depth, 0f);
        _world.Rewind(1);
        _eye = new SceneObject("Eye", Root).Add<Camera>(static eye => eye.Enabled = false);
        (_eye.Near, _eye.Far, _eye.Background, _eye.DrawsSky, _eye.Fog, _eye.Post) = (0.1f, 90f, Color.Clear, false, false, false);
        _eye.Ambient = StageLook.Ambient;
        _world.Eyes = _eye;
        StageLook.Light(Root);
        var floor = new SceneObject("Floor", Root);
        floor.Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f)));
        _furniture = Root.Children.Count;
        _shot = (new Vector3(0f, 1.2f, -5.6f), new Vector3(0f, 0.94f, 0f), 24f, 0f);
        Fit();
        Changed();
    }

    protected override void OnLateUpdate()
    {
        Fit();
        var advanced = _advanced;
        _advanced = false;
        if (advanced || Held || !IsUncovered) return;
        if (!Moves)
        {
            TakeStill();
            return;
        }

        _due += Math.Min(Clock.UnscaledDelta, LongestFrame);
        // The first picture shows people who stand there, not how they come to stand.
        if (!_image.Texture.Exists()) _due = ComesToStand;
        if (_due < Step) return;
        for (; _due >= Step; _due -= Step) _world.Advance(Step);
        _left = -1;
        foreach (var sound in _sounds) sound();
        _sounds.Clear();
        Show();
    }

    protected override void OnDestroyed()
    {
        Stages.Remove(this);
        _eye.Target.Live()?.Destroy();
        if (_world.Exists()) _world.Object.Destroy();
    }

    private void TakeStill()
    {
        if (_left < 0) return;
        for (var i = Math.Min(_left, StillSteps); i > 0; i--, _left--) _world.Advance(Step);
        if (_left > 0) return;
        _left = -1;
        _sounds.Clear();
        Show();
    }

    private void Show()
    {
        _eye.RenderOnce();
        _image.Texture = _eye.Target;
        _image.Color = Color.White;
    }

    /// <summary>The picture has as many pixels as its place.</summary>
    private void Fit()
    {
        var size = _image.Rect.Size * (_image.Rect.Canvas?.ScaleFactor ?? 1f) * (Device.IsMobile ? 0.75f : 1f);
        var (width, height) = (Math.Max(64, Maths.RoundToInt(size.X)), Math.Max(64, Maths.RoundToInt(size.Y)));
        if (_eye.Target.Live() is { } picture && picture.Width == width && picture.Height == height) return;
        var shows = _image.Texture.Exists();
        _eye.Target.Live()?.Destroy();
        _eye.Target = new RenderTarget(width, height, "Stage") { Samples = Device.IsMobile ? 2 : 4, Wrap = TextureWrap.Clamp, Mipmaps = false };
        // Until it is drawn, nothing shows.
        (_image.Texture, _image.Color) = (null, Color.Clear);
        if (_left < 0) _left = 0;
        Watch(_shot.From, _shot.To, _shot.Field, _shot.Wide);
        // What was seen already only gets another size.
        if (shows) Show();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Stages.Clear();
}
