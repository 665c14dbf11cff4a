import { getMobileCountryCodeAsync, getMobileNetworkCodeAsync } from 'expo-cellular';
import { Constants } from '@/platform/build/constants';

/** The code that phones give which don't tell their network. */
const untold = '65535';

const tell = async (ask: () => Promise<string | null>) => {
  const code = await ask().catch(() => null);
  return code && code !== untold ? code : '';
};

/** Reads the country and the network of the phone's SIM card. */
export const readSimCard = async (): Promise<void> => {
  [Constants.mcc, Constants.mnc] = await Promise.all([
    tell(getMobileCountryCodeAsync),
    tell(getMobileNetworkCodeAsync),
  ]);
};
