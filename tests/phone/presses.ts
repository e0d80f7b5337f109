import { DeviceEventEmitter } from 'react-native';
import { all, type Element, layOut } from './views';
import { untilNetworkIdle, until } from './failOnConsoleErrors';

type Fiber = { type: unknown; _debugOwner?: Fiber | null } | null | undefined;
type Deed = { kind: string; key: string; run: () => void };

/** Of a list, only so many rows are pressed. */
const MOST_OF_A_KIND = 8;

/** How often each kind was done, on whichever screen: a card is the same everywhere. */
const done = new Map<string, number>();
const count = (key: string) => done.get(key) ?? 0;

export const overlays = () => all((props) => props['aria-modal']);

export function wordsOf(element: Element): string {
  const texts = element.queryAll(({ type }) => type === 'Text').flatMap(({ children }) => children);
  return element.props.accessibilityLabel ?? element.props['aria-label'] ?? texts.filter(isText).join(' ');
}
const isText = (child: unknown) => typeof child === 'string';

/** The components that have drawn it, the nearest first. */
function makersOf(element: Element): string {
  const names: unknown[] = [];
  for (let fiber = element.unstable_fiber as Fiber; fiber && names.length < 6; fiber = fiber._debugOwner) {
    const type = fiber.type as { name?: string; displayName?: string; type?: { name?: string } } | null;
    names.push(type?.displayName ?? type?.name ?? type?.type?.name);
  }
  return names.join(' ');
}

/**
 * As a screen reader presses. The testing library would wait until React has nothing left to do: with a frozen screen
 * in the tree, for ever.
 */
export const press = ({ props }: Element) => props.onClick({ nativeEvent: {}, stopPropagation() {} });

/** A press, and what screen readers are offered in place of a long one. */
function deedsOf(button: Element, place: string): Deed[] {
  const kind = `${place}: ${makersOf(button)}`;
  const key = `${kind} "${wordsOf(button).replace(/\d+/g, '0')}"`;
  const actions: { name: string }[] = button.props.accessibilityActions ?? [];
  return [
    { kind, key, run: () => press(button) },
    ...actions.map(({ name }) => ({
      kind,
      key: `${key} ${name}`,
      run: () => button.props.onAccessibilityAction({ nativeEvent: { actionName: name } }),
    })),
  ];
}

export const canBePressed = (props: Element['props']) =>
  !!props.onClick && props.accessible !== false && !props.accessibilityState?.disabled;

const left = (root: Element, place: string) =>
  root
    .queryAll(({ props }) => canBePressed(props))
    .flatMap((button) => deedsOf(button, place))
    .filter(({ kind, key }) => count(key) === 0 && count(kind) < MOST_OF_A_KIND);

/** Presses all in what has opened over the screen, and closes it with the back button. Tells whether all was pressed. */
export async function pressOpened(before: Element[] = []): Promise<boolean> {
  let isDone = true;
  for (const overlay of overlays().filter((one) => !before.includes(one))) {
    const name = wordsOf(overlay);
    isDone = (await pressAll(overlay, name)) && isDone;
    while (overlays().includes(overlay)) {
      const top = overlays().at(-1)!; // something may have opened over it late
      DeviceEventEmitter.emit('hardwareBackPress');
      await until(`the back button has closed "${wordsOf(top)}"`, () => !overlays().includes(top));
    }
  }
  return isDone;
}

/** Presses all that can be pressed here, and in what opens from here. False when a press has closed it with some left. */
export async function pressAll(root: Element, place = 'screen'): Promise<boolean> {
  for (;;) {
    await layOut();
    const [next, ...others] = left(root, place);
    if (!next) return true;
    const { kind, key, run } = next;
    done.set(key, 1).set(kind, count(kind) + 1);
    const before = overlays();
    run();
    await untilNetworkIdle();
    const isClosed = before.includes(root) && !overlays().includes(root);
    if (!(await pressOpened(before))) done.delete(key);
    if (isClosed) return others.length === 0;
  }
}
