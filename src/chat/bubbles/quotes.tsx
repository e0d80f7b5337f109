import { StyleSheet, View } from 'react-native';
import { useVideoThumbnail } from '@/core/media/tiles/useVideoThumbnail';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { findInTray } from '@/core/people/personStories';
import type { ChatMessage } from '@/core/records/chat';
import type { Story } from '@/core/records/stories';
import { color } from '@/core/theme/color';
import { radius } from '@/core/theme/size';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { BubbleColors } from './bubbleColors';
import { filesOf, textOrEmpty } from './content';

/** The message to which this one replies. */
export function ReplyQuote({ parent, colors }: { parent: ChatMessage; colors: BubbleColors }) {
  const [file] = filesOf(parent);
  const isVideo = file?.attach_type === 'video';
  const type = isVideo ? `video ${file.attach_duration ?? ''}`.trim() : file?.attach_type;
  const text = textOrEmpty(parent.chat_messages_text);
  return (
    <Quote
      label="Message"
      // Until the reply is sent, a quoted message without text has the type of its file as its text. Show it only once.
      lines={[type, text !== file?.attach_type && text]}
      picture={isVideo ? file.attach_thumbnail : file?.attach_type === 'image' ? file.attach_url : null}
      colors={colors}
    />
  );
}

/** The story to which this message replies. A tap opens it. */
export function StoryQuote({ story, colors }: { story: Partial<Story>; colors: BubbleColors }) {
  const inLanguage = useInLanguage();
  const { push } = useAppNavigation();
  const { story_id, user_id, attach_type, attach_url, caption_text } = story;
  const { thumbnail, isMaking } = useVideoThumbnail(
    attach_type === 'video' ? attach_url : null,
    attach_type === 'image' ? attach_url : null,
  );

  const goToStoryDetails = () => {
    const author = findInTray(user_id);
    if (author) push('StoryDetails', { story: author, storiesList: [author] });
    else push('StorySearch', { story_id });
  };

  return (
    <Touch pressEffect="dim" onPress={goToStoryDetails} style={styles.story}>
      <Quote
        label={inLanguage('Statut', 'Story')}
        lines={[textOrEmpty(caption_text) || attach_type]}
        picture={thumbnail}
        awaitsPicture={isMaking}
        colors={colors}
      />
    </Touch>
  );
}

type QuoteProps = {
  label: string;
  lines: (string | false | null | undefined)[];
  picture: string | null | undefined;
  awaitsPicture?: boolean;
  colors: BubbleColors;
};

function Quote({ label, lines, picture, awaitsPicture = false, colors }: QuoteProps) {
  return (
    <View style={[styles.box, { backgroundColor: colors.quote }]}>
      <View style={styles.texts}>
        <Text type="label" weight="700" color={colors.text}>
          {label}
        </Text>
        <Text type="label" weight="400" color={colors.text} numberOfLines={4}>
          {lines.filter(Boolean).join('\n')}
        </Text>
      </View>
      {(!!picture || awaitsPicture) && (
        <View style={styles.frame}>
          {!!picture && (
            <Picture uri={picture} label="" ratio="fromStyle" contentFit="contain" style={styles.picture} />
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  story: { marginBottom: 5 },
  box: { flexDirection: 'row', borderRadius: radius.control, overflow: 'hidden' },
  texts: { flexGrow: 1, flexShrink: 1, padding: 10 },
  frame: { width: 70, minHeight: 80, backgroundColor: color.black },
  picture: { position: 'absolute', height: '100%', backgroundColor: color.black },
});
