import { readFileSync } from 'node:fs';

it('ships the WebAssembly file of the installed player version', () => {
  const installed = readFileSync('node_modules/@lottiefiles/dotlottie-web/dist/dotlottie-player.wasm');
  expect(readFileSync('public/dotlottie-player.wasm').equals(installed)).toBe(true);
});
