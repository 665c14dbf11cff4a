import { stringEnum } from '@/network/stringEnum';
import { LocalStorage } from './LocalStorage';

/** Keys of bot forms, asset pages and feeds. */
export const LocalStorageKeys = stringEnum(
  'SR_MULTI_MANUAL_REBALANCE_ENABLE',
  'ACCOUNT_FIRST_ORDER_TIME',
  'STOP_LOSS_DELAY_HISTORY_SET',
);

export const LocalStorageTool = { get: LocalStorage.get, set: LocalStorage.set };
