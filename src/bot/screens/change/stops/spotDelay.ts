import { useEffect, useEffectEvent, useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKeys } from '@/bot/LocalStorageTool';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toOptionalText } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import type { SpotStopType } from './spotStopProblem';

/** A take-profit or stop-loss of a spot grid can have a delay: the price must stay beyond the stop for that many seconds. */
export interface StopDelay {
  isDelayed: boolean;
  delay: string;
}

interface GridWithStop {
  /** Price of the stop-loss; 0 if not set. */
  stop: number;
  /** Seconds. Undefined if the stop applies immediately. */
  profitStopDelay?: number;
  lossStopDelay?: number;
}

// The user's last choice is stored under two keys: one for new stop-losses, the other for existing ones without a delay. Both get
// the same value now, but aren't merged, as installed apps already have values under each.
const keyForNewStopLoss = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET;
const keyForExistingStopLoss = LocalStorageKeys.STOP_LOSS_DELAY_HISTORY_SET_RECOMMEND;
const noDelay: StopDelay = { isDelayed: false, delay: '' };

const readChoice = async (key: string): Promise<StopDelay | undefined> => {
  const stored = await firstValueFrom(LocalStorage.getObject<unknown>(key));
  if (!isRecord(stored)) return undefined;
  return { isDelayed: stored.delaySwitchValue === '1', delay: toOptionalText(stored.delayValue) ?? '' };
};

const toStopDelay = (seconds: number | undefined): StopDelay =>
  seconds === undefined ? noDelay : { isDelayed: true, delay: String(seconds) };

/** Initial delay in the sheet: that of the bot, or the user's last choice. */
const initialDelay = async (type: SpotStopType, grid: GridWithStop): Promise<StopDelay> => {
  if (type === ChangeTriggerPriceType.stopProfit) return toStopDelay(grid.profitStopDelay);
  // The bot has no stop-loss yet. New ones are delayed by default.
  if (!grid.stop) return (await readChoice(keyForNewStopLoss)) ?? toStopDelay(5);
  if (grid.lossStopDelay !== undefined) return toStopDelay(grid.lossStopDelay);
  // An existing stop-loss without a delay only gets one if the user chose it last time.
  const lastChoice = await readChoice(keyForExistingStopLoss);
  return lastChoice?.isDelayed ? lastChoice : noDelay;
};

/** State of the delay in a form. Only grids of version 3 support delays: `gridV3` is undefined for all others. */
export const useSpotDelay = (type: SpotStopType, gridV3: GridWithStop | undefined) => {
  const [delaySettings, setDelaySettings] = useState(noDelay);
  const read = useEffectEvent(() => {
    if (gridV3) void initialDelay(type, gridV3).then(setDelaySettings);
  });
  // Runs once, so that it does not overwrite the user's input.
  useEffect(() => read(), []);
  return {
    // Whether the form offers a delay.
    canWait: gridV3 !== undefined,
    delaySettings,
    setDelaySettings,
  };
};

/** Stores the user's choice as the default for later changes. Doesn't change the bot. */
export const saveDelay = ({ isDelayed, delay }: StopDelay) => {
  const choice = { delayValue: delay, delaySwitchValue: isDelayed ? '1' : '0' };
  LocalStorage.setObject(keyForNewStopLoss, choice);
  LocalStorage.setObject(keyForExistingStopLoss, choice);
};
