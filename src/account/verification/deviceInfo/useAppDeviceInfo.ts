import { use, useEffect } from 'react';
import { useLocale } from '@/base/texts/translate';
import { DeviceInfoContext } from './DeviceInfoContext';

/** What the servers tell a user of the phone that asks; nothing until it is loaded. */
export const useAppDeviceInfo = () => {
  const { data, fetchDeviceInfo } = use(DeviceInfoContext);
  const locale = useLocale();
  useEffect(() => fetchDeviceInfo(locale), [locale, fetchDeviceInfo]);
  return data;
};
