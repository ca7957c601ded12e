@echo off
rem What ./play does, for Windows: .\play, .\play --level 30 --day fri, .\play now ..., .\play shots FOLDER ...
setlocal
dotnet --version >nul 2>nul
if errorlevel 1 (
  echo play: needs the .NET 10 SDK, https://dotnet.microsoft.com/download
  exit /b 2
)
pushd "%~dp0"
if "%~1"=="now" goto now
rem Built anew when the list of all that it is made of has changed. What changes meanwhile is built the next time.
if not exist out\play mkdir out\play
powershell -NoProfile -Command "@(Get-Item Directory.*.props) + @(Get-ChildItem src, schema, art, texts, sounds -Recurse -File) | ForEach-Object { $_.FullName.Substring($pwd.Path.Length) + ' ' + $_.LastWriteTimeUtc.Ticks } | Where-Object { $_ -NotMatch '[\\/](bin|obj)[\\/]' } | Set-Content out/play/.building; if ((Get-Content out/play/.building -Raw) -ne (Get-Content out/play/.built -Raw -ErrorAction Ignore)) { exit 1 }"
if not errorlevel 1 goto play
echo play: building, this takes a minute the first time
dotnet publish src\App\App.csproj -c Release -p:PublishReadyToRun=true -p:SelfContained=true -o out\play -v q -clp:NoSummary
if errorlevel 1 exit /b 1
move /y out\play\.building out\play\.built >nul
:play
popd
"%~dp0out\play\Tarnhook.exe" %*
exit /b %errorlevel%

:now
dotnet build src\App\App.csproj -v q -clp:NoSummary
if errorlevel 1 exit /b 1
popd
"%~dp0src\App\bin\Debug\net10.0\Tarnhook.exe" %2 %3 %4 %5 %6 %7 %8 %9
