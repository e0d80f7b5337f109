import { wp } from '@/core/theme/size';
import { Dialog } from '@/core/ui/Dialog';
import { useText } from '@/i18n/i18n';
import { changePicture, discardPictureDraft, type PictureDraft, type PictureTarget } from './changePicture';
import { PictureForm } from './PictureForm';

type Props = PictureTarget & {
  visible: boolean;
  onClose: () => void;
  /** The initial draft. By default an empty one, or the last one that could not be sent. */
  initialDraft?: PictureDraft;
  /** Sends the picture and reports failures. Resolves to whether the picture was changed. */
  send?: typeof changePicture;
};

/** The dialog in which the user changes a profile picture, a cover or the picture of an agora. */
export function ModalUpdateProfilePicture({ visible, onClose, initialDraft, send = changePicture, ...target }: Props) {
  const text = useText();
  const close = () => {
    discardPictureDraft(target);
    onClose();
  };
  const kind = text(target.type === 'profil' ? 'modalCover:profilType' : 'modalCover:coverType');
  return (
    <Dialog
      open={visible}
      onClose={close}
      title={`${text('modalCover:edit')} ${kind}`}
      hasCloseButton
      closesByTapBeside={false}
      minHeight={wp(200)}
    >
      <PictureForm target={target} initialDraft={initialDraft} send={send} onSaved={close} />
    </Dialog>
  );
}
