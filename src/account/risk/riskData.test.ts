import { firstValueFrom } from 'rxjs';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { ObservableUtils } from '@/network/spare/ObservableUtils';
import { Constants } from '@/platform/build/constants';
import { secureDevice } from '@/platform/proof/secureDevice';
import { environmentSecret } from '../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { calcEnvData } from './calcEnvData';
import { calcEnvSign } from './calcEnvSign';
import { getFingerPrint } from './getFingerPrint';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());

const { isAndroid, isIos, brand, model } = Constants;
afterEach(() => {
  Object.assign(Constants, { isAndroid, isIos, brand, model });
  vi.unstubAllEnvs();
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
    // Unreadable flags: `isDevelopmentSettingsMode` is omitted, `isDebuggedMode` counts as false.
    vi.spyOn(secureDevice, 'isDevelopmentSettingsMode').mockRejectedValue(new Error('unknown'));
    vi.spyOn(secureDevice, 'isDebuggedMode').mockRejectedValue(new Error('unknown'));
    // `sensor` is added to the risk data, `brand` is replaced by that of `Constants`.
    vi.spyOn(secureDevice, 'getFingerPrint').mockResolvedValue({ brand: 'native', sensor: 1 });
    // An empty user id is omitted.
    const record = await firstValueFrom(getFingerPrint(''));
    expect(record).toMatchObject({ ...expected, brand: 'Maker', sensor: 1, isDebuggedMode: false });
    for (const name of [...absentFields, 'user_id']) expect(record).not.toHaveProperty(name);
  },
);

test('encodes risk data in any script as Base64', async () => {
  Constants.model = '手机 №1';
  // The first argument has no effect.
  const text = await firstValueFrom(calcEnvData(0, 'u1'));
  const record = JSON.parse(Buffer.from(text, 'base64').toString());
  // `trustFall`: whether the phone shows any sign of manipulation.
  expect(record).toMatchObject({ model: '手机 №1', user_id: 'u1', trustFall: false });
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
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', '');
  await expect(sendRequest()).resolves.toMatchObject({ isFromTrustedPhone: false });
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', environmentSecret);
  await expect(sendRequest()).resolves.toMatchObject({ isFromTrustedPhone: true });
});
