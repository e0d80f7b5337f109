import { lazy, Suspense } from 'react';
import { View } from 'react-native';
import { usePrefersReducedMotion } from '../theme/motion';
import type { AnimationProps } from './Animation';

// The player is loaded with the first animation. By default it would fetch its WebAssembly file from a CDN, so we serve
// the file of the installed version ourselves.
const Player = lazy(async () => {
  const { DotLottieReact, setWasmUrl } = await import('@lottiefiles/dotlottie-react');
  setWasmUrl('/dotlottie-player.wasm');
  return { default: DotLottieReact };
});

export function Animation({ source, loop = false, style }: AnimationProps) {
  const prefersReducedMotion = usePrefersReducedMotion();
  return (
    <View aria-hidden style={[{ aspectRatio: source.w / source.h }, style]}>
      <Suspense>
        <Player data={JSON.stringify(source)} autoplay loop={loop && !prefersReducedMotion} />
      </Suspense>
    </View>
  );
}
