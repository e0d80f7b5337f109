import { Asset } from 'expo-asset';
import { make } from './web/page';

/** A browser waits by itself: it leaves the place of a text blank until its font is there. */
export async function loadFontFiles(fonts: Record<string, number>): Promise<void> {
  const faces = Object.entries(fonts).map(
    ([family, file]) =>
      `@font-face { font-family: ${family}; src: url("${Asset.fromModule(file).uri}"); font-display: block }`,
  );
  document.head.append(make('style', { textContent: faces.join('\n') }));
}
