import { copyFile } from 'node:fs/promises';
import type { ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  withAndroidManifest,
  withAppDelegate,
  withDangerousMod,
  withMainActivity,
  withMainApplication,
} from 'expo/config-plugins';

const scheme = process.env.EXPO_PUBLIC_SCHEME || 'vokari';
const redirectScheme = process.env.EXPO_PUBLIC_REDIRECT_SCHEME || scheme;

/** Where links to the app begin. Android and iOS hand an app https links only. */
const linkBases = [
  process.env.EXPO_PUBLIC_WEB_URL ?? '',
  process.env.EXPO_PUBLIC_WEB_APP_URL ?? '',
  ...(process.env.EXPO_PUBLIC_LINK_HOSTS ?? '').split(',').map((host: string) => `https://${host.trim()}`),
]
  .filter((address) => /^https:\/\/./i.test(address))
  .map((address) => new URL(address));

/** Not the whole site: Android would hand its other pages to the app too, even the terms when the app opens them. */
const linkPaths = ['story', 'opinion', 'profile', 'profiles', 'one-to-one', 'agora'];

/** What iOS says when it asks. With a text in a language, its own menus and pickers speak that language too. */
const reasons = {
  en: {
    NSCameraUsageDescription: 'Vokari takes pictures and videos for your opinions, stories and messages.',
    NSMicrophoneUsageDescription: 'Vokari records voice messages, audio opinions and the sound of your videos.',
    NSPhotoLibraryUsageDescription: 'Vokari shows your pictures and videos so that you can share them.',
    NSPhotoLibraryAddUsageDescription: 'Vokari saves pictures and videos that you download.',
  },
  fr: {
    NSCameraUsageDescription: 'Vokari prend des photos et des vidéos pour vos opinions, vos stories et vos messages.',
    NSMicrophoneUsageDescription: 'Vokari enregistre vos messages vocaux, vos opinions audio et le son de vos vidéos.',
    NSPhotoLibraryUsageDescription: 'Vokari montre vos photos et vos vidéos pour que vous puissiez les partager.',
    NSPhotoLibraryAddUsageDescription: 'Vokari enregistre les photos et les vidéos que vous téléchargez.',
  },
};

/** Changes that the running app follows; at any other, Android starts its screen anew. */
const withFollowedChanges = (config: ExpoConfig) =>
  withAndroidManifest(config, (made) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(made.modResults);
    const changes = [...(activity['android:configChanges']?.split('|') ?? []), 'fontScale', 'density'];
    activity['android:configChanges'] = [...new Set(changes)].join('|');
    return made;
  });

const opening = '    super.onCreate(null)\n  }\n';

/**
 * When Android has ended the app, it opens it again with the intent of its first start, perhaps a push tapped or a link
 * shared days ago, and tells what it is opened for only then. That comes too early for JavaScript: it asks for it.
 * A picture or video that was being picked comes just as early, and the picker's library loses it: whoever asked for it
 * is gone, and it is taken for one that is shared in.
 */
const soundOpening = `    isReopened = savedInstanceState != null
    if (savedInstanceState != null || (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
      setIntent(Intent(Intent.ACTION_MAIN))
    }
${opening}
  override fun onNewIntent(intent: Intent) {
    if (intent.action == Intent.ACTION_SEND) ExpoShareIntentSingleton.intent = intent
    else super.onNewIntent(intent)
  }

  private var isReopened = false

  override fun onResume() {
    super.onResume()
    isReopened = false
  }

  override fun onActivityResult(requestCode: Int, resultCode: Int, data: Intent?) {
    val picked = if (isReopened && resultCode == RESULT_OK) data?.data else null
    val type = picked?.let { contentResolver.getType(it) }
    if (type != null && (type.startsWith("image/") || type.startsWith("video/"))) {
      ExpoShareIntentSingleton.intent = Intent(Intent.ACTION_SEND).setType(type).putExtra(Intent.EXTRA_STREAM, picked)
    }
    super.onActivityResult(requestCode, resultCode, data)
  }
`;

const withSoundOpening = (config: ExpoConfig) =>
  withMainActivity(config, (made) => {
    const { contents } = made.modResults;
    if (contents.includes(soundOpening)) return made;
    if (!contents.includes(opening)) throw new Error('The main activity of the template has changed.');
    made.modResults.contents = contents
      .replace(opening, soundOpening)
      .replace(
        '\nimport ',
        '\nimport android.content.Intent\nimport expo.modules.shareintent.ExpoShareIntentSingleton\nimport ',
      );
    return made;
  });

const start = '    loadReactNative(this)\n';
const soundStart = `${start}    sendOnce()\n`;

/** `tools/SendOnce.kt` says what for. */
const withSendOnce = (config: ExpoConfig) =>
  withMainApplication(
    withDangerousMod(config, [
      'android',
      async (made) => {
        const { projectRoot, platformProjectRoot } = made.modRequest;
        const folder = `${platformProjectRoot}/app/src/main/java/app/vokari`;
        await copyFile(`${projectRoot}/tools/SendOnce.kt`, `${folder}/SendOnce.kt`);
        return made;
      },
    ]),
    (made) => {
      const { contents } = made.modResults;
      if (contents.includes(soundStart)) return made;
      if (!contents.includes(start)) throw new Error('The main application of the template has changed.');
      made.modResults.contents = contents.replace(start, soundStart);
      return made;
    },
  );

const launching = '  ) -> Bool {\n    let delegate = ReactNativeDelegate()\n';
const soundLaunching = launching.replace('{\n', '{\n    URLCache.shared.diskCapacity = 0\n');

/** An iPhone keeps what the back end answers in the clear, also after a sign-out. Pictures have a cache of their own. */
const withoutKeptAnswers = (config: ExpoConfig) =>
  withAppDelegate(config, (made) => {
    const { contents } = made.modResults;
    if (contents.includes(soundLaunching)) return made;
    if (!contents.includes(launching)) throw new Error('The app delegate of the template has changed.');
    made.modResults.contents = contents.replace(launching, soundLaunching);
    return made;
  });

type Row = Record<string, unknown>;

const isCount = (value: unknown) => Number.isSafeInteger(value) && Number(value) > 0;
const tags = ['VISA', 'MASTER_CARD', 'WAVE', 'MTN_MOMO', 'MOOV_FLOOZ', 'ORANGE_MONEY', 'KESSAMO'];

function checkList(name: string, setting: string | undefined, isWhole: (row: Row) => boolean) {
  if (!setting) return;
  let rows: unknown;
  try {
    rows = JSON.parse(setting);
  } catch {
    // told below
  }
  if (Array.isArray(rows) && rows.every((row: Row | null) => row && isWhole(row))) return;
  throw new Error(`${name} is no list as README.md shows it: a bracket, a field or a value is wrong.`);
}

// The wallet relies on these fields.
checkList(
  'EXPO_PUBLIC_COIN_OFFERS',
  process.env.EXPO_PUBLIC_COIN_OFFERS,
  ({ price_id, coins, amount }) => isCount(price_id) && isCount(coins) && Number(amount) > 0,
);
checkList(
  'EXPO_PUBLIC_PAYMENT_METHODS',
  process.env.EXPO_PUBLIC_PAYMENT_METHODS,
  ({ method_id, method_tag, method_name, method_fees }) =>
    isCount(method_id) && tags.includes(String(method_tag)) && !!method_name && Number(method_fees) >= 0,
);

const permission = (name: string) => `android.permission.${name}`;

const config: ExpoConfig = {
  name: 'Vokari',
  slug: 'vokari',
  version: '1.0.0',
  scheme: [...new Set([scheme, redirectScheme])],
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  platforms: ['ios', 'android', 'web'],
  icon: './src/assets/app/icon.png',
  locales: { en: { ios: reasons.en }, fr: { ios: reasons.fr } },
  ios: {
    bundleIdentifier: 'app.vokari',
    usesAppleSignIn: true,
    infoPlist: {
      ...reasons.en,
      NSAppTransportSecurity: { NSAllowsArbitraryLoads: true },
      UIBackgroundModes: ['audio'],
    },
    associatedDomains: [...new Set(linkBases.map(({ hostname }) => `applinks:${hostname}`))],
  },
  android: {
    package: 'app.vokari',
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined, // without it no push arrives
    adaptiveIcon: { foregroundImage: './src/assets/app/adaptive-icon.png', backgroundColor: '#ffffff' },
    permissions: ['CAMERA', 'RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS', 'VIBRATE'].map(permission),
    // What libraries want and the app doesn't need: the system's picker hands it pictures, videos and sounds one by one.
    blockedPermissions: [
      'SYSTEM_ALERT_WINDOW',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      'READ_MEDIA_AUDIO',
      'READ_MEDIA_VISUAL_USER_SELECTED',
    ].map(permission),
    intentFilters: linkBases.map(({ hostname, pathname }) => ({
      action: 'VIEW',
      autoVerify: true,
      data: linkPaths.map((path) => ({
        scheme: 'https',
        host: hostname,
        pathPrefix: `${pathname.replace(/\/$/, '')}/${path}/`,
      })),
      category: ['BROWSABLE', 'DEFAULT'],
    })),
  },
  web: { bundler: 'metro', output: 'single', favicon: './src/assets/app/favicon.png' },
  experiments: { reactCompiler: true },
  plugins: [
    [
      'expo-build-properties',
      {
        // The live channel has no TLS, and neither has the local back end.
        android: { minSdkVersion: 24, usesCleartextTraffic: true },
        ios: { deploymentTarget: '16.4', enableSceneSupport: true },
      },
    ],
    ['expo-localization', { supportsRTL: false }],
    ['expo-secure-store', { faceIDPermission: false }],
    'expo-web-browser',
    'expo-apple-authentication',
    'expo-video',
    [
      'expo-splash-screen',
      {
        image: './src/assets/app/splash.png',
        imageWidth: 200,
        backgroundColor: '#ffffff',
        dark: { backgroundColor: '#323436' },
      },
    ],
    ['expo-navigation-bar', { enforceContrast: false }],
    [
      'expo-notifications',
      {
        icon: './src/assets/app/notification-icon.png',
        color: '#1880a1',
        defaultChannel: 'default',
        enableBackgroundRemoteNotifications: true,
      },
    ],
    ['expo-audio', { enableBackgroundPlayback: false }], // on Android: a service that no sound of this app uses
    ['expo-camera', { recordAudioAndroid: true }],
    'expo-image-picker',
    ['expo-media-library', { granularPermissions: [] }],
    ['expo-document-picker', {}],
    [
      'expo-share-intent',
      {
        iosActivationRules: {
          NSExtensionActivationSupportsWebURLWithMaxCount: 1,
          NSExtensionActivationSupportsImageWithMaxCount: 1,
          NSExtensionActivationSupportsMovieWithMaxCount: 1,
          NSExtensionActivationSupportsText: true,
        },
        androidIntentFilters: ['text/plain', 'image/*', 'video/*'],
      },
    ],
  ],
};

export default withoutKeptAnswers(withSendOnce(withSoundOpening(withFollowedChanges(config))));
