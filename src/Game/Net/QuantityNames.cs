// Whatever peers tell each other of time, size, deeds and money travels as one of these.
global using Seconds = Quellor.Told<float, Quellor.Quantities.InSeconds>;
global using Moment = Quellor.Told<double, Quellor.Quantities.OnHostClock>;
global using Span = Quellor.Told<float, Quellor.Quantities.InSpan>;
global using RunSeconds = Quellor.Told<float, Quellor.Quantities.InRunSeconds>;
global using Metres = Quellor.Told<float, Quellor.Quantities.InMetres>;
global using Degrees = Quellor.Told<float, Quellor.Quantities.InDegrees>;
global using Factor = Quellor.Told<float, Quellor.Quantities.AsFactor>;
global using HitPoints = Quellor.Told<float, Quellor.Quantities.InHitPoints>;
global using Tally = Quellor.Told<int, Quellor.Quantities.AsTally>;
global using RunTotal = Quellor.Told<int, Quellor.Quantities.AsRunTotal>;
global using WaveNumber = Quellor.Told<int, Quellor.Quantities.AsWave>;
global using BreakSeconds = Quellor.Told<int, Quellor.Quantities.InBreakSeconds>;
