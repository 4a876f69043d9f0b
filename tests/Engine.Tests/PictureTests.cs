/*
 * Draws small scenes through a real OpenGL window and renderer and checks the pixels that come
 * back, along with triangle counts, drawing times, GL errors and looks made ready ahead. A test
 * builds its scene from Eye, Ball, Put and lights, then calls Draw, which steps the loop, draws a
 * frame and returns the packed pixels; Brightness reads one of them by its place from 0 to 1.
 * Quality, screen size and atmosphere are static and shared, so the constructor sets them anew
 * before a test. Brightness counts on a screen of 64 by 48, and tests that use another size
 * compare whole pictures or lengths instead.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Quellor.Engine.Tests;

/// <summary>Small pictures, drawn for real: what only the graphics side can get wrong.</summary>
public sealed class PictureTests : EngineTest
{
    private readonly GlWindow _window = new("Test", 16, 16, visible: false);
    private readonly GlRenderer _renderer;

    public PictureTests()
    {
        // The quickest programs to make; what is tested here is the same in all.
        RenderQuality.Use(PictureQuality.Of(QualityLevel.Software) with { Scale = 1f });
        // The window's GL exists by now, because field initialisers run before the body of the
        // constructor.
        _renderer = new GlRenderer(_window.Gl);
        // Pictures take their size from the screen, not from the window of 16 by 16, and
        // Brightness has 64 and 48 written into it.
        Screen.Resize(64, 48);
        Atmosphere.AmbientBrightness = 0.2f;
        Atmosphere.Clouds = 0f;
    }

    /// <summary>
    /// The renderer goes before the window, because it works with the window's GL.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _renderer.Dispose();
        _window.Dispose();
    }

    [Fact]
    public void A_lamp_lights_its_own_layers_only()
    {
        // Seen from here +x is on the right of the picture, so the ball at 1.2 is looked for at
        // 0.65 and the one at -1.2 at 0.35.
        Eye(new Vector3(0f, 0f, -5f));
        Ball(new Vector3(-1.2f, 0f, 0f));
        Ball(new Vector3(1.2f, 0f, 0f)).Layer = 31;
        var lamp = new SceneObject("Lamp").Add<Light>();
        lamp.Transform.Position = new Vector3(0f, 0f, -3f);
        (lamp.Mask, lamp.Intensity) = (1 << 31, 20f);
        var picture = Draw();
        Assert.True(Brightness(picture, 0.65f, 0.5f) > 2f * Brightness(picture, 0.35f, 0.5f));
        // The complement holds every layer but 31, so the two balls change roles.
        lamp.Mask = ~(1 << 31);
        picture = Draw();
        Assert.True(Brightness(picture, 0.35f, 0.5f) > 2f * Brightness(picture, 0.65f, 0.5f));
    }

    /// <summary>On weak machines a few lamps go another way than many: one sees no difference, nor where things with other lamps are drawn together.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_few_lamps_light_as_they_do_among_many(bool highlights)
    {
        RenderQuality.Use(RenderQuality.Now with { Highlights = highlights, Detail = 10f });
        Eye(new Vector3(0f, 0f, -5f));
        for (var x = -2f; x <= 2f; x++) Ball(new Vector3(x, 0f, 0f));
        // The ranges overlap on purpose: a lamp is 1.56 from the centre of its own ball and 1.86
        // from the next one, both within 1.9, but 2.54 from the one after. Balls side by side thus
        // have different sets of lamps. Intensities run from 1 to 5, so a mixed-up lamp shows.
        for (var x = -2f; x <= 2f; x++)
        {
            var lamp = new SceneObject("Lamp").Add<Light>();
            lamp.Transform.Position = new Vector3(x, 1f, -1.2f);
            lamp.Transform.Rotation = Look.Euler(40f, 0f);
            (lamp.Intensity, lamp.Range, lamp.Kind, lamp.SpotAngle) = (3f + x, 1.9f, x == 0f ? LightKind.Spot : LightKind.Point, 80f);
        }

        // Taken while the lamps still have their first masks; the loop below changes them for
        // good.
        var few = Draw();
        // With layers of their own they are looked up.
        foreach (var lamp in Light.All) lamp.Mask = ~(1 << 30);
        var many = Draw();
        // Two black pictures would be equal as well, so the middle must be lit at all.
        Assert.True(Brightness(few, 0.5f, 0.5f) > 0.05f);
        for (var x = 0.05f; x < 1f; x += 0.05f)
            for (var y = 0.3f; y < 0.7f; y += 0.05f) Assert.Equal(Brightness(many, x, y), Brightness(few, x, y), 0.02f);
    }

    [Theory]
    [InlineData(QualityLevel.Software)]
    [InlineData(QualityLevel.High)]
    public void Each_of_several_suns_lights_its_own_side_and_layers(QualityLevel level)
    {
        // Simpler balls, which come later, would have other sides.
        RenderQuality.Use(PictureQuality.Of(level) with { Detail = 10f });
        Eye(new Vector3(0f, 0f, -3f));
        var ball = Ball(Vector3.Zero);
        // It shines towards +x and so lights the left side of the ball. It stays on throughout, as
        // the part that must not change.
        Light.Sun(3f, 0f, 90f);
        var (second, third) = (Light.Sun(2f, 0f, -90f), Light.Sun(1f, 80f, 0f));
        // Sides draws a new frame whenever it is called, so these three come from one picture with
        // all suns on.
        var (right, left, above) = Sides();
        // The sun stays in the scene and merely leaves out the layer of the ball.
        second.Mask = ~(1 << ball.Layer);
        var without = Sides();
        // The left side must be exactly the same, not just close: the second sun shines towards -x
        // and never reached it.
        Assert.True(right > 1.5f * without.Right && left == without.Left, $"{right} {left}, then {without}");
        third.Object.SetActive(false);
        // The second sun is still masked out here while "above" was measured with it, but the
        // point at 0.5 across hardly faces a sun that shines along x.
        Assert.True(above > 1.2f * Sides().Above);

        (float Right, float Left, float Above) Sides() => Draw() is var picture ? (Brightness(picture, 0.6f, 0.5f), Brightness(picture, 0.4f, 0.5f), Brightness(picture, 0.5f, 0.6f)) : default;
    }

    /// <summary>Rock is so rough that the edges of its relief look back into the wall.</summary>
    [Fact]
    public void A_sun_behind_a_rough_wall_lights_none_of_its_edges()
    {
        RenderQuality.Use(QualityLevel.High);
        // What the ground throws back of the sun would light the wall too.
        Eye(new Vector3(0f, 0f, -1.5f)).Ambient = new Color(0.1f, 0.1f, 0.1f);
        // The colour is the same everywhere; only the alpha changes, between 1 and 0 in a
        // checkerboard of 8 by 8 fields, which gives many hard edges.
        var rough = Texture.PaintSurface("Rough", 64, 0.2f, static (x, y) => new Color(0.5f, 0.5f, 0.5f, 1f).WithAlpha((int)(x * 8f) % 2 == (int)(y * 8f) % 2 ? 1f : 0f));
        // Rock faces have no back that would keep the sun out.
        Put(new Vector3(0f, 0f, 0.5f), new Vector3(9f, 9f, 1f), new Material("Rock") { Texture = rough, Smoothness = 0f }).Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        // Turned by 140 degrees it shines towards -z, out of the wall and at the eye, so the face
        // one sees is turned away from it.
        var sun = Light.Sun(5f, 30f, 140f);
        var behind = Draw();
        // A mask of 0 holds no layer, so the next picture is the same scene without any sun and
        // serves as the measure.
        sun.Mask = 0;
        Assert.Equal(Draw(), behind);
    }

    /// <summary>Scenes ask for a tenth or so of what there is.</summary>
    [Fact]
    public void A_little_film_grain_is_seen_on_a_plain_wall()
    {
        Eye(new Vector3(0f, 0f, -3f));
        Put(Vector3.Zero, new Vector3(9f, 9f, 1f));
        var film = new SceneObject("Film").Add<PostVolume>();
        film.Profile = new PostProfile { Grain = 0f };
        // Without grain the sampled part must be almost even, or the spread measured below would
        // owe something to the lighting.
        Assert.InRange(Spread(), 0f, 0.01f);
        film.Profile = new PostProfile { Grain = 0.1f };
        Assert.InRange(Spread(), 0.03f, 0.08f);

        // From the darkest to the brightest point.
        float Spread()
        {
            var picture = Draw();
            // Steps of 0.016 and 0.021 are 1.02 columns and 1.01 rows, just over one pixel, so the
            // 400 points fall on 400 different pixels, a block of 20 by 20. The division i / 20 is
            // one of whole numbers and gives the row.
            var points = Enumerable.Range(0, 400).Select(i => Brightness(picture, 0.35f + i % 20 * 0.016f, 0.3f + i / 20 * 0.021f)).ToArray();
            return points.Max() - points.Min();
        }
    }

    /// <summary>A wall of many small faces with a window in it, as dirt is painted on. Snow on it lets nobody see through.</summary>
    [Theory]
    //                                      x     y   z    size
    [InlineData("behind the wall",         -2f,  0f, 10f, 1f,   false)]
    [InlineData("behind, half beside it",   6f,  0f, 10f, 3f,   true)]
    [InlineData("behind the window",        1.5f, 0f, 10f, 1f,  true)]
    [InlineData("before the wall",         -2f,  0f, 3f,  0.5f, true)]
    [InlineData("through the wall",        -2f,  0f, 5f,  1f,   true)]
    [InlineData("around the eye",           0f,  0f, 0f,  40f,  true)]
    public void Only_what_walls_hide_wholly_is_left_out(string where, float x, float y, float z, float size, bool seen)
    {
        var eye = Eye(Vector3.Zero, Vector3.UnitZ);
        var shape = new MeshBuilder();
        // Leaves out the two faces at x from 1 to 2 and y from -1 to 1. Seen from the origin, the
        // near side of the box "behind the window" reaches from 0.53 to 1.05 on the wall, so just
        // a sliver of it shows through the opening, and that must be enough.
        for (var across = -4f; across < 4f; across++)
            for (var up = -3f; up < 3f; up++)
                if (across is not 1f || up is < -1f or >= 1f) shape.Quad(new(across, up, 5f), new(across, up + 1f, 5f), new(across + 1f, up + 1f, 5f), new(across + 1f, up, 5f), -Vector3.UnitZ);
        var wall = Primitives.Make("Wall", shape.Build("Wall"), new Material("Plaster") { Effect = new SurfaceEffect("snow", "s.color = vec3(0.9);") }).Get<MeshRenderer>()!;
        wall.Static = true;
        // Scenery.Current is read below, after a frame has been drawn with the wall already
        // static.
        Draw();
        var walls = new WallMap();
        walls.Paint(eye, Scenery.Current!);
        // Hides takes the middle and half the size of a box. The result must be the opposite of
        // "seen", hence the unequal sign.
        Assert.True(walls.Hides(new Vector3(x, y, z), new Vector3(size * 0.5f)) != seen, where);
        // Nobody sees the back of a face, so it hides nothing.
        eye.Transform.SetPose(new Vector3(0f, 0f, 12f), Look.Yaw(180f));
        // The map holds for the view it was painted from, so it is painted again once the eye has
        // moved.
        walls.Paint(eye, Scenery.Current!);
        Assert.False(walls.Hides(new Vector3(-2f, 0f, 1f), new Vector3(0.5f)));
    }

    /// <summary>Without a graphics card, triangles that would paint nothing never reach the driver. What moves by its shader is always drawn whole.</summary>
    [Fact]
    public void Leaving_out_triangles_that_paint_nothing_changes_no_pixel()
    {
        RenderQuality.Use(RenderQuality.Now with { Detail = 10f });
        Screen.Resize(320, 180);
        Light.Sun(3f, 50f, 30f);
        Eye(new Vector3(0f, 1.5f, -6f), Vector3.UnitY);
        Put(new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)).Get<MeshRenderer>()!.Static = true;
        Put(new Vector3(-3f, 2f, 1f), new Vector3(5f, 5f, 0.3f)).Get<MeshRenderer>()!.Static = true;
        // One material for all balls and both bodies, so that setting its effect further down
        // changes the way all of them are drawn.
        var paint = new Material("Paint") { Smoothness = 0f };
        var (dice, at) = (new Dice(3), Vector3.Zero);
        for (var i = 0; i < 60; i++)
        {
            var ball = Primitives.Make("Ball", Primitives.Sphere, paint);
            // On both sides of the view, two by two as far away.
            if (i % 2 == 0) at = new Vector3(dice.Range(-9f, 9f), dice.Range(0f, 4f), dice.Range(-7f, 20f));
            // An odd ball takes the place of the one before it with X mirrored, but draws its own
            // turn and size.
            ball.Transform.SetPose(i % 2 == 0 ? at : at with { X = -at.X }, Look.Euler(dice.Range(0f, 90f), dice.Range(0f, 90f)));
            ball.Transform.LocalScale = new Vector3(dice.Range(0.1f, 1.5f), dice.Range(0.1f, 1.5f), 0.6f);
        }

        Bend(new Vector3(1f, 1.2f, -3f), paint);
        Bend(new Vector3(-2f, 1.2f, 6f), paint);
        // A frame is drawn and dropped before the one that counts, here and again after the effect
        // is set, so the compared pictures are never the first with their look.
        Draw();
        // The order matters: a tuple is evaluated from left to right, so the count belongs to the
        // frame just drawn.
        var (sifted, triangles) = (Draw(), _renderer.Triangles);
        // Adds nothing to any point, yet counts as movement by the shader. The balls and bodies
        // are now drawn whole, in the same places, which gives the picture to compare with.
        paint.Effect = new SurfaceEffect("still", "") { Move = "point += vec3(0.0);" };
        Draw();
        Assert.Equal(Draw(), sifted);
        // The count on the right is that of the last Draw, with nothing left out of the moving
        // things. The saving is only asked for where the device draws in software.
        if (Device.DrawsInSoftware) Assert.True(triangles < _renderer.Triangles / 2, $"{triangles} of {_renderer.Triangles}");

        static void Bend(Vector3 at, Material look)
        {
            var shape = Primitives.Capsule.Same();
            // The weight passes from the hip to the head with height: all hip at -0.5 and below,
            // half and half at 0, all head at 0.5 and above. The two add up to 1 everywhere. The
            // "is var" always matches and merely gives the value a name.
            shape.Weights = Array.ConvertAll(shape.Positions, static place => Maths.Clamp01(place.Y + 0.5f) is var up ? new BoneWeights(0, 1, 0, 0, new Vector4(1f - up, up, 0f, 0f)) : default);
            shape.BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity];
            var body = new SceneObject("Body");
            body.Transform.Position = at;
            var (hip, head) = (new SceneObject("Hip", body.Transform).Transform, new SceneObject("Head", body.Transform).Transform);
            // Without a turned bone the capsule would keep its shape at rest, and skinning would
            // change nothing.
            head.LocalRotation = Look.Euler(35f, 20f);
            body.Add<SkinnedRenderer>(skin => (skin.Mesh, skin.Bones, skin.Materials) = (shape.Changed(), [hip, head], [look]));
        }
    }

    /// <summary>Walls hide triangles and whole things behind them, but not what one sees between two walls, however one turns.</summary>
    [Fact]
    public void A_gap_between_walls_stays_open()
    {
        Screen.Resize(320, 180);
        var eye = Eye(new Vector3(0f, 1.5f, -6f));
        // Each wall is 6 wide, so the inner edges are at -0.04 and 0.04 and leave a gap of 0.08.
        // From the eye some 0.2 of the box tested below, which is 1 wide, can be seen through it.
        foreach (var side in (ReadOnlySpan<float>)[-3.04f, 3.04f]) Put(new Vector3(side, 1.5f, 1f), new Vector3(6f, 5f, 0.3f)).Get<MeshRenderer>()!.Static = true;
        var paint = new Material("Paint") { Glow = Color.White };
        var hill = Primitives.Make("Hill", Primitives.Sphere, paint);
        hill.Transform.Position = new Vector3(0f, 5f, 12f);
        hill.Transform.LocalScale = new Vector3(30f, 30f, 1f);
        Draw();
        var walls = new WallMap();
        // The eye turns on the spot by about 0.2 degrees a time, some 2 in all. What can be seen
        // through the gap stays the same, but the gap falls differently on the pixels.
        for (var turn = 0; turn < 12; turn++)
        {
            eye.Transform.LookAt(new Vector3(turn * 0.02f, 1.5f, 0f));
            walls.Paint(eye, Scenery.Current!);
            Assert.False(walls.Hides(new Vector3(0f, 1.5f, 12f), new Vector3(0.5f)), $"turn {turn}");
            // Takes off the effect of the turn before, or both pictures would be drawn whole and
            // the comparison would prove nothing.
            paint.Effect = null;
            var sifted = Draw();
            paint.Effect = new SurfaceEffect("still", "") { Move = "point += vec3(0.0);" };
            Assert.Equal(Draw(), sifted);
        }
    }

    /// <summary>Glints far brighter than their paint would light up all around them.</summary>
    [Fact]
    public void Painted_edges_thinner_than_a_pixel_do_not_glint()
    {
        RenderQuality.Use(RenderQuality.Now with { Samples = 4 });
        Eye(new Vector3(0f, 0f, -5f));
        var (shape, dice) = (new Mesh(), new Dice(3));
        shape.Positions = new Vector3[3000];
        // Makes 1000 slivers that share no corners, each 0.002 high at one end and 2 long, running
        // out to a point.
        for (var i = 0; i < shape.Positions.Length; i += 3)
        {
            var corner = new Vector3(dice.Range(-3f, 1f), dice.Range(-2f, 2f), 0f);
            (shape.Positions[i], shape.Positions[i + 1], shape.Positions[i + 2]) = (corner, corner + 0.002f * Vector3.UnitY, corner + new Vector3(2f, dice.Range(-1f, 0f), 0f));
        }

        shape.Normals = Array.ConvertAll(shape.Positions, static _ => -Vector3.UnitZ);
        shape.Coordinates = new Vector2[shape.Positions.Length];
        shape.Indices = [.. Enumerable.Range(0, shape.Positions.Length)];
        // Indices must be filled by now, as the colours are made from them. They run from 0 up, so
        // i % 3 == 1 is the second corner of each sliver; the other two are black.
        shape.Colors = [.. shape.Indices.Select(static i => (i % 3 == 1 ? Color.Hex("#404040") : Color.Black).ToBytes())];
        Primitives.Make("Edges", shape.Changed(), new Material("Paint") { Shading = Shading.Unlit });
        // The brightest paint is 0x40 of 255, or 0.25. Anything clearly above that was reckoned
        // from outside a triangle; the lower bound shows that edges were painted at all.
        Assert.InRange(Draw().Max(static pixel => Color.FromBytes(pixel).G), 0.02f, 0.27f);
    }

    /// <summary>Ground that moves is drawn as a whole, and ground that stands in squares.</summary>
    [Fact]
    public void Wide_ground_has_no_seam_where_the_light_of_a_lamp_ends()
    {
        Eye(new Vector3(0f, 9f, -20f), new Vector3(0f, 0f, 4f));
        var lamp = new SceneObject("Lamp").Add<Light>();
        lamp.Transform.Position = new Vector3(3f, 2f, 2f);
        (lamp.Range, lamp.Intensity) = (9f, 20f);
        var shape = new MeshBuilder();
        // 40 by 40 squares of 2 metres. The lamp is 2 above the ground with a range of 9, so its
        // light ends about 8.8 from the point below it, well inside the ground.
        for (var x = -40f; x < 40f; x += 2f)
            for (var z = -40f; z < 40f; z += 2f) shape.Quad(new(x, 0f, z), new(x, 0f, z + 2f), new(x + 2f, 0f, z + 2f), new(x + 2f, 0f, z), Vector3.UnitY);
        var ground = Primitives.Make("Ground", shape.Build("Ground"), new Material("Plaster")).Get<MeshRenderer>()!;
        var whole = Draw();
        ground.Static = true;
        var inSquares = Draw();
        // Shows that the second picture really was drawn from chunks; otherwise the same way would
        // be compared with itself.
        Assert.NotEmpty(Scenery.Current!.Chunks);
        // The lamp must be plain to see in the picture, or there would be no end of its light to
        // find a seam at.
        Assert.True(Brightness(whole, 0.55f, 0.5f) > 1.5f * Brightness(whole, 0.05f, 0.1f));
        Assert.Equal(whole, inSquares);
    }

    /// <summary>How much of the sky a place sees is only known for a square around the camera, which may be far above it.</summary>
    [Theory]
    [InlineData(90f)]
    [InlineData(360f)]
    [InlineData(600f)]
    public void Open_ground_is_lit_evenly_however_high_one_looks_from(float height)
    {
        // The target is a little off the point straight below, since a look exactly along the
        // vertical has no heading.
        Eye(new Vector3(0f, height, 0f), new Vector3(0f, 0f, 0.01f));
        Put(new Vector3(0f, -0.5f, 0f), new Vector3(2_000f, 1f, 2_000f));
        var picture = Draw();
        // Compares a point in column 1, near the left edge, with one in the middle, both in row
        // 24.
        Assert.Equal(Brightness(picture, 0.02f, 0.5f), Brightness(picture, 0.5f, 0.5f), 0.02f);
    }

    [Fact]
    public void What_stands_throws_its_shadow_until_it_moves_away_or_is_gone()
    {
        var eye = Eye(new Vector3(0f, 12f, -0.1f), Vector3.Zero);
        Put(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f)).Get<MeshRenderer>()!.Static = true;
        Light.Sun(3f, 45f, 90f);
        // Its shadow falls two metres to the right of it.
        var shadow = eye.WorldToViewport(new Vector3(2f, 0f, 0f));
        var roof = Put(new Vector3(0f, 2f, 0f), new Vector3(1f, 0.2f, 3f));
        roof.Get<MeshRenderer>()!.Static = true;
        // Draws a new frame each time, so a change to the roof is seen by the next call.
        float Spot() => Brightness(Draw(), shadow.X, shadow.Y);
        var shaded = Spot();
        // The roof is 3 long in this direction, so 8 metres take its shadow wholly off the
        // measured spot.
        roof.Transform.Position += new Vector3(0f, 0f, 8f);
        var lit = Spot();
        Assert.True(lit > shaded * 1.5f, $"{lit} {shaded}");
        roof.Transform.Position -= new Vector3(0f, 0f, 8f);
        // Back in its old place it must shade as before, so the shadow has to return as well as
        // go.
        Assert.Equal(shaded, Spot(), 0.02f);
        roof.DestroyNow();
        Assert.Equal(lit, Spot(), 0.02f);
    }

    [Fact]
    public void An_open_door_throws_an_even_shadow_on_the_wall_behind_it()
    {
        var eye = Eye(new Vector3(0.8f, 0f, -1.5f), new Vector3(0.8f, 0f, 0f));
        Put(new Vector3(0f, 0f, 0.5f), new Vector3(20f, 20f, 1f));
        // The door ends at x = 0.5, close before the wall, whose face is at z = 0. The sun comes
        // in at 60 degrees and carries the edge of the shadow to about 0.77, so 0.6 lies in the
        // shadow and 1.2 in the light, and the door hides neither from the eye.
        Put(new Vector3(0f, 0f, -0.13f), new Vector3(1f, 6f, 0.05f));
        Light.Sun(3f, 15f, 60f);
        var picture = Draw();
        var (shaded, lit) = (Column(0.6f), Column(1.2f));
        // The darkest lit point is held against the brightest shaded one, so a single leak or blot
        // in either column fails.
        Assert.True(lit.Min() > shaded.Max() * 1.5f, $"{shaded.Min()} to {shaded.Max()} in the shadow, {lit.Min()} to {lit.Max()} beside it");

        // Reads rows 4 to 43 and leaves out the outermost four at the top and bottom.
        float[] Column(float x) => [.. Enumerable.Range(4, 40).Select(row => Brightness(picture, eye.WorldToViewport(new Vector3(x, 0f, 0f)).X, row / 48f))];
    }

    [Fact]
    public void A_cut_out_picture_keeps_its_opacity_and_things_made_a_moment_ago()
    {
        var camera = Eye(new Vector3(0f, 0f, -5f));
        camera.Target = new RenderTarget(32, 32);
        (camera.Background, camera.Enabled) = (Color.Clear, false);
        Put(Vector3.Zero, new Vector3(2f), new Material { Shading = Shading.Unlit, Color = Color.Hex("#ff0000") });
        Put(new Vector3(0f, 2f, 0f), new Vector3(1f), new Material { Shading = Shading.Unlit, Color = Color.Hex("#0000ff").WithAlpha(0.5f), Blend = Blend.Alpha });
        // The loop has not been stepped since the boxes were made, so they must be drawn without
        // waiting for a frame.
        camera.RenderNow();
        var picture = camera.Target.Read()!;
        // Rows run from the bottom up, so row 27 of 32 lies above the middle, on the pane at y =
        // 2. Red is the lowest byte of a pixel and opacity the highest.
        var (corner, middle, pane) = (picture[0], picture[16 * 32 + 16], picture[27 * 32 + 16]);
        Assert.Equal(0u, corner);
        Assert.Equal(0xFFu, middle >> 24);
        Assert.True((middle & 0xFF) > 180 && ((middle >> 16) & 0xFF) < 60, $"{middle:X}");
        // Half opacity is 127.5 of 255, with some room on both sides.
        Assert.InRange(pane >> 24, 120u, 136u);
        // Colour that is already multiplied by its opacity cannot exceed it; plain blue would be
        // near 255 here.
        Assert.True(((pane >> 16) & 0xFF) <= pane >> 24, "premultiplied");
    }

    [Fact]
    public void What_is_in_the_hand_stays_in_front_of_the_wall_one_stands_at()
    {
        var eye = Eye(Vector3.Zero, Vector3.UnitZ);
        eye.Mask = ~(1 << 8);
        // Stands where the first camera stands. It draws layer 8 alone, later than the other and
        // without a background of its own, so the first picture stays beneath it.
        var hands = Eye(Vector3.Zero, Vector3.UnitZ);
        (hands.Mask, hands.Order, hands.Background, hands.Object.Tag) = (1 << 8, 1, null, "");
        Put(new Vector3(0f, 0f, 0.8f), new Vector3(4f, 4f, 1f), new Material { Shading = Shading.Unlit, Color = Color.Hex("#00ff00") });
        // Its front is at 1.25 while that of the wall is at 0.3, so by depth alone the wall would
        // hide it.
        Put(new Vector3(0f, 0f, 1.5f), new Vector3(0.5f), new Material { Shading = Shading.Unlit, Color = Color.Hex("#ff0000") }).Layer = 8;
        var picture = Draw();
        var middle = picture[24 * 64 + 32];
        Assert.True((middle & 0xFF) > 180 && ((middle >> 8) & 0xFF) < 90, $"{middle:X}");
        // The wall in the bottom row must still be green: the second camera may not wipe away what
        // the first has drawn.
        Assert.True(((picture[3] >> 8) & 0xFF) > 180);
    }

    [Fact]
    public void Pictures_survive_any_size_and_a_scene_without_a_camera()
    {
        // There is no camera yet; the frame merely has to get through.
        Draw();
        Eye(new Vector3(0f, 0f, -5f));
        Ball(Vector3.Zero);
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(1, 1), (3, 900), (64, 48)])
        {
            Screen.Resize(width, height);
            foreach (var level in (ReadOnlySpan<QualityLevel>)[QualityLevel.Low, QualityLevel.High])
            {
                RenderQuality.Use(level);
                Assert.Equal(width * height, Draw().Length);
                // The other way of doing highlights is drawn at each size and level too.
                // Use(level) sets the quality afresh on the next round.
                RenderQuality.Use(RenderQuality.Now with { Highlights = !RenderQuality.Highlights });
                Draw();
            }
        }

        // GL keeps an error until it is asked for, so one question at the end covers the frames
        // before it.
        Assert.Equal(0u, (uint)_window.Gl.GetError());
        Assert.Equal(Draw(), Draw());
    }

    [Fact]
    public void Canvases_cover_by_their_opacity_over_the_window_through_textures_and_in_the_world()
    {
        Eye(new Vector3(0f, 0f, -5f)).Background = Color.Black;
        // Covers y from -2 to 0, the lower half of the red panel behind it, so row 14 tests hidden
        // red and row 34 free red.
        Put(new Vector3(0f, -1f, 0f), new Vector3(1f, 2f, 0.1f), new Material { Shading = Shading.Unlit, Color = Color.Black });
        // Half white on the left; the same on the right, drawn into a texture first.
        var page = Canvas.Create("Page", 0, referenceHeight: 0f);
        var veil = page.Rect.AddChild<UiImage>("Veil");
        veil.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(16f, 48f));
        veil.Color = Color.White.WithAlpha(0.5f);
        var other = Canvas.Create("Other", 0);
        // A canvas with a target is drawn into that texture, and the raw image below brings it to
        // the right edge of the page.
        other.Target = new RenderTarget(8, 8);
        var cover = other.Rect.AddChild<UiImage>("Cover");
        cover.Rect.Stretch();
        cover.Color = veil.Color;
        var shown = page.Rect.AddChild<UiRawImage>("Shown");
        shown.Rect.Place(new Vector2(1f, 0f), new Vector2(1f, 0f), Vector2.Zero, new Vector2(16f, 48f));
        shown.Texture = other.Target;
        // Red behind the box, as large as that.
        var panel = new SceneObject("Panel").Add<Canvas>(canvas => canvas.InWorld = true);
        panel.Transform.Position = new Vector3(0f, 0f, 1f);
        panel.Rect.SizeDelta = new Vector2(1f, 4f);
        var red = panel.Rect.AddChild<UiImage>("Red");
        red.Rect.Stretch();
        red.Color = Color.Hex("#ff0000");

        var picture = Draw();
        // Half white over black gives about 127. If the way through the texture applied the
        // opacity twice, the right side would be near 64.
        foreach (var x in (ReadOnlySpan<int>)[2, 60]) Assert.InRange(picture[24 * 64 + x] & 0xFF, 126u, 129u);
        Assert.Equal((0xFF0000FFu, 0xFF000000u), (picture[34 * 64 + 32], picture[14 * 64 + 32]));
        panel.ThroughWalls = true;
        Assert.Equal(0xFF0000FFu, Draw()[14 * 64 + 32]);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(0.5f)]
    public void A_soft_canvas_covers_the_world_once_and_lies_below_all_others(float scale)
    {
        RenderQuality.Use(RenderQuality.Now with { Scale = scale });
        Eye(Vector3.Zero).Background = Color.Black;
        var page = Canvas.Create("Page", 0, referenceHeight: 0f);
        var label = page.Rect.AddChild<UiImage>("Label");
        label.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(16f, 48f));
        label.Color = Color.Hex("#ff0000");
        // Order 5 would put it above the page with 0; being soft has to outweigh that.
        var film = Canvas.Create("Film", 5, parent: page.Transform);
        film.Soft = true;
        var sheet = film.Rect.Stretch().AddChild<UiImage>("Sheet");
        sheet.Rect.Stretch();
        sheet.Color = Color.White.WithAlpha(0.5f);
        var picture = Draw();
        // Pure red: the half white sheet spans this place too, but must lie beneath the label.
        Assert.Equal(0xFF0000FFu, picture[24 * 64 + 8]);
        // Covered once, black becomes about 127; covered twice it would be 191.
        Assert.InRange(picture[24 * 64 + 40] & 0xFF, 125u, 130u);
    }

    [Fact]
    public void A_plain_texture_is_drawn_at_once_however_its_coordinates_run()
    {
        RenderQuality.Use(QualityLevel.High);
        Eye(new Vector3(0f, 0f, -2f));
        Put(Vector3.Zero, Vector3.One);
        // Must be measured before the second box is made, as this is the time the other is held
        // against.
        var usual = LeastTime();
        var wall = Primitives.Make("Wall", new MeshBuilder().Box(Vector3.Zero, Vector3.One).Build("Wall"), new Material { Texture = new Texture(1, 1, [0xFFFFFFFF], "Plain") });
        var coordinates = wall.Get<MeshRenderer>()!.Mesh!.Coordinates;
        // The coordinates are changed in place, which is why the wall has a mesh of its own and
        // not the shared cube. They now run 1000 times faster one way than the other.
        for (var i = 0; i < coordinates.Length; i++) coordinates[i] *= new Vector2(1e6f, 1e3f);
        Assert.InRange(LeastTime() / usual, 0, 30);

        // Of several, as the first makes the program and others may take the processor meanwhile.
        double LeastTime() => Enumerable.Range(0, 12).Min(_ =>
        {
            var began = Stopwatch.GetTimestamp();
            Draw();
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        });
    }

    [Fact]
    public void Every_look_can_be_made_ready_ahead()
    {
        WarmUp.Add(new Material("Ring") { Effect = SurfaceEffects.GroundRing, Shading = Shading.Unlit, Blend = Blend.Alpha });
        WarmUp.Add(new Material("Sea") { Effect = SurfaceEffects.Water, Blend = Blend.Alpha });
        WarmUp.Add(new Material("Grass") { Effect = SurfaceEffects.Sway });
        WarmUp.Add(new Material("Ghost") { Effect = SurfaceEffects.Ghost, Blend = Blend.Alpha });
        WarmUp.Add(new Material("Cloak") { Effect = SurfaceEffects.Cloak, Blend = Blend.Alpha });
        // Step tells how far things are; 1 means that everything is ready. The looks must be added
        // before this.
        while (WarmUp.Step(50f) < 1f) { }
        Assert.Equal(0u, (uint)_window.Gl.GetError());
    }

    /// <summary>The next explosion would stall otherwise.</summary>
    [Fact]
    public void After_a_change_of_quality_every_look_is_made_ready_again_while_the_game_goes_on()
    {
        while (WarmUp.Step(50f) < 1f) { }
        RenderQuality.Use(RenderQuality.Now with { Highlights = !RenderQuality.Highlights });
        var all = WarmUp.Undrawn;
        Assert.NotEqual(0, all);
        // Where the picture before takes long, there is never any time left for it.
        WarmUp.Step(0f);
        Assert.Equal(all - 1, WarmUp.Undrawn);
        // No frame is drawn here; stepping the loop alone has to do the work. The limit of 300
        // frames, five seconds of play, makes a standstill fail instead of hang.
        for (var frame = 0; frame < 300 && WarmUp.Undrawn > 0; frame++) Loop.Step(1f / 60f);
        Assert.Equal(0, WarmUp.Undrawn);
        Assert.Equal(0u, (uint)_window.Gl.GetError());
    }

    /// <summary>It would stay for most of a match, and hold pictures on the graphics processor.</summary>
    [Fact]
    public void What_was_thrown_away_is_gone_when_a_scene_is_ready()
    {
        var old = Leave();
        // The test collects nothing itself from here on. Warming up has to bring about a
        // collection that reaches the oldest generation, where the texture now is.
        while (WarmUp.Step(50f) < 1f) { }
        Assert.False(old.IsAlive);

        // Not inlined, so that no reference to the texture lingers in the frame of the caller and
        // keeps it alive.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Leave()
        {
            var picture = new Texture(64, 64, new uint[64 * 64]);
            // By now it counts as something that lives long.
            GC.Collect();
            // Whatever survives a collection moves up one generation, so after two the texture is
            // in the oldest. The return below still uses it, which keeps it alive through both.
            GC.Collect();
            return new WeakReference(picture);
        }
    }

    /// <summary>
    /// Makes a camera tagged "Main" that looks at the origin unless told otherwise. The sky is
    /// switched off so that what is measured comes from the scene itself.
    /// </summary>
    private static Camera Eye(Vector3 from, Vector3? to = null)
    {
        var eye = new SceneObject("Eye") { Tag = "Main" };
        eye.Transform.Position = from;
        eye.Transform.LookAt(to ?? Vector3.Zero);
        return eye.Add<Camera>(camera => camera.DrawsSky = false);
    }

    private static SceneObject Ball(Vector3 at)
    {
        var made = Primitives.Make("Ball", Primitives.Sphere, new Material { Color = Color.Hex("#a0a0a0"), Smoothness = 0f });
        made.Transform.Position = at;
        return made;
    }

    /// <summary>
    /// The size is that of the whole box, so its faces lie half of it from "at": a wall 1 thick at
    /// z = 0.5 has its face at z = 0.
    /// </summary>
    private static SceneObject Put(Vector3 at, Vector3 size, Material? material = null)
    {
        var made = Primitives.Make("Box", Primitives.Cube, material ?? new Material { Color = Color.Hex("#808080"), Smoothness = 0f });
        made.Transform.Position = at;
        made.Transform.LocalScale = size;
        return made;
    }

    /// <summary>
    /// The loop goes first, so that changes made by the test are taken up before the frame is
    /// drawn. Time moves on by 0.01 seconds with each call.
    /// </summary>
    private uint[] Draw()
    {
        Loop.Step(0.01f);
        _renderer.DrawFrame();
        return _renderer.Capture();
    }

    /// <summary>
    /// Takes x from the left and y from the bottom, both from 0 to below 1, and gives the mean of
    /// red, green and blue. For (0.5, 0.5) that is row 24, column 32. An x of 1 would slip into the
    /// next row.
    /// </summary>
    private static float Brightness(uint[] picture, float x, float y)
    {
        var pixel = Color.FromBytes(picture[(int)(y * 48f) * 64 + (int)(x * 64f)]);
        return (pixel.R + pixel.G + pixel.B) / 3f;
    }
}
