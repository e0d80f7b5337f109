import { screen } from '@testing-library/react-native/pure';
import { Dimensions } from 'react-native';
import { untilNetworkIdle, until } from './failOnConsoleErrors';

export type Element = typeof screen.container;
type IsWanted = (props: Element['props']) => unknown;

export const all = (isWanted: IsWanted, root: Element = screen.container) =>
  root.queryAll(({ props }) => !!isWanted(props));

const measured = new WeakSet<Element>();

/**
 * Gives every view the window's width. Jest has no layout, and many components render only once they know their size.
 */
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

/** A text, or a labelled element other than a spinner. */
const isContent = ({ type, props }: Element) =>
  type === 'Text' || (!!(props.accessibilityLabel ?? props['aria-label']) && props.role !== 'progressbar');

/**
 * Waits until one of the wanted views has content. Fails if all stay empty, since an empty screen would pass all other
 * checks.
 */
export async function showsSomething(name: string, isWanted: IsWanted) {
  await until(`${name} shows something`, async () => {
    await layOut();
    return all(isWanted).some((view) => view.queryAll(isContent).length > 0);
  });
}
