import type { DialogOptions } from './dialogs';
import { openDialog, showNotice } from './web/browserDialogs';

export type { DialogButton, DialogOptions } from './dialogs';

export function showAlert(title: string, text?: string, { buttons, closable }: DialogOptions = {}): void {
  openDialog({
    title,
    text,
    closable,
    buttons: (buttons?.length ? buttons : [{ text: 'OK' }]).map(({ text, style, onPress }) => ({
      text,
      look: style === 'destructive' ? 'danger' : style === 'cancel' ? 'plain' : 'main',
      onPress,
    })),
  });
}

export function showToast(text: string): void {
  showNotice({ text });
}
