namespace Quellor;

// Whoever holds out under a roof sees a ceiling and the bar of a boss, until somebody tells him that the fight is outside.
public abstract partial class HeliMove
{
    private const float TellsAfter = 20f, LooksEvery = 0.25f;

    private float _shownAt, _nextLook;

    /// <summary>It has been brought down, or flies away for good.</summary>
    private bool IsOutOfFight => Enemy.IsDead || Object.Get<KiteFlight>() is { IsLeaving: true };

    protected override void OnSpawned()
    {
        base.OnSpawned();
        (_shownAt, _nextLook) = (Clock.Time, 0f);
    }

    /// <summary>Every peer, for its own player.</summary>
    private void TellWhoMissesIt()
    {
        if (Clock.Time < _nextLook) return;
        _nextLook = Clock.Time + LooksEvery;
        if (EnemyAI.MatchOver || IsOutOfFight || PlayerCombat.Local.Live()?.Object.Get<Combatant>() is not { IsTargetable: true } player || !Combatant.SightBlocked(player.EyePoint, Transform.Position))
        {
            _shownAt = Clock.Time;
            return;
        }

        if (Clock.Time - _shownAt < TellsAfter) return;
        _shownAt = Clock.Time;
        var at = player.Transform.Position;
        if (SkyCheck.Covered(at) && SkyCheck.WayOut(at) is { } outside)
        {
            // Whoever is at a shelf reads it afterwards, and others may have brought it down by then.
            PlayerHud.Local.Live()?.ShowToast("BOSS IN THE AIR - GO OUTSIDE", outdated: () => Destroyed || IsOutOfFight);
            CinematicDirector.I?.ArrowAt(outside + Vector3.UnitY);
        }
        else CinematicDirector.I?.ArrowAt(Enemy.Combatant);
    }
}
