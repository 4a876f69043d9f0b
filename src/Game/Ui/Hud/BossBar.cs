namespace Quellor;

/// <summary>
/// The health of a boss, a heavy or a gunship at the top of the display: of the one whom the player aims at, when there are several. A row of
/// small bars below it stands for all of them.
/// </summary>
[Order(late: 511)]
public sealed partial class BossBar : Component
{
    private const float LooksEvery = 0.1f, SwitchAfter = 0.2f, HitCountsFor = 0.3f, ReturnsAfter = 2.5f;

    /// <summary>Seconds that lost health still shows, and the share of the bar by which it then shrinks a second.</summary>
    private const float ChipHold = 0.45f, ChipRate = 0.8f;

    private const float HintSeconds = 8f, HintFade = 0.6f;

    /// <summary>Metres that count as the body of somebody who is aimed at, and degrees.</summary>
    private const float GunshipSize = 5f, BodySize = 1.4f, AimPad = 2.5f, AimLeast = 4f;

    private readonly List<EnemyAI> _targets = new(6);
    private EnemyAI? _target, _other;
    private float _nextLook, _otherSince, _aimedAt = -99f, _hitAt = -99f;
    private float _part = 1f, _chipPart = 1f, _chipUntil;
    private float _switchFlash, _hintLeft;
    private bool _isUp;

    /// <summary>Whose health it shows.</summary>
    [Live]
    public EnemyAI? Shown => _target.Live();

    private static bool IsBig(EnemyAI enemy) => !enemy.IsDead && enemy.Archetype is { } type && (type.Is(EnemyTraits.Big) || BossDefs.IsBoss(type.role));

    private static bool IsTeam(EnemyAI enemy) => enemy.Archetype is { } type && BossDefs.For(type.role) is { IsTeam: true };

    /// <summary>The player has hit somebody: whoever he aims at is whom he means.</summary>
    private void NoteHit() => (_hitAt, _nextLook) = (Clock.Time, 0f);

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
        if (!_block.Exists())
        {
            Build(hud.Root);
            hud.combat.Live()?.ShotLanded.Listen(this, _ => NoteHit());
        }

        if (Clock.Time >= _nextLook || Shown is { IsDead: true })
        {
            _nextLook = Clock.Time + LooksEvery;
            Choose(hud);
        }

        var shows = Shown is { IsDead: false } && GameSession.I.Live() is not { IsGameOver: true };
        _group.Alpha = Maths.MoveTowards(_group.Alpha, shows ? 1f : 0f, (shows ? 4f : 2f) * Clock.Delta);
        if (_group.Alpha <= 0f)
        {
            _isUp = false;
            return;
        }

        _block!.Scale = new Vector2(HudPlacement.Put(_block, HudBlock.Boss, new Vector2(0f, TopY - HudEdges.Top)));
        Follow(Shown?.Health.Live()?.Fraction ?? 0f);
        ShowState();
        ShowShield(Shown is { IsDead: false, BossMove.IsInvincible: true });
        ShowRoster();
        ShowHint();
    }

    protected override void OnDestroyed()
    {
        if (_block.Exists()) _block.Object.Destroy();
    }

    /// <summary>A glance at another isn't enough to switch, a hit is. Whoever looks at nobody is shown the boss again.</summary>
    private void Choose(PlayerHud hud)
    {
        _targets.Clear();
        foreach (var enemy in EnemyAI.Alive)
            // A team is one target.
            if (IsBig(enemy) && !(IsTeam(enemy) && TargetOf(enemy.Archetype!.role) is not null)) _targets.Add(enemy);
        _targets.Sort(static (one, other) => one.IsBoss == other.IsBoss ? one.ObjectId.CompareTo(other.ObjectId) : one.IsBoss ? -1 : 1);
        if (_targets.Count == 0)
        {
            (_target, _other) = (null, null);
            return;
        }

        var aimed = Aimed(hud);
        if (aimed is not null) _aimedAt = Clock.Time;
        if (aimed != _other) (_other, _otherSince) = (aimed, Clock.Time);
        if (Shown is not { } shown || !_targets.Contains(shown)) Switch(aimed ?? (_targets[0].IsBoss ? _targets[0] : NearestToSight(hud)));
        else if (aimed is null && _targets[0].IsBoss && !shown.IsBoss && Clock.Time - _aimedAt > ReturnsAfter) Switch(_targets[0]);
        else if (aimed is not null && aimed != shown && (Clock.Time - _otherSince >= SwitchAfter || Clock.Time - _hitAt <= HitCountsFor)) Switch(aimed);
    }

    private EnemyAI? Aimed(PlayerHud hud)
    {
        var (eye, ahead) = Sight(hud);
        EnemyAI? nearest = null;
        var least = 1f;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (!IsBig(enemy) || enemy.Combatant.Live() is not { } body) continue;
            var way = body.ChestPoint - eye;
            var size = enemy.Archetype!.Is(EnemyTraits.ComesFromAfar) ? GunshipSize : BodySize;
            var cone = Math.Max(AimLeast, MathF.Atan(size / Math.Max(way.Length(), 1f)) * Maths.RadiansToDegrees + AimPad);
            var part = Look.Angle(ahead, way) / cone;
            // A glance at a wall doesn't tell who is behind it.
            if (part >= least || (enemy != Shown && Clock.Time - _hitAt > HitCountsFor && body.ShownTo(eye) is null)) continue;
            (nearest, least) = (enemy, part);
        }

        return nearest is null || _targets.Contains(nearest) ? nearest : TargetOf(nearest.Archetype!.role);
    }

    private EnemyAI NearestToSight(PlayerHud hud)
    {
        var (eye, ahead) = Sight(hud);
        var (nearest, least) = (_targets[0], float.MaxValue);
        foreach (var enemy in _targets)
        {
            if (enemy.Combatant.Live() is not { } body || Look.Angle(ahead, body.ChestPoint - eye) is var off && off >= least) continue;
            (nearest, least) = (enemy, off);
        }

        return nearest;
    }

    private static (Vector3 Eye, Vector3 Ahead) Sight(PlayerHud hud) =>
        PlayerCombat.Local.Live()?.rig.Live() is { } rig ? (rig.AimOrigin, rig.AimForward) : (hud.Transform.Position, hud.Transform.Forward);

    private EnemyAI? TargetOf(EnemyRole role)
    {
        foreach (var one in _targets)
            if (one.Archetype!.role == role) return one;
        return null;
    }

    private void Switch(EnemyAI to)
    {
        _switchFlash = _isUp ? 1f : 0f;
        _target = to;
        _part = _chipPart = to.Health.Live()?.Fraction ?? 1f;
        Dress(to);
    }

    private void Follow(float part)
    {
        if (part < _part) _chipUntil = Clock.Time + ChipHold;
        _part = part;
        if (Clock.Time >= _chipUntil) _chipPart = Maths.MoveTowards(_chipPart, part, ChipRate * Clock.Delta);
        _chipPart = Math.Max(_chipPart, part);
        _fill.Rect.SizeDelta = new Vector2(_size.Width * _part, _size.Height);
        _chip.Rect.SizeDelta = new Vector2(_size.Width * _chipPart, _size.Height);
        _switchFlash = Maths.MoveTowards(_switchFlash, 0f, 4f * Clock.Delta);
        _name.Rect.Scale = new Vector2(1f + 0.1f * _switchFlash);
    }

    /// <summary>How to beat a boss is said once, when the bar comes up for him.</summary>
    private void ShowHint()
    {
        if (!_isUp) (_isUp, _hintLeft) = (true, _hint.Text.Length == 0 ? 0f : HudPrefs.Mode == HudMode.Full ? HintSeconds : HintSeconds / 2f);
        _hintLeft = Math.Max(0f, _hintLeft - Clock.Delta);
        _hint.Enabled = _hintLeft > 0f;
        _hint.Color = UiKit.Accent.WithAlpha(Maths.Clamp01(_hintLeft / HintFade));
    }
}
