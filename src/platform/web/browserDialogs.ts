import { reportSystemWindowClosed } from '../systemWindow';
import type { Unsubscribe } from '../unsubscribe';
import { browserDialogStyle } from './browserDialogStyle';
import { createDomElement } from './createDomElement';

// Browser versions of the system's dialogs and toasts. They are in the browser's top layer, above the whole app.

export type DialogButton = {
  text: string;
  /** `main` is also pressed by Enter in a field of the dialog, and waits until all fields are valid. */
  look?: 'plain' | 'main' | 'danger';
  /** Called once the dialog has closed. */
  onPress?: () => void;
};

export type DialogOptions = {
  title?: string;
  text?: string;
  /** Between the text and the buttons: fields, pictures. */
  content?: Node;
  buttons: DialogButton[];
  /** Escape or a click outside closes the dialog. */
  closable?: boolean;
  /** Called when the dialog was closed in this way. */
  onDismiss?: () => void;
};

export type NoticeOptions = {
  title?: string;
  text?: string;
  place?: 'top' | 'bottom';
  seconds?: number;
  onPress?: () => void;
};

let lastId = 0;

/** Sets the theme of dialogs and notices. Before the first call they follow the system's theme. */
export function setDialogTheme(theme: 'light' | 'dark'): void {
  document.documentElement.dataset.theme = theme;
}

function addStyles(): void {
  if (!document.getElementById('browser-style')) {
    document.head.append(createDomElement('style', { id: 'browser-style', textContent: browserDialogStyle }));
  }
}

/** True if the buttons don't fit into one row. */
const isLong = (buttons: DialogButton[]) => buttons.length > 2 && buttons.map(({ text }) => text).join('').length > 18;

/** Opens a dialog and returns a function that closes it without calling a button. */
export function openDialog({ title, text, content, buttons, closable = false, onDismiss }: DialogOptions): Unsubscribe {
  addStyles();
  const id = `browser-dialog-${++lastId}`;
  const form = createDomElement('form');
  const dialog = createDomElement('dialog', { className: 'browser-dialog' }, form);
  dialog.role = content ? 'dialog' : 'alertdialog';

  if (title) {
    form.append(createDomElement('h2', { id: `${id}-title`, textContent: title }));
    dialog.setAttribute('aria-labelledby', `${id}-title`);
  }
  if (text) {
    form.append(createDomElement('p', { id: `${id}-text`, textContent: text }));
    dialog.setAttribute(title ? 'aria-describedby' : 'aria-labelledby', `${id}-text`);
  }
  if (content) form.append(content);

  const close = () => {
    if (!dialog.isConnected) return;
    dialog.close(); // restores the focus
    dialog.remove();
    reportSystemWindowClosed(); // the app then ignores the second tap of a double tap
  };
  const dismiss = () => {
    if (!closable || !dialog.isConnected) return;
    close();
    onDismiss?.();
  };
  const press = (button: DialogButton) => {
    if (!dialog.isConnected) return;
    close();
    button.onPress?.();
  };

  const main = buttons.find((button) => button.look === 'main');
  const row = createDomElement('div', {
    className: isLong(buttons) ? 'browser-buttons browser-column' : 'browser-buttons',
  });
  for (const button of buttons) {
    const element = createDomElement('button', {
      type: button === main ? 'submit' : 'button',
      className: `browser-${button.look ?? 'plain'}`,
      textContent: button.text,
    });
    if (button !== main) element.onclick = () => press(button);
    row.append(element);
  }
  form.append(row);
  form.onsubmit = (event) => {
    event.preventDefault();
    if (main) press(main);
  };

  // The app's modals close at any `keyup` of Escape that reaches the document. So the dialog closes at `keyup` too, and
  // stops both events.
  dialog.onkeydown = (event) => {
    event.stopPropagation();
    if (event.key === 'Escape') event.preventDefault();
  };
  dialog.onkeyup = (event) => {
    event.stopPropagation();
    if (event.key === 'Escape') dismiss();
  };
  dialog.oncancel = (event) => {
    if (event.target !== dialog) return; // the event of a file input inside the dialog
    event.preventDefault();
    dismiss();
  };
  // The form covers the whole dialog, so a click on the dialog element itself is on the backdrop.
  dialog.onpointerdown = (event) => {
    if (event.target === dialog) dismiss();
  };

  document.body.append(dialog);
  dialog.showModal();
  return close;
}

function noticesAt(place: 'top' | 'bottom'): HTMLElement {
  const id = `browser-notices-${place}`;
  const existing = document.getElementById(id);
  if (existing) return existing;
  const host = createDomElement('div', { id, className: 'browser-notices', popover: 'manual', ariaLive: 'polite' });
  document.body.append(host);
  return host;
}

/** Shows a notice for some seconds. The time is paused while the notice has the pointer or the focus. */
export function showNotice({ title, text, place = 'bottom', seconds = 3, onPress }: NoticeOptions): Unsubscribe {
  addStyles();
  const host = noticesAt(place);
  const notice = createDomElement(onPress ? 'button' : 'div', { className: 'browser-notice' });
  if (title) notice.append(createDomElement('strong', { textContent: title }));
  if (text) notice.append(createDomElement('span', { textContent: text }));

  let timer: ReturnType<typeof setTimeout> | undefined;
  const remove = () => {
    clearTimeout(timer);
    notice.remove();
    if (!host.childElementCount) host.hidePopover();
  };
  const pauseTimer = () => clearTimeout(timer);
  const startTimer = () => {
    clearTimeout(timer);
    timer = setTimeout(remove, seconds * 1000);
  };
  notice.onpointerenter = notice.onfocus = pauseTimer;
  notice.onpointerleave = notice.onblur = startTimer;
  notice.onclick = () => {
    remove();
    onPress?.();
  };

  // Showing the popover again moves it above dialogs that have opened meanwhile.
  if (host.matches(':popover-open')) host.hidePopover();
  host.showPopover();
  host.append(notice);
  startTimer();
  return remove;
}
