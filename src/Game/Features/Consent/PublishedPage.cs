using Tarnhook.Localization;

namespace Tarnhook.Features.Consent;

/// <summary>A page on the web whose address stands among the texts. Who has published nothing has nothing to read.</summary>
public sealed record PublishedPage(string AddressKey)
{
    public static readonly PublishedPage Privacy = new("ado_url");
    public static readonly PublishedPage Terms = new("terms_of_use_url");

    public bool IsThere => Helper.CheckURLValid(Texts.GetOr(AddressKey, null));

    public void Open() => Helper.OpenURL(Texts.Get(AddressKey));
}
