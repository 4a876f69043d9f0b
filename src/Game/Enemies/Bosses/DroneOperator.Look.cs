/*
 * Shows what his launches look and sound like, from Phase, PhaseTime and the Pops calls. ShowPhase
 * refills the rack as a launch begins, each Pops call hides the drone that has left and puffs
 * smoke there, and ShowFrame keeps lamps, sign, hum and taps in step and refills the rack some
 * time after the last drone. SlotPoint serves the launch itself too: a new drone is put where it
 * says.
 */
namespace Quellor;

// The rack on his back, its lamps, and the tablet that he steers them with.
public sealed partial class DroneOperator
{
    /// <summary>Parts of his model: the drones on his rack, numbered, and what shines above them before they leave.</summary>
    public const string Slot = "RackDrone", Lamps = "RackLamps";

    private const string Tablet = "BossTablet";
    /// <summary>
    /// LampsUntil lies just after the last drone leaves at 1.46 s, so the lamps shine until the
    /// rack is empty. In haste both shrink by 0.8, to 1.2 and about 1.17 s; whoever changes PopsAt
    /// must keep that order.
    /// </summary>
    private const float RackHeight = 2.1f, LampsFrom = 0.3f, LampsUntil = 1.5f, RackFullAfter = 6.5f;
    private const float TapsFrom = 1.4f, TapsTo = 3f;

    private static readonly Color Screen = new(0.35f, 0.85f, 1f);
    private static readonly RemoteCall<DroneOperator, int> Pops = new(SendTo.Everyone, static (boss, number) => boss.ShowPop(number));

    private static readonly Posture Taps = new() { Bend = 12f, GunUp = -20f, LeftHand = new Vector3(-0.12f, 0.20f, 0.42f), InLeftHand = Tablet };

    /// <summary>He holds it up, as if that helped.</summary>
    private static readonly Posture Sends = new() { Bend = -10f, GunUp = -20f, LeftHand = new Vector3(-0.28f, 0.98f, 0.30f), InLeftHand = Tablet };

    private static readonly float[] ArrivalTaps = [0.5f, 0.8f];

    private readonly Transform?[] _slots = new Transform?[PerLaunch];
    private Transform? _lamps;
    private SoundSource? _hum;
    private BossSign? _sign;
    /// <summary>
    /// A _lastPop of -99 means that no drone has left since the rack was last filled.
    /// </summary>
    private float _lastPop = -99f, _nextTap;
    private int _taps;

    public override Posture Posture => IsArriving ? Taps : Phase is Launches or Relaunches ? PhaseTime < LampsFrom ? Taps : Sends : default;

    public override (int State, float Seconds) Ending => (BodyStates.BossDrivenBack, 1.3f);

    /// <summary>
    /// Without lamps in his model, a point 2.1 m above his feet stands in, so sound and sign still
    /// have a place.
    /// </summary>
    private Vector3 Rack => _lamps.Live()?.Position ?? Transform.Position + Vector3.UnitY * RackHeight;

    /// <summary>Where the drone of this number leaves from.</summary>
    private Vector3 SlotPoint(int number) => _slots[number].Live()?.Position ?? Transform.Position + Vector3.UnitY * RackHeight;

    protected override void ShowArrival()
    {
        Shout(Cry.Call);
        _taps = 0;
    }

    protected override void ShowPhase(byte before, byte now)
    {
        if (now is not (Launches or Relaunches)) return;
        Shout(Cry.Attack);
        AudioPlayer.Cue3D("Boss/droneoperator__launch", Sfx.Beep, Rack, 1f, 1f, 80f, now == Relaunches ? 1.12f : 1f, Transform);
        // A launch may begin before RackFullAfter has passed since the last drone, so the rack is
        // filled here as well.
        FillRack();
    }

    protected override void ShowFrame(float delta)
    {
        if (!_lamps.Exists()) FindRack();
        var pace = Phase == Relaunches ? InHaste : 1f;
        var launches = !Enemy.IsDead && Phase is Launches or Relaunches && PhaseTime >= pace * LampsFrom && PhaseTime < pace * LampsUntil;
        var lit = launches || (IsArriving && ArrivedFor > LampsUntil);
        if (_lamps.Exists()) _lamps.Object.SetActive(lit);
        (_sign ??= new BossSign(Transform, Screen)).Show(Rack, launches ? 1f : 0f);
        // Must come before the return for the dead, since Hum is what silences the motors once he
        // has fallen.
        Hum();
        if (Enemy.IsDead) return;
        // Happens once for each launch: FillRack puts _lastPop back to -99, which fails the first
        // test until another drone leaves.
        if (_lastPop > 0f && Clock.Time - _lastPop > RackFullAfter) FillRack();
        Tap();
    }

    private void FindRack()
    {
        _lamps = Transform.FindDeep(Lamps);
        for (var i = 0; i < _slots.Length; i++) _slots[i] = Transform.FindDeep(Slot + i);
    }

    private void FillRack()
    {
        _lastPop = -99f;
        foreach (var slot in _slots)
            if (slot.Exists()) slot.Object.SetActive(true);
    }

    private void ShowPop(int number)
    {
        // The number indexes _slots unchecked, so it must lie between 0 and PerLaunch - 1, as the
        // count in the launch loop does.
        var at = SlotPoint(number);
        _lastPop = Clock.Time;
        if (_slots[number].Live() is { } slot) slot.Object.SetActive(false);
        AudioPlayer.Cue3D("Boss/droneoperator__pop", Sfx.WeaponSwap, at, 0.7f, 1f, 50f, Dice.Effects.Range(0.94f, 1.06f));
        for (var puffs = Maths.RoundToInt(Maths.Lerp(2f, 4f, FxQuality.Smoke)); puffs > 0; puffs--)
            Fx.AirSmoke(at, Dice.Effects.InsideSphere() + Vector3.UnitY * 0.5f, Dice.Effects.Range(0.25f, 0.45f), Dice.Effects.Range(0.4f, 0.7f), new Color(0.62f, 0.62f, 0.6f, 0.35f));
    }

    /// <summary>Motors that wait: who hears them knows who is behind the corner.</summary>
    private void Hum()
    {
        if (!_hum.Exists())
        {
            _hum = new SceneObject("Rack hum", Transform).Add<SoundSource>();
            (_hum.Clip, _hum.Loop, _hum.SpatialBlend, _hum.RollOff, _hum.MinDistance, _hum.MaxDistance) = (SoundBank.Named("Boss/droneoperator__hum"), true, 1f, RollOff.Linear, 3f, 26f);
            _hum.Transform.LocalPosition = new Vector3(0f, 1.9f, -0.2f);
            _hum.Play();
        }

        // Set in each frame, so that his death and a changed volume setting are both heard at
        // once. The loop itself is not stopped.
        _hum.Volume = Enemy.IsDead ? 0f : GameSettings.EffectsVolume;
    }

    private void Tap()
    {
        if (IsArriving)
        {
            // _taps counts the arrival taps already heard: the first comes at 0.5 s with pitch 1,
            // the second at 0.8 s with 1.1, and then the length test ends them. ShowArrival starts
            // the count again.
            if (_taps >= ArrivalTaps.Length || ArrivedFor < ArrivalTaps[_taps]) return;
            Tap(30f, 1f + 0.1f * _taps++);
        }
        else if (Phase == 0 && Clock.Time >= _nextTap)
        {
            // Drawn anew after each tap, so the idle ones keep no rhythm; they carry 14 m, those
            // of his arrival 30.
            _nextTap = Clock.Time + Dice.Effects.Range(TapsFrom, TapsTo);
            Tap(14f, Dice.Effects.Range(0.95f, 1.2f));
        }
    }

    private void Tap(float heard, float pitch) => AudioPlayer.Cue3D("Boss/droneoperator__tap", Sfx.Beep, Transform.Position + Vector3.UnitY * 1.3f, 0.8f, 1f, heard, pitch);
}
