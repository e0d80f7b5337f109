import { lazy, Suspense } from 'react';
import { View } from 'react-native';
import { usePrefersReducedMotion } from '../theme/motion';
import type { AnimationProps } from './Animation';

// The player is fetched when the first animation is shown. It would ask outside hosts for its own file, which lies
// beside the page; that file belongs to the installed version of the player.
const Player = lazy(async () => {
  const { DotLottieReact, setWasmUrl } = await import('@lottiefiles/dotlottie-react');
  setWasmUrl('/dotlottie-player.wasm');
  return { default: DotLottieReact };
});

export function Animation({ source, loop = false, style }: AnimationProps) {
  const isLessMotion = usePrefersReducedMotion();
  return (
    <View aria-hidden style={[{ aspectRatio: source.w / source.h }, style]}>
      <Suspense>
        <Player data={JSON.stringify(source)} autoplay loop={loop && !isLessMotion} />
      </Suspense>
    </View>
  );
}
