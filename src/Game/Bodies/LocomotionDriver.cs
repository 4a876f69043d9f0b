namespace Quellor;

/// <summary>Which set of movements a body walks with.</summary>
public enum LocomotionStyle { Rifle, Heavy, Shield }

/// <summary>
/// Turns how a body moves into what its animator plays: steps as fast as the ground goes by, turns on the spot, crouching,
/// lying, falling. Also takes requests for reloads, throws, hits and helping hands. One a body, ticked once a frame.
/// </summary>
public sealed partial class LocomotionDriver
{
    /// <summary>What the body is about to do.</summary>
    public struct Intent
    {
        public bool crouch;

        /// <summary>From 0 to 1.</summary>
        public float aim;

        public bool allowSprint;

        /// <summary>Factor on the pace of the steps; 0 means 1.</summary>
        public float rateScale;

        /// <summary>The body faces one way: the model turns with it at once.</summary>
        public bool lockYaw;

        public bool prone;

        /// <summary>Firing while lying, from 0 to 1.</summary>
        public float fire;
    }

    /// <summary>Metres by which this body's feet stand further out.</summary>
    public readonly float stance;

    /// <summary>Share of the upper body's clip that shows during a reload.</summary>
    public float ReloadClipWeight = 1f;

    public LocomotionDriver(HumanoidPuppet puppet, Transform owner, uint seed, float heaviness, LocomotionStyle style) => Style = style;

    /// <summary>It lies down (true) or gets up.</summary>
    public event Action<bool>? ProneStarted;

    public LocomotionStyle Style { get; private set; }

    /// <summary>Degrees by which the model is turned against the body.</summary>
    public float Lag { get; private set; }

    /// <summary>Degrees forward.</summary>
    public float Lean { get; private set; }

    /// <summary>Metres by which the hips bob.</summary>
    public float HipDrop { get; private set; }

    /// <summary>Metres per second over the ground.</summary>
    public float Speed { get; private set; }

    public bool Turning { get; private set; }

    public bool Kneeling { get; private set; }

    public bool CanKneel => false;

    public bool Airborne { get; private set; }

    /// <summary>Seconds that it has been ticked.</summary>
    public float Clock { get; private set; }

    public float ProneWeight => 0f;

    public bool ProneSettled => false;

    /// <summary>How far a reload is, from 0 to 1, or -1.</summary>
    public float Reload01 => -1f;

    public bool UpperIsReload { get; private set; }

    /// <summary>Weight of a clip on the upper body, and what is left of it during a reload.</summary>
    public float UpperWeight { get; private set; }

    public float UpperLayerW => UpperWeight;

    public float HoldWeight { get; private set; }

    public bool BaseClipOwned => false;

    public int BaseHold { get; private set; }

    public int UpperHold { get; private set; }

    public int UpperOneShot => 0;

    public float UpperOneShotTime => -1f;

    public float CyclePhase => 0f;

    public static uint Hash(ulong id) => (uint)id;

    public static float Rnd(uint seed, int index) => 0f;

    /// <param name="velocity">Of the body, in the world.</param>
    public void Tick(float dt, Vector3 velocity, in Intent intent) => ProneStarted?.Invoke(false);

    public void SetStyle(LocomotionStyle style) => Style = style;

    public void SetKneel(bool on) { }

    /// <summary>From lying on the back to the feet.</summary>
    public bool PlayGetUp(float seconds) => false;

    /// <param name="travelLocal">The way the shot travels, seen from the body.</param>
    public void PlayHitReaction(Vector3 travelLocal, float weight) { }

    public void PlayHitReaction(Vector3 travelLocal, float weight, bool big) { }

    public void PlayShieldBlock(float weight) { }

    public void PlayShieldHitFlinch(float weight) { }

    public bool PlayStagger() => false;

    public bool PlayFullBody(int state, float seconds, float fade) => false;

    public bool PlayRevive(float elapsed) => false;

    public bool PlayDownedLoop(float loopTime, float fade) => false;

    public void PlayHelpUp(float elapsed) { }

    public void PlayDownedGetUp(float elapsed) { }

    public bool PlayRepair(float elapsed) => false;

    public void PlayRepairExit() { }

    public void StopBaseHold(float fade) { }

    public void SetUpperHold(int state, int enterVia, float enterSeconds, float fade) { }

    public void PlayUpperOneShot(int state, float seconds, float startAt, float fade) { }

    public void SetHands(int state, float weight) { }

    public void PlayReload(float seconds) { }

    public void PlayUpper(int state, float seconds, float clipOffset) { }

    public void StopReload() { }

    public static float Smooth(float x) => Maths.SmoothStep(0f, 1f, x);

    /// <summary>The left hand's way through a reload.</summary>
    public static Vector3 ReloadHand(float t, Vector3 grip, Vector3 mag, Vector3 pouch, Vector3 gunUp) => grip;

    /// <summary>A step is heard.</summary>
    public static void StepSound(Vector3 foot, float volume, bool running) { }
}
