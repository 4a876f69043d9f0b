namespace Quellor;

// Danger without words: edges that redden, arcs towards whoever shoots, a heartbeat when wounded.
public sealed partial class PlayerHud
{
    private const string LowHpHint = "LOW HEALTH — GET TO COVER";
    private const float LowHpBelow = 0.25f;
    private const float LowHpShow = 3f;
    private const float LowHpCooldown = 20f;
    private const float ArcSeconds = 1.4f;

    private static readonly Color ArcRed = new(0.95f, 0.15f, 0.1f);

    private readonly List<Arc> _arcs = [];
    private UiImage _vignette = null!;
    private UiImage _hurtFlash = null!;
    private UiText _lowHpText = null!;
    private Downable? _downable;
    private float _lowHpTimer;
    private float _nextLowHpHint;
    private float _heartbeat;

    private sealed class Arc(UiImage image)
    {
        public readonly UiImage Image = image;
        public Vector3 From;
        public float Left;
    }

    private void BuildDanger()
    {
        _vignette = Overlay("LowHp", new Color(0.55f, 0f, 0f, 0f));
        _hurtFlash = Overlay("HurtFlash", new Color(0.8f, 0.1f, 0.1f, 0f));
        _lowHpText = UiKit.Text("LowHpHint", Root, Middle, new(0.5f, 0f), new(0f, 104f), new(700f, 32f), 26, TextAlign.Bottom, UiKit.Ink, bold: true);
        _lowHpText.Text = LowHpHint;
        Show(_lowHpText, false);

        UiImage Overlay(string name, Color colour)
        {
            var image = UiKit.Stretch(name, Root).Object.Add<UiImage>();
            (image.Sprite, image.Color, image.IsTarget) = (UiKit.Vignette, colour, false);
            return image;
        }
    }

    private void OnHurt(Vector3 from, float amount)
    {
        var arc = _arcs.Find(one => one.Left <= 0f);
        if (arc is null) _arcs.Add(arc = new Arc(UiKit.Image("DmgArc", Root, Middle, Middle, Vector2.Zero, new(260f, 90f), ArcRed.WithAlpha(0f), UiKit.Arc)));
        (arc.From, arc.Left) = (from, ArcSeconds);
        _hurtFlash.Color = _hurtFlash.Color.WithAlpha(Math.Min(_hurtFlash.Color.A + amount / 150f, 0.2f));
    }

    private void TickDanger(float delta)
    {
        var share = health!.Fraction;
        var red = new Color(0.5f, 0f, 0f, Maths.Clamp01((0.5f - share) * 2f) * 0.4f * (0.85f + 0.15f * MathF.Sin(6f * Clock.Time)));
        if (!_downable.Exists()) _downable = Object.Get<Downable>();
        var critical = _downable.Live() is { IsCritical: true };
        if (critical || _downable.Live() is { IsWounded: true })
        {
            var pulse = (0.85f + 0.15f * MathF.Sin((critical ? 9f : 5f) * Clock.Time)) * (critical ? 0.8f : 0.45f);
            if (red.A < pulse) red = new Color(0.08f, 0.08f, 0.1f, pulse);
            Heartbeat(critical, delta);
        }

        _vignette.Color = red;
        _hurtFlash.Color = _hurtFlash.Color.WithAlpha(Maths.MoveTowards(_hurtFlash.Color.A, 0f, 1.2f * delta));
        LowHealthHint(share, delta);
        foreach (var arc in _arcs) TickArc(arc, delta);
    }

    private void Heartbeat(bool critical, float delta)
    {
        _heartbeat -= delta;
        if (_heartbeat > 0f) return;
        _heartbeat = critical ? 0.55f : 1f;
        AudioPlayer.Cue2D("Body/heart__beat", Sfx.Land, critical ? 0.55f : 0.3f, 0.45f, critical ? 1.3f : 1f);
    }

    private void LowHealthHint(float share, float delta)
    {
        if (share < LowHpBelow && health!.IsAlive && Clock.Time >= _nextLowHpHint)
        {
            _nextLowHpHint = Clock.Time + LowHpCooldown;
            if (HudCentre.Claim(CentreChannel.LowHealth, CentrePrio.Danger, LowHpShow)) _lowHpTimer = LowHpShow;
        }

        if (_lowHpTimer <= 0f) return;
        if (share >= 0.4f || !health!.IsAlive) _lowHpTimer = Math.Min(_lowHpTimer, 0.6f);
        _lowHpTimer -= delta;
        var alpha = Math.Min(Maths.Clamp01(_lowHpTimer / 0.6f), HudCentre.AlphaOf(CentreChannel.LowHealth));
        Show(_lowHpText, alpha > 0.002f);
        _lowHpText.Color = UiKit.Ink.WithAlpha(alpha);
    }

    /// <summary>Points around the crosshair to where it came from; from above, it leans to the top.</summary>
    private void TickArc(Arc arc, float delta)
    {
        arc.Left -= delta;
        Show(arc.Image, arc.Left > 0f);
        if (arc.Left <= 0f || combat!.rig.Live() is not { } rig) return;
        var away = arc.From - rig.Transform.Position;
        var flat = away.Flat();
        var raised = Maths.Clamp01((MathF.Atan2(away.Y, Math.Max(flat.Length(), 0.01f)) * Maths.RadiansToDegrees - 30f) / 15f);
        var side = flat.LengthSquared() < 0.0001f ? 0f : Maths.DeltaAngle(Look.YawOf(rig.Transform.Forward), Look.YawOf(flat));
        var angle = side + raised * Maths.DeltaAngle(side, Math.Clamp(side, -40f, 40f) * 0.6f);
        var (sin, cos) = MathF.SinCos(angle * Maths.DegreesToRadians);
        var distance = 190f + raised * 140f;
        arc.Image.Rect.Rotation = -angle;
        arc.Image.Rect.Position = new Vector2(sin * distance, cos * distance);
        arc.Image.Rect.Scale = new Vector2(1f + raised * 0.35f);
        arc.Image.Color = ArcRed.WithAlpha(Maths.Clamp01(arc.Left / 0.6f) * 0.9f);
    }
}
