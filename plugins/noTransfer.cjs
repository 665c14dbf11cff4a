const { mkdirSync, writeFileSync } = require('node:fs');
const path = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const domains = ['root', 'file', 'database', 'sharedpref', 'external'];
const exclusions = domains.map((domain) => `    <exclude domain="${domain}" path="." />`).join('\n');
const rules = `<data-extraction-rules>
  <cloud-backup>
${exclusions}
  </cloud-backup>
  <device-transfer>
${exclusions}
  </device-transfer>
</data-extraction-rules>
`;

/** Excludes the app's data from backups and from transfers to a new phone, which Android makes even if backups are off. */
module.exports = (config) => {
  const withRules = withAndroidManifest(config, (mod) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    app.$['android:dataExtractionRules'] = '@xml/no_transfer';
    return mod;
  });
  return withDangerousMod(withRules, [
    'android',
    (mod) => {
      const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      // Writing a file doesn't create its folder. `recursive` also accepts a folder that exists.
      mkdirSync(folder, { recursive: true });
      writeFileSync(path.join(folder, 'no_transfer.xml'), rules);
      return mod;
    },
  ]);
};
