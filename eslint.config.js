const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

const platformImports = ['Alert', 'Linking', 'PermissionsAndroid', 'Platform', 'Share', 'StatusBar', 'ToastAndroid'];

const styleRules = [
  {
    selector: 'JSXOpeningElement > JSXIdentifier[name=/^(Pressable|Touchable.*)$/]',
    message: 'Use Touch, or TouchArea around a control.',
  },
  {
    selector: 'Identifier[name=/^is(Light|Dark)Mode$/]',
    message: 'Take a colour of useTheme(), or its byTheme(light, dark).',
  },
  { selector: 'Property[key.name="fontWeight"]', message: 'Each weight is a separate font: use the `weight` of Text.' },
];

const isEmpty = '[body.type="BlockStatement"][body.body.length=0]';
const ignoredError = {
  selector: `CallExpression[callee.property.name=/^(catch|then)$/] > ArrowFunctionExpression${isEmpty}`,
  message: 'Use logBug in place of the empty function: it shows bugs in development.',
};

module.exports = defineConfig([
  expo,
  { files: ['tests/setup.ts', '**/*.test.*'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
  { ignores: ['dist*/**', 'android/**', 'ios/**', '.expo/**'] },
  {
    files: ['**/*.{ts,tsx}'],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      'react-hooks/exhaustive-deps': 'error',
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/platform/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        { paths: [{ name: 'react-native', importNames: platformImports, message: 'Use the file of src/platform/.' }] },
      ],
      // Reports syntax that React Compiler can't compile yet, such as `??=`: it doesn't memoize that component or hook.
      'react-hooks/todo': 'error',
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/platform/**', 'src/core/api/**', '**/*.test.*'],
    rules: {
      'no-restricted-globals': ['error', { name: 'fetch', message: 'Use call or callOutside, which have a timeout.' }],
    },
  },
  {
    files: ['{src,dev}/**/*.{ts,tsx}'],
    ignores: ['src/{async,platform}/**', 'src/core/theme/**', 'src/core/ui/Touch{,Area}.tsx', '**/*.test.*'],
    rules: { 'no-restricted-syntax': ['error', ...styleRules, ignoredError] },
  },
]);
