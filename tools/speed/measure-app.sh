#!/bin/sh
# The signed-in app, opening on a snapshot of long feeds, against the bare feed in one run: only the ratios mean anything.
#
#                                        at most   aim
#   ready ms (first opinion on screen)       2.0   1.6
#   frames over 50 ms                        1.5   1.0
#   heap after scroll MB                     2.0   1.5
#   tap to paint ms                          1.3   1.1
#   Hermes bytecode, against the shell's     3.6
set -e
cd "$(dirname "$0")/../.."
export CI=1 EXPO_NO_TELEMETRY=1 EXPO_OFFLINE=1
app=http://127.0.0.1:8131/
floor=http://127.0.0.1:8132/
export EXPO_PUBLIC_API_URL=http://127.0.0.1:8133 EXPO_PUBLIC_WS_PORT=8134

npx expo export --platform web --output-dir dist-speed/web > /dev/null
sh tools/speed/build-floor.sh feed web

HOST=127.0.0.1 PORT=8133 WS_PORT=8134 node --import tsx backend/server.ts > /dev/null &
backend=$!
node tools/speed/serve.mjs 8131=dist-speed/web 8132=dist-floor/web-feed --images tools/speed/floor/images &
trap 'kill $backend $!' EXIT
node tools/speed/daily.mjs $app $EXPO_PUBLIC_API_URL > dist-speed/storage.json

card='[data-testid=opinions-ForYou] [data-testid^=opinion-]'
node tools/speed/measure.mjs $app $floor --storage dist-speed/storage.json \
  --ready "$card" --ready testid=row \
  --row "$card" --row testid=row \
  --tap "$card [data-testid=reaction]" --tap testid=option "$@"

npx expo export --platform android --output-dir dist-speed/android > /dev/null
sh tools/speed/build-floor.sh shell android
bytecode() { find "$1" -name '*.hbc' -exec cat {} + | wc -c; }
ours=$(bytecode dist-speed/android)
shell=$(bytecode dist-floor/android-shell)
echo "Hermes bytecode for Android: app $ours, shell $shell, ratio $(awk "BEGIN { printf \"%.2f\", $ours / $shell }")"
