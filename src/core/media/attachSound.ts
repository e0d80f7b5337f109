import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile } from '@/platform/picker';
import { attachFile, cancelSubmit, type FormId, type PendingFile } from './pendingFiles';

type Options = {
  form: FormId;
  /** The pending files that the sound replaces. By default, these are other sounds. */
  replaces?: (older: PendingFile) => boolean;
};

/** Attaches a sound file. If the players can't play its format, an alert offers to choose another file. */
export function attachSound(options: Options, onFile: (file: MediaFile) => unknown): Promise<void> {
  return attachFile(
    { replaces: ({ kind }) => kind === 'audio', ...options, kind: 'audio' },
    (onChosen) => pickFile('audio/*', onChosen),
    (file) => {
      const isUnplayable = [file.name, file.uri].some((name) => /\.wma$/i.test(name));
      if (!isUnplayable) return onFile({ ...file, kind: 'audio' });
      cancelSubmit(options.form); // the form must not be submitted without the sound
      showAlert(text('opinionScreen:audioNotSupported'), text('opinionScreen:audioNotSupportedDesc'), {
        buttons: [
          { text: text('opinionScreen:cancel'), style: 'cancel' },
          { text: text('opinionScreen:select'), onPress: () => void attachSound(options, onFile) },
        ],
      });
    },
  );
}
