/*
 * Lets the port run on one continuous clock and takes seven views of it at fixed moments. Play
 * walks Stills in order, runs the scene up to each moment and has ZirodidezViews make the view;
 * the same instance also prepares and builds the scene.
 */
namespace Quellor.Content;

/// <summary>The cranes of the port at work: the harbour crane turns with its warning light on, the gantry carries its box.</summary>
public sealed class HarbourMachines : Shot
{
    //                                                          name              at s  from                          towards                      field of view
    private static readonly (string Name, float At, Vector3 From, Vector3 To, float Field)[] Stills =
    [
        ("gantry-lifts",   25f, new Vector3(40f, 1.65f, 3f),   new Vector3(60f, 8f, 14f),    62f),
        ("gantry-carries", 35f, new Vector3(40f, 1.65f, 3f),   new Vector3(60f, 8f, 16f),    62f),
        ("gantry-yard",    43f, new Vector3(13f, 7f, 16f),  new Vector3(62f, 6f, 17f),    46f),
        ("crane-starts",   46f, new Vector3(6f, 2.9f, -36f),   new Vector3(-14f, 8f, -44f),  74f),
        ("crane-turns",    49f, new Vector3(6f, 2.9f, -36f),   new Vector3(-14f, 8f, -44f),  74f),
        ("crane-light",    51f, new Vector3(-14f, 2.9f, -37f), new Vector3(-20.4f, 8.6f, -40f), 56f),
        ("hook",           58f, new Vector3(-10f, 2.9f, -38f), new Vector3(-5f, 10f, -46f),  70f),
    ];

    private readonly ZirodidezViews _port = new();

    public override string Name => "harbour-machines";

    public override IEnumerable<float> Prepare() => _port.Prepare();

    public override void Build() => _port.Build();

    public override IEnumerable<string> Play()
    {
        foreach (var (name, at, from, to, field) in Stills)
        {
            // Runs only the time still missing, such as 10 seconds from 25 to 35. Whatever the
            // clock has already gained is taken into account.
            Run(at - Clock.Time);
            yield return _port.View(name, from, to, field);
        }
    }
}
