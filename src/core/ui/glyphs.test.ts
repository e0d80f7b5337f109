import { readFileSync } from 'node:fs';
import { glyphs } from './glyphs';

const tables = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps';

test.each(Object.entries(glyphs))('our code points of %s match those of the installed font', (set, codePoints) => {
  expect(JSON.parse(readFileSync(`${tables}/${set}.json`, 'utf8'))).toMatchObject(codePoints);
});
