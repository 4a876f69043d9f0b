/*
 * Checks where canvas elements end up, when a canvas is rebuilt, what masks leave visible and
 * which element a pointer finds. Each test hangs elements on the canvas made by the constructor,
 * except for the one that builds a scene of its own. Places and hits are asked for directly after
 * a change, without stepping the loop, so they have to be right on demand, while the rebuild
 * counts need a step after each change. Expected numbers are in canvas units, but pointer hits are
 * in screen pixels.
 */
namespace Quellor.Engine.Tests;

/// <summary>Places, sizes, masks and redrawing of canvas elements. The screen is 1280 x 720, so a canvas has 1920 x 1080 units.</summary>
public sealed class CanvasTests : EngineTest
{
    private static readonly Vector2 Middle = new(0.5f);

    private readonly Canvas _canvas;

    public CanvasTests() => _canvas = Canvas.Create("Page", 0);

    /// <summary>
    /// With equal anchors the size is the size itself, and the pivot is the point that is placed:
    /// in the second row 1920 - 10 - 100 gives 1810. With anchors apart it is added to the stretch
    /// between them, so in the fourth row 1920 - 100 gives 1820, and in the last one half of 1920
    /// gives 960.
    /// </summary>
    [Theory]
    // anchors (min, max), pivot, position, size                        left bottom width height
    [InlineData(0f, 0f, 0f, 0f, 0f, 0f, 30f, 40f, 100f, 50f, 30f, 40f, 100f, 50f)]
    [InlineData(1f, 1f, 1f, 1f, 1f, 1f, -10f, -20f, 100f, 50f, 1810f, 1010f, 100f, 50f)]
    [InlineData(0.5f, 0.5f, 0.5f, 0.5f, 0f, 1f, 0f, 0f, 100f, 50f, 960f, 490f, 100f, 50f)]
    [InlineData(0f, 0f, 1f, 1f, 0.5f, 0.5f, 0f, 0f, -100f, -80f, 50f, 40f, 1820f, 1000f)]
    [InlineData(0.25f, 0f, 0.75f, 0f, 0.5f, 0f, 0f, 10f, 0f, 30f, 480f, 10f, 960f, 30f)]
    public void Anchors_pivot_and_size_make_the_place(
        float minX, float minY, float maxX, float maxY, float pivotX, float pivotY, float x, float y, float width, float height,
        float left, float bottom, float wide, float tall)
    {
        var rect = _canvas.Rect.AddChild("Element");
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(minX, minY), new Vector2(maxX, maxY), new Vector2(pivotX, pivotY));
        (rect.Position, rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        Assert.Equal(new Rect(left, bottom, wide, tall), rect.CanvasBounds());
        // Offsets say the same in other words.
        var (from, to) = (rect.OffsetMin, rect.OffsetMax);
        (rect.Position, rect.SizeDelta) = (Vector2.Zero, Vector2.Zero);
        (rect.OffsetMin, rect.OffsetMax) = (from, to);
        // Position and size were set to zero in between, so it is the offsets alone that bring the
        // place back.
        Assert.Equal(new Rect(left, bottom, wide, tall), rect.CanvasBounds());
    }

    [Fact]
    public void Places_are_right_at_once_after_anything_above_has_changed()
    {
        var parent = _canvas.Rect.AddChild("Parent").Place(Vector2.Zero, Vector2.Zero, new Vector2(100f, 100f), new Vector2(200f, 200f));
        var child = parent.AddChild("Child").Place(Vector2.One, Vector2.One, Vector2.Zero, new Vector2(20f, 20f));
        var resized = 0;
        child.Resized += () => resized++;
        Assert.Equal(new Vector2(290f, 290f), child.CanvasBounds().Center);
        // Turns about the pivot of the parent at 100, 100. The centre of the child lies 190, 190
        // from there and comes to -190, 190, which is -90, 290 on the canvas.
        parent.Rotation = 90f;
        Assert.Equal(new Vector2(-90f, 290f), Rounded(child.CanvasBounds().Center));
        // The scale works before the turn: 380, 190 from the pivot becomes -190, 380, and so -90,
        // 480.
        parent.Scale = new Vector2(2f, 1f);
        Assert.Equal(new Vector2(-90f, 480f), Rounded(child.CanvasBounds().Center));
        (parent.Rotation, parent.Scale) = (0f, Vector2.One);
        // Keeps the local values and not the place, so the child now sits in the upper right
        // corner of the canvas.
        child.Object.Transform.SetParent(_canvas.Transform, keepWorld: false);
        Assert.Equal(new Vector2(1910f, 1070f), child.CanvasBounds().Center);
        // The height stays at 1080 units and the width follows the shape of the screen, so a
        // square one is 1080 wide as well.
        Screen.Resize(1000, 1000);
        Assert.Equal(new Vector2(1070f, 1070f), child.CanvasBounds().Center);
        // The child was moved, turned and given another parent, but its own size stayed 20 by 20,
        // so the count stands at one.
        Assert.Equal(1, resized);
        child.AnchorMin = Vector2.Zero;
        // The anchors now span the canvas, and the 20 come on top of its 1080.
        Assert.Equal(new Vector2(1100f, 1100f), child.Size);
        Assert.Equal(2, resized);
        Assert.Equal(new Vector2(10f, 20f), Rounded(child.From(parent, parent.From(child, new Vector2(10f, 20f)))));
        // On a square screen a least width of 1920 forces the height up to 1920 too.
        _canvas.LeastWidth = 1920f;
        Assert.Equal(new Vector2(1920f), Rounded(_canvas.Size));
    }

    [Fact]
    public void A_canvas_is_put_together_only_when_something_on_it_looks_different()
    {
        var group = _canvas.Rect.AddChild("Group");
        var cover = group.Object.Add<CanvasGroup>();
        var mask = group.Object.Add<UiMask>(static mask => mask.Enabled = false);
        var image = group.AddChild<UiImage>("Image");
        var text = group.AddChild<UiText>("Text");
        // A canvas of its own below the group: it is counted apart from the page but still has to
        // follow the group and the mask above it.
        var badge = Canvas.Create("Badge", 5, parent: group.Transform);
        var star = badge.Rect.AddChild<UiImage>("Star");
        // Lets the first build pass, so that it isn't counted as part of the first step.
        Loop.StepFor(0.1f);
        // The two numbers are the rebuilds expected of the page and of the badge. The steps build
        // on each other: the colour changes without a rebuild because the image was hidden just
        // before.
        var steps = new (string What, Action Change, int Page, int Badge)[]
        {
            ("nothing", () => { }, 0, 0),
            ("equal values", () => { image.Color = image.Color; text.Text = "" + text.Text; image.Rect.Position = Vector2.Zero; cover.Alpha = 1f; }, 0, 0),
            ("a text", () => text.Text = "New", 1, 0),
            ("an order of children", () => image.Object.Transform.SiblingIndex = 1, 1, 0),
            ("a badge on a layer of its own", () => star.Color = Color.Black, 0, 1),
            ("a group above both", () => cover.Alpha = 0.5f, 1, 1),
            ("a mask above both", () => mask.Enabled = true, 1, 1),
            ("that mask again", () => mask.Enabled = false, 1, 1),
            ("a hidden thing", () => image.Object.SetActive(false), 1, 0),
            ("a hidden thing's colour", () => image.Color = Color.Black, 0, 0),
            ("a destroyed thing", () => image.Object.DestroyNow(), 1, 0),
        };
        foreach (var (what, change, page, own) in steps)
        {
            var (pageBefore, ownBefore) = (_canvas.Rebuilds, badge.Rebuilds);
            change();
            Loop.Step(0.01f);
            // The name of the step goes into both sides, so that a failure says which one it was.
            Assert.Equal((what, page, own), (what, _canvas.Rebuilds - pageBefore, badge.Rebuilds - ownBefore));
        }
    }

    /// <summary>
    /// The visible area is that of the mask, since the image covers it at any turn used here. A
    /// mirrored mask keeps its area, half the width halves it, and a scale of zero leaves nothing
    /// to see or hit.
    /// </summary>
    [Theory]
    [InlineData(0f, 1f, 0f, 100f * 100f)]
    [InlineData(0f, -1f, 45f, 100f * 100f)]
    [InlineData(30f, 1f, 0f, 100f * 100f)]
    [InlineData(45f, -0.5f, 0f, 50f * 100f)]
    [InlineData(0f, 0f, 0f, 0f)]
    public void Masks_cut_exactly_however_they_or_what_they_hold_are_turned(float maskTurn, float maskScale, float turn, float area)
    {
        var mask = _canvas.Rect.AddChild("Mask").Place(Middle, Middle, Vector2.Zero, new Vector2(100f, 100f));
        mask.Object.Add<UiMask>();
        (mask.Rotation, mask.Scale) = (maskTurn, new Vector2(maskScale, 1f));
        var image = mask.AddChild<UiImage>("Image");
        image.Rect.Place(Middle, Middle, Vector2.Zero, new Vector2(400f, 400f));
        image.Rect.Rotation = turn;
        Assert.Equal(area, DrawnArea(), area * 0.001f);
        // One unit inside the right edge, counted in the mask's own units, so the point turns and
        // shrinks with the mask. The second point lies three units outside.
        Assert.Equal(area > 0f ? image.Object : null, UiEvents.Hit(mask.ToScreen(new Vector2(99f, 50f))));
        Assert.Null(UiEvents.Hit(mask.ToScreen(new Vector2(103f, 50f))));
    }

    [Fact]
    public void Layers_and_groups_decide_what_a_pointer_finds()
    {
        var back = Full(_canvas.Rect, "Back");
        var front = Full(_canvas.Rect, "Front");
        var group = front.Rect.Object.Add<CanvasGroup>();
        Assert.Equal("Front", Found());
        group.BlocksPointer = false;
        Assert.Equal("Back", Found());
        (group.BlocksPointer, group.Alpha) = (true, 0f);
        // A group that is faded out lets the pointer through even though it blocks.
        Assert.Equal("Back", Found());
        front.Color = Color.Clear;
        group.Alpha = 1f;
        // A clear colour on the image itself doesn't: it is still found, unlike under a group with
        // no alpha.
        Assert.Equal("Front", Found());
        var dialog = Canvas.Create("Dialog", 10);
        Full(dialog.Rect, "Dialog");
        // A layer below another canvas keeps its order among all.
        var under = Canvas.Create("Under", -1, parent: front.Transform);
        Full(under.Rect.Stretch(), "Under");
        Assert.Equal("Dialog", Found());
        dialog.Enabled = false;
        Assert.Equal("Front", Found());
        front.IsTarget = back.IsTarget = false;
        Assert.Equal("Under", Found());
        // The lower canvas is a child of the front image, so the group hides it too, though it is
        // drawn on a layer of its own.
        group.Alpha = 0f;
        Assert.Null(Found());
        group.Alpha = 1f;
        Assert.Equal("Under", Found());
        // Switching off the outer canvas takes the nested one with it.
        _canvas.Enabled = false;
        Assert.Null(Found());

        static string? Found() => UiEvents.Hit(new Vector2(640f, 360f))?.Name;
        static UiImage Full(UiRect parent, string name)
        {
            var image = parent.AddChild<UiImage>(name);
            image.Rect.Stretch();
            return image;
        }
    }

    [Fact]
    public void Stacks_follow_what_they_hold()
    {
        var list = _canvas.Rect.AddChild("List").Place(new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(300f, 0f));
        list.Object.Add<UiStack>(stack => (stack.Spacing, stack.Padding, stack.FitSelf) = (10f, new Vector4(5f), true));
        var first = list.AddChild("First");
        first.SizeDelta = new Vector2(0f, 40f);
        var text = list.AddChild<UiText>("Text");
        (text.Text, text.Wrap) = ("One line", true);
        var last = list.AddChild("Last");
        last.SizeDelta = new Vector2(0f, 20f);
        var line = text.PreferredHeight;
        // Padding of 5 above and below, two gaps of 10 and the fixed heights 40 and 20 make 90,
        // and the line of text comes on top.
        Assert.Equal(90f + line, list.Height, 0.01f);
        Assert.Equal(1080f - list.Height + 5f, last.CanvasBounds().Y, 0.01f);
        Assert.Equal(290f, last.Width);
        text.Text = "One line\nand another";
        Assert.Equal(90f + line * 2f, list.Height, 0.01f);
        Assert.Equal(1080f - list.Height + 5f, last.CanvasBounds().Y, 0.01f);
        first.Object.SetActive(false);
        // A hidden child gives up its gap as well as its height: 90 - 40 - 10 is 40.
        Assert.Equal(40f + line * 2f, list.Height, 0.01f);
        last.Object.Transform.SiblingIndex = 0;
        // Now the first in the stack, it lies 5 of padding and 20 of its own height below the top.
        Assert.Equal(1080f - 25f, last.CanvasBounds().Y, 0.01f);
    }

    [Fact]
    public void Scene_builders_can_measure_before_anything_is_awake()
    {
        // Filled while the scene is being built and checked after loading, because the point is
        // what can be measured inside the builder.
        var sizes = new List<Vector2>();
        Scenes.Define("Menu", () => new Built(() =>
        {
            var canvas = Canvas.Create("Menu", 0);
            // A plain object in between fills its parent.
            var plain = new SceneObject("Plain", canvas.Transform);
            var text = new SceneObject("Text", plain.Transform).Add<UiText>();
            text.Text = "Ready";
            text.Rect.Stretch();
            sizes.Add(text.Rect.Size);
            sizes.Add(new Vector2(text.PreferredWidth, text.PreferredHeight));
        }));
        Scenes.LoadNow("Menu");
        Assert.Equal(new Vector2(1920f, 1080f), sizes[0]);
        Assert.InRange(sizes[1].X, 40f, 90f);
    }

    private sealed class Built(Action build) : SceneDefinition
    {
        public override string Name => "Menu";

        public override void Build() => build();
    }

    /// <summary>
    /// Turning leaves small remainders in the floats, which an exact comparison would trip over.
    /// </summary>
    private static Vector2 Rounded(Vector2 point) => new(MathF.Round(point.X, 2), MathF.Round(point.Y, 2));

    /// <summary>
    /// Adds up the drawn quads, four vertices each, with the shoelace formula. Quads that overlap
    /// would count twice.
    /// </summary>
    private float DrawnArea()
    {
        var area = 0f;
        var vertices = _canvas.Batch.Vertices;
        for (var i = 0; i < vertices.Length; i += 4)
        {
            // The top byte of the colour is its alpha, and what is fully transparent doesn't count
            // as drawn.
            if (vertices[i].Color >> 24 == 0) continue;
            var quad = 0f;
            for (var corner = 0; corner < 4; corner++)
            {
                // The remainder leads from the last corner back to the first and closes the
                // outline.
                Vector2 a = vertices[i + corner].Position, b = vertices[i + (corner + 1) % 4].Position;
                quad += a.X * b.Y - b.X * a.Y;
            }

            // A mirrored mask turns the order of the corners round and makes the sum negative,
            // hence the absolute value. The formula gives twice the area, hence the half.
            area += MathF.Abs(quad) * 0.5f;
        }

        return area;
    }
}
