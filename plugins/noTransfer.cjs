const { mkdirSync, writeFileSync } = require('node:fs');
const path = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const places = ['root', 'file', 'database', 'sharedpref', 'external'];
const nothing = places.map((domain) => `    <exclude domain="${domain}" path="." />`).join('\n');
const rules = `<data-extraction-rules>
  <cloud-backup>
${nothing}
  </cloud-backup>
  <device-transfer>
${nothing}
  </device-transfer>
</data-extraction-rules>
`;

/** What the app keeps stays on its phone: Android copies it to a new one, even where backups are off. */
module.exports = (config) => {
  const named = withAndroidManifest(config, (mod) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    app.$['android:dataExtractionRules'] = '@xml/no_transfer';
    return mod;
  });
  return withDangerousMod(named, [
    'android',
    (mod) => {
      const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(path.join(folder, 'no_transfer.xml'), rules);
      return mod;
    },
  ]);
};
