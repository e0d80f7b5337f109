import { setStringAsync } from 'expo-clipboard';
import { shareAsync } from 'expo-sharing';
import type { RefObject } from 'react';
import { Share, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { copyUnderName } from './files';
import { trackSystemWindow } from './systemWindow';

export async function shareText(text: string): Promise<void> {
  await trackSystemWindow(Share.share({ message: text }));
}

/** Shares a file without a text, under the name that the user knows. */
export async function shareFile(uri: string, knownAs?: string): Promise<void> {
  await trackSystemWindow(shareAsync(await copyUnderName(uri, knownAs)));
}

/** Captures a view as a picture and returns its address. Null if the view is not mounted. */
export async function captureView(view: RefObject<View | null>): Promise<string | null> {
  return view.current && (await captureRef(view, { format: 'png' }));
}

export async function copyText(text: string): Promise<void> {
  await setStringAsync(text);
}
