import { getMobileCountryCodeAsync, getMobileNetworkCodeAsync } from 'expo-cellular';
import { Constants } from '@/platform/build/constants';

/** Returned by devices that don't report their network. */
const unknownCode = '65535';

const codeOrEmpty = async (ask: () => Promise<string | null>) => {
  const code = await ask().catch(() => null);
  return code && code !== unknownCode ? code : '';
};

/** Reads the country and network code of the SIM card into `Constants`. They are empty if unknown. */
export const readSimCard = async (): Promise<void> => {
  [Constants.mcc, Constants.mnc] = await Promise.all([
    codeOrEmpty(getMobileCountryCodeAsync),
    codeOrEmpty(getMobileNetworkCodeAsync),
  ]);
};
