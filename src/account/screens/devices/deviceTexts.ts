import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { $st } from '@/base/texts/translate';

const systems = new Map([
  ['ios', 'iOS'],
  ['android', 'Android'],
  ['web', 'Web'],
]);

/** Name and details by which users recognise a device. The server can omit any of them; the platform replaces a missing name. */
export const describeDevice = ({
  device_name,
  platform: rawPlatform,
  location,
  ip,
  login_time,
}: SignedDevice) => {
  const platform = rawPlatform && (systems.get(rawPlatform.toLowerCase()) ?? rawPlatform);
  const time = Number.isNaN(login_time) ? undefined : login_time;
  return { name: device_name ?? platform ?? $st('device_unknown'), platform, location, ip, time };
};

export const isPhone = ({ platform = '' }: SignedDevice) => /ios|android|phone/i.test(platform);
