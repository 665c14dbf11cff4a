import { useEffect, useEffectEvent, useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { textOf } from '@/network/answer/fields';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKeys } from '@/network/store/LocalStorageTool';
import { isRecord } from '@/network/values';

/** Whether a stop of a spot grid waits until the price has stayed there, and for how many seconds. */
export interface StopDelay {
  isDelayed: boolean;
  delay: string;
}

interface Delays {
  profitStopDelay?: number;
  lossStopDelay?: number;
}

interface Stopped extends Delays {
  /** 0 while there is no stop-loss. */
  stop: number;
}

const chosenBefore = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET;
/** The same for bots that have a stop-loss without a delay. */
const chosenForOthers = 'STOP_LOSS_DELAY_HISTORY_SET_RECOMMEND';
const none: StopDelay = { isDelayed: false, delay: '' };

const readChoice = async (key: string): Promise<StopDelay | undefined> => {
  const stored = await firstValueFrom(LocalStorage.getObject<unknown>(key));
  if (!isRecord(stored)) return undefined;
  return { isDelayed: stored.delaySwitchValue === '1', delay: textOf(stored.delayValue) ?? '' };
};

/** The delay of a bot's stop; nothing where it ends at once. */
export const ownDelay = ({ lossStopDelay, profitStopDelay }: Delays, type: ChangeTriggerPriceType) =>
  type === ChangeTriggerPriceType.stopLoss ? lossStopDelay : profitStopDelay;

/** What the sheet of a stop begins with: the bot's own delay, or what the user has chosen the last time. */
const initialDelay = async (type: ChangeTriggerPriceType, grid: Stopped): Promise<StopDelay> => {
  if (type === ChangeTriggerPriceType.triggerPrice) return none;
  const isLoss = type === ChangeTriggerPriceType.stopLoss;
  const own = ownDelay(grid, type);
  if (own !== undefined && (!isLoss || grid.stop)) return { isDelayed: true, delay: String(own) };
  if (!isLoss) return none;
  if (!grid.stop) return (await readChoice(chosenBefore)) ?? { isDelayed: true, delay: '5' };
  const chosen = await readChoice(chosenForOthers);
  return chosen?.isDelayed ? chosen : none;
};

/** The delay as the user chooses it. Only the oldest grids can wait. */
export const useSpotDelay = (type: ChangeTriggerPriceType, oldest: Stopped | undefined) => {
  const [wait, setWait] = useState(none);
  const read = useEffectEvent(() => {
    if (oldest) void initialDelay(type, oldest).then(setWait);
  });
  // Once: what is typed since then stays.
  useEffect(() => read(), []);
  return { canWait: oldest !== undefined && type !== ChangeTriggerPriceType.triggerPrice, wait, setWait };
};

export const keepDelay = ({ isDelayed, delay }: StopDelay) => {
  const choice = { delayValue: delay, delaySwitchValue: isDelayed ? '1' : '0' };
  LocalStorage.setObject(chosenBefore, choice);
  LocalStorage.setObject(chosenForOthers, choice);
};
