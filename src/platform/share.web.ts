import { setStringAsync } from 'expo-clipboard';
import type { RefObject } from 'react';
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { mediaFile } from './mediaFile';
import { type DialogButton, openDialog, showNotice } from './web/browserDialogs';
import { createDomElement } from './web/createDomElement';

export async function shareText(text: string): Promise<void> {
  if (await shareByBrowser({ text })) return;
  openDialog({
    text,
    closable: true,
    buttons: [{ text: 'Close' }, { text: 'Copy', look: 'main', onPress: () => showIfNotCopied(copyText(text)) }],
  });
}

export async function shareFile(uri: string, knownAs?: string): Promise<void> {
  const blob = await (await fetch(uri)).blob();
  const { name, kind } = mediaFile(uri, { name: knownAs, mimeType: blob.type });
  if (await shareByBrowser({ files: [new File([blob], name, { type: blob.type })] })) return;

  const address = URL.createObjectURL(blob);
  const releaseAddress = () => URL.revokeObjectURL(address);
  const save = () => {
    createDomElement('a', { href: address, download: name }).click();
    setTimeout(releaseAddress, 60_000); // the browser reads the file after the click
  };
  const buttons: DialogButton[] = [
    { text: 'Close', onPress: releaseAddress },
    { text: 'Save', onPress: save },
  ];
  if (blob.type === 'image/png')
    buttons.push({
      text: 'Copy',
      look: 'main',
      onPress: () => showIfNotCopied(copyPicture(blob).finally(releaseAddress)),
    });
  openDialog({
    content:
      kind === 'image'
        ? createDomElement('img', { src: address, alt: name })
        : createDomElement('p', { textContent: name }),
    closable: true,
    onDismiss: releaseAddress,
    buttons,
  });
}

/** False if the browser has no share sheet. */
async function shareByBrowser(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false;
  try {
    await navigator.share(data);
    return true;
  } catch (failure) {
    return failure instanceof DOMException && failure.name === 'AbortError'; // the user closed it
  }
}

const showIfNotCopied = (copying: Promise<void>) => void copying.catch(() => showNotice({ text: 'Not copied' }));

const copyPicture = (png: Blob) => navigator.clipboard.write([new ClipboardItem({ 'image/png': png })]);

export async function captureView(view: RefObject<View | null>): Promise<string | null> {
  return view.current && (await captureRef(view, { format: 'png', result: 'data-uri' }));
}

export async function copyText(text: string): Promise<void> {
  await setStringAsync(text);
}
