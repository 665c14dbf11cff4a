import { firstValueFrom, from, skip } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { createChangeDefiner, type SeenName } from '@/change/createChangeDefiner';
import { displayOf } from '@/market/pair/displayOf';
import { marginFormat } from '@/market/pair/marginFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import type { FuturesPosition } from './customAsset';
import { customAssets, refreshAccountDetail } from './futuresAccount';
import { leverageText } from './leverageText';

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
 * Text for a value of the position that another device has changed, such as "10x" for the leverage. The user reads it when a change
 * is rejected for that reason. Undefined for values that the message only names.
 */
const currentText = (position: FuturesPosition, changedValue: SeenName): string | undefined => {
  const [base = '', quote = ''] = position.symbol.split('/');
  const { baseDisplay, quoteDisplay } = displayOf(base, quote);
  const figures: Partial<Record<SeenName, () => string>> = {
    size: () => `${$num(new SafeDecimal(position.positionQuantity).abs())} ${baseDisplay}`,
    margin: () =>
      `${$num(position.isolatedMargin, { ...marginFormat(quote), rounding: 'ceil' })} ${quoteDisplay}`,
    leverage: () => leverageText(position.leverage),
  };
  return figures[changedValue]?.();
};

/**
 * Defines a function that changes an open position, such as its margin. The definition lists the values on which the user has based
 * the decision. If another device has changed one of them since, nothing is sent: see `createChangeDefiner`.
 */
export const definePositionChange = createChangeDefiner({
  recordForRun: ({ position_id }: FuturesPosition) => ({ position_id }),
  load: ({ position_id }) => from(fetchPosition(position_id)),
  currentText,
});
