import { showDefaultFailure } from '@/core/ui/showFailure';
import type { PictureDraft, PictureTarget } from '@/profile/picture/changePicture';
import { ModalUpdateProfilePicture } from '@/profile/picture/ModalUpdateProfilePicture';

type Props = PictureTarget & {
  visible: boolean;
  onClose: () => void;
  upload: (draft: PictureDraft) => Promise<unknown>;
};

/** The dialog for a new cover, for callers that upload the picture themselves. Users can choose not to publish it. */
export function ModalCover({ upload, ...dialog }: Props) {
  /** Resolves to whether the picture was uploaded. */
  async function send(_target: PictureTarget, draft: PictureDraft) {
    try {
      await upload(draft);
      return true;
    } catch (failure) {
      showDefaultFailure(failure);
      return false;
    }
  }
  return (
    <ModalUpdateProfilePicture
      {...dialog}
      initialDraft={{ caption: '', isPublished: dialog.type !== 'agora' }}
      send={send}
    />
  );
}
