import { useEffect, useEffectEvent, useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKeys } from '@/bot/LocalStorageTool';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toOptionalText } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A spot grid's stop can have a delay: the price must stay beyond the stop for that many seconds. */
export interface StopDelay {
  isDelayed: boolean;
  delay: string;
}

interface StopDelays {
  profitStopDelay?: number;
  lossStopDelay?: number;
}

interface GridWithStop extends StopDelays {
  /** Price of the stop-loss; 0 if not set. */
  stop: number;
}

// `saveDelay` stores the user's last choice under both keys. The first is read for new stop-losses, the second for existing ones
// without a delay.
const lastChoiceKey = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET;
const lastChoiceWithStopKey = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET_RECOMMEND;
const noDelay: StopDelay = { isDelayed: false, delay: '' };

const readChoice = async (key: string): Promise<StopDelay | undefined> => {
  const stored = await firstValueFrom(LocalStorage.getObject<unknown>(key));
  if (!isRecord(stored)) return undefined;
  return { isDelayed: stored.delaySwitchValue === '1', delay: toOptionalText(stored.delayValue) ?? '' };
};

/** Current delay of a stop. Undefined if it applies immediately. */
export const currentDelayOf = (
  { lossStopDelay, profitStopDelay }: StopDelays,
  type: ChangeTriggerPriceType,
) => (type === ChangeTriggerPriceType.stopLoss ? lossStopDelay : profitStopDelay);

/** Initial delay in the sheet: that of the bot, or the user's last choice. */
const initialDelay = async (type: ChangeTriggerPriceType, grid: GridWithStop): Promise<StopDelay> => {
  if (type === ChangeTriggerPriceType.triggerPrice) return noDelay;
  const isStopLoss = type === ChangeTriggerPriceType.stopLoss;
  const currentDelay = currentDelayOf(grid, type);
  // The stored delay of a stop-loss only counts if the stop-loss is set.
  if (currentDelay !== undefined && (!isStopLoss || grid.stop))
    return { isDelayed: true, delay: String(currentDelay) };
  if (!isStopLoss) return noDelay;
  // New stop-losses are delayed by default. Existing ones without a delay only get one if the user chose it last time.
  if (!grid.stop) return (await readChoice(lastChoiceKey)) ?? { isDelayed: true, delay: '5' };
  const lastChoice = await readChoice(lastChoiceWithStopKey);
  return lastChoice?.isDelayed ? lastChoice : noDelay;
};

/** State of the delay in a form. Only grids of version 3 support delays: `gridV3` is undefined for all others. */
export const useSpotDelay = (type: ChangeTriggerPriceType, gridV3: GridWithStop | undefined) => {
  const [delaySettings, setDelaySettings] = useState(noDelay);
  const read = useEffectEvent(() => {
    if (gridV3) void initialDelay(type, gridV3).then(setDelaySettings);
  });
  // Runs once, so that it does not overwrite the user's input.
  useEffect(() => read(), []);
  return {
    // Whether the form offers a delay.
    canWait: gridV3 !== undefined && type !== ChangeTriggerPriceType.triggerPrice,
    delaySettings,
    setDelaySettings,
  };
};

/** Stores the user's choice as the default for later changes. Doesn't change the bot. */
export const saveDelay = ({ isDelayed, delay }: StopDelay) => {
  const choice = { delayValue: delay, delaySwitchValue: isDelayed ? '1' : '0' };
  LocalStorage.setObject(lastChoiceKey, choice);
  LocalStorage.setObject(lastChoiceWithStopKey, choice);
};
