import { Pressable } from 'react-native';
import type { PressedProps } from './pressable';

export const usePressable = (props: PressedProps) => <Pressable {...props} />;
