import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile } from '@/platform/picker';

/** A sound of the phone. One that the players can't play is refused, and another may be chosen. */
export async function pickSound(): Promise<MediaFile | null> {
  const file = await pickFile('audio/*');
  if (!file) return null;
  if (![file.name, file.uri].some((name) => /\.wma$/i.test(name))) return { ...file, kind: 'audio' };
  return new Promise((resolve) => {
    showAlert(text('opinionScreen:audioNotSupported'), text('opinionScreen:audioNotSupportedDesc'), {
      buttons: [
        { text: text('opinionScreen:cancel'), style: 'cancel', onPress: () => resolve(null) },
        { text: text('opinionScreen:select'), onPress: () => resolve(pickSound()) },
      ],
      onDismiss: () => resolve(null),
    });
  });
}
