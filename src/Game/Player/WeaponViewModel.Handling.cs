namespace Quellor;

// What the hands do with the gun: reloads, pumps, bolts and blows. The left hand travels, the right one mostly keeps the grip.
public sealed partial class WeaponViewModel
{
    /// <summary>Below the view, where pouches are, as the eyes have it.</summary>
    private static readonly Vector3 PouchBelow = new(-0.20f, -0.44f, 0.30f);

    /// <summary>A gun that is filled from above goes lower, as the arm has to reach over it.</summary>
    private static readonly Vector3 LowReloadShift = new(-0.035f, -0.055f, 0.13f);

    private static readonly Vector3 ReloadShift = new(-0.035f, 0.020f, 0.05f), ReloadTurn = new(-15f, 9f, -32f);
    /// <summary>While the bolt is worked: low enough that the hand hides neither the fight nor the rounds that are left.</summary>
    private static readonly Vector3 BoltShift = new(-0.030f, -0.045f, 0.035f), BoltTurn = new(-3f, 2f, 6f);

    /// <summary>From the bolt's knob to the fist around it.</summary>
    private static readonly Vector3 BelowKnob = new(0.010f, -0.034f, -0.004f);

    private static readonly Vector3 Knob = new(0.054f, -0.033f, -0.019f);

    private static readonly Vector3 BlowShift = new(-0.10f, 0.05f, 0.13f), BlowTurn = new(-8f, -42f, 28f);

    /// <summary>From the hand beside an open drum to the loader behind it.</summary>
    private static readonly Vector3 LoaderInHand = new(0.026f, 0.018f, -0.001f);

    /// <summary>From a magazine's place to the hand that holds it.</summary>
    private static readonly Vector3 UnderMagazine = new(0f, -0.075f, 0.01f), OnTopMagazine = new(-0.030f, 0.012f, 0.12f);

    private ViewArms.Work _work;
    private float _tilt;

    /// <summary>The old magazine or the cases are out in this reload.</summary>
    private bool _emptied;

    /// <summary>The same place as the gun has it.</summary>
    private Vector3 Pouch => _gunRoot.InverseTransformPoint(Transform.TransformPoint(PouchBelow));

    private void Handle(ref Vector3 place, ref Quaternion turn, float blow, float delta)
    {
        var reloading = _gun!.IsReloading && _next is null;
        var loadsTube = _gun.LauncherReloading && _next is null;
        _tilt = Maths.MoveTowards(_tilt, reloading || loadsTube ? 1f : 0f, delta * 5f);
        var tilt = Maths.SmoothStep(0f, 1f, _tilt);
        if (!reloading) RestParts(delta);
        else if (_gun.data.reloadPerShell) LoadShell(_gun.ReloadProgress);
        else if (_art!.cylinder.Exists()) FillCylinder(_gun.ReloadProgress);
        else ChangeMagazine(_gun.ReloadProgress, _gun.LastReloadWasEmpty, ref tilt);

        if (loadsTube) LoadTube(_gun.LauncherReloadProgress);
        else ShowShell(false);
        place += (_art!.MagazineOnTop ? LowReloadShift : ReloadShift) * tilt;
        turn *= Look.Euler(ReloadTurn * tilt);
        place += BoltShift * _work.RightAway;
        turn *= Look.Euler(BoltTurn * _work.RightAway);
        if (blow < 0f) return;
        var swing = MathF.Sin(Maths.Clamp01(blow) * MathF.PI);
        place += BlowShift * swing;
        turn *= Look.Euler(BlowTurn * swing);
    }

    /// <summary>An empty magazine falls by itself, one with rounds left is put away. Then a full one comes up, and after an empty one the bolt.</summary>
    private void ChangeMagazine(float progress, bool wasEmpty, ref float tilt)
    {
        var seated = wasEmpty ? 0.62f : 0.80f;
        var (grab, gone, back) = (seated * 0.20f, seated * 0.44f, seated * 0.56f);
        var rest = _art!.magRest;
        var above = _art.MagazineOnTop;
        var hold = rest + (above ? OnTopMagazine : UnderMagazine);
        var pouch = Pouch;
        if (progress >= grab && !_emptied)
        {
            _emptied = true;
            if (wasEmpty) DropMagazine();
        }

        var down = progress < grab ? 0f : progress < gone ? Part(progress, grab, gone) : progress < back ? 1f : 1f - Part(progress, back, seated);
        if (_art.magazine.Exists())
        {
            _art.magazine.LocalPosition = rest + Way(hold, pouch, down, above) - hold;
            SetShown(_art.magazine, !(wasEmpty && _emptied && progress < back));
        }

        _work.Left = Way(hold, pouch, down, above);
        _work.LeftAway = Part(progress, 0f, grab);
        if (wasEmpty && !_art.TwoHanded && _art.slide.Exists())
        {
            // It stands open and falls shut by itself: no hand in front of so small a gun.
            _art.slide.LocalPosition = _art.slideRest - Vector3.UnitZ * SlideTravel * (1f - Part(progress, 0.80f, 0.84f));
            if (progress >= seated) _work.LeftAway = 1f - Part(progress, seated, 0.80f);
            return;
        }

        if (progress < seated) return;
        if (wasEmpty && progress < 0.92f)
        {
            // The slide is pulled and let go; guns without one have a catch on their left side.
            var pull = MathF.Sin(Part(progress, 0.70f, 0.88f) * MathF.PI);
            var reach = _art.slide.Exists() ? _art.slideRest + new Vector3(-0.03f, 0.005f, -0.045f * pull) : new Vector3(-0.034f + 0.010f * pull, -0.020f, 0.050f);
            if (_art.slide.Exists()) _art.slide.LocalPosition = _art.slideRest - Vector3.UnitZ * 0.045f * pull;
            _work.Left = Vector3.Lerp(hold, reach, Part(progress, seated, 0.70f));
            tilt *= 1f - 0.4f * Part(progress, 0.70f, 0.9f);
            return;
        }

        _work.LeftAway = 1f - Part(progress, wasEmpty ? 0.92f : seated, 1f);
    }

    /// <summary>Between the gun and the pouch. What lies on top is lifted off and carried around the gun's left side.</summary>
    private static Vector3 Way(Vector3 hold, Vector3 pouch, float down, bool above)
    {
        if (!above) return Vector3.Lerp(hold, pouch, down);
        var (lifted, beside) = (hold + new Vector3(-0.02f, 0.05f, 0f), hold + new Vector3(-0.16f, 0.02f, 0f));
        return down < 0.25f ? Vector3.Lerp(hold, lifted, down * 4f) : down < 0.55f ? Vector3.Lerp(lifted, beside, (down - 0.25f) / 0.3f) : Vector3.Lerp(beside, pouch, (down - 0.55f) / 0.45f);
    }

    /// <summary>From the pouch into the gun, once for every shell.</summary>
    private void LoadShell(float progress)
    {
        var port = _art!.eject.LocalPosition with { X = 0f, Y = -0.035f };
        _work.Left = Vector3.Lerp(Pouch, port, Maths.SmoothStep(0f, 1f, MathF.Sin(progress * MathF.PI)));
        _work.LeftAway = Math.Min(1f, _work.LeftAway + 0.12f);
    }

    /// <summary>Swung out to the left, emptied, filled and closed.</summary>
    private void FillCylinder(float progress)
    {
        var cylinder = _art!.cylinder!;
        var open = Part(progress, 0.06f, 0.18f) * (1f - Part(progress, 0.78f, 0.88f));
        cylinder.LocalPosition = _art.cylinderRest + new Vector3(-0.034f, -0.012f, 0f) * open;
        if (_art.ejector.Exists()) _art.ejector.LocalPosition = _art.ejectorRest - Vector3.UnitZ * 0.016f * MathF.Sin(Part(progress, 0.20f, 0.32f) * MathF.PI);
        if (progress > 0.26f && !_emptied)
        {
            _emptied = true;
            DropCases();
        }

        var beside = _art.cylinderRest + new Vector3(-0.060f, -0.030f, -0.030f);
        _work.Left = Vector3.Lerp(Pouch, beside, progress < 0.4f ? 1f - Part(progress, 0.28f, 0.4f) : Part(progress, 0.42f, 0.56f));
        _work.LeftAway = Part(progress, 0f, 0.12f) * (1f - Part(progress, 0.88f, 1f));
        ShowRounds(inDrum: progress is < 0.26f or >= 0.58f, inHand: progress is >= 0.40f and < 0.62f);
    }

    /// <summary>Of a revolver: what is in its drum, and the loader that brings more.</summary>
    private void ShowRounds(bool inDrum, bool inHand)
    {
        if (_art!.rounds.Exists()) SetShown(_art.rounds, inDrum);
        if (!_art.loader.Exists()) return;
        SetShown(_art.loader, inHand);
        _art.loader.LocalPosition = _work.Left + LoaderInHand;
        if (_art.loaderRounds.Exists()) SetShown(_art.loaderRounds, !inDrum);
    }

    private void RestParts(float delta)
    {
        _emptied = false;
        _work.LeftAway = Maths.MoveTowards(_work.LeftAway, 0f, delta * 5f);
        _work.RightAway = 0f;
        if (_art!.magazine.Exists())
        {
            _art.magazine.LocalPosition = _art.magRest;
            SetShown(_art.magazine, true);
        }

        if (_art.cylinder.Exists())
        {
            _art.cylinder.LocalPosition = _art.cylinderRest;
            ShowRounds(inDrum: true, inHand: false);
        }

        if (!_art.slide.Exists()) return;
        if (_gun!.data.IsPump) WorkPump(_art.slide);
        else if (_gun.data.IsBolt) WorkBolt(_art.slide);
        else _art.slide.LocalPosition = _art.slideRest - Vector3.UnitZ * SlideTravel * (_gun.IsEmpty && !_art.TwoHanded ? 1f : MathF.Sin(_slideLeft / SlideTime * MathF.PI));
    }

    private void WorkPump(Transform pump)
    {
        var back = MathF.Sin(Part(Clock.Time - _lastShot, 0.20f, 0.62f) * MathF.PI) * 0.075f;
        pump.LocalPosition = _art!.slideRest - Vector3.UnitZ * back;
        _work.Pumped = back;
    }

    /// <summary>The right hand lifts the handle, pulls, pushes and lays it down again.</summary>
    private void WorkBolt(Transform bolt)
    {
        var since = Clock.Time - _lastShot;
        var lifted = Part(since, 0.32f, 0.42f) * (1f - Part(since, 0.74f, 0.84f));
        var back = Part(since, 0.42f, 0.56f) * (1f - Part(since, 0.58f, 0.74f));
        bolt.SetLocalPose(_art!.slideRest - Vector3.UnitZ * 0.07f * back, Look.Euler(0f, 0f, 55f * lifted));
        _work.Right = _art.root.InverseTransformPoint(bolt.TransformPoint(Knob)) + BelowKnob;
        _work.RightAway = Part(since, 0.16f, 0.32f) * (1f - Part(since, 0.84f, 1.02f));
    }

    private void ResetHands() => (_work, _tilt, _emptied) = (default, 0f, false);

    private static void SetShown(Transform part, bool shown)
    {
        if (part.Object.ActiveSelf != shown) part.Object.SetActive(shown);
    }

    private static float Part(float progress, float from, float to) => Maths.SmoothStep(0f, 1f, (progress - from) / (to - from));
}
