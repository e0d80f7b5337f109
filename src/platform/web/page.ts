import type { Unsubscribe } from '../unsubscribe';
import { reportSystemWindowClosed } from '../systemWindow';
import { pageStyle } from './pageStyle';

// What a phone's system draws over the app, drawn in the page: dialogs and short notices. All of it lies in the
// browser's top layer, above every view and modal of the app.

export type PageButton = {
  text: string;
  /** `main` is also pressed by Enter in a field of the dialog, and waits until all fields are valid. */
  look?: 'plain' | 'main' | 'danger';
  /** Called once the dialog has closed. */
  onPress?: () => void;
};

export type PageDialog = {
  title?: string;
  text?: string;
  /** Between the text and the buttons: fields, pictures. */
  content?: Node;
  buttons: PageButton[];
  /** By Escape and by a press beside it. */
  closable?: boolean;
  /** Called when it was closed so, without a button. */
  onDismiss?: () => void;
};

export type PageNotice = {
  title?: string;
  text?: string;
  place?: 'top' | 'bottom';
  seconds?: number;
  onPress?: () => void;
};

let ids = 0;

/** An element with its properties and children: `make('p', { className: 'page-text' }, 'Hello')`. */
export function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]> = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const element = Object.assign(document.createElement(tag), properties);
  element.append(...children);
  return element;
}

/** In the colours of the app; until it has told them, in those that the system prefers. */
export function setPageTheme(theme: 'light' | 'dark'): void {
  document.documentElement.dataset.theme = theme;
}

function dress(): void {
  if (!document.getElementById('page-style')) {
    document.head.append(make('style', { id: 'page-style', textContent: pageStyle }));
  }
}

/** Too much for one row. */
const isLong = (buttons: PageButton[]) => buttons.length > 2 && buttons.map(({ text }) => text).join('').length > 18;

/** Opens a dialog; the answer closes it without calling anything. */
export function openDialog({ title, text, content, buttons, closable = false, onDismiss }: PageDialog): Unsubscribe {
  dress();
  const id = `page-${++ids}`;
  const form = make('form');
  const dialog = make('dialog', { className: 'page-dialog' }, form);
  dialog.role = content ? 'dialog' : 'alertdialog';

  if (title) {
    form.append(make('h2', { id: `${id}-title`, textContent: title }));
    dialog.setAttribute('aria-labelledby', `${id}-title`);
  }
  if (text) {
    form.append(make('p', { id: `${id}-text`, textContent: text }));
    dialog.setAttribute(title ? 'aria-describedby' : 'aria-labelledby', `${id}-text`);
  }
  if (content) form.append(content);

  const close = () => {
    if (!dialog.isConnected) return;
    dialog.close(); // gives the focus back
    dialog.remove();
    reportSystemWindowClosed();
  };
  const dismiss = () => {
    if (!closable || !dialog.isConnected) return;
    close();
    onDismiss?.();
  };
  const press = (button: PageButton) => {
    if (!dialog.isConnected) return;
    close();
    button.onPress?.();
  };

  const main = buttons.find((button) => button.look === 'main');
  const row = make('div', { className: isLong(buttons) ? 'page-buttons page-column' : 'page-buttons' });
  for (const button of buttons) {
    const element = make('button', {
      type: button === main ? 'submit' : 'button',
      className: `page-${button.look ?? 'plain'}`,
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

  // The app's own modals close on any Escape that reaches the document, and they listen for the key's release: so the
  // dialog waits for it too, and keeps both to itself.
  dialog.onkeydown = (event) => {
    event.stopPropagation();
    if (event.key === 'Escape') event.preventDefault();
  };
  dialog.onkeyup = (event) => {
    event.stopPropagation();
    if (event.key === 'Escape') dismiss();
  };
  dialog.oncancel = (event) => {
    if (event.target !== dialog) return; // a file chooser within tells of its own
    event.preventDefault();
    dismiss();
  };
  // The form covers the dialog, so a press on the dialog itself is one beside it.
  dialog.onpointerdown = (event) => {
    if (event.target === dialog) dismiss();
  };

  document.body.append(dialog);
  dialog.showModal();
  return close;
}

function noticesAt(place: 'top' | 'bottom'): HTMLElement {
  const id = `page-notices-${place}`;
  const there = document.getElementById(id);
  if (there) return there;
  const host = make('div', { id, className: 'page-notices', popover: 'manual', ariaLive: 'polite' });
  document.body.append(host);
  return host;
}

/** Shows a notice for a while, longer while the pointer or the focus rests on it. */
export function showNotice({ title, text, place = 'bottom', seconds = 3, onPress }: PageNotice): Unsubscribe {
  dress();
  const host = noticesAt(place);
  const notice = make(onPress ? 'button' : 'div', { className: 'page-notice' });
  if (title) notice.append(make('strong', { textContent: title }));
  if (text) notice.append(make('span', { textContent: text }));

  let timer: ReturnType<typeof setTimeout> | undefined;
  const remove = () => {
    clearTimeout(timer);
    notice.remove();
    if (!host.childElementCount) host.hidePopover();
  };
  const rest = () => clearTimeout(timer);
  const count = () => {
    clearTimeout(timer);
    timer = setTimeout(remove, seconds * 1000);
  };
  notice.onpointerenter = notice.onfocus = rest;
  notice.onpointerleave = notice.onblur = count;
  notice.onclick = () => {
    remove();
    onPress?.();
  };

  // Shown anew, it comes to lie above a dialog that has opened since.
  if (host.matches(':popover-open')) host.hidePopover();
  host.showPopover();
  host.append(notice);
  count();
  return remove;
}
