import { createContext, type ReactNode } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { Constants } from '@/platform/build/constants';

/** Device data in security emails, by which users recognise the device. */
export interface DeviceInfo extends Record<string, unknown> {
  device_id: string;
  device_name: string;
  os: string;
  app_version: string;
  lang: string;
}

interface DeviceInfoSource {
  /** Undefined until `fetchDeviceInfo` is called. Outside of components, call `readDeviceInfo` instead. */
  data?: DeviceInfo;
  fetchDeviceInfo: (locale: string) => void;
}

export const readDeviceInfo = (lang: string): DeviceInfo => {
  const { deviceId, brand, model, os, versionName } = Constants;
  const device_name = [brand, model].filter(Boolean).join(' ') || os;
  return { device_id: deviceId, device_name, os, app_version: versionName, lang };
};

/** Reads the data again only if the language has changed. */
const fetchDeviceInfo = (lang: string) => {
  if (source.get().data?.lang !== lang) source.set({ data: readDeviceInfo(lang), fetchDeviceInfo });
};

/** Changes when `fetchDeviceInfo` has read the data. */
const source = createLiveValue<DeviceInfoSource>({ fetchDeviceInfo });
const useSource = source.use;

/** For components that display the data or send it themselves. `DeviceInfoProvider` updates it. */
export const DeviceInfoContext = createContext(source.get());

export const DeviceInfoProvider = ({ children }: { children: ReactNode }) => {
  const value = useSource();
  return <DeviceInfoContext value={value}>{children}</DeviceInfoContext>;
};
