namespace Quellor;

/// <summary>
/// The living set behind the menu: people at their places, lamps that flicker, and a camera that has a spot for each page and is never
/// quite still. Content builds the set; any part of it may be missing.
/// </summary>
[Order(update: -40)]
public sealed partial class MenuStage : Component
{
    /// <summary>Where the camera stands for a page, and from where on it sees things blurred, in metres.</summary>
    public sealed record Spot(string name, Transform pose, float fov = 38f, float blurStart = 9f, float blurEnd = 24f, float blurRadius = 1f);

    /// <summary>Somebody on the set.</summary>
    /// <param name="character">A model of a person.</param>
    /// <param name="weapon">Name of the gun in hand.</param>
    /// <param name="player">Wears what the player has chosen.</param>
    public sealed record Actor(string character, Transform slot, string weapon = "", bool player = false);

    public Camera? cam;
    public Spot[] spots = [];
    public Actor[] actors = [];
    public PostVolume? volume;

    /// <summary>Lamps with a bad contact, and what glows with them.</summary>
    public Light[] flicker = [];
    public Renderer[] flickerGlow = [];

    /// <summary>Seconds for the way from one spot to another.</summary>
    public float moveTime = 1.25f;

    /// <summary>How unsteady the hand is that holds the camera; 0 for a tripod.</summary>
    public float drift = 1f;

    private float[] _flickerBase = [];

    public static MenuStage? I { get; private set; }

    /// <summary>A phone that can't afford much.</summary>
    public static bool LowTier => Device.IsMobile && RenderQuality.Level <= QualityLevel.Low;

    protected override void OnCreated() => I = this;

    protected override void OnStarted()
    {
        _flickerBase = [.. flicker.Select(lamp => lamp.Intensity)];
        foreach (var actor in actors) Enter(actor);
        if (_to is null) GoTo("Hub", instant: true);
    }

    protected override void OnUpdate()
    {
        _moved = Math.Min(1f, _moved + Clock.UnscaledDelta / Math.Max(0.1f, moveTime));
        Evaluate(Clock.UnscaledTime);
        Flicker(Clock.UnscaledTime);
        TurnPlayer();
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
    }

    private void Enter(Actor actor)
    {
        if (Templates.Find(actor.character) is not { } model) return;
        var body = model.Spawn(actor.slot.Position, actor.slot.Rotation);
        body.Transform.SetParent(actor.slot);
        body.Name = $"Actor_{actor.character}";
        if (actor.player)
        {
            (_player, _playerStands) = (body, body.Transform.Rotation);
            OutfitArt.Dress(body, Worn);
            PlayerOutfits.Changed.Listen(this, () => OutfitArt.Dress(body, Worn));
        }

        body.Add<StageFigure>();
        if (EnemyLoadout.W(actor.weapon) is { } gun && body.Get<Skeleton>() is { } bones) EnemyLooks.GiveGun?.Invoke(bones, gun);
    }

    /// <summary>Burns unsteadily, and now and then nearly goes out, but not for whoever wants no flashes.</summary>
    private void Flicker(float time)
    {
        var dips = Noise.At(0.7f * time, 4.2f) > 0.74f && Noise.At(23f * time, 1.7f) > 0.45f;
        var burns = GameSettings.AvoidsFlashes ? 0.95f : (0.9f + 0.1f * Noise.At(9f * time, 0.5f)) * (dips ? 0.35f : 1f);
        for (var i = 0; i < flicker.Length; i++) flicker[i].Intensity = _flickerBase[i] * burns;
        foreach (var glow in flickerGlow) glow.Override = new MaterialOverride { Color = Color.White.Times(0.4f + 0.6f * burns) };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
