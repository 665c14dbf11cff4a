const { withAndroidManifest } = require('expo/config-plugins');

const schemes = ['otpauth', 'totp'];
const isAuthenticatorQuery = ({ intent = [] }) =>
  intent.some(({ data = [] }) => schemes.includes(data[0]?.$['android:scheme']));

/** Lets the app find installed authenticators: Android hides other apps unless the manifest declares the links they open. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    const intent = schemes.map((scheme) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    }));
    const { manifest } = mod.modResults;
    // Replaces the entry of an earlier `expo prebuild`.
    manifest.queries = [
      ...(manifest.queries ?? []).filter((query) => !isAuthenticatorQuery(query)),
      { intent },
    ];
    return mod;
  });
