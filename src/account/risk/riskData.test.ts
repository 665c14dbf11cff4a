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
])('the risk record of %s holds its own signs, and none that is not known', async (_os, os, own, absent) => {
  Object.assign(Constants, os, { brand: 'Maker' });
  vi.spyOn(secureDevice, 'isDevelopmentSettingsMode').mockRejectedValue(new Error('unknown'));
  vi.spyOn(secureDevice, 'isDebuggedMode').mockRejectedValue(new Error('unknown'));
  vi.spyOn(secureDevice, 'getFingerPrint').mockResolvedValue({ brand: 'native', sensor: 1 });
  const record = await firstValueFrom(getFingerPrint(''));
  expect(record).toMatchObject({ ...own, brand: 'Maker', sensor: 1, isDebuggedMode: false });
  for (const name of [...absent, 'user_id']) expect(record).not.toHaveProperty(name);
});

test('risk data travels as Base64, in any script', async () => {
  Constants.model = '手机 №1';
  const text = await firstValueFrom(calcEnvData(0, 'u1'));
  const record = JSON.parse(Buffer.from(text, 'base64').toString());
  expect(record).toMatchObject({ model: '手机 №1', user_id: 'u1', trustFall: false });
});

test('a build with the secret signs so that the servers trust it; one without signs nothing', async () => {
  setDependenciesForTests(sandbox.origin, { calcEnvSign });
  const ask = () =>
    firstValueFrom(
      ObservableUtils.post(`${sandbox.origin}/echo/order?a=1`, {
        needRiskSignature: true,
      }),
    );
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', '');
  await expect(ask()).resolves.toMatchObject({ isFromTrustedPhone: false });
  vi.stubEnv('EXPO_PUBLIC_ENVIRONMENT_SECRET', environmentSecret);
  await expect(ask()).resolves.toMatchObject({ isFromTrustedPhone: true });
});
