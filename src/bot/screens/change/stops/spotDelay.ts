import { useEffect, useEffectEvent, useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { LocalStorageKeys } from '@/bot/LocalStorageTool';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toOptionalText } from '@/network/answer/fields';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';

/** Optional delay of a spot grid's stop in seconds, for which the price must stay beyond it. */
export interface StopDelay {
  isDelayed: boolean;
  delay: string;
}

interface Delays {
  profitStopDelay?: number;
  lossStopDelay?: number;
}

interface Stopped extends Delays {
  /** 0 if not set. */
  stop: number;
}

const lastChoiceKey = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET;
/** Last choice for bots that have a stop-loss without a delay. */
const lastChoiceWithStopKey = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET_RECOMMEND;
const none: StopDelay = { isDelayed: false, delay: '' };

const readChoice = async (key: string): Promise<StopDelay | undefined> => {
  const stored = await firstValueFrom(LocalStorage.getObject<unknown>(key));
  if (!isRecord(stored)) return undefined;
  return { isDelayed: stored.delaySwitchValue === '1', delay: toOptionalText(stored.delayValue) ?? '' };
};

/** Current delay of a stop. Undefined if it applies immediately. */
export const currentDelayOf = ({ lossStopDelay, profitStopDelay }: Delays, type: ChangeTriggerPriceType) =>
  type === ChangeTriggerPriceType.stopLoss ? lossStopDelay : profitStopDelay;

/** Initial delay in the sheet: that of the bot, or the user's last choice. */
const initialDelay = async (type: ChangeTriggerPriceType, grid: Stopped): Promise<StopDelay> => {
  if (type === ChangeTriggerPriceType.triggerPrice) return none;
  const isLoss = type === ChangeTriggerPriceType.stopLoss;
  const own = currentDelayOf(grid, type);
  if (own !== undefined && (!isLoss || grid.stop)) return { isDelayed: true, delay: String(own) };
  if (!isLoss) return none;
  if (!grid.stop) return (await readChoice(lastChoiceKey)) ?? { isDelayed: true, delay: '5' };
  const chosen = await readChoice(lastChoiceWithStopKey);
  return chosen?.isDelayed ? chosen : none;
};

/** State of the delay in a form. Only the oldest grids support delays. */
export const useSpotDelay = (type: ChangeTriggerPriceType, oldest: Stopped | undefined) => {
  const [delaySettings, setDelaySettings] = useState(none);
  const read = useEffectEvent(() => {
    if (oldest) void initialDelay(type, oldest).then(setDelaySettings);
  });
  // Runs once, so that it does not overwrite the user's input.
  useEffect(() => read(), []);
  return {
    canWait: oldest !== undefined && type !== ChangeTriggerPriceType.triggerPrice,
    delaySettings,
    setDelaySettings,
  };
};

export const saveDelay = ({ isDelayed, delay }: StopDelay) => {
  const choice = { delayValue: delay, delaySwitchValue: isDelayed ? '1' : '0' };
  LocalStorage.setObject(lastChoiceKey, choice);
  LocalStorage.setObject(lastChoiceWithStopKey, choice);
};
