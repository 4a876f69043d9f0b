/*
 * Decides which touch buttons are shown and what icon, caption, count and halo each wears.
 * ShowButtons first takes a snapshot of the player into _now through Read and refreshes the gadget
 * wheel, then passes each row through IsOfUse and IsCovered, and dresses what remains with Face
 * and Glow. Those helpers rely on _now and Wheel, so the snapshot has to come before the loop.
 * Apart from that, ButtonRectPx and Shown report where visible buttons lie, and CoachHalo leaves a
 * request that Glow picks up.
 */
namespace Quellor;

// Which buttons are of use now, and what stands on them.
public sealed partial class TouchControls
{
    /// <summary>Metres, and seconds between two looks.</summary>
    private const float MeleeReach = 4f, MeleeScan = 0.1f;

    /// <summary>Seconds for which the button for the next wave waits at most while news stand where it belongs.</summary>
    private const float ReadyWaits = 6f;

    private static readonly Phrases<string> Capitals = new(static name => name.ToUpperInvariant());

    /// <summary>
    /// Unscaled time at which a button introduced itself, from which Glow works out its pulse.
    /// </summary>
    private readonly Dictionary<TouchKey, float> _pulses = [];
    /// <summary>
    /// Row ids of the buttons that have already introduced themselves; Glow adds to it and hands it
    /// to the settings.
    /// </summary>
    private HashSet<string> _met = [];
    private Situation _now;
    /// <summary>
    /// _scanAt is when EnemyWithin may look again. _readySince is when voting became possible, with
    /// -1 for not waiting.
    /// </summary>
    private float _scanAt, _readySince = -1f;
    private bool _enemyNear;
    /// <summary>
    /// The last request of CoachHalo. Glow accepts it in its own frame and the one after, so it
    /// doesn't matter whether the caller runs before or after the buttons; once the calls stop, the
    /// glow ends by itself.
    /// </summary>
    private (TouchKey Key, float Strength, long Frame) _coached;

    /// <summary>What there is to do, as far as buttons depend on it.</summary>
    private struct Situation
    {
        /// <summary>What the button for using does now; null for nothing.</summary>
        public string? Verb;

        /// <summary>
        /// Caption of the swap button, which names what a press brings up, or SLING. Face also
        /// picks the icon by this text.
        /// </summary>
        public string Swap;

        /// <summary>
        /// The flags that come from the gear stay false while the player has none.
        /// </summary>
        public bool Downed, Dead, Pinned, Squad, Ready, CanSwap, Launcher, CarriesSentry, HoldsClaymore, HoldsRemote, ShieldOnArm;
    }

    /// <summary>
    /// Null until ShowButtons has first needed the button, so callers have to allow for that.
    /// </summary>
    private TouchButton? this[TouchKey key] => _buttons[(int)key];

    /// <summary>The place of a button on the screen, in pixels; null while there is none.</summary>
    public Rect? ButtonRectPx(TouchKey key)
    {
        if (_stage == Stage.Hidden || this[key] is not { Visible: true } button) return null;
        // Both corners are converted, and their difference gives the size in pixels.
        var (from, to) = (button.Rect.ToScreen(Vector2.Zero), button.Rect.ToScreen(button.Rect.Size));
        return new Rect(from.X, from.Y, to.X - from.X, to.Y - from.Y);
    }

    /// <summary>Boxes around the buttons that are there now, in units of the display from its lower left.</summary>
    public static IEnumerable<HudBox> Shown()
    {
        if (PlayerCombat.Local.Live()?.Object.Get<TouchControls>() is not { _stage: Stage.Fight } glass) yield break;
        foreach (var button in glass._claims)
        {
            if (!button.Visible) continue;
            // The middle goes through screen pixels, the radius straight from touch units to
            // display units. The box is the square around the round button.
            var (at, half) = (button.Rect.ToScreen(button.Rect.Size * 0.5f) * HudScale.PerPixel, 0.5f * button.Skin.Diameter * HudScale.TouchToHud);
            yield return new HudBox(at.X - half, at.Y - half, at.X + half, at.Y + half);
        }
    }

    /// <summary>Makes a button glow for as long as somebody asks for it in every frame.</summary>
    public void CoachHalo(TouchKey key, float strength) => _coached = (key, Maths.Clamp01(strength), Clock.Frame);

    private void ShowButtons()
    {
        // Has to be first: what follows judges by _now, and an old one would show the buttons of
        // the last situation.
        _now = Read();
        if (_gear.Exists()) GadgetInput.Refresh(Wheel, _gear);
        foreach (var (key, row) in _rows)
        {
            var shown = IsOfUse(key) && !IsCovered(row);
            // Hiding comes before the early continue, and SetVisible also drops the finger that
            // held the button. One that has never been of use isn't made at all.
            if (this[key] is { } made) made.SetVisible(shown);
            if (!shown) continue;
            var skin = (this[key] ?? Make(key, row)).Skin;
            if (key == TouchKey.Gadget)
            {
                // This button stands for whichever slot is ready, so its looks come from the wheel
                // and not from Face.
                TouchGadgets.Dress(skin, Wheel.Ready, Wheel[Wheel.Ready], chosen: false);
                skin.SetFace(TouchIcons.ForSlot(Wheel.Ready, Wheel[Wheel.Ready]), "GADGET");
            }
            else
            {
                var (icon, caption) = Face(key);
                skin.SetFace(icon, caption);
                // Set on each pass, because the verb may change while the button stays visible,
                // and it must shrink again after the armory.
                if (key == TouchKey.Use) skin.Resize(row.diameter * (_now.Verb == "ARMORY" ? TouchHudLayout.ArmoryUseScale : 1f));
                if (SlotOf(key) is { } slot) skin.SetCount(Wheel[slot].Count);
            }

            skin.SetHalo(Glow(key, row.id));
        }

        // The orders hang from this button, so they fold up when it goes, be it that the squad is
        // gone or that the player is down.
        if (!IsOfUse(TouchKey.Cmd)) _orders.Toggle(false);
        _ring?.Show(this[TouchKey.Gadget] is { Visible: true } ? Wheel : null);
    }

    private Situation Read()
    {
        var now = new Situation
        {
            Swap = "SWAP", CanSwap = _player.slots.Count > 1, Pinned = _player.DogPinned, Launcher = _player.HasLauncherChoice,
            Dead = _player.health.Live() is { IsDead: true }, Downed = _player.health.Live() is { IsDowned: true }, Ready = MayVote(),
        };
        // The remainder wraps round: with two slots and the second in hand, (1 + 1) % 2 names the
        // first.
        if (_player.slots.Count > 1) now.Swap = Capitals[_player.slots[(_player.CurrentSlot + 1) % _player.slots.Count].data.displayName];
        if (now is { Dead: false, Downed: false })
            foreach (var companion in CompanionAI.All) now.Squad |= companion.IsLedBy(_player);
        // Without gear there is no verb, so the button for using stays away.
        if (_gear.Live() is not { } gear) return now;
        (now.CarriesSentry, now.HoldsClaymore, now.HoldsRemote, now.ShieldOnArm) = (gear.IsCarryingSentry, gear.IsHoldingClaymore, gear.IsHoldingDetonator, gear.ShieldOnArm);
        // A carried sentry leaves no verb. A grenade that has the use key goes before any station
        // in focus.
        if (_reader.interactAvailable && !gear.IsCarryingSentry) now.Verb = GrenadeIndicator.HasUseKey ? "THROW" : VerbFor(_player.FocusedInteractable, gear);
        now.CanSwap |= gear.HasShield || gear.HasRocketLauncher || gear.Held != HeldGear.None;
        // Each later assignment to Swap outranks the earlier: the next gun's name gives way to
        // shield or rocket, and those to the gun that returns once the hands are free. A shield
        // hides the rocket launcher here.
        if (gear.HasShield) now.Swap = gear.ShieldOnArm ? "SLING" : "SHIELD";
        else if (gear.HasRocketLauncher) now.Swap = gear.RocketIsRaised ? "SLING" : "ROCKET";
        // What the hands hold instead of it goes back first.
        if ((gear.Held != HeldGear.None || gear.IsCarryingSentry) && _player.Current is { } gun) now.Swap = Capitals[gun.data.displayName];
        return now;
    }

    /// <summary>
    /// The order of the arms matters. A closed station gives null before its type is asked, which
    /// hides the button, while no station at all falls to the last arm: a sentry in focus, then a
    /// dropped weapon, then THROW.
    /// </summary>
    private static string? VerbFor(Interactable? station, PlayerEquipment gear) => station.Live() switch
    {
        { IsOpen: false } => null,
        ReviveInteractable => "REVIVE",
        Armory => "ARMORY",
        CarePackage => "OPEN",
        AmmoCrate => "AMMO",
        not null => "USE",
        _ => gear.SentryPickupFocused ? "MOVE" : WeaponDropVisuals.TouchVerb ?? "THROW",
    };

    /// <summary>News in the middle of the screen come first.</summary>
    private bool MayVote()
    {
        if (WaveDirector.I.Live() is not { Phase: WavePhase.Intermission or WavePhase.WaveComplete, LocalReady: false })
        {
            // Forgets the wait, so that the next break between waves starts its own.
            _readySince = -1f;
            return false;
        }

        // Only the first pass sets the start. If a banner is up from second 10 on, the button
        // appears when it goes, or at second 16 at the latest; with no news it appears at once.
        if (_readySince < 0f) _readySince = Clock.UnscaledTime;
        return Clock.UnscaledTime - _readySince >= ReadyWaits || !HudCentre.AnyLive(CentreChannel.Banner, CentreChannel.WaveCard);
    }

    /// <summary>
    /// Checked from the strongest rule down: pause is there even for the dead, and a downed player
    /// keeps only firing, aiming and reloading, whatever the layout.
    /// </summary>
    private bool IsOfUse(TouchKey key)
    {
        if (key == TouchKey.Pause) return true;
        if (_now.Dead) return false;
        if (_now.Downed) return key is TouchKey.Fire or TouchKey.LeftFire or TouchKey.Ads or TouchKey.Reload;
        var layout = MobileControlSettings.Layout;
        // Melee in the Clean layout needs an enemy within 4 metres, in Classic nothing, and
        // otherwise a dog on the player. The scan stands last in its condition, so it runs only
        // when its answer counts. SlotOf has a slot for each of the three keys that share an arm,
        // so Value can't fail there.
        return key switch
        {
            TouchKey.Swap     => layout != TouchTable.Simple || _now.CanSwap,
            TouchKey.Use      => _now.Verb is not null,
            TouchKey.Ready    => _now.Ready,
            TouchKey.Cmd      => _now.Squad,
            TouchKey.Launcher => _now is { Launcher: true, Pinned: false },
            TouchKey.Melee    => _now.Pinned || layout == TouchTable.Classic || (layout == TouchTable.Clean && EnemyWithin(MeleeReach)),
            TouchKey.Claymore => _now.HoldsClaymore || Wheel[GadgetSlot.Claymore].Usable,
            TouchKey.Sentry   => _now.CarriesSentry || Wheel[GadgetSlot.Sentry].Usable,
            TouchKey.Flashbang or TouchKey.C4 or TouchKey.Support => Wheel[SlotOf(key)!.Value].Usable,
            TouchKey.Tilt     => MotionSensor.Gravity.Present,
            _                 => true,
        };
    }

    private bool EnemyWithin(float reach)
    {
        // Between scans the last answer stands for up to 0.1 seconds. It doesn't note the reach it
        // was found with, so all callers have to ask for the same one.
        if (Clock.UnscaledTime < _scanAt) return _enemyNear;
        (_scanAt, _enemyNear) = (Clock.UnscaledTime + MeleeScan, false);
        foreach (var enemy in Combatant.EnemySide)
            _enemyNear |= enemy.IsTargetable && Vector3.DistanceSquared(enemy.Transform.Position, _player.Transform.Position) <= reach * reach;
        return _enemyNear;
    }

    /// <summary>An open wheel lies over whatever is around its button, and so do the orders.</summary>
    private bool IsCovered(in HudButtonSpec row)
    {
        // The gadget button is spared, as the wheel belongs to it. With 0.3 of the diameter
        // instead of the full radius, a neighbour may reach a little under the rim: at a wheel
        // reach of 200 and a diameter of 100 it hides below a distance of 230, though the circles
        // meet at 250.
        if (Wheel.Spread && row.id != "Gadget" && this[TouchKey.Gadget] is { } gadget
            && Vector2.Distance(PlaceOf(row), gadget.Rect.Position) < TouchHudLayout.WheelReach(gadget.Skin.Diameter) + 0.3f * row.diameter) return true;
        // Here the circles must really overlap: diameters of 80 and 60 hide the button below a
        // distance of 70.
        if (!_orders.Expanded) return false;
        foreach (var option in _orders.Options)
            if (Vector2.Distance(PlaceOf(row), option.Rect.Position) < 0.5f * (row.diameter + option.Skin.Diameter)) return true;
        return false;
    }

    /// <summary>
    /// Null means that the button shows no count. Gadget is among those, since its slot changes
    /// with the wheel.
    /// </summary>
    private static GadgetSlot? SlotOf(TouchKey key) => key switch
    {
        TouchKey.Grenade   => GadgetSlot.Frag,
        TouchKey.Flashbang => GadgetSlot.Flash,
        TouchKey.C4        => GadgetSlot.C4,
        TouchKey.Claymore  => GadgetSlot.Claymore,
        TouchKey.Sentry    => GadgetSlot.Sentry,
        TouchKey.Support   => GadgetSlot.Support,
        _                  => null,
    };

    /// <summary>
    /// Within an arm, what is carried or held goes before the plain face, so the caption tells what
    /// a press does now. The texts of Verb and Swap are matched letter by letter here, so a new one
    /// in Read or VerbFor needs its icon here or gets the default. C4 shows REMOTE while its slot
    /// has Alt set, except with the remote in hand and charges left: two charges read C4, none
    /// REMOTE.
    /// </summary>
    private (string Icon, string Caption) Face(TouchKey key) => key switch
    {
        TouchKey.Fire or TouchKey.LeftFire => _now.CarriesSentry || _now.HoldsClaymore ? ("place", "PLACE") : _now.HoldsRemote ? ("remote", "DETONATE") : ("fire", "FIRE"),
        TouchKey.Ads       => _now.CarriesSentry ? ("close", "CANCEL") : _now.ShieldOnArm ? ("shield", PlayerEquipment.BlockWord) : ("ads", "AIM"),
        TouchKey.Reload    => ("reload", "RELOAD"),
        TouchKey.Jump      => ("jump", "JUMP"),
        TouchKey.Crouch    => ("crouch", "CROUCH"),
        TouchKey.Swap      => (_now.Swap switch { "SHIELD" => "shield", "ROCKET" => "rocket", _ => "swap" }, _now.Swap),
        TouchKey.Melee     => ("melee", _now.Pinned ? "KILL!" : "MELEE"),
        TouchKey.Launcher  => _player.LauncherActive ? ("fire", "RIFLE") : ("launcher", _player.Current switch { { HasUnderShotgun: true } => "12G", { HasLauncher: true } => "40MM", _ => "BOLTS" }),
        TouchKey.Use       => (_now.Verb switch { "ARMORY" => "armory", "REVIVE" => "revive", "OPEN" => "open", "AMMO" => "ammo", "MOVE" => "sentry", "THROW" => "frag", "SWAP" or "PICK UP" => "swap", _ => "use" }, _now.Verb == "MOVE" ? Loc.Sense("MOVE", "THING") : _now.Verb ?? "USE"),
        TouchKey.Grenade   => ("frag", "NADE"),
        TouchKey.Flashbang => ("flash", "FLASH"),
        TouchKey.Claymore  => _now.HoldsClaymore ? ("place", "PLACE") : ("claymore", "MINE"),
        TouchKey.Sentry    => _now.CarriesSentry ? ("close", "CANCEL") : (TouchIcons.ForSlot(GadgetSlot.Sentry, Wheel[GadgetSlot.Sentry]), "TURRET"),
        TouchKey.C4        => Wheel[GadgetSlot.C4].Alt && !(_now.HoldsRemote && Wheel[GadgetSlot.C4].Count > 0) ? ("remote", "REMOTE") : ("c4", "C4"),
        TouchKey.Support   => Wheel[GadgetSlot.Support].Support switch { SupportKind.CarePackage => ("care", "CARE PKG"), SupportKind.GuidedMissile => ("missile", "MISSILE"), _ => ("strike", "STRIKE") },
        TouchKey.Cmd       => ("cmd", "CMD"),
        TouchKey.Ready     => ("ready", "READY"),
        TouchKey.Boost     => ("boost", "BOOST"),
        TouchKey.Tilt      => ("tilt", _tilts ? "TILT ON" : "TILT"),
        _                  => ("pause", ""),
    };

    /// <summary>What calls for the thumb, 0 to 1; below 0 for nothing.</summary>
    private float Glow(TouchKey key, string id)
    {
        // What a new player is to press does nothing with a dog upon him, and lets go of a sentry that he carries.
        if (_coached.Key == key && _coached.Frame >= Clock.Frame - 1 && _now is { Pinned: false, CarriesSentry: false }) return _coached.Strength;
        // Swings between 0 and 1 about once a second, in unscaled time.
        var beat = 0.5f + 0.5f * MathF.Sin(6f * Clock.UnscaledTime);
        if ((key == TouchKey.Melee && _now.Pinned) || (key == TouchKey.Use && _now.Verb is "ARMORY" or "REVIVE") || (key == TouchKey.Gadget && Wheel.Spread)) return beat;
        if (key == TouchKey.Ads && _aimCue > 0f) return FeelV4Critic.AimCueAlpha(_aimCue, Clock.UnscaledTime);
        // Zero isn't the same as nothing, which is below zero: it marks a mode that is switched
        // on, without a call to press.
        if ((key == TouchKey.Launcher && (_player.LauncherActive || _player.RewardExplosiveSelected)) || (key == TouchKey.Tilt && _tilts)) return 0f;
        // Without a sight, nothing else shows that he still aims.
        if (key == TouchKey.Ads && _aimToggled && _player.Current is { data.RewardNoAdsSight: true }) return 0f;
        // From here on it is only about introductions in the Simple layout. A button that glows
        // for one of the reasons above returns earlier and isn't counted as met yet.
        if (MobileControlSettings.Layout != TouchTable.Simple || !SimpleTouchRules.Appears(id)) return -1f;
        // Each of those that come and go introduces itself once.
        if (_met.Add(id))
        {
            // Add is true only for an id that is new to the set, so the settings are written once
            // for each button.
            MobileControlSettings.SetSimpleSeen(_met);
            _pulses[key] = Clock.UnscaledTime;
        }

        // The start time stays in the dictionary; once Pulse no longer gives more than 0, the
        // result is -1 again.
        return _pulses.TryGetValue(key, out var since) && SimpleTouchRules.Pulse(Clock.UnscaledTime - since) is var pulse and > 0f ? pulse : -1f;
    }
}
