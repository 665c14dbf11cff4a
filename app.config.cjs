const { readdirSync } = require('node:fs');
const permissionTexts = require('./plugins/permissionTexts.json');
const editions = require('./src/base/theme/editions.json');

const linkHost = process.env.EXPO_PUBLIC_LINK_HOST;
const returnHost = process.env.EXPO_PUBLIC_SHORT_LINK_HOST;

/** Links that open the app: shared ones, and redirects after a sign-in with another provider. Phones verify the hosts. */
const links = [
  ...(linkHost ? [{ scheme: 'https', host: new URL(linkHost).host }] : []),
  // Sign-in providers redirect to this path.
  ...(returnHost ? [{ scheme: 'https', host: new URL(returnHost).host, path: '/sl/download' }] : []),
];

/** Apple's names of languages that differ from ours. */
const appleLanguageNames = { 'zh-CN': 'zh-Hans', 'zh-TW': 'zh-Hant' };
/** The languages that iPhones offer for the app. */
const languages = readdirSync(`${__dirname}/src/base/texts`)
  .flatMap((file) => /^(.+)\.json$/.exec(file)?.[1] ?? [])
  .map((language) => appleLanguageNames[language] ?? language);

/** Translated reasons for the iPhone's permission requests. The English ones are in app.json. */
const locales = Object.fromEntries(
  Object.entries(permissionTexts).map(([language, ios]) => [language, { ios }]),
);

/** Completes app.json with what depends on the edition and the build. */
module.exports = ({ config }) => {
  const id = process.env.EXPO_PUBLIC_EDITION === 'dunra' ? 'dunra' : 'velkor';
  const { name, color } = editions[id];
  const iconPath = (file) => `./icons/${id}/${file}.png`;
  const buildNumber = process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1';
  return {
    ...config,
    name,
    slug: id,
    scheme: id,
    icon: iconPath('icon'),
    primaryColor: color,
    locales,
    plugins: [
      ...config.plugins,
      ['./plugins/accent.cjs', color],
      ['expo-notifications', { icon: iconPath('notification'), color }],
      ['expo-splash-screen', { image: iconPath('splash'), dark: { backgroundColor: '#121317' } }],
    ],
    ios: {
      ...config.ios,
      bundleIdentifier: `app.${id}`,
      buildNumber,
      infoPlist: { ...config.ios?.infoPlist, CFBundleLocalizations: languages },
      // Signing profiles without associated domains may reject even an empty list.
      associatedDomains: links.length ? links.map(({ host }) => `applinks:${host}`) : undefined,
    },
    android: {
      ...config.android,
      package: `app.${id}`,
      adaptiveIcon: {
        foregroundImage: iconPath('foreground'),
        monochromeImage: iconPath('foreground'),
        backgroundColor: color,
      },
      versionCode: Number(buildNumber),
      googleServicesFile: process.env.GOOGLE_SERVICES_FILE,
      intentFilters: links.map((data) => ({
        action: 'VIEW',
        autoVerify: true,
        data,
        category: ['BROWSABLE', 'DEFAULT'],
      })),
    },
  };
};
