import { Alert, ToastAndroid } from 'react-native';
import { device } from './device';

export type DialogButton = { text: string; style?: 'cancel' | 'destructive'; onPress?: () => void };
export type DialogOptions = {
  /** Without any: one that says "OK". */
  buttons?: DialogButton[];
  /** By a tap beside it, which calls no button. */
  closable?: boolean;
  /** Android only: it has gone and no button was pressed. There the next alert takes the place of an open one. */
  onDismiss?: () => void;
};

export function showAlert(
  title: string,
  text?: string,
  { buttons, closable = false, onDismiss }: DialogOptions = {},
): void {
  Alert.alert(title, text, buttons, { cancelable: closable, onDismiss });
}

/** Android's short toast. */
export function showToast(text: string, onIos: 'alert' | 'nothing' = 'alert'): void {
  if (device.os === 'android') ToastAndroid.show(text, ToastAndroid.SHORT);
  else if (onIos === 'alert') Alert.alert(text);
}
