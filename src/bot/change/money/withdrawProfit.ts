import { catchError, map } from 'rxjs';
import { TransferType } from '@/base/trade/orderTypes';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { fetchGridPreview } from '@/bot/change/gridPreview';
import { transferOfBot, type TransferResult } from '@/bot/change/transferOfBot';
import { useChangePreview } from '@/bot/change/useChangePreview';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { TransferRequest } from './fundRequests';
import { readTransferCheck } from './margin';

export const withDrawProfitCheckAPI = ({
  orderId,
  ...body
}: {
  orderId: string;
  /** Latest price. */
  open_price: string;
  /** Amount to withdraw, in the quote coin. */
  profit: string;
}) => fetchGridPreview(orderId, 'profit_transfer_check', body, readTransferCheck);

/**
 * Preview of a profit withdrawal: whether the amount is possible, the maximum, and the new liquidation price. If the amount is
 * rejected, the maximum is still requested, with an amount of 0.
 */
export const useProfitCheckInfo = (bot: ExchangeOrder, profit = '0') =>
  useChangePreview(bot, 'profit', profit || '0', (requested, open_price) => {
    const fetchPreview = (amount: string) =>
      withDrawProfitCheckAPI({ orderId: bot.id, open_price, profit: amount });
    return fetchPreview(requested).pipe(
      catchError(() =>
        fetchPreview('0').pipe(map(({ max_amount }) => ({ check_result: false, max_amount }))),
      ),
    );
  });

/** Body of the request, which also identifies a retry. */
export const profitRequestOf = (
  { quote: coin }: Pick<ExchangeOrder, 'quote'>,
  amount: string,
): TransferRequest => ({ type: TransferType.profit, direction: 'out', coin, amount });

/** Withdraws profit from a running futures grid or hedge to the account. */
export const withdrawProfit = (
  bot: ExchangeOrder,
  amount: string,
  onAccepted?: () => void,
  onOutcome?: OutcomeReporter<TransferResult>,
) => transferOfBot(bot, profitRequestOf(bot, amount), { onAccepted, onOutcome });
