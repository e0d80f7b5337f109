import { Alert, AppState, ToastAndroid } from 'react-native';
import { device } from './device';
import { reportSystemWindowClosed } from './systemWindow';

export type DialogButton = { text: string; style?: 'cancel' | 'destructive'; onPress?: () => void };
export type DialogOptions = {
  /** Without any: one that says "OK". */
  buttons?: DialogButton[];
  /** By a tap beside it, which calls no button. */
  closable?: boolean;
  /** Android only: it has gone and no button was pressed, as when the next dialog takes its place. */
  onDismiss?: () => void;
};

/** iOS tells of an answer when the dialog has faded out. Until then it has taken every tap itself. */
const FADE_MS = device.os === 'ios' ? 300 : 0;

type Dialog = { isOpen: boolean; show: () => void };

/** Those that wait for an answer, the last one on top. Android has only that one open. */
let asked: Dialog[] = [];

/** Neither phone shows a dialog while another app is in front: it is asked for on the return. */
function showDue() {
  if (AppState.currentState === 'background') return;
  for (const dialog of device.os === 'ios' ? asked : asked.slice(-1)) {
    if (dialog.isOpen) continue;
    dialog.isOpen = true;
    dialog.show();
  }
}
AppState.addEventListener('change', showDue);

function end(dialog: Dialog) {
  asked = asked.filter((other) => other !== dialog);
  showDue();
}

/** Where Android has closed a dialog with a choice for the next one, it comes back afterwards. */
export function showAlert(title: string, text?: string, options: DialogOptions = {}): void {
  const { buttons = [{ text: 'OK' }], closable = false, onDismiss } = options;
  const comesBack = !onDismiss && buttons.some(({ onPress }) => onPress);
  const answering = ({ onPress, ...button }: DialogButton) => ({
    ...button,
    onPress() {
      reportSystemWindowClosed(FADE_MS);
      end(dialog); // first: the answer may open a dialog of its own
      onPress?.();
    },
  });
  const dialog: Dialog = {
    isOpen: false,
    show: () =>
      Alert.alert(title, text, buttons.map(answering), {
        cancelable: closable,
        onDismiss() {
          reportSystemWindowClosed();
          dialog.isOpen = false;
          if (comesBack && asked.at(-1) !== dialog) return;
          end(dialog);
          onDismiss?.();
        },
      }),
  };
  asked.push(dialog);
  showDue();
}

/** Android's short toast. */
export function showToast(text: string, onIos: 'alert' | 'nothing' = 'alert'): void {
  if (device.os === 'android') ToastAndroid.show(text, ToastAndroid.SHORT);
  else if (onIos === 'alert') showAlert(text);
}
