import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { fetchPosition } from '@/futures/account/livePosition';
import { queryFinalCashflows } from '@/futures/records/cashflows';
import { totalProfitAfterCosts } from '@/futures/records/realizedResult';
import { mayHaveUsedTrialFunds } from '@/futures/trialFund/usedTrialFunds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getSessionNumber } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';

/** Returns a text about the result of closing, or undefined for none. `total`: the position's profit, undefined if unknown. */
export type CloseProfitText = (total?: SafeDecimal) => string | undefined;

const sizeOf = ({ positionQuantity }: Pick<FuturesPosition, 'positionQuantity'>) =>
  new SafeDecimal(positionQuantity).abs();

/** Milliseconds to wait for the realized profit before the message is shown. */
const waitLimit = 3000;

/**
 * Total profit of a closed position. Undefined if the server doesn't return it in time. Also undefined if trial funds have paid a
 * part of a loss, as the records of the position leave that out.
 */
const totalProfitOf = async ({
  position_id: id,
  symbol,
  created_time,
}: FuturesPosition): Promise<SafeDecimal | undefined> => {
  const response = Promise.all([
    firstValueFrom(queryFinalCashflows(id)),
    mayHaveUsedTrialFunds(created_time),
  ]);
  const [flows, isPaidInPart] = await withTimeout(response, waitLimit).catch(() => []);
  if (!flows || isPaidInPart) return undefined;
  // `realized` replaces the realized profit if the cashflows lack it. The total is then unknown.
  return totalProfitAfterCosts(flows, { coin: symbol.split('/')[1] ?? '', realized: 'NaN' });
};

interface SentClosing {
  /** The position before the order. */
  position: FuturesPosition;
  /** Quantity of the order, without a sign. */
  quantity: string;
}

/**
 * Loads the position again before it reports the outcome. Most orders are filled by then, so the message can state that the
 * position is closed, and its profit.
 */
export const reportManualClose = async (
  { position, quantity }: SentClosing,
  outcome: ChangeOutcome,
  closeProfitText?: CloseProfitText,
) => {
  const session = getSessionNumber();
  const latest = outcome.status === 'accepted' ? await fetchPosition(position.position_id) : position;
  const total = latest || !closeProfitText ? undefined : await totalProfitOf(position);
  // After a sign-out the account is unknown, and the next user must not see this message.
  if (session !== getSessionNumber()) return;
  const titleId = () => {
    if (!latest) return 'position_gone_title';
    // The position has shrunk by at least the quantity of the order.
    const isFilled = !sizeOf(latest).plus(quantity).greaterThan(sizeOf(position));
    return isFilled ? 'sr_reduce_position_success' : 'close_sent';
  };
  const content = latest ? undefined : closeProfitText?.(total);
  reportOrderOutcome({ title: $st(titleId()), content })(outcome);
};
