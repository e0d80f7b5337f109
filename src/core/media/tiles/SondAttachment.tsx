import type { ViewedPicture } from '../viewer/PictureViewer';
import { SondPictureAttachement } from './SondPictureAttachement';
import { SondVideoAttachment } from './SondVideoAttachment';
import type { MediaItem, Tile } from './tile';

type Props = Tile & {
  attachment: MediaItem;
  /** All pictures of the grid, for the viewer. */
  attachments?: ViewedPicture[];
};

/** One tile of a grid of media: a picture, a video, and nothing for any other type. */
export function SondAttachment({ attachment, attachments, ...tile }: Props) {
  switch (attachment.sond_type) {
    case 'image':
      return <SondPictureAttachement sond_picture={attachment.sond_picture} attachments={attachments} {...tile} />;
    case 'video':
      return <SondVideoAttachment attachment={attachment} {...tile} />;
    default:
      return null;
  }
}
