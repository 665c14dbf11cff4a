const { withAndroidManifest } = require('expo/config-plugins');

const schemes = ['otpauth', 'totp'];
const isOurs = ({ intent = [] }) =>
  intent.some(({ data = [] }) => schemes.includes(data[0]?.$['android:scheme']));

/** Android hides other apps unless the manifest names what they open: these are authenticators. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    const intent = schemes.map((scheme) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    }));
    const { manifest } = mod.modResults;
    manifest.queries = [...(manifest.queries ?? []).filter((query) => !isOurs(query)), { intent }];
    return mod;
  });
