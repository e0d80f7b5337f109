import { StyleSheet, View } from 'react-native';
import { LinkPreview } from '@/core/text/LinkPreview';
import { firstAddress } from '@/core/text/previewAddress';
import { openLink } from '@/core/ui/openLink';
import { wp } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';
import { TouchArea } from '@/core/ui/TouchArea';
import type { Tone } from './tone';

/** Without the punctuation behind it. A text split by it has its links at the odd places. */
const LINK = /(https?:\/\/\S*[^\s.,;:!?»")])/;

/** The words of a message as they were typed. Its links open, and the first is previewed. */
export function MessageText({ text, tone }: { text: string; tone: Tone }) {
  const runs = text.split(LINK);
  if (runs.length === 1) {
    return (
      <Text type="item" color={tone.text} style={styles.inset}>
        {text}
      </Text>
    );
  }

  const previewed = firstAddress(text);
  return (
    <View style={[styles.inset, styles.linked]}>
      <Text type="item" color={tone.text}>
        {runs.map((run, place) =>
          place % 2 === 0 ? (
            run
          ) : (
            <Text key={place} role="link" color={tone.accent} onPress={() => openLink(run)} style={styles.link}>
              {run}
            </Text>
          ),
        )}
      </Text>
      {previewed && (
        <TouchArea key={previewed} onPress={() => openLink(previewed)}>
          <LinkPreview text={text} color={tone.text} />
        </TouchArea>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  inset: { marginHorizontal: wp(3) },
  linked: { zIndex: 1 }, // above the menu's target, which reaches out of the footer
  link: { textDecorationLine: 'underline' },
});
