import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { adjustmentOf } from '@/bot/change/adjust/adjustmentOf';
import { changeBot, withoutPrecondition } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import type { TransferResult } from '@/bot/change/transferOfBot';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { TransferOptions } from './TransferOptions';

/** Returns an empty text for a value that the leader hides. The server then keeps the grid's current value. */
const textOf = (value?: number) => (value ? new SafeDecimal(value).toFixed() : '');

/** Adds money to a spot grid by an adjustment. Its request contains the range, which can have moved since the form opened. */
export const addToGrid = (
  bot: ExchangeOrder,
  amount: string,
  { confirm, onAccepted, onOutcome }: TransferOptions,
) =>
  changeBot(
    withoutPrecondition(bot, 'adds the typed amount'),
    'add',
    { amount },
    async (requested, { askUser, send }): Promise<TransferResult> => {
      if (confirm) await askUser(confirm);
      const latest = await firstValueFrom(readBot(bot));
      if (!latest) throw new Error($st('list_load_failed_empty'));
      const grid = runningGridOf(latest);
      const range = { top: textOf(grid?.high), bottom: textOf(grid?.low), row: textOf(grid?.number) };
      const quote_invest = requested.amount;
      // Not sent, as `request` has its own body. After a lost response, the app searches the bot's history for these values.
      const valuesInHistory = { quote_invest };
      await send('adjust_params', valuesInHistory, {
        request: adjustmentOf(bot, { ...range, quote_invest }),
        createsRecord: true,
      });
      onAccepted();
      return { state: 'done' };
    },
    onOutcome,
  );
