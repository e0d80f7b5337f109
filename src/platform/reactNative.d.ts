// Types for internal modules of React Native and of its browser version, which have none for them.

declare module 'react-native/Libraries/Pressability/Pressability' {
  import type { GestureResponderEvent, PressableProps } from 'react-native';

  type Config = Pick<PressableProps, 'disabled' | 'onPress' | 'onLongPress' | 'onPressIn' | 'onPressOut'> & {
    pressRectOffset: PressableProps['pressRetentionOffset'];
    minPressDuration: number;
  };

  export type PressEvent =
    'onClick' | 'onResponderGrant' | 'onResponderMove' | 'onResponderRelease' | 'onResponderTerminate';

  export default class Pressability {
    constructor(config: Config);
    configure(config: Config): void;
    getEventHandlers(): Record<PressEvent, (event: GestureResponderEvent) => void>;
    reset(): void;
  }
}

declare module 'react-native/Libraries/Image/ImageViewNativeComponent' {
  import type { ComponentType } from 'react';
  import type { ImageProps } from 'react-native';

  const NativeImage: ComponentType<ImageProps>;
  export default NativeImage;
}

declare module 'react-native-web/dist/exports/InteractionManager' {
  const InteractionManager: { setDeadline: (milliseconds: number) => void };
  export default InteractionManager;
}
