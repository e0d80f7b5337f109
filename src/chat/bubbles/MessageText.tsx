import { StyleSheet, View } from 'react-native';
import { LinkPreview } from '@/core/text/LinkPreview';
import { LinkWord } from '@/core/text/LinkWord';
import { partsOf } from '@/core/text/markup';
import { ReadMore } from '@/core/text/RenderRichText';
import { useReading } from '@/core/text/useReading';
import { wp } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';
import type { Tone } from './tone';

/** Without the punctuation behind it. A text split by it has its links at the odd places. */
const LINK = /(https?:\/\/\S*[^\s.,;:!?»")])/;

type Props = { text: string; tone: Tone };

/** The words of a message as they were typed. Its links open, and the first is previewed. */
export function MessageText({ text, tone }: Props) {
  const parts = partsOf(text);
  const isLinked = LINK.test(text);
  return (
    <View style={[styles.inset, isLinked && styles.linked]}>
      {parts.length > 1 ? <LongText text={text} parts={parts} tone={tone} /> : <Words text={text} tone={tone} />}
      {isLinked && <LinkPreview text={text} color={tone.text} />}
    </View>
  );
}

function Words({ text, tone }: Props) {
  return (
    <Text type="item" color={tone.text}>
      {text
        .split(LINK)
        .map((run, place) => (place % 2 === 0 ? run : <LinkWord key={place} address={run} color={tone.accent} />))}
    </Text>
  );
}

function LongText({ text, parts, tone }: Props & { parts: string[] }) {
  const { isFlipped, flip } = useReading(text);
  return (
    <>
      {(isFlipped ? parts : parts.slice(0, 1)).map((part, place) => (
        <Words key={place} text={part} tone={tone} />
      ))}
      <ReadMore isCollapsed={!isFlipped} onPress={flip} color={tone.text} />
    </>
  );
}

const styles = StyleSheet.create({
  inset: { marginHorizontal: wp(3) },
  linked: { zIndex: 1 }, // above the menu's target, which reaches out of the footer
});
