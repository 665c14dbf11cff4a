import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/life';
import { adjustEnhancedAipParams } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { seenIn } from '@/bot/change/readBot';
import { typedNumber } from '@/bot/create/typed';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { edits } from '@/change/basis';
import { recordsOf, textOf } from '@/network/answer/fields';
import { given } from '@/network/request/ask';

/** How one of its coins is bought again and again. */
export interface Purchase {
  /** In seconds. */
  interval: string;
  /** Spent each time, in the quote coin. */
  amount: string;
  /** Above this price nothing is bought; empty for none. */
  priceLimit: string;
}

/** What a plan does with each of its coins. */
export const planOf = (bot: ExchangeOrder): ReadonlyMap<string, Purchase> =>
  new Map(
    recordsOf(botData(bot).coins).map(({ base, interval, per_volume, price_limit }) => [
      String(base),
      {
        interval: textOf(interval) ?? '',
        amount: typedNumber(per_volume),
        priceLimit: typedNumber(price_limit),
      },
    ]),
  );

/** The coins of a plan that can be changed while it runs: the older kind can't. */
export const purchasesOf = (bot: ExchangeOrder): ReadonlyMap<string, Purchase> =>
  kindOf(bot.orderType)?.service.takesPlans ? planOf(bot) : new Map();

const isSame = (one: string, other: string) => Number(one) === Number(other);

/** What of a purchase is to be changed, as it travels: a limit of 0 takes it off. */
export const purchaseChanges = (before: Purchase, wanted: Purchase) =>
  given({
    interval: isSame(before.interval, wanted.interval) ? undefined : Number(wanted.interval),
    per_volume: isSame(before.amount, wanted.amount) ? undefined : wanted.amount,
    price_limit: isSame(before.priceLimit, wanted.priceLimit) ? undefined : wanted.priceLimit || '0',
  });

/** Changes the recurring purchase of one coin. `before` is what the form displayed. */
export const changePurchase = (bot: ExchangeOrder, base: string, before: Purchase, wanted: Purchase) =>
  changeSetting(bot, {
    what: `purchase/${base}`,
    choice: wanted,
    basis: edits({ ...seenIn(bot, (latest) => purchasesOf(latest).get(base)), seen: before }),
    // The server keeps fields that are left out.
    send: (_, once) =>
      adjustEnhancedAipParams({ hm_order_id: bot.id, base, ...purchaseChanges(before, wanted) }, once),
    isSo: (latest, chosen) => {
      const now = purchasesOf(latest).get(base);
      return now !== undefined && !Object.keys(purchaseChanges(now, chosen)).length;
    },
    done: $st('trade_changed_success'),
  });
