import { Fragment, type ReactNode } from 'react';
import { firstLines, partsOf } from './markup';
import { ReadMore } from './ReadMore';
import { useReadingState } from './useReadingState';

type Props = {
  text: string;
  /** The number of lines shown until the text is expanded. */
  lines: number;
  /** The colour of the button. */
  color?: string;
  /** Renders a part of the text: a phone can't render a very long text as one `Text`. */
  children: (part: string) => ReactNode;
};

/** Hiding fewer lines isn't worth a button, which needs space itself. */
const MIN_HIDDEN_LINES = 5;

/**
 * The beginning of a long text, with a button that expands it. For texts of users that have no maximum length.
 *
 *     <LongText text={agora.ago_presentation} lines={20}>{(part) => <Text selectable>{part}</Text>}</LongText>
 */
export function LongText({ text, lines, ...props }: Props) {
  if (firstLines(text, lines + MIN_HIDDEN_LINES) === text) return props.children(text);
  return <Expandable key={text} text={text} beginning={`${firstLines(text, lines).trimEnd()}\u00a0…`} {...props} />;
}

function Expandable({ text, beginning, color, children }: Omit<Props, 'lines'> & { beginning: string }) {
  const { isToggled: isExpanded, toggle } = useReadingState(text);
  return (
    <>
      {(isExpanded ? partsOf(text) : [beginning]).map((part, index) => (
        <Fragment key={index}>{children(part)}</Fragment>
      ))}
      <ReadMore isCollapsed={!isExpanded} onPress={toggle} color={color} />
    </>
  );
}
