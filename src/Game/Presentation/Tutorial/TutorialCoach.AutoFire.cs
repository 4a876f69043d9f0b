namespace Quellor;

// On the glass a gun may fire by itself. A new player is told so the first time it does, or he wonders who pulled the trigger.
public sealed partial class TutorialCoach
{
    private bool _fired;

    private static bool FiresItself => Device.Hands == Hands.Touch && MobileControlSettings.FireMode == FireMode.Auto;

    private void TickAutoFire()
    {
        var fires = FiresItself && AutoFire.Firing;
        // Whoever held back in the first wave has the step behind him, but has read nothing.
        if (fires && !_fired && !IsShown(TutJit.J7AutoFire)) ExplainAutoFire();
        _fired = fires;
        if (ShownFor(TutJit.J7AutoFire) >= TutorialRules.TimedChip) End(TutJit.J7AutoFire);
    }

    /// <summary>In the lesson it is one of the steps, later a hint.</summary>
    private void ExplainAutoFire()
    {
        if (_core && _seen.Wave == 1)
        {
            Learn(TutStep.C3aAutoFire);
            Ask(TutStep.C3aAutoFire);
        }
        else if (HudPrefs.Hints) Offer(TutJit.J7AutoFire);
        else return;
        Give(TutJit.J7AutoFire);
    }
}
