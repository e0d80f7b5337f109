#!/bin/sh
# The app, signed out, against the bare stack in one run: only the ratios mean anything.
# Bounds: ready at most 1.5, Hermes bytecode for Android at most 3.6 times the shell's.
set -e
cd "$(dirname "$0")/../.."
export CI=1 EXPO_NO_TELEMETRY=1 EXPO_OFFLINE=1

npx expo export --platform web --output-dir dist-speed/web > /dev/null
npx expo export --platform android --output-dir dist-speed/android > /dev/null
sh tools/speed/build-floor.sh shell web
sh tools/speed/build-floor.sh shell android

node tools/speed/serve.mjs 8131=dist-speed/web 8132=dist-floor/web-shell &
trap 'kill $!' EXIT
sleep 1
node tools/speed/measure.mjs http://127.0.0.1:8131/ http://127.0.0.1:8132/ \
  --ready 'text=Français (France)' --ready testid=ready --screens 0 "$@"

bytecode() { find "$1" -name '*.hbc' -exec cat {} + | wc -c; }
app=$(bytecode dist-speed/android)
shell=$(bytecode dist-floor/android-shell)
echo "Hermes bytecode for Android: app $app, shell $shell, ratio $(awk "BEGIN { printf \"%.2f\", $app / $shell }")"
