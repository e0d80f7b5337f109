import { loadAsync } from 'expo-font';

/** Resolves when the fonts are loaded. If that fails, the app starts with the system font. */
export async function loadFontFiles(fonts: Record<string, number>): Promise<void> {
  await loadAsync(fonts).catch(() => {});
}
