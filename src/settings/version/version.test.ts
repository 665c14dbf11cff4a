import { afterEach, expect, test } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { canUpdate } from './openUpdate';
import { getAppVersionInfo, isNewer } from './versionFile';

const { isAndroid, isIos, isFromTF, channel, bundleID, version } = Constants;
afterEach(() => Object.assign(Constants, { isAndroid, isIos, isFromTF, channel, bundleID, version }));

/** Newest version of each kind of build: Android by channel, iOS by bundle id. "tf" marks iOS builds for testers. */
const file = {
  checksum: 'ab',
  android_store: { version_code: 1 },
  'ios_app.velkor': { version_code: 2 },
  'tf_ios_app.velkor': { version_code: 3 },
};

test.each([
  [{ isAndroid: true, channel: 'store' }, 1],
  [{ isAndroid: true, channel: 'other' }, undefined],
  [{ isIos: true, bundleID: 'app.velkor' }, 2],
  [{ isIos: true, bundleID: 'app.velkor', isFromTF: true }, 3],
  [{}, undefined],
])('reads the record for the build %o', (build, code) => {
  Object.assign(Constants, build);
  expect(getAppVersionInfo(file)?.version_code).toBe(code);
});

test.each([
  ['100', 101, true],
  ['100', 100, false],
  ['100', undefined, false],
  ['x', 101, false],
])('version %s, compared with %s: newer is %s', (currentVersion, code, isNewerExpected) => {
  Constants.version = currentVersion;
  expect(isNewer({ version_code: code })).toBe(isNewerExpected);
});

// By default, the running version is 1, so that only the address decides.
test.each([
  ['https://store.test/velkor', true],
  ['itms-apps://velkor', true],
  ['javascript:alert(1)', false],
  ['', false],
  [undefined, false],
])('update from %s is offered: %s', (url, isOffered) => {
  expect(canUpdate({ version_code: 2, url })).toBe(isOffered);
});
