namespace Quellor;

// Finding what the player looks at, holding the key, and paying.
public sealed partial class PlayerCombat
{
    private const float UseReach = 2.4f, UseRadius = 0.3f;

    /// <summary>Whoever aims at a station this far off means that one, and no other that lies nearer.</summary>
    private const float MeantReach = 4f;

    /// <summary>Room for a dozen volumes of each friend in the way.</summary>
    private static readonly RayHit[] UseHits = new RayHit[64];

    private Interactable? _holdTarget;
    private float _holdTimer;
    private bool _mustRelease, _wasChoosing;

    /// <summary>The key has helped somebody up, thrown a grenade back or picked up a sentry, and is still down: it goes on helping, but opens and buys nothing.</summary>
    private bool _useIsSpent;

    private bool _refunded;
    private ArmoryMenu? _menu;

    public enum PurchaseResult { Sent, Closed, Unavailable, CantAfford }

    /// <summary>This machine's player has got what he paid for.</summary>
    public static Signal<PlayerCombat, Interactable> Bought { get; } = new();

    /// <summary>What the use key would do something with.</summary>
    public Interactable? FocusedInteractable { get; private set; }

    /// <summary>0 to 1 while the key is held.</summary>
    public float InteractProgress { get; private set; }

    /// <summary>Waits for a station with a hand on it.</summary>
    public bool HoldingInteract => _holdTarget.Live() is { IsContinuous: false };

    public bool Holds(Interactable station) => _holdTarget == station;

    /// <summary>Buys from a menu.</summary>
    public PurchaseResult TryPurchase(Interactable? station)
    {
        if (!station.Exists() || !station.IsOpen) return PurchaseResult.Closed;
        if (health.Live() is not { IsAlive: true } || !station.CanInteract(this)) return PurchaseResult.Unavailable;
        return Pay(station) ? PurchaseResult.Sent : PurchaseResult.CantAfford;
    }

    /// <summary>The player's own machine gets what was paid for.</summary>
    /// <returns>False when it could not be delivered, and whoever charged for it gives the money back.</returns>
    public bool OwnerApply(Interactable? station)
    {
        if (!station.Exists()) return false;
        _refunded = GotLess = false;
        station.Apply(this);
        if (!_refunded) Bought.Raise(this, station);
        return !_refunded;
    }

    /// <summary>Set by a station of whose goods only a part still fits, as what was bought a moment before has come meanwhile. It costs the least that it can.</summary>
    internal bool GotLess { get; set; }

    /// <summary>For a station that can't deliver what it is just being asked to.</summary>
    public void RefundPurchase() => _refunded = true;

    /// <summary>The key is still down from what it has done before.</summary>
    internal bool UseIsSpent => _useIsSpent || _mustRelease;

    internal void SpendUse() => _useIsSpent = true;

    private void UpdateInteraction(in InputFrame frame, float delta, bool incapacitated)
    {
        var choosing = _menu.Live() is { IsOpen: true };
        FocusedInteractable = incapacitated || choosing ? null : FindInteractable();
        if (input.Exists()) input.interactAvailable = choosing || FocusedInteractable.Exists();
        // A menu that has just closed still has this frame's keys.
        if (choosing || _wasChoosing) _mustRelease = true;
        // Whoever has a dog upon him, goes down or has his hands full may keep his finger on it.
        else if (input.Live() is not { RawUseDown: true }) _mustRelease = _useIsSpent = false;
        _wasChoosing = choosing;
        if (FocusedInteractable.Live() is not { } focus || !frame.interactHeld || _mustRelease || (_useIsSpent && !focus.IsContinuous) || !focus.IsOpen || !focus.CanInteract(this))
        {
            ReleaseHold();
            return;
        }

        if (_holdTarget != focus)
        {
            ReleaseHold();
            _holdTarget = focus;
            if (focus.IsContinuous) SendHold(focus, true);
        }

        if (focus.IsContinuous)
        {
            _useIsSpent = true;
            InteractProgress = focus.ContinuousProgress;
            return;
        }

        _holdTimer += delta;
        InteractProgress = Maths.Clamp01(_holdTimer / Math.Max(focus.holdTime, 0.01f));
        if (_holdTimer < focus.holdTime) return;
        if (focus is Armory shelf) (_menu = ArmoryMenu.For(this)).Open(shelf);
        else Pay(focus);
        (_holdTimer, InteractProgress) = (0f, 0f);
        _mustRelease = true;
    }

    private void ReleaseHold()
    {
        if (_holdTarget.Live() is { IsContinuous: true } held) SendHold(held, false);
        _holdTarget = null;
        (_holdTimer, InteractProgress) = (0f, 0f);
    }

    private void SendHold(Interactable station, bool holding)
    {
        if (Networked) _net!.RequestHold(station, holding);
        else station.ServerHold(this, holding);
    }

    private bool Pay(Interactable station)
    {
        var cost = station.Cost(this);
        if (wallet.Live() is not { } purse || !purse.CanAfford(cost))
        {
            wallet.Live()?.RaiseDenied();
            return false;
        }

        if (Networked)
        {
            _net!.RequestInteract(station);
            return true;
        }

        if (!purse.TrySpend(cost)) return false;
        if (!OwnerApply(station)) purse.SetMoney(purse.money + cost);
        return true;
    }

    /// <summary>Whom he helps up already, else what is in the crosshair, else what is nearest to it, else a downed comrade at the player's feet.</summary>
    private Interactable? FindInteractable()
    {
        if (!rig.Exists()) return null;
        // Whoever helps somebody up may look about meanwhile, or it would begin anew.
        if (IsReviving && FindDowned() is { } helped && Holds(helped)) return helped;
        var eye = rig.AimOrigin;
        if (Physics.Ray(eye, rig.AimForward, MeantReach, Physics.Everything, out var seen, Triggers.Include) && StationOf(seen.Collider) is { } looked) return seen.Distance <= UseReach ? OrDowned(looked) : FindDowned();
        Interactable? best = null;
        var nearest = float.MaxValue;
        var count = Physics.SphereCastAll(eye, UseRadius, rig.AimForward, UseReach, Physics.Everything, UseHits, StartOverlap.Report, Triggers.Include);
        for (var i = 0; i < count; i++)
        {
            if (UseHits[i].Collider.Live() is not { } collider || StationOf(collider) is not { } station) continue;
            var point = UseHits[i].Distance > 0f ? UseHits[i].Point : collider.Bounds.Center;
            var aside = Vector3.Cross(point - eye, rig.AimForward).Length();
            if (aside >= nearest || IsHidden(station, eye, point, Vector3.Distance(eye, point))) continue;
            (best, nearest) = (station, aside);
        }

        return OrDowned(best);
    }

    /// <summary>What has nothing for him now leaves the key to whoever lies beside it.</summary>
    private Interactable? OrDowned(Interactable? station) =>
        station.Exists() && (station.IsContinuous || (station.IsOpen && station.HasOffer(this))) ? station : FindDowned() ?? station;

    private Interactable? StationOf(Collider collider)
    {
        if (collider.Transform == Transform || collider.Transform.IsBelow(Transform)) return null;
        if (collider.Object.GetInParents<Interactable>() is not { Running: true, menuOnly: false } station) return null;
        return station.IsContinuous && !station.CanInteract(this) ? null : station;
    }

    private static bool IsHidden(Interactable station, Vector3 eye, Vector3 point, float distance) =>
        distance > 0.05f && Physics.Ray(eye, point - eye, distance - 0.05f, Combatant.EnvMask, out var wall) && wall.Collider.Live()?.Object.GetInParents<Interactable>() != station;

    /// <summary>He ends what he has begun, and goes first to those whom nobody helps.</summary>
    private Interactable? FindDowned()
    {
        var (alone, helped) = ((Interactable?)null, (Interactable?)null);
        foreach (var body in Downable.All)
        {
            if (!body.IsDowned || body.Object.Get<ReviveInteractable>() is not { Running: true } revive || !revive.CanInteract(this)) continue;
            if (Holds(revive)) return revive;
            if (revive.HasOffer(this)) alone ??= revive;
            else helped ??= revive;
        }

        return alone ?? helped;
    }

    /// <summary>Beside a bench, the reload key turns to its next offer.</summary>
    private bool CycleOffer()
    {
        if (FocusedInteractable.Live() is AttachmentStation { fixedAttachment: Attachment.None } bench) bench.Cycle(this);
        else if (FocusedInteractable.Live() is PerkStation { fixedPerk: Perk.None } rack) rack.Cycle(this);
        else return false;
        return true;
    }
}
