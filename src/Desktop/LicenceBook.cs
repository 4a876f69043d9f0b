using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Quellor.Desktop;

/// <summary>
/// The licences of all that a build ships: packages and the runtime, as its list of dependencies names them, and every file beside the
/// program. Each must be accounted for, or there is no book.
/// </summary>
/// <param name="dependencies">The ".deps.json" of the build.</param>
/// <param name="program">Where its files lie.</param>
internal sealed class LicenceBook(string dependencies, string program)
{
    /// <summary>What the project itself has made. Folders end with a slash.</summary>
    private static readonly string[] Own = ["Quellor", "createdump", "assets/Loc/", "assets/MenuArt/", "assets/MapReveal/", "assets/Checkpoints/", "assets/Licences/"];

    /// <summary>Things that others have made, with the file that says on which terms.</summary>
    private static readonly (string Files, string Name, string[] Terms)[] Lent =
    [
        ("assets/Fonts/Roboto", "Roboto", ["assets/Fonts/LICENSE.txt"]),
        ("assets/Fonts/NotoSans", "Noto Sans CJK", ["assets/Fonts/NotoSansCJK.txt"]),
        ("assets/Voices/", "Recorded voices", ["assets/Voices/LICENSE.txt"]),
    ];

    /// <summary>Native libraries whose package says nothing about them.</summary>
    private static readonly (string Package, string Name, string Terms)[] Inside = [("ppy.SDL3-CS", "SDL", "SDL3")];

    /// <summary>Licences of which many packages only say the name.</summary>
    private static readonly string[] Usual = ["MIT", "Apache-2.0", "PostgreSQL"];

    private readonly StringBuilder _text = new();
    private readonly HashSet<string> _accounted = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>What nobody accounts for.</summary>
    private readonly List<string> _missing = [];

    private static string Packages => Environment.GetEnvironmentVariable("NUGET_PACKAGES") is { Length: > 0 } own ? own
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".nuget", "packages");

    /// <summary>licences DEPENDENCIES PROGRAM: writes the book into the program's folder.</summary>
    public static int Run(string[] arguments)
    {
        if (arguments is not [var dependencies, var program])
        {
            Console.Error.WriteLine("Usage: licences NAME.deps.json FOLDER");
            return 2;
        }

        var book = new LicenceBook(dependencies, program);
        var text = book.Write();
        foreach (var missing in book._missing) Console.Error.WriteLine($"No licence is known for {missing}.");
        if (book._missing.Count > 0) return 1;
        var file = Path.Combine(program, "assets", LicencesPage.Text + ".txt");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return 0;
    }

    /// <summary>The book of a build that wasn't packed; null where it can't be written.</summary>
    public static string? OfThisBuild()
    {
        var dependencies = Path.Combine(AppContext.BaseDirectory, "Quellor.deps.json");
        return File.Exists(dependencies) && Directory.Exists(Packages) ? new LicenceBook(dependencies, AppContext.BaseDirectory).Write() : null;
    }

    private string Write()
    {
        _text.AppendLine("@@M Quellor is made with the work of others. These are their names and terms.").AppendLine();
        using var list = JsonDocument.Parse(File.ReadAllText(dependencies));
        var libraries = list.RootElement.GetProperty("libraries");
        foreach (var library in list.RootElement.GetProperty("targets").EnumerateObject().SelectMany(static target => target.Value.EnumerateObject()).DistinctBy(static library => library.Name))
        {
            var kind = libraries.GetProperty(library.Name).GetProperty("type").GetString();
            if (kind is "project" or "reference" && library.Name.StartsWith(Own[0], StringComparison.Ordinal)) continue;
            var files = Files(library.Value).ToArray();
            if (files.Length == 0) continue;
            _accounted.UnionWith(files);
            Add(library.Name, kind == "runtimepack");
        }

        foreach (var (files, name, terms) in Lent) AddLent(files, name, terms);
        foreach (var file in Directory.EnumerateFiles(program, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(program, file).Replace('\\', '/');
            if (!_accounted.Contains(Path.GetFileName(path)) && !_accounted.Contains(path) && !Own.Any(path.StartsWith)) _missing.Add(path);
        }

        return _text.ToString();
    }

    /// <summary>Names of what a library puts into the build.</summary>
    private static IEnumerable<string> Files(JsonElement library)
    {
        foreach (var part in (ReadOnlySpan<string>)["runtime", "native", "runtimeTargets"])
            if (library.TryGetProperty(part, out var files)) return [.. files.EnumerateObject().Select(static file => Path.GetFileName(file.Name)), .. After(library, part)];
        return [];

        static IEnumerable<string> After(JsonElement library, string found) => new[] { "native", "runtimeTargets" }.Where(part => part != found)
            .SelectMany(part => library.TryGetProperty(part, out var files) ? files.EnumerateObject().Select(static file => Path.GetFileName(file.Name)) : []);
    }

    private void Add(string library, bool isRuntime)
    {
        var (id, version) = (library.Split('/')[0], library.Split('/')[1]);
        if (isRuntime) id = id["runtimepack.".Length..];
        var folder = Path.Combine(Packages, id.ToLowerInvariant(), version);
        var notes = Directory.Exists(folder) ? Directory.GetFiles(folder).Where(static file => IsTerms(Path.GetFileName(file))).Order(StringComparer.Ordinal).ToArray() : [];
        var about = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.nuspec").FirstOrDefault() : null;
        var facts = about is null ? null : XDocument.Load(about).Root!.Elements().First(static part => part.Name.LocalName == "metadata");
        string Fact(string name) => facts?.Elements().FirstOrDefault(part => part.Name.LocalName == name)?.Value.Trim() ?? "";
        var hasOwn = notes.Any(static file => Path.GetFileName(file).StartsWith("LICENSE", StringComparison.OrdinalIgnoreCase));
        if (!hasOwn && !Usual.Contains(Fact("license")))
        {
            _missing.Add(library);
            return;
        }

        Begin(id, version, Fact("authors"));
        if (!hasOwn) _text.AppendLine(Fact("copyright") is { Length: > 0 } owner ? owner : $"Copyright (c) {Fact("authors")}").AppendLine().AppendLine(Terms(Fact("license")));
        foreach (var note in notes) _text.AppendLine(File.ReadAllText(note).Trim()).AppendLine();
        foreach (var (package, name, terms) in Inside)
        {
            if (package != id) continue;
            Begin(name, "", "");
            _text.AppendLine(Terms(terms));
        }
    }

    private void AddLent(string files, string name, string[] terms)
    {
        var folder = Path.Combine(program, files[..(files.LastIndexOf('/') + 1)]);
        var lent = !Directory.Exists(folder) ? [] : Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(program, file).Replace('\\', '/')).Where(path => path.StartsWith(files, StringComparison.Ordinal)).ToArray();
        if (lent.Length == 0) return;
        _accounted.UnionWith(lent);
        Begin(name, "", "");
        foreach (var file in terms)
        {
            if (!File.Exists(Path.Combine(program, file)))
            {
                _missing.Add(name);
                return;
            }

            _accounted.Add(file);
            _text.AppendLine(File.ReadAllText(Path.Combine(program, file)).Trim()).AppendLine();
        }
    }

    private void Begin(string name, string version, string authors)
    {
        _text.AppendLine($"@@H {name}");
        if (version.Length > 0) _text.AppendLine($"@@M {version}  ·  {authors}");
    }

    /// <summary>What is written for a word processor only says the package's own licence again.</summary>
    private static bool IsTerms(string file) =>
        (file.Contains("LICENSE", StringComparison.OrdinalIgnoreCase) || file.Contains("NOTICE", StringComparison.OrdinalIgnoreCase)) && !file.EndsWith(".rtf", StringComparison.OrdinalIgnoreCase);

    private static string Terms(string name)
    {
        using var reader = new StreamReader(typeof(LicenceBook).Assembly.GetManifestResourceStream($"Licences/{name}.txt")!);
        return reader.ReadToEnd();
    }
}
