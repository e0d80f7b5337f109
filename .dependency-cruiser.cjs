// A folder may import only from the folders below it in this list.
const order = [
  ['^src/app/'],
  ['^src/notifications/'],
  ['^src/agoras/'],
  ['^src/profile/'],
  ['^src/opinion/composer/'],
  ['^src/opinion/feeds/'],
  ['^src/opinion/card/'],
  ['^src/opinion/sharing/'],
  ['^src/opinion/body/'],
  ['^src/opinion/record/'],
  ['^src/(chat|settings)/'],
  ['^src/(pages|search|stories|header)/'],
  ['^src/(audience|comments|sponsoring|auth|wallet)/'],
  ['^src/publishing/'],
  ['^src/core/'],
  ['^src/i18n/'],
  ['^src/platform/'],
  ['^src/async/'],
].map(([folder]) => folder);

const upwards = order.slice(1).map((folder, i) => ({
  name: `not-upwards-from ${folder}`,
  severity: 'error',
  from: { path: folder },
  to: { path: order.slice(0, i + 1) },
}));

// Folders in the same row must not import each other.
const sideways = order
  .filter((folder) => folder.includes('|'))
  .map((folder) => ({
    name: `not-sideways-in ${folder}`,
    severity: 'error',
    from: { path: folder },
    to: { path: folder, pathNot: '^src/$1/' },
  }));

const deviceLibraries = [
  'expo',
  'expo-[a-z-]+',
  '@react-native-async-storage/async-storage',
  '@react-native-community/(datetimepicker|netinfo)',
  '@react-native-documents/viewer',
  'react-native-(mmkv|nitro-modules|compressor|blob-util|view-shot)',
].map((name) => `node_modules/${name}/`);

module.exports = {
  forbidden: [
    { name: 'no-circular-imports', severity: 'error', from: {}, to: { circular: true } },
    {
      name: 'device-libraries-in-platform',
      comment: 'Only src/platform/ contains code that depends on the system.',
      severity: 'error',
      from: { path: '^(src|dev)/', pathNot: '^src/platform/' },
      to: { path: deviceLibraries, pathNot: 'node_modules/expo-(image|linear-gradient)/' },
    },
    { name: 'no-development-page-in-the-app', severity: 'error', from: { path: '^src/' }, to: { path: '^dev/' } },
    {
      name: 'unused-stays-unused',
      comment: 'Move a file out of this folder before a screen uses it.',
      severity: 'error',
      from: { path: '^src/', pathNot: '^src/core/unused/|[.]test[.]' },
      to: { path: '^src/core/unused/' },
    },
    { name: 'no-backend-in-the-app', severity: 'error', from: { path: '^src/' }, to: { path: '^(backend|e2e)/' } },
    ...upwards,
    ...sideways,
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    enhancedResolveOptions: {
      extensions: ['.ts', '.tsx', '.js', '.json'],
      exportsFields: ['exports'],
      conditionNames: ['react-native', 'import', 'require', 'default'],
    },
  },
};
