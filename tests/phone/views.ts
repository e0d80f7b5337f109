import { screen } from '@testing-library/react-native/pure';
import { Dimensions } from 'react-native';
import { untilNetworkIdle, until } from './failOnConsoleErrors';

export type Element = typeof screen.container;
type IsWanted = (props: Element['props']) => unknown;

export const all = (isWanted: IsWanted, root: Element = screen.container) =>
  root.queryAll(({ props }) => !!isWanted(props));

const measured = new WeakSet<Element>();

/** Nothing is laid out here, and much is drawn only when it knows its size: each view is told the window's width. */
export async function layOut() {
  const layout = { x: 0, y: 0, width: Dimensions.get('window').width, height: 400 };
  for (;;) {
    const views = all((props) => props.onLayout).filter((view) => !measured.has(view));
    if (views.length === 0) return;
    for (const view of views) {
      measured.add(view);
      view.props.onLayout({ nativeEvent: { layout }, persist() {} });
    }
    await untilNetworkIdle();
  }
}

/** A text, or something with a name that is more than a spinner. */
const isContent = ({ type, props }: Element) =>
  type === 'Text' || (!!(props.accessibilityLabel ?? props['aria-label']) && props.role !== 'progressbar');

/** What draws nothing makes no mistake either. */
export async function showsSomething(what: string, isItsView: IsWanted) {
  const hasContent = () => all(isItsView).some((view) => view.queryAll(isContent).length > 0);
  await until(`${what} shows something`, async () => {
    await layOut();
    return hasContent();
  });
}
