/**
 * Appends a Groovy block to the app's Gradle file. If ANDROID_KEYSTORE is set during the build,
 * releases get a signing config from the environment. Otherwise the build fails once a release
 * task such as `assembleRelease` is planned, while debug builds still run.
 */
const { withAppBuildGradle } = require('expo/config-plugins');

const signing = `
// Without it, releases would be signed with the debug key, which is public.
if (System.getenv('ANDROID_KEYSTORE')) {
    android {
        signingConfigs {
            release {
                storeFile = file(System.getenv('ANDROID_KEYSTORE'))
                storePassword = System.getenv('ANDROID_KEYSTORE_PASSWORD')
                keyAlias = System.getenv('ANDROID_KEY_ALIAS')
                keyPassword = System.getenv('ANDROID_KEY_PASSWORD')
            }
        }
        buildTypes.release.signingConfig = signingConfigs.release
    }
} else {
    gradle.taskGraph.whenReady { graph ->
        if (graph.allTasks.any { it.name ==~ /(assemble|bundle|package|install)Release/ })
            throw new GradleException('ANDROID_KEYSTORE is not set: everybody knows the key that would sign this release.')
    }
}
`;

/** Signs Android releases with the exchange's key. Gradle reads the passwords from the environment, so they are never stored. */
module.exports = (config) =>
  withAppBuildGradle(config, (mod) => {
    const { modResults } = mod;
    // Adds nothing if the whole block is there. At the end of the file, it overrides a
    // `signingConfig` set further up.
    if (!modResults.contents.includes(signing)) modResults.contents += signing;
    return mod;
  });
