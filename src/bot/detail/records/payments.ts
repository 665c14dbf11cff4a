import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { toPage } from './recordPage';
import { fetchOrderIncomes } from './recordRequests';
import { useRecords } from './useRecords';

/** A payment to a bot, such as interest or funding, or the user's withdrawal of earlier payments (`isCollected`). */
export interface Payment {
  /** Milliseconds. */
  time: number;
  amount: string;
  coin: string;
  /** For loans, as a fraction. */
  yearlyRate?: string;
  /** The user has withdrawn this amount. */
  isCollected: boolean;
}
export const toPayment = (payment: Data): Payment => ({
  time: toTimestamp(payment.create_time) || toTimestamp(payment.timestamp),
  amount: toDecimalText(payment.amount),
  coin: toOptionalText(payment.coin) ?? '',
  yearlyRate: toOptionalText(payment.apr),
  isCollected: payment.op_type === 'claim_profit',
});

export const idOfPayment = ({ time, coin }: Payment) => `${time}/${coin}`;

/** All payments to a bot, newest first. `paymentsOfDay` returns those of a single day. */
export const usePayments = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>, isVisible: boolean) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['payments'],
    queryFn: (token) => fetchOrderIncomes(id, orderType, token).pipe(map(toPage(toPayment))),
    idOf: idOfPayment,
  });
