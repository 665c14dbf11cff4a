/*
 * Checks what risk data contains on each system, how it is encoded, and when requests count as
 * signed. The first two tests call the functions directly, while the last one sends real requests
 * to a sandbox server that is started once for the file. The tests change shared state, namely
 * `Constants`, the mocked native module and an environment variable, so a hook puts all of it back
 * after each test.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { ObservableUtils } from '@/network/spare/ObservableUtils';
import { Constants } from '@/platform/build/constants';
import { environmentSecret } from '../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { calcEnvData } from './calcEnvData';
import { calcEnvSign } from './calcEnvSign';
import { getFingerPrint } from './getFingerPrint';

/** The native module, if the build has one. */
const native = vi.hoisted((): { secureDevice: object | null } => ({ secureDevice: null }));
// Vitest moves this call above the imports, which is why `native` comes from `vi.hoisted`. The
// getter reads the current value at each access, so a test can swap the module after the code
// under test was imported.
vi.mock('@/platform/proof/secureDevice', () => ({
  get secureDevice() {
    return native.secureDevice;
  },
}));

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());

/**
 * Copied while the file loads, before a test overwrites them. Without the reset, the brand "Maker"
 * or the changed model would carry over into later tests.
 */
const { isAndroid, isIos, brand, model } = Constants;
afterEach(() => {
  Object.assign(Constants, { isAndroid, isIos, brand, model });
  vi.unstubAllEnvs();
  native.secureDevice = null;
});

test.each([
  [
    'Android',
    { isAndroid: true },
    { isAdbEnabled: false },
    ['jailBrokenMessage', 'isDevelopmentSettingsMode'],
  ],
  ['iOS', { isIos: true }, { jailBrokenMessage: '' }, ['isAdbEnabled', 'isDevelopmentSettingsMode']],
])(
  'risk data of %s contains the flags of its system, and omits unknown ones',
  async (_os, constants, expected, absentFields) => {
    Object.assign(Constants, constants, { brand: 'Maker' });
    // A function, so that the rejected promise exists only once a flag is read and its reader can
    // handle it.
    const fail = () => Promise.reject(new Error('unknown'));
    native.secureDevice = {
      isJailBroken: () => true,
      canMockLocation: () => false,
      trustFall: () => true,
      isAdbEnabled: () => false,
      jailBrokenMessage: () => '',
      // Unreadable flags: `isDevelopmentSettingsMode` is omitted, `isDebuggedMode` counts as false.
      isDevelopmentSettingsMode: fail,
      isDebuggedMode: fail,
    };
    // An empty user id is omitted.
    const record = await firstValueFrom(getFingerPrint(''));
    // `toMatchObject` ignores extra properties, so absence needs the loop below. On Android, for
    // instance, `jailBrokenMessage` has to be missing although the module offers it.
    expect(record).toMatchObject({ ...expected, brand: 'Maker', isJailBroken: true, isDebuggedMode: false });
    for (const name of [...absentFields, 'user_id']) expect(record).not.toHaveProperty(name);
  },
);

test('encodes risk data in any script as Base64, without flags that the build can not read', async () => {
  // These characters lie outside Latin-1, so an encoder that takes one byte per character would
  // fail or garble them. No native module is set in this test.
  Constants.model = '手机 №1';
  // The first argument has no effect.
  const text = await firstValueFrom(calcEnvData(0, 'u1'));
  const record = JSON.parse(Buffer.from(text, 'base64').toString());
  expect(record).toMatchObject({ model: '手机 №1', user_id: 'u1' });
  expect(record).not.toHaveProperty('isJailBroken');
});

test("the server accepts signatures of builds with the secret, and builds without it don't sign", async () => {
  setDependenciesForTests(sandbox.origin, { calcEnvSign });
  /** The sandbox responds with what it has recognized in the request. */
  const sendRequest = () =>
    firstValueFrom(
      ObservableUtils.post(`${sandbox.origin}/echo/order?a=1`, {
        needRiskSignature: true,
      }),
    );
  // The same request is sent twice and only the secret differs, so the flag's change from false to
  // true comes from the signature. The secret has to be read when signing, as no module is
  // reloaded in between.
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', '');
  await expect(sendRequest()).resolves.toMatchObject({ isFromTrustedPhone: false });
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', environmentSecret);
  await expect(sendRequest()).resolves.toMatchObject({ isFromTrustedPhone: true });
});
