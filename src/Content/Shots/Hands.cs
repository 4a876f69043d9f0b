/*
 * Renders first-person arms and guns into nine small targets laid out as a grid, and yields a name
 * for each finished page. Build sets up the lights, the view model camera and the cells; there is
 * no player, so Take makes the WeaponInstance and Step ticks it and poses the view by hand. Strip
 * spreads one movement over the cells, while Every and Fitted fill them with different guns or
 * attachments, all through Draw. These methods share _gun and _view, so Take must come before any
 * of them steps or draws.
 */
namespace Quellor.Content;

/// <summary>Strips of everything that the player's hands do, for a gun of each kind, as their owner sees them. Bent wrists are told beside each picture.</summary>
public class Hands : Shot
{
    private const int Columns = 3, Rows = 3;
    private const float Frame = 1f / 60f;

    /// <summary>Worked in different ways.</summary>
    private static readonly string[] Guns = ["Pike9", "Poleaxe44", "Mantis", "Locust", "Kestrel", "Bison", "Mauler", "Homestead"];

    private readonly RenderTarget[] _cells = new RenderTarget[Columns * Rows];
    private readonly UiText[] _labels = new UiText[Columns * Rows];
    private WeaponViewModel _view = null!;
    private Camera _eye = null!;
    private CameraRig _rig = null!;
    private WeaponInstance _gun = null!;

    public override string Name => "hands";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        // This camera draws no layers and no sky; the page consists of the canvas pictures alone.
        var sheet = new SceneObject("Sheet") { Tag = "Main" }.Add<Camera>();
        (sheet.DrawsSky, sheet.Mask) = (false, 0);
        foreach (var (angles, strength) in (ReadOnlySpan<(Vector3, float)>)[(new(48f, -40f, 0f), 2.4f), (new(30f, 150f, 0f), 0.5f)])
        {
            var light = new SceneObject("Light").Add<Light>();
            light.Transform.Angles = angles;
            (light.Kind, light.Intensity, light.Shadows) = (LightKind.Sun, strength, false);
        }

        var hands = new SceneObject("Hands camera");
        _eye = hands.Add<Camera>();
        (_eye.Mask, _eye.Background, _eye.DrawsSky, _eye.Fog, _eye.Near, _eye.Ambient, _eye.Enabled) = (1 << GameLayers.ViewModel, Color.Hex("#9fa6a6"), false, false, 0.01f, Color.Hex("#6d747e"), false);
        _rig = new SceneObject("Rig").Add<CameraRig>(rig => rig.viewModelCam = _eye);
        hands.Transform.SetParent(_rig.Transform);
        _view = hands.Add<WeaponViewModel>();

        var canvas = Canvas.Create("Strip", 0);
        for (var i = 0; i < _cells.Length; i++)
        {
            var picture = new SceneObject("Cell", canvas.Transform).Add<UiRawImage>();
            picture.Texture = _cells[i] = new RenderTarget(Width / Columns, Height / Rows, $"Cell {i}") { Samples = 4 };
            // Rows are counted from the bottom, so the index is flipped to put cell 0 at the top
            // left: cell 0 goes to 0, 720 and cell 4 to 640, 360. Pictures are 2 pixels smaller
            // than their cells, which leaves a thin gap.
            var (x, y) = (i % Columns, Rows - 1 - i / Columns);
            picture.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(x * Width / Columns, y * Height / Rows), new Vector2(Width / Columns - 2, Height / Rows - 2));
            _labels[i] = UiKit.Text("Label", picture.Rect, Vector2.Zero, Vector2.Zero, new Vector2(10f, 8f), new Vector2(400f, 26f), 18, TextAlign.Left, Color.White);
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var strip in Moves(Guns)) yield return strip;
        foreach (var gun in (string[])["Kestrel", "Pike9"])
        {
            Take(gun);
            Step(0.6f);
            yield return Fitted(gun);
        }

        foreach (var picture in Every()) yield return picture;
        Take("Goshawk");
        _gun.Mount(Attachment.Launcher, 0);
        _gun.RefillAll();
        // Take showed the gun before the launcher was mounted, so the view has to be given the new
        // mask.
        _view.SetAttachments(_gun.AttachmentMask);
        Step(0.6f);
        _gun.TryFireLauncher(Clock.Time);
        _gun.StartLauncherReload();
        yield return Strip("Goshawk", "launcher", 3f);
    }

    protected IEnumerable<string> Moves(IEnumerable<string> guns)
    {
        foreach (var name in guns)
        {
            Take(name);
            Step(0.6f);
            // Aiming is complete after 0.28 seconds; with cells 0.05 seconds apart, the seventh,
            // at 0.3, is the first fully aimed one.
            yield return Strip(name, "aim", 0.4f, time => Math.Min(1f, time / 0.28f));
            Step(0.5f);
            Reload(left: true);
            yield return Strip(name, "reload", _gun.CurrentReloadDuration + 0.15f);
            Reload(left: false);
            // A gun loaded shell by shell is followed for 1.15 seconds only. FinishReload then
            // ends whatever is left, so that it can't run into the next movement.
            yield return Strip(name, "reload-empty", (_gun.data.reloadPerShell ? 1f : _gun.CurrentReloadDuration) + 0.15f);
            _gun.FinishReload();
            Step(0.5f);
            if (_gun.data.IsPump || _gun.data.IsBolt)
            {
                _view.PlayFire(_gun, 0f);
                yield return Strip(name, "work", 1.1f);
            }

            foreach (var (clip, length) in ((string, float)[])[("melee", 0.64f), ("grenade_throw", 1.1f), ("claymore_plant", 1.15f), ("interact_in", 0.5f)])
            {
                Step(0.4f);
                _view.Arms!.Play(clip, 0f, 1f, 0.05f, clip == "interact_in" ? "interact_out" : null);
                yield return Strip(name, clip, length);
            }

            Step(0.4f);
            // Kestrel is swapped for Pike9 and all others for Kestrel, so no gun is swapped for
            // itself. _gun still refers to the old one, which Step goes on ticking until the next
            // Take.
            _view.Show(new WeaponInstance(_gun.data.Name == "Kestrel" ? EnemyLoadout.W("Pike9")! : EnemyLoadout.W("Kestrel")!), 1f);
            yield return Strip(name, "swap", 0.9f);
        }
    }

    /// <summary>All guns at the moment when the new magazine goes in: the hand has to suit each of them.</summary>
    private IEnumerable<string> Every()
    {
        var page = 0;
        foreach (var guns in GameAssets.I!.weapons.Chunk(_cells.Length))
        {
            for (var i = 0; i < guns.Length; i++)
            {
                Take(guns[i].Name);
                Step(0.6f);
                _gun.SetAmmo(0, 90);
                _gun.StartReload();
                var seated = false;
                _gun.MagInserted.ListenAlways(() => seated = true);
                // Stops at the frame in which the magazine goes in. Guns loaded by the shell stop
                // once progress passes 0.9 instead, and 8 seconds is the limit for both.
                for (var left = 8f; left > 0f && !seated && !(_gun.data.reloadPerShell && _gun.ReloadProgress > 0.9f); left -= Frame) Step(Frame);
                Draw(i, guns[i].Name);
            }

            // The last page may have fewer guns than cells. Targets keep their old image, so the
            // spare cells are drawn again with the view hidden.
            _view.SetHidden(true);
            for (var i = guns.Length; i < _cells.Length; i++) Draw(i, "");
            _view.SetHidden(false);
            yield return $"magazines-{++page}";
        }
    }

    /// <summary>One picture for each thing that fits the gun.</summary>
    private string Fitted(string gun)
    {
        var fits = Attachments.All.Where(kind => Attachments.Fits(kind, _gun.data)).ToArray();
        for (var i = 0; i < _cells.Length; i++)
        {
            // One attachment at a time, as a single bit of the mask; cells beyond the fitting
            // kinds show the bare gun.
            _view.SetAttachments(i < fits.Length ? 1 << (int)fits[i] : 0);
            Step(0.1f);
            Draw(i, i < fits.Length ? fits[i].ToString() : "nothing");
        }

        _view.SetAttachments(0);
        return $"{gun}-fitted";
    }

    private void Take(string name)
    {
        _gun = new WeaponInstance(Named(name));
        _gun.realisticHandling = true;
        _gun.RefillAll();
        _view.Show(_gun, 0.1f);
    }

    /// <summary>
    /// Reward weapons are searched first, and the loadout is asked only when none has that name.
    /// </summary>
    private static WeaponData Named(string name) => Array.Find(GameAssets.I!.mapRewardWeapons, gun => gun.Name == name) ?? EnemyLoadout.W(name)!;

    /// <summary>
    /// Ends any reload still running before the ammunition is set: half a magazine, rounded down,
    /// or none. Returns with the new reload at its very start, so the Strip that follows shows it
    /// from time zero.
    /// </summary>
    private void Reload(bool left)
    {
        _gun.FinishReload();
        Step(0.4f);
        _gun.SetAmmo(left ? _gun.MagSize / 2 : 0, 90);
        _gun.StartReload();
    }

    private void Step(float seconds, float ads = 0f)
    {
        // The half frame of slack absorbs rounding in the sum, so a request for one Frame gives
        // exactly one step. The pose comes last, to show the gun as this tick left it.
        for (var at = 0f; at < seconds - 0.5f * Frame; at += Frame)
        {
            Run(Frame);
            _gun.Tick(Frame);
            _gun.TickLauncher(Frame);
            _view.Pose(Frame, ads, Vector2.Zero, -1f);
        }
    }

    private string Strip(string gun, string move, float length, Func<float, float>? aim = null)
    {
        var time = 0f;
        for (var i = 0; i < _cells.Length; i++)
        {
            // Cells are spaced evenly from 0 to length, and time runs on from one to the next.
            // Whole frames may overshoot: for 1.1 seconds the second cell is due at 0.1375 and is
            // drawn at 0.15, the time its label tells.
            for (var until = length * i / (_cells.Length - 1f); time < until; time += Frame) Step(Frame, aim?.Invoke(time) ?? 0f);
            var ads = aim?.Invoke(time) ?? 0f;
            // The field of view follows the same aim value as the pose, from the hip setting to
            // the gun's aimed one.
            _eye.FieldOfView = Maths.Lerp(_rig.viewModelFov, _view.AimedFieldOfView, ads);
            var (right, left) = _view.Arms!.WristBends;
            Draw(i, $"{time:0.00} s   wrists {right:0} {left:0}");
        }

        return $"{gun}-{move}";
    }

    private void Draw(int cell, string label)
    {
        // Rendered at once into the cell's own target, so that later steps don't change the
        // picture.
        _eye.Target = _cells[cell];
        _eye.RenderNow();
        _labels[cell].Text = label;
    }
}
