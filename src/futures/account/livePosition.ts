import { firstValueFrom, skip } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { withTimeout } from '@/network/withTimeout';
import type { FuturesPosition } from './customAsset';
import { customAssets, refreshAccountDetail } from './futuresAccount';

/** What takes one change of a position at a time. */
export const positionLockKey = (id: string) => `futures/position/${id}`;

/** Refuses an order that has to name how much it closes. */
export const sizeUnknown = () => ({ code: 'POSITION_SIZE_UNKNOWN', message: $st('close_held_unknown') });

/** For a change that comes too late: a stop, or another device, has been quicker. */
export const positionGone = () => ({ code: 'POSITION_CLOSED', message: $st('position_gone') });

/** Milliseconds that an order waits for the newest record. What only reduces does no harm with the last one. */
const waitLimit = 3000;

/** Asks the server for the account, and waits for the answer. */
export const refetchAccount = async () => {
  // What is known already comes first.
  const next = firstValueFrom(customAssets.values$.pipe(skip(customAssets.read() ? 1 : 0)));
  refreshAccountDetail();
  await withTimeout(next, waitLimit).catch(() => {});
};

/** A position as the server has it now; nothing once it is closed. */
export const readPosition = async (id: string): Promise<FuturesPosition | undefined> => {
  await refetchAccount();
  return customAssets.read()?.positionIdMap[id];
};
