namespace Quellor.Analysers.Tests;

public sealed class DestroyedIsNotNullTests
{
    private const string Code = """
        using System; using System.Collections.Generic; using Quellor.Engine;
        namespace Quellor.Engine
        {
            public class EngineObject { public string Name = ""; }
            public class Component : EngineObject { }
            public class Texture : EngineObject { }
            public class LiveAttribute : Attribute { }
        }
        class Enemy : Component
        {
            Enemy? _target; Texture? _skin; string? _word;
            [Live] Enemy? _leader;
            [Live] Enemy? Boss { get; set; }
            Enemy? Friend { get; set; }
            List<Enemy?> _others = new();
            Enemy? Find() => null;

            void Stored()
            {
                _ = _target == null;             //!
                _ = null != Friend;              //!
                _ = _target is null;             //!
                _ = Friend is not null;          //!
                _ = _target is { } there;        //!
                _ = _target?.Name;               //!
                _ = Friend ?? Find();            //!
                _target ??= Find();              //!
                _ = _others[0] is null;          //!
                var later = _target;
                _ = later is null;               //!
                _ = Find()?.Friend?.Name;        //!
            }

            void Fine(Enemy? given)
            {
                _ = Find() == null;
                _ = Find()?.Name ?? "";
                var found = Find();
                _ = found is null || given is null;
                _ = _leader?.Name ?? Boss?.Name;
                _ = _target is { Name: "Ann" };
                _ = _target == given;
                _skin ??= new Texture();
                _ = _word ?? "";
            }
        }
        """;

    [Fact]
    public Task Null_tests_on_what_was_stored_are_reported() => Sample.Check(Code, new DestroyedIsNotNull());
}
