@rem Starts the game. The SDK looks for changes itself.
@echo off
setlocal
rem In this folder, whose global.json says which.
pushd "%~dp0"
dotnet --version >nul 2>nul
if errorlevel 1 (
  popd
  echo The game needs the .NET 10 SDK: https://dotnet.microsoft.com/download
  pause
  exit /b 1
)
popd
if not exist "%~dp0src\Desktop\bin\Release\net10.0\kroble-arena.exe" echo Building the game. The first time takes some minutes.
rem No warning keeps players from playing.
dotnet run -c Release --property:TreatWarningsAsErrors=false --project "%~dp0src\Desktop" -- %*
set result=%errorlevel%
rem Whoever has clicked this file would never read what is wrong.
if not %result%==0 pause
exit /b %result%
