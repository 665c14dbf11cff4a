import { LocalStorage } from '@/base/store/LocalStorage';
import { stringEnum } from '@/network/stringEnum';

/**
 * Keys of the user's last choices in bot forms: whether a basket rebalances, the delay for new stop-losses of spot grids, and the
 * delay for existing stop-losses without one. Don't rename them: installed apps have values there.
 */
export const LocalStorageKeys = stringEnum(
  'SR_MULTI_MANUAL_REBALANCE_ENABLE',
  'STOP_LOSS_DELAY_HISTORY_SET',
  'STOP_LOSS_DELAY_HISTORY_SET_RECOMMEND',
);

export const LocalStorageTool = { get: LocalStorage.get, set: LocalStorage.set };
