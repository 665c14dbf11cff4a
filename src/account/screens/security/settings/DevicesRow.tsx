/*
 * Shows how many devices are signed in to the account, and opens their list.
 */
import MonitorSmartphone from 'lucide-react-native/icons/monitor-smartphone';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { useSignedDevices } from '../../devices/signed/useSignedDevices';

export const DevicesRow = () => {
  const st = useStr();
  const { current_device, logged_device } = useSignedDevices(usePageActive()).deviceList;
  // Adds this device to the others, so 1 and 2 show "3". A sum of 0 shows no value instead of "0".
  const count = current_device.length + logged_device.length;
  return (
    <SettingItem
      noDivider
      icon={MonitorSmartphone}
      title={st('device_title')}
      value={count ? String(count) : undefined}
      onPress={() => navigateTo('SignedDevicesPage')}
    />
  );
};
