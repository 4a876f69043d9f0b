/*
 * Frames a combatant's chest on the screen with four bars, which close in and change colour as a
 * lock advances. Whoever does the locking calls the static Show, which makes the one instance
 * under the local player's display when needed and only stores what it is told. The late update
 * then reads that state and draws. The frame goes out when calls stop for longer than Fresh, or
 * when a null target is passed.
 */
namespace Quellor;

/// <summary>A frame that closes around whom a rocket is to follow: amber while it searches, red when it has him.</summary>
[Order(late: PlayerHud.LateOrder + 1)]
public sealed class RewardLockHud : Component
{
    /// <summary>Seconds without word after which it vanishes.</summary>
    private const float Fresh = 0.15f;

    private const float Wide = 150f, Narrow = 60f, Thick = 3f;

    private static readonly Color Locking = new(1f, 0.72f, 0.2f, 0.95f), LockedColor = new(1f, 0.2f, 0.15f, 1f);

    private static RewardLockHud? _inst;

    private readonly UiImage[] _bars = new UiImage[4];
    private Combatant? _target;
    private UiRect _box = null!;
    private float _progress, _shownAt;

    public static void Show(Combatant? target, float progress)
    {
        if (!_inst.Exists())
        {
            // Clearing a lock before any frame exists builds nothing; later on, a null target is
            // stored and hides the bars.
            if (!target.Exists() || !PlayerHud.Local.Exists()) return;
            _inst = new SceneObject("Reward lock", PlayerHud.Local.Root.Transform).Add<RewardLockHud>();
        }

        (_inst._target, _inst._progress, _inst._shownAt) = (target, progress, Clock.UnscaledTime);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;

    protected override void OnCreated()
    {
        _box = Object.GetOrAdd<UiRect>().Stretch();
        for (var i = 0; i < _bars.Length; i++) _bars[i] = new SceneObject($"Bar{i}", Transform).Add<UiImage>();
    }

    protected override void OnLateUpdate()
    {
        var seen = false;
        if (_target.Live() is { IsActive: true } target && Clock.UnscaledTime - _shownAt < Fresh && Camera.Main is { } eyes)
        {
            var at = eyes.WorldToScreen(target.ChestPoint);
            // X and Y alone don't tell whether the point lies in front of the camera, so depth
            // decides.
            seen = at.Z > 0.5f;
            if (seen) Draw(new Vector2(at.X, at.Y));
        }

        foreach (var bar in _bars) bar.Enabled = seen;
    }

    private void Draw(Vector2 at)
    {
        // Half way through the lock the side is 105.
        var size = Maths.Lerp(Wide, Narrow, Maths.Clamp01(_progress));
        // The bars are anchored to the middle of the box, hence the shift by half its size.
        var middle = _box.FromScreen(at) - _box.Size * 0.5f;
        for (var i = 0; i < _bars.Length; i++)
        {
            var upright = i > 1;
            // Bars 0 and 1 are top and bottom, 2 and 3 left and right. At a side of 150, bar 0
            // sits 75 above the middle and bar 2 sits 75 to its left.
            var aside = new Vector2(upright ? (i == 2 ? -0.5f : 0.5f) : 0f, upright ? 0f : i == 0 ? 0.5f : -0.5f) * size;
            _bars[i].Color = RewardGunRules.Locked(_progress) ? LockedColor : Locking;
            _bars[i].Rect.Place(new Vector2(0.5f), new Vector2(0.5f), middle + aside, upright ? new Vector2(Thick, size) : new Vector2(size, Thick));
        }
    }
}
