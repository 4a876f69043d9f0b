namespace Quellor;

// What the player is offered when he looks at a gun on the ground, and what he walks over.
public sealed partial class WeaponDropVisuals
{
    /// <summary>Seconds after which a claim that nobody answered is given up, and between two for rounds.</summary>
    private const float ClaimTime = 1.5f, AmmoClaimGap = 0.5f;

    /// <summary>Metres, level and up or down: to see a gun at one's feet, and to take the rounds out of one.</summary>
    private const float SeenWithin = 1.5f, SeenUp = 1.6f, AmmoWithin = 1f, AmmoUp = 1.5f;

    /// <summary>Metres that the aim reaches, and degrees beside a gun at which it is still meant.</summary>
    private const float AimReach = 3f, AimCone = 7f;

    private static int _sightMask;

    private (int Id, bool Free, int Scheme, int Rank, int MapGuns) _offeredFor;
    private int _pendingId = -1;
    private float _pendingAt;
    private bool _wasHeld;

    /// <param name="Line">What the key does, or why it does nothing.</param>
    /// <param name="Verb">For a button on the glass; null when there is nothing to press it for.</param>
    public sealed record Offer(WeaponData Gun, string Line, string? Verb);

    /// <summary>Null when he looks at none.</summary>
    public Offer? Offered { get; private set; }

    public static string? TouchVerb => Local?.Offered?.Verb;

    private static int SightMask => _sightMask != 0 ? _sightMask : _sightMask = Combatant.EnvMask | Layers.Mask("Ally");

    /// <summary>After everybody has moved and used what they wanted to use.</summary>
    public void Tick(float delta)
    {
        if (_toPrepare.TryPop(out var next)) DroppedGun.Prepare(next);
        foreach (var view in _views.Values) view.Model.Fall(delta);
        DroppedGun.SinkAll(delta);
        var player = PlayerCombat.Local.Live();
        var reader = player?.input.Live();
        var pressed = reader is not null && (reader.Frame.interactPressed || (reader.Frame.interactHeld && !_wasHeld));
        _wasHeld = reader is { RawUseDown: true };
        if (_views.Count == 0 || player is null || !HandsAreFree(player))
        {
            Offered = null;
            return;
        }

        if (_pendingId >= 0 && Clock.Time - _pendingAt > ClaimTime) _pendingId = -1;
        TakeRounds(player);
        if (!MayLook(player) || FindTarget(player) is not { } target || player.PickupSlotFor(target.Gun, out var free) < 0)
        {
            Offered = null;
            return;
        }

        Show(target, free);
        if (Offered!.Verb is null) return;
        reader!.interactAvailable = true;
        if (!pressed || _pendingId >= 0) return;
        (_pendingId, _pendingAt) = (target.Id, Clock.Time);
        PresentationNet.GunClaim(target.Id);
    }

    private static bool HandsAreFree(PlayerCombat player) =>
        player is { Disabled.Value: false, DogPinned: false } && player.health.Live() is { IsAlive: true } && GameSession.I.Live() is not ({ IsPaused: true } or { IsGameOver: true });

    private static bool MayLook(PlayerCombat player) =>
        !MenuScreen.HasHands && !player.FocusedInteractable.Exists() && !GrenadeIndicator.HasUseKey && player.motor.Live() is { IsSprinting: false } && player.rig.Exists()
        && player.Object.Get<PlayerEquipment>() is not ({ HasShield: true } or { HasRocketLauncher: true } or { IsCarryingSentry: true } or { SentryPickupFocused: true });

    /// <summary>Who walks over a gun that he carries takes the rounds out of it.</summary>
    private void TakeRounds(PlayerCombat player)
    {
        foreach (var view in _views.Values)
        {
            if (view.Ammo < 1 || Clock.Time - view.LastAmmoClaim < AmmoClaimGap || !IsNear(view, player, AmmoWithin, AmmoUp)) continue;
            if (!player.Owns(view.Gun, out var owned)) continue;
            // A gun that is emptied is gone, so a better one of his own keeps a round.
            var most = IsBetter(view, owned!) ? Math.Min(owned!.TakesAtOnce, view.Ammo - 1) : owned!.TakesAtOnce;
            if (most - OnTheirWay(view.Gun) is not (> 0 and var wanted)) continue;
            (view.LastAmmoClaim, view.Claimed) = (Clock.Time, Math.Min(wanted, view.Ammo));
            PresentationNet.GunAmmoClaim(view.Id, wanted);
        }
    }

    /// <summary>The player has laid it down himself, and paid more for it than for the one he carries.</summary>
    private bool IsBetter(View view, WeaponInstance carried) => WorthOf(view) > carried.UpgradeSpend;

    /// <summary>Rounds for such a gun that the host was asked for and hasn't given yet: there is no room for them twice.</summary>
    private int OnTheirWay(WeaponData gun)
    {
        var rounds = 0;
        foreach (var view in _views.Values)
            if (view.Gun == gun && Clock.Time - view.LastAmmoClaim < ClaimTime) rounds += view.Claimed;
        return rounds;
    }

    private static bool IsNear(View view, PlayerCombat player, float level, float height)
    {
        var way = view.Model.Center - player.Transform.Position;
        return Math.Abs(way.Y) <= height && way.Flat().LengthSquared() <= level * level;
    }

    /// <summary>The gun that the player looks at, or nearly so.</summary>
    private View? FindTarget(PlayerCombat player)
    {
        var (eye, ahead) = (player.rig!.AimOrigin, player.rig.AimForward);
        View? best = null;
        var least = float.MaxValue;
        foreach (var view in _views.Values)
        {
            if (!view.Model.Exists || !IsNear(view, player, SeenWithin, SeenUp) || player.Owns(view.Gun, out _)) continue;
            var way = view.Model.Center - eye;
            var angle = Look.Angle(ahead, way);
            var met = view.Model.IsMetBy(eye, ahead, AimReach);
            if (angle > AimCone && !met) continue;
            var score = met ? angle * 0.25f : angle;
            if (score >= least || IsHidden(player, eye, way)) continue;
            (best, least) = (view, score);
        }

        return best is null ? null : BestBeside(best, player, eye);
    }

    /// <summary>On the ground all of a kind look alike. Of some that lie together he means his own, and a soldier's sooner than his partner's.</summary>
    private View BestBeside(View looked, PlayerCombat player, Vector3 eye)
    {
        var best = looked;
        foreach (var view in _views.Values)
        {
            if (view.Gun != looked.Gun || WorthOf(view) <= WorthOf(best) || !view.Model.Exists || !IsNear(view, player, SeenWithin, SeenUp)) continue;
            if (Vector3.Distance(view.Model.Center, looked.Model.Center) <= AmmoWithin && !IsHidden(player, eye, view.Model.Center - eye)) best = view;
        }

        return best;
    }

    /// <summary>What the player has paid for this one since he bought it. A partner's would be a plain one to him, and lost to the partner.</summary>
    private int WorthOf(View view) =>
        view.Dropper == Net.LocalClientId ? _ownDrops.TryGetValue(view.Token, out var own) ? own.Gun.UpgradeSpend : 0 : view.Dropper == GunDropRules.Enemy ? 0 : -1;

    private static bool IsHidden(PlayerCombat player, Vector3 eye, Vector3 way)
    {
        const float shortOf = 0.12f;
        return way.Length() is > shortOf and var distance && Physics.Ray(eye, way, distance - shortOf, SightMask, out var hit)
            && hit.Collider.Live()?.Transform is { } before && before != player.Transform && !before.IsBelow(player.Transform);
    }

    /// <summary>Words are made anew only when something else is offered, or he may take more than before.</summary>
    private void Show(View view, bool free)
    {
        var now = (view.Id, free, (int)GameSettings.Prompts, Profile.Rank, MapRewardGuns.Bits);
        if (Offered is not null && _offeredFor == now) return;
        _offeredFor = now;
        var name = view.Gun.displayName;
        var touch = GameSettings.Prompts == GameSettings.PromptScheme.Touch;
        Offered = LockOf(view.Gun) is { } why ? new Offer(view.Gun, $"{name}  <color=#E0A040>LOCKED - {why}</color>", null)
            : free ? new Offer(view.Gun, (touch ? "Pick up " : "to pick up ") + name, "PICK UP")
            : new Offer(view.Gun, (touch ? "Swap for " : "to swap for ") + name, "SWAP");
    }

    private static string? LockOf(WeaponData gun)
    {
        var id = $"weapon.{gun.Name}";
        if (Profile.OnLadder(id)) return Profile.IsUnlocked(id) ? null : Profile.UnlockRank(id) is var rank ? $"UNLOCKS AT {Profile.RankTitleUpper(rank)} (RANK {rank})" : null;
        return MapRewardGuns.IsRewardId(id) && !MapRewardGuns.Unlocks(id) ? MapRewardGuns.LockLabel(id) : null;
    }
}
