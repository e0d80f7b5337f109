import { loadAsync } from 'expo-font';

/** Settles once the families can be drawn. Files that can't be read don't hold the app back: it shows the system's font. */
export async function loadFontFiles(fonts: Record<string, number>): Promise<void> {
  await loadAsync(fonts).catch(() => {});
}
