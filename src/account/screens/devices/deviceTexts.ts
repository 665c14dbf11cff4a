import { $st } from '@/base/texts/translate';
import type { SignedDevice } from '../../manager/signedDevices';

const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

const systems = new Map([
  ['ios', 'iOS'],
  ['android', 'Android'],
  ['web', 'Web'],
]);

const systemOf = (value: unknown) => {
  const platform = textOf(value);
  return platform && (systems.get(platform.toLowerCase()) ?? platform);
};

const timeOf = (value: unknown) => {
  const time = Number(value);
  return time > 0 ? time : undefined;
};

/** What a user recognises a device by. The server may leave any of it out. */
export const readDevice = (device: SignedDevice) => ({
  name: textOf(device.device_name) ?? systemOf(device.platform) ?? $st('device_unknown'),
  platform: systemOf(device.platform),
  location: textOf(device.location),
  ip: textOf(device.ip),
  time: timeOf(device.login_time),
});

export const isPhone = ({ platform }: SignedDevice) => /ios|android|phone/i.test(String(platform));
