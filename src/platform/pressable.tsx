import { type Ref, useInsertionEffect, useRef, useState } from 'react';
import { type GestureResponderEvent, type PressableProps, View, type ViewProps } from 'react-native';
import Pressability, { type PressEvent } from 'react-native/Libraries/Pressability/Pressability';

export type PressedProps = Omit<ViewProps, 'style'> &
  Pick<PressableProps, 'onPress' | 'onLongPress' | 'onPressIn' | 'onPressOut' | 'pressRetentionOffset'> & {
    disabled?: boolean;
    ref?: Ref<View>;
    style?: PressableProps['style'];
  };

/**
 * Draws what React Native's `Pressable` does, without its layers: a card has a dozen controls that nobody touches. What
 * follows a finger is made when one comes down.
 */
export function usePressable(props: PressedProps) {
  'use no memo'; // to keep these functions costs more than to make them
  const { style, disabled, onPress, onLongPress, onPressIn, onPressOut, pressRetentionOffset, ...view } = props;
  const [pressed, setPressed] = useState(false);
  const finger = useRef<Pressability>(null);
  useInsertionEffect(() => () => finger.current?.reset(), []);

  function follow(what: PressEvent, event: GestureResponderEvent) {
    const config = {
      disabled,
      onPress,
      onLongPress,
      onPressIn(touch: GestureResponderEvent) {
        setPressed(true);
        onPressIn?.(touch);
      },
      onPressOut(touch: GestureResponderEvent) {
        setPressed(false);
        onPressOut?.(touch);
      },
      pressRectOffset: pressRetentionOffset,
    };
    finger.current ??= new Pressability(config);
    finger.current.configure(config);
    finger.current.getEventHandlers()[what](event);
  }
  const events = {
    onStartShouldSetResponder: () => !disabled,
    onResponderGrant: (event: GestureResponderEvent) => follow('onResponderGrant', event),
    onResponderMove: (event: GestureResponderEvent) => follow('onResponderMove', event),
    onResponderRelease: (event: GestureResponderEvent) => follow('onResponderRelease', event),
    onResponderTerminate: (event: GestureResponderEvent) => follow('onResponderTerminate', event),
    onClick: (event: GestureResponderEvent) => follow('onClick', event),
  };

  return (
    <View
      accessible
      tabIndex={0}
      collapsable={false}
      aria-disabled={disabled || undefined}
      style={typeof style === 'function' ? style({ pressed }) : style}
      {...events}
      {...view}
    />
  );
}
