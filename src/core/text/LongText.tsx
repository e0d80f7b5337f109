import { Fragment, type ReactNode } from 'react';
import { firstLines, partsOf } from './markup';
import { ReadMore } from './ReadMore';
import { useReading } from './useReading';

type Props = {
  text: string;
  /** So many are seen until it is opened. */
  lines: number;
  /** Of the button. */
  color?: string;
  children: (part: string) => ReactNode;
};

/** Fewer take hardly more room than the button. */
const FEWEST_HIDDEN = 5;

/**
 * What others have written without a limit: its beginning, and a button for the rest.
 *
 *     <LongText text={agora.ago_presentation} lines={20}>{(part) => <Text selectable>{part}</Text>}</LongText>
 */
export function LongText({ text, lines, ...props }: Props) {
  if (firstLines(text, lines + FEWEST_HIDDEN) === text) return props.children(text);
  return <Cut key={text} text={text} beginning={`${firstLines(text, lines).trimEnd()}\u00a0…`} {...props} />;
}

function Cut({ text, beginning, color, children }: Omit<Props, 'lines'> & { beginning: string }) {
  const { isFlipped, flip } = useReading(text);
  return (
    <>
      {(isFlipped ? partsOf(text) : [beginning]).map((part, index) => (
        <Fragment key={index}>{children(part)}</Fragment>
      ))}
      <ReadMore isCollapsed={!isFlipped} onPress={flip} color={color} />
    </>
  );
}
