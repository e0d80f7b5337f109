import { screen } from '@testing-library/react-native/pure';
import { bootstrap } from '@/app/bootstrap';
import { DevPage } from '../../dev/DevPage';
import { type PageName, pages } from '../../dev/pages';
import { pressAll } from './presses';
import { all, showsSomething } from './views';
import { draw, failOnConsoleErrors } from './failOnConsoleErrors';

const areSamples = ({ testID }: { testID?: string }) => testID === 'samples';

failOnConsoleErrors();
beforeAll(bootstrap);
afterEach(() => screen.unmount());

// To test one page: npx jest -c jest.phone.config.js samples -t 'page Overlays'
test.each(Object.keys(pages) as PageName[])('page %s is drawn, with all that opens from it', async (name) => {
  await draw(<DevPage initialPage={name} username="awa" />);
  await showsSomething('the page', areSamples);
  await pressAll(all(areSamples)[0]!);
});
