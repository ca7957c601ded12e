namespace Tarnhook.Engine.Tests;

public sealed class MachineTests
{
    /// <summary>As drivers write them.</summary>
    [Theory]
    [InlineData("4.6.0 NVIDIA 535.54.03", "4.60 NVIDIA", 8388608, 46, 8192, true)]
    [InlineData("4.5 (Compatibility Profile) Mesa 22.3.6", "4.50", 0, 45, 0, true)]
    [InlineData("2.1 INTEL-20.6.4", "1.20", 0, 12, 0, false)]
    [InlineData("", "", 0, 0, 0, false)]
    public void A_card_is_known_by_what_its_driver_tells(
        string version,
        string language,
        int kilobytes,
        int shaders,
        int memory,
        bool hasEtc2
    ) => Assert.Equal(new(version, shaders, memory, hasEtc2), CardFigures.Of(version, language, kilobytes));

    [Fact]
    public void The_system_tells_how_fast_its_processor_is()
    {
        Assert.NotEmpty(Machine.Model);
        if (OperatingSystem.IsLinux() && File.ReadAllText("/proc/cpuinfo").Contains("cpu MHz"))
            Assert.InRange(Machine.ProcessorFrequency, 100, 10_000);
    }
}
