import type { ViewedPicture } from '../viewer/PictureViewer';
import { SondPictureAttachement } from './SondPictureAttachement';
import { SondVideoAttachment } from './SondVideoAttachment';
import type { MediaItem, Tile } from './tile';

type Props = Tile & {
  attachment: MediaItem;
  /** All pictures of the grid, for the viewer. */
  attachments?: ViewedPicture[];
};

/** A tile in a grid of media. Renders nothing for types other than pictures and videos. */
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
