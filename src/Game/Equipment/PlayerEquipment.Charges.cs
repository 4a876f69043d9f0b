namespace Quellor;

// Charges that stick where they are thrown, and the remote that blows them all.
public sealed partial class PlayerEquipment
{
    public const float C4Radius = 7f;

    private const float C4Damage = 320f, C4Edge = 0.3f, C4PreviewFlight = 3.5f, FastestC4 = 16f;

    /// <summary>For one player. One more, and the oldest is gone.</summary>
    private const int MostLiveC4 = 6;

    /// <summary>Seconds: from the press to the blast, until the remote goes down after it, and for which it stays up after a throw.</summary>
    private const float DetonateDelay = 0.1f, LowersAfter = 0.35f, StaysAfterThrow = 1.5f;

    private const string NoC4 = "No C4 - buy it at the equipment armory";

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity)> ThrowC4Call =
        new(SendTo.Host, (gear, thrown) => gear.ServerThrowC4(thrown.origin, thrown.velocity));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity)> C4Thrown =
        new(SendTo.Everyone, (gear, thrown) => gear.AddCharge(thrown.id, C4Charge.Spawn(thrown.id, thrown.origin, thrown.velocity)));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Quaternion turn)> C4Sticks = new(SendTo.Everyone, (gear, stuck) =>
    {
        var charge = C4Charge.Spawn(stuck.id, stuck.at, Vector3.Zero);
        charge.Stick(stuck.at, stuck.turn);
        gear.AddCharge(stuck.id, charge);
    });

    private static readonly RemoteCall<PlayerEquipment, Seconds> DetonateC4 = new(SendTo.Host, (gear, flown) => gear.ServerDetonateC4(flown));
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, bool exploded)> C4Removed = new(SendTo.Everyone, (gear, gone) => gear.RemoveCharge(gone.id, gone.at, gone.exploded));

    private readonly Dictionary<int, C4Charge> _charges = [];

    /// <summary>On the host, the oldest first.</summary>
    private readonly List<int> _liveC4 = [];

    private float _detonateAt = -1f, _lowerAt = -1f, _lastC4Throw = -99f;

    /// <summary>Host: when the last one began to fly here.</summary>
    private float _c4FliesSince = -99f;

    /// <summary>Charges that wait for the remote.</summary>
    public int C4OutCount => _charges.Count;

    public bool C4Out => C4OutCount > 0;

    /// <summary>Throws the first one. Once some are out it raises the remote, and with that in the hand it throws more.</summary>
    private void C4Key()
    {
        if (_throwCooldown > 0f || _pending is not null) return;
        if (C4 > 0 && (IsHoldingDetonator || !C4Out || !CanHoldGear)) ThrowC4();
        else if (IsHoldingDetonator && C4Out) PutAway();
        else if (!C4Out) Deny(EquipmentStation.LockedText(EquipmentKind.C4) ?? RefusedAtArmory(GadgetSlot.C4) ?? NoC4);
        else if (CanHoldGear) Raise(HeldGear.Detonator);
    }

    private void ThrowC4()
    {
        if (IsHoldingClaymore) PutAway();
        C4--;
        _throwCooldown = ThrowPause;
        AudioPlayer.CueOwner(_combat, "Device/claymore__press", Sfx.Beep, 0.5f, 1.1f);
        BeginRelease(EquipmentUse.C4);
    }

    private void SendC4()
    {
        Whoosh(0.4f, 0.9f);
        _lastC4Throw = Clock.Time;
        ThrowC4Call.Send(this, Launch(EquipmentUse.C4));
        if (CanHoldGear) Raise(HeldGear.Detonator);
    }

    private void TickDetonator(bool fire)
    {
        if (fire && _detonateAt < 0f && _lowerAt < 0f && _pending is null && Clock.Time - _raisedAt > PressGuard) Press();
        if (_lowerAt >= 0f ? Clock.Time >= _lowerAt : !C4Out && _detonateAt < 0f && _pending is null && Clock.Time - _lastC4Throw > StaysAfterThrow) PutAway();
    }

    private void Press()
    {
        _detonateAt = Clock.Time + DetonateDelay;
        AudioPlayer.CueOwner(_combat, "Device/claymore__press", Sfx.Beep, 0.6f, 1.4f);
        Used.Raise(EquipmentUse.Detonate);
    }

    /// <summary>What was pressed goes off, also when the remote is out of the hand by then.</summary>
    private void TickDetonation()
    {
        if (_detonateAt < 0f || Clock.Time < _detonateAt) return;
        _detonateAt = -1f;
        DetonateC4.Send(this, Clock.Time - _lastC4Throw);
        if (IsHoldingDetonator) _lowerAt = Clock.Time + LowersAfter;
    }

    private void ServerThrowC4(Vector3 origin, Vector3 velocity)
    {
        if (!MayUse(EquipmentUse.C4, origin, velocity)) return;
        while (_liveC4.Count >= MostLiveC4)
        {
            var oldest = _liveC4[0];
            _liveC4.RemoveAt(0);
            C4Removed.Send(this, (oldest, default, false));
        }

        _c4FliesSince = Clock.Time;
        _liveC4.Add(++_lastId);
        C4Thrown.Send(this, (_lastId, origin, velocity.Capped(FastestC4)));
    }

    /// <param name="flown">Seconds since the player threw the last one. If that was held up on its way, it would burst in his hand.</param>
    private async void ServerDetonateC4(float flown)
    {
        // What he throws after the press waits for the next one.
        var last = _lastId;
        var early = Math.Min(flown, LateAtMost) - (Clock.Time - _c4FliesSince);
        if (early > 0f) await Wait.Seconds(this, early);
        // One blast may kill its owner, or set off what comes back here.
        int[] ids = [.. _liveC4.Where(id => id <= last)];
        _liveC4.RemoveAll(id => id <= last);
        var total = 0;
        foreach (var id in ids)
        {
            var at = _charges.GetValueOrDefault(id).Live() is { } charge ? charge.Transform.Position + charge.Transform.Up * 0.25f : Transform.Position;
            Explosions.ServerDamage(at, C4Radius, C4Damage * PrestigeHooks.EquipmentBlastScale(this), Object, Team.Players, out var kills, C4Edge);
            Explosions.ServerSelfDamage(at, C4Radius, C4Damage, Object, C4Edge);
            total += kills;
            C4Removed.Send(this, (id, at, true));
        }

        CreditExplosiveKills(total);
    }

    private void ShowChargesTo(ulong newcomer)
    {
        foreach (var id in _liveC4)
        {
            if (_charges.GetValueOrDefault(id).Live() is not { } charge) continue;
            var at = charge.Transform.Position;
            if (charge.Settled) C4Sticks.Send(this, (id, at, charge.Transform.Rotation), only: newcomer);
            else C4Thrown.Send(this, (id, at, charge.Velocity), only: newcomer);
        }
    }

    private void AddCharge(int id, C4Charge charge)
    {
        if (_charges.GetValueOrDefault(id).Live() is { } old) old.Object.Destroy();
        _charges[id] = charge;
    }

    private void RemoveCharge(int id, Vector3 at, bool exploded)
    {
        if (_charges.Remove(id, out var charge) && charge.Exists()) charge.Object.Destroy();
        if (!exploded) return;
        Blast(at, 1.25f, claymore: false);
        if (SoundBank.Named("Explosions/explosion__vehicle") is { } boom) AudioPlayer.PlayBlast(boom, at, 0.55f, Dice.Effects.Range(1.1f, 1.2f));
    }

    private void ClearCharges()
    {
        _liveC4.Clear();
        DestroyAll(_charges);
    }
}
