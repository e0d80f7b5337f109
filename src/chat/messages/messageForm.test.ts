import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { messageForm } from './messageForm';
import { createOutgoing } from './outgoingMessage';
import { Thread } from './Thread';

/** The form fields of a file, as text. */
const filesOf = (file: MediaFile, isRestored: boolean) =>
  messageForm(2, { ...createOutgoing(new Thread(2), { text: null, files: [file], replyTo: null }), isRestored })
    .filter(([, value]) => value !== null)
    .map(([name, value]) => `${name}=${typeof value === 'object' ? Object.values(value!).join(' ') : value}`)
    .slice(3); // the fields of the message

test.each<[MediaFile, boolean, string[]]>([
  [
    { ...mediaFile('/tmp/menu.pdf'), bytes: 9 },
    false,
    [
      '1=file:///tmp/menu.pdf application/pdf menu.pdf',
      'mime_type_1=application/pdf',
      'type_1=document',
      'size_1=9',
      'extension_1=menu.pdf',
    ],
  ],
  [
    { ...mediaFile('content://media/a.png'), width: 4, height: 3 },
    false,
    ['1=content://media/a.png image/png a.png', 'type_1=image', 'mime_type_1=image/png', 'width_1=4', 'height_1=3'],
  ],
  [
    { ...mediaFile('file:/a.mp4'), thumbnail: 'file:///a.jpg', seconds: 7 },
    true,
    [
      '1=file:///a.mp4 video/mp4 attachment_1',
      'type_1=video',
      'mime_type_1=video/mp4',
      'thumbnail_1=file:///a.jpg image/jpg attachment_thumbnail',
      'duration_1=7',
    ],
  ],
  [mediaFile('file:///a.m4a'), false, ['1=file:///a.m4a audio/mp4 a.m4a', 'type_1=audio', 'mime_type_1=audio/mp4']],
  [
    mediaFile('file:///a.m4a'),
    true,
    ['1=file:///a.m4a audio/mp4 attachment_1', 'type_1=audio', 'mime_type_1=audio/mp4', 'extension_1=m4a'],
  ],
])('the fields of file %#', (file, isRestored, fields) => {
  expect(filesOf(file, isRestored)).toEqual(fields.map((field) => `attachment_${field}`));
});
