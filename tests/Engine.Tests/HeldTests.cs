/*
 * Checks how a Held value combines the wishes of several holders and forgets them on release or
 * when the holder is destroyed.
 */
namespace Quellor.Engine.Tests;

public sealed class HeldTests : EngineTest
{
    [Fact]
    public void The_value_is_what_all_wishes_come_to_and_free_again_when_the_last_one_ends()
    {
        var (one, other) = (new object(), new SceneObject("Other"));
        var (slowest, share) = (Held.Lowest(1f), Held.Factor());
        foreach (var value in (Held<float>[])[slowest, share])
        {
            value.Hold(one, 0.5f);
            value.Hold(other, 0.25f);
            value.Hold(one, 0.75f);
        }

        // The second wish of one replaces its 0.5, so the lowest is 0.25 and the product 0.75 *
        // 0.25 = 0.1875.
        Assert.Equal((0.25f, 0.1875f), (slowest.Value, share.Value));
        share.Release(one);
        share.Release(one);
        Assert.Equal(0.25f, share.Value);

        other.DestroyNow();
        Assert.Equal((0.75f, 1f), (slowest.Value, share.Value));
        // A destroyed holder can't wish any more, else nothing would ever end it.
        share.Hold(other, 0f);
        Assert.Equal(1f, share.Value);
    }
}
