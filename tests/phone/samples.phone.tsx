import { fireEvent, screen } from '@testing-library/react-native/pure';
import { DeviceEventEmitter } from 'react-native';
import { begin } from '@/app/begin';
import { signOut } from '@/core/session/sessionLife';
import { DevPage } from '../../dev/DevPage';
import { type PageName, pages } from '../../dev/pages';
import { all, type Element, layOut, showsSomething } from './views';
import { draw, until, watch } from './watch';

// An iPhone has no back button. It borrows one here, so that both systems close an overlay in the same way.
jest.mock('react-native/Libraries/Utilities/BackHandler', () =>
  jest.requireActual('react-native/Libraries/Utilities/BackHandler.android.js'),
);

const overlays = () => all((props) => props['aria-modal']);
const openers = (root: Element) =>
  all((props) => (props.testID === 'opener' || props.role === 'combobox') && !props.accessibilityState?.disabled, root);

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
  await showsSomething('the page', ({ testID }) => testID === 'samples');
  // Were their marks lost, all pages would pass with nothing pressed.
  if (name === 'Overlays' || name === 'Fields') expect(openers(screen.container)).not.toHaveLength(0);
  await openAll(screen.container);
});
