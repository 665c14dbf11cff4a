import { $st } from '@/base/texts/translate';
import type { TransferType } from '@/base/trade/orderTypes';
import type { Moved } from '@/bot/change/changeBot';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { isRecord } from '@/network/values';
import { getTransferErrorMessage } from '@/trade_api/errorText/operationErrors';

interface Words {
  type: TransferType;
  direction: 'in' | 'out';
  done: string;
  failed: string;
}

const isErrorRecord = (error: unknown): error is ErrorRecord =>
  isRecord(error) && 'code' in error && typeof error.message === 'string';

const textOf = (id: string, values?: Record<string, string | number>) => $st(id, values, id);

/** Transfers are refused for reasons of their own, which the general texts of errors don't know. */
const tellRefusal = (error: unknown, { type, direction }: Words) => {
  if (!isErrorRecord(error)) return showErrorToast(error);
  toast(getTransferErrorMessage(type, error, textOf, direction), 4000);
};

/** How money that has arrived, or hasn't, is told of. */
const tellMoved = (words: Words) => (end: End<Moved>) => {
  if (end.end === 'refused') return tellRefusal(end.error, words);
  if (end.end !== 'accepted') return tellEnd()(end);
  const texts = { ...words, underWay: $st('running_money_under_way') };
  toast(texts[end.reply], end.reply === 'done' ? undefined : 4000);
};

/**
 * The sheet goes once the servers have taken the transfer. It can take minutes from then on: all else stays in use
 * meanwhile.
 */
export const followMoney = (words: Words, onAccepted: () => void) => ({
  onAccepted: () => {
    onAccepted();
    ProgressHud.showWithStatus($st('running_money_moves'), ProgressHUDMaskType.None);
  },
  tell: (end: End<Moved>) => {
    ProgressHud.dismiss();
    tellMoved(words)(end);
  },
});
