/*
 * Hangs a name plate over each boss that is near, on screen and in plain sight, for up to six at
 * once. Every late update finds the camera of the living local player and offers each boss in turn
 * the next unused plate; a boss who is refused leaves it for the next one. Plates therefore belong
 * to places in the order and not to bosses, and a plate that gets another boss looks and writes
 * anew. The plates are built once under the root of the HUD and reused.
 */
namespace Quellor;

/// <summary>The names of bosses over their heads, for whoever is near and sees them.</summary>
[Order(late: 512)]
public sealed class BossPlates : Component
{
    private const int Most = 6;
    private const float Reach = 25f, Fades = 4f, LooksEvery = 0.1f, LineHeight = 24f;

    /// <summary>Metres above the feet of a body of normal size, and above its head.</summary>
    private const float Head = 1.86f, Chest = 1.3f, Clear = 0.38f;

    private static readonly Vector2 Middle = new(0.5f), Foot = new(0.5f, 0f);

    private readonly Plate[] _plates = new Plate[Most];
    private UiRect? _layer;

    private sealed class Plate(UiText text, CanvasGroup group)
    {
        public readonly UiText Text = text;
        public readonly CanvasGroup Group = group;
        /// <summary>
        /// Whose name the text holds. Null makes the next boss count as new, which forces a fresh
        /// look and a fresh name.
        /// </summary>
        public BossMove? Boss;
        public bool Seen;
        public float LookedAt = -1f;
    }

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
        if (!_layer.Exists()) Build(hud.Root);
        // With the match over or the player dead there is no eye, so no boss takes a plate and the
        // loop below turns them all off.
        var eye = GameSession.I.Live() is { IsGameOver: true } || hud.health.Live() is not { IsDead: false } ? null : PlayerCombat.Local.Live()?.rig.Live()?.cam.Live();
        var used = 0;
        foreach (var boss in BossMove.All)
            if (eye is not null && used < Most && Show(boss, eye, _plates[used])) used++;
        for (; used < Most; used++) (_plates[used].Text.Enabled, _plates[used].Boss) = (false, null);
    }

    protected override void OnDestroyed()
    {
        if (_layer.Exists()) _layer.Object.Destroy();
    }

    private void Build(UiRect root)
    {
        _layer = UiKit.Stretch("BossPlates", root);
        for (var i = 0; i < Most; i++)
        {
            var text = UiKit.Text($"Plate{i}", _layer, Middle, Foot, Vector2.Zero, new(320f, 30f), 21, TextAlign.Bottom, UiKit.Ink, bold: true);
            PlayerHud.Outline(text);
            var group = text.Object.Add<CanvasGroup>();
            group.BlocksPointer = false;
            _plates[i] = new Plate(text, group);
        }
    }

    /// <summary>
    /// Says whether the plate is taken, not whether it can be seen: a boss behind a wall keeps his
    /// plate, switched off. All refusals come before the first write, so a refused plate is still
    /// clean for the next boss.
    /// </summary>
    private bool Show(BossMove boss, Camera eye, Plate plate)
    {
        // The sign of an attack has the place over his head to itself.
        if (boss.Enemy is not { IsDead: false, Archetype: { } type } || boss is { ComesUnseen: true } or { Phase: not 0, IsDangerous: true }) return false;
        var from = eye.Transform.Position;
        // At scale 1 this is 1.86 + 0.38 = 2.24 m above his feet. The gap does not grow with the
        // body: at scale 2 it is 4.1 m.
        var head = boss.Transform.Position + Vector3.UnitY * (type.scale * Head + Clear);
        var distance = Vector3.Distance(from, head);
        if (distance > Reach || eye.WorldToScreen(head) is not { Z: > 0.3f } seen) return false;
        if (seen.X < 0.02f * Screen.Width || seen.X > 0.98f * Screen.Width || seen.Y < 0.05f * Screen.Height || seen.Y > 0.95f * Screen.Height) return false;
        // The line of sight goes to the chest and is tested at most ten times a second for the
        // same boss; between tests the last answer holds.
        if (plate.Boss != boss || Clock.Time - plate.LookedAt >= LooksEvery)
            (plate.Seen, plate.LookedAt) = (Combatant.CanSee(from, boss.Transform.Position + Vector3.UnitY * (type.scale * Chest)), Clock.Time);
        if (plate.Boss != boss)
        {
            plate.Boss = boss;
            plate.Text.Text = WaveTitleCard.Name(boss.Enemy).ToUpperInvariant();
        }

        plate.Text.Color = GameSettings.EnemySign(BossFeel.Ink(type.role));
        plate.Text.Enabled = plate.Seen;
        // Full up to 21 m, half at 23 m and gone at 25 m, so a plate does not pop at the edge of
        // its reach.
        plate.Group.Alpha = Maths.Clamp01((Reach - distance) / Fades);
        plate.Text.Rect.Position = _layer!.FromScreen(new Vector2(seen.X, seen.Y)) - _layer.Size * 0.5f;
        if (plate.Seen) KeepFree(plate.Text);
        return true;
    }

    /// <summary>Above whatever else is written there, but never across news that are higher than that: the bar says who he is, too.</summary>
    private void KeepFree(UiText name)
    {
        MarkRoom.Open(_layer!.Parent!);
        var (at, half) = (name.Rect.Position, 0.5f * name.PreferredWidth + 4f);
        var box = new HudBox(at.X - half, at.Y, at.X + half, at.Y + LineHeight);
        // Tries the place itself, then 24 and 48 units higher. At 72 the loop ends without asking
        // whether that is free, and only the test for covering can still hide the name.
        var lift = 0f;
        while (lift < 3f * LineHeight && !MarkRoom.IsFree(box.Moved(0f, lift))) lift += LineHeight;
        name.Rect.Position = at + new Vector2(0f, lift);
        name.Enabled = !MarkRoom.IsCovered(box.Moved(0f, lift));
        MarkRoom.Take(box.Moved(0f, lift));
    }
}
