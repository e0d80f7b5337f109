import { Asset } from 'expo-asset';
import { createDomElement } from './web/createDomElement';

/** A browser loads fonts automatically, and hides texts until then. */
export async function loadFontFiles(fonts: Record<string, number>): Promise<void> {
  const faces = Object.entries(fonts).map(
    ([family, file]) =>
      `@font-face { font-family: ${family}; src: url("${Asset.fromModule(file).uri}"); font-display: block }`,
  );
  document.head.append(createDomElement('style', { textContent: faces.join('\n') }));
}
