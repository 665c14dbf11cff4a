const { readdirSync } = require('node:fs');
const permissionTexts = require('./plugins/permissionTexts.json');
const editions = require('./src/base/theme/editions.json');

const linkHost = process.env.EXPO_PUBLIC_LINK_HOST;
const returnHost = process.env.EXPO_PUBLIC_SHORT_LINK_HOST;

/** Links that open the app: shared ones, and those by which outside sign-ins come back. Both systems ask the host first. */
const links = [
  ...(linkHost ? [{ scheme: 'https', host: new URL(linkHost).host }] : []),
  ...(returnHost ? [{ scheme: 'https', host: new URL(returnHost).host, path: '/sl/download' }] : []),
];

const applesNames = { 'zh-CN': 'zh-Hans', 'zh-TW': 'zh-Hant' };
/** The app's languages: an iPhone lets it start in no others. */
const languages = readdirSync(`${__dirname}/src/base/texts`)
  .flatMap((file) => /^(.+)\.json$/.exec(file)?.[1] ?? [])
  .map((language) => applesNames[language] ?? language);

/** Why an iPhone asks for the camera and its like, in the user's words: app.json has them in English. */
const locales = Object.fromEntries(
  Object.entries(permissionTexts).map(([language, ios]) => [language, { ios }]),
);

/**
 * What app.json leaves open: the edition, its languages, and the number by which the stores and the app itself know the build.
 */
module.exports = ({ config }) => {
  const id = process.env.EXPO_PUBLIC_EDITION === 'dunra' ? 'dunra' : 'velkor';
  const { name, color } = editions[id];
  const picture = (file) => `./icons/${id}/${file}.png`;
  const buildNumber = process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1';
  return {
    ...config,
    name,
    slug: id,
    scheme: id,
    icon: picture('icon'),
    primaryColor: color,
    locales,
    plugins: [
      ...config.plugins,
      ['./plugins/accent.cjs', color],
      ['expo-notifications', { icon: picture('notification'), color }],
      ['expo-splash-screen', { image: picture('splash'), dark: { backgroundColor: '#121317' } }],
    ],
    ios: {
      ...config.ios,
      bundleIdentifier: `app.${id}`,
      buildNumber,
      infoPlist: { ...config.ios?.infoPlist, CFBundleLocalizations: languages },
      // A signing profile without such hosts may refuse even an empty list.
      associatedDomains: links.length ? links.map(({ host }) => `applinks:${host}`) : undefined,
    },
    android: {
      ...config.android,
      package: `app.${id}`,
      adaptiveIcon: {
        foregroundImage: picture('foreground'),
        monochromeImage: picture('foreground'),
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
