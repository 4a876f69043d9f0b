/*
 * Finds the standing sentry that the owner looks at and asks the host for it once the use key has
 * been held long enough. Tick calls LookForOne while nothing is carried; Find picks the sentry,
 * and Focus and Progress show the state. The host answers through Begin or Refused, and until then
 * _pickingUp blocks another request, for at most PickUpTime.
 */
namespace Quellor;

// Picking one up again: look at it and hold the use key.
public sealed partial class PlayerEquipment
{
    private sealed partial class SentryCarry
    {
        private const float Reach = 2f, Rise = 1.6f, HoldTime = 0.75f, PickUpTime = 2f;

        /// <summary>Metres beside the sentry that the player may look, and how far along his view it may be.</summary>
        private const float Beside = 0.5f, Along = 3.2f;

        private float _held, _pickingUp = -1f;
        private int _asked;
        private bool _mustRelease;

        public SentryView? Focus { get; private set; }

        public float Progress => Focus.Exists() ? Maths.Clamp01(_held / HoldTime) : 0f;

        /// <summary>
        /// Anything else that wants the use key goes first, and a pending request counts as busy
        /// hands.
        /// </summary>
        private bool HandsAreFree =>
            gear is { CanHoldGear: true, ShieldWantsArm: false, RocketIsRaised: false } && _pickingUp < 0f && gear._pending is null && !gear.FlyingMissile && !Player.FocusedInteractable.Exists()
            && !GrenadeIndicator.HasUseKey && !MenuScreen.HasHands;

        private void LookForOne(in InputFrame frame)
        {
            if (_pickingUp >= 0f && Clock.Time - _pickingUp > PickUpTime) _pickingUp = -1f;
            var free = HandsAreFree;
            // A key held while the hands were busy must be let go first, so that one long press
            // can't use something else and then take the sentry.
            if (!frame.interactHeld) _mustRelease = false;
            else if (!free) _mustRelease = true;
            var focus = free && gear._sentryViews.Count > 0 ? Find() : null;
            if (focus != Focus) _held = 0f;
            Focus = focus;
            if (focus is null || !frame.interactHeld || _mustRelease)
            {
                _held = 0f;
                return;
            }

            if ((_held += Clock.Delta) < HoldTime) return;
            (_mustRelease, _held, _pickingUp, _asked, Focus) = (true, 0f, Clock.Time, focus.SentryId, null);
            Player.SpendUse();
            AudioPlayer.CueOwner(Player, "Device/sentry__off", Sfx.Beep, 0.4f, 0.9f);
            // Sent last: on the host the answer can arrive within the call, and it has to find
            // _pickingUp already set to clear it.
            PickUpSentry.Send(gear, focus.SentryId);
        }

        private SentryView? Find()
        {
            if (Player.rig.Live() is not { } eyes) return null;
            SentryView? best = null;
            var nearest = Along;
            foreach (var sentry in gear._sentryViews)
            {
                if (sentry.Carried || sentry.Health.IsDead) continue;
                var foot = sentry.Transform.Position;
                var away = foot - gear.Transform.Position;
                if (Math.Abs(away.Y) > Rise || away.Flat().Length() > Reach) continue;
                // The height at which the view passes nearest to it.
                var (eye, way) = (eyes.AimOrigin, eyes.AimForward);
                var level = way.Flat().LengthSquared();
                // With the eye at 1.6 m, a view of 0.8 forward and 0.6 down and a sentry 1.5 m
                // ahead, this gives 1.2 / 0.64 = 1.875, so the view passes it at a height of 0.475
                // m.
                var along = level < 0.0001f ? 0f : Math.Max(0f, Vector3.Dot((foot - eye).Flat(), way.Flat()) / level);
                var body = foot with { Y = Math.Clamp(eye.Y + way.Y * along, foot.Y + 0.15f, foot.Y + 1.4f) };
                along = Math.Max(0f, Vector3.Dot(body - eye, way));
                // The limit starts at Along and shrinks to the best so far, so the nearest along
                // the view wins.
                if (along > nearest || Vector3.Distance(eye + way * along, body) > Beside || Physics.Line(eye, foot + Vector3.UnitY * 0.9f, Combatant.EnvMask)) continue;
                (best, nearest) = (sentry, along);
            }

            return best;
        }
    }
}
