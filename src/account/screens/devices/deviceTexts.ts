import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { $st } from '@/base/texts/translate';

const systems = new Map([
  ['ios', 'iOS'],
  ['android', 'Android'],
  ['web', 'Web'],
]);

/** What a user recognises a device by. The server may leave any of it out. */
export const describeDevice = ({ device_name, platform: told, location, ip, login_time }: SignedDevice) => {
  const platform = told && (systems.get(told.toLowerCase()) ?? told);
  const time = Number.isNaN(login_time) ? undefined : login_time;
  return { name: device_name ?? platform ?? $st('device_unknown'), platform, location, ip, time };
};

export const isPhone = ({ platform = '' }: SignedDevice) => /ios|android|phone/i.test(platform);
