import { readFileSync } from 'node:fs';
import { glyphs } from './glyphs';

const tables = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps';

test.each(Object.entries(glyphs))('%s draws the icons that are meant', (set, points) => {
  expect(JSON.parse(readFileSync(`${tables}/${set}.json`, 'utf8'))).toMatchObject(points);
});
