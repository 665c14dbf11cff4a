import { createContext, type ReactNode, useCallback, useMemo, useState } from 'react';
import { Constants } from '@/platform/build/constants';

/** Device data in security emails, by which users recognise the device. */
export interface DeviceInfo extends Record<string, unknown> {
  device_id: string;
  device_name: string;
  os: string;
  app_version: string;
  lang: string;
}

export const readDeviceInfo = (lang: string): DeviceInfo => {
  const { deviceId, brand, model, os, versionName } = Constants;
  const device_name = [brand, model].filter(Boolean).join(' ') || os;
  return { device_id: deviceId, device_name, os, app_version: versionName, lang };
};

interface DeviceInfoState {
  /** Undefined until a component calls `fetchDeviceInfo`. */
  data?: DeviceInfo;
  /** Sets `data`. Despite its name, it sends no request. */
  fetchDeviceInfo: (locale: string) => void;
}

/** Spare: part of this area's interface, but no page uses it at present. Verifications call `readDeviceInfo` instead. */
export const DeviceInfoContext = createContext<DeviceInfoState>({ fetchDeviceInfo: () => {} });

export const DeviceInfoProvider = ({ children }: { children: ReactNode }) => {
  const [data, setData] = useState<DeviceInfo>();
  const fetchDeviceInfo = useCallback(
    (locale: string) => setData((last) => (last?.lang === locale ? last : readDeviceInfo(locale))),
    [],
  );
  const value = useMemo(() => ({ data, fetchDeviceInfo }), [data, fetchDeviceInfo]);
  return <DeviceInfoContext value={value}>{children}</DeviceInfoContext>;
};
