import { named } from '@/network/named';
import { LocalStorage } from './LocalStorage';

/** What bot forms, asset pages and feed lists remember. */
export const LocalStorageKeys = named(
  'SR_MULTI_MANUAL_REBALANCE_ENABLE',
  'ACCOUNT_FIRST_ORDER_TIME',
  'STOP_LOSS_DELAY_HISTORY_SET',
);

export const LocalStorageTool = { get: LocalStorage.get, set: LocalStorage.set };
