namespace Quellor.Content;

/// <summary>The transport that came down: its hold lies open at both ends, and one walks through it.</summary>
public sealed partial class Redline
{
    private void BuildCrash()
    {
        _kit.Group("Wreck");
        var hold = new Piece("Fuselage_Metal");
        hold.Block(new Vector3(2f, 0f, -18.4f), new Vector3(12.2f, 3.9f, -14.4f), (new Vector3(1f, 0f, -18.1f), new Vector3(13f, 3.4f, -14.7f)), (new Vector3(4f, 0f, -15f), new Vector3(6f, 2.6f, -14f)));
        hold.Block(new Vector3(14f, 0f, -18.4f), new Vector3(19.4f, 3.6f, -14.4f));
        hold.Block(new Vector3(7.5f, 0f, -13.6f), new Vector3(11.5f, 1.2f, -8.5f));
        hold.Block(new Vector3(7f, 0f, -23.2f), new Vector3(11f, 0.9f, -18.4f));
        hold.Block(new Vector3(-2.5f, 0f, -18.6f), new Vector3(0.2f, 4.6f, -14.2f));
        hold.Block(new Vector3(21f, 0f, -12f), new Vector3(23.5f, 1.8f, -9.5f));
        hold.Stand(_kit.Root, _kit.Palette.Plates);
    }

    private void BuildJets()
    {
        _kit.Group("Stands");
        Jet(new Vector3(33.5f, 0f, 3f), 0f);
        Jet(new Vector3(45.5f, 0f, -14f), 180f);
    }

    private void Jet(Vector3 at, float yaw)
    {
        var jet = new Piece("Jet_Metal");
        jet.Block(at + new Vector3(-0.7f, 0f, -6f), at + new Vector3(0.7f, 2.2f, 6f));
        jet.Block(at + new Vector3(-3.1f, 0f, -3.4f), at + new Vector3(3.1f, 1.2f, 1f));
        jet.Stand(_kit.Root, _kit.Palette.Plates);
    }
}
