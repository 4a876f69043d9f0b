/*
 * Shows the flare attack: the glow at his hand, the ring on the ground, the flare in the sky and
 * the rings under strengthened men. ShowPhase and the two remote calls only stamp times and play
 * one-off effects; ShowFrame then works out every brightness and position from those stamps and
 * PhaseTime. On the server ShowFrame also ends boosts that have run out, so it is more than
 * decoration.
 */
namespace Quellor;

// A ring on the ground while his arm is up, a golden flare over the field, and a golden ring below everybody whom it has made stronger.
public sealed partial class Warlord
{
    /// <summary>
    /// The 7.2 seconds include the 1.2 of rising, which leaves 6 to sink: 22 - 1.2 * 6 = 14.8 m
    /// above the hand at the end.
    /// </summary>
    private const float FlareFor = 7.2f, RisesFor = 1.2f, RisesTo = 22f, Sinks = 1.2f, RingFor = 1.6f;
    private const int MostGlows = 12;

    /// <summary>Golden sparks a second, from his hand and from everybody whom he has made stronger.</summary>
    private const float HandSparks = 24f, BoostSparks = 2.4f;

    private static readonly Color Gold = new(1f, 0.78f, 0.3f);
    private static readonly Vector3 Drift = new(0.6f, 0f, 0.4f);

    private static readonly RemoteCall<Warlord, Vector3> Fizzles = new(SendTo.Everyone, static (warlord, at) =>
    {
        Fx.BossFizz(at);
        AudioPlayer.Cue3D("Debris/leak__hiss", Sfx.Debris, at, 0.8f, 1.8f, 35f, 1.6f);
        // A stamp this old makes the ring count as burnt out.
        warlord._ringFrom = -99f;
    });

    private static readonly RemoteCall<Warlord, (Vector3 at, bool men)> Calls = new(SendTo.Everyone, static (warlord, flare) => warlord.LightFlare(flare.at, flare.men));

    private readonly List<GroundRing> _glows = [];
    private GroundRing? _ring;
    private BossSign? _sign;
    private Light? _hand, _flare;
    private float _flareFrom = -99f, _ringFrom = -99f;
    private Vector3 _flareAt;

    private Vector3 HandPoint => Transform.Position + Vector3.UnitY * (2.35f * EnemySize.Visual(Enemy.Archetype)) - Transform.Right * 0.2f + Transform.Forward * 0.1f;

    /// <summary>
    /// The raise draws its ring from PhaseTime; this stamp matters once Rallies begins. Should that
    /// phase show before the flare call arrives, a one-second raise leaves the ring at 1 - 1 / 1.6
    /// = 0.375.
    /// </summary>
    protected override void ShowPhase(byte before, byte now)
    {
        if (now != Raises) return;
        _ringFrom = Clock.Time;
        Shout(Cry.Attack);
        AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, HandPoint, 0.7f, 1.4f, 40f, 1.3f);
    }

    protected override void ShowFrame(float delta)
    {
        if (IsServer) EndBoosts();
        // Must come before the rest: Make also creates both lamps, which the lines below use
        // without asking.
        if (!_ring.Exists()) Make();
        var raises = Phase == Raises && !Enemy.IsDead;
        var part = raises ? Maths.Clamp01(PhaseTime) : 0f;
        _hand!.Transform.Position = HandPoint;
        // A step of at most 30 a second lets the glow die within a tenth of a second rather than
        // at once.
        _hand.Intensity = Maths.MoveTowards(_hand.Intensity, raises ? 0.4f + 2.2f * part * (0.75f + 0.25f * MathF.Sin(26f * Clock.Time)) : 0f, 30f * delta);
        _hand.Enabled = _hand.Intensity > 0.01f && FxQuality.MuzzleLights;
        _sign ??= new BossSign(Transform, BossSign.Orange);
        _sign.Show(HandPoint, raises ? Maths.Clamp01(3f * PhaseTime) : 0f);
        if (raises) Fx.BossGoldFlareHead(HandPoint, trail: false);
        // At 60 frames a second the chance is 24 / 60 = 0.4 a frame. One frame gives one spark at
        // most.
        if (raises && Dice.Effects.Chance(HandSparks * delta)) Fx.BossGoldSpark(HandPoint);
        ShowRing(raises, part);
        ShowFlare();
        ShowBoosts(delta);
    }

    protected override void ShowNothing()
    {
        // Its holder has no parent, unlike that of the hand lamp, so it has to be removed by
        // itself.
        if (_flare.Exists()) _flare.Object.Destroy();
        _glows.Clear();
    }

    private void Make()
    {
        // The same radius within which Rally strengthens men, so the two must change together.
        _ring = GroundRing.Create("RallyRing").SetBand(BoostReach);
        (_ring.Tint, _ring.EdgeGlow, _ring.Glow, _ring.Blanket, _ring.RefitInterval, _ring.MoveTolerance, _ring.Visible) = (new Color(1f, 0.8f, 0.25f), 1.2f, 0.55f, false, 0.5f, 1f, false);
        _ring.Owner = Transform;
        _hand = Lamp(new SceneObject("Flare hand", Transform), 4f);
        _flare = Lamp(new SceneObject("Rally flare"), 30f);

        static Light Lamp(SceneObject holder, float range)
        {
            var lamp = holder.Add<Light>();
            (lamp.Range, lamp.Color, lamp.Intensity, lamp.Enabled) = (range, Gold, 0f, false);
            return lamp;
        }
    }

    private void ShowRing(bool raises, float part)
    {
        // Grows from 0.2 to 0.95 during the raise, then fades from 1 to 0 within RingFor of the
        // flare: 0.8 seconds after it, 0.5 is left.
        var left = raises ? Math.Min(0.2f + 0.75f * part, 1f) : Phase == Rallies && !Enemy.IsDead ? 1f - Maths.Clamp01((Clock.Time - _ringFrom) / RingFor) : 0f;
        _ring!.Visible = left > 0f;
        if (left <= 0f) return;
        (_ring.Opacity, _ring.Pulse) = (left, raises ? (0.35f, 3f) : default);
        _ring.Place(Transform.Position);
    }

    private void LightFlare(Vector3 at, bool men)
    {
        (_flareAt, _flareFrom, _ringFrom) = (at, Clock.Time, Clock.Time);
        Fx.BossGoldFlash(at);
        AudioPlayer.Cue3D("Weapons/flare__pop", Sfx.Explosion, at, 1f, 1.6f, 120f);
        if (men) RadioVoice.Say(RadioLine.HostilesInbound);
    }

    private void ShowFlare()
    {
        var time = Clock.Time - _flareFrom;
        var burns = time is >= 0f and < FlareFor;
        _flare!.Enabled = burns && FxQuality.MuzzleLights;
        if (!burns) return;
        var falls = Math.Max(0f, time - RisesFor);
        var at = _flareAt + Vector3.UnitY * (RisesTo * Maths.SmoothStep(0f, 1f, time / RisesFor) - Sinks * falls) + Drift * falls;
        Fx.BossGoldFlareHead(at, trail: true);
        _flare.Transform.Position = at;
        // Brighter once it has stopped rising, and dimmed to nothing over the last second.
        _flare.Intensity = (falls > 0f ? 3.2f : 2f) * Maths.Clamp01(FlareFor - time) * (0.9f + 0.1f * MathF.Sin(31f * Clock.Time));
    }

    /// <summary>
    /// Goes by IsBoosted of everybody alive, not by _boosted, which only Rally fills. Rings belong
    /// to a place in the count, not to a man, and are reused from frame to frame.
    /// </summary>
    private void ShowBoosts(float delta)
    {
        var used = 0;
        foreach (var man in EnemyAI.Alive)
        {
            if (!man.IsBoosted || man.IsDead || used >= MostGlows) continue;
            if (used == _glows.Count) _glows.Add(Glow());
            _glows[used].FadeTo(1f, 0.2f);
            _glows[used++].Place(man.Transform.Position);
            if (Dice.Effects.Chance(BoostSparks * delta)) Fx.BossGoldSpark(man.Transform.Position + Vector3.UnitY * 0.6f);
        }

        // Rings left over fade but stay in the list for the next man.
        for (; used < _glows.Count; used++) _glows[used].FadeTo(0f, 0.5f);
    }

    private GroundRing Glow()
    {
        var glow = GroundRing.Create("Boost").SetDisc(0.75f, 0.1f);
        (glow.Tint, glow.Fill, glow.EdgeGlow, glow.Glow, glow.Blanket, glow.RefitInterval, glow.Pulse) = (new Color(1f, 0.8f, 0.25f), 0.18f, 1.2f, 0.5f, false, 0.25f, (0.3f, 2f));
        glow.Owner = Transform;
        return glow;
    }
}
