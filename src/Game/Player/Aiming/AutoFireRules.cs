namespace Quellor;

/// <summary>Why a gun that fires by itself doesn't.</summary>
public enum AutoFireBlock : byte { None, Off, Weapon, Reloading, Sprinting, Menu, Gear, Busy, Empty, NoTarget, OutOfRange, Reacting }

/// <param name="Automatic">Fires as long as the trigger is held.</param>
/// <param name="TapInterval">Seconds between two pulls.</param>
/// <param name="Range">Metres up to which it fires by itself; from the hip it may be less.</param>
/// <param name="AirRange">The same against aircraft.</param>
public readonly record struct AutoFireGun(bool Marksman, bool ScopedIn, bool LauncherUp, bool Automatic, float TapInterval, float Range, float AirRange, bool Empty, float HipSpread, bool Aiming);

/// <param name="Manual">The player has his finger on the trigger.</param>
public readonly record struct AutoFireInput(bool Enabled, bool Menu, bool Gear, bool Busy, bool Reloading, bool Sprinting, bool Manual, AimAssist.Aimed Aimed, AutoFireGun Gun, float Now, float Delta);

/// <summary>When a gun fires by itself, and when it waits for the player.</summary>
public static class AutoFireRules
{
    /// <summary>Seconds of steady aim before the first shot; less when somebody is close.</summary>
    private const float ReactionDelay = 0.2f, CloseReaction = 0.1f, CloseRange = 5f;

    /// <summary>Seconds for which a target may slip out of the crosshair.</summary>
    private const float LoseGrace = 0.12f;

    private const float MinTap = 0.13f, TapSlack = 0.02f;

    /// <summary>Metres.</summary>
    private const float MaxRange = 60f, MinRange = 8f, AirMaxRange = 80f, EdgeHold = 1f, MineSafeMargin = 1.5f;

    /// <summary>From the hip a gun reaches as far as its shots still fall within this of the aim.</summary>
    private const float HipHitRadius = 0.6f;

    public static float EffectiveRange(float falloffEnd, float range) => Math.Max(MinRange, Math.Min(Math.Min(range, falloffEnd), MaxRange));

    public static float AirRange(float range) => Math.Clamp(range, 0f, AirMaxRange);

    public static float HipRange(float range, float spread, bool aiming) =>
        spread <= 0f || aiming ? range : Math.Clamp(HipHitRadius / MathF.Tan(spread * Maths.DegreesToRadians), Math.Min(MinRange, range), range);

    public static bool MineSafe(float nearestFriend, float blastRadius) => blastRadius + MineSafeMargin < nearestFriend;

    /// <summary>A sprint is no reason: it ends for a target.</summary>
    public static AutoFireBlock Blocked(in AutoFireInput input) =>
        !input.Enabled ? AutoFireBlock.Off
        : input.Menu ? AutoFireBlock.Menu
        : input.Gear ? AutoFireBlock.Gear
        : input.Gun is { Marksman: true, ScopedIn: false } or { LauncherUp: true } ? AutoFireBlock.Weapon
        : input.Reloading ? AutoFireBlock.Reloading
        : input.Busy ? AutoFireBlock.Busy
        : input.Gun.Empty ? AutoFireBlock.Empty
        : AutoFireBlock.None;

    /// <summary>It is worth looking for one: to fire at, to turn the crosshair red, or to ask for the scope.</summary>
    public static bool WantsTarget(in AutoFireInput input) => Blocked(input) == AutoFireBlock.None || OnlyLacksScope(input);

    /// <summary>A marksman's rifle waits for its scope, and for nothing else.</summary>
    private static bool OnlyLacksScope(in AutoFireInput input) =>
        input.Gun is { Marksman: true, ScopedIn: false, LauncherUp: false } && Blocked(input with { Gun = input.Gun with { ScopedIn = true } }) == AutoFireBlock.None;

    public static void Step(ref AutoFireState state, in AutoFireInput input, out bool held, out bool pressed)
    {
        held = pressed = state.Red = state.HoldsSprint = state.WantsScope = false;
        var (gun, aimed) = (input.Gun, input.Aimed);
        if (Blocked(input) is not AutoFireBlock.None and var why)
        {
            state.Reset(why);
            state.WantsScope = why == AutoFireBlock.Weapon && aimed.Id != 0 && aimed.Distance <= gun.Range && OnlyLacksScope(input);
            return;
        }

        var range = aimed.Flies ? Math.Max(gun.Range, gun.AirRange) : HipRange(gun.Range, gun.HipSpread, gun.Aiming);
        if (state.Firing && aimed.Id == state.Target) range += EdgeHold;
        var inRange = aimed.Id != 0 && aimed.Distance <= range;
        if (input.Manual)
        {
            state.Reset(AutoFireBlock.None);
            state.Red = inRange;
            return;
        }

        var fired = state.Firing;
        if (inRange)
        {
            if (!fired && aimed.Id != state.Target) state.OnFor = 0f;
            (state.OffFor, state.Target, state.HoldsSprint, state.Red) = (0f, aimed.Id, input.Sprinting, true);
            state.OnFor += input.Delta;
            if (!fired && state.OnFor < (aimed.Distance <= CloseRange ? CloseReaction : ReactionDelay))
            {
                state.Last = AutoFireBlock.Reacting;
                return;
            }
        }
        else
        {
            state.OffFor += input.Delta;
            if (!fired || state.OffFor > LoseGrace)
            {
                (state.Firing, state.OnFor) = (false, 0f);
                state.Last = input.Sprinting ? AutoFireBlock.Sprinting : aimed.Id != 0 ? AutoFireBlock.OutOfRange : AutoFireBlock.NoTarget;
                return;
            }
        }

        (state.HoldsSprint, state.Firing, state.Red, state.Last) = (input.Sprinting, true, true, AutoFireBlock.None);
        if (gun.Automatic)
        {
            (held, pressed) = (true, !fired);
        }
        else if (!fired || input.Now >= state.NextTapAt)
        {
            held = pressed = true;
            state.NextTapAt = input.Now + Math.Max(MinTap, gun.TapInterval) + TapSlack;
        }
    }
}

/// <summary>What is remembered from one frame to the next.</summary>
public struct AutoFireState
{
    /// <summary>Seconds for which the target has been in the crosshair, or out of it.</summary>
    public float OnFor, OffFor;

    public float NextTapAt;
    public int Target;
    public bool Firing;
    public AutoFireBlock Last;

    /// <summary>It could hit now.</summary>
    public bool Red;

    /// <summary>There is somebody to shoot at, so that the player has to walk.</summary>
    public bool HoldsSprint;

    /// <summary>It would fire if the player looked through the scope.</summary>
    public bool WantsScope;

    public void Reset(AutoFireBlock why) => this = new AutoFireState { Last = why };
}
