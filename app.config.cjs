const { withAndroidManifest } = require('expo/config-plugins');

/** Android hides other apps unless the manifest names what they open: these are authenticators. */
const seesAuthenticators = (config) =>
  withAndroidManifest(config, (mod) => {
    const intent = ['otpauth', 'totp'].map((scheme) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    }));
    const { manifest } = mod.modResults;
    manifest.queries = [...(manifest.queries ?? []), { intent }];
    return mod;
  });

/** Shared links open the app. Both systems ask the host first whether it agrees. */
const sharedLinks = () => {
  const address = process.env.EXPO_PUBLIC_LINK_HOST;
  if (!address) return {};
  const { host } = new URL(address);
  const data = [{ scheme: 'https', host }];
  const category = ['BROWSABLE', 'DEFAULT'];
  return {
    associatedDomains: [`applinks:${host}`],
    intentFilters: [{ action: 'VIEW', autoVerify: true, data, category }],
  };
};

/** What app.json leaves open: the edition, and the number by which the stores and the app itself know the build. */
module.exports = ({ config }) => {
  const [name, id] = process.env.EXPO_PUBLIC_EDITION === 'dunra' ? ['Dunra', 'dunra'] : ['Velkor', 'velkor'];
  const buildNumber = process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1';
  const { associatedDomains, intentFilters } = sharedLinks();
  return seesAuthenticators({
    ...config,
    name,
    slug: id,
    scheme: id,
    ios: { ...config.ios, bundleIdentifier: `app.${id}`, buildNumber, associatedDomains },
    android: {
      ...config.android,
      package: `app.${id}`,
      versionCode: Number(buildNumber),
      intentFilters,
    },
  });
};
