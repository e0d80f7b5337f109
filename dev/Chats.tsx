/*
 * Draws the thread's menu, the reply bar, the attachment strip and the composer outside their
 * screen. They share one thread, and the last three share one composer store. Once the messages
 * have been fetched, the effect fills that store with a reply and a document, so that the bar and
 * the strip have something to show.
 */
import { useEffect, useState } from 'react';
import { fetchMessages } from '@/chat/messages/loading';
import { threadWith } from '@/chat/messages/Thread';
import { AttachmentStrip } from '@/chat/thread/composer/AttachmentStrip';
import { MessageComposer } from '@/chat/thread/composer/MessageComposer';
import { createComposer } from '@/chat/thread/composer/composerStore';
import { ReplyBar } from '@/chat/thread/composer/ReplyBar';
import { ThreadMenu } from '@/chat/thread/ThreadMenu';
import { mediaFile } from '@/platform/mediaFile';
import { Section, SectionTitle } from './Section';

const BEN = 2;

/** The parts of a conversation that show only after a press. The composer sends real messages to ben. */
export function Chats() {
  // Created in a state initialiser, so the thread and the composer stay the same objects on each
  // render. Otherwise the effect below, which depends on both, would fetch again after every
  // render.
  const [thread] = useState(() => threadWith(BEN));
  const [composer] = useState(() => createComposer(thread));

  useEffect(() => {
    void fetchMessages(thread).then(() => {
      // Read after the fetch has finished, because the messages come from the thread's state and
      // not from the promise's result.
      const { sent } = thread.state;
      const file = sent.flatMap(({ attachments }) => attachments).find(({ attach_type }) => attach_type === 'document');
      // An empty conversation gives null, which means a composer without a reply.
      composer.handleReplyMessage(sent[0] ?? null);
      if (file) composer.addFile(mediaFile(file.attach_url, { name: file.attach_extension }));
    });
  }, [thread, composer]);

  return (
    <>
      <Section title="Chats: the thread's menu">
        <ThreadMenu thread={thread} />
      </Section>
      <SectionTitle title="The composer, with a reply and a document" />
      <ReplyBar composer={composer} partner={{ user_surname: 'Ben', user_name: 'Whitaker' }} />
      <AttachmentStrip composer={composer} />
      <MessageComposer composer={composer} />
    </>
  );
}
