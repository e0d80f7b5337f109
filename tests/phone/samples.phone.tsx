import { fireEvent, screen } from '@testing-library/react-native/pure';
import { DeviceEventEmitter, Dimensions } from 'react-native';
import { begin } from '@/app/begin';
import { signOut } from '@/core/session/sessionLife';
import { DevPage } from '../../dev/DevPage';
import { type PageName, pages } from '../../dev/pages';
import { draw, loaded, until, watch } from './watch';

// An iPhone has no back button. It borrows one here, so that both systems close an overlay in the same way.
jest.mock('react-native/Libraries/Utilities/BackHandler', () =>
  jest.requireActual('react-native/Libraries/Utilities/BackHandler.android.js'),
);

type Element = typeof screen.container;

const all = (isWanted: (props: Element['props']) => unknown, root: Element = screen.container) =>
  root.queryAll(({ props }) => !!isWanted(props));

const overlays = () => all((props) => props['aria-modal']);
const openers = (root: Element) =>
  all((props) => (props.testID === 'opener' || props.role === 'combobox') && !props.accessibilityState?.disabled, root);

const measured = new WeakSet<Element>();

/** Nothing is laid out here, and much is drawn only when it knows its size: each view is told the window's width. */
async function layOut() {
  const layout = { x: 0, y: 0, width: Dimensions.get('window').width, height: 400 };
  for (;;) {
    const views = all((props) => props.onLayout).filter((view) => !measured.has(view));
    if (views.length === 0) return;
    for (const view of views) {
      measured.add(view);
      view.props.onLayout({ nativeEvent: { layout }, persist() {} });
    }
    await loaded();
  }
}

/** Opens and closes, one after the other, all that can be opened from here, and from there. */
async function openAll(root: Element) {
  await layOut();
  const before = overlays().length;
  for (const opener of openers(root)) {
    const name = opener.props.accessibilityLabel ?? opener.queryAll(({ type }) => type === 'Text')[0]?.children[0];
    await fireEvent.press(opener);
    await until(`"${name}" is open`, () => overlays().length > before);
    await openAll(overlays().at(-1)!);
    DeviceEventEmitter.emit('hardwareBackPress');
    await until(`the back button has closed "${name}"`, () => overlays().length === before);
  }
}

watch();
beforeAll(begin);
afterEach(() => screen.unmount());
afterAll(signOut);

// One page alone: npx jest -c jest.phone.config.js samples -t 'page Overlays'
test.each(Object.keys(pages) as PageName[])('page %s is drawn, with all that opens from it', async (name) => {
  await draw(<DevPage first={name} username="awa" />);
  await until('the page is there', () => screen.queryByText(name));
  await openAll(screen.container);
});
