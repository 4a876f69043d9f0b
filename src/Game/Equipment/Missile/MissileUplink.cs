namespace Quellor;

/// <summary>
/// The pilot's view: a camera in the nose of his missile takes the place of his eyes, what he would turn steers it, and what he would fire
/// lights its booster. His body gets none of it. When it ends, for whatever reason, he is back in his body at once.
/// </summary>
public sealed class MissileUplink : Component, IInputSource
{
    /// <summary>Degrees that the missile is steered for each degree that the player would turn.</summary>
    private const float SteerShare = 0.55f;

    /// <summary>Seconds of turning that he may steer ahead of it: when his hand rests, so does the missile soon.</summary>
    private const float MostAhead = 0.5f;

    private const float Steepest = 89f, SendEvery = 0.05f, StaticTime = 0.9f, GivesUp = 1.2f;
    private const float View = 52f, BoostView = 64f;

    /// <summary>How a client's own flight is drawn to the host's: how old that is, and how much of the way a message takes.</summary>
    private const float MessageAge = 0.06f, PlaceShare = 0.35f, TurnShare = 0.3f;

    private const float Probe = 0.35f, StopsBefore = 1.5f;

    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    /// <summary>Black and white, whatever the map's own light and haze do.</summary>
    private static readonly PostProfile Film = new()
    {
        Saturation = -100f, Contrast = 45f, Exposure = -0.25f, Vignette = 0.42f, VignetteSmoothness = 0.5f, Grain = 0.75f,
        Warmth = 0f, Filter = Color.White, SplitShadows = Grey, SplitHighlights = Grey, Shadows = Vector4.One with { W = 0f }, Highlights = Vector4.One with { W = 0f },
    };

    /// <summary>It also sees in the dark.</summary>
    private static readonly PostProfile NightFilm = Film with { Exposure = 2.4f };

    private PlayerEquipment _gear = null!;
    private PlayerCombat _player = null!;
    private MissileFlight _flight;
    private (Vector3 At, Vector3 Way)? _told;
    private float _yaw, _pitch, _sendIn, _waits;
    private Vector2 _turned;
    private bool _boostPressed, _boosts, _stopped;
    private float _endsAt = -1f;
    private Camera? _eye;
    private MissileFeed? _feed;

    public bool IsOn { get; private set; }

    public int MissileId { get; private set; }

    /// <summary>Whatever one sees only from above is drawn once behind the loading picture, so that the first missile's view doesn't stall.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => WarmUp.Add(LookDown));

    private static void LookDown()
    {
        if (PlayerCombat.Local.Live()?.Transform is not { } player) return;
        // As large as it will be: smaller pictures have simpler meshes.
        var target = new RenderTarget((int)(Screen.Width * RenderQuality.Scale), (int)(Screen.Height * RenderQuality.Scale), "MissileRehearsal");
        var eye = new SceneObject("MissileRehearsal").Add<Camera>(made =>
            (made.Target, made.FieldOfView, made.Near, made.Far, made.Fog, made.Enabled) = (target, View, 0.3f, 1200f, false, false));
        for (var yaw = 0f; yaw < 360f; yaw += 90f)
        {
            var (from, way) = PlayerEquipment.MissileStart(player.Position, Look.Yaw(yaw).Forward());
            eye.Transform.SetPose(from, Look.Along(way));
            eye.RenderNow();
        }

        // Paints what it shows and writes.
        var feed = new MissileFeed();
        feed.Show(eye, new MissileFlight(eye.Transform.Position, eye.Transform.Forward), player.Position, 0f);
        Canvas.UpdateAll();
        feed.Destroy();
        eye.Object.DestroyNow();
        target.Destroy();
    }

    public void Begin(PlayerEquipment gear, PlayerCombat player, int id, Vector3 at, Vector3 way)
    {
        End();
        (_gear, _player, MissileId, _flight) = (gear, player, id, new MissileFlight(at, way));
        (_yaw, _pitch) = (Look.YawOf(way), MathF.Asin(Math.Clamp(-way.Y, -1f, 1f)) * Maths.RadiansToDegrees);
        (_endsAt, _stopped, _boosts, _boostPressed, _told, _sendIn, _turned, IsOn) = (-1f, false, false, false, null, 0f, default, true);
        player.input!.extraSources.Add(this);
        player.health.Live()?.Damaged.Listen(this, OnHurt);
        _eye = new SceneObject("MissileEye") { Tag = "Main" }.Add<Camera>(eye =>
        {
            if (player.rig.Live()?.cam.Live() is { } own) eye.CopyFrom(own);
            (eye.Priority, eye.FieldOfView, eye.Near, eye.Far, eye.Fog) = (50, View, 0.3f, 1200f, false);
            eye.Mask &= ~(1 << GameLayers.ViewModel);
        });
        _eye.Object.Add<PostVolume>(film => (film.Profile, film.Priority) = (CinematicDirector.IsNight ? NightFilm : Film, 200f));
        _feed = new MissileFeed();
        PlayerHud.Covered.Hold(this, true);
        player.Object.Get<PlayerBody>()?.SeenFromOutside.Hold(this);
        PlaceEye();
        AudioPlayer.Cue2D("Device/uplink__open", Sfx.Beep, 0.6f, 0.6f);
        AudioPlayer.Play2D(Sfx.UiConfirm, 0.5f, 0.8f);
    }

    /// <summary>Back into the body, now.</summary>
    public void End()
    {
        if (!IsOn) return;
        IsOn = false;
        _player.Live()?.input.Live()?.extraSources.Remove(this);
        _player.Live()?.health.Live()?.Damaged.Forget(OnHurt);
        if (_eye.Exists()) _eye.Object.DestroyNow();
        _feed?.Destroy();
        PlayerHud.Covered.Release(this);
        _player.Live()?.Object.Get<PlayerBody>()?.SeenFromOutside.Release(this);
    }

    /// <summary>Where the host has it.</summary>
    public void Follow(Vector3 at, Vector3 way) => _told = (at, way);

    /// <summary>The host says that it went off.</summary>
    public void Struck(int kills)
    {
        _stopped = true;
        _feed!.Struck(kills);
        LoseSignal();
    }

    public void Fill(ref InputFrame frame)
    {
        if (!IsOn) return;
        if (!MenuScreen.HasHands)
        {
            _turned += frame.lookDegrees;
            _boostPressed |= frame.firePressed || frame.jumpPressed || frame.sprintPressed;
        }

        frame = new InputFrame { pausePressed = frame.pausePressed, scoreHeld = frame.scoreHeld };
    }

    protected override void OnDisabled() => End();

    /// <summary>After all have moved, so that what it shows is where it is.</summary>
    protected override void OnLateUpdate()
    {
        if (!IsOn) return;
        if (!_gear.Exists() || !_player.Exists() || _player.health.Live() is { IsAlive: false } || _player.DogPinned || CinematicDirector.I is { CutActive: true } || GameSession.I.Live() is { IsDecided: true })
        {
            End();
            return;
        }

        if (_endsAt >= 0f)
        {
            if (Clock.UnscaledTime >= _endsAt) End();
            else _feed!.Fade(1f - (_endsAt - Clock.UnscaledTime) / StaticTime);
            return;
        }

        var delta = Clock.Delta;
        Steer(delta);
        Fly(delta);
        if (_stopped && (_waits += delta) > GivesUp) LoseSignal();
        _eye!.FieldOfView += ((_boosts ? BoostView : View) - _eye.FieldOfView) * Maths.Approach(4f, delta);
        PlaceEye();
        _feed!.Show(_eye, _flight, _player.Transform.Position, delta);
    }

    private void OnHurt(DamageInfo hit) => _feed?.BodyHurt();

    private void LoseSignal()
    {
        if (_endsAt < 0f) _endsAt = Clock.UnscaledTime + StaticTime;
    }

    private void Steer(float delta)
    {
        var (heading, dive, ahead) = (Look.YawOf(_flight.Direction), MathF.Asin(Math.Clamp(-_flight.Direction.Y, -1f, 1f)) * Maths.RadiansToDegrees, MostAhead * _flight.TurnRate);
        // Near the vertical, a heading turns far for a small change of the way.
        var level = Math.Max(0.1f, _flight.Direction.Flat().Length());
        _yaw = heading + Math.Clamp(Maths.DeltaAngle(heading, _yaw + _turned.X * SteerShare / level), -ahead / level, ahead / level);
        _pitch = Math.Clamp(Math.Clamp(_pitch - _turned.Y * SteerShare, dive - ahead, dive + ahead), MissileFlight.LeastDive, Steepest);
        _turned = default;
        if (_boostPressed && !_boosts)
        {
            (_boosts, _sendIn) = (true, 0f);
            AudioPlayer.Cue2D("Weapons/missile__boost", Sfx.Explosion, 0.25f, 1.8f);
        }

        _boostPressed = false;
        (_flight.Wanted, _flight.Boosts) = (Look.Euler(_pitch, _yaw).Forward(), _boosts);
        if ((_sendIn -= delta) > 0f) return;
        _sendIn = SendEvery;
        _gear.SteerMissile(MissileId, _flight.Wanted, _boosts);
    }

    /// <summary>The host's own pilot sees the true flight. Others fly ahead and are drawn to it.</summary>
    private void Fly(float delta)
    {
        if (Net.IsServer)
        {
            if (_gear.ServerMissile(MissileId) is { } flight) _flight = flight;
            return;
        }

        if (_stopped) return;
        var from = _flight.Position;
        _flight.Step(delta);
        if (_told is { } told)
        {
            _told = null;
            _flight.Position = Vector3.Lerp(_flight.Position, told.At + told.Way * (_flight.Speed * MessageAge), PlaceShare);
            _flight.Direction = Vector3.Lerp(_flight.Direction, told.Way, TurnShare).Direction();
        }

        var way = _flight.Position - from;
        if (way.LengthSquared() < 1e-6f || !ThrowGlass.Cast(from, Probe, way, out var hit, way.Length(), Combatant.EnvMask, StartOverlap.Skip, throughRoofs: true)) return;
        (_stopped, _waits) = (true, 0f);
        _flight.Position = from + way.Direction() * (hit.Distance - StopsBefore);
    }

    /// <summary>The top of the picture is where it is heading.</summary>
    private void PlaceEye()
    {
        var heading = _flight.Direction.Flat().Length() > 0.02f ? _flight.Direction.Flat() : Look.Yaw(_yaw).Forward();
        _eye!.Transform.SetPose(_flight.Position, Look.Along(_flight.Direction, heading));
    }
}
