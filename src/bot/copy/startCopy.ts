import { map } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import { startBot } from '@/bot/create/startBot';
import type { TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { invalidForm } from '@/bot/invalidForm';
import { latestPrice } from '@/bot/latestPrice';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { toast } from '@/component/toast/toast';
import type { Numeric } from '@/network/number/SafeDecimal';
import { isShareAsRead } from './agreedShare';
import { type Copied, type CopyChoice, copyOrders, sendCopies } from './copyRequest';
import { copySummary } from './copySummary';

interface Start {
  available?: Numeric;
  /** Of a futures grid: where a copy of this amount would be liquidated. */
  risk?: TradeInfo;
  /** What is wrong with the copy, at the balance and the price of the press; nothing where all is well. */
  problemOf: (chosen: CopyChoice & { available?: Numeric; price?: string }) => string | undefined;
  onCreated: () => void;
}

/** What the user hears of a copy that may lack some of its coins. */
const lackText = ({ precision, coin }: PublishedBot, total: number, copied?: Copied) => {
  // Found again after a lost answer, or not even that: only the list tells which coins are there.
  if (copied ? copied.isUnsure : total > 1) return $st('copy_not_sure');
  if (!copied?.failed) return undefined;
  const amount = $num(copied.amount, { precision, coin: coinName(coin) });
  return $st('order_finish_tips', { amount, total, fail: copied.failed });
};

/** Copies a published bot, by the road of every new bot. */
export const startCopy = (
  bot: PublishedBot,
  choice: CopyChoice,
  { available, risk, problemOf, onCreated }: Start,
) => {
  const { id, type, order } = bot;
  const orders = copyOrders(bot, choice);
  let copied: Copied | undefined;
  return startBot(
    {
      typed: { ...choice, id },
      now: () => ({ available, price: latestPrice(order) }),
      build: (chosen) => {
        const problem = problemOf(chosen);
        if (problem !== undefined) throw invalidForm(problem);
        if (bot.ratios.some(({ ratio }) => Number.isNaN(Number(ratio))))
          throw invalidForm($st('copy_spread_unknown'));
        return { gridProParam: { type, base: order.base, quote: order.quote } };
      },
      checks: [() => isShareAsRead(bot, bot.leaderShare)],
      summary: (_request, chosen) => copySummary(bot, chosen, orders, risk),
      create: ({ note }, once) =>
        sendCopies(orders, note, once).pipe(
          map((outcome) => {
            copied = outcome;
            return outcome.result;
          }),
        ),
    },
    {
      kind: { key: type, type },
      seed: { copyType: 'copy_trade', copyFrom: id },
      onCreated: () => {
        const text = lackText(bot, orders.length, copied);
        if (text !== undefined) toast(text, 6000);
        onCreated();
      },
    },
  );
};
