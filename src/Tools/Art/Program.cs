namespace Tarnhook.Tools.Art;

static class Program
{
    static int Main(string[] args) => 0;
}
