using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.MainScreen;

public sealed class MainScreenLayoutTests
{
    /// <summary>A button that no place takes would be missing without a word.</summary>
    [Fact]
    public void Every_kind_of_element_has_one_place()
    {
        foreach (var layout in MainScreenLayouts.All)
            Assert.Equal(Enum.GetValues<ElementType>(), layout.Places.Select(place => place.Type).Order());
    }
}
