/*
 * Lets the owner carry a sentry, shows where it would stand and puts it down. SentryKey begins
 * with one from the pouch, ShowPicked with a standing one that the host has released. Meanwhile
 * Fill gathers presses, Tick has SentryCarryRules turn them into a step, and Show draws the
 * ghosts. A pouch sentry leaves the hands when it is sent to the host, which may refund it; for a
 * moved one the carry stays on and waits for the answer, at most AnswerTime. Begin adds the input
 * source and End removes it, so a carry must finish through End.
 */
namespace Quellor;

// A sentry in the owner's hands: from the pouch for the first time, or one that stood somewhere and is moved.
public sealed partial class PlayerEquipment
{
    /// <summary>
    /// The slope is the least Y of the ground's normal: 0.7 allows about 45 degrees. The host's
    /// IsRoomForSentry uses it too.
    /// </summary>
    private const float SentrySlope = 0.7f, SentryAhead = 1.2f;

    /// <summary>Metres: how far its feet stand apart from its middle, and how much lower one may stand.</summary>
    private const float FootAway = 0.38f, FootBelow = 0.3f;

    private static readonly Color ReplacedTint = new(1f, 0.16f, 0.12f);

    private readonly SentryCarry _carry;

    /// <summary>
    /// A field initialiser can't hand over this, so the carry is made here.
    /// </summary>
    public PlayerEquipment() => _carry = new SentryCarry(this);

    /// <summary>The hands are full with it; not while the host is asked to put it down.</summary>
    public bool IsCarryingSentry => _carry is { IsOn: true, Waits: false };

    /// <summary>What he carries throws grenades.</summary>
    internal bool CarriesGrenadeSentry => _carry.IsGrenade;

    /// <summary>It would stand where its ghost is.</summary>
    public bool CarrySpotValid => _carry.Fits;

    /// <summary>It stood somewhere, and isn't from the pouch.</summary>
    public bool CarriesMovedSentry => _carry.Moves;

    /// <summary>Putting it down removes the one that glows red.</summary>
    public bool CarryReplaces => _carry.Replaces;

    /// <summary>The player looks at one of his own that can be moved.</summary>
    public bool SentryPickupFocused => _carry.Focus.Exists();

    /// <summary>0 to 1 while the key is held.</summary>
    public float SentryPickupProgress => _carry.Progress;

    /// <summary>Into the pouch, or to where it stood.</summary>
    internal void PutSentryAway()
    {
        if (IsCarryingSentry) _carry.PutAway(quietly: false);
    }

    /// <summary>Owner: what is carried, or looked at to be picked up.</summary>
    private sealed partial class SentryCarry(PlayerEquipment gear) : IInputSource
    {
        /// <summary>Seconds after which an answer that never came is no longer waited for.</summary>
        private const float AnswerTime = 3f;

        private readonly SentryGhost _ghost = new("SentryGhost"), _replaced = new("SentryReplaceMark");
        private SentryView? _moved;
        /// <summary>
        /// Kept apart from the view, so that Placed and Lost can still match the host's id when the
        /// view is gone.
        /// </summary>
        private int _movedId;
        private bool _grenade, _moves, _goesBack;
        private float _since, _sprinted, _waitsUntil = -1f;
        private bool _fire, _away, _aimed;
        private Vector3 _lastPlace;

        public bool IsOn { get; private set; }

        /// <summary>
        /// Below zero no answer is due; otherwise the field holds the clock time at which waiting
        /// stops.
        /// </summary>
        public bool Waits => _waitsUntil >= 0f;

        /// <summary>
        /// Show works it out for the ghost; Place tests the spot again instead of relying on it.
        /// </summary>
        public bool Fits { get; private set; }

        public bool Replaces { get; private set; }

        public bool IsGrenade => _grenade;

        /// <summary>
        /// End doesn't reset it, so the carry reads it only while IsOn holds.
        /// </summary>
        public bool Moves => _moves;

        private PlayerCombat Player => gear._combat!;

        public void Fill(ref InputFrame frame)
        {
            if (!gear.Exists() || !IsOn || Waits) return;
            // Added up rather than overwritten, so that a press lasts until Tick has read it.
            _fire |= frame.firePressed;
            // On a pad, the button that crouches puts things away.
            var back = frame.crouchPressed && GameSettings.Prompts == GameSettings.PromptScheme.Gamepad;
            // Aiming counts only when newly pressed. Begin sets _aimed, so a player who was
            // already aiming must let go and aim again to put the sentry away.
            _away |= (frame.aimHeld && !_aimed) || frame.swapPressed || frame.slotPressed != 0 || back;
            _aimed = frame.aimHeld;
            EmptyHands(ref frame);
            if (back) frame.crouchPressed = frame.crouchHeld = false;
            // Nothing else may be thrown, planted or used with the sentry in the hands;
            // sentryPressed stays, because Tick reads it.
            frame.grenadePressed = frame.flashPressed = frame.c4Pressed = frame.claymorePressed = frame.strikePressed = frame.interactPressed = frame.interactHeld = false;
        }

        /// <param name="moved">Null for the one from the pouch.</param>
        public void Begin(SentryView? moved)
        {
            _pickingUp = -1f;
            // Ends a carry that is still running, so that the input source isn't added twice.
            End();
            (IsOn, _moved, _moves, _movedId) = (true, moved, moved.Exists(), moved.Live()?.SentryId ?? 0);
            _grenade = moved.Live()?.Grenade ?? gear.CarriedSentryIsGrenade;
            (_since, _sprinted, _lastPlace, _fire, _away, _aimed, _goesBack) = (Clock.Time, 0f, gear.Transform.Position, false, false, true, true);
            gear.PutAway();
            Player.Current?.CancelReload();
            Player.Current?.CancelLauncherReload();
            Player.input!.extraSources.Add(this);
            Player.OwnerSound(Sfx.WeaponSwap, 0.6f, 0.85f);
        }

        public void End()
        {
            if (!IsOn) return;
            (IsOn, _moved, _waitsUntil, Fits, Replaces) = (false, null, -1f, false, false);
            // Destroy comes through here too, when the combat or its input may be gone, hence the
            // Live checks.
            if (gear._combat.Live()?.input.Live() is { } input) input.extraSources.Remove(this);
            _ghost.Hide();
            _replaced.Hide();
        }

        public void Destroy()
        {
            End();
            _ghost.Destroy();
            _replaced.Destroy();
        }

        /// <summary>The host says that it stands again.</summary>
        public void Placed(int id, bool grenade)
        {
            // Worked out before End, which clears IsOn. News of another sentry leaves the carry
            // alone.
            var held = IsOn && _moves && _movedId == id;
            if (held) End();
            Player.ShowToast(held && _goesBack ? $"{ShortName(grenade)} put back" : $"{NameOf(grenade)} moved");
        }

        /// <summary>The one in the hands, or the one asked for, is no more.</summary>
        public void Lost(int id)
        {
            if (_asked == id) _pickingUp = -1f;
            if (IsOn && _moves && _movedId == id) End();
        }

        public void Refused(int id)
        {
            // A refusal belongs to the put-down if one is waited for, else to the pick-up. When
            // neither is pending, as after the time ran out, it does nothing.
            if (IsOn && Waits)
            {
                _waitsUntil = -1f;
                gear.Deny("Can't deploy the sentry here", 0.4f);
            }
            else if (_pickingUp >= 0f)
            {
                _pickingUp = -1f;
                gear.Deny("Can't move the sentry right now", 0.4f);
            }
        }

        /// <returns>Whether the sentry key has been used.</returns>
        public bool Tick(in InputFrame frame)
        {
            // With no answer in time the sentry counts as held again, and the player can try once
            // more.
            if (Waits && Clock.Time > _waitsUntil) _waitsUntil = -1f;
            if (!IsOn)
            {
                LookForOne(frame);
                return false;
            }

            var place = gear.Transform.Position;
            // Only ground covered while sprinting counts; _lastPlace follows on every tick, so a
            // walk between two sprints isn't added.
            if (Player.motor.Live() is { IsSprinting: true }) _sprinted += Maths.FlatDistance(place, _lastPlace);
            _lastPlace = place;
            var step = SentryCarryRules.Next(new SentryCarryNow(
                Waits, (!_moves && gear.Sentries < 1) || !gear.CanStillHold, MenuScreen.HasHands || frame.pausePressed || GameSession.I.Live() is { IsPaused: true },
                Player.Disabled, Clock.Time - _since, _sprinted, _fire, frame.sentryPressed, _away));
            // Cleared whether or not the rules used them, so a press that came too early doesn't
            // act later.
            _fire = _away = false;
            switch (step)
            {
                case SentryCarryStep.Place: Place(); break;
                // One from the pouch can simply vanish from the hands, as Place alone takes it off
                // the count. A moved one exists on the host and has to stand somewhere.
                case SentryCarryStep.Drop when !_moves: End(); break;
                case SentryCarryStep.Drop: PutNearby(); break;
                case SentryCarryStep.PutAway or SentryCarryStep.PutAwayQuietly: PutAway(quietly: step == SentryCarryStep.PutAwayQuietly); break;
            }

            return frame.sentryPressed;
        }

        public void Show()
        {
            if (!IsOn || Waits || Player.Disabled || gear.Health is { IsDead: true })
            {
                _ghost.Hide();
                _replaced.Hide();
                return;
            }

            Fits = gear.FindSentrySpot(gear.Ahead, SentryAhead, out var at);
            _ghost.Show(_grenade, _moved.Live() is { Armored: true }, at, Look.YawOf(gear.Ahead), (Fits ? PlayerEquipment.Fits : DoesNotFit) with { A = 0.5f });
            var weakest = !_moves && gear.WouldReplace ? gear.ReplacedSentry : null;
            Replaces = weakest.Exists();
            // The mark's opacity swings between 0.28 and 0.55, a little over once a second, and it
            // is drawn slightly larger than the sentry it covers.
            if (!weakest.Exists()) _replaced.Hide();
            else _replaced.Show(weakest.Grenade, weakest.Armored, weakest.Transform.Position, Look.YawOf(weakest.Transform.Forward), ReplacedTint with { A = 0.28f + 0.27f * (0.5f + 0.5f * MathF.Sin(8f * Clock.Time)) }, 1.06f);
        }

        private void Place()
        {
            if (!gear.FindSentrySpot(gear.Ahead, SentryAhead, out var at))
            {
                gear.Deny("Move the sentry to a valid spot", 0.4f);
                return;
            }

            gear._throwCooldown = ThrowPause;
            gear.Plants++;
            AudioPlayer.CueOwner(Player, "Device/sentry__deploy", Sfx.Beep, 0.6f, 0.8f);
            var yaw = Look.YawOf(gear.Ahead);
            if (!_moves)
            {
                var grenade = _grenade;
                End();
                // The count and the deadline change before the send: on the host a refund can
                // arrive within it, and TakeSentryBack then clears _sentryDueBy.
                gear.AddSentries(-1);
                gear._sentryDueBy = Clock.Time + AnswerTime;
                PlaceSentry.Send(gear, (at, yaw, grenade));
            }
            else
            {
                // Without must, a spot that the host turns down leaves the sentry in the hands,
                // and Refused ends the wait.
                Ask(at, yaw, hasSpot: true, must: false);
            }
        }

        public void PutAway(bool quietly)
        {
            Player.OwnerSound(Sfx.WeaponSwap, 0.5f, 1.15f);
            if (!_moves)
            {
                if (!quietly) Player.ShowToast($"{ShortName(_grenade)} put away");
                End();
                return;
            }

            // With hasSpot false the host ignores this position and yaw and uses the sentry's last
            // Place, or room beside it.
            Ask(gear.Transform.Position, 0f, hasSpot: false, must: true);
        }

        /// <summary>Somewhere around, else where it stood: whoever goes down can't hold it.</summary>
        private void PutNearby()
        {
            // Up to 16 tries: eight directions at 1.2 m, straight ahead first, then the same at
            // 0.8 m. The first that fits is sent; must makes the host put the sentry back if it
            // disagrees.
            foreach (var distance in (ReadOnlySpan<float>)[SentryAhead, 0.8f])
                foreach (var turn in (ReadOnlySpan<float>)[0f, 45f, -45f, 90f, -90f, 135f, -135f, 180f])
                {
                    var way = Vector3.Transform(gear.Ahead, Look.Yaw(turn));
                    if (!gear.FindSentrySpot(way, distance, out var at)) continue;
                    Ask(at, Look.YawOf(way), hasSpot: true, must: true);
                    return;
                }

            Ask(gear.Transform.Position, 0f, hasSpot: false, must: true);
        }

        /// <summary>The host may answer before this returns.</summary>
        private void Ask(Vector3 at, float yaw, bool hasSpot, bool must)
        {
            (_waitsUntil, _goesBack) = (Clock.Time + AnswerTime, !hasSpot);
            PutSentryDown.Send(gear, (_movedId, at, yaw, hasSpot, must));
        }
    }

    private Vector3 Ahead => Transform.Forward.Flat().Direction(Vector3.UnitZ);

    private bool CanStillHold => _combat.Live() is { DogPinned: false } && Health is null or { IsAlive: true } && GameSession.I.Live() is not { IsDecided: true };

    /// <summary>
    /// The owner's forecast of the loop in ServerPlaceSentry, counted from views instead of the
    /// host's list. Both conditions have to change together, or the red mark misleads.
    /// </summary>
    internal bool WouldReplace => ActiveSentryCount >= SentryRoom || TeamGearRules.ReplacesOwn(Players, TeamSentryViews, ActiveSentryCount, TeamGearRules.TeamSentries);

    private void SentryKey()
    {
        if (Sentries < 1) Deny(SupportStation.LockedText(SupportKind.Sentry) ?? RefusedAtArmory(GadgetSlot.Sentry) ?? "No sentry - buy one at the equipment armory");
        else if (ShieldWantsArm || RocketIsRaised) Deny($"Sling the {(ShieldWantsArm ? "riot shield" : "rocket launcher")} to deploy the sentry", 0.4f);
        else if (!MayDeploySentry) Deny(TeamGearRules.LimitToast(sentry: true));
        else
        {
            // The pouch still holds it after this; only Place takes one off.
            _carry.Begin(moved: null);
            if (ActiveSentryCount >= SentryRoom) _combat!.ShowToast($"MAX {SentryRoom} SENTRIES · PLACING REPLACES THE RED ONE");
        }
    }

    /// <summary>Level ground with room for it, in reach and not behind a wall.</summary>
    /// <param name="at">Where its ghost stands, also when it doesn't fit.</param>
    private bool FindSentrySpot(Vector3 way, float distance, out Vector3 at)
    {
        var chest = Transform.Position + Vector3.UnitY;
        var blocked = Physics.Ray(chest, way, distance, Combatant.EnvMask, out var wall);
        // Stops 0.3 m short of a wall, but at least 0.2 m ahead: a wall at 0.9 m puts the ghost at
        // 0.6 m, still marked as not fitting.
        var above = chest + way * (blocked ? Math.Max(0.2f, wall.Distance - 0.3f) : distance);
        var grounded = Physics.Ray(above, -Vector3.UnitY, GroundBelow, Combatant.EnvMask, out var ground);
        at = grounded ? ground.Point : above - Vector3.UnitY;
        var pivot = at + Vector3.UnitY * SentryView.PivotHeight;
        // The margins are wider than in the host's IsRoomForSentry (0.25 against 0.2, 0.9 against
        // 0.6, 1.3 against 1), so that a spot shown as good is seldom refused. Keep them so.
        return !blocked && grounded && ground.Normal.Y > SentrySlope && HasFooting(at, way) && !Physics.CheckSphere(pivot, 0.25f, Combatant.ShownMask) && !Physics.Line(chest, pivot, Combatant.ShownMask)
            && !SentryView.Crowded(at, 0.9f) && !CarePackage.Crowded(at, 1.3f) && !ExtractionHelicopter.Needs(at);
    }

    /// <summary>No leg hangs over an edge.</summary>
    private static bool HasFooting(Vector3 at, Vector3 way)
    {
        // Three feet, at 60, 180 and 300 degrees from the way it faces. Each ray starts 0.3 m
        // above the sentry's base and reaches 0.3 m below it.
        for (var turn = 60f; turn < 360f; turn += 120f)
        {
            var foot = at + Vector3.Transform(way, Look.Yaw(turn)) * FootAway + Vector3.UnitY * FootBelow;
            if (!Physics.Ray(foot, -Vector3.UnitY, 2f * FootBelow, Combatant.EnvMask, out _)) return false;
        }

        return true;
    }
}
