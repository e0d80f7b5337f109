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
  const send = (_: unknown, draft: PictureDraft) =>
    upload(draft).then(
      () => true,
      (failure: unknown) => {
        showDefaultFailure(failure);
        return false;
      },
    );
  return (
    <ModalUpdateProfilePicture
      {...dialog}
      initialDraft={{ caption: '', isPublished: dialog.type !== 'agora' }}
      send={send}
    />
  );
}
