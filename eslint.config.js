const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

const ofThePhone = ['Alert', 'Linking', 'PermissionsAndroid', 'Platform', 'Share', 'StatusBar', 'ToastAndroid'];

module.exports = defineConfig([
  expo,
  { files: ['tests/setup.ts'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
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
        { paths: [{ name: 'react-native', importNames: ofThePhone, message: 'Use the file of src/platform/.' }] },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/platform/**', 'src/core/api/**', '**/*.test.*'],
    rules: {
      'no-restricted-globals': ['error', { name: 'fetch', message: 'Use call or callOutside: they end in time.' }],
    },
  },
]);
