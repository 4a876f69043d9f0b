namespace Quellor;

// Hints that come once in a player's life, at the moment when they are of use. Whoever wants none has switched them off.
public sealed partial class TutorialCoach
{
    private const int HintBase = 32, HintPriority = 45;

    private const float GrenadeShown = 6f, GrenadeDelay = 25f, GrenadeScan = 0.5f, StationShown = 4f, SwapShown = 3f;
    private const float LowHealth = 0.4f, SomeArmor = 0.5f;

    private readonly List<(Vector3 Place, float Distance)> _inSight = new(32);
    private float _waveAt, _grenadeScan;
    private int _grenadeWave = -1, _grenadeTries;

    /// <summary>What the hint names. The last grenade leaves the pouch before it flies.</summary>
    private string _grenadeAction = "";

    private bool _threw, _hadArmor, _sawDowned;
    private int _cleared = -1, _slotWas;
    private PlayerEquipment? _equipment;

    private static Combatant? Fallen => Combatant.PlayerSide.Find(static body => !body.isHuman && body.IsDowned && body.health.Live() is { IsDead: false });

    /// <summary>Otherwise flashbangs are all he can throw.</summary>
    private bool HasFrags => _equipment.Live() is { Frags: > 0 };

    private bool IsShown(TutJit hint) => TutorialRules.Has(_hints, (int)hint);

    private void OnWaveStarted() => (_waveAt, _threw) = (_clock, false);

    private void TickHints()
    {
        var equipment = _player.Object.Get<PlayerEquipment>();
        if (equipment != _equipment)
        {
            _equipment = equipment;
            equipment?.Used.Listen(this, OnUsed);
        }

        if (!HudPrefs.Hints)
        {
            for (var hint = TutJit.J1Grenade; Enum.IsDefined(hint); hint++) _queue.Remove(HintBase + (int)hint);
            // A shelf that opens now is no news later.
            _cleared = _director.WavesCleared;
            return;
        }

        TickStations();
        TickGrenade();
        TickDowned();
        TickBody();
        TickSwap();
    }

    private void Offer(TutJit hint) => _queue.Request(HintBase + (int)hint, HintPriority, _clock);

    private void Give(TutJit hint)
    {
        if (IsShown(hint)) return;
        _hints = TutorialRules.With(_hints, (int)hint);
        TutorialState.MarkJit(hint);
    }

    /// <summary>The player has done it, or has read it.</summary>
    private void End(TutJit hint) => TakeAway(HintBase + (int)hint);

    /// <summary>Nobody has answered: it goes without praise.</summary>
    private void Withdraw(TutJit hint) => _queue.Remove(HintBase + (int)hint);

    private float ShownFor(TutJit hint) => ShownFor(HintBase + (int)hint);

    /// <summary>A shelf has opened that the player doesn't know.</summary>
    private void TickStations()
    {
        var cleared = _director.WavesCleared;
        if (_cleared >= 0 && cleared > _cleared && NewStation(_cleared, cleared) is { } hint)
        {
            Give(hint);
            Offer(hint);
        }

        _cleared = cleared;
        // Behind the open shelf nobody sees it go, and whoever closes that has found it.
        var shops = _player.Object.Get<ArmoryMenu>()?.OpenKind;
        foreach (var opened in (ReadOnlySpan<TutJit>)[TutJit.J4Equipment, TutJit.J4Support])
            if (shops == KindOf(opened)) Withdraw(opened);
            else if (ShownFor(opened) >= StationShown) End(opened);
    }

    private TutJit? NewStation(int before, int now)
    {
        foreach (var station in Interactable.All)
        {
            if (station is not Armory { menuOnly: false, kind: not ArmoryKind.Weapons } armory || armory.opensAfterWave <= before || armory.opensAfterWave > now) continue;
            var hint = armory.kind == ArmoryKind.Equipment ? TutJit.J4Equipment : TutJit.J4Support;
            if (!IsShown(hint)) return hint;
        }

        return null;
    }

    /// <summary>Enemies stand together, or the second wave has gone on for a while without a grenade.</summary>
    private void TickGrenade()
    {
        if (_seen.Phase != WavePhase.Active)
        {
            // Nobody is left to throw it at.
            Withdraw(TutJit.J1Grenade);
            _shownFor.Remove(HintBase + (int)TutJit.J1Grenade);
            return;
        }

        if (ShownFor(TutJit.J1Grenade) >= GrenadeShown)
        {
            Withdraw(TutJit.J1Grenade);
            _shownFor.Remove(HintBase + (int)TutJit.J1Grenade);
            if (_seen.Wave > 2 || _grenadeTries > 1) Give(TutJit.J1Grenade);
        }

        if (IsShown(TutJit.J1Grenade) || _threw || _grenadeTries > 1 || _seen.Wave < 2 || _seen.Wave == _grenadeWave || _clock < _grenadeScan || GrenadeAction is not { Length: > 0 } action) return;
        _grenadeScan = _clock + GrenadeScan;
        if (!(_seen.Wave == 2 && _clock - _waveAt >= GrenadeDelay) && !GroupInSight()) return;
        (_grenadeWave, _grenadeTries, _grenadeAction) = (_seen.Wave, _grenadeTries + 1, action);
        Offer(TutJit.J1Grenade);
    }

    private bool GroupInSight()
    {
        if (Camera.Main is not { } camera) return false;
        _inSight.Clear();
        foreach (var enemy in EnemyAI.Alive)
            if (IsOnScreen(camera, enemy.Combatant!.ChestPoint, TutorialRules.GrenadeFar)) _inSight.Add((enemy.Transform.Position, Vector3.Distance(enemy.Transform.Position, _player.Transform.Position)));
        return TutorialRules.GrenadeCluster(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_inSight));
    }

    private void OnUsed(EquipmentUse use)
    {
        if (use is not (EquipmentUse.Frag or EquipmentUse.Flashbang)) return;
        _threw = true;
        if (!_queue.Contains(HintBase + (int)TutJit.J1Grenade)) return;
        End(TutJit.J1Grenade);
        Give(TutJit.J1Grenade);
    }

    private void TickDowned()
    {
        if (IsShown(TutJit.J2Revive)) return;
        var downed = Fallen.Exists();
        if (downed && !_sawDowned) Offer(TutJit.J2Revive);
        else if (_sawDowned && (!downed || _player.IsReviving))
        {
            // No praise for whoever has left him to others, or to die.
            if (downed) End(TutJit.J2Revive);
            else Withdraw(TutJit.J2Revive);
            Give(TutJit.J2Revive);
        }

        _sawDowned = downed;
    }

    /// <summary>The display is pointed at when health or armour run out for the first time.</summary>
    private void TickBody()
    {
        var health = _player.health!;
        if (health.IsAlive && health.Fraction < LowHealth && !IsShown(TutJit.J3Health))
        {
            Give(TutJit.J3Health);
            Offer(TutJit.J3Health);
        }

        if (health.Armor > SomeArmor) _hadArmor = true;
        else if (_hadArmor && health.IsAlive)
        {
            _hadArmor = false;
            if (!IsShown(TutJit.J3Armor)) Offer(TutJit.J3Armor);
            Give(TutJit.J3Armor);
        }

        if (ShownFor(TutJit.J3Health) >= TutorialRules.TimedChip) Withdraw(TutJit.J3Health);
        if (ShownFor(TutJit.J3Armor) >= TutorialRules.TimedChip) End(TutJit.J3Armor);
    }

    private void TickSwap()
    {
        // A pistol that is lent on the ground is no second gun.
        if (!IsShown(TutJit.J6Swap) && _player is { OnLastStand: false, slots.Count: > 1 })
        {
            Give(TutJit.J6Swap);
            _slotWas = _player.CurrentSlot;
            Offer(TutJit.J6Swap);
        }

        if (ShownFor(TutJit.J6Swap) >= SwapShown || (ShownFor(TutJit.J6Swap) >= 0f && _player.CurrentSlot != _slotWas)) End(TutJit.J6Swap);
    }

    private static ArmoryKind KindOf(TutJit hint) => hint == TutJit.J4Equipment ? ArmoryKind.Equipment : ArmoryKind.Support;
}
