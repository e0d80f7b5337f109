import { readFileSync } from 'node:fs';
import { fewGlyphs } from './fewGlyphs';

const tables = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps';

test.each(Object.entries(fewGlyphs))('%s draws the icons that are meant', (set, glyphs) => {
  expect(JSON.parse(readFileSync(`${tables}/${set}.json`, 'utf8'))).toMatchObject(glyphs);
});
