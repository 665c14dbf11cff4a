import { firstValueFrom, from, skip } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { expectUnchanged, isSame } from '@/change/precondition';
import { withTimeout } from '@/network/withTimeout';
import { type FuturesPosition, positionSettingsOf } from './customAsset';
import { customAssets, refreshAccountDetail } from './futuresAccount';

/** Lock for changes of a position. */
export const positionLockKey = (id: string) => `futures/position/${id}`;

/** Error for changes of a position that has been closed meanwhile, by a stop-loss or on another device. */
export const positionClosedError = () => ({ code: 'POSITION_CLOSED', message: $st('position_gone') });

/**
 * Milliseconds to wait for the latest account. After a timeout the last known one is used. This is safe for closing orders, which
 * never open a position.
 */
const waitLimit = 3000;

/** Fetches the account and waits for the response. Resolves to false after a timeout. */
export const refetchAccount = async (): Promise<boolean> => {
  // The first value is the one already known.
  const next = firstValueFrom(customAssets.values$.pipe(skip(customAssets.read() ? 1 : 0)));
  refreshAccountDetail();
  return withTimeout(next, waitLimit).then(
    () => true,
    () => false,
  );
};

/** Fetches the latest state of a position. Undefined if it is closed, or if the account is unknown, as after a sign-out. */
export const fetchPosition = async (id: string): Promise<FuturesPosition | undefined> => {
  await refetchAccount();
  return customAssets.read()?.positionIdMap[id];
};

/**
 * Precondition of changes of an open position, except for closing it: its settings are still those that were displayed.
 * `isSizeAcceptable`: fills and stops change the size, and with it the margin, at any time.
 */
export const expectPositionUnchanged = (
  displayed: FuturesPosition,
  isSizeAcceptable: (latest: FuturesPosition) => boolean,
) =>
  expectUnchanged<FuturesPosition | undefined>({
    displayed,
    load: () => from(fetchPosition(displayed.position_id)),
    isStillAcceptable: (latest) =>
      latest !== undefined &&
      isSame(positionSettingsOf(latest), positionSettingsOf(displayed)) &&
      isSizeAcceptable(latest),
  });
